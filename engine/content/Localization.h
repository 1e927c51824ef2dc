#pragma once

#include "engine/base/Event.h"

#include <string>
#include <string_view>
#include <vector>

// The texts that players read: texts/<language>/<Table>.txt, one "key text to the end of the line" each; "\n" breaks lines.
// texts/languages.txt lists the languages in order, with their own names.
class Localization
{
public:
    struct Language
    {
        std::string code;        // "en"
        std::string name;        // in English, as the system calls it: "French"
        std::string displayName; // what the player picks: "French (Français)"
    };

    static const std::vector<Language>& Languages();
    static const Language& Selected();
    static void Select(size_t index);
    static Event<>& Changed();

    // "{0}" to "{9}" become the arguments. A missing key shows itself and is logged once.
    static std::string Text(std::string_view table, std::string_view key, const std::vector<std::string>& arguments = {});
    static bool Has(std::string_view table, std::string_view key);

    static void Reload();
    static void Check(std::vector<std::string>& problems);  // keys or placeholders that differ between languages
};
