#pragma once

#include "engine/base/Log.h"
#include "engine/content/Assets.h"
#include "game/core/Singleton.h"

// A table of balancing numbers, as content/tables holds it. The rows keep their order there, and the first one that
// fits counts.
struct ConfigTable
{
    virtual ~ConfigTable() = default;
};

// The asset key of a table. The key of a character's table ends with the character's id.
template<class Table> const std::string& TableAddress()
{
    static const std::string address = "Runtime.Config." + std::string(ClassName<Table>());
    return address;
}

// A row that keeps its table alive; empty when there is none.
template<class Row> using RowRef = std::shared_ptr<const Row>;

// A list of rows.
template<class T> struct BaseConfig : ConfigTable
{
    using Row = T;
    std::vector<T> items;

    FIELDS(items)
};

#define CONFIG_TABLE(Name, Item)                                                                                       \
    struct Name : BaseConfig<Item>                                                                                     \
    {                                                                                                                  \
    };

// Declares a table whose rows are looked up by one of their members.
#define KEYED_TABLE(Name, Item, key)                                                                                   \
    struct Name : BaseConfig<Item>                                                                                     \
    {                                                                                                                  \
        static constexpr auto KEY = &Item::key;                                                                        \
    };

// The tables of one subject. Each header lists its own at the end.
template<class... T> struct TableList
{
    // Calls visit.operator()<T>() for each table.
    template<class F> static void ForEach(F&& visit) { (visit.template operator()<T>(), ...); }
    static constexpr size_t COUNT = sizeof...(T);
};
template<class... A, class... B> TableList<A..., B...> operator+(TableList<A...>, TableList<B...>)
{
    return {};
}

// The type in which a look-up takes its key: texts are not copied.
template<class T> using KeyArgument = std::conditional_t<std::is_same_v<T, std::string>, std::string_view, T>;
template<class Table> using KeyOf =
    KeyArgument<std::remove_cvref_t<decltype(std::declval<typename Table::Row>().*Table::KEY)>>;

// The first row with that key; empty when there is none.
template<class Table> RowRef<typename Table::Row> FindRow(const Asset<Table>& table, const KeyOf<Table>& key)
{
    for (auto& row : table->items)
        if (row.*Table::KEY == key)
            return {table, &row};
    return nullptr;
}

// The first row, which is the only one that single-row tables have.
template<class Table> RowRef<typename Table::Row> FirstOnlyConfig(const Asset<Table>& table)
{
    if (table && !table->items.empty())
        return {table, &table->items.front()};
    Log::Error("the table {} has no row", ClassName<Table>());
    return nullptr;
}
