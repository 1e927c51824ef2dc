#pragma once

#include "engine/drawing/Tween.h"
#include "engine/interface/Button.h"
#include "game/player/HeroRecords.h"
#include "game/screens/map/HeroUI.h"

// A hero of the team that is being chosen. He walks to his place, and off again when he is removed.
class HeroTeamPick : public HeroUI
{
public:
    using Hero = std::shared_ptr<UserHeroFragmentData>;
    using OnHero = std::function<void(const Hero&)>;

    float speed = 15;

    // The hero's object lies below his foothold's. `start` is where he comes from and leaves to, relative to the
    // foothold.
    void Init(Hero hero, Vec2 start, OnHero onSelectLeader, OnHero onUnEquip);
    void SetMoveBack(std::function<void()> onGone);
    bool IsWalking() const { return _walk.IsRunning(); }

    void ShowIconLeader(bool isShown);
    const Hero& GetHero() const { return _hero; }

    FIELDS_OF(HeroUI, speed, _leaderButton, _bodyButton)

private:
    void Walk(Vec2 to, std::function<void()> onArrived);

    Ref<Button> _leaderButton, _bodyButton;
    Hero _hero;
    Vec2 _start;
    Tween _walk;
};
