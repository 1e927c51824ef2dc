#include "game/screens/map/NavigationImage.h"

#include "engine/app/Time.h"
#include "game/core/InputUtility.h"
#include "game/core/Listen.h"
#include "game/core/ScreenUtility.h"
#include "game/entities/BossEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityModel.h"
#include "game/entities/WarningMessages.h"
#include "game/gameplay/MapManager.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/quests/QuestMessages.h"
#include "game/ui/ScreenInteractionBlocker.h"

#include <numbers>

namespace
{
constexpr float REACH = 60;         // canvas units around the arrow's centre that must be free
constexpr float FROM_LEADER = 150;  // canvas units between the centres of arrow and leader, who may wear the crown
constexpr float STEP = 0.02f, CLEARLY = 0.4f, MOST_TURNED = 1;  // radians
constexpr float GLIDE = 3;                                      // radians a second
constexpr float STRIDE = 1, AHEAD = 40;                         // units
constexpr double PATIENCE = 1;                                  // seconds

// In a fight nobody needs an arrow, and it would cover the fighters. When the team walks on, the arrow returns. Who
// steers in front of a boss only steps out of a mark.
bool IsTeamBusy()
{
    if (BossEntity::IsOneFought())
        return true;
    auto* entities = EntitiesManager::Existing();
    auto leader = entities ? entities->MainHeroModel() : nullptr;
    return leader && leader->GetMovementStrategyType() != MovementStrategyType::Follow && WorldMapTeam::IsFighting();
}

// While the view shows another place, nobody walks, and an arrow would cover what there is to see.
bool IsViewAway()
{
    auto* blocker = ScreenInteractionBlocker::Existing();
    return blocker && blocker->IsBlocking();
}

// What lies behind the stick or a button isn't seen either.
bool IsOutOfSight(Vec2 target)
{
    return ScreenUtility::IsPositionOffScreen(target) ||
           InputUtility::IsUIObjectAt(Camera::Main()->WorldToCanvas(target));
}

bool IsLeaderAt(Vec2 place)
{
    auto* entities = EntitiesManager::Existing();
    auto leader = entities ? entities->MainHeroModel() : nullptr;
    return leader && Distance(Camera::Main()->WorldToCanvas(leader->CenterPosition()), place) < FROM_LEADER;
}
}

// The arrow comes when it has been needed for a while. Else it would flash up whenever somebody steps aside in a fight,
// and flicker while its target passes behind the menu's buttons or along the edge of the picture.
void NavigationImage::OnLateUpdate()
{
    auto target = Target();
    if (_rival && _rival->Target() == target)
        target.reset();
    auto* camera = Camera::Main();
    bool isNeeded = target && camera && IsOutOfSight(*target);
    if (!isNeeded && Time::Delta() > 0)  // windows cover everything, and pause the game
        _comesAt = Time::ScaledNow() + PATIENCE;
    bool isVisible = isNeeded && Time::ScaledNow() >= _comesAt && !IsViewAway();
    bool wasVisible = _holder->Object().IsActive();
    _holder->Object().SetActive(isVisible);
    if (!isVisible)
        return;
    Vec2 way = camera->WorldToCanvas(WayTo(*target)) - Middle();
    float angle = std::atan2(way.y, way.x);
    float most = wasVisible ? GLIDE * Time::UnscaledDelta() : INFINITY;
    _turn += std::clamp(WayRoundSigns(angle) - _turn, -most, most);
    _holder->SetPlace(OnEllipse(angle + _turn));
    _arrow->SetLocalRotation(angle * 180 / std::numbers::pi_v<float>);
}

// Straight on there may be a wood. So the arrow leads to the next pass, if the way leaves the region. The way is looked
// up anew when the team has gone on a little: a fight on a border doesn't turn the arrow to and fro.
Vec2 NavigationImage::WayTo(Vec2 target)
{
    auto* map = MapManager::Existing();
    auto* entities = EntitiesManager::Existing();
    auto leader = entities ? entities->MainHeroModel() : nullptr;
    if (!map || !leader || !ScreenUtility::IsPositionOffScreen(target))
        return target;
    if (Distance(leader->position, _from) > STRIDE)
        _from = leader->position;
    Vec2 next = map->NextOnTheWay(_from, target);
    return next == target ? target : leader->position + (next - leader->position).Normalized() * AHEAD;
}

Vec2 NavigationImage::Middle() const
{
    return Object().Get<RectTransform>()->WorldBox().Centre();
}

Vec2 NavigationImage::OnEllipse(float angle) const
{
    Vec2 axes = Object().Get<RectTransform>()->Size() * 0.5f;
    float x = std::cos(angle), y = std::sin(angle);
    float distance = axes.x * axes.y / std::hypot(axes.y * x, axes.x * y);
    return {distance * x, distance * y};
}

bool NavigationImage::Covers(Vec2 place) const
{
    return _holder->Object().IsActive() && Distance(_holder->WorldBox().Centre(), place) < 2 * REACH;
}

// The arrow moves aside if it would cover a sign, the leader or its rival, and still points at its target. It changes
// sides only when the other side is clearly nearer.
float NavigationImage::WayRoundSigns(float angle) const
{
    auto isFree = [&, middle = Middle()](float turn)
    {
        Vec2 place = middle + OnEllipse(angle + turn);
        return !InputUtility::IsSignAt(place, REACH) && !IsLeaderAt(place) && !(_rival && _rival->Covers(place));
    };
    float side = _turn < 0 ? -1 : 1;
    for (float turn = 0; turn < MOST_TURNED + CLEARLY; turn += STEP)
        for (float way : {turn * side, std::max(turn - CLEARLY, 0.0f) * -side})
            if (std::abs(way) < MOST_TURNED && isFree(way))
                return way;
    return 0;
}

void ChestNavigationImage::OnCreated()
{
    Listen<ObjectWarningUpdatedMessage>(*this,
                                        [this](auto& message)
                                        {
                                            if (message.ObjectWarningType == ObjectWarningType::Chest)
                                                _target = message.IsShown ? message.ObjectTransform : nullptr;
                                        });
}

std::optional<Vec2> ChestNavigationImage::Target() const
{
    return _target && !IsTeamBusy() ? std::optional(_target->Position()) : std::nullopt;
}

void StoryQuestNavigation::OnCreated()
{
    Listen<StoryQuestUpdateMessage>(*this,
                                    [this](auto& message)
                                    {
                                        if (message.IsComplete || message.Position == Vec2{})
                                            Hide();
                                        else
                                            Show(message.Position);
                                    });
}

std::optional<Vec2> StoryQuestNavigation::Target() const
{
    return IsTeamBusy() ? std::nullopt : _questPosition;
}

// The arrow stays with one enemy until he has fallen.
void EnemyWarningNavigationImage::OnCreated()
{
    Listen<ObjectWarningUpdatedMessage>(*this,
                                        [this](auto& message)
                                        {
                                            if (message.ObjectWarningType == ObjectWarningType::EnemyTarget &&
                                                (!message.IsShown || !_enemy || _enemy->IsDead()))
                                                _enemy = message.IsShown ? message.ObjectEntityModel : nullptr;
                                        });
}

std::optional<Vec2> EnemyWarningNavigationImage::Target() const
{
    return _enemy && !_enemy->IsDead() ? std::optional(_enemy->position) : std::nullopt;
}
