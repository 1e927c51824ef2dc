#include "tools/check/KeysInCode.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/Localization.h"
#include "engine/drawing/AtlasFile.h"
#include "game/config/TableFiles.h"
#include "game/rules/TableRules.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

namespace
{
// These rooms name columns, saved values and online services, not content.
const std::set<std::string, std::less<>> NAMING_OTHERS = {"config", "core", "player"};

// Pieces of keys that are put together somewhere else, and a name in the remote settings.
const std::set<std::string_view> OTHERS = {"up_left", "up_right", "down_left", "down_right", "data_id"};

bool IsSmall(char c)
{
    return c >= 'a' && c <= 'z';
}
bool IsOfWord(char c)
{
    return IsSmall(c) || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
}

// Content

using Words = std::set<std::string, std::less<>>;

void AddWords(std::string_view line, Words& words)
{
    line = line.substr(0, std::min(line.find("# "), line.size()));
    for (size_t at = 0, end; at < line.size(); at = end + 1)
    {
        end = at;
        while (end < line.size() && IsOfWord(line[end]))
            end++;
        if (end > at)
            words.emplace(line.substr(at, end - at));
    }
}

Words WordsOfContent()
{
    Words words;
    const std::string content = Files::ContentFolder();
    for (auto* folder : {"/templates", "/scenes", "/tables", "/texts", "/animations"})
        for (auto& path : Files::List(content + folder, ".txt"))
        {
            std::string text = Files::Read(path).value_or("");
            for (auto line : Split(text, '\n'))
                AddWords(line, words);
        }
    for (auto& path : Files::List(content + "/atlases", ".atlas"))
        for (auto& picture : AtlasFile::Read(path).pictures)
            AddWords(picture.key, words);
    for (auto& path : Files::List(content + "/sounds", ".ogg"))
    {
        std::string name = path.substr(path.rfind('/') + 1);
        name.resize(name.rfind('.'));
        words.insert(name);
        if (size_t variant = name.find_last_not_of("0123456789"); name[variant] == '_')  // name_1, name_2 ...
            words.insert(name.substr(0, variant));
    }
    return words;
}

// Code

bool LooksLikeKey(std::string_view text)
{
    bool isInBraces = false;
    for (char c : text)
    {
        if (!isInBraces && c != '{' && !IsOfWord(c))
            return false;
        isInBraces = c == '{' || (isInBraces && c != '}');
    }
    size_t first = text.find_first_not_of('_');
    return first != text.npos && !(text[first] >= 'A' && text[first] <= 'Z') && text.find('_') != text.npos &&
           std::ranges::any_of(text, IsSmall);
}

std::vector<std::string_view> QuotedIn(std::string_view line)
{
    std::vector<std::string_view> texts;
    for (size_t at = 0; at < line.size(); at++)
    {
        if (line.substr(at).starts_with("//") || line.substr(at).starts_with("#include"))
            break;
        if (line[at] != '"')
            continue;
        size_t begin = ++at;
        while (at < line.size() && line[at] != '"')
            at += line[at] == '\\' ? 2 : 1;
        texts.push_back(line.substr(begin, at - begin));
    }
    return texts;
}

// How many placeholders the code fills in the texts that it names: GetToastLocalized(LocalizeKeys::SHOW_CAPACITY, a, b)
// fills two. `keys` has the key of each such constant.
void CountFilled(std::string_view code, const std::map<std::string, std::string, std::less<>>& keys,
                 std::map<std::string, int, std::less<>>& filled)
{
    constexpr std::string_view CALL = "Localized(";
    for (size_t at = 0; (at = code.find(CALL, at)) != code.npos;)
    {
        size_t end = at += CALL.size(), first = 0;
        int depth = 0, commas = 0;
        for (; end < code.size() && depth >= 0; end++)
        {
            char c = code[end];
            depth += (c == '(' || c == '{') - (c == ')' || c == '}');
            if ((depth == 0 && c == ',' && ++commas == 1) || (depth < 0 && commas == 0))
                first = end;
        }
        Words words;
        AddWords(code.substr(at, first - at), words);
        for (auto& word : words)
        {
            auto named = keys.find(word);
            auto& most = filled[named == keys.end() ? word : named->second];
            most = std::max(most, commas);
        }
    }
}

// Whether a word contains `part` as a whole, between underscores.
bool Has(std::string_view word, std::string_view part)
{
    for (size_t at = word.find(part); at != word.npos; at = word.find(part, at + 1))
        if ((at == 0 || word[at - 1] == '_') && (at + part.size() == word.size() || word[at + part.size()] == '_'))
            return true;
    return false;
}

bool IsKnown(std::string_view key, const Words& words)
{
    if (key.find('{') == key.npos && key.front() != '_' && key.back() != '_')
        return words.contains(key) || OTHERS.contains(key);
    while (!key.empty())
    {
        size_t end = std::min(key.find('{'), key.size());
        std::string_view part = key.substr(0, end);
        key.remove_prefix(std::min(key.find('}', end), key.size() - 1) + 1);
        part.remove_prefix(std::min(part.find_first_not_of('_'), part.size()));
        part = part.substr(0, part.find_last_not_of('_') + 1);
        if (!part.empty() && std::ranges::none_of(words, [&](auto& word) { return Has(word, part); }))
            return false;
    }
    return true;
}

void CheckFile(const std::string& path, const std::string& name, const Words& words, std::vector<std::string>& problems)
{
    std::string text = Files::Read(path).value_or("");
    int number = 0;
    for (auto line : Split(text, '\n'))
    {
        number++;
        for (auto key : QuotedIn(line))
            if (LooksLikeKey(key) && !IsKnown(key, words))
                problems.push_back(fmt::format("{}:{}: the content has nothing called \"{}\"", name, number, key));
    }
}
}

void KeysInCode::Check(const std::string& game, std::vector<std::string>& problems)
{
    auto words = WordsOfContent();
    for (auto* kind : {".h", ".cpp"})
        for (auto& path : Files::List(game, kind))
            if (std::string name = path.substr(game.size() + 1);
                !NAMING_OTHERS.contains(name.substr(0, name.find('/'))))
                CheckFile(path, "game/" + name, words, problems);
}

void KeysInCode::CheckTexts(const std::string& sources, std::vector<std::string>& problems)
{
    std::map<std::string, std::string, std::less<>> keys;
    std::string constants = Files::Read(sources + "/game/core/LocalizeKeys.h").value_or("");
    for (auto line : Split(constants, '\n'))
        if (auto quoted = QuotedIn(line); line.starts_with("constexpr") && !quoted.empty())
        {
            auto name = line.substr(0, line.find(" ="));
            keys.emplace(name.substr(name.rfind(' ') + 1), quoted[0]);
        }
    Words quoted;
    std::map<std::string, int, std::less<>> filled;
    for (auto* room : {"/game", "/services"})
        for (auto* kind : {".h", ".cpp"})
            for (auto& path : Files::List(sources + room, kind))
            {
                std::string text = Files::Read(path).value_or("");
                for (auto line : Split(text, '\n'))
                    for (auto words : QuotedIn(line))
                        quoted.emplace(words);
                CountFilled(text, keys, filled);
            }
    std::string templates;
    for (auto* folder : {"/templates", "/scenes"})
        for (auto& path : Files::List(Files::ContentFolder() + folder, ".txt"))
            templates += Files::Read(path).value_or("");

    for (auto& path : Files::List(Files::ContentFolder() + "/texts/" + Localization::Languages().at(0).name, ".txt"))
    {
        std::string table = std::filesystem::path(path).stem(), text = Files::Read(path).value_or("");
        if (text.starts_with("\xEF\xBB\xBF"))  // a mark that some editors write at the start of a file
            text.erase(0, 3);
        int number = 0;
        for (auto line : Split(text, '\n'))
        {
            number++;
            std::string key(line.substr(0, line.find(' '))), entry = table + "/" + key;
            if (!key.empty() && key[0] != '#' && !quoted.contains(key) && !TableRules::ExpectedTexts.contains(entry) &&
                templates.find(entry) == templates.npos && templates.find("Key=" + key) == templates.npos)
                problems.push_back(fmt::format("{}:{}: nothing shows \"{}\"", path, number, key));
            auto known = filled.find(key);
            for (size_t at = 0; known != filled.end() && (at = line.find('{', at)) != line.npos; at++)
                if (auto mark = line.substr(at + 1, 1); mark >= std::to_string(known->second))
                    problems.push_back(
                        fmt::format("{}:{}: the game has no value for {{{}}} in \"{}\"", path, number, mark, key));
        }
    }
}

void KeysInCode::CheckQuests(const std::string& game, std::vector<std::string>& problems)
{
    std::string code;
    for (auto& path : Files::List(game, ".cpp"))
        code += Files::Read(path).value_or("");
    for (auto* table : {"StoryQuestConfig", "DailyQuestConfig", "WeeklyQuestConfig"})
    {
        std::vector<std::string> reportedBefore;
        std::string path = TablePath(table);
        for (auto& row : LoadTable(path, reportedBefore).value("items", Json::array()))
            if (std::string deed = row.value("questType", "");
                code.find("GameActionNotifiedMessage{GameActionType::" + deed + ",") == code.npos)
                problems.push_back(fmt::format("{}:{}: no code publishes {}: this quest would never be done", path,
                                               row[std::string(ROW_PLACE)][0].get<int>(), deed));
    }
}
