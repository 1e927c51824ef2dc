/*
 * Fades the three texts of a level banner in when it is enabled, and out when its animation fires
 * the FadeOut action. Either the finished fade or a newly opened window hands the object back to
 * the pool.
 */
#include "game/ui/LevelUpActivity.h"

#include "engine/drawing/Tween.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/PoolManager.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr float FADE_IN = 0.75f, FADE_OUT = 0.3f;  // seconds
}

void LevelUpActivity::Describe(Fields& f)
{
    f.AddAll(NAMED(_levelNumber, _levelUpTitle, _levelUpDetail));
    f.Action("FadeOut", [this] { FadeOut(); });
}

void LevelUpActivity::OnEnabled()
{
    // A banner that starts while a window is already open stays, since only a window opened later
    // should remove it.
    _isAboveWindow = WindowNavigator::Instance().IsOpenAWindowAbove();
    for (auto& text : Texts())
    {
        // A reused banner still has the alpha of its last showing.
        text->SetColor(text->GetColor().WithAlpha(0));
        Tweens::Fade(text->Object(), 1, FADE_IN);
    }
}

// Makes way when a window opens, as the player wants to use that.
void LevelUpActivity::OnUpdate()
{
    if (!_isAboveWindow && WindowNavigator::Instance().IsOpenAWindowAbove())
        PoolManager::Remove(Object());
}

void LevelUpActivity::Init(int32_t level)
{
    _levelNumber->SetText(std::to_string(level));
    _levelUpDetail->SetText(LocalizationUtils::GetToastLocalized(LocalizeKeys::REACH_LEVEL_FORMAT, level));
}

void LevelUpActivity::FadeOut()
{
    Tween last;
    for (auto& text : Texts())
        last = Tweens::Fade(text->Object(), 0, FADE_OUT);
    // All fades last equally long, so the last one stands for all three.
    last.OnComplete([this] { PoolManager::Remove(Object()); });
}
