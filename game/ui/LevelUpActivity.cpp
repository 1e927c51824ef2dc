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
    _isAboveWindow = WindowNavigator::Instance().IsOpenAWindowAbove();
    for (auto& text : {_levelNumber, _levelUpTitle, _levelUpDetail})
    {
        Color color = text->GetColor();
        color.a = 0;
        text->SetColor(color);
        Tweens::Fade(text->Object(), 1, FADE_IN);
    }
}

// Whoever opens a window now wants to press what is there.
void LevelUpActivity::OnUpdate()
{
    if (!_isAboveWindow && WindowNavigator::Instance().IsOpenAWindowAbove())
        PoolManager::Remove(Object());
}

void LevelUpActivity::Init(int32_t level)
{
    _levelUpDetail->SetText(LocalizationUtils::GetToastLocalized(LocalizeKeys::REACH_LEVEL_FORMAT, level));
    _levelNumber->SetText(std::to_string(level));
}

void LevelUpActivity::FadeOut()
{
    Tweens::Fade(_levelNumber->Object(), 0, FADE_OUT);
    Tweens::Fade(_levelUpTitle->Object(), 0, FADE_OUT);
    Tweens::Fade(_levelUpDetail->Object(), 0, FADE_OUT).OnComplete([this] { PoolManager::Remove(Object()); });
}
