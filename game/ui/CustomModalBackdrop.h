#pragma once

#include "engine/interface/Windows.h"

// Closes its modal as all windows close: with a sound, and through the navigator.
class CustomModalBackdrop : public Backdrop
{
protected:
    void PopModal() override;
};
