/*
 * Runs the give-up callback once, whether the button or Cleanup comes first, because GoHome
 * empties ownerModalData before calling it.
 */
#include "game/screens/map/WorldResultModal.h"

Task<> WorldResultModal::Initialize(std::shared_ptr<WorldResultModalData>)
{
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
