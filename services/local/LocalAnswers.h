#pragma once

#include "engine/base/Fields.h"

#include <chrono>

// What the local services answer, from the content's services/local.txt.
struct LocalAnswers
{
    struct Access
    {
        int32_t apiVersion = 0, gameId = 0;
        std::string secretKey;
        FIELDS(apiVersion, gameId, secretKey)
    };
    struct Setting
    {
        std::string key, value;
        FIELDS(key, value)
    };
    struct Seasons
    {
        std::string firstDay;  // "2024-01-01"
        int32_t days = 0;
        std::vector<int32_t> dataIds;
        FIELDS(firstDay, days, dataIds)
    };
    struct GrowPack
    {
        int32_t dataId = 0;
        FIELDS(dataId)
    };
    struct GiftItem
    {
        int32_t type = 0, id = 0;
        int64_t number = 0;
        FIELDS(type, id, number)
    };
    struct GiftCode
    {
        std::string code, until;
        int32_t debug = 0;
        std::vector<GiftItem> items;
        FIELDS(code, until, debug, OPTIONAL, items)
    };

    std::vector<Access> access;
    std::vector<Setting> settings;
    std::vector<Seasons> seasons;
    std::vector<GrowPack> growPacks;
    std::vector<GiftCode> giftCodes;
    FIELDS(access, settings, seasons, growPacks, giftCodes)

    // Reads a day like "2024-01-01"; none if there is no such day.
    static std::optional<std::chrono::sys_days> ParseDay(const std::string& text);

    static LocalAnswers Load(std::vector<std::string>& problems);
    static LocalAnswers Load();  // logs its problems
};
