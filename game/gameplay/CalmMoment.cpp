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
constexpr double CALM = 1;       // seconds without any of this before the calm moment comes
constexpr double HANDS_OFF = 5;  // seconds after the last press: a player who steers lifts his finger now and then
constexpr double TRUCE = 60;     // seconds after a fight: a team that flees into a camp heals there and goes back

// The team is on the road, where the next enemy is never far, or the game shows the player something.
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
    if (WorldMapTeam::IsFighting() || Solo::IsPlaying())  // nothing is offered during the story's last picture
        NotWithin(TRUCE);
    else if (Input::IsPointerDown())
        NotWithin(HANDS_OFF);
    else if (IsPlayerBusy())
        NotWithin(CALM);
    else if (_happen && Time::ScaledNow() >= _calmFrom)
        std::exchange(_happen, nullptr)();
}
