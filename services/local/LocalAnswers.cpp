#include "services/local/LocalAnswers.h"

#include "engine/base/Files.h"
#include "engine/content/Table.h"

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
