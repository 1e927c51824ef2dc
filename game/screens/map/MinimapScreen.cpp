/*
 * Completes the base window's setup, then locks the world tab if _lockWorldSheet is set, with a
 * callback that shows a toast.
 */
#include "game/screens/map/MinimapScreen.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"

Task<> MinimapScreen::Initialize(std::shared_ptr<ScreenData> screenData)
{
    co_await SheetContainerWindow::Initialize(std::move(screenData));
    if (_lockWorldSheet)
        _tabs.at(WORLD_SHEET_INDEX)
            ->Lock([this] { ShowToast(LocalizationUtils::GetGeneralLocalized(LocalizeKeys::COMING_SOON)); });
}
