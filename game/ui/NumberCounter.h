#pragma once

#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"

// Makes the label on its object count from one number to another. Meanwhile the label may grow and change its colour.
class NumberCounter : public Component
{
public:
    void UpdateText(int64_t lastValue, int64_t newValue, std::string firstString = {}, std::string lastString = {},
                    bool isScale = false, bool isColor = false);

    void HighLightScale();
    void HighLightColor();
    void ResetHighLight();

    FIELDS_OF(Component, _countFPS, _colorOnCount)

protected:
    void OnCreated() override;

private:
    Task<> Count(int64_t value, int64_t newValue, std::string firstString, std::string lastString, CancelToken token);

    int32_t _countFPS = 30;
    Color _colorOnCount;
    Ref<Label> _text;
    CancelSource _count;
    Vec2 _originalScale{1, 1};
    Color _originalColor;
};
