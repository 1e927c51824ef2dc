#pragma once

#include "game/presentation/ImageSpriteAnimator.h"
#include "game/ui/Modal.h"

// Asks the player to rate the game. After an answer it never asks again; when it was just closed, it asks another day.
class RateUsModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;

    FIELDS_OF(Modal, _imageSpriteAnimators, _buttonLater, _buttonRateNow)

private:
    void OnRateNow();
    void OnLater();

    std::vector<Ref<ImageSpriteAnimator>> _imageSpriteAnimators;
    Ref<Button> _buttonLater, _buttonRateNow;
    bool _isAnswered = false;
};
