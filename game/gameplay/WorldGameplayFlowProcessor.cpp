/*
 * Turns messages about the game's state and the player's actions into calls to the valley's
 * managers. The two overrides let the base class react first and then add what the valley needs.
 * OnCreated adds two listeners, for new hero fragments and for fetched remote settings. Work that
 * takes several frames is started with Forget, so the handlers return without waiting for it.
 */
#include "game/gameplay/WorldGameplayFlowProcessor.h"

#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/TeamMessages.h"
#include "game/gameplay/WorldMapManager.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/gameplay/WorldTimers.h"
#include "game/player/BattlePassUtil.h"
#include "game/player/HeroMessages.h"
#include "game/player/HeroesData.h"
#include "game/player/ServiceMessages.h"
#include "game/player/WalletData.h"
#include "game/quests/QuestManager.h"
#include "game/ui/GiftCodeManager.h"

void WorldGameplayFlowProcessor::OnCreated()
{
    Listen(*this, &WorldGameplayFlowProcessor::OnAddHeroFragmentMessage);
    Listen(*this, &WorldGameplayFlowProcessor::OnFetchRemoteConfig);
}

void WorldGameplayFlowProcessor::OnGameStateChanged(const GameStateChangedMessage& message)
{
    BaseGameplayFlowProcessor::OnGameStateChanged(message);
    auto& map = WorldMapManager::Instance();
    switch (message.GameStateEventType)
    {
    case GameStateEventType::DataLoaded:
        WorldTimers::Instance().HandleDataLoaded();
        DataManager::Local<WalletData>().ResetResourceUnlockBase();
        // The battle pass is checked here, at a new day and when remote settings arrive, as its
        // season may have changed at each of these moments.
        BattlePassUtil::CheckReset();
        Singleton::Of<GiftCodeManager>().ClaimAgain().Forget();
        break;
    case GameStateEventType::NewDayReset:
        BattlePassUtil::CheckReset();
        map.HandleNewDayReset();
        break;
    case GameStateEventType::ReviveMapTriggered:
        WorldMapTeam::Revive(Life()).Forget();
        break;
    case GameStateEventType::GiveUpWorldMapTriggered:
        map.HandleGiveUpMapTriggered();
        // The action is compared first, so the quests are asked only after a rescue. A story that
        // waits for one has a quest, which the call below dereferences.
        break;
    // Not awaited: the handler returns while the map may still be changing the team.
    case GameStateEventType::HeroTeamPickUpdated:
        map.HandleHeroTeamPickUpdated().Forget();
        break;
    default:
        break;
    }
}

void WorldGameplayFlowProcessor::OnGameActionNotified(const GameActionNotifiedMessage& message)
{
    BaseGameplayFlowProcessor::OnGameActionNotified(message);
    auto action = message.GameActionType;
    // These actions can change the heroes' strength, so the stats of those already on the map are
    // brought up to date.
    if (action == GameActionType::UpgradeHero || action == GameActionType::LevelUpTrainingGround ||
        action == GameActionType::Equip)
        HeroesControlManager::Instance().RunHeroesStatsUpdatedAsync().Forget();
    // The player may have freed somebody else with the key for the story's captive.
    if (auto& quests = Singleton::Of<QuestManager>();
        action == GameActionType::SaveHero && quests.IsStoryWaitingFor(action))
        WorldMapManager::Instance().ProvideForStoryQuest(*quests.StoryQuest());
}

// A hero whose fragments arrive joins the team while it has room, even if the player had left him out.
void WorldGameplayFlowProcessor::OnAddHeroFragmentMessage(const AddHeroFragmentMessage& message)
{
    // With a full team nothing is sent: the hero gets no slot and doesn't appear on the map.
    if (DataManager::Local<HeroesData>().IsFullHeroSlot())
        return;
    // He gets his slot before the messages go out, so that whoever handles them already finds him
    // in the team.
    DataManager::Local<HeroesData>().SetIndexPositionHeroInTeam(message.HeroId);
    // The callback is left empty because nothing here depends on his arrival.
    Messenger::Publish(SingleHeroSpawnedMessage{message.HeroId, {}, {}});
    // This class handles such messages too, but none of its own branches matches this action, so
    // it doesn't set off further work here.
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::UpdatePlayerPowerUI, "", 1});
}

// The settings may arrive after the map has loaded, and with them a new season.
void WorldGameplayFlowProcessor::OnFetchRemoteConfig(const FetchRemoteConfigSuccess&)
{
    BattlePassUtil::CheckReset();
}
