#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Json.h"
#include "engine/base/Math.h"
#include "engine/base/Text.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

// One description per class or record serves every reader and writer. Rows and components of the content name their
// members once:
//
//     struct MineLevel { int32_t level = 0; float speed = 1;  FIELDS(level, speed) };
//     struct IronMineLevel : MineLevel { float rust = 0;  MORE_FIELDS(MineLevel, OPTIONAL, rust) };
//
// Saved records say under which short and which cloud name a member is stored:
//
//     void Describe(Fields& f)
//     {
//         f.Add(id, {.save = "0", .cloud = "fragment_id"});
//     }
class Fields;

struct StoredAs
{
    std::string_view save = {};     // the device file's name; empty = not stored there
    std::string_view cloud = {};    // the cloud document's name
    std::string_view content = {};  // the content file's name
};

template<class T>
concept Described = requires(T& t, Fields& f) { t.Describe(f); };

// A value that does not fit its field. Content readers report it and go on; save files fail as a whole.
struct FieldError : std::runtime_error
{
    // The wrong value. Only authors of content see it, as a player's records may hold personal data.
    std::string found;

    explicit FieldError(const std::string& problem, std::string found = {})
        : std::runtime_error(problem), found(std::move(found))
    {
    }
};

// The surroundings of a field in a content file: other objects of the same template, for instance.
class FieldScope
{
public:
    virtual ~FieldScope() = default;
    virtual void Report(const std::string& problem) = 0;
    // For tables, which know the line of each row.
    virtual void ReportAt(int /*line*/, const std::string& problem) { Report(problem); }
};

// Hands each problem to a function.
class ReportingScope : public FieldScope
{
public:
    std::function<void(const std::string&)> report;
    void Report(const std::string& problem) override { report(problem); }
};

// Tables add this member to each row, as the first one: (line of the row, line of its column names).
constexpr std::string_view ROW_PLACE = "@";

// Stands among FIELDS. Tables may leave out the columns for all members after it.
constexpr struct OptionalFields
{
} OPTIONAL;

// How a type of value is read and written. Types that need a way of their own specialise it.
template<class T> struct FieldType;

// Whether all records in a saved value keep what a later version of the game has added to them: see `strangers` below.
template<class T> constexpr bool KEEPS_STRANGERS = !Described<T> || requires(T& record) { record.strangers; };
template<template<class...> class List, class... T> constexpr bool KEEPS_STRANGERS<List<T...>> =
    (KEEPS_STRANGERS<T> && ...);

class Fields
{
public:
    enum class For { Content, Save, Cloud };

    static Fields Reader(const Json& from, For purpose, FieldScope* scope = nullptr)
    {
        Fields f(purpose);
        f._scope = scope;
        f.Begin(from);
        return f;
    }
    // A reader for a record inside this one.
    Fields Inner(const Json& from) const
    {
        Fields f(_purpose);
        f._scope = _scope;
        f._line = _line;
        f.Begin(from);
        return f;
    }
    static Fields Writer(std::string& to, For purpose)
    {
        Fields f(purpose);
        f._to = &to;
        return f;
    }

    template<class T> void Add(T& member, StoredAs names)
    {
        static_assert(KEEPS_STRANGERS<T>, "a saved record needs a member `Json strangers`");
        AddAs(names, member);
    }

    // Adds a member under its own name, as content stores it.
    template<class T> void Add(std::string_view name, T& member) { AddAs({.content = name}, member); }

    // An operation that content can bind an event to, e.g. the end of a tween.
    void Action(std::string_view name, std::function<void()> action)
    {
        if (_action && name == _wanted)
            *_action = std::move(action);
    }

    For Purpose() const { return _purpose; }
    bool IsReading() const { return _from != nullptr; }
    FieldScope* Scope() const { return _scope; }

    // Members of the text that no field has asked for.
    std::vector<std::string> Unknown() const;
    void ReportUnknown() const;

    // Moves the unknown members of a saved record to `strangers`. Returns the part of the text that is in the other
    // form and has to be read, too.
    std::optional<Fields> KeepStrangers(Json& strangers) const;
    void WriteStrangers(const Json& strangers);

    // Finds an action by its name; empty when there is none.
    template<Described T> static std::function<void()> FindAction(T& object, std::string_view name)
    {
        std::function<void()> found;
        Fields f(For::Content);
        f._wanted = name;
        f._action = &found;
        object.Describe(f);
        return found;
    }

    // Adds several members under their own names: f.AddAll(NAMED(speed, rust)).
    template<class... T> void AddAll(std::string_view names, T&... members)
    {
        auto parts = Split(names, ',');
        size_t i = 0;
        _optional = false;
        (AddNext(OwnName(parts[i++]), members), ...);
    }

private:
    explicit Fields(For purpose) : _purpose(purpose) {}

    template<class T> void AddAs(StoredAs names, T& member)
    {
        std::string_view name = _purpose == For::Save    ? names.save
                                : _purpose == For::Cloud ? names.cloud
                                                         : names.content;
        if (name.empty() || _action)
            return;
        if (_to)
        {
            BeginMember(name);
            FieldType<T>::Write(*_to, member, _purpose);
        }
        else if (const Json* value = Find(name); value && (!value->is_null() || AcceptsNull<T>()))
            ReadMember(name, *value, member);
    }

    template<class T> void AddNext(std::string_view name, T& member) { Add(name, member); }
    void AddNext(std::string_view, const OptionalFields&) { _optional = true; }

    static std::string_view OwnName(std::string_view member)
    {
        member = Trim(member.substr(member.rfind('.') + 1));
        return member.starts_with('_') ? member.substr(1) : member;
    }
    template<class T> static constexpr bool AcceptsNull()
    {
        if constexpr (requires { FieldType<T>::ACCEPTS_NULL; })
            return FieldType<T>::ACCEPTS_NULL;
        return false;
    }
    template<class T> void ReadMember(std::string_view name, const Json& value, T& member)
    {
        try
        {
            FieldType<T>::Read(value, member, *this);
        }
        catch (const FieldError& error)
        {
            std::string problem = std::string(name) + ": " + error.what();
            if (!_scope)
                throw FieldError(problem);
            Report(problem + error.found);
        }
    }
    void Begin(const Json& from);
    void Report(const std::string& problem) const;
    const Json* Find(std::string_view name);
    void BeginMember(std::string_view name);

    For _purpose;
    const Json* _from = nullptr;
    std::vector<bool> _known;
    size_t _next = 0;                 // the next value of a list that stands for a record
    int _line = 0, _columnsLine = 0;  // lines in a table's file; 0 elsewhere
    bool _optional = false;
    std::string* _to = nullptr;
    bool _first = true;
    FieldScope* _scope = nullptr;
    std::string_view _wanted;
    std::function<void()>* _action = nullptr;
};

// Members with the names they have in the source: `_length` is "length", and so is `look.length`.
#define NAMED(...) #__VA_ARGS__, __VA_ARGS__

// Describes the members of a content row or component; `_private` ones are read as "private".
#define FIELDS(...)                                                                                                    \
    void Describe(Fields& f)                                                                                           \
    {                                                                                                                  \
        f.AddAll(NAMED(__VA_ARGS__));                                                                                  \
    }

// As FIELDS, for a class that adds members to those of its base.
#define MORE_FIELDS(Base, ...)                                                                                         \
    void Describe(Fields& f)                                                                                           \
    {                                                                                                                  \
        Base::Describe(f);                                                                                             \
        f.AddAll(NAMED(__VA_ARGS__));                                                                                  \
    }

// Reads or writes a whole record. Members that the text lacks stay as they are.
template<class T> void ReadFields(const Json& from, T& value, Fields::For purpose, FieldScope* scope = nullptr)
{
    Fields outer = Fields::Reader(from, purpose, scope);
    FieldType<T>::Read(from, value, outer);
}
template<class T> void WriteFields(std::string& to, const T& value, Fields::For purpose)
{
    FieldType<T>::Write(to, value, purpose);
}

namespace FieldText
{
void Write(std::string& to, bool value);
void Write(std::string& to, int64_t value);
void Write(std::string& to, uint64_t value);
void Write(std::string& to, float value);  // the shortest text that reads back the same
void Write(std::string& to, double value);
void Write(std::string& to, std::string_view value);  // quoted; broken UTF-8 is mended

[[noreturn]] void Expected(const char* what, const Json& found);

// Content files hold every plain value as text: there the field's type decides how it is read.
int64_t ReadInteger(const Json& from, int64_t min, int64_t max, const Fields& f);
double ReadNumber(const Json& from, const Fields& f);
bool ReadBool(const Json& from, const Fields& f);
}

template<> struct FieldType<bool>
{
    static void Read(const Json& from, bool& value, Fields& f) { value = FieldText::ReadBool(from, f); }
    static void Write(std::string& to, const bool& value, Fields::For) { FieldText::Write(to, value); }
};

template<std::integral T> struct FieldType<T>
{
    static void Read(const Json& from, T& value, Fields& f)
    {
        constexpr int64_t MAX = sizeof(T) == 8 ? INT64_MAX : int64_t(std::numeric_limits<T>::max());
        value = T(FieldText::ReadInteger(from, int64_t(std::numeric_limits<T>::min()), MAX, f));
    }
    static void Write(std::string& to, const T& value, Fields::For)
    {
        if constexpr (std::is_signed_v<T>)
            FieldText::Write(to, int64_t(value));
        else
            FieldText::Write(to, uint64_t(value));
    }
};

template<std::floating_point T> struct FieldType<T>
{
    static void Read(const Json& from, T& value, Fields& f) { value = T(FieldText::ReadNumber(from, f)); }
    static void Write(std::string& to, const T& value, Fields::For) { FieldText::Write(to, value); }
};

template<> struct FieldType<std::string>
{
    static void Read(const Json& from, std::string& value, Fields&)
    {
        if (!from.is_string())
            FieldText::Expected("a text", from);
        value = from.get_ref<const std::string&>();
    }
    static void Write(std::string& to, const std::string& value, Fields::For) { FieldText::Write(to, value); }
};

// Enumerations are stored by name in content, by number in saves and documents.
template<NamedEnum T> struct FieldType<T>
{
    static void Read(const Json& from, T& value, Fields& f)
    {
        if (from.is_string())
        {
            auto found = ParseEnum<T>(from.get_ref<const std::string&>());
            if (!found)
                FieldText::Expected("one of its names", from);
            value = *found;
            return;
        }
        int32_t number = 0;
        FieldType<int32_t>::Read(from, number, f);
        value = T(number);
    }
    static void Write(std::string& to, const T& value, Fields::For) { FieldText::Write(to, int64_t(value)); }
};

// A record saved by a later version may hold members that this one does not know. A type with a member `Json strangers`
// keeps them there and saves them again.
template<Described T> struct FieldType<T>
{
    static void Read(const Json& from, T& value, Fields& f)
    {
        // In content a list fills a record's members in their order.
        if (!from.is_object() && !(from.is_array() && f.Purpose() == Fields::For::Content))
            FieldText::Expected("a record", from);
        Fields inner = f.Inner(from);
        value.Describe(inner);
        inner.ReportUnknown();
        if constexpr (requires { value.strangers; })
            for (auto more = inner.KeepStrangers(value.strangers); more; more = more->KeepStrangers(value.strangers))
                value.Describe(*more);
    }
    static void Write(std::string& to, const T& value, Fields::For purpose)
    {
        Fields inner = Fields::Writer(to, purpose);
        to += '{';
        const_cast<T&>(value).Describe(inner);
        if constexpr (requires { value.strangers; })
            inner.WriteStrangers(value.strangers);
        to += '}';
    }
};

template<class T> struct FieldType<std::vector<T>>
{
    static void Read(const Json& from, std::vector<T>& value, Fields& f)
    {
        // In content a single value stands for a list of one.
        std::vector<T> read;
        if (!from.is_array())
        {
            if (f.Purpose() != Fields::For::Content)
                FieldText::Expected("a list", from);
            FieldType<T>::Read(from, read.emplace_back(), f);
        }
        else
        {
            read.reserve(from.size());
            for (auto& element : from)
            {
                if constexpr (std::is_same_v<T, bool>)
                    read.push_back(FieldText::ReadBool(element, f));
                else
                    FieldType<T>::Read(element, read.emplace_back(), f);
            }
        }
        if constexpr (requires { typename T::element_type; })
            std::erase(read, nullptr);  // no list holds empty pointers
        value = std::move(read);
    }
    static void Write(std::string& to, const std::vector<T>& value, Fields::For purpose)
    {
        to += '[';
        for (size_t i = 0; i < value.size(); i++)
        {
            if (i)
                to += ',';
            FieldType<T>::Write(to, value[i], purpose);
        }
        to += ']';
    }
};

// An empty optional is null.
template<class T> struct FieldType<std::optional<T>>
{
    static constexpr bool ACCEPTS_NULL = true;
    static void Read(const Json& from, std::optional<T>& value, Fields& f)
    {
        if (from.is_null())
            value.reset();
        else
            FieldType<T>::Read(from, value.emplace(), f);
    }
    static void Write(std::string& to, const std::optional<T>& value, Fields::For purpose)
    {
        if (value)
            FieldType<T>::Write(to, *value, purpose);
        else
            to += "null";
    }
};

// Shared records are read into new objects.
template<class T> struct FieldType<std::shared_ptr<T>>
{
    static constexpr bool ACCEPTS_NULL = false;  // a member stays as constructed when the text says null
    static void Read(const Json& from, std::shared_ptr<T>& value, Fields& f)
    {
        auto read = from.is_null() ? nullptr : std::make_shared<T>();
        if (read)
            FieldType<T>::Read(from, *read, f);
        value = read;
    }
    static void Write(std::string& to, const std::shared_ptr<T>& value, Fields::For purpose)
    {
        if (value)
            FieldType<T>::Write(to, *value, purpose);
        else
            to += "null";
    }
};

// A map that keeps the order in which its keys were added. For small maps only: a look-up visits every entry.
template<class K, class V> class OrderedMap
{
public:
    using Entry = std::pair<K, V>;

    V* Find(const K& key)
    {
        for (auto& entry : _entries)
            if (entry.first == key)
                return &entry.second;
        return nullptr;
    }
    const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Contains(const K& key) const { return Find(key) != nullptr; }
    V& operator[](const K& key)
    {
        V* found = Find(key);
        return found ? *found : _entries.emplace_back(key, V{}).second;
    }
    bool Remove(const K& key)
    {
        return std::erase_if(_entries, [&](auto& entry) { return entry.first == key; }) > 0;
    }
    void Clear() { _entries.clear(); }
    size_t Size() const { return _entries.size(); }
    bool IsEmpty() const { return _entries.empty(); }
    auto begin() { return _entries.begin(); }
    auto end() { return _entries.end(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }

private:
    std::vector<Entry> _entries;
};

template<class K, class V> struct FieldType<OrderedMap<K, V>>
{
    static void Read(const Json& from, OrderedMap<K, V>& value, Fields& f)
    {
        if (!from.is_object())
            FieldText::Expected("a map", from);
        OrderedMap<K, V> read;
        for (auto& [name, element] : from.items())
        {
            K key{};
            bool isText = std::is_same_v<K, std::string> || f.Purpose() == Fields::For::Content;
            FieldType<K>::Read(isText ? Json(name) : ParseJson(name), key, f);
            FieldType<V>::Read(element, read[key], f);
        }
        value = std::move(read);
    }
    static void Write(std::string& to, const OrderedMap<K, V>& value, Fields::For purpose)
    {
        to += '{';
        bool first = true;
        for (auto& [key, element] : value)
        {
            if (!std::exchange(first, false))
                to += ',';
            if constexpr (std::is_same_v<K, std::string>)
                FieldText::Write(to, std::string_view(key));
            else
                FieldText::Write(to, std::string_view(std::to_string(int64_t(key))));
            to += ':';
            FieldType<V>::Write(to, element, purpose);
        }
        to += '}';
    }
};

// Points are [x, y].
template<> struct FieldType<Vec2>
{
    static void Read(const Json& from, Vec2& value, Fields& f);
    static void Write(std::string& to, const Vec2& value, Fields::For);
};
template<> struct FieldType<Vec2Int>
{
    static void Read(const Json& from, Vec2Int& value, Fields& f);
    static void Write(std::string& to, const Vec2Int& value, Fields::For);
};

// "#rrggbb" or "#rrggbbaa".
template<> struct FieldType<Color>
{
    static void Read(const Json& from, Color& value, Fields&);
    static void Write(std::string& to, const Color& value, Fields::For);
};
std::optional<Color> ParseColor(std::string_view text);  // also takes the plain names white, red, green ...
