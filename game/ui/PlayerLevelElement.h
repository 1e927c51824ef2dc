/*
 * A label that rereads the level when told to; content must set _valueText before OnStarted, which
 * already writes to it.
 */
#pragma once

#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"

// Shows the player's level.
class PlayerLevelElement : public Component
{
public:
    FIELDS_OF(Component, _valueText)

protected:
    void OnCreated() override;
    void OnStarted() override { UpdateData(); }

private:
    void UpdateData();

    Ref<Label> _valueText;
};
