/*
 * Checks the small calculations that table rows and player records do on their own. Rows are built
 * in code, so no files, manager or frames are needed.
 */
#include "game/config/EnemySkillTables.h"
#include "game/config/HeroSkillTables.h"
#include "game/config/WorldTables.h"
#include "game/player/HeroRecords.h"

#include "tests/Common.h"

TEST(BossLevel, PairsItsSkillsWithTheirRows)
{
    // Types and ids are paired by position, and the names of types may be in any case:
    // "spawnflail" is SpawnFlail.
    BossLevelConfigItem level{.skillTypes = "RushAttack,spawnflail", .skillDataIds = "1,2"};
    EXPECT_THAT(level.SkillIdentities(),
                testing::ElementsAre(SkillIdentity{SkillType::RushAttack, 1}, SkillIdentity{SkillType::SpawnFlail, 2}));
    level.skillDataIds = "";
    EXPECT_TRUE(level.SkillIdentities().empty());
    // One id for two types, an id that is no number, and a number with a letter behind it: each
    // must throw, not yield a wrong pair.
    for (const char* broken : {"1", "1,x", "1,2x"})
    {
        level.skillDataIds = broken;
        EXPECT_THROW(level.SkillIdentities(), FieldError) << broken;
    }
}

TEST(GrowPack, GoesRoundItsLoopingGifts)
{
    // Builds a pack from a picture, one sign for each gift: 'o' loops, '-' is given once. The
    // result is the ids of the active gifts in a row, so "121" means 1, 2 and 1 again.
    auto active = [](std::string loops, int32_t numberLoopElement, int32_t index, int32_t count)
    {
        GrowPackData pack{.numberLoopElement = numberLoopElement};
        for (size_t i = 0; i < loops.size(); i++)
        {
            auto& node = pack.rewardsPack.emplace_back();
            node.elementId = int32_t(i);
            node.loop = loops[i] == 'o';
        }
        std::string ids;
        for (auto* node : pack.GetListActive(index, count))
            ids += std::to_string(node->elementId);
        return ids;
    };
    EXPECT_EQ(active("-----", 0, 1, 3), "1234") << "inside the chain all that is left";
    // Past the chain the index goes round the two looping gifts, 1 and 2. Index 5 is (5 - 1) % 2 =
    // 0, so it begins with gift 1; index 4 leaves 1 and begins with gift 2.
    EXPECT_EQ(active("-oo", 2, 1, 3), "121");
    EXPECT_EQ(active("-oo", 2, 5, 3), "121");
    EXPECT_EQ(active("-oo", 2, 4, 3), "212");
    // The pack claims a looping gift but has none, so the list is empty.
    EXPECT_EQ(active("---", 1, 4, 3), "");
    EXPECT_EQ(active("-oo", 0, 4, 3), "") << "a wrong count must not end the game";
}

TEST(SeasonPass, AddsUpItsPremiumRewards)
{
    BattlePassSeasonData season;
    // Gold comes twice and must end as one entry of 100 + 50 = 150, at the place where it first
    // appeared.
    for (auto [type, number] : {std::pair(ResourceType::Gold, 100), {ResourceType::Gem, 5}, {ResourceType::Gold, 50}})
        season.rewards.push_back({1, {}, {type, 0, number}});
    EXPECT_THAT(season.GetTotalResourcePremium(),
                testing::ElementsAre(ResourceData{ResourceType::Gold, 0, 150}, ResourceData{ResourceType::Gem, 0, 5}));
}

TEST(TreasureChest, PaysMoreWithEveryBlockOfLevels)
{
    WorldChestConfigItem chest{.levelBlock = 10, .maxLevelBlock = 50};
    // The ratio is 1 + level / 10 in whole numbers, so 9 gives 1 and 10 gives 2. It stops at 5:
    // level 80 would otherwise give 9.
    for (auto [level, ratio] : {std::pair(0, 1), {9, 1}, {10, 2}, {49, 5}, {80, 5}})
        EXPECT_EQ(chest.GetRatioScaleReturnResource(level), ratio) << level;
}

TEST(CertainCard, IsTheOneRecruited)
{
    auto card = DefaultHeroGacha{0, "1005", 3, 3, RarityType::Common}.GetUserHeroData();
    EXPECT_EQ(card.numberFragment, 3);
    EXPECT_EQ(card.rateRecruit, 1073741823);
}

TEST(SkillRows, HandOutTheEffectsThatLast)
{
    EarthShakeSkillDataConfigItem shake;
    EXPECT_EQ(shake.castRange, -1);
    // A stun without a duration is no effect at all, so a fresh row hands out an empty list.
    EXPECT_TRUE(shake.DamageStatusEffectModels().empty());
    shake.stunDuration = 1.5f;
    ASSERT_EQ(shake.DamageStatusEffectModels().size(), 1u);
    EXPECT_EQ(shake.DamageStatusEffectModels()[0].duration, 1.5f);

    MysticSpellSkillDataConfigItem spell;
    spell.moveSpeedIncreasePercent = 0.2f;
    spell.moveSpeedIncreaseDuration = 5;
    ASSERT_EQ(spell.BuffStatusEffectModels().size(), 1u);
    EXPECT_EQ(spell.BuffStatusEffectModels()[0].statusEffectType, StatusEffectType::Haste);

    SmashSkillDataConfigItem smash;
    smash.knockUpVelocity = 5;
    smash.slowDuration = 2;
    // Two effects from one row, and their order counts: the knock-up comes before the slow.
    auto effects = smash.DamageStatusEffectModels();
    ASSERT_EQ(effects.size(), 2u);
    EXPECT_EQ(effects[0].knockUpVelocity, 5);
    EXPECT_EQ(effects[1].statusEffectType, StatusEffectType::Slow);
}
