#pragma once

#include "engine/base/Event.h"
#include "engine/base/Fields.h"

#include <string>
#include <string_view>
#include <vector>

// The texts that players read. Each line of texts/<language>/<Table>.txt holds a key and its text, in which
// "\n" breaks the line. texts/languages.txt lists the languages in order: code, name and own name, "fr French
// Français". Lines that begin with # are comments.
class Localization
{
public:
    struct Language
    {
        std::string code;         // "fr"
        std::string name;         // in English, as the system calls it: "French"
        std::string ownName;      // "Français"
        std::string displayName;  // both: "French (Français)"
    };

    static const std::vector<Language>& Languages();
    static const Language& Selected();  // until Select is called the first one; empty when there are none
    static void Select(size_t index);
    static Event<>& Changed();

    // The arguments replace "{0}" to "{9}". A missing key is logged once and returned in place of its text.
    static std::string Text(std::string_view table, std::string_view key,
                            const std::vector<std::string>& arguments = {});
    static bool Has(std::string_view table, std::string_view key);
    static bool HasTable(std::string_view table);

    static void Reload();  // reads the files again and keeps the language
    // Reports tables, keys, placeholders and tags that differ between languages.
    static void Check(std::vector<std::string>& problems);
};

// A text as content writes it: "Entity/pub" names an entry of a table and follows the selected language; any other text
// stands as it is. Code sets either a plain text or an entry.
class LocalizedText
{
public:
    LocalizedText() = default;
    LocalizedText(std::string plain) : _text(std::move(plain)) {}
    LocalizedText(const char* plain) : _text(plain) {}
    LocalizedText(std::string table, std::string key) : _table(std::move(table)), _key(std::move(key)) {}

    const std::string& Get() const;  // in the selected language

private:
    std::string _table, _key;
    mutable std::string _text;
    mutable int _version = -1;  // the version of all texts when _text was looked up
};

template<> struct FieldType<LocalizedText>
{
    static void Read(const Json& from, LocalizedText& value, Fields& f);  // reports a key that its table lacks
    static void Write(std::string& to, const LocalizedText& value, Fields::For)
    {
        FieldText::Write(to, std::string_view(value.Get()));
    }
};
