/*
 * Checks the tables of the game's modes: challenges, dungeons and the tutorial. Much of the work
 * is matching tables that describe the same thing in parts, such as a tower's floors with their
 * zones, or a dungeon's scroll with its rewards and zones. Other checks add up whole tables, to
 * show that each scroll can be both won and used and that the tutorial gives enough light to pay
 * for itself. The zones themselves are handed to CheckZones, and each finding starts with its
 * table and row, from which its line is looked up.
 */
#include "game/rules/TableRules.h"

#include "game/config/ModeTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"
#include "game/entities/EntityConstant.h"

namespace
{
constexpr size_t DIALOG_LINES = 11;  // the last three end the tutorial, one greets the player on the beach
}

// Covers the two challenges, then the stages of the golden one, then each mode of the tower.
// Stages and floors are both counted from 0.
void TableRules::CheckChallenges()
{
    for (auto type : {ChallengeType::TowerTrial, ChallengeType::Golden})
    {
        auto* challenge = Row<ChallengeInfoConfig>(type);
        Expect(challenge, "ChallengeInfoConfig: {} is missing", ToText(type));
        if (challenge)
            ExpectPlayerLevel("ChallengeInfoConfig: " + ToText(type), challenge->levelRequired);
        ExpectSprite("ChallengeInfoConfig: " + ToText(type), SpriteAtlasKey::SPRITE_CHALLENGE_ATLAS, ToText(type));
    }

    auto& stages = Of<GoldenChallengeInfoConfig>().items;
    Expect(!stages.empty(), "GoldenChallengeInfoConfig: there must be a stage");
    ExpectNoGap("GoldenChallengeInfoConfig", stages, &GoldenChallengeInfoConfigItem::stageIndex, 0);
    for (auto& stage : stages)
    {
        std::string who = fmt::format("GoldenChallengeZoneConfig: stage {}", stage.stageIndex);
        auto* zones = Row<GoldenChallengeZoneConfig>(stage.stageIndex);
        Expect(zones && !zones->zoneItems.empty(), "{}: it has no zone", who);
        // A stage without a row has been reported above, and there are no zones to go through.
        if (!zones)
            continue;
        CheckZones(who, zones->zoneItems);
        for (auto& zone : zones->zoneItems)
            for (auto& entity : zone.zoneSpawnedEntitiesInfo)
                Expect(Constant::IsAlwaysTakeOneDamageValueCharacter(entity.spawnedEntityId),
                       "{}: {} is no Golden Mimic", who, entity.spawnedEntityId);
    }

    for (auto mode : AllOf<TowerTrialChallengeModeType>())
    {
        std::string who = "TowerTrialChallengeInfoConfig: " + ToText(mode);
        auto* tower = Row<TowerTrialChallengeInfoConfig>(mode);
        Expect(tower && !tower->towerTrialFloorsInfoData.empty(), "{}: the tower is missing", who);
        auto* company = Row<TowerTrialChallengeZoneConfig>(mode);
        Expect(company, "TowerTrialChallengeZoneConfig: {} is missing", ToText(mode));
        ExpectText(who, "Challenge", StringExtensions::ToSnakeCase(ToText(mode)));
        ExpectSprite(who, SpriteAtlasKey::SPRITE_CHALLENGE_ATLAS, ToText(mode));
        // Both tables are needed from here on, since each floor of one is looked up in the other.
        if (!tower || !company)
            continue;
        ExpectNoGap(who, tower->towerTrialFloorsInfoData, &TowerTrialFloorInfoData::floorIndex, 0);
        for (auto& floor : tower->towerTrialFloorsInfoData)
        {
            // Names the mode and then the floor, so that the finding leads to the floor's line
            // below the row of its mode.
            std::string where = fmt::format("{} {}", who, floor.floorIndex);
            Expect(!floor.spawnedOpponentHeroesData.empty(), "{}: it has no opponents", where);
            for (auto& opponent : floor.spawnedOpponentHeroesData)
            {
                ExpectHero(where, opponent.heroId);
                Expect(opponent.hpScaleFactor > 0 && opponent.heroLevel > 0, "{}: {} has no HP or no level", where,
                       opponent.heroId);
            }
            where = fmt::format("TowerTrialChallengeZoneConfig: {} {}", ToText(mode), floor.floorIndex);
            // From here on findings belong to the zone table, so where has been changed to name
            // it; otherwise they would be told at a line of the tower's table.
            auto* zones = Find(company->towerTrialChallengeFloorZoneItems,
                               &TowerTrialChallengeFloorZoneItem::floorIndex, floor.floorIndex);
            Expect(zones && !zones->zoneItems.empty(), "{}: it has no zone", where);
            if (zones)
                CheckZones(where, zones->zoneItems);
        }
    }
}

// Starts from the scrolls and asks for the rewards and zones of each difficulty, then goes through
// the zones and rewards by themselves. This way a zone row that no scroll leads to is checked as
// well.
void TableRules::CheckDungeons()
{
    // The scroll types that open some dungeon, filled while the rows are checked and compared with
    // the full list further down.
    std::set<ResourceType> scrolls;
    for (auto& scroll : Of<DungeonScrollInfoConfig>().items)
    {
        ExpectText("DungeonScrollInfoConfig: " + scroll.dungeonScrollId, "DungeonGamePlay", scroll.dungeonScrollName);
        ExpectSprite("DungeonScrollInfoConfig: " + scroll.dungeonScrollId, SpriteAtlasKey::SPRITE_DUNGEON_SCROLL_ATLAS,
                     scroll.dungeonScrollId);
        for (auto difficulty : AllOf<DungeonScrollDifficultyType>())
        {
            // A dungeon's id is the scroll's id, a dot and the difficulty as a number: scroll 4 at
            // difficulty 2 is 4.2. The reward and zone tables use the same id.
            std::string id = fmt::format("{}.{}", scroll.dungeonScrollId, int32_t(difficulty));
            auto* row = Find(scroll.dungeonScrollDifficultyConfigItems,
                             &DungeonScrollDifficultyConfigItem::difficultyType, difficulty);
            // The order counts: a missing row is caught before it is read, and insert comes last,
            // so only a row that passes the other tests claims its scroll. It fails when another
            // dungeon or difficulty already asks for the same type.
            Expect(row && row->referencedCombatPower > 0 &&
                       Constant::IsResourceTypeByDungeonScroll(row->enterRequiredResourceData.resourceType) &&
                       scrolls.insert(row->enterRequiredResourceData.resourceType).second,
                   "DungeonScrollInfoConfig: {} has no scroll of its own or no power", id);
            Expect(Row<DungeonRewardConfig>(id), "DungeonRewardConfig: {} is missing", id);
            Expect(Row<DungeonZoneConfig>(id), "DungeonZoneConfig: {} is missing", id);
        }
    }
    std::set<ResourceType> given;  // scrolls that quest boxes and other dungeons give
    for (auto& row : Of<ResourceDungeonScrollByStoryQuestConfig>().items)
    {
        auto& boxes = row.optionsResourcesDungeonScroll;
        // Pointers, so that the four lists can be walked in one loop without being copied.
        for (auto* box : {&boxes.dailyFirstOptionResourcesData, &boxes.dailySecondOptionResourcesData,
                          &boxes.weeklyFirstOptionResourcesData, &boxes.weeklySecondOptionResourcesData})
            for (auto& scroll : *box)
                given.insert(scroll.resourceType);
    }
    for (auto& dungeon : Of<DungeonRewardConfig>().items)
        for (auto& reward : dungeon.resourceRewardByChance)
            given.insert(reward.resourceData.resourceType);
    // Both sets must be complete by now. A scroll that opens nothing is useless to the player, and
    // one that nobody gives leaves its dungeon shut.
    for (auto scroll : Constant::LIST_DUNGEON_SCROLL_RESOURCE_TYPE)
    {
        Expect(scrolls.contains(scroll), "DungeonScrollInfoConfig: nothing opens with a {}", ToText(scroll));
        Expect(given.contains(scroll), "DungeonScrollInfoConfig: nobody ever gets a {}", ToText(scroll));
    }
    for (auto& dungeon : Of<DungeonZoneConfig>().items)
    {
        std::string who = "DungeonZoneConfig: " + dungeon.dungeonId;
        Expect(!dungeon.dungeonFloorZoneItems.empty(), "{}: it has no floors", who);
        for (auto& floor : dungeon.dungeonFloorZoneItems)
        {
            Expect(!floor.zoneItems.empty(), "{}: floor {} would never end: nobody is there", who, floor.floorId);
            CheckZones(who + " " + floor.floorId, floor.zoneItems);
        }
        Expect(Row<DungeonRewardConfig>(dungeon.dungeonId), "DungeonRewardConfig: {} is missing", dungeon.dungeonId);
    }
    for (auto& reward : Of<DungeonRewardConfig>().items)
    {
        std::string who = "DungeonRewardConfig: " + reward.dungeonId;
        ExpectText(who, "DungeonGamePlay", reward.dungeonName);
        // One set serves fixed rewards and rewards by chance, so a type may stand only once in
        // both together: wood as a fixed reward and again by chance is reported at the second
        // place. As gold is in it from the start, neither list may hold gold.
        std::set<ResourceType> types{ResourceType::Gold};  // a streak's reward is gold
        for (auto& fixed : reward.rewardResourcesData)
            Expect(types.insert(fixed.resourceType).second && fixed.resourceType != ResourceType::Equipment,
                   "{}: {} can't be a fixed reward, or stands twice", who, ToText(fixed.resourceType));
        for (auto& chance : reward.resourceRewardByChance)
        {
            std::string type = ToText(chance.resourceData.resourceType);
            Expect(types.insert(chance.resourceData.resourceType).second &&
                       chance.resourceData.resourceType != ResourceType::Equipment,
                   "{}: {} can't be a reward by chance, or stands twice", who, type);
            // A chance of 0 would never give the reward, and 1 always gives it.
            Expect(chance.rateRewardChance > 0 && chance.rateRewardChance <= 1, "{}: the chance of {} must be up to 1",
                   who, type);
        }
    }
}

// Adds up the light that the tutorial's enemies drop and the light that its fogs and captives
// cost, then compares the two. The dialog is checked last.
void TableRules::CheckTutorial()
{
    int64_t light = 0, prices = 0;
    for (auto& chunk : Of<TutorialZoneConfig>().items)
    {
        CheckZones("TutorialZoneConfig: " + chunk.chunkId, chunk.zoneItems);
        // Counts the least the player can get: an entity that appears at least 3 times and drops 2
        // light adds 6. Entities without a row in TutorialOverrideResourceConfig, and resources
        // other than light, add nothing.
        for (auto& zone : chunk.zoneItems)
            for (auto& entity : zone.zoneSpawnedEntitiesInfo)
                if (auto* drop = Row<TutorialOverrideResourceConfig>(entity.spawnedEntityId))
                    for (auto& resource : drop->rewardResourcesData)
                        light += resource.resourceType == ResourceType::PieceOfLight
                                     ? entity.minSpawnedObjects * resource.resourceNumber
                                     : 0;
    }
    // Adds a price to the sum; only its light counts.
    auto pay = [&](const std::vector<ResourceData>& price)
    {
        for (auto& resource : price)
            prices += resource.resourceType == ResourceType::PieceOfLight ? resource.resourceNumber : 0;
    };
    auto& firstFogs = Of<WorldFogConfig>().items;
    for (auto& chunk : Of<TutorialFogConfig>().items)
        for (auto& fog : chunk.fogItems)
        {
            pay(fog.requiredResourceData);
            int64_t number = FogNumber(chunk.chunkId, fog.fogId);
            // Tutorial fogs must be numbered below the first fog of the world table. If the world
            // has no fog there, any number that isn't negative will do.
            bool isBefore = firstFogs.empty() || firstFogs[0].fogItems.empty() ||
                            number < FogNumber(firstFogs[0].chunkId, firstFogs[0].fogItems[0].fogId);
            Expect(number >= 0 && isBefore, "TutorialFogConfig: the digits of {}_{} must stay below the world's",
                   chunk.chunkId, fog.fogId);
        }
    // Captives are paid for with the same light as the fogs, so they must be added before the
    // comparison below.
    for (auto& captive : Of<TutorialSaveHeroConfig>().items)
    {
        pay(captive.requiredResourceData);
        ExpectHero("TutorialSaveHeroConfig: " + captive.gateId, captive.savedHeroId);
    }
    // Equal sums are enough: 12 light dropped pays for prices of 12.
    Expect(light >= prices, "TutorialOverrideResourceConfig: the tutorial costs {} light, but its enemies drop {}",
           prices, light);

    auto& lines = Of<TutorialDialogConfig>().items;
    ExpectNoGap("TutorialDialogConfig", lines, &TutorialDialogConfigItem::id, 1);
    // More lines are allowed, fewer are not.
    Expect(lines.size() >= DIALOG_LINES, "TutorialDialogConfig: {} lines are needed", DIALOG_LINES);
    for (auto& line : lines)
    {
        std::string who = fmt::format("TutorialDialogConfig: {}", line.id);
        ExpectText(who, "Tutorial", line.localizeKey);
        // heroId may name a hero or an enemy; isHero tells which atlas must hold the speaker's
        // picture.
        ExpectSprite(who, line.isHero ? SpriteAtlasKey::SPRITE_HERO_ATLAS : SpriteAtlasKey::SPRITE_ENEMY_ATLAS,
                     line.heroId);
    }
}
