#pragma once

#include "engine/interface/Image.h"
#include "game/ui/PerfectButton.h"
#include "game/ui/TimeRemainElement.h"

struct FlashSale;

// The button of a running offer, with the time that is left.
class FlashSaleButton : public Component
{
public:
    void Init(const FlashSale& sale, std::function<void()> open);

    FIELDS_OF(Component, _iconFlashSale, _timeRemainFlashSale, _selfButton)

protected:
    void OnUpdate() override;

private:
    Ref<Image> _iconFlashSale;
    Ref<TimeRemainElement> _timeRemainFlashSale;
    Ref<Button> _selfButton;
    int32_t _packId = 0;
};
