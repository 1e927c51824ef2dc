#pragma once

#include "engine/base/Files.h"
#include "engine/content/Table.h"
#include "game/config/ConfigTable.h"

enum class SkillType : int32_t;
struct SkillDataConfig;

// The files below content/tables. A file bears the name of its table; skills stand in skills/. The tables of all heroes
// are rows of one file, as are those of all enemies and bosses.

std::string TablePath(std::string_view name);

// None when there is no such file, or no such row in it. Characters are asked for by their id.
std::shared_ptr<ConfigTable> ReadTableFile(std::string_view name, std::vector<std::string>& problems,
                                           std::string_view id = {});
template<class T> std::shared_ptr<T> ReadTableFile(std::vector<std::string>& problems, std::string_view id = {})
{
    return std::static_pointer_cast<T>(ReadTableFile(ClassName<T>(), problems, id));
}

// The table with that address in Assets. Its mistakes go to the log; UnknownAsset when there is none.
std::shared_ptr<ConfigTable> LoadTableFile(std::string_view name, const std::string& address);

std::shared_ptr<SkillDataConfig> ReadSkillFile(SkillType type, std::vector<std::string>& problems);

// Makes all tables known to Assets, by their addresses.
void ProvideTables();

// How a table is read and made known to Assets. TableReaders.h makes them.
struct TableReader
{
    std::string_view name;
    std::shared_ptr<ConfigTable> (*read)(const Json& lists, const std::string& path,
                                         std::vector<std::string>& problems);
    void (*provide)();
};
template<class Tables> std::vector<TableReader> ReadersOf();
