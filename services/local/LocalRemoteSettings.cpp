/*
 * Answers the game's remote settings from LocalAnswers. Plain settings are copied by key; then the
 * current season and the list of grow packs are added as JSON text. These come last, so they win
 * over a plain setting of the same key.
 */
#include "engine/base/Clock.h"
#include "services/local/LocalAnswers.h"
#include "services/local/LocalServices.h"

#include <chrono>

using namespace std::chrono;

namespace
{
std::string DateNumber(sys_days day)
{
    // Year in four digits, month and day in two each, then six zeros: a fifth of March ends in
    // 0305000000.
    year_month_day date(day);
    return fmt::format("{:04}{:02}{:02}000000", int(date.year()), unsigned(date.month()), unsigned(date.day()));
}

// The season that runs today; empty before the first.
std::string SeasonOf(const LocalAnswers::Seasons& seasons)
{
    auto today = floor<days>(Clock::Now());
    // Also keeps the division and the modulo below from dividing by zero.
    if (today < seasons.firstDay || seasons.days <= 0 || seasons.dataIds.empty())
        return "";
    // With seasons of 30 days, day 70 after the first gives number 2: it starts at day 60, ends at
    // day 90, where the next one starts, and is called "3". Its data id has index 2 modulo their
    // count, so the ids repeat in turn.
    int64_t number = (today - seasons.firstDay).count() / seasons.days;
    sys_days start = seasons.firstDay + days(number * seasons.days);
    Json season{{"data_id", std::to_string(seasons.dataIds[size_t(number) % seasons.dataIds.size()])},
                {"start", DateNumber(start)},
                {"end", DateNumber(start + days(seasons.days))},
                {"season", std::to_string(number + 1)}};
    return season.dump();
}

class LocalRemoteSettings : public RemoteSettings
{
protected:
    Task<Values> Ask() override
    {
        auto answers = LocalAnswers::Load();
        Values values;
        for (auto& setting : answers.settings)
            values[setting.key] = setting.value;
        if (!answers.seasons.empty())
            values["battle_pass"] = SeasonOf(answers.seasons.front());
        Json packs = Json::array();
        for (auto& pack : answers.growPacks)
            packs.push_back(pack.dataId);
        values["grow_pack"] = packs.dump();
        co_return values;
    }
};
}

std::unique_ptr<RemoteSettings> LocalServices::MakeRemoteSettings()
{
    return std::make_unique<LocalRemoteSettings>();
}
