#include "services/local/LocalAnswers.h"

#include "engine/base/Files.h"
#include "engine/content/Table.h"

#include <cstdio>

using namespace std::chrono;

void FieldType<sys_days>::Read(const Json& from, sys_days& value, Fields&)
{
    int y = 0;
    unsigned m = 0, d = 0;
    if (from.is_string())
        std::sscanf(from.get_ref<const std::string&>().c_str(), "%d-%u-%u", &y, &m, &d);
    year_month_day date{year(y), month(m), day(d)};
    if (!date.ok())
        FieldText::Expected("a day like 2024-01-31", from);
    value = date;
}

LocalAnswers LocalAnswers::Load(std::vector<std::string>& problems)
{
    std::string path = Files::ContentFolder() + "/services/local.txt";
    LocalAnswers answers;
    ReadTable(LoadTable(path, problems), path, answers, problems);
    if (answers.access.size() != 1)
        problems.push_back(path + ": there must be one row of access");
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
