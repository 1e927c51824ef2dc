/*
 * Moves the team's object by the joystick and lets the heroes below it trail behind, each towards
 * his own place in the formation. OnStarted remembers the places and gives the object to the
 * camera. In each frame OnUpdate moves the object first and then the heroes, and both go through
 * Walk, which turns a wished step into one that the ground and walls allow. A hero's position is
 * kept in his Member, apart from the scene object.
 */
#include "game/gameplay/TeamWalk.h"

#include "engine/app/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Ground.h"
#include "engine/physics/Physics2D.h"
#include "game/core/InputManager.h"
#include "game/presentation/ObjectSpriteAnimator.h"

namespace
{
constexpr float GIRTH = 0.3f;     // of a hero's feet
constexpr float FAR_BEHIND = 4;   // who is, goes through everything
constexpr float STANDING = 0.3f;  // units a second that still count as standing

// Slides along the land's end and what stands in the way.
Vec2 Walk(const Ground* land, Vec2 from, Vec2 step)
{
    auto isLand = [land](Vec2 at) { return !land || land->ShareOf("~f.", at) < 0.5f; };
    Vec2 to = from + step;
    // Tries 15, -15, 30, -30 and so on up to 75 degrees to either side, and stays put if none
    // leads to land. The cosine shortens the step as it turns: at 60 degrees half of it is left.
    // Who isn't on land to begin with may go anywhere, so that he can get out.
    for (float turn = 15; !isLand(to) && isLand(from); turn = turn > 0 ? -turn : 15 - turn)
    {
        if (turn > 75)
            return from;
        to = from + Rotate(step, turn) * std::cos(ToRadians(turn));
    }
    static const uint32_t walls = 1u << Physics2D::FindLayer("Walls").value_or(0);
    for (auto* wall : Physics2D::OverlapCircle(to, GIRTH, walls))
    {
        Vec2 edge = wall->ClosestPoint(to);
        // The closest point is the spot itself when it lies inside the wall, and then there is no
        // direction in which to push.
        if (edge == to)
            return from;
        // Pushes the feet out to GIRTH from the edge: from 0.1 away to 0.3. The maximum keeps a
        // spot that an earlier wall has pushed farther away from being drawn back.
        to = edge + (to - edge).Normalized() * std::max(GIRTH, Distance(edge, to));
    }
    return isLand(to) || !isLand(from) ? to : from;
}
}

void TeamWalk::OnStarted()
{
    _land = World::Find<Ground>();
    for (auto& child : Object().Children())
        if (auto* animator = child->Get<ObjectSpriteAnimator>(); animator && animator->animations.size() == 2)
            _members.push_back({child.get(), child->LocalPosition(), child->Position()});
    if (auto* rig = World::Find<CameraRig>())
    {
        rig->AddTarget(Object());
        rig->CentreOnTargets();
    }
}

void TeamWalk::OnUpdate()
{
    float seconds = Time::Delta();
    auto* stick = InputManager::Instance().MovementInput();
    // Without this a frame of no length would make the steps 0 and switch walking heroes to the
    // standing animation.
    if (seconds <= 0)
        return;
    Vec2 heading = stick ? stick->Input() : Vec2{};
    Vec2 at = Walk(_land.Get(), Object().Position(), heading * speed * seconds);
    Object().SetPosition(at);

    float lag = 0.1f;
    for (auto& member : _members)
    {
        Vec2 way = at + member.offset - member.at;
        // The first hero closes the gap with a lag of 0.1 seconds, the next with 0.14, then 0.18.
        // In a frame of 0.02 seconds the first covers a fifth of his way. The limit of 1 stops a
        // long frame from carrying him past his place.
        Vec2 step = way * std::min(seconds / lag, 1.0f);
        lag += 0.04f;
        member.at = way.Length() > FAR_BEHIND ? member.at + step : Walk(_land.Get(), member.at, step);
        if (auto* hero = member.hero.Get())
        {
            // As a child he has just been moved along with the team's object, so his own position
            // must be set after it.
            hero->SetPosition(member.at);
            auto* animator = hero->Get<ObjectSpriteAnimator>();
            animator->Play(animator->animations[step.Length() > STANDING * seconds ? 1 : 0]);
            if (auto* picture = hero->Get<SpriteRenderer>(); picture && std::abs(heading.x) > 0.1f)
                picture->flip = heading.x > 0;
        }
    }
}
