#pragma once

#include "engine/interface/Image.h"
#include "game/ui/PerfectButton.h"
#include "game/ui/TimeRemainElement.h"

// Opens a running offer, and shows the time that is left.
class FlashSaleButton : public Component
{
public:
    int32_t uniquePackId = 0;

    // The callback runs when the offer's window has closed.
    void Init(int32_t packId, std::function<void()> checkShowButtonCallback);
    void Open();

    FIELDS_OF(Component, _iconFlashSale, _timeRemainFlashSale, _selfButton)

private:
    Ref<Image> _iconFlashSale;
    Ref<TimeRemainElement> _timeRemainFlashSale;
    Ref<Button> _selfButton;
    std::function<void()> _checkShowButtonCallback;
};
