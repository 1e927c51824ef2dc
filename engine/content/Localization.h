#pragma once

#include "engine/base/Event.h"
#include "engine/base/Fields.h"

#include <string>
#include <string_view>
#include <vector>

// The texts that players read: texts/<language>/<Table>.txt, one "key text to the end of the line" each; "\n" breaks
// lines. texts/languages.txt lists the languages in order: code, name and own name, "fr French Français". Lines that
// begin with # are comments.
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
    static const Language& Selected();  // at first the first one; an empty one where there is none
    static void Select(size_t index);
    static Event<>& Changed();

    // "{0}" to "{9}" become the arguments. A missing key shows itself and is logged once.
    static std::string Text(std::string_view table, std::string_view key,
                            const std::vector<std::string>& arguments = {});
    static bool Has(std::string_view table, std::string_view key);
    static bool HasTable(std::string_view table);

    static void Reload();  // reads the files anew and keeps the language
    static void
    Check(std::vector<std::string>& problems);  // tables, keys, placeholders or tags that differ between languages
};

// A text as content writes it: "Entity/pub" names an entry of a table and follows the language, anything else stands
// as it is. Code gives it either a plain text or an entry.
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
    mutable int _version = -1;  // of the texts, when _text was looked up
};

template<> struct FieldType<LocalizedText>
{
    static void Read(const Json& from, LocalizedText& value, Fields& f);  // reports an entry that its table lacks
    static void Write(std::string& to, const LocalizedText& value, Fields::For)
    {
        FieldText::Write(to, std::string_view(value.Get()));
    }
};
