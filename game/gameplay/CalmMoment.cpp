#include "game/gameplay/CalmMoment.h"

#include "engine/app/Input.h"
#include "engine/app/Time.h"
#include "game/core/SceneManager.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/LevelUpActivity.h"
#include "game/ui/ScreenInteractionBlocker.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr double CALM = 1;  // seconds without any of this before the calm moment comes

// The team is on the road, where the next enemy is never far, the player steers, or the game shows him something.
bool IsPlayerBusy()
{
    auto& windows = WindowNavigator::Instance();
    return !HeroesControlManager::Instance().IsInRestStation || WorldMapTeam::IsFighting() || Input::IsPointerDown() ||
           SceneManager::IsSceneCovered() || Time::Scale() == 0 || ScreenInteractionBlocker::Instance().IsBlocking() ||
           windows.IsOpenAWindowAbove() || windows.IsChanging() || HardTutorialPanel::IsTeaching() ||
           windows.TopMostTransform().GetInChildren<LevelUpActivity>();
}
}

bool CalmMoment::IsNow()
{
    if (_calmFrom == 0 || IsPlayerBusy())
        _calmFrom = Time::ScaledNow() + CALM;
    return Time::ScaledNow() >= _calmFrom;
}
