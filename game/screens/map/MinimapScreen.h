#pragma once

#include "game/ui/Sheet.h"

// The map: a sheet for the valley, and one for the world around it, which can't be explored yet.
class MinimapScreen : public SheetContainerScreen<>
{
public:
    Task<> Initialize(std::shared_ptr<ScreenData> screenData) override;

    FIELDS_OF(SheetContainerWindow, _lockWorldSheet)

private:
    static constexpr int32_t REGION_SHEET_INDEX = 0, WORLD_SHEET_INDEX = 1;

    std::vector<std::string> SheetDictionary() const override { return {"prefab_sheet_region", "prefab_sheet_world"}; }

    bool _lockWorldSheet = false;
};

using WorldSheet = Sheet<>;  // only a picture
