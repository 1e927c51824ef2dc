#pragma once

#include "engine/base/Math.h"
#include "engine/objects/SceneObject.h"
#include "game/core/Messenger.h"
#include "game/core/ResourceData.h"
#include "game/entities/EntityModel.h"

// All messages of the bus, and the enumerations they carry. A handler may use the models and transforms in them only
// while it runs.

// Game state and actions

ENUM(GameStateEventType, DataLoaded = 0, HeroSpawned, GameQuit, GameLost, DungeonCompleted, NewDayReset, NewWeekReset,
     DungeonPreviousFloorCompleted, DungeonFloorCompleted, ReviveMapTriggered, GiveUpWorldMapTriggered, FlashSaleEnd,
     PlayerLevelChanged, RefreshGachaCompleted, DungeonFloorLoaded, PressBackKey, GameFlowStopped, HeroTeamPickUpdated,
     ChallengeModeLoaded, ChallengeModeCompleted, CampStart, CampEnd)

ENUM(GameActionType, None = 0, KillEnemy, GatherResource, SaveHero, ConstructBuilding, Recruit, Login,
     OpenTreasureChest, Hunt, SetupCamp, UpgradeHero, LevelUpTrainingGround, RefreshPub, ChallengeDungeon,
     ChallengeTower, ClearRift, ActiveCamp, UnlockMapFog, ConstructTeleportation, HuntElite, Equip, UpdatePlayerPowerUI,
     EarnResource)

ENUM(DataUpdatedType, None = -1, BattlePass = 2, DailyQuest = 3, WeeklyQuest = 4, PlayerLevel = 6, HeroFragment = 7,
     GachaRefresh = 8, SkillTree = 9, NewEquipmentSlot0 = 10, NewEquipmentSlot1, NewEquipmentSlot2, NewEquipmentSlot3,
     NewEquipmentSlot4, NewEquipmentSlot5, Shop = 16, GoldenChallenge = 18, TowerChallenge = 19)

ENUM(FeatureUnlockedType, Gacha = 0, PortalGate = 1, RequestBoard = 2, BaseMainBuilding = 4, ManagerHero = 5,
     ManagerTeam = 6, AdventureMap = 7, Camp = 8)

struct GameStateChangedMessage
{
    ::GameStateEventType GameStateEventType;
};

struct GameActionNotifiedMessage
{
    ::GameActionType GameActionType;
    std::string TargetId;  // what it was done to; may be empty
    int64_t Value = 0;     // how much
};

struct DataUpdatedMessage
{
    ::DataUpdatedType DataUpdatedType;
};

struct ResourceUpdatedMessage
{
    ::ResourceType ResourceType;
    int32_t ResourceId;
    int64_t RemainingResourceValue;  // owned after the change
    bool IsAdd;
    bool IsDelay;  // counters show it after the reward's flight
};

struct AddHeroFragmentMessage
{
    std::string HeroId;
    int64_t FragmentNumber;
};

struct FeatureUnlockedMessage
{
    FeatureUnlockedType FeatureUnlockType;
};

struct CloseFeatureByTutorialMessage
{
    ::FeatureUnlockedType FeatureUnlockedType;
};

struct QuestViewChangedMessage
{
    GameActionType QuestType;
    std::string TargetId;
};

struct StoryQuestUpdateMessage
{
    bool IsComplete;
    Vec2 Position;
    Ref<::Transform> Transform;
};

struct EndFlashSaleMessage
{
    int32_t UniquePackId;
};

struct NextPackPriorityRemind
{
};

struct FetchRemoteConfigSuccess
{
};

struct FirebaseInitializedMessage
{
};

struct EnableCheatCodeMessage
{
    bool IsEnable;
};

struct TimeDisconectedMessage
{
    bool IsDisconected;
};

// Entities and play

ENUM(PortalTriggerType, TriggerPortalButton = 0, TriggerOutBasePortalGate, TriggerInBasePortalGate,
     TriggerOutBasePortalGateInMinimap, TriggerInBasePortalGateInMinimap)
ENUM(GateEventTriggeredType, ApproachRestoreFogGate = 2, ShakeScreenGate = 3)
ENUM(ObjectWarningType, Chest = 0, EnemyTarget)
ENUM(TutorialTriggerType, ShowDialog = 0, MoveCamera = 2, SaveHero = 3, DropHero = 4)
ENUM(HeroesControllingType, MoveInGroup = 0, DissolveToFormation)

struct EnemyDiedMessage
{
    std::shared_ptr<EntityModel> EnemyModel;
    float RespawnDelay = 0;

    bool IsEnemy() const { return EnemyModel->GetEntityType() == EntityType::Enemy; }
    bool IsBoss() const { return EnemyModel->GetEntityType() == EntityType::Boss; }
};

struct HeroDiedMessage
{
    std::shared_ptr<EntityModel> HeroModel;
    Ref<Transform> HeroTransform;
    float RespawnDelay = 0;
};

struct ObjectDestroyedMessage
{
    std::shared_ptr<EntityModel> ObjectModel;
    float RespawnDelay = 0;
};

struct SingleHeroSpawnedMessage
{
    std::string HeroId;
    Vec2 Position;
    std::function<void()> Callback;  // handed on with the request; may be empty
};

struct GateEventTriggeredMessage
{
    ::GateEventTriggeredType GateEventTriggeredType;
    bool IsTriggeredEnter;
    bool HasSameTriggeredDirection;  // the main hero crossed in the trigger's own direction

    bool IsTriggeredExit() const { return !IsTriggeredEnter; }
};

struct HeroesControllingStatusUpdatedMessage
{
    ::HeroesControllingType HeroesControllingType;
};

struct ChangeRestStateMessage
{
    bool IsInRestStation;
    bool IsBase;
    std::string RestId;
    Vec2 DirectionToRestStation;
};

struct ObjectWarningUpdatedMessage
{
    ::ObjectWarningType ObjectWarningType;
    Ref<Transform> ObjectTransform;
    std::shared_ptr<EntityModel> ObjectEntityModel;  // may be empty
    bool IsShown;
};

struct ResourceDropHoldMessage
{
    ::ResourceData ResourceData;
    Vec2 InitPosition;
    std::string EntityIdSource;
};

struct PortalTriggeredMessage
{
    ::PortalTriggerType PortalTriggerType;
};

struct TeleportationSelectedMessage
{
    std::string ChunkId;
    std::string PortalId;
};

struct TutorialDialogTriggeredMessage
{
    int32_t Id;
    TutorialTriggerType TutorialDialogTriggerType;
    Vec2 SpawnPosition;
};

struct HeroSelectedMessage
{
};
