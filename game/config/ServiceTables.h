#pragma once

#include "game/config/ConfigTable.h"

// Where the game's own web services are. The secrets sign requests; they are never sent, logged or shown.

struct ApiGiftCodeConfigItem
{
    std::string apiHost;
    int32_t apiPort = 0;
    int32_t apiVersion = 0;
    int32_t gameId = 0;
    std::string apiSecretKey;

    FIELDS(apiHost, apiPort, apiVersion, gameId, apiSecretKey)
};

// A server of the time service. The game asks all of them.
struct ApiUtilsConfigItem
{
    std::string apiHost;
    int32_t apiPort = 0;
    int32_t apiVersion = 0;
    std::string apiSecretKey;

    FIELDS(apiHost, apiPort, apiVersion, apiSecretKey)
};

CONFIG_TABLE(ApiGiftCodeConfig, ApiGiftCodeConfigItem)
CONFIG_TABLE(ApiUtilsConfig, ApiUtilsConfigItem)

using ServiceTables = TableList<ApiGiftCodeConfig, ApiUtilsConfig>;
