#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/config/ModeTables.h"

// Counts the enemies beaten in a row, and shows the number from the second one on. Every few kills pay a bonus, which
// grows. When the next kill takes too long, the streak ends.
class KillStreak : public Component
{
public:
    void Init(const DungeonRewardConfigItem& dungeon);

    std::optional<ResourceData> AddKill();  // returns the bonus when it is due

    // Stops the countdown while the team can't fight. GoOn restarts it with the full time.
    void Freeze() { _isBlockCountTimeKillStreakNextFloor = true; }
    void GoOn();

    FIELDS_OF(Component, _countKillStreakText, _popContainer, _timeKillStreakFillImage, _bonusKillStreakFillImage,
              _countKillStreakTextScaleValue)

protected:
    void OnUpdate() override;

private:
    void RestartCountdown();
    void End();

    Ref<Label> _countKillStreakText;
    Ref<SceneObject> _popContainer;
    Ref<Image> _timeKillStreakFillImage, _bonusKillStreakFillImage;
    float _countKillStreakTextScaleValue = 1.3f;

    DungeonRewardConfigItem _dungeon;
    int32_t _valueCountKillStreak = 0;
    int32_t _valueCurrentNumberBonusKillStreak = 0;  // kills since the last bonus
    float _valueCurrentTimeKeepKillStreak = 0;       // seconds left; 0: no countdown
    bool _isBlockCountTimeKillStreakNextFloor = false;
};
