#include "game/entities/CustomNavigationAgent.h"

#include "engine/app/Time.h"
#include "game/entities/MarkedGround.h"
#include "game/entities/NavigationManager.h"

namespace
{
constexpr float NEW_SEARCH_DELAY = 0.4f;  // seconds until the next search after one that found no way
// How far a goal behind a corner may move before a new way is sought: so many units, or that share of its distance.
constexpr float NEW_WAY_DISTANCE = 0.75f, NEW_WAY_SHARE = 0.2f;

// Overlapping agents move apart: in a second, by so many times the distance that is missing.
constexpr float WALKING_ASIDE = 12, STEPPING_ASIDE = 4;

// Two agents can block each other at a wall for ever. One that is far from its goal and makes no progress walks through
// the others. So does a hero whose friends keep him just out of reach of his target. Enemies wait for their turn there:
// else a crowd of them would strike a fifth more often.
constexpr float FAR = 2.5f, OUT_OF_REACH = 1.6f, LEAST_WAY = 0.3f;  // units
constexpr double PATIENCE = 0.5, SQUEEZING_TIME = 1;                // seconds

constexpr float BESIDE = 0.9f;  // units from a fighter's middle: whoever stands farther aside hides nobody

constexpr float GOLDEN_ANGLE = 137.5f;
constexpr float FARTHEST_STEP = 0.5f;  // in a frame
constexpr int SHORTER_STEPS = 4;       // tried after a long step that ends in a wall

// Agents that are pushed about, or slower than this, show no steps.
constexpr float STEP = 0.05f, SLOWEST = 0.8f;  // units, and units a second
constexpr double LAST_STEP = 0.1;              // seconds that it takes to come to a stand
}

void CustomNavigationAgent::OnEnabled()
{
    s_allAgents.push_back(this);
    s_heroes.frame = s_enemies.frame = 0;
}

void CustomNavigationAgent::OnDisabled()
{
    std::erase(s_allAgents, this);
    s_heroes.frame = s_enemies.frame = 0;
}

void CustomNavigationAgent::SetOwner(CharacterModel& owner)
{
    _owner = &owner;
    Stop();
}

bool CustomNavigationAgent::IsInNavigationBound() const
{
    return NavigationManager::IsInNavigationBound(_owner->position);
}

bool CustomNavigationAgent::SetDestination(Vec2 goal, Vec2 otherwise)
{
    auto nearest = NavigationManager::GetCloserEdgePoint(goal);
    bool hasArrived = nearest && Distance(*nearest, _owner->position) < stoppingDistance;
    if (!nearest || hasArrived)
        Stop();
    else if (FindWay(*nearest))
        return true;
    if (!hasArrived && otherwise != Vec2{})
        Walk(otherwise);
    return false;
}

bool CustomNavigationAgent::FindWay(Vec2 goal)
{
    if (NavigationManager::CheckLOS(_owner->position, goal))
    {
        _path.assign(1, goal);
        _soughtGoal = goal;
        return true;
    }
    // While an agent follows a moving target around corners, it seeks a new way only now and then.
    bool isSettled =
        Distance(_soughtGoal, goal) <= std::max(NEW_WAY_DISTANCE, NEW_WAY_SHARE * Distance(_owner->position, goal));
    if (isSettled && (HasPath() || Time::ScaledNow() < _nextSearch))
        return HasPath();
    _soughtGoal = goal;
    _path = NavigationManager::FindPath(_owner->position, goal);
    if (!HasPath())
        _nextSearch = Time::ScaledNow() + NEW_SEARCH_DELAY;
    return HasPath();
}

void CustomNavigationAgent::Stop()
{
    _path.clear();
    _speed = {};
    _avoidingElapsedTime = 0;
    _nextLook = 0;
}

float CustomNavigationAgent::RemainingDistance() const
{
    float way = 0;
    Vec2 from = _owner->position;
    for (Vec2 point : _path)
    {
        way += Distance(from, point);
        from = point;
    }
    return way;
}

bool CustomNavigationAgent::UpdateAgent()
{
    float seconds = Time::Delta();
    if (_path.empty() || seconds <= 0)
        return true;
    if (maxSpeed <= 0)
        return false;
    if (_path.size() > 1 && NavigationManager::CheckLOS(_owner->position, _path[1]))
        _path.erase(_path.begin());
    if (RemainingDistance() <= stoppingDistance)
    {
        Stop();
        return true;
    }
    WatchProgress();
    Steer(seconds);
    Vec2 from = _owner->position;
    Walk(_speed * seconds);
    _speed = (_owner->position - from) / seconds;  // walls slow the agent down
    if (_avoidingElapsedTime >= avoidanceConsiderStuckTime)
        Stop();
    return IsInNavigationBound();
}

// Others may hold the agent up, or push it off its way: then something may stand between it and the next point.
void CustomNavigationAgent::WatchProgress()
{
    double now = Time::ScaledNow();
    if (now < _nextLook)
        return;
    float far = _owner->IsHero() && _owner->currentTargetedTarget ? OUT_OF_REACH : FAR;
    if (_nextLook > 0 && RemainingDistance() > far && Distance(_owner->position, _lookedFrom) < LEAST_WAY)
        _squeezesUntil = now + SQUEEZING_TIME;
    if (!NavigationManager::CheckLOS(_owner->position, _path.front()))
        if (auto way = NavigationManager::FindPath(_owner->position, _path.back()); !way.empty())
            _path = std::move(way);
    _lookedFrom = _owner->position;
    _nextLook = now + PATIENCE;
}

void CustomNavigationAgent::Steer(float seconds)
{
    Vec2 way = (_path.front() - _owner->position).Normalized();
    Vec2 steering = way * (maxSpeed * std::min(RemainingDistance() / slowingDistance, 1.0f)) - _speed;
    float force = maxForce * seconds;
    _speed += steering.Length() > force ? steering.Normalized() * force : steering;
    if (_speed.Length() > maxSpeed)
        _speed = _speed.Normalized() * maxSpeed;
    KeepDistance();
}

// Goes as far as the ground is free, then along the wall, but never back: agents would tremble in corners. An agent
// inside a wall leaves it by the shortest way.
void CustomNavigationAgent::Walk(Vec2 step)
{
    Vec2 from = _owner->position;
    for (int i = 0; i < SHORTER_STEPS; i++, step *= 0.5f)
        if (auto to = NavigationManager::GetCloserEdgePoint(from + step);
            to && !Avoids(*to) &&
            ((Dot(*to - from, step) > 0 && NavigationManager::CheckLOS(from, *to)) ||
             !NavigationManager::IsWalkable(from)))
        {
            _owner->position = *to;
            return;
        }
}

// Slows down behind other agents and turns aside for them.
void CustomNavigationAgent::KeepDistance()
{
    float share = Clamp01(_speed.Length() / maxSpeed);
    Vec2 push = PushFrom(_owner->position + _speed.Normalized() * (lookAheadDistance * share));
    _avoidingElapsedTime = push == Vec2{} ? 0 : _avoidingElapsedTime + Time::Delta();
    _speed += push * _speed.Length();
}

void CustomNavigationAgent::MakeRoom()
{
    Vec2 push = PushFrom(_owner->position);
    if (_owner->GetEntityType() == EntityType::Enemy && !HasPath())
        push += PushBesideHeroes();
    if (push != Vec2{})
        Walk(push * std::min((HasPath() ? WALKING_ASIDE : STEPPING_ASIDE) * Time::Delta(), 0.5f));
    WatchSteps();
}

void CustomNavigationAgent::WatchSteps()
{
    float way = Distance(_owner->position, _stepFrom), seconds = float(Time::ScaledNow() - _stepBegan);
    if (way < STEP)
        return;
    if (way > SLOWEST * seconds)
        _lastStep = Time::ScaledNow();
    _stepFrom = _owner->position;
    _stepBegan = Time::ScaledNow();
}

bool CustomNavigationAgent::IsMoving() const
{
    return Time::ScaledNow() - _lastStep < LAST_STEP;
}

const CustomNavigationAgent::Neighbours& CustomNavigationAgent::FindNeighbours(bool areHeroes)
{
    auto& found = areHeroes ? s_heroes : s_enemies;
    if (std::exchange(found.frame, Time::Frame()) == Time::Frame())
        return found;
    found.all.clear();
    found.largestRadius = 0;
    for (auto* other : s_allAgents)
        if (other->_owner && other->_owner->IsHero() == areHeroes)
        {
            found.all.push_back({other->_owner->position.x, other});
            found.largestRadius = std::max(found.largestRadius, other->avoidRadius);
        }
    std::ranges::sort(found.all, {}, &Neighbour::x);
    return found;
}

// Enemies in front of a hero step aside, so that both are seen.
Vec2 CustomNavigationAgent::PushBesideHeroes() const
{
    Vec2 push;
    for (auto& [x, hero] : FindNeighbours(true).all)
        if (Vec2 way = _owner->position - hero->_owner->position;
            std::abs(way.x) < BESIDE && way.y < 0 && way.y > -BESIDE)
            push.x += std::copysign(BESIDE - std::abs(way.x), way.x);
    return push;
}

// While the team rests, the leader stands where the player wants him, and the others make way.
bool CustomNavigationAgent::HasRightOfWay() const
{
    if (!_owner->IsHero())
        return false;
    auto& hero = static_cast<const HeroModel&>(*_owner);
    return hero.IsResting() && !hero.followingModel;
}

// Heroes who walk on their own wait at a mark's edge until the blow has fallen. The player may lead them anywhere.
bool CustomNavigationAgent::Avoids(Vec2 place) const
{
    if (!_owner->IsHero())
        return false;
    auto strategy = static_cast<const HeroModel&>(*_owner).GetMovementStrategyType();
    return (strategy == MovementStrategyType::GoToFormation || strategy == MovementStrategyType::GoToAttackTarget) &&
           MarkedGround::IsApproached(_owner->position, place);
}

// How far others of its kind push the agent away from `point`.
Vec2 CustomNavigationAgent::PushFrom(Vec2 point) const
{
    Vec2 push;
    if (Time::ScaledNow() < _squeezesUntil || HasRightOfWay())
        return push;
    auto& others = FindNeighbours(_owner->IsHero());
    float reach = avoidRadius + others.largestRadius + FARTHEST_STEP;
    auto first = std::ranges::lower_bound(others.all, point.x - reach, {}, &Neighbour::x);
    for (auto next = first; next != others.all.end() && next->x <= point.x + reach; ++next)
    {
        auto* other = next->agent;
        if (other == this)
            continue;
        Vec2 away = point - other->_owner->position;
        float room = avoidRadius + other->avoidRadius;
        if (away.SquaredLength() >= room * room)
            continue;
        // Agents on one spot go to different sides.
        Vec2 way = away != Vec2{} ? away.Normalized() : Rotate({1, 0}, GOLDEN_ANGLE * float(_owner->entityUId));
        push += way * (room - away.Length());
    }
    return push;
}
