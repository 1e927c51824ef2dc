/*
 * Finds the file and the reader for a table's address and gives the table to Assets. ProvideTables
 * registers the loaders; a later request arrives in LoadTableFile or, for skills, in
 * LoadSkillTable. Both cut the address into its parts, read the file and pass the result through
 * Loaded, which logs mistakes and turns a null table into UnknownAsset.
 */
#include "game/config/TableFiles.h"

#include "game/config/AllTables.h"
#include "game/config/SkillTables.h"

namespace
{
const std::string ADDRESS = "Runtime.Config.";

const std::map<std::string_view, TableReader>& Readers()
{
    static const auto readers = []
    {
        std::map<std::string_view, TableReader> all;
        auto add = [&]<class Tables>()
        {
            for (auto& reader : ReadersOf<Tables>())
                all[reader.name] = reader;
        };
        add.operator()<CharacterTables>();
        TableSubjects::ForEach(add);
        return all;
    }();
    return readers;
}

// The part of a key behind `begin`. Throws when the key begins otherwise.
std::string_view Rest(const std::string& key, std::string_view begin)
{
    if (!key.starts_with(begin))
        throw UnknownAsset(key);
    // The view points into `key`, so it must not outlive that string.
    return std::string_view(key).substr(begin.size());
}

// Logs the mistakes for the designer. The game goes on with what could be read.
template<class T>
std::shared_ptr<T> Loaded(std::shared_ptr<T> table, const std::string& key, const std::vector<std::string>& problems)
{
    for (auto& problem : problems)
        Log::Error("{}", problem);
    if (!table)
        throw UnknownAsset(key);
    return table;
}

Asset<SkillDataConfig> LoadSkillTable(const std::string& key)
{
    constexpr std::string_view END = "SkillDataConfig";
    auto name = Rest(key, ADDRESS);
    auto type = name.ends_with(END) ? ParseEnum<SkillType>(name.substr(0, name.size() - END.size())) : std::nullopt;
    std::vector<std::string> problems;
    // Loaded takes the problems by reference, so it sees what ReadSkillFile adds, in whatever
    // order the arguments are evaluated.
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
    // Without an `id`, an empty list is still a valid table.
    if (!id.empty() && lists.value("items", Json::array()).empty())
        return nullptr;
    // Throws std::out_of_range if the file exists but no reader has this name.
    return Readers().at(name).read(lists, path, problems);
}

std::shared_ptr<ConfigTable> LoadTableFile(std::string_view name, const std::string& address)
{
    bool isOfCharacter = false;
    CharacterTables::ForEach([&]<class T>() { isOfCharacter |= name == ClassName<T>(); });
    std::vector<std::string> problems;
    auto id = Rest(address, ADDRESS + std::string(name));
    // What follows the table's name in the address is the id. Tables of characters must have one
    // and others must not; an address that breaks this counts as unknown, and no file is read.
    return Loaded(id.empty() == isOfCharacter ? nullptr : ReadTableFile(name, problems, id), address, problems);
}

void ProvideTables()
{
    for (auto& [name, reader] : Readers())
        reader.provide();
    Assets::Provide<SkillDataConfig>(LoadSkillTable);
}
