#include "game/screens/map/WorldResultModal.h"

#include "game/core/LocalizationUtils.h"

Task<> WorldResultModal::Initialize(std::shared_ptr<WorldResultModalData>)
{
    _returnText->SetText(LocalizationUtils::GetDungeonGameplayLocalized("return_the_village"));
    _returnButton->tapped.Add(
        [this]
        {
            GoHome();
            Close(false);
        });
    return {};
}

void WorldResultModal::GoHome()
{
    if (auto data = std::exchange(ownerModalData, nullptr))
        data->giveUpWorldCallbackAction();
}

Task<> WorldResultModal::Cleanup()
{
    GoHome();
    return {};
}
