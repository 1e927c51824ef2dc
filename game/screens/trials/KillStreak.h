#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/config/ModeTables.h"

// How many have fallen in a row. Every few of them pay a bonus, which grows; when the next one takes too long it begins
// anew. From the second one on it shows.
class KillStreak : public Component
{
public:
    void Init(const DungeonRewardConfigItem& dungeon);

    std::optional<ResourceData> AddKill();  // answers the bonus, when it is due

    // While the team can't fight; afterwards there is the full time again.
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
    int32_t _valueCurrentNumberBonusKillStreak = 0;  // since the last bonus
    float _valueCurrentTimeKeepKillStreak = 0;       // seconds left; 0 while nothing counts
    bool _isBlockCountTimeKillStreakNextFloor = false;
};
