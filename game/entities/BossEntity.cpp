#include "game/entities/BossEntity.h"

#include "engine/app/Time.h"
#include "game/core/ScreenUtility.h"
#include "game/entities/CharacterAnimator.h"
#include "game/entities/CustomNavigationAgent.h"
#include "game/entities/Effects.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/EntityMessages.h"
#include "game/entities/HeroEntity.h"

namespace
{
constexpr float UNTIL_RECOVERED = 6;  // seconds alone after which he is healed; dodging one of his marks takes less
constexpr float BESIDE = 16;       // units from his home; closer than that the team may still step back into the fight
constexpr float ARMS_LENGTH = 1;   // units between a hero and the hero's target
constexpr float FACE_TO_FACE = 3;  // units between a boss and a hero who stands before him

// A boss hides heroes who stand behind him: within so many units to each side, and within this share of his height.
constexpr float HALF_WIDTH = 2, SHARE_OF_HEIGHT = 0.8f;
constexpr float ROOM = 0.4f;   // units between the boss and the heroes when he has passed them
constexpr float PATIENCE = 1;  // seconds that he tries to pass the heroes
}

void BossEntity::OnBuilt()
{
    EnemyEntity::OnBuilt();
    _hasMetTeam = _isInFight = false;
    _leftAloneFor = 0;
    _lastUpdate = Time::ScaledNow();
}

// His court

bool BossEntity::FightsAt(Vec2 place) const
{
    return !Enemy().KeepsCourt() || Distance(place, Enemy().originalPosition) <= Enemy().spawn.court;
}

bool BossEntity::IsNearHome(Vec2 place, float more) const
{
    return Distance(place, Enemy().originalPosition) <= std::sqrt(Enemy().spawn.detectedSqrRange) + more;
}

// The fight begins when the leader comes near the boss's home, or when a hero who has nothing else to do stands face to
// face with the boss: companions may stand before their leader, and the boss strolls about. Who walks past, works or
// fights others is left in peace. The fight goes on while any hero is in the court, and while the boss himself is
// outside of it: a chase or a rush may carry him over the border.
bool BossEntity::IsFought() const
{
    auto& roster = EntitiesManager::Instance();
    auto isInCourt = [this](auto* hero) { return FightsAt(hero->Position()); };
    auto isWaiting = [this](auto* entity)
    {
        auto& hero = entity->Hero();  // idle also after each blow, before he goes on or back to the others
        return hero.State() == CharacterState::Idle && hero.hasCompletedFormation &&
               Distance(hero.position, Enemy().position) < FACE_TO_FACE;
    };
    bool isChallenged = (roster.MainHeroModel() && IsNearHome(roster.MainHeroModel()->position)) ||
                        std::ranges::any_of(roster.Heroes(), isWaiting);
    if (_isInFight || Enemy().IsHurt())
        isChallenged = !FightsAt(Enemy().position) || std::ranges::any_of(roster.Heroes(), isInCourt);
    return isChallenged && !IsInFog();
}

// A boss is calm until he is fought. Everything else is calm while a boss is fought or still hurt, because a team that
// steps out of his court for a moment should meet nobody else there. It is also calm near a boss's home, where heroes
// who work or fight on their own would come too close to him. Whoever is hurt is not calm.
bool BossEntity::IsCalm(const EntityModel& being)
{
    bool isCalm = false;
    for (auto* boss : CourtKeepers())
    {
        if (&boss->Model() == &being)
            return !boss->_isInFight;
        isCalm |= boss->_isInFight || boss->Enemy().IsHurt() || boss->IsNearHome(being.position, ARMS_LENGTH);
    }
    return isCalm && !(being.IsCharacter() && static_cast<const CharacterModel&>(being).IsHurt());
}

bool BossEntity::IsOneFought()
{
    return std::ranges::any_of(CourtKeepers(), &BossEntity::_isInFight);
}

bool BossEntity::IsOneHurtNear(Vec2 place)
{
    return std::ranges::any_of(
        CourtKeepers(), [place](auto* boss)
        { return boss->Enemy().IsHurt() && Distance(place, boss->Enemy().originalPosition) < BESIDE; });
}

// A boss has to be beaten in one fight. If the heroes leave him alone, or rest, he is as strong as before. It doesn't
// help to look in now and then, or to go so far away that he falls asleep.
void BossEntity::OnUpdate()
{
    if (KeepsCourt())
    {
        auto passed = float(Time::ScaledNow() - std::exchange(_lastUpdate, Time::ScaledNow()));
        _leftAloneFor = Enemy().IsHurt() ? std::max(_leftAloneFor + (_isInFight ? -passed : passed), 0.0f) : 0;
        _isInFight = IsFought();
        if (_leftAloneFor > UNTIL_RECOVERED)
            Enemy().RestoreHp();
        RecoverInLaterBattle();
    }
    if (IsBuilt())
        MeetTeam();
    EnemyEntity::OnUpdate();
}

// Meeting the team

void BossEntity::SetActive(bool isActive)
{
    EnemyEntity::SetActive(isActive);
    _hasMetTeam &= isActive;
    _isInFight &= isActive;
}

// He may be striking before the player sees him.
void BossEntity::MeetTeam()
{
    bool isSeen = !ScreenUtility::IsPositionOffScreen(Enemy().CenterPosition());
    if (Enemy().currentTargetedTarget && isSeen && !std::exchange(_hasMetTeam, true) && !Enemy().IsHeroBoss())
        Effects::ShowAndPlay("boss_entrance", Position());
}

// A giant hides heroes who fight behind him, so he first goes up past them. He gives up after a moment, so that nobody
// can keep him from striking for long.
bool BossEntity::GoBehindTeam()
{
    Vec2 goal = Enemy().position;
    float least = _goingBehind > 0 ? -ROOM : 0;
    for (auto* hero : EntitiesManager::Instance().Heroes())
        if (Vec2 way = hero->Position() - Enemy().position;
            way.y > least && way.y < SHARE_OF_HEIGHT * Enemy().height && std::abs(way.x) < HALF_WIDTH)
            goal.y = std::max(goal.y, hero->Position().y + ROOM);
    if (goal != Enemy().position && _goingBehind < PATIENCE && !Enemy().IsHeroBoss() && _agent->SetDestination(goal))
    {
        _goingBehind += Time::Delta();
        return true;
    }
    _goingBehind = 0;
    return false;
}

bool BossEntity::CanReceive(StatusEffectType type) const
{
    return Constant::CanBossReceiveStatusEffect(type);
}

void GoldenMimicBossEntity::OnBuilt()
{
    BossEntity::OnBuilt();
    _listenings.push_back(Enemy().HealthChangedEvent.Add(
        [this](float, DamageSource)
        {
            Messenger::Publish(ResourceDropHoldMessage{
                {ResourceType::Gold, 0, Constant::VALUE_GOLD_DROP_ON_GOLDEN_GET_HIT}, Enemy().position});
        }));
}

bool GoldenMimicBossEntity::CanReceive(StatusEffectType type) const
{
    return Constant::CanBossGoldenReceiveStatusEffect(type);
}

void HeroBossEntity::OnBuilt()
{
    BossEntity::OnBuilt();
    Animator().SetOutlined(true);
}

Vec2 HeroBossEntity::Size() const
{
    return Constant::HERO_BOSS_SCALE;
}
