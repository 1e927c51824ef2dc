#pragma once

#include "engine/objects/Component.h"

// On a WorldLabel: while something of the interface lies on the text, it fades away. Two texts on one another can't be
// read.
class ShyLabel : public Component
{
protected:
    void OnLateUpdate() override;

private:
    double _nextLook = 0;
    bool _isCovered = false;
};
