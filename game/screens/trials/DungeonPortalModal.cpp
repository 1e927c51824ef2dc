/*
 * Lets the player pick a scroll, shows what it leads to and starts the dungeon. The choice comes
 * back from the select window by a callback, is kept in _selected and decides which half of the
 * window is visible. On entering, the target is written to the transitioned data, the tutorial
 * step is closed, the action is announced, and only then does the scene begin to load.
 */
#include "game/screens/trials/DungeonPortalModal.h"

#include "engine/objects/WhileHere.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/ResourceSource.h"
#include "game/core/SceneManager.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/player/WalletData.h"
#include "game/screens/shop/Packs.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

using LocalizationUtils::GetDungeonGameplayLocalized;

namespace
{
// The scroll is spent only when the dungeon has been loaded.
Task<> GoDown(ResourceData price)
{
    // The price is passed by value, and nothing here touches the window, which may be gone by the
    // time the load is finished. If the load throws, the next statement isn't reached and nothing
    // is spent.
    co_await SceneManager::LoadSceneAsync(SceneName::DUNGEON_MAP_SCENE_NAME);
    DataManager::Local<WalletData>().RemoveResource(price, ResourceSpendSourceType::DungeonScroll,
                                                    DataManager::Transitioned().GoneToDungeonId);
}
}

Task<> DungeonPortalModal::Initialize(std::shared_ptr<ModalData>)
{
    // Both buttons do the same; ShowState leaves just one of them visible.
    for (auto& button : {_selectButton, _reselectButton})
        button->tapped.Add([this] { OnClickSelectDungeonScrollButton(); });
    _enterEnabledButton->tapped.Add([this] { OnClickEnterDungeonScrollEnabledButton(); });
    _showCombatPowerInfoButton->tapped.Add([this]
                                           { _combatPowerInfoPanel->SetActive(!_combatPowerInfoPanel->IsActive()); });
    ShowState();
    return {};
}

void DungeonPortalModal::ShowState()
{
    // Everything follows from whether there is a choice, so this can be called at any time. The
    // disabled enter button has no handler and is only there to be seen.
    bool isChosen = _selected.has_value();
    for (auto* shown : {&_selectButton->Object(), &_enterDisabledButton->Object()})
        shown->SetActive(!isChosen);
    for (auto* shown : {&_reselectButton->Object(), &_enterEnabledButton->Object(), &_dungeonScrollIcon->Object(),
                        _scrollInfoPanel.Get(), _rewardsPanel.Get()})
        shown->SetActive(isChosen);
    _combatPowerInfoPanel->SetActive(false);
}

void DungeonPortalModal::OnClickSelectDungeonScrollButton()
{
    // Only whether the list is empty matters here, so the team's power is not worked out for it.
    if (DungeonScrollData::GetOwned().empty())
        return ShowToast(GetDungeonGameplayLocalized(LocalizeKeys::NO_ENTRY_MATERIALS));
    auto choose = WhileHere(*this, [this](auto& scroll) { OnSelectDungeonScrollItem(scroll); });
    // The last argument tells the select window whether this is the first choice. It gives its
    // tutorial only then.
    WindowNavigator::Instance()
        .LoadModal({ModalId::DUNGEON_PORTAL_SELECT},
                   std::make_shared<DungeonPortalSelectModalData>(choose, !_selected.has_value()))
        .Forget();
}

void DungeonPortalModal::OnSelectDungeonScrollItem(const DungeonScrollData& scroll)
{
    // Stored before anything else, because ShowRewards and ShowState below read it. It is a copy,
    // so it doesn't depend on the list in the other window.
    _selected = scroll;
    _dungeonScrollNameText->SetText(scroll.dungeonScrollName);
    _combatPowerDifficultyHintText->SetText(scroll.combatPowerDifficultyHint);
    _combatPowerDifficultyHintText->SetColor(scroll.combatPowerDifficultyHintColor);
    _recommendedCombatPowerText->SetText(std::to_string(scroll.recommendedCombatPowerValue));
    _currentCombatPowerText->SetText(std::to_string(scroll.heroesTeamTotalCombatPowerValue));
    _currentCombatPowerText->SetColor(scroll.combatPowerDifficultyHintColor);
    _requiredResource->Init(scroll.requiredResourceData);
    _dungeonScrollIcon->SetSprite({SpriteAtlasKey::SPRITE_DUNGEON_SCROLL_ATLAS, scroll.dungeonScrollId});
    // The sprite's name is the postfix constant followed by the difficulty as a number, so a new
    // difficulty needs a sprite with its number in the atlas.
    _combatPowerButtonIcon->SetSprite({SpriteAtlasKey::SPRITE_DUNGEON_SCROLL_ATLAS,
                                       SpriteAtlasKey::SPRITE_DUNGEON_SCROLL_ATLAS_DIFFICULTY_HINT_POSTFIX +
                                           std::to_string(int32_t(scroll.dungeonScrollCombatPowerDifficultyType))});
    ShowRewards();
    ShowState();
}

// Possible rewards come before certain ones.
void DungeonPortalModal::ShowRewards()
{
    std::vector<ResourceData> rewards;
    // Without a row for the dungeon the list stays empty, and the reward objects are still
    // updated, so those of an earlier choice don't remain by oversight.
    if (auto dungeon = DataManager::Config().Find<DungeonRewardConfig>(_selected->DungeonId()))
    {
        for (auto& reward : dungeon->resourceRewardByChance)
            rewards.push_back(reward.resourceData);
        rewards.insert(rewards.end(), dungeon->rewardResourcesData.begin(), dungeon->rewardResourcesData.end());
    }
    Packs::ShowRewards(_returnResourcesObjs, rewards);
}

// A scroll opens one dungeon, however often the player taps.
void DungeonPortalModal::OnClickEnterDungeonScrollEnabledButton()
{
    // While a scene is loading, further taps end here, so the price isn't taken twice.
    if (!_selected || SceneManager::IsLoadingScene())
        return;
    auto price = _selected->requiredResourceData;
    // The list offers a scroll as soon as one is owned, whatever the price. With 1 owned and a
    // price of 2 it can be chosen, but is refused here.
    if (!DataManager::Local<WalletData>().EnoughResource(price))
        return ShowToast(GetDungeonGameplayLocalized(LocalizeKeys::NO_ENTRY_MATERIALS));

    auto& next = DataManager::Transitioned();
    // All of this must be set before the load starts: DungeonMapScreen looks up its rewards by
    // this id, and the scroll mode decides which warning a leaving player gets.
    next.GoneToDungeonId = _selected->DungeonId();
    next.HasGoneToDungeon = true;
    next.IsOnDungeonScrollMode = true;
    // Positions from an earlier trip are removed first. Without a roster the list stays empty.
    next.ClearStandDungeonPositions();
    if (auto* roster = EntitiesManager::Existing())
        for (auto* hero : roster->Heroes())
            next.AddStandDungeonPosition(hero->Object().Position());

    // The step is done on going in, not on choosing. Until then the hints of this window and of
    // the select window can come again.
    GuidedHint::Complete(SoftTutorialStep::DungeonPortal);
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::ChallengeDungeon, "-1", 1});
    GoDown(price).Forget();
}

// Points at the choice of scrolls. Whether to go down is up to the player.
void DungeonPortalModal::RunTutorial()
{
    // Without a scroll the button would only show a toast, so the hint waits until there is one.
    if (!GuidedHint::IsDone(SoftTutorialStep::DungeonPortal) && !DungeonScrollData::GetOwned().empty())
        _hint.Say(
            LocalizeKeys::TUT_DUNGEON_PORTAL_DESCRIPTION, [this] { _hint.PointAt(*_selectButton); }, "flight_master");
}
