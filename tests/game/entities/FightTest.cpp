/*
 * Arranges small fights and checks whom a blow reaches, how often blows land, and what bosses,
 * walls, fog, cover and status effects change about it. A fighter is made with duel.attackType and
 * duel.court as they stand at that moment, so the order of these lines decides who may strike and
 * who has a court. Tests then name a target or let the fighters find one, let time pass and read
 * the damage with Lost. Everybody here has 1000 health and a plain blow takes 100, which is where
 * the expected numbers come from.
 */
#include "engine/base/Random.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/entities/BossEntity.h"
#include "game/entities/DamageBox.h"
#include "game/entities/NavigationManager.h"
#include "game/entities/ObjectEntity.h"
#include "game/entities/ProximityManager.h"
#include "game/entities/TeamShowsThrough.h"
#include "game/skills/enemy/Indicators.h"

#include "tests/Allocations.h"
#include "tests/game/Duel.h"

// An attacker strikes the first of three heroes. The second one stands beside the first, the third one far away.
TEST(Fights, EachKindOfAttackHitsWhomItShould)
{
    // lost holds the damage of the three heroes in their order, own what the attacker loses by its
    // own attack, and effect what must be seen on the first hero.
    struct Case
    {
        AttackType type;
        const char* enemy;
        std::vector<int> lost;
        int own = 0;
        StatusEffectType effect = StatusEffectType::None;
        float seconds = 1.25f;
    };
    // The attacker that destroys itself loses its whole 1000. Burning shots cost 130, which is 30
    // more than a plain blow. The flails need 2 seconds, and the mimic throws its target up
    // without any damage.
    for (auto& [type, enemy, lost, own, effect, seconds] :
         std::vector<Case>{{AttackType::MeleeAttack, "2001", {100, 0, 0}},
                           {AttackType::MeleeAOEAttack, "2005", {100, 100, 0}},
                           {AttackType::MeleeAutoDestroyAttack, "2013", {100, 100, 0}, 1000},
                           {AttackType::RangedAttack, "2003", {100, 0, 0}},
                           {AttackType::RangedBurnEffectAttack, "2010", {130, 0, 0}, 0, StatusEffectType::BurnAttack},
                           {AttackType::RangedBurnEffectAttack, "2015", {130, 130, 0}, 0, StatusEffectType::BurnAttack},
                           {AttackType::RangedSpawnImpactAttack, "2004", {100, 100, 0}},
                           {AttackType::MeleeSpawnFlailAttack, "3002", {100, 100, 0}, 0, StatusEffectType::None, 2},
                           {AttackType::MeleeSpawnDarkFlailAttack, "3003", {100, 100, 0}, 0, StatusEffectType::None, 2},
                           {AttackType::GoldenMimicAttack, "3015", {0, 0, 0}, 0, StatusEffectType::KnockUp}})
    {
        SCOPED_TRACE(ToText(type));
        Duel duel;
        std::vector<HeroEntity*> heroes;
        for (Vec2 at : {Vec2{1.5f, 0}, {1.5f, 0.9f}, {1.5f, 6}})
            heroes.push_back(&duel.Hero("1001", at));
        duel.attackType = type;
        // Holds the model and not the body, since one attacker dies of its own attack and its
        // health is still read afterwards.
        auto attacker = duel.Enemy(enemy, {0, 0}).SharedModel();
        duel.Begin(*dynamic_cast<CharacterEntity*>(attacker->body.Get()), *heroes[0]);
        bool wasAffected = false;
        for (int frame = 0; frame < int(seconds * 60); frame++)
        {
            duel.Frames();
            // Looked at in every frame, because an effect may have come and gone before the time
            // is over.
            wasAffected |= effect != StatusEffectType::None && heroes[0]->Model().statusEffects.Has(effect);
        }
        std::vector<int> nowLost;
        for (auto* hero : heroes)
            nowLost.push_back(duel.Lost(*hero));
        EXPECT_EQ(nowLost, lost);
        EXPECT_EQ(std::lround(1000 - attacker->CurrentHp()), own);
        EXPECT_EQ(wasAffected, effect != StatusEffectType::None);
    }
}

// The attack speed is the number of blows a second. A hero who is stopped before his blow lands may strike again at
// once.
TEST(Fights, AttacksKeepTheirRhythm)
{
    Duel duel;
    duel.attackType = AttackType::MeleeAttack;
    auto& hero = duel.Hero("1001", {0, 0});
    // Whoever is made after this line doesn't strike, so the hero's rhythm is all that is
    // measured.
    duel.attackType = AttackType::None;
    auto& slime = duel.Enemy("2001", {1, 0});
    hero.Model().currentTargetedTarget = slime;
    // The first blow lands within the first 0.9 seconds and five more follow at intervals of a
    // second, which makes 600.
    duel.Seconds(5.9f);
    EXPECT_EQ(duel.Lost(slime), 600);

    slime.Model().RestoreHp();
    hero.Model().BuffStat(StatType::AttackSpeed, 1, StatModifyType::BaseMultiply);
    duel.Seconds(3);
    EXPECT_EQ(duel.Lost(slime), 600) << "twice as fast";

    slime.Model().RestoreHp();
    // The speed is now 1 + 1 - 1.8 = 0.2 blows a second.
    hero.Model().DebuffStat(StatType::AttackSpeed, 1.8f, StatModifyType::BaseMultiply);  // one blow in five seconds
    // Waits for a swing that has begun and not yet landed, so that the stop below falls into it.
    duel.Until([&] { return hero.Model().State() == CharacterState::Attack && duel.Lost(slime) == 0; });
    duel.Seconds(0.1f);
    hero.StopActionByAllMeans();
    // One second is far less than the five of a full recharge, so a hit in this time shows that
    // the broken blow cost him no waiting.
    duel.Until([&] { return duel.Lost(slime) > 0; }, 1);
    EXPECT_EQ(duel.Lost(slime), 100);
    // This time the blow has landed. Stopping him now must not spare him the recharge, so 4
    // seconds pass without another hit.
    hero.StopActionByAllMeans();
    duel.Seconds(4);
    EXPECT_EQ(duel.Lost(slime), 100);
}

TEST(Fights, NobodyStrikesLessOftenOnASlowComputer)
{
    Duel duel;
    duel.attackType = AttackType::MeleeAttack;
    auto& hero = duel.Hero("1001", {0, 0});
    duel.attackType = AttackType::None;
    auto& slime = duel.Enemy("2001", {1, 0});
    hero.Model().BuffStat(StatType::AttackSpeed, 1, StatModifyType::BaseMultiply);
    hero.Model().currentTargetedTarget = slime;
    // 80 frames of 0.05 seconds are 4 seconds, and two blows a second make 8. If each blow were
    // put off to the next whole frame and the rest forgotten, some would be missing.
    for (int frame = 0; frame < 80; frame++)
        Application::RunFrame(0.05);
    EXPECT_EQ(duel.Lost(slime), 800);
}

// The player looks at another place nearby. Whoever stands there moves, but the fight waits.
TEST(Fights, NoBlowLandsWhileTheGameStandsStill)
{
    Duel duel;
    auto& hero = duel.Hero("1001", {0, 0});
    duel.attackType = AttackType::MeleeAttack;
    auto& slime = duel.Enemy("2001", {1, 0});
    duel.Begin(slime, hero);
    // Long enough for the blow to have begun, so it is the running attack that has to stand still.
    duel.Frames(5);
    Time::SetScale(0);
    ProximityManager::Instance().AddConditionPositionCheckVisible({10, 0}, true);
    duel.Seconds(3);
    EXPECT_EQ(duel.Lost(hero), 0);
    ProximityManager::Instance().AddConditionPositionCheckVisible({}, false);
    Time::SetScale(1);
    // The attack goes on where it stopped, and 0.7 seconds are enough for one blow.
    duel.Seconds(0.7f);
    EXPECT_EQ(duel.Lost(hero), 100);
}

// Fighters stop as soon as they reach each other, and push each other about. Who only gave way by a finger's breadth is
// still hit, and nobody swings at the air.
TEST(Fights, ABlowReachesWhoWasPushedALittleAndNobodyFarAway)
{
    // The slime begins at 2 and is then moved. A shift of 0.03 is forgiven and one of 0.2 is not,
    // for the plain blow as well as for a skill.
    for (auto skill : {SkillType::None, SkillType::HeavyStrike})
        for (auto [distance, isHit] : {std::pair(2.03f, true), {2.2f, false}})
        {
            Duel duel;
            // With a skill the plain attack is switched off, so any damage must come from the
            // skill.
            duel.attackType = skill == SkillType::None ? AttackType::MeleeAttack : AttackType::None;
            auto& hero = duel.Hero("1001", {0, 0}, skill);
            auto& slime = duel.Enemy("2001", {2, 0});
            duel.Begin(hero, slime);
            duel.Frames(2);
            // Moved after two frames, when the attack on the old place is already under way.
            slime.PlaceAt({distance, 0});
            duel.Seconds(1);
            EXPECT_EQ(duel.Lost(slime) > 0, isHit) << ToText(skill) << " " << distance;
        }

    Duel duel;
    auto tables = GameplayDataManager::Instance().LoadConfig({});
    duel.Until([&] { return tables.IsDone(); });
    duel.attackType = AttackType::MeleeAttack;
    auto& hero = duel.Hero("1001", {0, 0});
    // With these two stats the hero is able to chop. The tree's full health at the end is
    // therefore not due to a lack of them.
    hero.Model().BuffStat(StatType::ChopDamage, 1, StatModifyType::BaseBonus);
    hero.Model().BuffStat(StatType::ChopSpeed, 1, StatModifyType::BaseBonus);
    auto arrival = EntitiesManager::Instance().CreateObjectAsync("4001", ObjectType::Tree, {4, 0}, false, {});
    duel.Until([&] { return arrival.IsDone(); });
    auto tree = arrival.await_resume();
    // The target is a tree 4 away and the state is forced to Attack, as if he were in the middle
    // of a fight. He must not hit it from where he stands.
    hero.Model().currentTargetedTarget = duel.Get<ObjectEntity>("4001");  // the enemy whom he meant has just fallen
    hero.Model().UpdateState(CharacterState::Attack);
    duel.Seconds(2);
    EXPECT_EQ(tree->CurrentHp(), tree->maxHp);
}

TEST(Fights, ProtectionWeakensABlow)
{
    Duel duel;
    duel.attackType = AttackType::MeleeAttack;
    auto& hero = duel.Hero("1001", {0, 0});
    duel.attackType = AttackType::None;
    auto& slime = duel.Enemy("2001", {1, 0});
    slime.Model().BuffStat(StatType::DamageReduction, 0.25f, StatModifyType::BaseBonus);
    slime.Model().BuffStat(StatType::FixedDamageReduction, 5, StatModifyType::BaseBonus);
    duel.Begin(hero, slime);
    duel.Seconds(0.9f);
    // A quarter comes off first and the fixed 5 afterwards: 100 * 0.75 - 5 = 70. The other order
    // would give 71.25.
    EXPECT_EQ(duel.Lost(slime), 70);
}

TEST(Fights, NobodyStrikesOutOfTheFog)
{
    Duel duel;
    // The fog covers x from 1 to 9, so the slinger at 3 stands in it and the hero at 0 doesn't.
    auto& fog = duel.Play::Add("object fog\n"
                               "    MapFog\n"
                               "    FogLayer outline=((1, -4), (9, -4), (9, 4), (1, 4))\n");
    auto& hero = duel.Hero("1005", {0, 0});
    duel.attackType = AttackType::RangedAttack;
    auto& slinger = duel.Enemy("2003", {3, 0});
    // With 5 more range the hero is surely within reach, so it is the fog alone that holds the
    // slinger back.
    slinger.Model().BuffStat(StatType::AttackRange, 5, StatModifyType::BaseBonus);
    duel.Seconds(4);
    EXPECT_EQ(duel.Lost(hero), 0);
    fog.SetActive(false);
    duel.Seconds(4);
    EXPECT_GT(duel.Lost(hero), 0);
}

TEST(Fights, ABossFightsInHisCourtAndWhoLeavesItBeginsAnew)
{
    Duel duel;
    duel.court = 8;
    auto& boss = duel.Enemy("3002", {0, 0});
    boss.Model().BuffStat(StatType::MoveSpeed, 3, StatModifyType::BaseBonus);
    // The missing half serves as a mark: Lost stays at 500 while the fight goes on and drops to 0
    // when the boss begins anew.
    boss.Model().DeductHp(0.5f);
    auto& hero = duel.Hero("1001", {7, 0});
    duel.Seconds(4);
    EXPECT_LT(Distance(boss.Position(), hero.Position()), 3);
    // The court reaches 8 from its middle, so this is just outside. Three seconds there change
    // nothing, eight in all heal the boss and send him home.
    hero.PlaceAt({9, 0});
    duel.Seconds(3);
    EXPECT_EQ(duel.Lost(boss), 500) << "it was but a step";
    duel.Seconds(5);
    EXPECT_EQ(duel.Lost(boss), 0);
    EXPECT_LT(Distance(boss.Position(), {0, 0}), 5);

    boss.Model().DeductHp(0.5f);
    // Two stays of 4 seconds outside with a glimpse of 0.1 seconds inside between them. Three
    // seconds weren't enough above, so the glimpse must not start the count again.
    for (float x : {9.0f, 7.5f, 9.0f})
    {
        hero.PlaceAt({x, 0});
        duel.Seconds(x > 8 ? 4 : 0.1f);
    }
    EXPECT_EQ(duel.Lost(boss), 0) << "nobody keeps him hurt by looking in";

    boss.Model().DeductHp(0.5f);
    duel.Frames();
    // The boss is switched off for longer than the fight would wait. He has to make up for that
    // time within two frames of waking.
    boss.SetActive(false);
    duel.Seconds(7);
    boss.SetActive(true);
    duel.Frames(2);
    EXPECT_EQ(duel.Lost(boss), 0) << "the team was so far away that he slept";

    hero.PlaceAt({4, 0});
    boss.Model().DeductHp(0.5f);
    duel.Seconds(1);
    EXPECT_EQ(duel.Lost(boss), 500);
    // A new battle index ends the fight at once, although the hero stands 4 from the middle, well
    // inside the court.
    EntitiesManager::CurrentBattleIndex++;
    duel.Frames(2);
    EXPECT_EQ(duel.Lost(boss), 0) << "a campfire decides nothing";
}

TEST(Fights, WhoHasNoPartInABossFightStaysOutOfIt)
{
    Duel duel;
    auto& hero = duel.Hero("1001", {4, 0});
    duel.court = 8;
    auto& boss = duel.Enemy("3002", {0, 0});
    // The court is taken away again before the neighbour is made, so the boss alone has one.
    duel.court = 0;
    duel.attackType = AttackType::MeleeAttack;
    auto& neighbour = duel.Enemy("2001", {5, 0});
    duel.Seconds(3);
    EXPECT_EQ(duel.Lost(hero), 0);
    // Being hurt draws the neighbour into the fight, although he left the hero beside him alone
    // until now.
    neighbour.Model().DeductHp(0.1f);
    duel.Seconds(3);
    EXPECT_GT(duel.Lost(hero), 0) << "he was drawn into it";

    neighbour.Model().RestoreHp();
    // Taking the whole health kills the boss. With him gone the neighbour fights of his own
    // accord, although his own wounds are healed.
    boss.Model().DeductHp(1);
    int lost = duel.Lost(hero);
    duel.Seconds(3);
    EXPECT_GT(duel.Lost(hero), lost);
}

TEST(Fights, WhoDodgesOutOfACourtMeetsNobodyElseThere)
{
    Duel duel;
    // The hero stands one step outside the court and one step from the slime at 10, so nothing but
    // the boss's unfinished fight keeps the slime quiet.
    auto& hero = duel.Hero("1001", {9, 0});
    duel.court = 8;
    auto& boss = duel.Enemy("3002", {0, 0});
    duel.court = 0;
    duel.attackType = AttackType::MeleeAttack;
    duel.Enemy("2001", {10, 0});
    boss.Model().DeductHp(0.5f);
    duel.Seconds(4);
    EXPECT_EQ(duel.Lost(boss), 500);
    EXPECT_EQ(duel.Lost(hero), 0) << "the fight with the boss is not over yet";
    // Ten seconds in all are enough for the boss to give up, and with that the neighbour is free
    // to strike.
    duel.Seconds(6);
    EXPECT_EQ(duel.Lost(boss), 0);
    EXPECT_GT(duel.Lost(hero), 0) << "now it is";
}

TEST(Fights, ABlowThatIsMeantForABossSparesHisNeighbours)
{
    for (auto [id, skill] : {std::pair("1008", SkillType::GroundSlam), {"1014", SkillType::ScorchedEarth}})
    {
        Duel duel;
        // The hero stands at 1 between the boss at 0 and the neighbour at 2. Both are equally far
        // away, so reach can't be what spares the neighbour.
        auto& hero = duel.Hero(id, {1, 0}, skill);
        duel.court = 8;
        auto& boss = duel.Enemy("3002", {0, 0});
        duel.court = 0;
        auto& neighbour = duel.Enemy("2001", {2, 0});
        duel.Frames(2);
        duel.Cast(hero, boss);
        EXPECT_GT(duel.Lost(boss), 0) << ToText(skill);
        EXPECT_EQ(duel.Lost(neighbour), 0) << ToText(skill);
    }
}

// While the leader stays away, the boss and his neighbours are calm, and no hero can hurt the boss.
TEST(Fights, ALeaderWhoComesNearBeginsTheFightWithABoss)
{
    Duel duel;
    // Inside the court of 8, but not near enough to begin the fight; at 6 he is. Heroes are made
    // in this order because the first one becomes the leader.
    auto& leader = duel.Hero("1001", {7.5f, 0});
    auto& friendly = duel.Hero("1008", {1, 0}, SkillType::GroundSlam);
    duel.attackType = AttackType::MeleeAttack;
    auto& stranger = duel.Enemy("2001", {7, 1});
    duel.court = 8;
    auto& boss = duel.Enemy("3002", {0, 0});
    ASSERT_EQ(&leader.Model(), EntitiesManager::Instance().MainHeroModel().get());
    duel.Cast(friendly, boss);
    EXPECT_EQ(duel.Lost(boss) + duel.Lost(friendly), 0);
    EXPECT_TRUE(BossEntity::IsCalm(stranger.Model()));
    EXPECT_EQ(duel.Lost(leader), 0) << "around him all are calm";

    leader.PlaceAt({6, 0});
    duel.Frames();
    EXPECT_FALSE(BossEntity::IsCalm(boss.Model()));
    // The same place as at the start, where all were calm. Once begun, the fight has a wider
    // border than its beginning.
    leader.PlaceAt({7.5f, 0});
    duel.Frames();
    EXPECT_FALSE(BossEntity::IsCalm(boss.Model())) << "a step back ends nothing";
    boss.Model().DeductHp(0.1f);
    leader.PlaceAt({9, 0});
    duel.Frames();
    EXPECT_FALSE(BossEntity::IsCalm(boss.Model())) << "a friend still fights there";
    // Now both heroes are outside, and calm returns within a single frame, before the boss is
    // healed.
    friendly.PlaceAt({9, 1});
    duel.Frames();
    EXPECT_TRUE(BossEntity::IsCalm(boss.Model())) << "from outside nobody hurts him";
    boss.PlaceAt({9, 0.5f});
    duel.Frames();
    EXPECT_FALSE(BossEntity::IsCalm(boss.Model())) << "he has come out himself";
}

// The leader has stopped a step before, and the boss has strolled up to his friend.
TEST(Fights, ABossFightsWhoStandsIdleFaceToFaceWithHim)
{
    Duel duel;
    duel.Hero("1001", {7.5f, 0});
    duel.attackType = AttackType::MeleeAttack;
    auto& friendly = duel.Hero("1008", {4, 0});
    // The model is kept because the slime dies below and its body may then be gone.
    auto other = duel.Enemy("2001", {5, 1}).SharedModel();
    duel.court = 8;
    auto& boss = duel.Enemy("3002", {0, 0});
    // The boss is put 2.5 away from the friend, while the leader at 7.5 is still too far off to
    // begin a fight.
    boss.PlaceAt({1.5f, 0});
    // Leaves 250 health, so three plain blows end it and the friend is soon idle.
    other->DeductHp(0.75f);
    friendly.Model().currentTargetedTarget = other->body;
    ASSERT_TRUE(duel.Until([&] { return other->IsDead() && friendly.Model().State() != CharacterState::Attack; }));
    duel.Frames(2);
    EXPECT_TRUE(BossEntity::IsCalm(boss.Model())) << "he was busy, and is about to go back to the others";
    duel.Seconds(2);
    EXPECT_FALSE(BossEntity::IsCalm(boss.Model())) << "he has stayed";
}

TEST(Fights, WhoIsUnderFireKeepsHisFace)
{
    Duel duel;
    auto& hero = duel.Hero("1001", {0, 0});
    auto& picture = *hero.Object().Find("graphics")->Get<SpriteRenderer>();
    int whiteFrames = 0;
    // 180 frames with one point of damage each cost 180 of 1000, so the hero lives through it.
    for (int frame = 0; frame < 180; frame++)
    {
        hero.Model().DebuffHp({.damage = 1});
        duel.Frames();
        whiteFrames += picture.look.fill.a > 0.4f;
    }
    // The white flash must be seen now and then but cover well under half of the time: 20 to 45 of
    // 180 frames are 11 to 25 percent. If every hit restarted it, his face would stay white.
    EXPECT_TRUE(whiteFrames > 20 && whiteFrames < 45) << whiteFrames;
}

// Enemies share pooled bodies, so each use has to set the bar.
TEST(Fights, AnEliteIsKnownByHisBar)
{
    Duel duel;
    auto tables = GameplayDataManager::Instance().LoadConfig({});
    duel.Until([&] { return tables.IsDone(); });
    for (auto [isElite, frame] : {std::pair(false, "Effect[health_frame]"),
                                  {true, "Effect[health_frame_elite]"},
                                  {false, "Effect[health_frame]"}})
    {
        auto arrival = EntitiesManager::Instance().CreateEnemyAsync({.id = "2001", .isElite = isElite}, {});
        ASSERT_TRUE(duel.Until([&] { return arrival.IsDone(); }));
        auto& body = *arrival.await_resume()->body;
        EXPECT_EQ(body.Object().Find("bar")->Get<SpriteRenderer>()->sprite.Key(), frame);
        // Gives the body back to the pool for the next round. The plain enemy after the elite
        // shows that the special frame doesn't stick to it.
        EntitiesManager::Instance().RemoveEntity(body);
    }
}

// What counts is what is drawn: a mill's sails turn around a lot of air.
TEST(Fights, FightersAreSeenBehindTreesAndHouses)
{
    Duel duel;
    auto& hero = duel.Hero("1001", {0, 0});
    // The place is the hero's, with the thing standing at the origin. A larger y is farther back,
    // so the house hides him at 1.4, but not in front of it at -1 or far behind it at 4.
    for (auto [name, at, isHidden] : {std::tuple("house_1", Vec2{0, 1.4f}, true),
                                      {"house_1", {0, -1}, false},
                                      {"house_1", {0, 4}, false},
                                      {"poplar", {0, 0.8f}, true},
                                      {"keep_banner", {0, 0.1f}, true},
                                      {"windmill", {0, 1.4f}, true},
                                      {"windmill", {2, 0.4f}, false},
                                      {"windmill", {1.8f, 2.4f}, false}})
    {
        hero.PlaceAt(at);
        auto& thing = Templates::InstantiateText(std::string("use ") + name);
        // Looked at after each of five seconds, because the sails stand differently every time and
        // the answer must not change with them.
        for (int second = 1; second < 6; second++)
        {
            duel.Seconds(1);
            EXPECT_EQ(thing.Get<IColored>()->GetColor().a < 1, isHidden) << name << " " << at.x << " " << at.y;
        }
        thing.Destroy();
    }

    // A boss's head shows above the mill, but the sails turn before it.
    auto& mill = Templates::InstantiateText("use windmill at=(30, 0)");
    // Close to the mill but in front of it, so that if it turns transparent the boss is the
    // reason.
    hero.PlaceAt({30, -1});
    auto& boss = duel.Enemy("3005", {30, 3.5f});
    for (Vec2 place : {Vec2{30, 3.5f}, {31.6f, 1}})
    {
        for (int i = 0; i < 30; i++)
        {
            // Set back in every frame, since he would otherwise leave the spot during the half
            // second that the fading is given.
            boss.PlaceAt(place);
            duel.Frames();
        }
        EXPECT_LT(mill.Get<IColored>()->GetColor().a, 1) << place.x;
    }
    boss.PlaceAt({60, 0});
    hero.PlaceAt({0, 0});

    // Enemies count while they fight.
    auto& house = Templates::InstantiateText("use house_1");
    duel.Enemy("2001", {0, 1});
    // The enemy stands behind the house both times. With the hero 40 away it doesn't fight and the
    // house stays solid. At -1 the hero is in front and hides nothing himself, so the change is
    // due to the enemy.
    for (auto [y, isFighting] : {std::pair(-40.0f, false), {-1.0f, true}})
    {
        hero.PlaceAt({0, y});
        duel.Seconds(0.5f);
        EXPECT_EQ(house.Get<IColored>()->GetColor().a < 1, isFighting) << y;
    }
}

TEST(Fights, GroundThatIsAboutToBeStruckIsSeenUnderWheatAndBehindAMill)
{
    Duel duel;
    duel.Hero("1001", {-5, 0});
    auto rows = Templates::InstantiateText("use wheat_field").GetAllInChildren<SpriteRenderer>();
    auto isSeenThrough = [](auto* row) { return row->look.color.a < 1; };
    // The returned value owns the mark, and resetting it takes the mark away. The optional lets
    // the test choose that moment.
    auto mark = std::make_optional(CircleIndicator::Lay({0, 0.6f}, 0.5f, 1));
    duel.Seconds(0.5f);
    EXPECT_TRUE(isSeenThrough(rows.front()));
    EXPECT_FALSE(isSeenThrough(rows.back())) << "the mark lies before it";
    mark.reset();
    duel.Seconds(0.5f);
    EXPECT_FALSE(isSeenThrough(rows.front()));
    // With radius 1 and its middle 1 from the left edge, the mark just touches the end of the row.
    mark = CircleIndicator::Lay({rows.front()->Bounds().min.x + 1, rows.front()->Object().Position().y}, 1, 1);
    duel.Seconds(0.5f);
    EXPECT_TRUE(isSeenThrough(rows.front())) << "also at its edge";
    mark.reset();
    duel.Seconds(0.5f);
    EXPECT_TRUE(std::ranges::none_of(rows, isSeenThrough));

    auto& mill = Templates::InstantiateText("use windmill at=(5, 0)");
    // The first place lies right behind the mill, the second one beside it, where the sails pass
    // but the building hides nothing.
    for (auto [place, isHidden] : {std::pair(Vec2{5, 1.2f}, true), {{7.4f, 0.6f}, false}})
    {
        mark = CircleIndicator::Lay(place, 0.5f, 1);
        duel.Seconds(0.5f);
        EXPECT_EQ(mill.Get<IColored>()->GetColor().a < 1, isHidden) << place.x;
    }
}

TEST(Fights, TheTeamIsSeenBehindGiants)
{
    Duel duel;
    auto& hero = duel.Hero("1001", {0, 0});
    auto& giant = duel.Enemy("3003", {0, 0}).Object();
    for (auto [y, isHidden] : {std::pair(1.5f, true), {-0.5f, false}, {6, false}})
    {
        hero.PlaceAt({0, y});
        duel.Seconds(0.5f);
        auto& shown = *giant.Find("graphics")->Get<TeamShowsThrough>();
        // Two pictures without a frame between them, one with the component and one without.
        // Nothing else can have changed, so a difference means that it draws something, which it
        // should do just when the giant hides the hero.
        auto with = duel.Picture();
        shown.SetEnabled(false);
        EXPECT_EQ(duel.Picture().rgba != with.rgba, isHidden) << y;
        shown.SetEnabled(true);
    }
}

TEST(Fights, NoMoreBurstsFollowTheDead)
{
    Duel duel;
    auto &near = duel.Hero("1001", {1.5f, 0}), &far = duel.Hero("1001", {6, 0});
    duel.attackType = AttackType::RangedSpawnImpactAttack;
    auto& puff = duel.Enemy("2004", {0, 0});
    duel.Begin(puff, near);
    duel.Until([&] { return duel.Lost(near) > 0; });
    // Five times the puff's health, so it is surely dead. A burst that was still to come would
    // raise the nearer hero's loss above 100 or reach the farther one.
    puff.Model().DebuffHp({.damage = 5000});
    duel.Seconds(1);
    EXPECT_EQ(std::pair(duel.Lost(near), duel.Lost(far)), std::pair(100, 0));
}

// The titan is tall, so arrows at him fly upwards. An enemy below their way is not hit.
TEST(Fights, ArrowsHitWhoStandsInTheirWay)
{
    // The slime stands at 1.6 on the way to the titan at 5. At height 0 it takes the arrow and the
    // titan gets nothing; at -0.9 the arrow passes above it. The two losses add up to one blow
    // either way.
    for (auto& [y, lost] : std::vector<std::pair<float, int>>{{0, 100}, {-0.9f, 0}})
    {
        Duel duel;
        auto &slime = duel.Enemy("2001", {1.6f, y}), &titan = duel.Enemy("3009", {5, 0});
        duel.attackType = AttackType::RangedAttack;
        auto& archer = duel.Hero("1005", {0, 0});
        // Brings the titan, 5 away, within the archer's range.
        archer.Model().BuffStat(StatType::AttackRange, 3, StatModifyType::BaseBonus);
        duel.Begin(archer, titan);
        duel.Until([&] { return duel.Lost(slime) + duel.Lost(titan) > 0; }, 2);
        EXPECT_EQ(std::pair(duel.Lost(slime), duel.Lost(titan)), std::pair(lost, 100 - lost));
    }
}

TEST(Fights, WhoIsSlowedOnHisWayGoesSlowerAtOnce)
{
    Duel duel;
    auto& hero = duel.Hero("1001", {0, 0});
    hero.Model().BuffStat(StatType::MoveSpeed, 4, StatModifyType::BaseBonus);
    hero.Model().currentTargetedTarget = duel.Enemy("2001", {20, 0});
    auto wayInASecond = [&]
    {
        float from = hero.Position().x;
        duel.Seconds(1);
        return hero.Position().x - from;
    };
    // The first second isn't counted, because the hero has yet to set out.
    wayInASecond();
    EXPECT_NEAR(wayInASecond(), 4, 0.1f);
    // Half of 4 is 2 for the next second. The slowing lasts 9, so it can't run out during the
    // measurement.
    hero.GetAffected(hero.Model(), {{StatusEffectType::Slow, 0.5f, 9}}, {});
    EXPECT_NEAR(wayInASecond(), 2, 0.2f);
}

// An enemy looks ahead, also on a way around a wall, and looks at its target, also between two blows.
TEST(Fights, TheyLookWhereTheyGoAndAtWhomTheyFight)
{
    Duel duel;
    // The three walls form a pocket around the slime: x up to 1.5 on the right, y from -1 to 5,
    // open to the left. The hero stands to the right, so the way to him begins in the wrong
    // direction.
    static_cast<Play&>(duel).Add("object wall layer=Walls at=(2, 2)\n    BoxCollider2D size=(1, 8)\n"
                                 "object ledge layer=Walls at=(0, -1.5)\n    BoxCollider2D size=(5, 1)\n"
                                 "object roof layer=Walls at=(0, 5.5)\n    BoxCollider2D size=(5, 1)\n");
    // The map is made from the walls that exist now, so it has to come after them.
    NavigationManager::Instance().GenerateNavigationMap();
    duel.attackType = AttackType::MeleeAttack;
    auto& slime = duel.Enemy("2001", {1, 1});
    slime.Model().BuffStat(StatType::MoveSpeed, 2, StatModifyType::BaseBonus);
    // Leaves 0.2 blows a second, one in five seconds, so there is a long pause in which the hero
    // can change sides.
    slime.Model().BuffStat(StatType::AttackSpeed, -0.8f, StatModifyType::BaseBonus);
    duel.attackType = AttackType::None;
    auto& hero = duel.Hero("1001", {5, 0});
    ASSERT_TRUE(duel.Until([&] { return slime.Position().x < -1; }));
    EXPECT_FALSE(slime.Model().faceRight);
    ASSERT_TRUE(duel.Until([&] { return duel.Lost(hero) > 0; }));
    EXPECT_TRUE(slime.Model().faceRight);
    duel.Seconds(1);
    // The hero moves to the slime's left during the pause. The slime turns within two frames, and
    // the loss of still 100 shows that it did so without a new blow.
    hero.PlaceAt(slime.Position() - Vec2{1, 0});
    duel.Frames(2);
    EXPECT_FALSE(slime.Model().faceRight);
    EXPECT_EQ(duel.Lost(hero), 100);
}

TEST(Fights, NobodyWalksBehindALongWallAtTheEndOfTheLand)
{
    Duel duel;
    static_cast<Play&>(duel).Add("object land at=(-10, -4)\n    Ground map=(.........., gggggggggg, gggggggggg)\n"
                                 "object wall layer=Walls\n    BoxCollider2D size=(24, 3.8)\n");
    NavigationManager::Instance().GenerateNavigationMap();
    // The wall fills y from -1.9 to 1.9 and x from -12 to 12. At -3 the ground before it is free,
    // and -1.6 lies just inside its front edge.
    for (float x : {-6, 0, 6})
    {
        EXPECT_TRUE(NavigationManager::IsWalkable({x, -3})) << x;
        EXPECT_FALSE(NavigationManager::IsWalkable({x, -1.6f})) << x;
    }
}

// Behind a closed gate he would keep the team from opening it.
TEST(Fights, WhoStrollsStaysOnHisSideOfAWall)
{
    Duel duel;
    static_cast<Play&>(duel).Add("object wall layer=Walls at=(0, 2)\n    BoxCollider2D size=(8, 1)\n");
    NavigationManager::Instance().GenerateNavigationMap();
    auto& slime = duel.Enemy("2001", {0, 1});
    slime.Model().BuffStat(StatType::MoveSpeed, 2, StatModifyType::BaseBonus);
    // Comes first, because the check below would prove nothing about a slime that stands still.
    // The wall fills y from 1.5 to 2.5, so a y above 2 would mean that he got past its middle.
    EXPECT_TRUE(duel.Until([&] { return Distance(slime.Position(), {0, 1}) > 1; }, 60)) << "he doesn't stroll at all";
    EXPECT_FALSE(duel.Until([&] { return slime.Position().y > 2; }, 60));
}

// A hero who is called away in the middle of an attack has recharged when he comes to the next fight.
TEST(Fights, ABlowEndsWhereverTheTeamIsCalled)
{
    Duel duel;
    duel.attackType = AttackType::MeleeAttack;
    auto& hero = duel.Hero("1001", {0, 0});
    hero.Model().DebuffStat(StatType::AttackSpeed, 0.6f, StatModifyType::BaseMultiply);  // one blow in 2.5 seconds
    auto& slime = duel.Enemy("2001", {1, 0});
    duel.Begin(hero, slime);
    duel.Until([&] { return duel.Lost(slime) > 0; });
    hero.Model().currentTargetedTarget = nullptr;
    hero.Hero().SetMovementStrategyType(MovementStrategyType::Spread);
    // Longer than the 2.5 seconds of the recharge, which has to go on although he has no target
    // and another way of moving.
    duel.Seconds(3);
    hero.Hero().SetMovementStrategyType(MovementStrategyType::GoToFormation);
    hero.Model().currentTargetedTarget = slime;
    // Too short for a recharge that began only now, so the second hit proves that it was already
    // over.
    duel.Seconds(0.7f);
    EXPECT_EQ(duel.Lost(slime), 200);
}

TEST(Fights, EffectsDoWhatTheyShouldForAsLongAsTheyLast)
{
    using enum StatusEffectType;
    using S = StatType;
    struct Case
    {
        StatusEffectModel effect;
        StatType stat;
        float during;  // the stat while the effect lasts
        float before = 1;
        int times = 1;
    };
    // One chill takes 0.2 from the attack speed and three take 0.6. The row with four expects the
    // same, so three is the most that add up. Slowing doesn't add up at all: twice 0.3 still
    // leaves 0.7.
    for (auto& [effect, stat, during, before, times] :
         std::vector<Case>{{{Haste, 0.5f, 1}, S::MoveSpeed, 1.5f},
                           {{Slow, 0.3f, 1}, S::MoveSpeed, 0.7f},
                           {{Quick, 0.5f, 1}, S::AttackSpeed, 1.5f},
                           {{Chill, 0.2f, 1}, S::AttackSpeed, 0.8f},
                           {{Chill, 0.2f, 1}, S::AttackSpeed, 0.4f, 1, 3},
                           {{Chill, 0.2f, 1}, S::AttackSpeed, 0.4f, 1, 4},
                           {{Slow, 0.3f, 1}, S::MoveSpeed, 0.7f, 1, 2},
                           {{AttackBuff, 50, 1}, S::AttackDamage, 150, 100},
                           {{EvasionBuff, 0.5f, 1}, S::Evasion, -0.5f, -1},
                           {{DamageReductionBuff, 0.5f, 1}, S::DamageReduction, 0.5f, 0}})
    {
        SCOPED_TRACE(fmt::format("{} times {}", times, ToText(effect.statusEffectType)));
        Duel duel;
        auto& hero = duel.Hero("1001", {0, 0});
        // The hero has no speed of his own here. This gives him 1, without which the effects on it
        // would have nothing to multiply.
        hero.Model().BuffStat(S::MoveSpeed, 1, StatModifyType::BaseBonus);
        for (int i = 0; i < times; i++)
            hero.GetAffected(hero.Model(), {effect}, {});
        // The effects last one second, so this look falls into that time and the next, at 1.1
        // seconds, after it.
        duel.Seconds(0.5f);
        EXPECT_FLOAT_EQ(hero.Model().GetTotalStatValue(stat), during);
        duel.Seconds(0.6f);
        EXPECT_FLOAT_EQ(hero.Model().GetTotalStatValue(stat), before);
    }
}

// Neither a full bar nor a healer's care must be left over from rounding.
TEST(Fights, WhoIsHealedCompletelyIsNotHurt)
{
    Duel duel;
    auto& model = duel.Hero("1001", {0, 0}).Model();
    for (int i = 0; i < 1000; i++)
    {
        // Random health gives values that floats can't hold exactly. Five blows of 30 percent each
        // then leave about 17 percent, and healing has to end at exactly the maximum.
        model.UpdateStats(CharacterStats({.hp = Random::Range(1000.0f, 9000.0f)}));
        for (int blow = 0; blow < 5; blow++)
            model.DebuffHp({.damage = 0.3f * model.CurrentHp()});
        model.RestoreHp();
        ASSERT_FALSE(model.IsHurt()) << model.MaxHp();
    }
}

TEST(Fights, EffectsStandInEachOthersWay)
{
    using enum StatusEffectType;
    Duel duel;
    auto& slime = duel.Enemy("2001", {0, 0});
    auto& effects = slime.Model().statusEffects;
    auto befall = [&](StatusEffectModel effect) { slime.GetAffected(slime.Model(), {effect}, {1, 0}); };

    befall({Chill, 0.2f, 5});
    befall({Freeze, 0, 5, 0});  // misses, but still ends the chill
    EXPECT_FALSE(effects.Has(Chill) || effects.Has(Freeze));
    befall({Freeze, 0, 5});
    befall({Chill, 0.2f, 5});
    EXPECT_TRUE(effects.Has(Freeze) && !effects.Has(Chill));

    befall({Stun, 0, 1});
    // The stun of one second is over by now and the freezing of 5 seconds isn't, so the end of one
    // must not release him from the other.
    duel.Seconds(1.5f);
    EXPECT_TRUE(slime.Model().IsInHardCCStatus()) << "the ice still holds him";
    befall({Haste, 0.5f, 5});
    // Takes away the harmful effects and leaves the helpful one, which is why Haste remains as the
    // single entry.
    befall({NegativeStatusEffectRemove});
    EXPECT_TRUE(effects.Types() == std::vector{Haste} && !slime.Model().IsInHardCCStatus());

    // The push of 2 goes along the direction (1, 0) that befall passes, so the slime lands at x =
    // 2.
    befall({.statusEffectType = KnockUp, .amount = 2, .knockUpVelocity = 4});
    duel.Seconds(1);
    EXPECT_NEAR(slime.Position().x, 2, 0.01f);

    befall({.statusEffectType = Regen, .amount = 10, .duration = 1.9f, .interval = 0.5f});
    slime.Model().DebuffHp({.damage = 500});
    duel.Seconds(2);
    // Regeneration at 0, 0.5, 1 and 1.5 seconds gives 4 * 10 = 40 back of the 500. The duration of
    // 1.9 ends before a fifth time would come.
    EXPECT_EQ(duel.Lost(slime), 460) << "at once and after each half second";
}

// In the towers both sides may have such a zone, and each keeps its own effect.
TEST(Fights, WhoLeavesTheOthersZoneKeepsHisOwn)
{
    using enum StatusEffectType;
    Duel duel;
    auto& foe = duel.Enemy("2001", {1, 0});
    duel.Cast(duel.Hero("1013", {0, 0}, SkillType::BattleEndure), foe, 1.2f);
    // The foe gets an effect of its own besides what the hero's zone does. Leaving the zone must
    // take back the zone's share and no more.
    foe.GetAffected(foe.Model(), {{DamageReductionNonDuration, 0.2f}}, {});
    foe.PlaceAt({-8, 0});
    duel.Frames(3);
    EXPECT_TRUE(foe.Model().statusEffects.Has(DamageReductionNonDuration));
}

// The team may come into a camp between the puff and its burst.
TEST(Fights, ABurstSparesWhoRests)
{
    for (bool isResting : {false, true})
    {
        Duel duel;
        auto& hero = duel.Hero("1001", {0, 0});
        auto& puff = duel.Enemy("2004", {2, 0});
        if (isResting)
            hero.Hero().SetMovementStrategyType(MovementStrategyType::Spread);
        // The burst is put on the hero's own place in both rounds, so resting is the sole
        // difference between them.
        SpriteAnimatorDamageBox::Spawn("2004_explode_impact", hero.Position(), {.by = puff.SharedModel()}, false);
        duel.Seconds(2);
        EXPECT_EQ(duel.Lost(hero) > 0, !isResting);
    }
}

TEST(Fights, ADamageBoxHurtsEachOnceWhileItsCreatorLives)
{
    Duel duel;
    auto& hero = duel.Hero("1001", {0, 0});
    auto& slime = duel.Enemy("2001", {5, 0});
    auto& box = static_cast<Play&>(duel).Add("object box at=(5, 0)\n    DamageBox targetDetector=reach\n"
                                             "    object reach off layer=Attacks\n        EntityTargetDetector\n"
                                             "        CircleCollider2D\n");
    box.Get<DamageBox>()->Init({.by = hero.SharedModel()}, true);
    // In, out and in again: the second entry must cost nothing, so the loss stays at one blow.
    for (float x : {5, 9, 5})
    {
        slime.PlaceAt({x, 0});
        duel.Frames(3);
    }
    EXPECT_EQ(duel.Lost(slime), 100);
    // The creator dies, and the box is switched off in the same moment, without a frame in
    // between.
    hero.Model().DeductHp(1);
    EXPECT_FALSE(box.IsActive());
}

// The sign of an effect plays its ending when the effect is over, and disappears at once when its owner dies.
TEST(Fights, TheSignOfAnEffectGoesWhenThatEnds)
{
    for (bool dies : {false, true})
    {
        Duel duel;
        auto& slime = duel.Enemy("2001", {0, 0});
        slime.GetAffected(slime.Model(), {{StatusEffectType::Freeze, 0, 0.5f}}, {});
        // Gives the sign a frame to appear before it is looked up.
        duel.Frames();
        auto& ice = duel.Find("freeze_status_vfx");
        auto isThere = [&] { return ice.IsActiveInHierarchy(); };
        // The freezing ended after 0.5 seconds, so what is still seen here is the ending of the
        // sign. It needs up to half a second more, unless the owner dies, which removes it without
        // another frame.
        duel.Seconds(0.7f);
        EXPECT_TRUE(isThere());
        if (dies)
            slime.Model().DeductHp(1);
        else
            duel.Seconds(0.5f);
        EXPECT_FALSE(isThere());
    }
}

// Numbers, sparks, shots and sounds reuse earlier objects.
TEST(Fights, AskForNoMemory)
{
    Duel duel;
    duel.attackType = AttackType::MeleeAttack;
    auto& hero = duel.Hero("1001", {0, 0});
    auto& slime = duel.Enemy("2001", {1, 0});
    duel.attackType = AttackType::RangedAttack;
    auto& archer = duel.Hero("1005", {-2, 0});
    auto fight = [&](float seconds)
    {
        // Counts whole seconds. Health is filled up and the target named again in every one of
        // them, so nobody dies and the fight never pauses for want of an enemy.
        for (; seconds > 0; seconds--)
        {
            for (CharacterEntity* each : std::initializer_list<CharacterEntity*>{&hero, &slime, &archer})
                each->Model().RestoreHp();
            hero.Model().currentTargetedTarget = archer.Model().currentTargetedTarget = slime;
            duel.Seconds(1);
        }
    };
    fight(60);  // until the rarest blow has been struck
    int64_t before = AllocationCount();
    fight(10);
    EXPECT_EQ(AllocationCount() - before, 0);
}
