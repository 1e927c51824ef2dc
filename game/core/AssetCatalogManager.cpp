#include "game/core/AssetCatalogManager.h"

#include "engine/tasks/Wait.h"

Task<> AssetCatalogManager::UpdateCatalogsAsync(float progressStart, float progressStep,
                                                std::function<void(float)> report)
{
    progressStart += progressStep / 2;
    report(progressStart);
    co_await NextFrame();
    report(progressStart + progressStep);
}
