#include "game/gameplay/CalmMoment.h"

#include "engine/app/Input.h"
#include "engine/app/Time.h"
#include "game/core/SceneManager.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/presentation/Solo.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/LevelUpActivity.h"
#include "game/ui/ScreenInteractionBlocker.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr double CALM = 1;       // seconds before it happens
constexpr double HANDS_OFF = 5;  // after the last press: who steers lifts his finger now and then
constexpr double TRUCE = 60;     // after a fight: who flees into a camp heals there, and goes back

// His team is on the road, where the next foe is never far, or the game shows him something.
bool IsPlayerBusy()
{
    return !HeroesControlManager::Instance().IsInRestStation || SceneManager::IsSceneCovered() || Time::Scale() == 0 ||
           ScreenInteractionBlocker::Instance().IsBlocking() || WindowNavigator::Instance().IsOpenAWindowAbove() ||
           HardTutorialPanel::IsTeaching() ||
           WindowNavigator::Instance().TopMostTransform().GetInChildren<LevelUpActivity>();
}
}

void CalmMoment::NotWithin(double seconds)
{
    _calmFrom = std::max(_calmFrom, Time::ScaledNow() + seconds);
}

void CalmMoment::Update()
{
    if (WorldMapTeam::IsFighting() || Solo::IsPlaying())  // nobody sells anything in the story's last picture
        NotWithin(TRUCE);
    else if (Input::IsPointerDown())
        NotWithin(HANDS_OFF);
    else if (IsPlayerBusy())
        NotWithin(CALM);
    else if (_happen && Time::ScaledNow() >= _calmFrom)
        std::exchange(_happen, nullptr)();
}
