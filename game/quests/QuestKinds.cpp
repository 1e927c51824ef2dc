/*
 * Gives the kinds of quests their own rules and creates the right kind for an action. The base
 * class calls these overrides while it counts: Counts filters the target, CountOn forms the new
 * sum, and IsFulfilled can finish the quest whatever the sum is. The overrides only read tables
 * and player data; storing the result is left to the base class.
 */
#include "game/quests/QuestKinds.h"

#include "game/entities/EntityConstant.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/WalletData.h"
#include "game/player/SkillTreeData.h"

namespace
{
// Whole-number division drops the remainder, so a run of ENEMY_DIVIDE neighbouring ids shares one
// region. An id that isn't a number has none.
std::optional<int32_t> RegionOf(std::string_view enemyId)
{
    auto id = ParseNumber<int32_t>(enemyId);
    return id ? std::optional(*id / Constant::ENEMY_DIVIDE) : std::nullopt;
}

template<class T> std::shared_ptr<IQuest> Make()
{
    return std::make_shared<T>();
}
}

bool LevelUpTrainingGroundQuest::IsFulfilled() const
{
    // The player's values are indices of the highest step, hence the + 1: with 10 steps, index 9
    // is the end. Both branches must be finished, and without the table nothing is.
    auto steps = DataManager::Config().GetData<SkillTreeConfig>();
    auto& player = DataManager::Local<SkillTreeData>();
    return steps && player.FirstBranchSkillTreeHighestUnlocked() + 1 >= int32_t(steps->firstBranchItems.size()) &&
           player.SecondBranchSkillTreeHighestUnlocked() + 1 >= int32_t(steps->secondBranchItems.size());
}

bool HuntQuest::Counts(const std::string& targetId) const
{
    auto region = RegionOf(targetId);
    // Region is tested first because two empty optionals compare equal: otherwise an unreadable id
    // would match an unreadable target.
    return region && (region == Constant::BOSS_FIRST_NUMBER || region == RegionOf(TargetId));
}

bool SaveHeroQuest::IsFulfilled() const
{
    return DataManager::Local<HeroesData>().HasHeroFragment(TargetId);
}

bool ConstructBuildingQuest::IsFulfilled() const
{
    auto building = ParseEnum<BuildingType>(TargetId);
    // A target that names no building type is never fulfilled here.
    return building && DataManager::Local<MapData>().IsBuildingUnlocked(*building);
}

bool ConstructTeleportationQuest::IsFulfilled() const
{
    return DataManager::Local<MapData>().GetStateTeleportationPortal(TargetId);
}

bool UnlockMapFogQuest::IsFulfilled() const
{
    return DataManager::Local<MapData>().IsFogUnlocked(TargetId);
}

bool GatherResourceQuest::Counts(const std::string& targetId) const
{
    // In daily and weekly quests this refuses every target, so AddQuestValue returns before it
    // looks at the stores.
    return GroupQuestType == GroupQuestType::StoryQuest && StateQuest::Counts(targetId);
}

int64_t GatherResourceQuest::CountOn(int64_t counted, int64_t value) const
{
    int64_t owned = Owned();
    // With 3 counted and 8 in store the count becomes 8, and the new value isn't added on top.
    // With 8 counted and 2 left after spending, a gain of 3 makes 11: what was spent stays
    // counted, and a negative value takes nothing away.
    return counted < owned ? owned : counted + std::max<int64_t>(value, 0);
}

int64_t GatherResourceQuest::Owned() const
{
    auto resource = ParseEnum<ResourceType>(TargetId);
    return resource ? DataManager::Local<WalletData>().GetResource(*resource) : 0;
}

std::shared_ptr<IQuest> QuestFactory::GetQuest(GameActionType questType)
{
    // There is no default, so that compilers can warn when a new action isn't listed. Several
    // kinds are just other names for Quest. The new object is blank until Init.
    switch (questType)
    {
    case GameActionType::KillEnemy:
        return Make<KillEnemyQuest>();
    case GameActionType::GatherResource:
        return Make<GatherResourceQuest>();
    case GameActionType::SaveHero:
        return Make<SaveHeroQuest>();
    case GameActionType::ConstructBuilding:
        return Make<ConstructBuildingQuest>();
    case GameActionType::Recruit:
        return Make<RecruitQuest>();
    case GameActionType::Login:
        return Make<LoginQuest>();
    case GameActionType::OpenTreasureChest:
        return Make<OpenTreasureChestQuest>();
    case GameActionType::Hunt:
        return Make<HuntQuest>();
    case GameActionType::SetupCamp:
        return Make<SetupCampQuest>();
    case GameActionType::UpgradeHero:
        return Make<UpgradeHeroQuest>();
    case GameActionType::LevelUpTrainingGround:
        return Make<LevelUpTrainingGroundQuest>();
    case GameActionType::RefreshPub:
        return Make<RefreshPubQuest>();
    case GameActionType::ChallengeDungeon:
        return Make<ChallengeDungeonQuest>();
    case GameActionType::ChallengeTower:
        return Make<ChallengeTowerQuest>();
    case GameActionType::ClearRift:
        return Make<ClearRiftQuest>();
    case GameActionType::ActiveCamp:
        return Make<ActiveCampQuest>();
    case GameActionType::UnlockMapFog:
        return Make<UnlockMapFogQuest>();
    case GameActionType::ConstructTeleportation:
        return Make<ConstructTeleportationQuest>();
    case GameActionType::HuntElite:
        return Make<HuntEliteQuest>();
    case GameActionType::EarnResource:
        return Make<EarnResourceQuest>();
    case GameActionType::None:
    case GameActionType::Equip:
    case GameActionType::UpdatePlayerPowerUI:
        break;
    }
    return nullptr;
}

std::optional<QuestModel> QuestModelFactory::GetQuestModel(GameActionType questType, const QuestData& questData)
{
    // The quest is made only to learn whether the action has a kind, and is dropped at once. The
    // model takes its own type from the row, not from questType.
    if (!QuestFactory::GetQuest(questType))
        return std::nullopt;
    return QuestModel(questData);
}
