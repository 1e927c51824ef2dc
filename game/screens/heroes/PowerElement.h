#pragma once

#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"

// Shows how strong the team is, and tells with a toast when that changes.
class PowerElement : public Component
{
public:
    FIELDS_OF(Component, _isClone, _valueText)

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    Task<> UpdateData();

    bool _isClone = false;  // stands in a window, which opens when all data is there
    Ref<Label> _valueText;
    int64_t _currentPower = 0;  // 0: not known yet
    CancelSource _counting;     // the latest counts
};
