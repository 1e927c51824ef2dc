#include "tests/game/Watch.h"

#include "engine/app/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Canvas.h"
#include "game/core/Joystick.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/NavigationManager.h"
#include "game/ui/InputManager.h"

#include <fmt/format.h>

namespace
{
constexpr float JUMP = 1;        // units in a frame; it sweeps by half of that to a team that has strolled off
constexpr double CUT = 0.2;      // seconds after a window, cover or sequence in which the picture finds the team again
constexpr float EDGE = 0.42f;    // share of the picture, from its middle
constexpr double FOLLOWING = 3;  // seconds; the picture takes one or two to follow a fight
constexpr double WAITING = 6;    // seconds; in a crowd it may take four to get round a corner
constexpr double THROWN = 2;     // seconds in which somebody thrown into a wall is out again
constexpr float STEP = 0.4f;     // units; whoever gets no farther, or into a wall, is only pushed about
constexpr float IN_TURN = 2.5f;  // units from a hero; nearer than that foes wait for their turn
constexpr int FLICKER = 5;       // changes in two seconds

// Whether the game shows something else than the team at play. Windows and sequences stop its time.
bool IsCut()
{
    auto* roster = EntitiesManager::Existing();
    return !roster || roster->Heroes().empty() || Time::Scale() == 0;
}
}

void Watch::OnLateUpdate()
{
    _now = Time::UnscaledNow();
    bool isCut = IsCut(), isSteered = !isCut && InputManager::Instance().MovementInput()->Input() != Vec2{};
    if (isCut)
        _cut = _now;
    if (isCut || std::exchange(_isSteered, isSteered) != isSteered)  // much comes and goes with the player's thumb
        _changes.clear();
    if (isCut || isSteered)
        _stays.clear();
    if (isCut)
        return;
    Vec2 view = Camera::Main()->Object().Position();
    float jump = Distance(std::exchange(_view, view), view);
    if (jump > JUMP && _now - _cut > CUT)
        complain(view, fmt::format("the picture jumps by {:.1f} units", jump));
    if (Time::Frame() % 6 == 0 && !isSteered)
        LookAtEverybody();
    if (Time::Frame() % 3 == 0)
        for (auto* canvas : Canvas::All())
            LookForFlicker(canvas->Object());
}

void Watch::LookAtEverybody()
{
    bool isResting = EntitiesManager::Instance().MainHeroModel()->IsResting();  // and strolls about a still picture
    Box picture = Camera::Main()->VisibleArea();
    Box middle{picture.Centre() - picture.size * EDGE, picture.size * (2 * EDGE)};
    bool isAtEdge = std::ranges::none_of(EntitiesManager::Instance().Heroes(),
                                         [&](auto* hero) { return middle.Contains(hero->Position()); });
    Mind(isAtEdge && !isResting, picture.Centre(), FOLLOWING, "the team stands at the picture's edge, or outside");

    auto look = [&](const CharacterModel& one)
    {
        Vec2 place = one.position;
        bool isSeen = picture.Contains(place);
        auto who = fmt::format("{}#{} ", one.entityId, one.entityUId);
        auto* prey = one.currentTargetedTarget.Get();
        bool isHeldUp = isSeen && prey && one.State() == CharacterState::Move && !one.IsInHardCCStatus() &&
                        !(one.IsHero() && isResting) && Distance(place, prey->Position()) > IN_TURN &&
                        !NavigationManager::CheckLOS(place, prey->Position());
        Mind(isHeldUp, place, WAITING, who + "hunts, but stands before a corner");
        Vec2 free = NavigationManager::GetCloserEdgePoint(place).value_or(Vec2{});
        bool isStuck = Distance(free, place) > STEP && one.State() != CharacterState::Attack;  // he may fight there
        Mind(isSeen && isStuck, place, THROWN, who + "stands in a wall");
    };
    for (auto* hero : EntitiesManager::Instance().Heroes())
        look(hero->Model());
    for (auto& enemy : EntitiesManager::Instance().EnemyModels())
        if (enemy->isActive)
            look(*enemy);
}

void Watch::Mind(bool isWrong, Vec2 place, double seconds, const std::string& fault)
{
    if (!isWrong)
        return void(_stays.erase(fault));
    auto& stay = _stays.try_emplace(fault, place, _now).first->second;
    if (Distance(stay.place, place) > STEP)
        stay = {place, _now};
    if (_now - stay.since > seconds)
    {
        complain(place, fault);
        stay.since = INFINITY;
    }
}

void Watch::LookForFlicker(const SceneObject& whole)
{
    for (auto& part : whole.Children())
    {
        auto& changes = _changes.try_emplace(part.get(), part->IsActive(), 0, _now).first->second;
        if (std::exchange(changes.isOn, part->IsActive()) != part->IsActive())
        {
            if (_now - changes.since > 2)
                changes = {part->IsActive(), 0, _now};
            if (++changes.count == FLICKER)
                complain(_view, fmt::format("{}/{} flickers on the picture", whole.Name(), part->Name()));
        }
        if (part->IsActive())
            LookForFlicker(*part);
    }
}
