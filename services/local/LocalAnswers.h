#pragma once

#include "engine/base/Fields.h"

#include <chrono>

// A date like "2024-01-31". A date that does not exist is reported as a mistake in its row.
template<> struct FieldType<std::chrono::sys_days>
{
    static void Read(const Json& from, std::chrono::sys_days& value, Fields&);
    static void Write(std::string&, const std::chrono::sys_days&, Fields::For) {}  // content is only read
};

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
        std::chrono::sys_days firstDay;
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
        std::string code;
        std::optional<std::chrono::sys_days> until;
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

    static LocalAnswers Load(std::vector<std::string>& problems);
    static LocalAnswers Load();  // logs its problems
};
