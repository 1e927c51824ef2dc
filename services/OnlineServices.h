#pragma once

#include "services/Analytics.h"

#include <memory>

// All that the game asks of the world outside, each behind an interface of its own.
struct OnlineServices
{
    std::unique_ptr<::Analytics> Analytics;

    static OnlineServices& Instance();
};
