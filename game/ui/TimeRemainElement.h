#pragma once

#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/TimeUtility.h"

// A text that counts down to a time on the game's clock, in another colour when it runs out.
//
//     Label
//     TimeRemainElement timeRemainText=self formatKey=ends_in
class TimeRemainElement : public Component
{
public:
    // The callback comes when the player has seen the zero. A new countdown ends the old one without its callback.
    void SetTimeRemain(int64_t endTimeInSeconds, TimeFormatType formatType = TimeFormatType::AutoDetect,
                       std::function<void()> onFinishTimeRemain = {});

    std::string GetTextRemain(int64_t seconds, TimeFormatType formatType) const;

    FIELDS_OF(Component, _formatKey, _timeRemainText, _useCustomColor, _warningColorHex, _normalColorHex,
              _textTitleColor)

protected:
    void OnUpdate() override;

private:
    void Show();

    std::string _formatKey;  // the key of a general text that shows the time as {0}; empty: only the time is shown
    Ref<Label> _timeRemainText;
    bool _useCustomColor = false;
    std::string _warningColorHex, _normalColorHex;
    std::string _textTitleColor;  // replaces {1} in that text
    int64_t _end = 0;             // 0: no countdown
    std::function<void()> _onFinishTimeRemain;
    TimeFormatType _formatType = TimeFormatType::AutoDetect;
};
