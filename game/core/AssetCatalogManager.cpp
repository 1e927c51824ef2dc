#include "game/core/AssetCatalogManager.h"

Task<> AssetCatalogManager::UpdateCatalogsAsync(float progressStart, float progressStep,
                                                std::function<void(float)> report)
{
    progressStart += progressStep / 2;
    report(progressStart);
    co_await NextFrame();
    report(progressStart + progressStep);
}

void AssetCatalogManager::OnAtlasRequested(const std::string& key, Atlases::Answer callback)
{
    Atlases::Bring(key, std::move(callback)).Forget();
}
