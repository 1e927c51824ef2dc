/*
 * Runs the registered check functions in turn over one shared list of problems, then shortens the
 * paths in it, sorts it and drops repeats.
 */
#include "engine/content/ContentCheck.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace
{
std::vector<ContentCheck::Check>& Checks()
{
    // Created at the first call, so even the initialization of a global in another file can add a
    // check.
    static std::vector<ContentCheck::Check> checks;
    return checks;
}
}

void ContentCheck::Add(Check check)
{
    if (std::find(Checks().begin(), Checks().end(), check) == Checks().end())
        Checks().push_back(check);
}

std::vector<std::string> ContentCheck::Run()
{
    std::vector<std::string> problems;
    for (auto check : Checks())
    {
        try
        {
            check(problems);
        }
        catch (const std::exception& error)
        {
            // What the check reported before it threw stays in the list, and the next checks still
            // run.
            problems.push_back(error.what());
        }
    }
    for (auto& problem : problems)
        for (size_t at; (at = problem.find(Files::ContentFolder() + "/")) != std::string::npos;)
            problem.replace(at, Files::ContentFolder().size(), "content");
    // Mistakes in a file come first, as the other problems may follow from them.
    std::ranges::sort(problems, {}, [](auto& problem) { return std::pair(!problem.starts_with("content/"), problem); });
    problems.erase(std::unique(problems.begin(), problems.end()), problems.end());
    return problems;
}
