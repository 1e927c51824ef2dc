#pragma once

#include "engine/base/Files.h"
#include "engine/content/Table.h"
#include "game/config/ConfigTable.h"

enum class SkillType : int32_t;
struct SkillDataConfig;

// The path of a table's file below content/tables. A file has the name of its table; those of skills are in skills/.
// The tables of all heroes are rows of one file, as are those of all enemies and those of all bosses.

std::string TablePath(std::string_view name);

// Nothing when the file does not exist, or has no row for `id`. Only tables of characters need the `id`.
std::shared_ptr<ConfigTable> ReadTableFile(std::string_view name, std::vector<std::string>& problems,
                                           std::string_view id = {});
template<class T> std::shared_ptr<T> ReadTableFile(std::vector<std::string>& problems, std::string_view id = {})
{
    return std::static_pointer_cast<T>(ReadTableFile(ClassName<T>(), problems, id));
}

// The table that Assets know by this address. Its mistakes go to the log. Throws UnknownAsset when there is no such
// table.
std::shared_ptr<ConfigTable> LoadTableFile(std::string_view name, const std::string& address);

std::shared_ptr<SkillDataConfig> ReadSkillFile(SkillType type, std::vector<std::string>& problems);

// Makes all tables known to Assets, by their addresses.
void ProvideTables();

// How to read a table and make it known to Assets. TableReaders.h makes these records.
struct TableReader
{
    std::string_view name;
    std::shared_ptr<ConfigTable> (*read)(const Json& lists, const std::string& path,
                                         std::vector<std::string>& problems);
    void (*provide)();
};
template<class Tables> std::vector<TableReader> ReadersOf();
