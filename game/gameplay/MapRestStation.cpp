#include "game/gameplay/MapRestStation.h"

#include "engine/content/Templates.h"
#include "game/entities/BossEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/TeamMessages.h"
#include "game/player/MapData.h"

namespace
{
constexpr float EDGE_STEP = 1.1f;  // units between the things along the border, roughly
constexpr float LAST_STEP = 1.5f;  // units; a leader who stops this close to the camp still wants to come in
constexpr float FIRST_STEP = 1;    // units that a team is led into the camp before it rests
}

// The area lies on that side of every edge on which the corner after that edge lies.
bool NoTrespassPolygonArea::IsPositionInArea(Vec2 position, float depth) const
{
    size_t count = pathPoints.size();
    for (size_t i = 0; i < count; i++)
    {
        Vec2 from = pathPoints[i], edge = pathPoints[(i + 1) % count] - from;
        float side = Cross(edge, pathPoints[(i + 2) % count] - from);
        if (Cross(edge, position - from) * side < depth * edge.Length() * std::abs(side))
            return false;
    }
    return count > 0;
}

bool MapRestStation::IsOpen() const
{
    return Object().IsActive() && DataManager::Local<MapData>().HasUnlockedBaseMainBuilding();
}

bool MapRestStation::Holds(Vec2 place, float depth) const
{
    return IsOpen() &&
           NoTrespassPolygonArea{TransformUtility::ToWorld(Object(), _noTrespassArea)}.IsPositionInArea(place, depth);
}

bool MapRestStation::IsBesideHurtBoss() const
{
    return BossEntity::IsOneHurtNear(Object().Position());
}

void MapRestStation::OnStarted()
{
    _border = SceneObject::Create("border", &Object());
    size_t count = _noTrespassArea.size(), placed = 0;
    for (size_t i = 0; i < count && !_edge.empty(); i++)
    {
        Vec2 from = _noTrespassArea[i], way = _noTrespassArea[(i + 1) % count] - from;
        int steps = std::max(int(way.Length() / EDGE_STEP + 0.5f), 1);
        for (int step = 0; step < steps; step++)
            Templates::Instantiate(_edge[placed++ % _edge.size()], _border.Get())
                .SetLocalPosition(from + way * (float(step) / float(steps)));
    }
}

void MapRestStation::OnUpdate()
{
    for (auto& sign : {_fire, _border})
        if (sign)
            sign->SetActive(IsOpen());
    Look();
}

// Looks a last time: the camp's chunk may be switched off in the moment in which a portal takes the team away.
void MapRestStation::OnDisabled()
{
    if (_isHeroIn && !World::IsGoingDown())
        Look();
    _isHeroIn = false;
}

// A team that steps in here to dodge a boss's mark fights on. One that is led along the border, and jostles there,
// doesn't come and go with each push.
void MapRestStation::Look()
{
    auto& leader = EntitiesManager::Instance().MainHeroModel();
    if (!leader)
        return;
    auto isIn = [&](float depth) { return Holds(leader->position, depth); };
    bool isLed = leader->HasMoveInput() && leader->GetMovementStrategyType() == MovementStrategyType::Follow;
    bool isThere = isIn(isLed && !_isHeroIn ? FIRST_STEP : 0), isClose = isIn(-LAST_STEP);
    bool isExpected = !isThere && isClose && !_isLedAway && IsTeamIn(*leader);
    if (!_isHeroIn && (isThere || isExpected) && IsBesideHurtBoss())
        return Messenger::Publish(RestDelayedMessage{});
    if (isExpected)
    {
        leader->formationPosition = Object().Position();
        leader->hasCompletedFormation = false;
    }
    bool isNear = isIn(-2 * LAST_STEP);  // his friends may push him back by a step
    bool isLedBack = isLed && Holds(leader->Ahead());
    _isLedAway = isNear && !isThere && (_isHeroIn || isIn(0) || (_isLedAway && !isLedBack));
    if (isThere == _isHeroIn)
        return;
    _isHeroIn = isThere;
    HeroesControlManager::Instance().SetInRestStation(_isHeroIn, _isBaseRestStation, RestStationId(),
                                                      Object().Position());
}

// Whether the heroes can rest: the leader has stopped, and half of the team is in the camp. Nobody rests before the
// leader does.
bool MapRestStation::IsTeamIn(const HeroModel& leader) const
{
    auto& team = EntitiesManager::Instance().Heroes();
    auto inside = std::ranges::count_if(team, [this](auto* hero) { return Holds(hero->Position()); });
    return leader.GetMovementStrategyType() == MovementStrategyType::GoToFormation && size_t(inside) * 2 >= team.size();
}
