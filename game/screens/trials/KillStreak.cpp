/*
 * Runs a streak on two counters, all its kills and those since the last bonus, and on one
 * countdown. AddKill raises both counters and refills the countdown; OnUpdate runs it down, and at
 * zero End clears both. Init must come first, because the block size, the duration and the bonus
 * come from the dungeon's config.
 */
#include "game/screens/trials/KillStreak.h"

#include "engine/app/Time.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Tweens.h"

namespace
{
constexpr float FADE_IN = 0.2f, FADE_OUT = 0.3f, POP = 0.1f;  // seconds
}

void KillStreak::Init(const DungeonRewardConfigItem& dungeon)
{
    _dungeon = dungeon;
    _countKillStreakText->SetText("");
    _timeKillStreakFillImage->fill = _bonusKillStreakFillImage->fill = 0;
    Object().Get<CanvasGroup>()->alpha = 0;
}

std::optional<ResourceData> KillStreak::AddKill()
{
    // The first kill starts no countdown, so a lone kill stays counted however long the next one
    // takes.
    if (++_valueCountKillStreak > 1)
        RestartCountdown();
    _countKillStreakText->SetText(std::to_string(_valueCountKillStreak));
    // A quick second kill would otherwise swell the text from a size in between.
    Tweens::KillOf(*_popContainer);
    _popContainer->SetLocalScale({1, 1});
    float swollen = _countKillStreakTextScaleValue;
    Tweens::Scale(*_popContainer, {swollen, swollen}, POP).SetLoops(2, true);

    int32_t block = std::max(_dungeon.streakBlock, 1);
    bool isDue = ++_valueCurrentNumberBonusKillStreak >= block;
    Tweens::KillOf(_bonusKillStreakFillImage->Object());
    Tweens::Fill(*_bonusKillStreakFillImage, float(_valueCurrentNumberBonusKillStreak) / float(block), POP);
    if (!isDue)
        return {};
    _valueCurrentNumberBonusKillStreak = 0;
    auto bonus = _dungeon.streakBlockRewardResourceData;
    // With a group of 10, the bonus at kill 10 gets no extra (9 / 10 is 0), and the one at kill 20
    // gets one extra (19 / 10 is 1).
    if (_dungeon.streakBlocksGroup > 0)
        bonus.resourceNumber +=
            int64_t((_valueCountKillStreak - 1) / _dungeon.streakBlocksGroup) * _dungeon.streakBlocksGroupBonusNumber;
    return bonus;
}

void KillStreak::RestartCountdown()
{
    if (_valueCurrentTimeKeepKillStreak <= 0)
        Tweens::Fade(Object(), 1, FADE_IN);
    _valueCurrentTimeKeepKillStreak = _dungeon.streakResetDuration;
    _timeKillStreakFillImage->fill = 1;
}

void KillStreak::GoOn()
{
    _isBlockCountTimeKillStreakNextFloor = false;
    if (_valueCurrentTimeKeepKillStreak > 0)
        RestartCountdown();
}

void KillStreak::OnUpdate()
{
    if (_isBlockCountTimeKillStreakNextFloor || _valueCurrentTimeKeepKillStreak <= 0)
        return;
    _valueCurrentTimeKeepKillStreak -= Time::Delta();
    _timeKillStreakFillImage->fill = Clamp01(_valueCurrentTimeKeepKillStreak / _dungeon.streakResetDuration);
    if (_valueCurrentTimeKeepKillStreak <= 0)
        End();
}

void KillStreak::End()
{
    _valueCountKillStreak = _valueCurrentNumberBonusKillStreak = 0;
    _bonusKillStreakFillImage->fill = 0;
    Tweens::Fade(Object(), 0, FADE_OUT);
}
