#pragma once

#include "game/config/TableFiles.h"

// How the tables of a subject are read. Each subject has a file that compiles the readers of its tables, because one
// file for all would take too long to compile:
//
//     template std::vector<TableReader> ReadersOf<ZoneTables>();    // ZoneTables.cpp

template<class T>
std::shared_ptr<ConfigTable> ReadTableAs(const Json& lists, const std::string& path, std::vector<std::string>& problems)
{
    auto table = std::make_shared<T>();
    ReadTable(lists, path, *table, problems);
    return table;
}

template<class T> void ProvideTable()
{
    Assets::Provide<T>([](const std::string& key)
                       { return std::static_pointer_cast<const T>(LoadTableFile(ClassName<T>(), key)); });
}

template<class Tables> std::vector<TableReader> ReadersOf()
{
    std::vector<TableReader> readers;
    Tables::ForEach([&]<class T>() { readers.push_back({ClassName<T>(), &ReadTableAs<T>, &ProvideTable<T>}); });
    return readers;
}
