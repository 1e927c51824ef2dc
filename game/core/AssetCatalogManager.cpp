/*
 * Checks for newer content, downloads the missing parts one by one and then switches to what is
 * there, reporting progress on the way. Atlas requests are passed on without waiting for them.
 */
#include "game/core/AssetCatalogManager.h"

#include "services/OnlineServices.h"

Task<> AssetCatalogManager::UpdateCatalogsAsync(float progressStart, float progressStep,
                                                std::function<void(float)> report)
{
    // From 0.2 with a step of 0.4, the reports are 0.4 and 0.8.
    progressStart += progressStep / 2;
    auto updates = OnlineServices::FindContentUpdates();
    try
    {
        bool isNewer = co_await updates->Check();
        report(progressStart);
        if (isNewer)
        {
            auto keys = co_await updates->Begin();
            for (auto& key : keys)
            {
                co_await NextLoadStep();
                if (updates->DownloadSize(key) > 0)
                    co_await updates->Download(key);
            }
            updates->Finish();
        }
    }
    catch (const std::exception& error)
    {
        Log::Error("The content can't be updated: {}", error.what());
    }
    // Reached after a success, a failure or no update alike, so start-up goes on in each case.
    updates->Use();
    co_await NextFrame();
    report(progressStart + progressStep);
}

void AssetCatalogManager::OnAtlasRequested(const std::string& key, Atlases::Answer callback)
{
    Atlases::Bring(key, std::move(callback)).Forget();
}
