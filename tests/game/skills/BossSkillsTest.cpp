/*
 * Checks that the skills of bosses warn before they strike, hit where their mark lies, and leave
 * nothing behind. One table of cases holds the places and times of each skill, and three of the
 * tests run through all of it; the others look at single skills in special situations. A test
 * places a boss and heroes in a Duel, starts the cast with Begin, and then lets frames or seconds
 * pass while it watches health, status effects and the objects in the world. Times are counted
 * from Begin.
 */
#include "engine/drawing/SpriteRenderer.h"
#include "game/entities/DamageBox.h"
#include "game/entities/Projectile.h"
#include "game/skills/enemy/Indicators.h"
#include "game/skills/enemy/TriggerDamageCollapseSkill.h"

#include "tests/game/Duel.h"

namespace
{
using enum SkillType;
using E = StatusEffectType;

// A boss with 100 attack stands at (0, 0). `target` is where his target stands, `safe` are places just outside of the
// mark.
struct Case
{
    SkillType skill;
    const char* boss;
    Vec2 target;
    std::vector<Vec2> safe;
    const char* mark;  // the mark that is shown until the blow
    float after;       // seconds until the first blow
    int times;         // number of blows; burning and bleeding hurt less, and don't count
    // With None, nothing is watched, so such a row doesn't claim that the skill has no effect.
    E effect = E::None;
};
// The safe places show the shape of the mark. For EarthShake both are 3.5 away from the target at
// (2, 0), as its circle lies around him; for SwampKingFirst both are 3.5 away from the boss. Rows
// with nullptr strike without a mark that is checked.
const Case CASES[] = {
    {EarthShake, "3009", {2, 0}, {{2, 3.5f}, {-1.5f, 0}}, "circle_indicator", 2.43f, 1, E::Stun},
    {Swing, "3001", {1.5f, 0}, {{3.5f, 0}, {0, 2}}, "cone_indicator", 1.9f, 1, E::KnockUp},
    {EndOfAnEra, "3013", {1.5f, 0}, {{5.5f, 0}, {0, 2}}, "cone_indicator", 2.47f, 1, E::BurnAttack},
    {Smash, "3008", {1.5f, 0}, {{3.5f, 0}, {0, 2}}, "cone_indicator", 2.2f, 1, E::Slow},
    {MultiPaw, "3006", {1.5f, 0}, {{4.5f, 0}, {0, 2}}, "cone_indicator", 1.68f, 1},
    {SwampKingFirst, "3004", {1.5f, 0}, {{3.5f, 0}, {0, -3.5f}}, "circle_indicator", 1.78f, 1},
    {SwampKingSecond, "3004", {1.5f, 0}, {{4.5f, 0}, {0, -4.5f}}, "circle_indicator", 2.23f, 1, E::KnockUp},
    {DeathClaws, "3010", {1.5f, 0}, {{3, 1.5f}, {6.5f, 0}}, "box_indicator", 1.43f, 6, E::BleedAttack},
    {IceSplitter, "3012", {1.5f, 0}, {{3, 1.5f}, {7.5f, 0}}, "box_indicator", 2.15f, 1, E::Freeze},
    {ChiwiStrike, "3005", {1.5f, 0}, {{3, 1.7f}, {8.5f, 0}}, "box_indicator", 2.08f, 1},
    {RushAttack, "3001", {1.9f, 0}, {{3, 2}, {7.5f, 0}}, "box_indicator", 2.03f, 2},
    {Collapse, "3008", {1.5f, 0}, {{4, 0}, {0, 4}}, "plus_indicator", 2.52f, 1},
    {SnowBall, "3012", {2, 0}, {{2, 3.5f}, {-1.5f, 0}}, "circle_indicator", 2.5f, 1, E::Chill},
    {FireBall, "3013", {2, 0}, {{2, 3.5f}, {-1.5f, 0}}, "circle_indicator", 2.43f, 6},
    {SpawnFlail, "3002", {1.9f, 0}, {{1.9f, 1.7f}}, "mark", 2.57f, 3},
    {SpawnDarkFlail, "3003", {1.9f, 0}, {{1.9f, 1.7f}}, "mark", 2.37f, 4},
    {GoldenMimicFirst, "3015", {1.5f, 0}, {{3.5f, 0}, {0, -3.5f}}, nullptr, 0.43f, 1, E::Stun},
    {GoldenMimicSecond, "3015", {1.5f, 0}, {{0, -2}}, nullptr, 0.47f, 1, E::KnockUp},
};

// Goes through the components of the world and compares the names of the objects they belong to,
// so marks without a class of their own can be found too.
bool IsShown(std::string_view name)
{
    return std::ranges::any_of(World::FindAll<Component>(),
                               [&](auto* component) { return component->Object().Name() == name; });
}
}

TEST(BossSkills, StrikeWhenTheMarkIsFullAndNobodyOutsideOfIt)
{
    for (auto& [skill, id, target, safe, mark, after, times, effect] : CASES)
    {
        SCOPED_TRACE(ToText(skill));
        Duel duel;
        auto& boss = duel.Enemy(id, {0, 0}, skill);
        auto& hero = duel.Hero("1001", target);
        hero.Model().BuffStat(StatType::HealthPoint, 9, StatModifyType::BaseMultiply);  // survives all blows
        std::vector<HeroEntity*> others;
        for (Vec2 at : safe)
            others.push_back(&duel.Hero("1003", at));
        double began = 0, first = 0, lastMarked = 0, markAtBlow = 0;
        int hits = 0;
        long blow = 0;
        bool hasEffect = false;
        auto listening = hero.Model().HealthChangedEvent.Add(
            [&](float change, DamageSource source)
            {
                // The first blow sets the amount, and later ones count only if they cost the same,
                // rounded to whole points. This keeps the smaller damage of burning and bleeding
                // out of the count.
                if (source != DamageSource::FromSkill || (hits > 0 && std::lround(-change) != blow))
                    return;
                if (hits++ == 0)
                {
                    blow = std::lround(-change);
                    first = Time::ScaledNow();
                    // Remembers when the mark was last seen before this blow. It can't be read
                    // after the loop, because lastMarked may move on if the mark is shown again or
                    // stays.
                    markAtBlow = lastMarked;
                }
            });
        duel.Begin(boss, hero);
        began = Time::ScaledNow();
        // Long enough for skills with several blows, and for seeing that the mark goes away: it
        // must not be seen in about the last 0.1 s of these 5.2.
        while (Time::ScaledNow() < began + 5.2)
        {
            duel.Frames(1);
            if (mark && IsShown(mark))
                lastMarked = Time::ScaledNow();
            // Collected in each frame, since an effect may be over before the loop ends.
            hasEffect |= effect != E::None && hero.Model().statusEffects.Has(effect);
        }
        EXPECT_EQ(hits, times);
        EXPECT_NEAR(first - began, after, 0.07);
        // The mark has to vanish together with the blow. If it went earlier, the player would
        // think that the danger is over; if it stayed, the ground would look dangerous for too
        // long.
        if (mark)
            EXPECT_NEAR(markAtBlow, first, 0.04);
        EXPECT_LT(lastMarked, began + 5.1) << "the mark is still there";
        EXPECT_EQ(hasEffect, effect != E::None);
        for (auto* other : others)
            EXPECT_EQ(duel.Lost(*other), 0) << other->Position().x << " " << other->Position().y;
    }
}

TEST(BossSkills, BrokenGroundIsMarkedAsLongAsItHurts)
{
    // The field has to stay marked in both cases: when the golem lives on, and when he is killed
    // as soon as the field is there.
    for (bool isKilled : {false, true})
    {
        Duel duel;
        auto& golem = duel.Enemy("3008", {0, 0}, Collapse);
        auto& hero = duel.Hero("1001", {1.5f, 0});
        hero.Model().BuffStat(StatType::HealthPoint, 9, StatModifyType::BaseMultiply);
        duel.Begin(golem, hero);
        ASSERT_TRUE(duel.Until([] { return World::Find<TriggerDamageCollapseSkill>(); }));
        // DeductHp takes a share of the health, so 1 kills.
        if (isKilled)
            golem.Model().DeductHp(1);
        int unmarked = 0;
        // Looks at the marks before each step, while the field is known to exist. A single frame
        // in which it could hurt without a mark fails the test.
        for (; World::Find<TriggerDamageCollapseSkill>(); duel.Frames())
            unmarked += MarkedGround::All().empty();
        EXPECT_EQ(unmarked, 0) << isKilled;
        // The mark may outlive the field by a moment, but not by more than two frames.
        duel.Frames(2);
        EXPECT_TRUE(MarkedGround::All().empty());
    }
}

// The player has opened a window. When he closes it, he still has time to lead his heroes out of the mark.
TEST(BossSkills, StandStillWithTheGame)
{
    for (auto& [skill, id, target, safe, mark, after, times, effect] : CASES)
    {
        SCOPED_TRACE(ToText(skill));
        Duel duel;
        auto& boss = duel.Enemy(id, {0, 0}, skill);
        auto& hero = duel.Hero("1001", target);
        hero.Model().BuffStat(StatType::HealthPoint, 9, StatModifyType::BaseMultiply);
        int hits = 0;
        auto listening = hero.Model().HealthChangedEvent.Add([&](float, DamageSource source)
                                                             { hits += source == DamageSource::FromSkill; });
        duel.Begin(boss, hero);
        // For EarthShake, with its blow at 2.43 s, the game stops at 2.13 s. Three seconds of
        // standstill must not bring the blow nearer: 0.2 s after going on, at 2.33 s, it is still
        // to come, and at 2.53 s it has fallen.
        duel.Seconds(after - 0.3f);
        Time::SetScale(0);
        duel.Seconds(3);
        Time::SetScale(1);
        duel.Seconds(0.2f);
        EXPECT_EQ(hits, 0);
        duel.Seconds(0.2f);
        EXPECT_GT(hits, 0);
    }
}

// The cases are a circle, a cone, a lane, and a field that burns on.
TEST(BossSkills, WhoIsOutsideComesBackToTheFightWhenTheBlowHasFallen)
{
    struct Return
    {
        SkillType skill;
        const char* boss;
        Vec2 from;
    };
    for (auto& [skill, id, from] : std::vector<Return>{{EarthShake, "3009", {7, 0}},
                                                       {Swing, "3001", {5, 0}},
                                                       {IceSplitter, "3012", {5.5f, 2}},
                                                       {FireBall, "3013", {7, 0}}})
    {
        SCOPED_TRACE(ToText(skill));
        Duel duel;
        auto& boss = duel.Enemy(id, {0, 0}, skill);
        auto& struck = duel.Hero("1001", {1.9f, 0});
        struck.Model().BuffStat(StatType::HealthPoint, 9, StatModifyType::BaseMultiply);
        duel.Begin(boss, struck);
        ASSERT_TRUE(duel.Until([] { return !MarkedGround::All().empty(); }));
        // Set after the boss and the struck hero were created, so that it is the hero who comes
        // next who gets a basic attack.
        duel.attackType = AttackType::MeleeAttack;
        auto& hero = duel.Hero("1003", from);
        hero.Model().BuffStat(StatType::MoveSpeed, 4, StatModifyType::BaseBonus);
        hero.Model().currentTargetedTarget = boss;
        // The boss loses health once the hero from outside has come back to him. By then the blow
        // must have hit the first hero, while the second one is unhurt, which shows that he didn't
        // walk in too early.
        ASSERT_TRUE(duel.Until([&] { return duel.Lost(boss) > 0; }));
        EXPECT_TRUE(MarkedGround::All().empty());
        EXPECT_LT(struck.Model().CurrentHp(), struck.Model().MaxHp());
        EXPECT_EQ(duel.Lost(hero), 0);
    }
}

TEST(BossSkills, NothingIsLeftOfThemASecondAfterTheBossHasDied)
{
    for (auto& [skill, id, target, safe, mark, after, times, effect] : CASES)
    {
        Duel duel;
        auto& hero = duel.Hero("1001", target);
        hero.Model().BuffStat(StatType::HealthPoint, 9, StatModifyType::BaseMultiply);
        // Soon after the start, shortly before the blow, right after it, and while its traces may
        // still be there. For EarthShake these are 0.3, 2.13, 2.58 and 3.23 s.
        for (float moment : {0.3f, after - 0.3f, after + 0.15f, after + 0.8f})
        {
            SCOPED_TRACE(fmt::format("{} after {} s", ToText(skill), moment));
            // Each moment needs a new boss, but the hero is the same. He is put back, healed and
            // freed from effects, so that one round doesn't change the next.
            auto& boss = duel.Enemy(id, {0, 0}, skill);
            hero.PlaceAt(target);
            hero.Model().RestoreHp();
            hero.Model().statusEffects.Clear();
            duel.Begin(boss, hero);
            duel.Seconds(moment);
            boss.Model().DebuffHp({.damage = 5000});
            duel.Seconds(1.05f);
            EXPECT_FALSE(World::Find<CircleIndicator>() || World::Find<BoxIndicator>());
            EXPECT_FALSE(World::Find<Projectile>() || World::Find<SpriteAnimatorDamageBox>());
            EXPECT_FALSE(World::Find<TriggerDamageCollapseSkill>());
            // These two are looked up by the names of their objects, unlike the marks, shots and
            // damage boxes above.
            for (auto* field : {"3010_projectile_skill2", "3013_vfx_skill1"})
                EXPECT_FALSE(IsShown(field)) << field;
        }
    }
}

// Chilled, he gives no less time: the chill would help him.
TEST(BossSkills, ABossWhoHasBecomeFasterWarnsLongerOnce)
{
    Duel duel;
    auto& boss = duel.Enemy("3009", {0, 0}, EarthShake);
    auto& hero = duel.Hero("1001", {2, 0});
    hero.Model().BuffStat(StatType::HealthPoint, 9, StatModifyType::BaseMultiply);
    // Doubles the attack speed. The first mark still takes 3.6 s, and the later ones take half of
    // that.
    boss.Model().BuffStat(StatType::AttackSpeed, 1, StatModifyType::BaseMultiply);
    std::vector<float> marked;
    for (int cast = 0; cast < 3; cast++)
    {
        // Only the third cast is chilled. If the chill slowed down the mark, its time would be
        // longer than the 1.8 s of the second.
        if (cast == 2)
            boss.GetAffected(hero.Model(), {{.statusEffectType = E::Chill, .amount = 0.4f, .duration = 30}}, {});
        duel.Begin(boss, hero);
        duel.Until([] { return IsShown("circle_indicator"); });
        double began = Time::ScaledNow();
        duel.Until([] { return !IsShown("circle_indicator"); });
        marked.push_back(float(Time::ScaledNow() - began));
        // The next cast may begin only when the skill has recharged.
        duel.Until([&] { return boss.Model().SkillModels().front()->IsReady(false); });
    }
    EXPECT_THAT(marked, testing::Pointwise(testing::FloatNear(0.05f), {3.6f, 1.8f, 1.8f}));
}

TEST(BossSkills, OnlyTheyMarkTheGround)
{
    Duel duel;
    duel.attackType = AttackType::MeleeSpawnFlailAttack;
    auto& boss = duel.Enemy("3002", {0, 0});
    // Set back before the hero is created, so that the flail attack belongs to the boss alone.
    duel.attackType = AttackType::None;
    duel.Begin(boss, duel.Hero("1001", {1.5f, 0}));
    ASSERT_TRUE(duel.Until([] { return World::Find<FlailDamageBox>(); }));
    duel.Seconds(0.2f);
    EXPECT_TRUE(IsShown("shadow"));
    EXPECT_FALSE(IsShown("mark"));
}

// Also where the flail has felled the target.
TEST(BossSkills, FireIsMarkedOnceTheFlailIsDown)
{
    constexpr Vec2 AT{9, 0};
    // Once the target is healthy, and once he has 1 % of his health left, so that the flail kills
    // him before the fire is marked.
    for (float wounds : {0.0f, 0.99f})
    {
        Duel duel;
        auto& boss = duel.Enemy("3003", AT - Vec2{1.9f, 0}, FireBall);
        auto& hero = duel.Hero("1001", AT);
        hero.Model().DeductHp(wounds);
        SpriteAnimatorDamageBox::Spawn("3003_flail_up_right_attack", AT, {.by = boss.SharedModel()}, true);
        duel.Begin(boss, hero);
        ASSERT_TRUE(duel.Until([] { return IsShown("circle_indicator"); }));
        // A hero who has been felled can't be asked for his loss, so that is checked first. In
        // both cases the flail has struck by the time the circle appears.
        EXPECT_TRUE(!hero.IsBuilt() || duel.Lost(hero) > 0);
        EXPECT_EQ(duel.Find("circle_indicator").Position(), AT);
    }
}

// He stands so close that the lantern hangs behind him.
TEST(BossSkills, TheBallComesOutOfTheLanternWhereverTheTargetStands)
{
    Duel duel;
    auto& boss = duel.Enemy("3003", {0, 0}, FireBall);
    duel.Begin(boss, duel.Hero("1001", {0.8f, 0}));
    ASSERT_TRUE(duel.Until([] { return IsShown("3013_projectile_skill1"); }));
    EXPECT_LT(Distance(duel.Find("3013_projectile_skill1").Position(), boss.ShotPosition()), 0.2f);
}

// Each whole radius has a picture of its own, up to the largest one.
TEST(BossSkills, BordersAreAsWideAroundAnyCircle)
{
    Duel duel;
    auto border = [&](float radius)
    {
        // The mark belongs to this call. The search below goes by name, so a circle left over from
        // an earlier call could be found instead.
        Mark mark = CircleIndicator::Lay({}, radius, 1);
        return duel.Find("circle_indicator").Find("outline")->Get<SpriteRenderer>()->sprite.Key();
    };
    // Radii are rounded down to a whole one, so 2.9 shares the picture of 2. Above 5 the picture
    // of 5 is used, and below 1 it is the largest one as well.
    EXPECT_EQ(border(2.9f), border(2));
    EXPECT_NE(border(3), border(2));
    EXPECT_NE(border(5), border(4));
    EXPECT_EQ(border(9), border(5));
    EXPECT_EQ(border(0.5f), border(9));
}

TEST(BossSkills, ALaneLiesBetweenItsEdges)
{
    Play play("object lane at=(1, 1) turn=90\n    SkillLineIndicator leftIndicator=left rightIndicator=right\n"
              "    object left\n        object end at=(0, 1)\n    object right");
    // A lane 2 wide and 5 long. Turned by 90 degrees, its sides lie below and above (1, 1), and
    // its length runs to the left: from (1, 0) the end comes to (1 - 5, 0).
    play.Get<SkillLineIndicator>().Init(2, 5);
    auto isAt = [&](const char* name, Vec2 place) { return Distance(play.Find(name).Position(), place) < 1e-4f; };
    EXPECT_TRUE(isAt("left", {1, 0}) && isAt("right", {1, 2}) && isAt("end", {-4, 0}));
}

TEST(BossSkills, AFrozenBossBreaksOffAndMayTryAgain)
{
    for (auto [skill, id] : {std::pair(EarthShake, "3009"), {MultiPaw, "3006"}})
    {
        Duel duel;
        auto& boss = duel.Enemy(id, {0, 0}, skill);
        auto& hero = duel.Hero("1001", {2, 0});
        hero.Model().BuffStat(StatType::HealthPoint, 9, StatModifyType::BaseMultiply);
        auto isReady = [&] { return boss.Model().SkillModels().front()->IsReady(false); };
        duel.Begin(boss, hero);
        // The first cast has to use up the skill, so that the freeze meets the second one. The
        // health is read just before the freeze, because the first cast has already hurt the hero.
        duel.Until([&] { return !isReady(); });
        ASSERT_TRUE(duel.Until([] { return !MarkedGround::All().empty(); }, 20)) << "the second cast";
        duel.Seconds(0.5f);
        float health = hero.Model().CurrentHp();
        boss.GetAffected(hero.Model(), {{.statusEffectType = E::Freeze, .duration = 1}}, {});
        duel.Frames(2);
        EXPECT_TRUE(MarkedGround::All().empty());
        // A cast that was broken off costs no recharging.
        EXPECT_TRUE(isReady()) << ToText(skill);
        duel.Seconds(0.8f);
        EXPECT_EQ(hero.Model().CurrentHp(), health);
    }
}

TEST(BossSkills, TheThirdChillOfASnowballFreezes)
{
    Duel duel;
    auto& hero = duel.Hero("1001", {2, 0});
    StatusEffectModels chill{{.statusEffectType = E::Chill, .amount = 0.2f, .duration = 9}};
    auto& boss = duel.Enemy("3012", {0, 0}, SnowBall);
    // Two chills are given by hand, and the snowball brings the third. Freezing then takes the
    // place of the chill, which must be gone.
    for (int i = 0; i < 2; i++)
        hero.GetAffected(boss.Model(), chill, {});
    duel.Begin(boss, hero);
    EXPECT_TRUE(duel.Until([&] { return hero.Model().statusEffects.Has(E::Freeze); }, 3));
    EXPECT_FALSE(hero.Model().statusEffects.Has(E::Chill));
}
