/*
 * Follows one duel to check that the menu fades near a boss and returns after his last blow.
 */
#include "game/screens/map/FightMenu.h"

#include "tests/game/Duel.h"

TEST(FightMenu, IsThinWhileABossFights)
{
    Duel duel;
    auto& menu = duel.Find("entities").Add<FightMenu>();
    auto& boss = duel.Enemy("3003", {0, 0}, SkillType::FireBall);
    duel.Seconds(1);
    EXPECT_EQ(menu.alpha, 1);
    auto& hero = duel.Hero("1001", {2, 0});
    duel.Seconds(1);
    EXPECT_LT(menu.alpha, 0.5f);
    boss.Model().DebuffHp({.damage = 1});
    // The hero is now 20 away, but the boss is already wounded, so the menu stays thin.
    hero.PlaceAt({20, 0});
    duel.Seconds(3);
    EXPECT_LT(menu.alpha, 0.5f) << "it would come and go where the team stands at the edge of his court";
    boss.Model().DebuffHp({.damage = 5000});
    duel.Seconds(1);
    EXPECT_EQ(menu.alpha, 1);
}
