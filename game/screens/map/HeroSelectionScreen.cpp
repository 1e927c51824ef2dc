/*
 * Lets the player put together a team from a sorted list of heroes and choose its leader.
 * Initialize wires the callbacks, loads the heroes and draws both views. After that, taps in the
 * list or on the formation edit the hero records, and the views are refreshed from these.
 * _isSelectLeader decides whether a tap on a placed hero removes him or makes him leader. Changes
 * set _hasHeroTeamPickUpdated, without which Cleanup neither saves nor publishes anything.
 */
#include "game/screens/map/HeroSelectionScreen.h"

#include "game/config/ShopTables.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/player/HeroMessages.h"
#include "game/player/HeroesData.h"

Task<> HeroSelectionScreen::Initialize(std::shared_ptr<ScreenData>)
{
    // SettleTeam may itself report a change, and then Cleanup saves even if the player touches
    // nothing.
    _hasHeroTeamPickUpdated = DataManager::Local<HeroesData>().SettleTeam();
    _heroSlots = DataManager::Local<HeroesData>().HeroSlots();
    // Cleared first, so that a repeated Initialize doesn't leave two handlers on the button.
    _autoAssignButton->tapped.Clear();
    _autoAssignButton->tapped.Add([this] { OnAutoAssign(); });
    _formation->OnSelectLeader = [this](auto&) { OnSetHeroLeader(); };
    // The mode is read at the time of the tap, not when the callback is set.
    _formation->OnUnEquip = [this](auto& hero) { _isSelectLeader ? SetHeroFragmentLeader(hero) : OnUnequipHero(hero); };
    _heroes = co_await HeroFragmentItemsContainer::GetSortedHeroes(Life());
    _formation->InitHeroFootholdPosition(_heroSlots);
    SetSelectLeader(false);
    ShowTeam();
    LoadHeroFragmentItems();
}

Task<> HeroSelectionScreen::Cleanup()
{
    _formation->Clear();
    if (_hasHeroTeamPickUpdated)
    {
        // With A, B, C in _heroes and D, B, A, C, E stored, the result is A, B, C, D, E. For D and
        // E find gives the end, so they tie, and the stable sort keeps their order.
        SharedList<UserHeroFragmentData> heroes = DataManager::Local<HeroesData>().HeroFragments();
        // Heroes are stored in the list's order. Those who joined meanwhile come last.
        std::ranges::stable_sort(heroes, {}, [this](auto& hero) { return std::ranges::find(_heroes, hero); });
        DataManager::Local<HeroesData>().SaveHeroFragments(std::move(heroes));
        Messenger::Publish(GameStateChangedMessage{GameStateEventType::HeroTeamPickUpdated});
    }
    return {};
}

void HeroSelectionScreen::OnClose()
{
    if (!_formation->IsBlockEquip() && !_isSelectLeader)
        Close(true);
}

// The heroes

std::vector<HeroSelectionScreen::Hero> HeroSelectionScreen::GetTeam() const
{
    std::vector<Hero> team;
    std::ranges::copy_if(_heroes, std::back_inserter(team), [](auto& hero) { return hero->isSelected; });
    return team;
}

void HeroSelectionScreen::AddHero(const Hero& hero, int32_t foothold)
{
    hero->isSelected = _hasHeroTeamPickUpdated = true;
    hero->indexPosition = foothold;
    _formation->Place(hero, foothold).Forget();
}

// He is deselected before GetTeam is called, so he can't become his own successor. front() needs
// somebody left, which OnUnequipHero ensures. If A leads A, B, C, removing A makes B the leader,
// while removing C leaves A in charge.
void HeroSelectionScreen::RemoveHero(const Hero& hero)
{
    hero->isSelected = false;
    _hasHeroTeamPickUpdated = true;
    if (std::exchange(hero->isLeader, false))
        GetTeam().front()->isLeader = true;
    _formation->HandleRemoveHeroEquipped(hero);
}

// The player's choice

void HeroSelectionScreen::OnHeroFragmentItem(const Hero& hero)
{
    if (hero->isSelected)
        return OnUnequipHero(hero);
    // With 4 slots a fifth hero is refused before any record changes.
    if (_formation->IsBlockEquip() || int32_t(GetTeam().size()) >= _heroSlots)
        return _heroFragmentItemsContainer->Refuse(hero);
    AddHero(hero, _formation->GetNextSpawnPositionIndex());
    LoadHeroFragmentItems();
    Messenger::Publish(HeroSelectedMessage{});
}

void HeroSelectionScreen::OnUnequipHero(const Hero& hero)
{
    // The last hero can't go, so RemoveHero still finds a successor if the leader leaves.
    if (_formation->IsBlockEquip() || GetTeam().size() < 2)
        return _heroFragmentItemsContainer->Refuse(hero);
    RemoveHero(hero);
    _formation->ShowHerosLeader();
    LoadHeroFragmentItems();
    Messenger::Publish(HeroSelectedMessage{});
}

void HeroSelectionScreen::OnSetHeroLeader()
{
    if (!_formation->IsBlockEquip() && !_isSelectLeader)
        SetSelectLeader(true);
}

// The old leader stays until the player has chosen a new one.
void HeroSelectionScreen::SetHeroFragmentLeader(const Hero& leader)
{
    if (_formation->IsBlockEquip())
        return;
    for (auto& hero : _heroes)
        hero->isLeader = hero == leader;
    _hasHeroTeamPickUpdated = true;
    SetSelectLeader(false);
}

void HeroSelectionScreen::SetSelectLeader(bool isSelectLeader)
{
    _isSelectLeader = isSelectLeader;
    _interactionBlocker->SetActive(isSelectLeader);
    _formation->SetStateFoothold(isSelectLeader);
    _formation->ShowHerosLeader(isSelectLeader);
    _instructionText->SetText(LocalizationUtils::GetGeneralLocalized(isSelectLeader ? LocalizeKeys::SELECT_LEADER_KEY
                                                                                    : LocalizeKeys::SELECT_HERO_KEY));
}

// The leader keeps his place. The strongest of the others are placed around him.
void HeroSelectionScreen::OnAutoAssign()
{
    if (!_formation->MayAutoAssign())
        return;
    auto leader = *std::ranges::find_if(_heroes, [](auto& hero) { return hero->isSelected && hero->isLeader; });
    // Everyone else is deselected first, so that heroes who miss the strongest team don't stay
    // selected.
    for (auto& hero : _heroes)
        hero->isSelected = hero == leader;
    int32_t foothold = 0;
    for (auto& hero : HeroFragmentItemsContainer::StrongestTeam(_heroes, _heroSlots, leader))
    {
        if (hero == leader)
            continue;
        // With the leader on foothold 2, the others get 0, 1, 3, 4: the counter skips his place.
        if (foothold == leader->indexPosition)
            foothold++;
        hero->isSelected = true;
        hero->indexPosition = foothold++;
    }
    _hasHeroTeamPickUpdated = true;
    ShowTeam();
    LoadHeroFragmentItems();
    Messenger::Publish(HeroSelectedMessage{});
}

// The team's picture

void HeroSelectionScreen::ShowTeam()
{
    _formation->Clear();
    for (auto& hero : GetTeam())
        _formation->Place(hero, hero->indexPosition).Forget();
}

void HeroSelectionScreen::LoadHeroFragmentItems()
{
    _heroFragmentItemsContainer->Show(
        _heroes, [](auto& hero) { return hero->isSelected; }, [this](auto& hero) { OnHeroFragmentItem(hero); });
    _counterText->SetText(fmt::format("{}/{}", GetTeam().size(), _heroSlots));
}
