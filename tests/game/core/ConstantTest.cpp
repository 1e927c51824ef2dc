/*
 * Pins down the small rules that turn game values into names, difficulty classes and numbers,
 * mostly with values right at the limits where a result changes.
 */
#include "game/config/CharacterStats.h"
#include "game/config/PlayerTables.h"
#include "game/config/ResourceConstant.h"
#include "game/core/StringExtensions.h"
#include "game/modes/ModeConstant.h"
#include "game/player/EquipmentConstant.h"
#include "game/player/HeroConstant.h"
#include "game/player/SkillTreeConstant.h"

#include "tests/Common.h"

TEST(ConstantTest, NamesTakeTheirSnakeCaseForm)
{
    // A capital after the first letter gets an underscore, hence h_p. A number gets one after the
    // lower-case word Gold, but not after the single capital in A1.
    for (auto [name, expected] :
         {std::pair("KillEnemy", "kill_enemy"), {"Gold10", "gold_10"}, {"A1", "a1"}, {"HP", "h_p"}, {"", ""}})
        EXPECT_EQ(StringExtensions::ToSnakeCase(name), expected);
    EXPECT_EQ(Constant::GetSkillTreeBuffStatIcon(SkillTreeBranchType::FirstBranch, StatType::AttackDamage),
              "skill_tree_1_attack_damage");
    EXPECT_EQ(
        Constant::GetSkillTreeSecondBranchIcon(SkillTreeBranchType::SecondBranch, SkillTreeSystemType::UnlockPortal),
        "skill_tree_2_unlock_portal");
    // A floor already in the dungeon's name is replaced, so 5.2 with floor 3 gives 5.3; a bare 7
    // gets its floor appended.
    EXPECT_EQ(Constant::GetDungeonFloorObjectId("5.2", 3), "Dungeon_Floor_5.3");
    EXPECT_EQ(Constant::GetDungeonFloorObjectId("7", 1), "Dungeon_Floor_7.1");
}

TEST(ConstantTest, ScrollsAreAsHardAsTheTeamIsWeak)
{
    using enum DungeonScrollCombatPowerDifficultyType;
    // Both 1.1 and 0.9 belong to the easier side of their limits. NaN fails every comparison, so
    // it ends up in the hardest class.
    for (auto [ratio, expected] : {std::pair(1.1, Easy),
                                   {1.09, Normal},
                                   {0.95, Normal},
                                   {0.9, Hard},
                                   {0.899, VeryHard},
                                   {std::nan(""), VeryHard}})
        EXPECT_EQ(Constant::GetDungeonScrollCombatPowerDifficultyType(ratio), expected) << ratio;
}

TEST(ConstantTest, HeroPowerRoundsHalvesToTheEvenNumber)
{
    // Rounding halves to even takes 2.5 down to 2 but 3.5 up to 4, for instance, so this pair
    // fails if halves always go the same way.
    for (auto [health, power] : {std::pair(0.5f, 2), {1.5f, 4}})
        EXPECT_EQ(Constant::GetHeroPowerValueAsync(HeroStats({{.attackDamage = 0.5f, .hp = health}})), power);
}

TEST(ConstantTest, ScrollResourcesAreThoseNamedSo)
{
    // Going through the whole enum means that a newly added resource is checked without a change
    // here.
    for (auto type : AllOf<ResourceType>())
        EXPECT_EQ(Constant::IsResourceTypeByDungeonScroll(type), ToText(type).find("Scroll") != std::string::npos)
            << ToText(type);
}
