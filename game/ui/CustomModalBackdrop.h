#pragma once

#include "engine/interface/Windows.h"

// Closes its modal the way all windows close.
class CustomModalBackdrop : public Backdrop
{
protected:
    void PopModal() override;
};
