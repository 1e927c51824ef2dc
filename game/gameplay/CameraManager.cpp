#include "game/gameplay/CameraManager.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "game/core/Easing.h"
#include "game/core/ScreenUtility.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/TeamMessages.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/gameplay/gates/MapFog.h"
#include "game/ui/InputManager.h"

namespace
{
constexpr Vec2 ROOM{5.2f, 2};          // beside, below and above a fighter: no button, card or speech covers him
constexpr Vec2 BOSS_ROOM{3, 2.5f};     // nor a boss, who is larger than any of them
constexpr float BOSS_HEADROOM = 2.3f;  // his bar, below what stands at the upper edge of the screen
constexpr float FIGHT = 1.25f;         // halves of the picture
constexpr float PACE = 2.5f;           // a share of the way in a second
constexpr float FASTEST = 3;           // units a second: slower than heroes walk
constexpr float JUMP = 15;             // nobody runs so fast

// While the team is steered
constexpr Vec2 AHEAD{2.5f, 2};  // from whoever walks first to the picture's middle
constexpr float TURN = 2;       // a share of the way to another side in a second
constexpr float DRIFT = 2.5f;   // units a second, besides the team's own

// In a boss fight
constexpr Vec2 LOWER_LEFT{3, 0.6f}, UPPER_RIGHT{1.8f, 1.2f};  // so much stick, counters and buttons take of the picture
constexpr Vec2 BODY{0.8f, 0.8f}, BOSS_BODY{1.5f, 0};          // around their feet
constexpr Vec2 FEET{0.8f, 0.3f};                              // of heroes: the buttons before them are thin by then
constexpr float BOSS_BAR = 0.9f;
constexpr float EDGE = 2;       // who flees that far takes the picture along
constexpr float NEARLY = 0.4f;  // so close to its goal the view comes to rest

// The view only looks for those who are not far from the team's middle.
bool IsNear(const EntityModel& who)
{
    auto middle = WorldMapTeam::Middle();
    auto* camera = Camera::Main();
    if (!middle || !camera)
        return false;
    Vec2 way = who.position - *middle, half = camera->VisibleArea().size * 0.5f;
    return Vec2{way.x / half.x, way.y / half.y}.Length() < FIGHT;
}

void Add(std::optional<Box>& shown, const EntityModel& who, Vec2 room, float headroom)
{
    Vec2 from = who.position - room, to = who.TopPosition() + Vec2{room.x, headroom};
    shown = shown.value_or(Box{from, {}}).With(from).With(to);
}

// The least way on which a view comes to show all of it, or as much of it on both sides.
Vec2 WayTo(const Box& shown, const Box& view)
{
    auto along = [](float from, float to, float low, float high)
    {
        return to - from > high - low ? (from + to - low - high) / 2
                                      : std::max(to - high, 0.0f) + std::min(from - low, 0.0f);
    };
    Vec2 to = shown.Max(), high = view.Max();
    return {along(shown.min.x, to.x, view.min.x, high.x), along(shown.min.y, to.y, view.min.y, high.y)};
}
}

CameraRig& CameraManager::Rig()
{
    if (!_rig)
        _rig = World::Find<CameraRig>();
    return *_rig;
}

void CameraManager::OnCreated()
{
    _view = SceneObject::Create("view", &Object());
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
    LookAtTeam();
    Rig().RemoveAllTargets();
    Rig().AddTarget(*_view);
    Rig().CentreOnTargets();
    Rig().isFollowing = true;
}

void CameraManager::LookAtTeam()
{
    if (_cameraFollowedTargetTransform)
        _view->SetPosition(WhereToLook(_cameraFollowedTargetTransform->Position()));
}

// The picture does not jump because a fallen leader came back to the others.
void CameraManager::HandleHeroesSpawned()
{
    auto* leader = EntitiesManager::Instance().MainHeroTransform();
    if (leader == _cachedMainHeroTransform.Get())
        return;
    bool isWithOthers = _cachedMainHeroTransform && !ScreenUtility::IsPositionOffScreen(leader->Position());
    _cachedMainHeroTransform = leader;
    if (!isWithOthers)
        TriggerFollowTarget();
}

void CameraManager::HandleHeroDied()
{
    _cachedMainHeroTransform = EntitiesManager::Instance().MainHeroTransform();
    if (!_cachedMainHeroTransform)
        StopFollowTarget();
}

void CameraManager::HandleHeroesControllingStatusUpdated(HeroesControllingType type)
{
    _isSteered = type == HeroesControllingType::MoveInGroup;
}

// The team's middle jumps when somebody joins it, and when it sets off after a fight: the picture does not.
void CameraManager::OnUpdate()
{
    if (!_cameraFollowedTargetTransform)
        return;
    Vec2 view = _view->Position(), team = _cameraFollowedTargetTransform->Position();
    Vec2 step = team - std::exchange(_team, team);
    auto scene = WhereToLookAtBoss(view);
    bool isFollowing = _isSteered && !(scene && Camera::Main()->VisibleArea().Grown(-EDGE).Contains(team));
    if (isFollowing)
        _ahead += (WayAhead(team) - _ahead) * (1 - std::exp(-TURN * Time::Delta()));
    if (Rig().isLocked)
        view = Rig().Object().Position();
    else if (isFollowing && ScreenUtility::IsPositionOffScreen(team))
        view = team;
    else if (_isSteered && (isFollowing || _isBossNew) && step.Length() < JUMP * Time::Delta())
        view += step;
    Vec2 way = (scene && !isFollowing ? *scene : WhereToLook(isFollowing ? team + _ahead : view)) - view;
    float most = (isFollowing ? DRIFT : FASTEST) * Time::Delta() / std::max(way.Length(), 0.01f);
    _view->SetPosition(view + way * std::min(1 - std::exp(-PACE * Time::Delta()), most));
}

// From the team's middle to where the player wants to go. While they rest only the leader walks.
Vec2 CameraManager::WayAhead(Vec2 team) const
{
    auto* stick = InputManager::Instance().MovementInput();
    Vec2 direction = stick ? stick->Input().Normalized() : Vec2{};
    float first = 0;
    for (auto* hero : EntitiesManager::Instance().Heroes())
        if (hero->Hero().GetMovementStrategyType() != MovementStrategyType::Spread && IsNear(hero->Model()))
            first = std::max(first, Dot(hero->Position() - team, direction));
    return direction * (AHEAD + Vec2{first, first});
}

// When a boss fights, the view goes to where he and the team are in the middle. There it rests until one of them gets
// to its edge or behind the counters.
std::optional<Vec2> CameraManager::WhereToLookAtBoss(Vec2 view)
{
    std::optional<Box> boss, heroes;
    for (auto& enemy : EntitiesManager::Instance().EnemyModels())
        if (enemy->GetEntityType() == EntityType::Boss && IsNear(*enemy) && EnemyEntity::IsFighting(*enemy))
            Add(boss, *enemy, BOSS_BODY, BOSS_BAR);
    for (auto* hero : EntitiesManager::Instance().Heroes())
        if (IsNear(hero->Model()))
            Add(heroes, hero->Model(), FEET, BODY.y);
    if (!boss || !heroes)
    {
        _isGoingToBoss = _isBossNew = true;  // when he comes
        return {};
    }
    Vec2 half = Camera::Main()->VisibleArea().size * 0.5f, belowCounters = half * 2 - Vec2{0, UPPER_RIGHT.y};
    Box free{view - half + LOWER_LEFT, half * 2 - LOWER_LEFT - UPPER_RIGHT};
    Box all = boss->With(heroes->min).With(heroes->Max());
    Vec2 goal = view + all.Centre() - free.Centre();
    for (auto& shown : {all, *boss, *heroes})
        goal += WayTo(shown, {goal - half, belowCounters});
    bool areSeen = WayTo(all, {view - half, belowCounters}) == Vec2{};
    _isGoingToBoss = !areSeen || (_isGoingToBoss && Distance(goal, view) > NEARLY);
    _isBossNew &= _isGoingToBoss;
    return _isGoingToBoss ? goal : view;
}

// Of two that can't both be shown the heroes count more. Who is busy needs room.
Vec2 CameraManager::WhereToLook(Vec2 goal) const
{
    std::optional<Box> foes, heroes;
    for (auto* hero : EntitiesManager::Instance().Heroes())
        if (hero->Hero().GetMovementStrategyType() != MovementStrategyType::Spread && IsNear(hero->Model()))
        {
            Vec2 room = !_isSteered && hero->Hero().currentTargetedTarget ? ROOM : BODY;
            Add(heroes, hero->Model(), room, room.y);
        }
    if (!heroes)
        return goal;  // they rest
    Vec2 half = Camera::Main()->VisibleArea().size * 0.5f;
    for (auto& enemy : EntitiesManager::Instance().EnemyModels())
        if (enemy->isActive && IsNear(*enemy))
        {
            if (enemy->GetEntityType() == EntityType::Boss && !MapFog::IsHidden(enemy->position))
                Add(foes, *enemy, BOSS_ROOM, BOSS_HEADROOM);
            else if (!_isSteered && EnemyEntity::IsFighting(*enemy))
                Add(foes, *enemy, ROOM, ROOM.y);
        }
    for (auto& shown : {foes, heroes})
        if (shown)
            goal += WayTo(*shown, {goal - half, half * 2});
    return goal;
}

// Sequences

void CameraManager::UnlockCameraView(bool resetAfterCinema)
{
    Rig().isLocked = false;
    if (!resetAfterCinema)
        return;
    Rig().SetSize(OriginalSize());
    TriggerFollowTarget();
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
    return MoveToAsync(Rig().Goal(), std::move(token));
}

Task<> CameraManager::ZoomToAsync(OrthographicType type, CancelToken token)
{
    token = CancelToken::Either(token, Life());
    float target = OriginalSize() * float(type) / 100;
    while (Rig().Size() != target)
    {
        float step = Time::UnscaledDelta() * _cameraVisualZoomSpeed, left = target - Rig().Size();
        Rig().SetSize(std::abs(left) <= step ? target : Rig().Size() + std::copysign(step, left));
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
