/*
 * Lets the player put a team together for one challenge, then loads that challenge's scene. The
 * team saved in ChallengesData is the only record of who is in: GetTeam reads it anew each time,
 * and a change is written there before the formation and the list are touched. A tap moves a
 * single hero in the formation, while the auto-assignment rebuilds it through ShowHeroElements.
 */
#include "game/screens/trials/HeroSelectionChallengeModal.h"

#include "game/core/ChallengeType.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SceneManager.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroesData.h"

Task<> HeroSelectionChallengeModal::Initialize(std::shared_ptr<HeroSelectionChallengeModalData> modalData)
{
    if (!modalData)
        throw std::invalid_argument("a team was asked for without saying for what");
    _heroSlots = DataManager::Local<HeroesData>().HeroSlots();
    _autoAssignButton->tapped.Add([this] { OnAutoAssign(); });
    _enterButton->tapped.Add([this] { OnClickEnterChallengeButton(); });
    _formation->OnUnEquip = [this](auto& hero) { OnUnequipHero(hero); };
    _heroes = co_await HeroFragmentItemsContainer::GetSortedHeroes(Life());
    _formation->InitHeroFootholdPosition(_heroSlots);
    // Comes last, because it needs the loaded heroes, the number of slots and the footholds.
    ShowHeroElements();
}

Task<> HeroSelectionChallengeModal::Cleanup()
{
    _formation->Clear();
    return {};
}

void HeroSelectionChallengeModal::OnClose()
{
    // While the formation blocks equipping, the request to close is ignored.
    if (!_formation->IsBlockEquip())
        Close(true);
}

std::vector<std::string> HeroSelectionChallengeModal::GetTeam() const
{
    return DataManager::Local<ChallengesData>().GetHeroIdsOnChallenge(ownerModalData->selectedChallengeType,
                                                                      ownerModalData->selectedChallengeModeId);
}

bool HeroSelectionChallengeModal::IsInTeam(const Hero& hero) const
{
    return std::ranges::count(GetTeam(), hero->id) > 0;
}

// The player's choice. Each change is saved at once.

void HeroSelectionChallengeModal::OnHeroFragmentItem(const Hero& hero)
{
    // A tap works as a switch: a hero already in the team leaves it, under the rules of
    // OnUnequipHero.
    if (IsInTeam(hero))
        return OnUnequipHero(hero);
    if (_formation->IsBlockEquip() || int32_t(GetTeam().size()) >= _heroSlots)
        return _heroFragmentItemsContainer->Refuse(hero);
    DataManager::Local<ChallengesData>().AddHeroIdOnChallenge(hero->id, ownerModalData->selectedChallengeType,
                                                              ownerModalData->selectedChallengeModeId);
    _formation->Place(hero, _formation->GetNextSpawnPositionIndex()).Forget();
    LoadHeroFragmentItems();
}

void HeroSelectionChallengeModal::OnUnequipHero(const Hero& hero)
{
    // The last hero can't be taken out: from a team of two one may go, from a team of one none.
    if (_formation->IsBlockEquip() || GetTeam().size() < 2)
        return _heroFragmentItemsContainer->Refuse(hero);
    DataManager::Local<ChallengesData>().RemoveHeroIdOnChallenge(hero->id, ownerModalData->selectedChallengeType,
                                                                 ownerModalData->selectedChallengeModeId);
    _formation->HandleRemoveHeroEquipped(hero);
    LoadHeroFragmentItems();
}

// Chooses the strongest team.
void HeroSelectionChallengeModal::OnAutoAssign()
{
    if (!_formation->MayAutoAssign())
        return;
    std::vector<std::string> team;
    for (auto& hero : HeroFragmentItemsContainer::StrongestTeam(_heroes, _heroSlots))
        team.push_back(hero->id);
    DataManager::Local<ChallengesData>().SetHeroesIdOnChallenge(team, ownerModalData->selectedChallengeType,
                                                                ownerModalData->selectedChallengeModeId);
    // Any hero may have changed, so the whole formation is built again instead of moving single
    // heroes.
    ShowHeroElements();
}

void HeroSelectionChallengeModal::OnClickEnterChallengeButton()
{
    if (GetTeam().empty())
        return;
    if (ownerModalData->selectedChallengeType == ChallengeType::TowerTrial)
        SceneManager::LoadSceneAsync(SceneName::TOWER_TRIAL_CHALLENGE_MAP_SCENE_NAME).Forget();
    else if (ownerModalData->selectedChallengeType == ChallengeType::Golden)
        SceneManager::LoadSceneAsync(SceneName::GOLDEN_CHALLENGE_MAP_SCENE_NAME).Forget();
}

// The team's picture

void HeroSelectionChallengeModal::ShowHeroElements()
{
    // Without this, heroes who already stand in the formation would be placed a second time.
    _formation->Clear();
    int32_t foothold = 0;
    // Footholds follow the order of _heroes, not the order of joining. If the list is A, B, C and
    // the team is C and A, then A gets foothold 0 and C gets 1. The check against _heroSlots stops
    // a saved team that is larger than the slots.
    for (auto& hero : _heroes)
        if (foothold < _heroSlots && IsInTeam(hero))
            _formation->Place(hero, foothold++).Forget();
    LoadHeroFragmentItems();
}

void HeroSelectionChallengeModal::LoadHeroFragmentItems()
{
    _heroFragmentItemsContainer->Show(
        _heroes, [this](auto& hero) { return IsInTeam(hero); }, [this](auto& hero) { OnHeroFragmentItem(hero); });
    _counterText->SetText(fmt::format("{}/{}", GetTeam().size(), _heroSlots));
}

// The first time with words, the second time without, whichever challenge the team is for.
void HeroSelectionChallengeModal::RunTutorial()
{
    // The step counts as done when the player taps the button, not when the hint appears. This
    // handler is added beside the one from Initialize and doesn't replace it.
    auto pointAtEnter = [this](SoftTutorialStep step)
    {
        _hint.PointAt(*_enterButton);
        _enterButton->tapped.Add([step] { GuidedHint::Complete(step); });
    };
    // The lambda is copied into the callback, since it is a local that may be gone when the
    // callback runs.
    if (!GuidedHint::IsDone(SoftTutorialStep::ChallengeTower))
        _hint.Say(LocalizeKeys::TUT_CHALLENGE_TEAM_DESC, [=] { pointAtEnter(SoftTutorialStep::ChallengeTower); });
    else if (!GuidedHint::IsDone(SoftTutorialStep::ChallengeMimic))
        pointAtEnter(SoftTutorialStep::ChallengeMimic);
}
