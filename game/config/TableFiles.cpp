#include "game/config/TableFiles.h"

#include "game/config/AllTables.h"
#include "game/config/SkillTables.h"

namespace
{
using Reader = std::shared_ptr<ConfigTable> (*)(const Json& lists, const std::string& path,
                                                std::vector<std::string>& problems);

template<class T>
std::shared_ptr<ConfigTable> Read(const Json& lists, const std::string& path, std::vector<std::string>& problems)
{
    auto table = std::make_shared<T>();
    ReadTable(lists, path, *table, problems);
    return table;
}

const std::map<std::string_view, Reader>& Readers()
{
    static const auto readers = []
    {
        std::map<std::string_view, Reader> all;
        auto add = [&]<class T>() { all[ClassName<T>()] = &Read<T>; };
        SingleTables::ForEach(add);
        CharacterTables::ForEach(add);
        return all;
    }();
    return readers;
}

// The rest of a key after `begin`; throws when the key is another.
std::string_view Rest(const std::string& key, std::string_view begin)
{
    if (!key.starts_with(begin))
        throw UnknownAsset(key);
    return std::string_view(key).substr(begin.size());
}

// A mistake is for the designer; the game goes on with what it could read.
template<class T>
Asset<T> Loaded(std::shared_ptr<T> table, const std::string& key, const std::vector<std::string>& problems)
{
    for (auto& problem : problems)
        Log::Error("{}", problem);
    if (!table)
        throw UnknownAsset(key);
    return table;
}

Asset<SkillDataConfig> LoadSkillTable(const std::string& key)
{
    constexpr std::string_view BEGIN = "Runtime.Config.", END = "SkillDataConfig";
    auto name = Rest(key, BEGIN);
    auto type = name.ends_with(END) ? ParseEnum<SkillType>(name.substr(0, name.size() - END.size())) : std::nullopt;
    std::vector<std::string> problems;
    return Loaded(type ? ReadSkillFile(*type, problems) : nullptr, key, problems);
}
}

std::string TablePath(std::string_view name)
{
    return Files::ContentFolder() + "/tables/" + std::string(name) + ".txt";
}

std::shared_ptr<ConfigTable> ReadTableFile(std::string_view name, std::vector<std::string>& problems,
                                           std::string_view id)
{
    std::string path = TablePath(name);
    if (!Files::Exists(path))
        return nullptr;
    Json lists = LoadTable(path, problems, id);
    if (!id.empty() && lists.value("items", Json::array()).empty())
        return nullptr;
    return Readers().at(name)(lists, path, problems);
}

void ProvideTables()
{
    SingleTables::ForEach(
        []<class T>()
        {
            Assets::Provide<T>(
                [](const std::string& key)
                {
                    std::vector<std::string> problems;
                    return Loaded(Rest(key, TableAddress<T>()).empty() ? ReadTableFile<T>(problems) : nullptr, key,
                                  problems);
                });
        });
    CharacterTables::ForEach(
        []<class T>()
        {
            Assets::Provide<T>(
                [](const std::string& key)
                {
                    std::vector<std::string> problems;
                    auto id = Rest(key, TableAddress<T>());
                    return Loaded(id.empty() ? nullptr : ReadTableFile<T>(problems, id), key, problems);
                });
        });
    Assets::Provide<SkillDataConfig>(LoadSkillTable);
}
