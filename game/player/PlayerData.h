#pragma once

#include "engine/base/Fields.h"
#include "game/core/DateTime.h"
#include "game/player/DataManager.h"

struct Player;

// Records that several places hold and change are shared objects: an equipped item is the very item of the inventory.
template<class T> using SharedList = std::vector<std::shared_ptr<T>>;

// A list whose records this version may not know, for they come from a later one. Those wait aside: nobody meets them,
// and they are saved with the others.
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

// Empty is stored as nothing.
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

// A part of the player's progress. Each of the fourteen is saved on its own: as a file on the device under the short
// names, as a document in the cloud under the long ones. A member without a cloud name stays on the device.
class BasePlayerComponent
{
public:
    virtual ~BasePlayerComponent() = default;

    OptionalText PlayerId;

    Json strangers;

    // A new day or week has begun; asked of all components in their order.
    virtual void ResetDaily(DateTime /*time*/) {}
    virtual void ResetWeekly(DateTime /*time*/) {}
    // Gives a new player what the members' own values don't.
    virtual void InitNewPlayer() {}
    // Its file was written.
    virtual void PublishChangeData() {}

    virtual void Describe(Fields& f) { f.Add(PlayerId, {"90", "_id"}); }
};

// One subject of the player's data, as the game reads and changes it. Changes are saved by themselves, twice a second.
// Lists and records that a reader gets are the saved ones: who changes them calls a setter afterwards. It has no state
// of its own, for loading exchanges the components.
class PlayerData
{
public:
    static void Save();  // after changing a record directly; all setters call it

protected:
    static Player& Progress();

    template<class T, class V> static void Store(T& member, V&& value)
    {
        member = std::forward<V>(value);
        Save();
    }
    // A sum that would be too large stays at the largest there is.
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
