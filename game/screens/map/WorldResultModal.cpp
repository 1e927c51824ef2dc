#include "game/screens/map/WorldResultModal.h"

#include "game/core/LocalizationUtils.h"

Task<> WorldResultModal::Initialize(std::shared_ptr<WorldResultModalData> modalData)
{
    co_await Modal::Initialize(modalData);
    _returnText->SetText(LocalizationUtils::GetDungeonGameplayLocalized("return_the_village"));
    _returnButton->tapped.Add(
        [this]
        {
            GoHome();
            Close(false);
        });
}

void WorldResultModal::GoHome()
{
    if (auto data = std::exchange(ownerModalData, nullptr))
        data->giveUpWorldCallbackAction();
}

Task<> WorldResultModal::Cleanup()
{
    co_await Modal::Cleanup();
    GoHome();
}
