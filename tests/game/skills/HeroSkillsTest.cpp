#include "game/config/ConfigDataManager.h"
#include "game/config/PlayerTables.h"
#include "game/config/ShopTables.h"

#include "tests/game/Duel.h"

namespace
{
// How often each was hit for so much by a skill; three foes stand about him, the target before him.
std::vector<int> HitsOnThree(SkillType skill, const std::string& heroId, int amount)
{
    Duel duel;
    auto& hero = duel.Hero(heroId, {0, 0}, skill);
    std::vector<int> hits(3);
    std::vector<Listening> listening;
    EnemyEntity* first = nullptr;
    for (int i = 0; i < 3; i++)
    {
        auto& foe = duel.Enemy("2001", std::array<Vec2, 3>{{{1.5f, 0}, {1, 1.6f}, {1, -1.6f}}}[size_t(i)]);
        first = first ? first : &foe;
        listening.push_back(foe.Model().HealthChangedEvent.Add(
            [&hits, i, amount](float change, DamageSource source)
            { hits[size_t(i)] += source == DamageSource::FromSkill && std::lround(-change) == amount; }));
    }
    for (int i = 0; i < 4; i++)
        hero.Model().SkillModels().front()->CountAttack();  // some recharge by them
    duel.Cast(hero, *first, 2.5f);
    return hits;
}
}

TEST(HeroSkills, ShotsAndBoltsHitWhomTheyAreMeantFor)
{
    struct Case
    {
        SkillType skill;
        const char* hero;
        int damage;
        std::vector<int> hits;
    };
    for (auto& [skill, hero, damage, hits] : std::vector<Case>{
             {SkillType::DarkBall, "1011", 260, {1, 0, 0}},
             {SkillType::PandemicEnd, "1020", 200, {1, 0, 0}},
             {SkillType::FireBlast, "1014", 240, {1, 0, 0}},
             {SkillType::SpearThrow, "1039", 200, {1, 0, 0}},
             {SkillType::PowerShot, "1015", 200, {1, 0, 0}},
             {SkillType::ShurikenThrow, "1018", 160, {1, 0, 0}},
             {SkillType::WhirlStrike, "1010", 150, {1, 1, 0}},  // tall enough for the one behind
             {SkillType::DarkBarrage, "1011", 80, {3, 0, 0}},
             {SkillType::FireBurst, "1016", 70, {4, 0, 0}},
             {SkillType::MultiShot, "1005", 110, {1, 1, 0}},
             {SkillType::PoisonousFlask, "1020", 90, {1, 1, 1}},
             {SkillType::LightningBolt, "1019", 100, {1, 1, 1}},
             {SkillType::BattleEndure, "1013", 120, {1, 1, 1}},
         })
        EXPECT_EQ(HitsOnThree(skill, hero, damage), hits) << ToText(skill);
}

TEST(HeroSkills, HealsGoToThoseWhoNeedThem)
{
    struct Case
    {
        SkillType skill;
        const char* hero;
        std::vector<int> lost;  // of 0, 600 and 300, after a second and a half
    };
    for (auto& [skill, hero, lost] : std::vector<Case>{
             {SkillType::HealingHand, "1004", {0, 440, 300}},
             {SkillType::NatureBlessing, "1004", {0, 510, 210}},
             {SkillType::KitsuneBless, "1012", {0, 570, 300}},
             {SkillType::HealingMagic, "1021", {0, 550, 250}},
             {SkillType::Pray, "1022", {0, 550, 300}},          // the other stands too far from the weakest
             {SkillType::Purification, "1022", {0, 555, 255}},  // both near enough to her
         })
    {
        Duel duel;
        auto& healer = duel.Hero(hero, {0, 0}, skill);
        auto &weak = duel.Hero("1001", {-3, 0}), &hurt = duel.Hero("1003", {3, 0});
        weak.Model().DeductHp(0.6f);
        hurt.Model().DeductHp(0.3f);
        duel.Begin(healer, duel.Enemy("2001", {0, 1.5f}));
        duel.Until([&] { return duel.Lost(weak) < 600; }, 3);
        EXPECT_EQ((std::vector{duel.Lost(healer), duel.Lost(weak), duel.Lost(hurt)}), lost) << ToText(skill);
    }
}

TEST(HeroSkills, BlessingsStrengthenTheSide)
{
    struct Case
    {
        SkillType skill;
        const char* hero;
        StatType stat;
        float self, friendly;
    };
    for (auto& [skill, hero, stat, self, friendly] : std::vector<Case>{
             {SkillType::BraveHeart, "1007", StatType::AttackDamage, 8, 8},
             {SkillType::FocusDefense, "1013", StatType::DamageReduction, 0.12f, 0.12f},
             {SkillType::MysticSpell, "1021", StatType::AttackSpeed, 0.15f, 0.15f},
             {SkillType::Frenzy, "1005", StatType::AttackSpeed, 0.3f, 0},
             {SkillType::Provoke, "1003", StatType::DamageReduction, 0.25f, 0},
         })
    {
        Duel duel;
        auto &caster = duel.Hero(hero, {0, 0}, skill), &ally = duel.Hero("1001", {-3, 0});
        auto& foe = duel.Enemy("2001", {1, 0});
        foe.Model().currentTargetedTarget = ally;
        float selfBefore = caster.Model().GetTotalStatValue(stat), allyBefore = ally.Model().GetTotalStatValue(stat);
        duel.Cast(caster, foe, 1);
        EXPECT_NEAR(caster.Model().GetTotalStatValue(stat) - selfBefore, self, 1e-4f) << ToText(skill);
        EXPECT_NEAR(ally.Model().GetTotalStatValue(stat) - allyBefore, friendly, 1e-4f) << ToText(skill);
        if (skill == SkillType::Provoke)
            EXPECT_EQ(foe.Model().currentTargetedTarget.Get(), &caster);
    }
}

TEST(HeroSkills, AZoneProtectsWhoStandsInItAndEndsWithItsCaster)
{
    Duel duel;
    auto &knight = duel.Hero("1013", {0, 0}, SkillType::BattleEndure), &ally = duel.Hero("1001", {-2, 0});
    auto protection = [&] { return ally.Model().GetTotalStatValue(StatType::DamageReduction); };
    duel.Cast(knight, duel.Enemy("2001", {1, 0}), 1.2f);
    EXPECT_NEAR(protection(), 0.15f, 1e-4f);
    ally.PlaceAt({-8, 0});
    duel.Frames(3);
    EXPECT_NEAR(protection(), 0, 1e-4f) << "he left";
    ally.PlaceAt({-2, 0});
    duel.Frames(3);
    EXPECT_NEAR(protection(), 0.15f, 1e-4f) << "he is back";
    knight.Model().DeductHp(1);
    duel.Frames(3);
    EXPECT_NEAR(protection(), 0, 1e-4f) << "the caster fell";
    EXPECT_FALSE(duel.Find("1013_damage_reduction_area").IsActiveInHierarchy());
}

TEST(HeroSkills, AnAuraHealsAndBurnsOnceASecond)
{
    Duel duel;
    auto &goddess = duel.Hero("1024", {0, 0}, SkillType::GoddessAura), &ally = duel.Hero("1001", {-2, 0});
    auto& foe = duel.Enemy("2001", {0, 1.5f});
    ally.Model().DeductHp(0.5f);
    int waves = 0;
    auto listening = foe.Model().HealthChangedEvent.Add([&](float change, DamageSource source)
                                                        { waves += source == DamageSource::FromSkill && change < 0; });
    duel.Cast(goddess, foe, 9);
    EXPECT_EQ(waves, 6);
    EXPECT_EQ(duel.Lost(ally), 500 - 6 * 25);
}

TEST(HeroSkills, TheFallenComeBackWithPartOfTheirHealth)
{
    Duel duel;
    auto &priest = duel.Hero("1012", {0, 0}, SkillType::KitsuneReincarnation), &ally = duel.Hero("1001", {2, 0});
    auto tables = ConfigDataManager::Instance().LoadAll<SkillTreeConfig, HeroFragmentConfig>({});
    duel.Until([&] { return tables.IsDone(); });
    auto& roster = EntitiesManager::Instance();
    auto& skill = *priest.Model().SkillModels().front();
    EXPECT_FALSE(skill.IsReady(false)) << "nobody has fallen";
    ally.Model().DeductHp(1);
    EXPECT_TRUE(skill.IsReady(false));
    duel.Begin(priest, duel.Enemy("2001", {1, 0}));
    ASSERT_TRUE(duel.Until([&] { return roster.Heroes().size() == 2; }, 4));
    auto& back = roster.Heroes().back()->Model();
    EXPECT_EQ(back.entityId, "1001");
    EXPECT_NEAR(back.CurrentHp() / back.MaxHp(), 0.4f, 0.01f);
    EXPECT_FALSE(skill.IsReady(false));
}
