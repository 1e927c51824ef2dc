#pragma once

#include "engine/base/Fields.h"
#include "game/core/DateTime.h"
#include "game/player/DataManager.h"

struct Player;

// Records that are used in several places are shared objects: an equipped item is the very item in the inventory.
template<class T> using SharedList = std::vector<std::shared_ptr<T>>;

// A list that may hold records of a later version which this one doesn't know. Those are kept in `strangers`: the game
// never sees them, but they are saved with the others.
template<class T> struct KeptList : SharedList<T>
{
    SharedList<T> strangers;

    using SharedList<T>::operator=;

    template<class F> void SetAside(const F& isStranger)
    {
        auto known = std::stable_partition(this->begin(), this->end(), isStranger);
        strangers.insert(strangers.end(), this->begin(), known);
        this->erase(this->begin(), known);
    }
};

template<class T> struct FieldType<KeptList<T>>
{
    static void Read(const Json& from, KeptList<T>& value, Fields& f)
    {
        FieldType<SharedList<T>>::Read(from, value, f);
    }
    static void Write(std::string& to, const KeptList<T>& value, Fields::For purpose)
    {
        SharedList<T> all = value;
        all.insert(all.end(), value.strangers.begin(), value.strangers.end());
        FieldType<SharedList<T>>::Write(to, all, purpose);
    }
};

// An empty text is stored as null.
struct OptionalText : std::string
{
    using std::string::string;
    OptionalText() = default;
    OptionalText(std::string text) : std::string(std::move(text)) {}
};

template<> struct FieldType<OptionalText>
{
    static void Read(const Json& from, OptionalText& value, Fields& f)
    {
        if (from.is_null())
            value.clear();
        else
            FieldType<std::string>::Read(from, value, f);
    }
    static void Write(std::string& to, const OptionalText& value, Fields::For purpose)
    {
        if (value.empty())
            to += "null";
        else
            FieldType<std::string>::Write(to, value, purpose);
    }
};

// A part of the player's progress. Each of the fourteen is saved separately: as a file on the device, with short member
// names, and as a document in the cloud, with long ones. A member without a cloud name stays on the device.
class BasePlayerComponent
{
public:
    virtual ~BasePlayerComponent() = default;

    OptionalText PlayerId;

    Json strangers;

    // Called on all components, in their order, when a new day or week has begun.
    virtual void ResetDaily(DateTime /*time*/) {}
    virtual void ResetWeekly(DateTime /*time*/) {}
    // Sets what a new player has beyond the members' default values.
    virtual void InitNewPlayer() {}

    virtual void Describe(Fields& f) { f.Add(PlayerId, {"90", "_id"}); }
};

// One subject of the player's data, as the game reads and changes it. Changes are saved automatically, twice a second.
// Lists and records that a getter returns are the saved ones: after changing one directly, call a setter or Save().
// Subjects have no state of their own, because loading replaces the components.
class PlayerData
{
public:
    static void Save();  // call this after changing a record directly; all setters do

protected:
    static Player& Progress();

    template<class T, class V> static void Store(T& member, V&& value)
    {
        member = std::forward<V>(value);
        Save();
    }
    // A sum beyond the type's range stays at its limit.
    template<std::integral T> static T Sum(T value, T by)
    {
        T sum = 0;
        if (__builtin_add_overflow(value, by, &sum))
            sum = by > 0 ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
        return sum;
    }
    template<std::integral T> static void Change(T& member, T by) { Store(member, Sum(member, by)); }
    template<class T> static void Append(std::vector<T>& list, const T& value)
    {
        list.push_back(value);
        Save();
    }
    template<class T> static bool Holds(const std::vector<T>& list, const auto& value)
    {
        return std::ranges::find(list, value) != list.end();
    }
};
