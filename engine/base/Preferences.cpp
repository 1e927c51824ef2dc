/*
 * Keeps a JSON object of settings in memory, read from the data folder on first use and written
 * back by Save. The getters and setters go through Values, which loads the file while s_values is
 * null. Changes only set s_changed until Save is called, and Reload drops unsaved ones.
 */
#include "engine/base/Preferences.h"

#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"

namespace
{
Json s_values;  // null until the file is read
bool s_changed = false;

std::string Path()
{
    return Files::DataFolder() + "/preferences.json";
}

Json& Values()
{
    if (!s_values.is_null())
        return s_values;
    // No longer null even if the file is missing, so later calls don't read again.
    s_values = Json::object();
    if (auto text = Files::Read(Path()))
    {
        Json read = ParseJson(*text);
        if (read.is_object())
            s_values = std::move(read);
        else
            Log::Warning("{} can't be read; the preferences begin anew, and it is kept as {}", Path(),
                         Files::SetAside(Path()));
    }
    return s_values;
}

void Set(const std::string& key, Json value)
{
    // A new key starts as null here, so it counts as a change for a text or a number.
    Json& kept = Values()[key];
    s_changed |= kept != value;
    kept = std::move(value);
}
}

std::string Preferences::GetText(const std::string& key, const std::string& otherwise)
{
    auto found = Values().find(key);
    // A value of another type counts as missing.
    return found != Values().end() && found->is_string() ? found->get<std::string>() : otherwise;
}

int32_t Preferences::GetNumber(const std::string& key, int32_t otherwise)
{
    auto found = Values().find(key);
    return found != Values().end() && found->is_number_integer() ? found->get<int32_t>() : otherwise;
}

void Preferences::SetText(const std::string& key, const std::string& value)
{
    Set(key, value);
}
void Preferences::SetNumber(const std::string& key, int32_t value)
{
    Set(key, value);
}
bool Preferences::Has(const std::string& key)
{
    return Values().contains(key);
}
void Preferences::Remove(const std::string& key)
{
    s_changed |= Values().erase(key) > 0;
}

void Preferences::Save()
{
    if (!s_changed)
        return;
    // After a failure the flag stays set, so the next Save tries again. Broken UTF-8 in a text is
    // replaced, as dump would otherwise throw.
    s_changed = !Files::Write(Path(), Values().dump(4, ' ', false, Json::error_handler_t::replace));
    if (s_changed)
        Log::Error("{} can't be written", Path());
}

void Preferences::Reload()
{
    s_values = nullptr;
    s_changed = false;
    if (!Files::Read(Path()) && !Files::IsMissing(Path()))
        throw std::runtime_error(Path() + " can't be read: has it another owner?");
}
