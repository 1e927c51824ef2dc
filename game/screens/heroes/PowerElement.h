#pragma once

#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"

// Shows the team's power. A toast tells when it has changed.
class PowerElement : public Component
{
public:
    FIELDS_OF(Component, _isClone, _valueText)

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    Task<> UpdateData();

    bool _isClone = false;  // part of a window, which opens when all data is loaded
    Ref<Label> _valueText;
    int64_t _currentPower = 0;  // 0: not known yet
    CancelSource _counting;     // ends an older calculation
};
