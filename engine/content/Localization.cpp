/*
 * Looks up texts by table and key in the selected language, reading the files at the first use.
 * The tables, the selected index and a version number are shared by the whole file. Select and
 * Reload replace the tables, raise the version and then announce the change, while LocalizedText
 * keeps a copy of its text until the version differs from the one it noted. Check works apart from
 * this state: it reads every listed language from disk and compares each with the first.
 */
#include "engine/content/Localization.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <filesystem>
#include <map>
#include <set>

namespace
{
using Table = std::map<std::string, std::string, std::less<>>;
using Tables = std::map<std::string, Table, std::less<>>;

std::vector<Localization::Language> s_languages;
Tables s_tables;  // the texts of the selected language
size_t s_selected = 0;
// Grows whenever s_tables is replaced, which tells each LocalizedText that its copy is old.
int s_version = 0;
bool s_isLoaded = false;
// Entries "table/key" already logged, for a missing text or a placeholder without a value. Reload
// clears it; Select does not.
std::set<std::string> s_missing;

std::string Folder()
{
    return Files::ContentFolder() + "/texts/";
}

// Calls `take` with each line's first word and the rest.
template<class F> void ReadLines(const std::string& path, const F& take)
{
    auto content = Files::Read(path);
    // A file that can't be read counts as one without lines; callers get no error.
    if (!content)
        return;
    constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";  // some editors begin files with it
    std::string_view text = *content;
    if (text.starts_with(BYTE_ORDER_MARK))
        text.remove_prefix(BYTE_ORDER_MARK.size());
    for (auto line : Split(text, '\n'))
    {
        line = Trim(line);
        if (line.empty() || line.starts_with('#'))
            continue;
        // Without a blank, find returns npos and min makes it the line's length, so the whole line
        // is the first word and the rest is empty.
        size_t blank = std::min(line.find(' '), line.size());
        take(line.substr(0, blank), Trim(line.substr(blank)));
    }
}

// For reports: "texts/French/Toast.txt:12", or only the file when it lacks the key.
std::string PlaceOf(const std::string& path, std::string_view key)
{
    std::string text = Files::Read(path).value_or("");
    int number = 0;
    for (auto line : Split(text, '\n'))
    {
        number++;
        if (line.substr(0, line.find(' ')) == key)
            return fmt::format("{}:{}", path, number);
    }
    return path;
}

std::string WithLineBreaks(std::string_view text)
{
    std::string out;
    for (size_t i = 0; i < text.size(); i++)
    {
        // At the last character substr returns only that one, so a single backslash at the end
        // stays as it is.
        bool isBreak = text.substr(i, 2) == "\\n";
        out += isBreak ? '\n' : text[i];
        // Skips the n as well, since the pair became one character.
        i += isBreak;
    }
    return out;
}

std::vector<Localization::Language> ReadLanguages()
{
    std::vector<Localization::Language> languages;
    // "fr French Français" gives the display name "French (Français)". With "en English" the own
    // name is taken from the name, and the display name is just "English".
    ReadLines(Folder() + "languages.txt",
              [&](std::string_view code, std::string_view rest)
              {
                  size_t blank = std::min(rest.find(' '), rest.size());
                  std::string name(rest.substr(0, blank)), ownName(Trim(rest.substr(blank)));
                  if (ownName.empty())
                      ownName = name;
                  languages.push_back(
                      {std::string(code), name, ownName, ownName == name ? name : name + " (" + ownName + ")"});
              });
    return languages;
}

// Reads one language without filling its gaps. Mistakes are collected only when `problems` is
// given, so ordinary loading passes over them silently.
Tables ReadTables(const std::string& language, std::vector<std::string>* problems = nullptr)
{
    Tables tables;
    const std::string ending = ".txt", folder = Folder() + language + "/";
    for (auto& path : Files::List(folder, ending))
    {
        // Cuts the folder and the ending off the path: "Toast.txt" in the language's folder
        // becomes the table "Toast".
        std::string name = path.substr(folder.size(), path.size() - folder.size() - ending.size());
        Table& table = tables[name];
        ReadLines(path,
                  [&](std::string_view key, std::string_view text)
                  {
                      // emplace doesn't overwrite, so the first of two equal keys wins.
                      bool isNew = table.emplace(key, WithLineBreaks(text)).second;
                      if (problems && !isNew)
                          problems->push_back(fmt::format("{}: \"{}\" stands twice", PlaceOf(path, key), key));
                      if (problems && !IsValidUtf8(text))
                          problems->push_back(fmt::format("{}: \"{}\" is no UTF-8", PlaceOf(path, key), key));
                      if (problems && text.empty())
                          problems->push_back(fmt::format("{}: \"{}\" has no text", PlaceOf(path, key), key));
                  });
    }
    return tables;
}

// Texts that a language lacks come from the first one.
Tables ReadSelected()
{
    // Selected calls Load, so s_isLoaded must be true before this runs, or the two would call each
    // other without end.
    Tables tables = ReadTables(Localization::Selected().name);
    if (s_selected > 0)
        for (auto& [name, table] : ReadTables(s_languages[0].name))
            tables[name].merge(table);
    return tables;
}

void Load()
{
    if (s_isLoaded)
        return;
    // Set before the reading, because ReadSelected comes back here through Selected.
    s_isLoaded = true;
    s_languages = ReadLanguages();
    if (s_languages.empty())
        Log::Error("{}languages.txt lists no language: there are no texts", Folder());
    s_tables = ReadSelected();
    s_version++;
}

// The pointer leads into s_tables and holds only until Select or Reload replaces them. Returns
// null when the table or the key is missing.
const std::string* Find(std::string_view table, std::string_view key)
{
    Load();
    auto foundTable = s_tables.find(table);
    if (foundTable == s_tables.end())
        return nullptr;
    auto found = foundTable->second.find(key);
    return found == foundTable->second.end() ? nullptr : &found->second;
}

// Placeholders and tags, which must be the same in every language, in any order.
std::multiset<std::string_view> Marks(std::string_view text)
{
    std::multiset<std::string_view> marks;
    for (size_t at = 0; (at = text.find_first_of("{<", at)) != std::string_view::npos; at++)
        if (size_t end = text.find(text[at] == '{' ? '}' : '>', at); end != std::string_view::npos)
            marks.insert(text.substr(at, end + 1 - at));
    return marks;
}

// Whether the text has a placeholder with the number `count` or higher.
bool WantsMoreThan(size_t count, std::string_view text)
{
    // Reads one digit behind each brace. "{0} of {1}" with one argument is true, as 1 >= 1; with
    // two arguments it is false. A brace before anything but a digit doesn't count.
    for (size_t at = 0; (at = text.find('{', at)) != std::string_view::npos; at++)
        if (auto number = ParseNumber<size_t>(text.substr(at + 1, 1)); number && *number >= count)
            return true;
    return false;
}

// Tags are <color=#rrggbb>, or with a colour's name, and <size=24>. Each needs an end.
bool HasWrongTag(std::string_view text)
{
    constexpr std::string_view COLOR = "<color=";
    int open = 0;
    for (auto mark : Marks(text))
    {
        if (!mark.starts_with('<'))
            continue;
        bool isEnd = mark == "</color>" || mark == "</size>";
        // Cuts out what stands between "<color=" and ">": for the 15 characters of <color=#ff0000>
        // that is 15 - 7 - 1 = 7, so "#ff0000".
        bool isColor = mark.starts_with(COLOR) && ParseColor(mark.substr(COLOR.size(), mark.size() - COLOR.size() - 1));
        if (!isEnd && !isColor && !mark.starts_with("<size="))
            return true;
        // Marks come sorted and not in the order of the text, so the sum only compares how many
        // tags begin and how many end.
        open += isEnd ? -1 : 1;
    }
    return open != 0;
}

// "Toast/no_internet", but not "1/2" or "his / her".
bool LooksLikeEntry(std::string_view text)
{
    size_t slash = text.find('/');
    return slash != std::string_view::npos && slash > 0 && text[0] >= 'A' && text[0] <= 'Z' &&
           slash + 1 < text.size() &&
           std::ranges::all_of(text.substr(slash + 1),
                               [](char c) { return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_'; });
}

bool HasOpenMark(std::string_view text)
{
    for (size_t at = 0; (at = text.find_first_of("{<", at)) != std::string_view::npos; at++)
    {
        size_t end = text.find(text[at] == '{' ? '}' : '>', at);
        // Another opening sign before the closing one also counts as open: in "{0 {1}" the second
        // brace at 3 comes before the end at 5.
        if (end == std::string_view::npos || text.find(text[at], at + 1) < end)
            return true;
    }
    return false;
}
}

const std::vector<Localization::Language>& Localization::Languages()
{
    Load();
    return s_languages;
}

// The reference leads into s_languages, which Reload replaces, so don't keep it across a Reload.
const Localization::Language& Localization::Selected()
{
    static const Language NONE;
    Load();
    return s_selected < s_languages.size() ? s_languages[s_selected] : NONE;
}

void Localization::Select(size_t index)
{
    Load();
    if (index == s_selected)
        return;
    s_selected = index;
    s_tables = ReadSelected();
    // The version must rise before the event, so that listeners who call LocalizedText::Get
    // already receive the new texts.
    s_version++;
    Changed().Raise();
}

Event<>& Localization::Changed()
{
    static Event<> changed;
    return changed;
}

std::string Localization::Text(std::string_view table, std::string_view key, const std::vector<std::string>& arguments)
{
    if (const std::string* text = Find(table, key))
    {
        // The insert runs only when a value is lacking, and its result is true just the first
        // time, which keeps a text drawn in each frame from filling the log.
        if (WantsMoreThan(arguments.size(), *text) && s_missing.insert(fmt::format("{}/{}", table, key)).second)
            Log::Error("The text {}/{} has a placeholder that gets no value: {}", table, key, *text);
        return FillPlaceholders(*text, arguments);
    }
    if (s_missing.insert(fmt::format("{}/{}", table, key)).second)
        Log::Error("There is no text {}/{} in {}", table, key, Selected().name);
    return std::string(key);
}

bool Localization::Has(std::string_view table, std::string_view key)
{
    return Find(table, key) != nullptr;
}

bool Localization::HasTable(std::string_view table)
{
    Load();
    return s_tables.contains(table);
}

void Localization::Reload()
{
    // Remembers the code and not the index, as the order in languages.txt may have changed. If the
    // code is gone, the first language is selected.
    std::string code = s_isLoaded ? Selected().code : "";
    s_languages = ReadLanguages();
    s_selected = 0;
    for (size_t i = 0; i < s_languages.size(); i++)
        if (s_languages[i].code == code)
            s_selected = i;
    // Must come before ReadSelected, which would otherwise start a second load through Selected.
    s_isLoaded = true;
    s_tables = ReadSelected();
    s_missing.clear();
    s_version++;
    Changed().Raise();
}

void Localization::Check(std::vector<std::string>& problems)
{
    // Reads the files afresh instead of using s_tables, where missing texts are already filled in
    // from the first language.
    auto languages = ReadLanguages();
    if (languages.empty())
        return problems.push_back(Folder() + "languages.txt lists no language");

    auto report = [&](const std::string& language, const std::string& table, const std::string& key, const char* what)
    {
        std::string place = PlaceOf(fmt::format("{}{}/{}.txt", Folder(), language, table), key);
        problems.push_back(fmt::format("{}: \"{}\" {}", place, key, what));
    };
    // The first language decides which texts must exist.
    Tables wanted = ReadTables(languages[0].name, &problems);
    for (auto& [tableName, table] : wanted)
        for (auto& [key, text] : table)
            if (HasOpenMark(text) || HasWrongTag(text))
                report(languages[0].name, tableName, key,
                       "has a placeholder, tag or colour that is wrong or not closed");
    for (auto& entry : std::filesystem::directory_iterator(Folder()))
        if (std::string name = entry.path().filename();
            entry.is_directory() && !Files::List(entry.path(), ".txt").empty() &&
            std::ranges::find(languages, name, &Language::name) == languages.end())
            problems.push_back(fmt::format("{}languages.txt does not list {}", Folder(), name));
    for (size_t i = 1; i < languages.size(); i++)
    {
        const std::string& name = languages[i].name;
        Tables tables = ReadTables(name, &problems);
        for (auto& [tableName, table] : wanted)
        {
            if (!tables.contains(tableName))
            {
                problems.push_back(fmt::format("{}{}/{}.txt is missing", Folder(), name, tableName));
                continue;
            }
            for (auto& [key, text] : table)
            {
                auto found = tables[tableName].find(key);
                // When the first language's text has an open mark itself, that was reported above,
                // so the comparison is skipped rather than repeated for each language.
                if (found == tables[tableName].end())
                    report(name, tableName, key, "is missing");
                else if (!HasOpenMark(text) && Marks(found->second) != Marks(text))
                    report(name, tableName, key, "has other placeholders or tags than in the first language");
            }
        }
        for (auto& [tableName, table] : tables)
            for (auto& [key, text] : table)
                if (!wanted[tableName].contains(key))
                    report(name, tableName, key, "is not in the first language");
    }
}

// A plain text has no key and is returned directly. For an entry the reference stays the same, but
// its content changes with the first call after a new version.
const std::string& LocalizedText::Get() const
{
    if (!_key.empty())
    {
        Load();
        if (_version != s_version)
        {
            auto* text = Find(_table, _key);
            // Takes the raw text, since Text without arguments would log every numbered
            // placeholder as lacking a value. Only a missing entry goes through Text, which logs
            // it and returns the key.
            _text = text ? *text : Localization::Text(_table, _key);  // code may fill the placeholders later
            _version = s_version;
        }
    }
    return _text;
}

void FieldType<LocalizedText>::Read(const Json& from, LocalizedText& value, Fields& f)
{
    std::string written;
    FieldType<std::string>::Read(from, written, f);
    // Splits at the first slash: "Entity/pub" becomes table "Entity" and key "pub".
    size_t slash = written.find('/');
    std::string table = written.substr(0, slash);
    if (slash == std::string::npos || !Localization::HasTable(table))
    {
        // A slash alone doesn't make an entry, so "his / her" stays plain text. When no tables are
        // loaded at all, even a text in the form of an entry is kept as plain.
        if (LooksLikeEntry(written) && !s_tables.empty())
            throw FieldError("there are no texts \"" + table + "\"");
        value = LocalizedText(written);
        return;
    }
    std::string key = written.substr(slash + 1);
    if (!Localization::Has(table, key))
        throw FieldError("table " + table + " has no text \"" + key + "\"");
    value = LocalizedText(table, key);
}
