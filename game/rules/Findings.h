#pragma once

#include <fmt/format.h>

#include <map>
#include <set>
#include <string>
#include <vector>

// Collects what the rules find wrong in the content, with its place.
class Findings
{
public:
    explicit Findings(std::vector<std::string>& problems) : _problems(problems) {}

protected:
    // `otherwise` begins with the table and the row, an inner row after the outer one: "StoryQuestConfig: 13: no key
    // comes before it" is told as "content/tables/StoryQuestConfig.txt:28: 13: no key comes before it".
    template<class... A> void Expect(bool holds, fmt::format_string<A...> otherwise, A&&... arguments)
    {
        if (!holds)
            Add(fmt::string_view(otherwise).data(), fmt::format(otherwise, std::forward<A>(arguments)...));
    }

    bool HasFound() const { return !_known.empty(); }

    std::vector<std::string>& _problems;

private:
    // One mistake can break a rule in hundreds of rows, so only a few problems are told and the others are counted.
    struct Broken
    {
        size_t times = 0, last = 0;  // the place of the last one among the problems
        std::string text;
    };

    void Add(const char* rule, const std::string& problem);

    std::map<std::pair<const char*, std::string>, Broken> _broken;  // by rule and file
    std::set<std::string> _known;
};
