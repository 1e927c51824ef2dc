/*
 * Moves a hero's figure between its starting point and its foothold, and passes taps on it to the
 * callbacks given to Init. Init walks it in from the start, SetMoveBack walks it out again, and
 * both share one tween through Walk.
 */
#include "game/screens/map/HeroTeamPick.h"

#include "engine/interface/Tweens.h"

namespace
{
constexpr float UNITS_A_SECOND = 50;  // at speed 1
}

void HeroTeamPick::Init(Hero hero, Vec2 start, OnHero onSelectLeader, OnHero onUnEquip)
{
    // The id is read here because the next line moves the record out of the parameter.
    HeroUI::Init(hero->id);
    _hero = std::move(hero);
    _start = start;
    _leaderButton->Object().SetActive(false);
    _leaderButton->tapped.Clear();
    _leaderButton->tapped.Add([this, onSelectLeader = std::move(onSelectLeader)] { onSelectLeader(_hero); });
    _bodyButton->tapped.Clear();
    _bodyButton->tapped.Add([this, onUnEquip = std::move(onUnEquip)] { onUnEquip(_hero); });
    Object().Get<RectTransform>()->SetPlace(start);
    Walk({}, {});
}

void HeroTeamPick::SetMoveBack(std::function<void()> onGone)
{
    ShowIconLeader(false);
    _bodyButton->tapped.Clear();  // a second tap must not send him away again
    Walk(_start, std::move(onGone));
}

void HeroTeamPick::Walk(Vec2 to, std::function<void()> onArrived)
{
    auto& rect = *Object().Get<RectTransform>();
    // Measured from where he is now, so a walk broken off halfway turns back from there.
    Vec2 way = to - rect.Place();
    _walk.Kill();
    SetFaceRight(way.x >= 0);
    PlayCharacterAnimationState(CharacterAnimationState::Move);
    // At speed 15 he covers 750 units a second, so 300 units take 0.4 seconds.
    _walk = Tweens::Place(rect, to, Distance(way, {}) / (speed * UNITS_A_SECOND));
    _walk.OnComplete(
        [this, onArrived = std::move(onArrived)]
        {
            PlayCharacterAnimationState(CharacterAnimationState::Idle);
            if (onArrived)
                onArrived();
        });
}

void HeroTeamPick::ShowIconLeader(bool isShown)
{
    _leaderButton->Object().SetActive(isShown);
}
