#include "game/quests/QuestProgress.h"

#include "game/config/ModeTables.h"
#include "game/config/PlayerTables.h"
#include "game/core/ChallengeType.h"
#include "game/core/EntityIds.h"
#include "game/core/GameActionMessages.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/QuestsData.h"
#include "game/player/SkillTreeData.h"
#include "game/player/WalletData.h"
#include "game/quests/QuestMessages.h"

namespace
{
using Row = QuestConfigItem;

std::optional<int32_t> GroupOf(std::string_view enemyId)
{
    auto id = ParseNumber<int32_t>(enemyId);
    return id ? std::optional(*id / Constant::ENEMY_DIVIDE) : std::nullopt;
}

// Which targets count

bool IsTarget(const Row& quest, const std::string& target)
{
    return target == quest.targetId;
}

// A hunt for an enemy counts every enemy and boss; a hunt for a boss counts only bosses.
bool IsOfGroup(const Row& quest, const std::string& target)
{
    auto group = GroupOf(target);
    return group && (group == Constant::BOSS_FIRST_NUMBER || group == GroupOf(quest.targetId));
}

bool IsWantedByStory(const Row& quest, const std::string& target)
{
    return quest.groupQuestType == GroupQuestType::StoryQuest && IsTarget(quest, target);
}

// Progress from before the quest

int64_t AllIf(bool isDone, const Row& quest)
{
    return isDone ? quest.required : 0;
}

int64_t InStore(const Row& quest)
{
    auto resource = ParseEnum<ResourceType>(quest.targetId);
    return resource ? DataManager::Local<WalletData>().GetResource(*resource) : 0;
}

int64_t Hero(const Row& quest)
{
    return AllIf(DataManager::Local<HeroesData>().HasHeroFragment(quest.targetId), quest);
}

int64_t Building(const Row& quest)
{
    auto building = ParseEnum<BuildingType>(quest.targetId);
    return AllIf(building && DataManager::Local<MapData>().IsBuildingUnlocked(*building), quest);
}

int64_t Fog(const Row& quest)
{
    return AllIf(DataManager::Local<MapData>().IsFogUnlocked(quest.targetId), quest);
}

int64_t Portal(const Row& quest)
{
    return AllIf(DataManager::Local<MapData>().GetStateTeleportationPortal(quest.targetId), quest);
}

// Done when no lesson of the first branch is left; for the story also when the next lesson needs a higher player level.
int64_t AllSkills(const Row& quest)
{
    auto tree = DataManager::Config().GetData<SkillTreeConfig>();
    if (!tree)
        return 0;
    auto& player = DataManager::Local<SkillTreeData, WalletData>();
    auto& lessons = tree->firstBranchItems;
    auto next = size_t(player.FirstBranchSkillTreeHighestUnlocked() + 1);
    bool isStory = quest.groupQuestType == GroupQuestType::StoryQuest;
    return AllIf(next >= lessons.size() || (isStory && lessons[next].unlockLevel > player.PlayerLevel()), quest);
}

int64_t AllHeroes(const Row& quest)
{
    auto prices = DataManager::Config().GetData<ResourceUpgradeHeroConfig>();
    auto isComplete = [&](auto& hero) { return hero->level >= prices->items.back().level; };
    return AllIf(prices && !prices->items.empty() &&
                     std::ranges::all_of(DataManager::Local<HeroesData>().HeroFragments(), isComplete),
                 quest);
}

// Floors that were won can't be climbed again.
int64_t AllTowers(const Row& quest)
{
    auto& config = DataManager::Config();
    auto towers = config.GetData<TowerTrialChallengeInfoConfig>();
    auto isCleared = [&](auto& tower)
    {
        auto mode = tower.towerTrialChallengeModeType;
        return DataManager::Local<ChallengesData>().GetLastReachChallengeMilestoneIndex(
                   ChallengeType::TowerTrial, int32_t(mode)) >= config.GetTowerTrialChallengeLastFloorIndex(mode);
    };
    return AllIf(towers && std::ranges::all_of(towers->items, isCleared), quest);
}

// Quests that don't count every action of their kind, or that also count what the player has already.
struct Kind
{
    GameActionType action;
    bool (*counts)(const Row& quest, const std::string& target);  // empty: every target counts
    int64_t (*owned)(const Row& quest);  // what the player has already; empty: only new actions count
};
constexpr Kind KINDS[] = {
    {GameActionType::KillEnemy, IsTarget, {}},
    {GameActionType::Hunt, IsOfGroup, {}},
    {GameActionType::GatherResource, IsWantedByStory, InStore},
    {GameActionType::SaveHero, IsTarget, Hero},
    {GameActionType::ConstructBuilding, IsTarget, Building},
    {GameActionType::ConstructTeleportation, IsTarget, Portal},
    {GameActionType::UnlockMapFog, IsTarget, Fog},
    {GameActionType::LevelUpTrainingGround, {}, AllSkills},
    {GameActionType::UpgradeHero, {}, AllHeroes},
    {GameActionType::ChallengeTower, {}, AllTowers},
};

Kind KindOf(const Row& quest)
{
    auto* kind = std::ranges::find(KINDS, quest.questType, &Kind::action);
    return kind == std::end(KINDS) ? Kind{} : *kind;
}
}

void QuestProgress::Begin(const Row& quest)
{
    auto& player = DataManager::Local<QuestsData>();
    if (player.GetQuestHasCompleted(quest.groupQuestType, quest.id))
        return;
    // The table may have changed since the player began: a quest that isn't done yet always lacks at least one.
    int64_t most = std::max<int64_t>(quest.required - 1, 0);
    if (player.GetQuestValue(quest.groupQuestType, quest.id, quest.required) > most)
        player.SetQuestValue(quest.groupQuestType, quest.id, most);
    if (KindOf(quest).owned)
        Count(quest, {quest.questType, quest.targetId, 0});
}

void QuestProgress::Count(const Row& quest, const GameActionNotifiedMessage& done)
{
    auto& player = DataManager::Local<QuestsData>();
    auto kind = KindOf(quest);
    if (done.GameActionType != quest.questType || (kind.counts && !kind.counts(quest, done.TargetId)) ||
        player.GetQuestHasCompleted(quest.groupQuestType, quest.id))
        return;
    int64_t counted = player.GetQuestValue(quest.groupQuestType, quest.id, quest.required);
    if (int64_t owned = kind.owned ? kind.owned(quest) : 0; counted < owned)
        counted = owned;
    else  // what was used up stays counted; the minimum keeps the sum within the number's range
        counted += std::max<int64_t>(std::min(done.Value, quest.required), 0);
    player.SetQuestValue(quest.groupQuestType, quest.id, std::min(counted, quest.required));
    if (counted >= quest.required)
        player.SetQuestHasCompleted(quest.groupQuestType, quest.id);
    Messenger::Publish(QuestViewChangedMessage{quest.questType, quest.targetId});
}
