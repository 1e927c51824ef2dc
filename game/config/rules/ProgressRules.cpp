/*
 * Checks that the tables for player levels, hero upgrades, the skill tree and quests are complete
 * and agree with each other and with the world. TableRules::Run loads the tables first, since the
 * checks follow ids from one to another. CheckQuests puts each quest through CheckQuest; daily and
 * weekly quests pass through CheckRepeated on the way, which also compares their points with the
 * milestone boxes.
 */
#include "game/config/rules/TableRules.h"

void TableRules::CheckProgress()
{
    auto& levels = Of<PlayerInfoConfig>().items;
    // The test for an empty list must come first, because levels[0] does not exist without a row.
    Expect(!levels.empty() && levels[0].expRequire == 0,
           "PlayerInfoConfig: the first row must be level 1 for no experience");
    ExpectNoGap("PlayerInfoConfig", levels, &PlayerInfoConfigItem::level, 1);
    // With less_equal, is_sorted also rejects equal neighbours: 0, 100, 250 passes, but 0, 100,
    // 100 fails. Two levels can therefore never need the same experience.
    Expect(std::ranges::is_sorted(levels, std::less_equal(), &PlayerInfoConfigItem::expRequire),
           "PlayerInfoConfig: expRequire must rise");

    auto& upgrades = Of<ResourceUpgradeHeroConfig>().items;
    // A row belongs to the level that is reached, so the first is 2. Without gaps the number of
    // rows then fixes the last level: for a maximum of 50 there must be 49 rows, 2 to 50.
    ExpectNoGap("ResourceUpgradeHeroConfig", upgrades, &ResourceUpgradeHeroItem::level, 2);
    Expect(int32_t(upgrades.size()) == Constant::MAX_HERO_LEVEL - 1,
           "ResourceUpgradeHeroConfig: it must end with level {}", Constant::MAX_HERO_LEVEL);
    for (auto& upgrade : upgrades)
    {
        std::string who = fmt::format("ResourceUpgradeHeroConfig: {}", upgrade.level);
        Expect(upgrade.numberFragment > 0, "{}: it costs no fragments", who);
        ExpectPrice(who, upgrade.requiredResourceData, MOST_STORED);
    }

    auto& tree = Of<SkillTreeConfig>();
    ExpectNoGap("SkillTreeConfig: firstBranchItems", tree.firstBranchItems, &SkillTreeFirstBranchConfigItem::id, 0);
    // The second branch is read through a member of the first branch's row type, so its own row
    // type has to be that type or derive from it. Each branch numbers its nodes from 0.
    ExpectNoGap("SkillTreeConfig: secondBranchItems", tree.secondBranchItems, &SkillTreeFirstBranchConfigItem::id, 0);
    // Unlock levels already taken by a node of the second branch.
    std::set<int32_t> seconds;
    for (auto& node : tree.firstBranchItems)
    {
        ExpectPrice(fmt::format("SkillTreeConfig: first branch {}", node.id), node.costs, MOST_STORED);
        ExpectSprite("SkillTreeConfig", SpriteAtlasKey::SKILL_TREE_ATLAS,
                     Constant::GetSkillTreeBuffStatIcon(SkillTreeBranchType::FirstBranch, node.buffStat.statType));
    }
    for (auto& node : tree.secondBranchItems)
    {
        std::string who = fmt::format("SkillTreeConfig: second branch {}", node.id);
        ExpectPrice(who, node.costs, MOST_STORED);
        // insert reports false for a level that is already in the set. With second-branch levels
        // 5, 10, 10 the third node fails, and so does a node at level 7 when no first-branch node
        // unlocks at 7.
        Expect(seconds.insert(node.unlockLevel).second &&
                   Find(tree.firstBranchItems, &SkillTreeFirstBranchConfigItem::unlockLevel, node.unlockLevel),
               "{}: level {} must occur in the first branch, and only once here", who, node.unlockLevel);
        ExpectSprite(who, SpriteAtlasKey::SKILL_TREE_ATLAS,
                     Constant::GetSkillTreeSecondBranchIcon(SkillTreeBranchType::SecondBranch,
                                                            node.skillTreeSystemData.skillTreeSystemType));
        // The key of the text comes from the enum value's name, so renaming the value calls for a
        // new key in the texts too.
        ExpectText(who, "Stats",
                   "skill_name_" + StringExtensions::ToSnakeCase(ToText(node.skillTreeSystemData.skillTreeSystemType)));
    }
}

void TableRules::CheckQuests()
{
    auto& story = Of<StoryQuestConfig>().items;
    ExpectNoGap("StoryQuestConfig", story, &QuestConfigItem::id, 1);
    // Every captive needs one key, and the story quests have to pay exactly that many. Quests that
    // pay 1 and 3 keys make 4, which fits four rows in WorldSaveHeroConfig; adding a captive means
    // adding a key.
    int64_t keys = 0;
    for (auto& quest : story)
    {
        CheckQuest("StoryQuestConfig", quest, GroupQuestType::StoryQuest);
        Expect(Row<ResourceDungeonScrollByStoryQuestConfig>(quest.id),
               "ResourceDungeonScrollByStoryQuestConfig: quest {} has no row", quest.id);
        for (auto& reward : quest.gainResourceData)
            keys += reward.resourceType == ResourceType::KeyCage ? reward.resourceNumber : 0;
    }
    int64_t captives = int64_t(Of<WorldSaveHeroConfig>().items.size());
    Expect(keys == captives, "StoryQuestConfig: {} keys for {} captives", keys, captives);

    CheckRepeated(Of<DailyQuestConfig>().items, Of<DailyQuestMilestoneConfig>().items, "DailyQuest",
                  GroupQuestType::DailyQuest, ResourceType::DailyQuestExp);
    CheckRepeated(Of<WeeklyQuestConfig>().items, Of<WeeklyQuestMilestoneConfig>().items, "WeeklyQuest",
                  GroupQuestType::WeeklyQuest, ResourceType::WeeklyQuestExp);
}

// Holds the extra rules of quests that pay points towards milestone boxes. The daily and weekly
// tables differ only in name, group and point resource, which the caller passes in.
void TableRules::CheckRepeated(const std::vector<QuestConfigItem>& quests,
                               const std::vector<QuestMilestoneConfigItem>& boxes, const std::string& name,
                               GroupQuestType group, ResourceType points)
{
    int64_t total = 0;
    for (auto& quest : quests)
    {
        CheckQuest(name + "Config", quest, group);
        // The points stand in the table twice, as questPoint and as a reward, and both must agree:
        // a quest with 20 points needs a reward of 20 of this resource.
        auto* paid = Find(quest.gainResourceData, &ResourceData::resourceType, points);
        Expect(paid && paid->resourceNumber == quest.questPoint, "{}Config: {}: its reward must pay its {} points",
               name, quest.id, quest.questPoint);
        // A daily or weekly quest that asks for one of these could not be finished. Story quests
        // are not held to this list.
        constexpr GameActionType NEVER_COUNTED[] = {GameActionType::GatherResource, GameActionType::SetupCamp,
                                                    GameActionType::ClearRift, GameActionType::ActiveCamp};
        Expect(!std::ranges::count(NEVER_COUNTED, quest.questType), "{}Config: {}: {} is never counted here", name,
               quest.id, ToText(quest.questType));
        total += quest.questPoint;
    }
    // The boxes must rise strictly; two with the same points fail.
    Expect(!boxes.empty() && std::ranges::is_sorted(boxes, std::less_equal(), &QuestMilestoneConfigItem::required),
           "{}MilestoneConfig: the points must rise", name);
    // As the boxes rise, the last one needs the most. Five quests of 20 points give 100, so a last
    // box at 120 could not be reached. An empty list already fails the check above, and back()
    // must not be called on it.
    Expect(boxes.empty() || boxes.back().required <= total, "{}MilestoneConfig: the quests give only {} points", name,
           total);
    for (auto& box : boxes)
        ExpectResources(name + "MilestoneConfig", box.rewards);
}

// Checks what all quests share, then what the kind of deed demands of targetId, chunkViewId and
// targetViewId. A new kind that points to something needs its own case, or its target goes
// unchecked.
void TableRules::CheckQuest(const std::string& table, const QuestConfigItem& quest, GroupQuestType group)
{
    std::string who = fmt::format("{}: {}", table, quest.id);
    Expect(quest.groupQuestType == group && quest.required > 0, "{}: it needs its group and something to do", who);
    ExpectResources(who, quest.gainResourceData);
    ExpectText(who, "Quest", "quest_" + StringExtensions::ToSnakeCase(ToText(quest.questType)));
    auto& target = quest.targetId;
    // Null when the world has no such chunk. That is a mistake only for the kinds below that test
    // it.
    auto* chunk = Row<WorldZoneConfig>(quest.chunkViewId);
    switch (quest.questType)
    {
    case GameActionType::KillEnemy:
    case GameActionType::Hunt:
    case GameActionType::HuntElite:
    {
        ExpectEntity(who, target, 1);
        auto* zone = chunk ? Find(chunk->zoneItems, &ZoneItem::zoneId, quest.targetViewId) : nullptr;
        bool isElite = quest.questType == GameActionType::HuntElite;
        // An elite hunt is content with any elite in the zone, whatever its id. The other two need
        // an entry that is not elite and has the target's id, so an elite of the same id does not
        // count.
        Expect(zone && std::ranges::any_of(
                           zone->zoneSpawnedEntitiesInfo, [&](auto& entity)
                           { return entity.isElite == isElite && (isElite || entity.spawnedEntityId == target); }),
               "{}: {} does not live in {} {}", who, target, quest.chunkViewId, quest.targetViewId);
        break;
    }
    case GameActionType::GatherResource:
    case GameActionType::EarnResource:
        Expect(ParseEnum<ResourceType>(target).has_value(), "{}: there is no resource {}", who, target);
        break;
    case GameActionType::SaveHero:
        Expect(Row<WorldSaveHeroConfig>(target) && quest.targetViewId == target && chunk, "{}: {} is no captive in {}",
               who, target, quest.chunkViewId);
        break;
    // A fog's id is made of its chunk and view: chunk "A" and view "3" call for the target "A_3".
    case GameActionType::UnlockMapFog:
        Expect(HasFog(target) && target == quest.chunkViewId + "_" + quest.targetViewId,
               "{}: there is no fog {}, or it points elsewhere", who, target);
        break;
    case GameActionType::ConstructTeleportation:
        Expect(Row<WorldTeleportPortalConfig>(target) && quest.targetViewId == target && chunk,
               "{}: there is no portal {}", who, target);
        break;
    // Here the target is itself a building, so it is checked before the shared test of the
    // building and chunk that the quest points to.
    case GameActionType::ConstructBuilding:
        ExpectBuilding(who, target);
        [[fallthrough]];
    case GameActionType::Recruit:
    case GameActionType::UpgradeHero:
    case GameActionType::LevelUpTrainingGround:
        ExpectBuilding(who, quest.targetViewId);
        Expect(chunk, "{}: there is no chunk {}", who, quest.chunkViewId);
        break;
    default:
        break;
    }
}
