#include "services/local/LocalAnswers.h"

#include "engine/base/Files.h"
#include "engine/content/Table.h"

#include <cstdio>

std::optional<std::chrono::sys_days> LocalAnswers::ParseDay(const std::string& text)
{
    int year = 0;
    unsigned month = 0, day = 0;
    std::sscanf(text.c_str(), "%d-%u-%u", &year, &month, &day);
    std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    return date.ok() ? std::optional(std::chrono::sys_days(date)) : std::nullopt;
}

LocalAnswers LocalAnswers::Load(std::vector<std::string>& problems)
{
    std::string path = Files::ContentFolder() + "/services/local.txt";
    LocalAnswers answers;
    ReadTable(LoadTable(path, problems), path, answers, problems);
    if (answers.access.size() != 1)
        problems.push_back(path + ": there must be one row of access");
    auto expectDay = [&](const std::string& day)
    {
        if (!ParseDay(day))
            problems.push_back(fmt::format("{}: there is no day {}", path, day));
    };
    for (auto& season : answers.seasons)
        expectDay(season.firstDay);
    for (auto& code : answers.giftCodes)
        if (!code.until.empty())
            expectDay(code.until);
    return answers;
}

LocalAnswers LocalAnswers::Load()
{
    std::vector<std::string> problems;
    auto answers = Load(problems);
    for (auto& problem : problems)
        Log::Error("{}", problem);
    return answers;
}
