#pragma once

#include "engine/interface/Button.h"
#include "game/ui/Modal.h"

struct WorldResultModalData : ModalData
{
    std::function<void()> giveUpWorldCallbackAction;

    explicit WorldResultModalData(std::function<void()> giveUpWorldCallbackAction)
        : giveUpWorldCallbackAction(std::move(giveUpWorldCallbackAction))
    {
    }
};

// Tells that the team was beaten in the valley. However the window closes, the team returns home.
class WorldResultModal : public Modal<WorldResultModalData>
{
public:
    Task<> Initialize(std::shared_ptr<WorldResultModalData> modalData) override;
    Task<> Cleanup() override;

    FIELDS_OF(Modal, _returnButton)

private:
    void GoHome();

    Ref<Button> _returnButton;
};
