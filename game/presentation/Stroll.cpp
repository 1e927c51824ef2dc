/*
 * Walks the object in a straight line to each place in turn, then round again from the first. One
 * countdown steers it: above zero the object rests, from zero down it walks until it arrives and
 * the countdown is set anew.
 */
#include "game/presentation/Stroll.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "game/presentation/ObjectSpriteAnimator.h"

void Stroll::OnStarted()
{
    _home = Object().LocalPosition();
    _resting = Random::Range(0.0f, rest);  // so that several don't set out together
}

void Stroll::OnUpdate()
{
    auto* animator = Object().Get<ObjectSpriteAnimator>();
    if (way.empty() || !animator || animator->animations.size() < 2)
        return;
    _resting -= Time::Delta();
    bool isWalking = _resting <= 0;
    // False picks entry 0, Idle, and true entry 1, Move. Asking again every frame doesn't restart
    // a running animation.
    animator->Play(animator->animations[isWalking]);
    if (!isWalking)
        return;
    Vec2 left = _home + way[_next] - Object().LocalPosition();
    float step = speed * Time::Delta();
    // Nearly vertical ways keep the old facing, so the picture doesn't flicker.
    if (auto* picture = Object().Get<SpriteRenderer>(); picture && std::abs(left.x) > 0.05f)
        picture->flip = left.x > 0;
    // The last step is cut to the distance left, so the object lands exactly on the place.
    Object().SetLocalPosition(Object().LocalPosition() + left.Normalized() * std::min(step, left.Length()));
    if (left.Length() > step)
        return;
    _next = (_next + 1) % way.size();
    // A rest of 3 gives 1.8 to 4.2 seconds.
    _resting = rest * Random::Range(0.6f, 1.4f);
}
