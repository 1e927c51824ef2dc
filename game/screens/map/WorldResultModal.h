#pragma once

#include "engine/interface/Label.h"
#include "game/ui/Modal.h"

struct WorldResultModalData : ModalData
{
    std::function<void()> giveUpWorldCallbackAction;

    explicit WorldResultModalData(std::function<void()> giveUpWorldCallbackAction)
        : giveUpWorldCallbackAction(std::move(giveUpWorldCallbackAction))
    {
    }
};

// The team was beaten on the map. However the window closes, everyone limps home.
class WorldResultModal : public Modal<WorldResultModalData>
{
public:
    Task<> Initialize(std::shared_ptr<WorldResultModalData> modalData) override;
    Task<> Cleanup() override;
    static bool WasBeatenByBoss();  // one whom they had hurt

    FIELDS_OF(Modal, _returnButton, _returnText)

private:
    void GoHome();

    Ref<Button> _returnButton;
    Ref<Label> _returnText;
};
