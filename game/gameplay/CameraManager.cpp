#include "game/gameplay/CameraManager.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "engine/drawing/Graphics.h"
#include "game/core/Easing.h"
#include "game/core/ScreenUtility.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/TeamMessages.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/gameplay/gates/MapFog.h"

namespace
{
// What counters, cards, buttons and speech cover at the picture's edges, in canvas units. Near a boss most of them take
// less room.
struct Edges
{
    Vec2 lowerLeft, upperRight;
};
constexpr Edges COUNTERS{{}, {0, 70}}, COVERED{{430, 195}, {430, 120}}, COVERED_AT_BOSS{{290, 60}, {175, 120}};

// Units to keep free around a figure: beside it, and above its head for the health bar
constexpr Vec2 ROOM{0.8f, 0.8f}, BOSS_ROOM{1.5f, 0.9f};

constexpr float NEAR = 1.25f;                   // distance from the team's middle, where 1 is half the picture
constexpr float WIDE = 1.15f, WIDENING = 0.6f;  // times its usual size, while a boss is near; units a second

// How the view moves
constexpr float PACE = 2.5f, PACE_ON_THE_WAY = 0.8f;  // how fast the way that is left shrinks, per second
constexpr float FASTEST = 3;                          // units a second: slower than heroes walk
constexpr float CLOSE = 0.4f;                         // units from its goal at which the view comes to rest
constexpr float JUMP = 15;                            // units a second; the team never runs so fast

bool IsNear(const EntityModel& who, Vec2 place)
{
    auto* camera = Camera::Main();
    if (!camera)
        return false;
    Vec2 way = who.position - place, half = camera->VisibleArea().size * 0.5f;
    return Vec2{way.x / half.x, way.y / half.y}.Length() < NEAR;
}

// The view only minds characters that are near the team's middle.
bool IsNear(const EntityModel& who)
{
    auto middle = WorldMapTeam::Middle();
    return middle && IsNear(who, *middle);
}

// The leader meets a boss before the others have come up.
bool IsNearLeader(const EntityModel& boss)
{
    auto& leader = EntitiesManager::Instance().MainHeroModel();
    return leader && IsNear(boss, leader->position);
}

void Add(std::optional<Box>& shown, const EntityModel& who, Vec2 room)
{
    Vec2 from = who.position - Vec2{room.x, 0}, to = who.TopPosition() + room;
    shown = shown.value_or(Box{from, {}}).With(from).With(to);
}

// The part of the world that a view shows between the edges.
Box Between(const Edges& edges, Vec2 view)
{
    Vec2 size = Camera::Main()->VisibleArea().size;
    float unit = size.y / Graphics::CANVAS_HEIGHT;
    return {view - size * 0.5f + edges.lowerLeft * unit, size - (edges.lowerLeft + edges.upperRight) * unit};
}

// The shortest way for a view to show the whole box between the edges. A box that is too large is centred there.
Vec2 WayTo(const std::optional<Box>& shown, Vec2 view, const Edges& edges)
{
    if (!shown)
        return {};
    auto along = [](float from, float to, float low, float high)
    {
        return to - from > high - low ? (from + to - low - high) / 2
                                      : std::max(to - high, 0.0f) + std::min(from - low, 0.0f);
    };
    Box free = Between(edges, view);
    Vec2 to = shown->Max(), high = free.Max();
    return {along(shown->min.x, to.x, free.min.x, high.x), along(shown->min.y, to.y, free.min.y, high.y)};
}
}

// Boxes around the characters near the team that have to be seen.
struct CameraManager::Cast
{
    std::optional<Box> team, fight, boss;
    bool isBossFighting = false;

    Cast()
    {
        for (auto* hero : EntitiesManager::Instance().Heroes())
            if (!hero->Hero().IsResting() && IsNear(hero->Model()))
            {
                Add(team, hero->Model(), ROOM);
                if (hero->Hero().currentTargetedTarget)
                    Add(fight, hero->Model(), ROOM);
            }
        for (auto& enemy : EntitiesManager::Instance().EnemyModels())
        {
            bool isBoss = enemy->GetEntityType() == EntityType::Boss;
            if (enemy->isActive && (IsNear(*enemy) || (isBoss && IsNearLeader(*enemy))) &&
                !MapFog::IsHidden(enemy->position))
            {
                bool isFighting = EnemyEntity::IsFighting(*enemy);
                if (isBoss)
                    Add(boss, *enemy, BOSS_ROOM);
                else if (isFighting)
                    Add(fight, *enemy, ROOM);
                isBossFighting |= isBoss && isFighting;
            }
        }
    }
};

CameraRig& CameraManager::Rig()
{
    if (!_rig)
        _rig = World::Find<CameraRig>();
    return *_rig;
}

void CameraManager::HandleDataLoaded(Transform& target)
{
    _cameraFollowedTargetTransform = target;
    TriggerFollowTarget();
}

void CameraManager::TriggerFollowTarget()
{
    if (!_cameraFollowedTargetTransform)
        return;
    _view = _cameraFollowedTargetTransform->Position();
    GoBackToTeam();
}

void CameraManager::GoBackToTeam()
{
    LookAtTeam();
    Rig().PlaceAt(Rig().WithinLand(_view));
}

// Moves the view back to where it was before a sequence, if the team is still in the picture there.
void CameraManager::LookAtTeam()
{
    if (!_cameraFollowedTargetTransform)
        return;
    Vec2 team = _cameraFollowedTargetTransform->Position(), way = team - _view;
    Vec2 half = Camera::Main()->VisibleArea().size * 0.5f;
    bool isThere = std::abs(way.x) < half.x && std::abs(way.y) < half.y;
    _view = WhereToLook(isThere ? _view : team, team, Cast());
}

// Goes to a new leader, but the picture does not jump when a fallen one comes back to heroes who are in the picture.
void CameraManager::HandleHeroesSpawned()
{
    auto& heroes = EntitiesManager::Instance().Heroes();
    auto& newcomer = *heroes.back();
    if (newcomer.IsMainHero() && (heroes.size() == 1 || ScreenUtility::IsPositionOffScreen(newcomer.Position())))
        TriggerFollowTarget();
}

void CameraManager::HandleHeroesControllingStatusUpdated(HeroesControllingType type)
{
    _isSteered = type == HeroesControllingType::MoveInGroup;
}

void CameraManager::OnUpdate()
{
    if (!_cameraFollowedTargetTransform || _isLocked || Time::Delta() == 0)
        return;
    Vec2 view = _view, team = _cameraFollowedTargetTransform->Position();
    Vec2 step = team - std::exchange(_team, team);
    Cast cast;
    Vec2 goal = WhereToLook(view, team, cast);
    if (_isSteered && ScreenUtility::IsPositionOffScreen(team))
        view = team;
    else if (_isSteered && step.Length() < JUMP * Time::Delta())  // the team's middle jumps when a hero joins
        view += step;
    Vec2 way = goal - view;
    float share = 1 - std::exp(-(_isSteered ? PACE_ON_THE_WAY : PACE) * Time::Delta());
    float most = FASTEST * Time::Delta() / std::max(way.Length(), 0.01f);
    _view = view + way * std::min(share, most);
    if (EntitiesManager::Instance().MainHeroModel())  // when the last hero has fallen, the picture rests
        Rig().GoTo(_view);
    Widen(cast.boss ? WIDE : 1);
}

// A boss fight is shown in the middle of the picture. When the view is there, it rests until a fighter is covered or
// the player steers the team.
Vec2 CameraManager::WhereToLook(Vec2 view, Vec2 team, const Cast& cast)
{
    if (cast.isBossFighting && cast.team && !_isSteered)
    {
        Box all = cast.boss->With(cast.team->min).With(cast.team->Max());
        Vec2 goal = view + all.Centre() - Between(COVERED_AT_BOSS, view).Centre();
        goal += WayTo(cast.boss, goal, COVERED_AT_BOSS);  // he comes first if there is no room for all
        bool isCovered = WayTo(all, view, COVERED_AT_BOSS) != Vec2{};
        _isAtRest = !isCovered && (_isAtRest || Distance(goal, view) < CLOSE);
        return _isAtRest ? view : goal;
    }
    _isAtRest = false;
    Vec2 goal = _isSteered ? team : view;
    if (!cast.team)
        return goal;  // all heroes rest
    goal += WayTo(cast.boss, goal, COVERED_AT_BOSS);
    if (!_isSteered)
        goal += WayTo(cast.fight.value_or(Box{team, {}}), goal, COVERED);
    return goal + WayTo(cast.team, goal, _isSteered ? COVERED : COUNTERS);
}

// Brings the picture slowly to `factor` times its original size, also after a sequence that was cut short.
void CameraManager::Widen(float factor)
{
    float left = OriginalSize() * factor - Rig().Size(), step = WIDENING * Time::Delta();
    if (left != 0)
        Rig().SetSize(Rig().Size() + std::clamp(left, -step, step));
}

// Sequences

void CameraManager::UnlockCameraView(bool resetAfterCinema)
{
    _isLocked = false;
    if (resetAfterCinema)
        GoBackToTeam();
}

float CameraManager::OriginalSize()
{
    if (_originalOrthographicSize == 0)
        _originalOrthographicSize = Rig().Size();
    return _originalOrthographicSize;
}

Task<> CameraManager::MoveToAsync(Vec2 to, CancelToken token)
{
    token = CancelToken::Either(token, Life());
    to = Rig().WithinLand(to);
    Vec2 from = Rig().Object().Position();
    for (float elapsed = 0; elapsed <= _cameraVisualTranslateDuration;)
    {
        elapsed += Time::UnscaledDelta();
        float share = _cameraVisualTranslateDuration > 0 ? Clamp01(elapsed / _cameraVisualTranslateDuration) : 1;
        Rig().PlaceAt(Lerp(from, to, Clamp01(Easing::EaseInOutExpo(0, 1, share))));
        co_await NextFrame(token);
    }
    Rig().PlaceAt(to);
}

Task<> CameraManager::MoveBackToHeroesGroupAsync(CancelToken token)
{
    LookAtTeam();
    return MoveToAsync(_view, std::move(token));
}

Task<> CameraManager::ZoomToAsync(OrthographicType type, CancelToken token)
{
    token = CancelToken::Either(token, Life());
    float target = OriginalSize() * float(type) / 100;
    while (Rig().Size() != target)
    {
        float step = Time::UnscaledDelta() * _cameraVisualZoomSpeed, left = target - Rig().Size();
        Rig().SetSize(std::abs(left) <= step ? target : Rig().Size() + std::copysign(step, left));
        Rig().PlaceAt(Rig().WithinLand(Rig().Object().Position()));  // a wider picture would show what lies beyond
        co_await NextFrame(token);
    }
}

Task<> CameraManager::ShakeAsync(ShakeType type, CancelToken token)
{
    token = CancelToken::Either(token, Life());
    Vec2 from = Rig().Object().Position();
    float reach = float(type) / 100;
    for (float elapsed = 0; elapsed <= _cameraVisualShakeDuration; elapsed += _cameraVisualShakeDelayBetween)
    {
        float x = Random::Range(-reach, reach), y = Random::Range(-reach, reach);
        Rig().PlaceAt(from + Vec2{x, y});
        co_await DelayUnscaled(int64_t(_cameraVisualShakeDelayBetween * 1000), token);
    }
    Rig().PlaceAt(from);
}
