// What the program asks of the operating system.
#include "engine/app/Application.h"
#include "engine/base/Log.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>

std::string Application::Version()
{
    return GAME_VERSION;
}
std::string Application::Identifier()
{
    return "org.lanternvale.game";
}
std::string Application::Platform()
{
    return "Linux";
}

// Looks up the system's first preferred language in NAMES. English is the answer for a headless
// run, whatever the machine's settings, and also when there is no locale or its code isn't in the
// table.
std::string Application::SystemLanguage()
{
    static constexpr std::pair<std::string_view, const char*> NAMES[] = {
        {"ar", "Arabic"},     {"cs", "Czech"},    {"da", "Danish"},    {"nl", "Dutch"},      {"fi", "Finnish"},
        {"fr", "French"},     {"de", "German"},   {"el", "Greek"},     {"hu", "Hungarian"},  {"id", "Indonesian"},
        {"it", "Italian"},    {"ja", "Japanese"}, {"ko", "Korean"},    {"nb", "Norwegian"},  {"pl", "Polish"},
        {"pt", "Portuguese"}, {"ro", "Romanian"}, {"ru", "Russian"},   {"es", "Spanish"},    {"sv", "Swedish"},
        {"th", "Thai"},       {"tr", "Turkish"},  {"uk", "Ukrainian"}, {"vi", "Vietnamese"},
    };
    if (IsHeadless())
        return "English";
    std::string language = "en";
    if (SDL_Locale* locales = SDL_GetPreferredLocales())
    {
        // Country and language are copied here because SDL_free below releases the strings
        // together with the list.
        std::string country = locales[0].language && locales[0].country ? locales[0].country : "";
        language = locales[0].language ? locales[0].language : language;
        SDL_free(locales);
        // Chinese isn't in the table because the country decides: "zh" with "TW" gives
        // ChineseTraditional, with "CN" or no country ChineseSimplified.
        if (language == "zh")
            return country == "TW" || country == "HK" || country == "MO" ? "ChineseTraditional" : "ChineseSimplified";
    }
    for (auto& [code, name] : NAMES)
        if (code == language)
            return name;
    return "English";
}

// The game's services may run on this very computer, so the loopback interface is enough.
Application::Reachability Application::NetworkReachability()
{
    ifaddrs* first = nullptr;
    // On failure there is no list to free, so this may return early.
    if (getifaddrs(&first) != 0)
        return Reachability::None;
    bool reaches = false;
    // An interface may have no address at all, so the pointer is tested before the family is read.
    // One running interface with an IPv4 or IPv6 address is enough.
    for (auto* one = first; one; one = one->ifa_next)
        reaches |= one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6) &&
                   (one->ifa_flags & IFF_RUNNING);
    freeifaddrs(first);
    return reaches ? Reachability::LocalNetwork : Reachability::None;
}

// Opens only web pages and mail. Addresses may come from outside, and other kinds could start any program.
void Application::OpenAddress(const std::string& url)
{
    // An address must start with one of these exactly, in lower case. The test comes before the
    // one for headless runs, so a script sees the same refusals as a player.
    constexpr std::string_view KINDS[] = {"https://", "http://", "mailto:"};
    if (std::none_of(std::begin(KINDS), std::end(KINDS), [&](auto kind) { return url.starts_with(kind); }))
        Log::Warning("{} is no address to open", url);
    else if (IsHeadless())
        Log::Info("Would open {}", url);
    else if (SDL_OpenURL(url.c_str()) != 0)
        Log::Warning("{} can't be opened: {}", url, SDL_GetError());
}

// Always writes to the error stream. The message box follows only when that stream is no terminal
// and the run isn't headless, since it blocks until someone closes it.
void Application::ShowFailure(const std::string& message)
{
    std::fprintf(stderr, "%s\n", message.c_str());
    if (IsHeadless() || isatty(STDERR_FILENO))
        return;
    // SDL normally turns SIGTERM into a quit event, which no loop would take while the box is
    // open.
    std::signal(SIGTERM, SIG_DFL);  // ends the program again, as nobody may be there to close the message
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, Options().title.c_str(), message.c_str(), nullptr);
}

void Application::SetClipboard(const std::string& text)
{
    SDL_SetClipboardText(text.c_str());
}

std::string Application::Clipboard()
{
    // SDL hands over a string that the caller must free, hence the copy. Null becomes an empty
    // text.
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}
