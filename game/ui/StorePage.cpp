/*
 * Opens the game's store page and asks for ratings, preferring the store's own review service and
 * falling back to the page.
 */
#include "game/ui/StorePage.h"

#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "game/core/GameConfig.h"
#include "services/OnlineServices.h"

bool StorePage::Exists()
{
    return !GameConfig::Instance().storePage.empty();
}

bool StorePage::CanBeReviewed()
{
    return Exists() || OnlineServices::Instance().storeReview;
}

void StorePage::Open()
{
    Application::OpenAddress(GameConfig::Instance().storePage + Application::Identifier());
}

Task<> StorePage::RequestReview()
{
    // An empty string means success. This first value stays when there is no review service, so
    // the fallback below runs.
    std::string error = "no store";
    if (auto* review = OnlineServices::Instance().storeReview.get())
    {
        error = co_await review->Request();
        if (error.empty())
            error = co_await review->Launch();
    }
    if (error.empty())
        co_return;
    Log::Warning("the store's rating window: {}", error);
    if (Exists())
        Open();
}
