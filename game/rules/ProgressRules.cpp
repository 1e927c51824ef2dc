/*
 * Checks the tables of progress: levels and skills, the story, and the quests that repeat.
 * CheckProgress looks at its tables one by one, while CheckStory plays the quests in order and
 * keeps a running account of keys, scrolls, storage, fogs and buildings. CheckQuests hands the
 * daily and weekly tables to CheckRepeated. Both the story and the repeated quests pass through
 * CheckQuest, which tests a single quest against the kind of its type. A failed check is reported
 * and the work goes on, so later lines must cope with missing rows.
 */
#include "game/rules/TableRules.h"

#include "game/config/PlayerTables.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/QuestKind.h"
#include "game/player/HeroConstant.h"
#include "game/player/SkillTreeConstant.h"

void TableRules::CheckProgress()
{
    auto& levels = Of<PlayerInfoConfig>().items;
    Expect(!levels.empty() && levels[0].expRequire == 0,
           "PlayerInfoConfig: the first row must be level 1 for no experience");
    ExpectNoGap("PlayerInfoConfig", levels, &PlayerInfoConfigItem::level, 1);
    // less_equal makes this a strict rise, because a next value that is equal counts as out of
    // order: 0, 10, 25 passes, but 0, 10, 10 does not.
    Expect(std::ranges::is_sorted(levels, std::less_equal(), &PlayerInfoConfigItem::expRequire),
           "PlayerInfoConfig: expRequire must rise");

    auto& upgrades = Of<ResourceUpgradeHeroConfig>().items;
    ExpectNoGap("ResourceUpgradeHeroConfig", upgrades, &ResourceUpgradeHeroItem::level, 2);
    // The rows begin with level 2, so a highest level of 10 would take 9 of them. Together with
    // the check for gaps, the count fixes the last level.
    Expect(int32_t(upgrades.size()) == Constant::MAX_HERO_LEVEL - 1,
           "ResourceUpgradeHeroConfig: it must end with level {}", Constant::MAX_HERO_LEVEL);
    constexpr ResourceData FIRST_PRICE{ResourceType::Food, 0, 5};
    Expect(!upgrades.empty() && upgrades[0].requiredResourceData == std::vector{FIRST_PRICE},
           "ResourceUpgradeHeroConfig: level 2 must cost 5 Food: the first hint waits for as much");
    for (auto& upgrade : upgrades)
    {
        std::string who = fmt::format("ResourceUpgradeHeroConfig: {}", upgrade.level);
        ExpectPrice(who, upgrade.requiredResourceData, MOST_STORED);
        Expect(upgrade.numberFragment < Constant::MAX_LEVEL_HERO_FRAGMENT_COUNT, "{}: so many fragments mean \"never\"",
               who);
    }

    auto& tree = Of<SkillTreeConfig>();
    ExpectNoGap("SkillTreeConfig: firstBranchItems", tree.firstBranchItems, &SkillTreeFirstBranchConfigItem::id, 0);
    ExpectNoGap("SkillTreeConfig: secondBranchItems", tree.secondBranchItems, &SkillTreeFirstBranchConfigItem::id, 0);
    std::set<int32_t> seconds;
    for (auto& node : tree.firstBranchItems)
    {
        std::string who = fmt::format("SkillTreeConfig: first branch {}", node.id);
        ExpectPrice(who, node.costs, MOST_STORED);
        ExpectPlayerLevel(who, node.unlockLevel);
        ExpectSprite("SkillTreeConfig", SpriteAtlasKey::SKILL_TREE_ATLAS,
                     Constant::GetSkillTreeBuffStatIcon(SkillTreeBranchType::FirstBranch, node.buffStat.statType));
        ExpectText("SkillTreeConfig", "Stats", LocalizeKeys::GetEntityStatKey(node.buffStat.statType));
    }
    for (auto& node : tree.secondBranchItems)
    {
        std::string who = fmt::format("SkillTreeConfig: second branch {}", node.id);
        ExpectPrice(who, node.costs, MOST_STORED);
        // insert fails for a level that an earlier node took. With levels 2, 3 and 4 in the first
        // branch, second nodes at 3 and 4 pass, but another at 3 or one at 5 is reported.
        Expect(seconds.insert(node.unlockLevel).second &&
                   Find(tree.firstBranchItems, &SkillTreeFirstBranchConfigItem::unlockLevel, node.unlockLevel),
               "{}: level {} must occur in the first branch, and only once here", who, node.unlockLevel);
        ExpectSprite(who, SpriteAtlasKey::SKILL_TREE_ATLAS,
                     Constant::GetSkillTreeSecondBranchIcon(SkillTreeBranchType::SecondBranch,
                                                            node.skillTreeSystemData.skillTreeSystemType));
        ExpectText(who, "Stats", LocalizeKeys::GetSkillTreeNameKey(node.skillTreeSystemData.skillTreeSystemType));
        ExpectText(who, "Stats", LocalizeKeys::GetSkillTreeDesKey(node.skillTreeSystemData.skillTreeSystemType));
    }
    auto unlocksPortal = [](auto& node)
    { return node.skillTreeSystemData.skillTreeSystemType == SkillTreeSystemType::UnlockPortal; };
    Expect(std::ranges::any_of(tree.secondBranchItems, unlocksPortal),
           "SkillTreeConfig: nothing unlocks the portal home");
}

void TableRules::CheckStory()
{
    constexpr BuildingType STORAGES[] = {BuildingType::StorageFirst, BuildingType::StorageSecond,
                                         BuildingType::StorageThird};
    auto& quests = Of<StoryQuestConfig>().items;
    ExpectNoGap("StoryQuestConfig", quests, &QuestConfigItem::id, 1);

    // Follows a player through the story: what the quests have given must be enough for what the next one asks.
    int64_t keys = 0, scrolls = 0, stored = Constant::DEFAULT_RESOURCE_CAPACITY, lastFog = 0;
    std::set<std::string> built;
    for (auto& quest : quests)
    {
        CheckQuest("StoryQuestConfig", quest, GroupQuestType::StoryQuest);
        // Pays from what earlier quests gave; this quest's rewards are added further down and
        // cannot cover its own price. After a shortage the rest is 0 and not negative: with 1 key
        // and a price of 2 there is one report, and later quests are not charged with the debt.
        auto take = [&](int64_t& rest, int64_t price, std::string_view what)
        {
            Expect(rest >= price, "StoryQuestConfig: {}: no {} comes before it", quest.id, what);
            rest = std::max<int64_t>(rest - price, 0);
        };
        if (auto* captive = Row<WorldSaveHeroConfig>(quest.targetId);
            captive && quest.questType == GameActionType::SaveHero)
            for (auto& price : captive->requiredResourceData)
                if (price.resourceType == ResourceType::KeyCage)
                    take(keys, price.resourceNumber, "key");
        if (quest.questType == GameActionType::ChallengeDungeon)
            take(scrolls, quest.required, "scroll");
        if (auto* fog = Fog(quest.targetId); fog && quest.questType == GameActionType::UnlockMapFog)
        {
            // The price is held against the stores as they are before this quest, since stored
            // only grows below.
            ExpectPrice("WorldFogConfig: " + quest.targetId, fog->requiredResourceData, stored);
            int64_t number = FogNumber(quest.targetId, "");
            // Numbers must rise strictly, but may leave gaps: in the order 1, 3, 2 the last is
            // reported.
            Expect(number > lastFog, "StoryQuestConfig: {}: this fog is lifted too late", quest.id);
            lastFog = number;
        }
        // Tested before the insert below, so a quest that leads to a building cannot count as its
        // own builder.
        Expect(QuestKind::Of(quest.questType).place != QuestPlace::Building || built.contains(quest.targetViewId),
               "StoryQuestConfig: {}: no quest before it builds the {}", quest.id, quest.targetViewId);
        if (auto type = ParseEnum<BuildingType>(quest.targetId))
        {
            built.insert(quest.targetId);
            if (auto* building = Row<WorldBuildingConfig>(*type))
                ExpectPrice("WorldBuildingConfig: " + quest.targetId, building->requiredResourceData, stored);
            // count gives 1 for a storage and 0 for any other building. From a capacity of 500
            // with 300 for each storage, two of them would make 1100. This follows the price test,
            // so a storage cannot make room for its own price.
            stored += std::ranges::count(STORAGES, *type) * Constant::BUFF_RESOURCE_CAPACITY;
        }
        for (auto& reward : quest.gainResourceData)
        {
            keys += reward.resourceType == ResourceType::KeyCage ? reward.resourceNumber : 0;
            scrolls += Constant::IsResourceTypeByDungeonScroll(reward.resourceType) ? reward.resourceNumber : 0;
            // Each reward is held against the whole capacity by itself; what the player already
            // has in store is not followed.
            Expect(!Constant::IsResourceTypeThreshold(reward.resourceType) || reward.resourceNumber <= stored,
                   "StoryQuestConfig: {}: the stores hold only {} {}", quest.id, stored, ToText(reward.resourceType));
        }

        auto* boxes = Row<ResourceDungeonScrollByStoryQuestConfig>(quest.id);
        Expect(boxes, "ResourceDungeonScrollByStoryQuestConfig: quest {} has no row", quest.id);
        // The continue skips the rest of this pass, so any account of keys, scrolls or stores must
        // stay above it.
        if (!boxes)
            continue;
        auto& options = boxes->optionsResourcesDungeonScroll;
        // all_of is true for an empty list, hence the separate test for empty boxes.
        for (auto* box : {&options.dailyFirstOptionResourcesData, &options.dailySecondOptionResourcesData,
                          &options.weeklyFirstOptionResourcesData, &options.weeklySecondOptionResourcesData})
            Expect(!box->empty() &&
                       std::ranges::all_of(*box, Constant::IsResourceTypeByDungeonScroll, &ResourceData::resourceType),
                   "ResourceDungeonScrollByStoryQuestConfig: quest {} has a box without scrolls", quest.id);
    }
    // Keys must come out even, while scrolls may be left over.
    Expect(keys == 0, "StoryQuestConfig: keys are left over: {}", keys);
}

void TableRules::CheckQuests()
{
    CheckRepeated(Of<DailyQuestConfig>().items, Of<DailyQuestMilestoneConfig>().items, "DailyQuest",
                  GroupQuestType::DailyQuest, ResourceType::DailyQuestExp);
    CheckRepeated(Of<WeeklyQuestConfig>().items, Of<WeeklyQuestMilestoneConfig>().items, "WeeklyQuest",
                  GroupQuestType::WeeklyQuest, ResourceType::WeeklyQuestExp);
}

void TableRules::CheckRepeated(const std::vector<QuestConfigItem>& quests,
                               const std::vector<QuestMilestoneConfigItem>& boxes, const std::string& name,
                               GroupQuestType group, ResourceType points)
{
    int64_t total = 0;
    for (auto& quest : quests)
    {
        CheckQuest(name + "Config", quest, group);
        // The points are stated twice, as questPoint and as a reward of this type. The total below
        // adds up questPoint, so it tells what a player earns only if both agree.
        auto* paid = Find(quest.gainResourceData, &ResourceData::resourceType, points);
        Expect(paid && paid->resourceNumber == quest.questPoint, "{}Config: {}: its reward must pay its {} points",
               name, quest.id, quest.questPoint);
        Expect(quest.questType != GameActionType::GatherResource, "{}Config: {}: only the story counts {}", name,
               quest.id, ToText(quest.questType));
        total += quest.questPoint;
    }
    Expect(!boxes.empty() && std::ranges::is_sorted(boxes, std::less_equal(), &QuestMilestoneConfigItem::required),
           "{}MilestoneConfig: the points must rise", name);
    // The last box asks for the most if the check above holds. Quests of 20, 30 and 50 points can
    // open a box at 100, but not one at 120. An empty list is reported above and must not reach
    // back().
    Expect(boxes.empty() || boxes.back().required <= total, "{}MilestoneConfig: the quests give only {} points", name,
           total);
}

void TableRules::CheckQuest(const std::string& table, const QuestConfigItem& quest, GroupQuestType group)
{
    std::string who = fmt::format("{}: {}", table, quest.id);
    Expect(quest.groupQuestType == group, "{}: it belongs to another group", who);
    ExpectText(who, "Quest", "quest_" + StringExtensions::ToSnakeCase(ToText(quest.questType)));
    auto& kind = QuestKind::Of(quest.questType);
    if (kind.target != QuestTarget::Resource || !kind.LeadsToTarget())
        ExpectSprite(who, "SpriteQuestAtlas", ToText(quest.questType));
    Expect(kind.place != QuestPlace::Nowhere || (quest.chunkViewId.empty() && quest.targetViewId.empty()),
           "{}: it points to {} {}, but {} leads nowhere", who, quest.chunkViewId, quest.targetViewId,
           ToText(quest.questType));
    auto& target = quest.targetId;
    auto* chunk = Row<WorldZoneConfig>(quest.chunkViewId);
    // True without a look at the map if the kind does not lead to its target. Otherwise the chunk
    // must have a row and the view must name the target itself.
    bool isAtTarget = !kind.LeadsToTarget() || (chunk && quest.targetViewId == target);
    switch (kind.target)
    {
    case QuestTarget::Enemy:
    {
        ExpectEntity(who, target, 1);
        if (!kind.LeadsToTarget())
            break;
        auto* zone = chunk ? Find(chunk->zoneItems, &ZoneItem::zoneId, quest.targetViewId) : nullptr;
        // An elite hunt accepts any elite in the zone, whatever its id. Other quests need the very
        // target in its common form: if the zone has it only as an elite, that does not count.
        bool isElite = quest.questType == GameActionType::HuntElite;
        Expect(zone && std::ranges::any_of(
                           zone->zoneSpawnedEntitiesInfo, [&](auto& entity)
                           { return entity.isElite == isElite && (isElite || entity.spawnedEntityId == target); }),
               "{}: {} does not live in {} {}", who, target, quest.chunkViewId, quest.targetViewId);
        break;
    }
    case QuestTarget::Resource:
        Expect(ParseEnum<ResourceType>(target).has_value(), "{}: there is no resource {}", who, target);
        break;
    case QuestTarget::Captive:
        Expect(Row<WorldSaveHeroConfig>(target) && isAtTarget, "{}: {} is no captive in {}", who, target,
               quest.chunkViewId);
        break;
    case QuestTarget::Fog:
        // A fog's id joins region and view: chunk "3" and view "2" must give "3_2".
        Expect(Fog(target) && (!kind.LeadsToTarget() || target == quest.chunkViewId + "_" + quest.targetViewId),
               "{}: there is no fog {}, or it points elsewhere", who, target);
        break;
    case QuestTarget::Portal:
        Expect(Row<WorldTeleportPortalConfig>(target) && isAtTarget,
               "{}: there is no portal {}, or it points elsewhere", who, target);
        break;
    case QuestTarget::Building:
        ExpectBuilding(who, target);
        break;
    case QuestTarget::Nothing:
        break;
    }
    // Stands after the switch because the place can be a building whatever the target is. The
    // switch tests the building named by targetId, this step the one named by targetViewId.
    if (kind.place == QuestPlace::Building || (kind.target == QuestTarget::Building && kind.LeadsToTarget()))
    {
        ExpectBuilding(who, quest.targetViewId);
        Expect(chunk, "{}: there is no chunk {}", who, quest.chunkViewId);
    }
}
