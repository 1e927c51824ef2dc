/*
 * Checks what the skills of heroes do: damage, effects, healing, bonuses, revival, and how casts
 * end when they are disturbed. Most tests put a hero with one chosen skill into a Duel, start the
 * cast and compare the outcome with fixed numbers. Others create the hero with the skills a player
 * would have, and let the fight run until something happens. Many things are loaded
 * asynchronously, so the tests let frames pass until the result is there before they use it. The
 * last test plays the scene that shows all skills.
 */
#include "engine/interface/Label.h"
#include "game/config/ConfigDataManager.h"
#include "game/config/PlayerTables.h"
#include "game/config/ShopTables.h"
#include "game/entities/CharacterAnimator.h"
#include "game/presentation/SpriteAnimator.h"

#include "tests/game/Duel.h"

namespace
{
// Gives the hero a skill with the numbers of a certain row, in place of the skills he had. The row
// is loaded asynchronously, so frames must pass until it has arrived. The returned model is the
// one that the hero uses, which lets a test ask it directly whether it is ready.
std::shared_ptr<SkillModel> LearnSkill(Duel& duel, HeroEntity& hero, SkillType type, int32_t row)
{
    auto numbers = GameplayDataManager::Instance().GetSkillConfigItem(type, row, {});
    duel.Until([&] { return numbers.IsDone(); });
    auto skill = SkillModelFactory::GetSkillModel(type, numbers.await_resume());
    hero.Model().UpdateSkillModels({skill});
    return skill;
}

// Creates a hero through the manager and not through the Duel, so his skills and stats follow from
// his level. The config has to be loaded before he is created. The reference is good only as long
// as he is in the game; a test in which he may die has to watch for that.
HeroEntity& AsThePlayerHas(Duel& duel, const std::string& id, int32_t level)
{
    auto tables = GameplayDataManager::Instance().LoadConfig({});
    duel.Until([&] { return tables.IsDone(); });
    auto arrival =
        EntitiesManager::Instance().CreateHeroAsync(id, level, MovementStrategyType::GoToFormation, {0, 0}, {});
    duel.Until([&] { return arrival.IsDone(); });
    return static_cast<HeroEntity&>(*arrival.await_resume()->body);
}
}

// Three enemies stand around the hero, the target in front of him.
TEST(HeroSkills, BlowsAndShotsDoWhatTheirRowsSay)
{
    using enum StatusEffectType;
    struct Case
    {
        SkillType skill;
        const char* hero;
        int damage;             // of one hit
        // In the order in which the enemies are placed: the target first, then the two at his
        // sides.
        std::vector<int> hits;  // on each of the enemies
        // If it is None, the row makes no claim about effects.
        StatusEffectType effect = None;
        float healed = 0;  // health that the caster gains
    };
    // Healing is a share of all the damage dealt. BloodyNightmare hits three enemies for 180 each,
    // so 15 % of 540 gives 81; BatSwarm hits one for 130 and gives 19.5. Madness has two rows
    // because it strikes in two ways: one blow of 120 on everybody, and four of 50 on the target.
    // Each row counts only the blows of its own amount.
    for (auto& [skill, heroId, damage, hits, effect, healed] : std::vector<Case>{
             {SkillType::AxeStrike, "1002", 220, {1, 0, 0}},
             {SkillType::HeavyStrike, "1001", 200, {1, 0, 0}},
             {SkillType::PikeThrust, "1003", 160, {1, 0, 0}, BleedAttack},
             {SkillType::BurningStrike, "1023", 180, {1, 0, 0}, BurnAttack},
             {SkillType::WeaknessStrike, "1018", 220, {1, 0, 0}},
             {SkillType::HeadShot, "1016", 340, {1, 0, 0}, Stun},
             {SkillType::GroundSlam, "1008", 120, {1, 1, 1}, Stun},
             {SkillType::HammerSlam, "1008", 150, {1, 1, 1}, Stun},
             {SkillType::Enrage, "1002", 120, {1, 1, 1}},
             {SkillType::FlurryOfKnives, "1006", 110, {1, 1, 1}},
             {SkillType::BloodyNightmare, "1009", 180, {1, 1, 1}, BleedAttack, 0.15f * 540},
             {SkillType::Cleave, "1027", 160, {1, 1, 1}, None, 0.15f * 480},
             {SkillType::Slam, "1023", 140, {1, 0, 0}, Stun},  // the others stand too far aside
             {SkillType::SwipeKick, "1007", 120, {1, 1, 1}},
             {SkillType::BatSwarm, "1009", 130, {1, 0, 0}, None, 0.15f * 130},
             {SkillType::Madness, "1027", 120, {1, 1, 1}},
             {SkillType::Madness, "1027", 50, {4, 0, 0}, BleedAttack},
             {SkillType::Cyclone, "1039", 45, {6, 6, 6}, Taunt},
             {SkillType::ScorchedEarth, "1014", 90, {2, 2, 2}, BurnAttack},
             {SkillType::RainOfArrow, "1015", 60, {3, 3, 3}, Freeze},
             {SkillType::LightningHuge, "1019", 180, {1, 1, 1}, Stun},
             {SkillType::PunishmentLight, "1024", 260, {1, 0, 0}, Stun, 0.2f * 260},
             {SkillType::LightningBolt, "1019", 100, {1, 1, 1}},
             {SkillType::BattleEndure, "1013", 120, {1, 1, 1}},
             {SkillType::DarkBall, "1011", 260, {1, 0, 0}},
             {SkillType::PandemicEnd, "1020", 200, {1, 0, 0}, Slow},
             {SkillType::FireBlast, "1014", 240, {1, 0, 0}, Stun},
             {SkillType::SpearThrow, "1039", 200, {1, 0, 0}},
             {SkillType::PowerShot, "1015", 200, {1, 0, 0}, Chill},
             {SkillType::ShurikenThrow, "1018", 160, {1, 0, 0}, BleedAttack},
             {SkillType::WhirlStrike, "1010", 150, {1, 0, 0}, KnockUp},
             {SkillType::DarkBarrage, "1011", 80, {3, 0, 0}, BurnAttack},
             {SkillType::FireBurst, "1016", 70, {4, 0, 0}},
             {SkillType::MultiShot, "1005", 110, {1, 1, 0}, PoisonAttack},
             {SkillType::PoisonousFlask, "1020", 90, {1, 1, 1}, PoisonAttack},
         })
    {
        Duel duel;
        auto& hero = duel.Hero(heroId, {0, 0}, skill);
        // Half of his 1000 health is taken, so that there is room for healing. At the end he must
        // have 500 and what he gained, which also shows that nobody has hurt him.
        hero.Model().DeductHp(0.5f);
        std::vector<EnemyEntity*> foes;
        std::vector<int> taken(3);
        std::vector<Listening> listening;
        // The order matters: the first one becomes the target, and the index in `taken` follows
        // it.
        for (Vec2 at : {Vec2{1.5f, 0}, Vec2{1, 1.6f}, Vec2{1, -1.6f}})
        {
            foes.push_back(&duel.Enemy("2001", at));
            listening.push_back(foes.back()->Model().HealthChangedEvent.Add(
                [&taken, i = foes.size() - 1, amount = damage](float change, DamageSource source)
                { taken[i] += source == DamageSource::FromSkill && std::lround(-change) == amount; }));
        }
        for (int i = 0; i < 10; i++)
            hero.Model().SkillModels().front()->CountAttack();  // some skills recharge with basic attacks
        duel.Begin(hero, *foes.front());
        // Starts as true if no effect is expected. Otherwise the target is looked at in each
        // frame, as a short stun may be over long before the 200 frames are.
        bool isAffected = effect == None;
        for (int frame = 0; frame < 200; frame++)
        {
            duel.Frames();
            isAffected |= foes.front()->Model().statusEffects.Has(effect);
        }
        EXPECT_EQ(taken, hits) << ToText(skill);
        EXPECT_TRUE(isAffected) << ToText(skill);
        EXPECT_NEAR(hero.Model().CurrentHp(), 500 + healed, 0.1f) << ToText(skill);
    }
}

// From its third row on, a skill may be ready again after a lucky hit.
TEST(HeroSkills, ALuckyCastCostsNoTime)
{
    struct Case
    {
        // The rows come with their counterparts: Enrage is renewed by a critical hit but not by a
        // bleeding foe, and BatSwarm the other way round.
        SkillType skill;
        const char* hero;
        bool isCritical, isFoeBleeding, isReadyAgain;
    };
    for (auto [type, heroId, isCritical, isFoeBleeding, isReadyAgain] : std::vector<Case>{
             {SkillType::Enrage, "1002", true, false, true},
             {SkillType::Enrage, "1002", false, true, false},
             {SkillType::SwipeKick, "1007", true, false, true},
             {SkillType::BatSwarm, "1009", false, true, true},
             {SkillType::BatSwarm, "1009", true, false, false},
         })
    {
        Duel duel;
        auto& hero = duel.Hero(heroId, {0, 0});
        auto& foe = duel.Enemy("2001", {1, 0});
        auto skill = LearnSkill(duel, hero, type, 3);
        if (isCritical)
            hero.Model().BuffStat(StatType::CritChance, 3, StatModifyType::BaseBonus);
        if (isFoeBleeding)
            foe.GetAffected(hero.Model(), {{StatusEffectType::BleedAttack, 0.01f, 9}}, {});
        duel.Begin(hero, foe);
        // The question whether the skill is ready makes sense only after the cast, when the hero
        // is idle again.
        EXPECT_TRUE(duel.Until([&] { return hero.Model().State() == CharacterState::Idle; }, 3));
        EXPECT_EQ(skill->IsReady(false), isReadyAgain) << ToText(type) << isCritical;
    }
}

TEST(HeroSkills, KnivesFindOpenWounds)
{
    Duel duel;
    auto& hero = duel.Hero("1006", {0, 0}, SkillType::FlurryOfKnives);
    auto &bleeding = duel.Enemy("2001", {1, 0}), &healthy = duel.Enemy("2001", {0, 1});
    bleeding.GetAffected(hero.Model(), {{StatusEffectType::BleedAttack, 0.01f, 9}}, {});
    std::vector<DamageSource> sources;
    // Both enemies report to the same list, so it also holds the order of the blows: the bleeding
    // one is hit first and critically, the healthy one after him and normally.
    auto listen = [&](float change, DamageSource source)
    {
        if (change < -50)  // the bleeding itself costs less
            sources.push_back(source);
    };
    auto first = bleeding.Model().HealthChangedEvent.Add(listen);
    auto second = healthy.Model().HealthChangedEvent.Add(listen);
    for (int i = 0; i < 5; i++)
        hero.Model().SkillModels().front()->CountAttack();
    duel.Begin(hero, bleeding);
    duel.Until([&] { return sources.size() == 2; }, 1);
    EXPECT_EQ(sources, (std::vector{DamageSource::FromCritSkill, DamageSource::FromSkill}));
}

TEST(HeroSkills, SomeShotsHurtThoseMoreWhoAlreadySuffer)
{
    using enum StatusEffectType;
    struct Case
    {
        SkillType skill;
        const char* hero;
        StatusEffectType effect;
        int damage;
        DamageSource source;
    };
    // The two skills reward a wound in different ways. DarkBall turns into a critical hit on a
    // burning foe, though the damage stays 260; ShurikenThrow costs a bleeding foe 190 instead of
    // 160, but isn't critical. The other rows show that the wrong effect changes nothing.
    for (auto [skill, heroId, effect, damage, source] :
         std::vector<Case>{{SkillType::DarkBall, "1011", BurnAttack, 260, DamageSource::FromCritSkill},
                           {SkillType::DarkBall, "1011", BleedAttack, 260, DamageSource::FromSkill},
                           {SkillType::ShurikenThrow, "1018", BleedAttack, 190, DamageSource::FromSkill},
                           {SkillType::ShurikenThrow, "1018", BurnAttack, 160, DamageSource::FromSkill}})
    {
        Duel duel;
        auto& hero = duel.Hero(heroId, {0, 0}, skill);
        auto& foe = duel.Enemy("2001", {1, 0});
        foe.GetAffected(hero.Model(), {{effect, 0.01f, 9}}, {});
        std::vector<std::pair<int, DamageSource>> blows;
        auto listening = foe.Model().HealthChangedEvent.Add(
            [&](float change, DamageSource by)
            {
                if (change < -50)  // the effect itself costs less
                    blows.emplace_back(std::lround(-change), by);
            });
        for (int i = 0; i < 5; i++)
            hero.Model().SkillModels().front()->CountAttack();
        duel.Begin(hero, foe);
        duel.Until([&] { return !blows.empty(); }, 2);
        EXPECT_THAT(blows, testing::ElementsAre(std::pair(damage, source))) << ToText(skill) << ToText(effect);
    }
}

// When a hero is called away, the effects and bonuses of his cast end.
TEST(HeroSkills, ABrokenCastLeavesNothingBehind)
{
    struct Case
    {
        SkillType skill;
        // The name of the object that is visible during the cast. Cyclone has nullptr, and its
        // bonus to protection is checked instead.
        const char *hero, *shown;
        // Whether the skill can be used again at once. HeadShot is broken off before it is spent,
        // while the other two have already been paid for.
        bool isReady;
    };
    for (auto [type, heroId, shown, isReady] : std::vector<Case>{
             {SkillType::HeadShot, "1016", "1016_focus_skill2", true},
             {SkillType::ScorchedEarth, "1014", "1014_effect_fire_skill2", false},
             {SkillType::Cyclone, "1039", nullptr, false},
         })
    {
        Duel duel;
        auto& hero = duel.Hero(heroId, {0, 0}, type);
        auto& foe = duel.Enemy("2001", {1, 0});
        auto protection = [&] { return hero.Model().GetTotalStatValue(StatType::DamageReduction); };
        duel.Begin(hero, foe);
        // In the middle of the cast. The checks below make sure that there is something to clean
        // up, or the later ones would prove nothing.
        duel.Seconds(0.7f);
        if (shown)
            EXPECT_TRUE(duel.Find(shown).IsActiveInHierarchy()) << shown;
        else
            EXPECT_NEAR(protection(), 0.1f, 1e-4f);
        hero.Model().currentTargetedTarget = nullptr;  // otherwise the hero would begin anew
        hero.StopActionByAllMeans();
        duel.Frames(2);
        // What the cast did before it was broken off is allowed, so the loss is noted here, and it
        // must not grow afterwards.
        int lost = duel.Lost(foe);
        if (shown)
            EXPECT_FALSE(duel.Find(shown).IsActiveInHierarchy()) << shown;
        EXPECT_NEAR(protection(), 0, 1e-4f);
        EXPECT_EQ(hero.Model().SkillModels().front()->IsReady(false), isReady) << ToText(type);
        // Burning left over from the cast would go on hurting the foe, and look like a blow that
        // still falls.
        foe.Model().statusEffects.Clear();
        duel.Seconds(1);
        EXPECT_EQ(duel.Lost(foe), lost) << ToText(type);
    }
}

// A hero may leave or die at any moment of a cast. Some time later, all must be as if he had never been there.
TEST(HeroSkills, WhoGoesInTheMiddleOfACastLeavesNothingBehind)
{
    // Collected in a Duel of its own, which ends with the block, so that nothing of it is left in
    // the fights below.
    std::vector<std::pair<std::string, SkillType>> acts;
    {
        Duel duel;
        auto heroes = ConfigDataManager::Instance().LoadAll<HeroFragmentConfig>({});
        duel.Until([&] { return heroes.IsDone(); });
        for (auto& hero : ConfigDataManager::Instance().GetData<HeroFragmentConfig>()->items)
        {
            auto skills = GameplayDataManager::Instance().GetHeroSkillIdentitiesAsync(hero.fragmentId, 4, {});
            duel.Until([&] { return skills.IsDone(); });
            for (auto& skill : skills.await_resume())
                acts.emplace_back(hero.fragmentId, skill.skillType);
        }
    }
    // Guards the list itself: with an empty table, the loops below would pass without testing
    // anything. Each of the 52 skills is broken off at four moments in two ways, which makes 416
    // fights.
    EXPECT_EQ(acts.size(), 52u);
    auto whatStandsThere = []
    {
        // A multiset, because names repeat: a second object with the same name would be lost in a
        // set. Inactive objects are left out, as are those whose names start with a bracket.
        std::multiset<std::string> names;
        for (auto& root : World::Active().roots)
            if (root->IsActive() && !root->Name().starts_with("["))
                names.insert(root->Name());
        return names;
    };
    // A bonus that remains on any of these 19 stats changes the sum, so the test needn't know
    // which stat a skill touches.
    auto sumOfStats = [](const CharacterEntity& who)
    {
        float sum = 0;
        for (int i = 0; i < 19; i++)
            sum += who.Model().GetTotalStatValue(StatType(i));
        return sum;
    };
    for (auto& [heroId, skill] : acts)
        for (float moment : {0.2f, 0.55f, 0.85f, 1.4f})
            for (bool isKilled : {false, true})
            {
                SCOPED_TRACE(fmt::format("{} {} {}", ToText(skill), moment, isKilled ? "killed" : "benched"));
                Duel duel;
                auto& ally = duel.Hero("1001", {-2, 0});
                auto& foe = duel.Enemy("2001", {1, 0});
                // Taken when ally and foe are there but the hero isn't, so that everything he
                // brings has to be gone in the end.
                auto before = whatStandsThere();
                float allyBefore = sumOfStats(ally), foeBefore = sumOfStats(foe);
                auto& hero = duel.Hero(heroId, {0, 0}, skill);
                for (int i = 0; i < 10; i++)
                    hero.Model().SkillModels().front()->CountAttack();
                duel.Begin(hero, foe);
                duel.Seconds(moment);
                // DeductHp(1) takes all health and kills him, while RemoveEntity takes him away
                // alive. Both ways must clean up in the same manner.
                if (isKilled)
                    hero.Model().DeductHp(1);
                else
                    EntitiesManager::Instance().RemoveEntity(hero);
                duel.Seconds(8);
                // Effects change the stats of the foe, so these can be compared only when the last
                // one has ended.
                duel.Until([&] { return foe.Model().statusEffects.Types().empty(); });  // some chill lasts longer
                auto after = whatStandsThere();
                // A hero who was killed leaves a tomb, and that is meant to stay. Erasing by name
                // does nothing if there is none.
                after.erase("hero_tomb");
                EXPECT_EQ(after, before);
                EXPECT_NEAR(sumOfStats(ally), allyBefore, 1e-3f);
                EXPECT_NEAR(sumOfStats(foe), foeBefore, 1e-3f);
            }
}

// During the cast the target ran on, and somebody else killed it. The blow falls where the target died.
TEST(HeroSkills, ABlowFallsWhereItsTargetFell)
{
    Duel duel;
    auto& hero = duel.Hero("1008", {0, 0}, SkillType::GroundSlam);
    auto &target = duel.Enemy("2001", {1, 0}), &there = duel.Enemy("2001", {6.5f, 0});
    duel.Begin(hero, target);
    duel.Seconds(0.3f);
    // The second enemy is 6.5 away from the hero but 2.5 from the place where the target dies. He
    // loses the 120 of GroundSlam only if the blow follows the target to that place, and isn't
    // given up when the target is dead.
    target.PlaceAt({4, 0});
    target.Model().DeductHp(1);
    duel.Seconds(1);
    EXPECT_EQ(duel.Lost(there), 120);
}

TEST(HeroSkills, WhoStandsOnHisTargetStrikesAllAroundHim)
{
    Duel duel;
    auto& hero = duel.Hero("1023", {0, 0}, SkillType::Slam);
    // With no distance to the target there is no direction in which to strike. In the table above
    // Slam hits just the enemy in front; here those on both sides must be hit as well, each for
    // the same 140.
    auto &target = duel.Enemy("2001", {0, 0}), &left = duel.Enemy("2001", {-1, 0}), &right = duel.Enemy("2001", {1, 0});
    duel.Cast(hero, target, 1);
    EXPECT_EQ(std::tuple(duel.Lost(target), duel.Lost(left), duel.Lost(right)), std::tuple(140, 140, 140));
}

// She aims at his middle, high above the ground, and is as far away as she can shoot.
TEST(HeroSkills, ShotsReachAGiantFromBelow)
{
    Duel duel;
    auto& pepper = duel.Hero("1016", {0, 0}, SkillType::FireBurst);
    auto& giant = duel.Enemy("3013", {0, 1.99f}, SkillType::EarthShake);
    duel.Cast(pepper, giant, 2);
    // All four shots have to arrive, at 70 each.
    EXPECT_EQ(duel.Lost(giant), 4 * 70);
}

// Her bullets fly two units in such a frame.
TEST(HeroSkills, ShotsAlsoHitAtTenFramesASecond)
{
    Duel duel;
    auto& pepper = duel.Hero("1016", {0, 0}, SkillType::FireBurst);
    auto& slime = duel.Enemy("2001", {1.5f, 0});
    // Twenty frames of 0.1 s are two seconds. The slime is 1.5 away, less than a bullet covers in
    // one frame, so a check of the end points alone could miss it.
    duel.Begin(pepper, slime);
    for (int frame = 0; frame < 20; frame++)
        Application::RunFrame(0.1);
    EXPECT_EQ(duel.Lost(slime), 4 * 70);
}

// The first one stands beside her rifle, and falls by her first shot.
TEST(HeroSkills, ShotsFlyForwardsAlsoAtWhoStandsClose)
{
    Duel duel;
    auto& pepper = duel.Hero("1016", {0, 0}, SkillType::FireBurst);
    auto &close = duel.Enemy("2001", {1, 0}), &next = duel.Enemy("2001", {1.9f, 0}),
         &back = duel.Enemy("2001", {-1, 0});
    // With 5 % of his health left he falls by the first of the four shots. The other three must
    // fly on to the next enemy, 3 * 70 in all, and none may go backwards.
    close.Model().DeductHp(0.95f);
    duel.Cast(pepper, close, 2);
    EXPECT_EQ(duel.Lost(next), 3 * 70);
    EXPECT_EQ(duel.Lost(back), 0);
}

// Inside of a giant nobody would see him.
TEST(HeroSkills, WhoLeapsAtAGiantLandsBesideHim)
{
    Duel duel;
    auto& hero = duel.Hero("1027", {0, 0}, SkillType::Madness);
    auto& giant = duel.Enemy("3009", {1.9f, 0}, SkillType::EarthShake);
    duel.Begin(hero, giant);
    duel.Seconds(0.6f);
    // Each of the two has a reach around his middle. When they stand side by side, the distance is
    // the sum of both, and a smaller one would mean that the hero is inside of the giant.
    EXPECT_NEAR(Distance(hero.Position(), giant.Position()), hero.Model().bound.reach + giant.Model().bound.reach,
                0.1f);
}

TEST(HeroSkills, HealsGoToThoseWhoNeedThem)
{
    struct Case
    {
        SkillType skill;
        const char* hero;
        std::vector<int> lost;  // health that healer, weak and hurt lack afterwards; before, it was 0, 600 and 300
    };
    // The heal is the difference to the loss before. HealingHand gives 115 to the weak one alone
    // (600 - 485), NatureBlessing 65 to both (600 - 535 and 300 - 235). The healer must stay at 0.
    for (auto& [skill, hero, lost] : std::vector<Case>{
             {SkillType::HealingHand, "1004", {0, 485, 300}},
             {SkillType::NatureBlessing, "1004", {0, 535, 235}},
             {SkillType::KitsuneBless, "1012", {0, 583, 300}},
             {SkillType::HealingMagic, "1021", {0, 572, 272}},
             {SkillType::HealingOrb, "1017", {0, 582, 300}},
             {SkillType::Pray, "1022", {0, 586, 300}},          // the hurt one stands too far from the weak one
             {SkillType::Purification, "1022", {0, 586, 286}},  // both stand near enough to the healer
         })
    {
        Duel duel;
        auto& healer = duel.Hero(hero, {0, 0}, skill);
        auto &weak = duel.Hero("1001", {-3, 0}), &hurt = duel.Hero("1003", {3, 0});
        weak.Model().DeductHp(0.6f);
        hurt.Model().DeductHp(0.3f);
        duel.Begin(healer, duel.Enemy("2001", {0, 1.5f}));
        // Stops at the first healing of the weak one, because more of it would change the numbers.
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
        // What the stat gains, not its value, for the caster and for the ally. Skills that help
        // just the caster have 0 for the friend.
        float self, friendly;
    };
    for (auto& [skill, hero, stat, self, friendly] : std::vector<Case>{
             {SkillType::BraveHeart, "1007", StatType::AttackDamage, 8, 8},
             {SkillType::FocusDefense, "1013", StatType::DamageReduction, 0.12f, 0.12f},
             {SkillType::CallOfTheMoon, "1017", StatType::CritChance, 0.15f, 0.15f},
             {SkillType::SmokeBomb, "1006", StatType::Evasion, 0.2f, 0.2f},
             {SkillType::MysticSpell, "1021", StatType::AttackSpeed, 0.15f, 0.15f},
             {SkillType::Frenzy, "1005", StatType::AttackSpeed, 0.3f, 0},
             {SkillType::Provoke, "1003", StatType::DamageReduction, 0.25f, 0},
         })
    {
        Duel duel;
        auto &caster = duel.Hero(hero, {0, 0}, skill), &ally = duel.Hero("1001", {-3, 0});
        auto& foe = duel.Enemy("2001", {1, 0});
        // The foe looks at the ally first. Otherwise the last check couldn't tell whether Provoke
        // has drawn him to the caster.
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
    // The zone needs a few frames to notice who has come or gone.
    duel.Frames(3);
    EXPECT_NEAR(protection(), 0, 1e-4f) << "he left";
    ally.PlaceAt({-2, 0});
    duel.Frames(3);
    EXPECT_NEAR(protection(), 0.15f, 1e-4f) << "he is back";
    // The ally still stands in the zone, so what ends his protection here is the death of the
    // caster.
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
    // The foe is hurt by six waves during the cast, and each one heals the ally for 18. Of the 500
    // he lacked, 500 - 108 = 392 remain.
    EXPECT_EQ(waves, 6);
    EXPECT_EQ(duel.Lost(ally), 500 - 6 * 18);
}

TEST(HeroSkills, TheFallenComeBackWithPartOfTheirHealth)
{
    Duel duel;
    auto &priest = duel.Hero("1012", {0, 0}, SkillType::KitsuneReincarnation), &ally = duel.Hero("1001", {2, 0});
    // Both tables are loaded before anybody is revived.
    auto tables = ConfigDataManager::Instance().LoadAll<SkillTreeConfig, HeroFragmentConfig>({});
    duel.Until([&] { return tables.IsDone(); });
    auto& roster = EntitiesManager::Instance();
    auto& skill = *priest.Model().SkillModels().front();
    // Being recharged isn't enough: the skill is ready only when there is somebody to bring back.
    EXPECT_FALSE(skill.IsReady(false)) << "nobody has fallen";
    ally.Model().DeductHp(1);
    EXPECT_TRUE(skill.IsReady(false));
    duel.Begin(priest, duel.Enemy("2001", {1, 0}));
    // The fallen hero has left the roster, so a second entry means that he has returned. New
    // heroes are added at the end, which is why he is read from the back.
    ASSERT_TRUE(duel.Until([&] { return roster.Heroes().size() == 2; }, 4));
    auto& back = roster.Heroes().back()->Model();
    EXPECT_EQ(back.entityId, "1001");
    EXPECT_NEAR(back.CurrentHp() / back.MaxHp(), 0.4f, 0.01f);
    EXPECT_FALSE(skill.IsReady(false));
}

TEST(HeroSkills, AFriendIsRevivedEvenIfTheCasterFallsButNotWhenAllHaveFallen)
{
    for (bool isSomebodyLeft : {true, false})
    {
        Duel duel;
        auto tables = ConfigDataManager::Instance().LoadAll<SkillTreeConfig, HeroFragmentConfig>({});
        duel.Until([&] { return tables.IsDone(); });
        auto &priest = duel.Hero("1012", {0, 0}, SkillType::KitsuneReincarnation), &ally = duel.Hero("1001", {2, 0});
        // With a third hero the side lives on after the caster's death. Without him, both have
        // fallen before the friend returns, and the fight is lost.
        if (isSomebodyLeft)
            duel.Hero("1003", {-2, 0});
        ally.Model().DeductHp(1);
        duel.Begin(priest, duel.Enemy("2001", {1, 0}));
        duel.Seconds(0.8f);  // the friend comes in a moment
        priest.Model().DeductHp(1);
        duel.Seconds(1);
        std::vector<std::string> alive;
        for (auto* hero : EntitiesManager::Instance().Heroes())
            alive.push_back(hero->Model().entityId);
        // The order is that of the roster: the one who stayed comes first, the revived one after
        // him.
        EXPECT_EQ(alive, isSomebodyLeft ? (std::vector<std::string>{"1003", "1001"}) : std::vector<std::string>());
    }
}

// Each hero fights as a player would own him, against a large boss who comes no nearer. One friend is hurt, another one
// has fallen. At the two levels, different skills were learnt last. Only heroes marked as healers heal friends.
TEST(HeroSkills, WhoHasTwoSkillsUsesBoth)
{
    std::vector<std::pair<std::string, bool>> heroes;
    {
        Duel duel;
        auto loaded = ConfigDataManager::Instance().LoadAll<HeroFragmentConfig>({});
        duel.Until([&] { return loaded.IsDone(); });
        for (auto& hero : ConfigDataManager::Instance().GetData<HeroFragmentConfig>()->items)
            heroes.emplace_back(hero.fragmentId, hero.isHealer);
    }
    for (auto& [id, isHealer] : heroes)
        for (int32_t level : {4, 12})
        {
            Duel duel;
            auto& hero = AsThePlayerHas(duel, id, level);
            auto& boss = duel.Enemy("3009", {8, 0});
            // The helpers must not be the hero under test. 1001 is replaced by 1002 as the hurt
            // friend, and 1003 by 1002 as the fallen one, so the three are different for each id.
            auto& hurt = duel.Hero(id == "1001" ? "1002" : "1001", {1, 1});
            hurt.Model().DeductHp(0.7f);  // more hurt than a friend who was revived
            duel.Hero(id == "1003" ? "1002" : "1003", {1, -1}).Model().DeductHp(1);

            auto& motions = *hero.Object().Get<CharacterAnimator>();
            auto& figure = *hero.Object().GetInChildren<SpriteAnimator>();
            std::set<SkillType> cast;
            bool healsFriends = false;
            // Runs in every frame, and both watches and keeps the fight going. It notes which
            // skill is being shown, then heals the boss, sets the friend back to his wound and
            // gives the hero his target again, so that neither side can win before both skills
            // were seen.
            auto goesOn = [&]
            {
                // A cast is recognised by its picture: the animation that is playing is compared
                // with the one that belongs to the name of the skill.
                for (auto& skill : hero.Model().SkillModels())
                    if (figure.CurrentAnimation() == motions.Find(ToText(skill->skillType)))
                        cast.insert(skill->skillType);
                // Has to come before the friend's health is reset below, which would wipe out the
                // trace of any healing.
                healsFriends |= duel.Lost(hurt) < 700;
                boss.Model().RestoreHp();
                hurt.Model().RestoreHp();
                hurt.Model().DeductHp(0.7f);
                hero.Model().currentTargetedTarget = boss;
                return cast.size() == 2;
            };
            EXPECT_TRUE(duel.Until(goesOn, 60))
                << id << " at level " << level << " casts only " << (cast.empty() ? "nothing" : ToText(*cast.begin()));
            // Healers may need a little longer until their friend is healed. For the others this
            // waits in vain, and that is the point: in this time too, they must not heal anybody.
            duel.Until([&] { return goesOn() && healsFriends; }, 3);
            EXPECT_EQ(healsFriends, isHealer) << id;
        }
}

TEST(HeroSkills, AHealerAloneBeatsASlime)
{
    for (auto* id : {"1004", "1012", "1017", "1021", "1022"})
    {
        Duel duel;
        auto& healer = AsThePlayerHas(duel, id, 4);
        auto arrival = EntitiesManager::Instance().CreateEnemyAsync({.id = "2001", .level = 4, .position = {4, 0}}, {});
        duel.Until([&] { return arrival.IsDone(); });
        auto slime = arrival.await_resume();
        // Turns false when the hero is gone, so he can be checked in each frame. The plain
        // reference from above can't tell.
        UseRef<HeroEntity> alive = healer;
        EXPECT_TRUE(duel.Until(
            [&]
            {
                // Renewed in each frame while both are there, so that the healer has the slime as
                // his target from the moment it can be fought.
                if (alive && slime->body)
                    alive->Model().currentTargetedTarget = *slime->body;
                return slime->IsDead() || !alive;
            },
            60))
            << id;
        // The wait also ends when the healer dies, so his survival has to be checked separately.
        EXPECT_TRUE(alive) << id;
    }
}

// The third hit freezes, although the skill has to recharge between the hits.
TEST(HeroSkills, IceFreezesWhoIsHitAgainAndAgain)
{
    // The same rule is checked in both directions: the hero's shot on the giant, and the giant's
    // snowball on the hero. Whoever is struck gets no skill.
    for (auto [skill, isGiants] : {std::pair(SkillType::PowerShot, false), {SkillType::SnowBall, true}})
    {
        Duel duel;
        auto& fenn = duel.Hero("1015", {0, 0}, isGiants ? SkillType::None : skill);
        auto& giant = duel.Enemy("3012", {1.5f, 0}, isGiants ? skill : SkillType::None);
        auto& struck = isGiants ? fenn.Model() : giant.Model();
        EXPECT_TRUE(duel.Until(
            [&]
            {
                // Healed in each frame, as he would otherwise die before the hit that freezes him.
                // Both targets are renewed as well, so that neither stops fighting.
                struck.RestoreHp();
                fenn.Model().currentTargetedTarget = giant;
                giant.Model().currentTargetedTarget = fenn;
                return struck.statusEffects.Has(StatusEffectType::Freeze);
            },
            60))
            << ToText(skill);
    }
}

// With the real numbers, pictures and sounds. What is missing is logged as an error, and fails the test.
TEST(HeroSkills, AllAreShownWithoutAMistake)
{
    Play play;
    play.LoadScene("Skills");
    std::set<std::string> shown;
    // One round for each skill in the scene. The right arrow goes on to the next one, and since
    // the captions are kept in a set, a skill that came twice or was passed over would leave fewer
    // than 52.
    for (int i = 0; i < 52; i++)
    {
        auto isCasting = []
        {
            auto& heroes = EntitiesManager::Instance().Heroes();
            return !heroes.empty() && heroes.front()->Model().State() == CharacterState::Attack;
        };
        EXPECT_TRUE(play.Until(isCasting, 1)) << play.Get<Label>("caption").Text();
        // Leaves time for the effects of the cast to appear, as their errors are what the test is
        // after.
        play.Seconds(1.6f);
        shown.insert(play.Get<Label>("caption").Text());
        play.Press(Key::Right);
    }
    EXPECT_EQ(shown.size(), 52u);
    // The first letters are enough to jump to a skill.
    play.Type("Cyc");
    play.Seconds(1);
    EXPECT_EQ(play.Get<Label>("caption").Text(), "Cyclone");
}
