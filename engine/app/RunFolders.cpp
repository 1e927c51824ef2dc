/*
 * Settles where a run keeps its data and finds its content, then tells Files both. Prepare takes
 * the data folder from the options, makes a temporary one for a headless run, or uses the user's
 * own. It tests that the folder can be written and claims it for this run before it looks for the
 * content. _passing remembers only a temporary folder, so RemovePassing never deletes one that the
 * options named.
 */
#include "engine/app/RunFolders.h"

#include "engine/base/Files.h"

#include <filesystem>
#include <stdexcept>
#include <thread>

namespace
{
std::string UserDataFolder(const std::string& name)
{
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    // An empty variable counts as unset. With HOME "/home/me" alone, the name "game" gives
    // "/home/me/.local/share/game".
    return (data && *data ? std::string(data)
                          : (home && *home ? std::string(home) : std::string(".")) + "/.local/share") +
           "/" + name;
}
}

void RunFolders::Prepare(AppOptions& options)
{
    if (options.dataFolder.empty() && options.headless)
    {
        // _passing holds a single path, so an earlier temporary folder must go before a new one
        // takes its place.
        RemovePassing();
        std::string pattern = (std::filesystem::temp_directory_path() / (options.folderName + "-XXXXXX")).string();
        // mkdtemp replaces the six X in place, so pattern holds the real path afterwards.
        if (!mkdtemp(pattern.data()))
            throw std::runtime_error("No folder for the run's data can be made in " +
                                     std::filesystem::temp_directory_path().string());
        _passing = options.dataFolder = pattern;
    }
    // Only the user may read the game's own data folder. An existing folder that the user names keeps its rights.
    bool isOurs = options.dataFolder.empty() || Files::IsMissing(options.dataFolder);
    if (options.dataFolder.empty())
        options.dataFolder = UserDataFolder(options.folderName);
    std::string probe = options.dataFolder + "/.writable";
    // isOurs had to be worked out before this line, as a folder created here is no longer missing.
    bool isThere = Files::CreateFolder(options.dataFolder);
    if (std::error_code error; isOurs && isThere)
        std::filesystem::permissions(options.dataFolder, std::filesystem::perms::owner_all, error);
    if (!isThere || !Files::Overwrite(probe, ""))
        throw std::runtime_error("Nothing can be saved in " + options.dataFolder + " (--data names another folder)");
    Files::Remove(probe);
    // A game that was closed a moment ago may still be saving, so this waits a little.
    for (int patience = options.headless ? 0 : 50; !Files::TakeDataFolder(options.dataFolder); patience--)
    {
        // Reached after each refusal. From 50 down to 1 it sleeps 100 ms each time, about 5 s in
        // all; a headless run starts at 0 and gives up at once.
        if (patience <= 0)
            throw std::runtime_error("The game already runs with the data in " + options.dataFolder +
                                     " (--data names another folder)");
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
    // The default lies beside the program's own folder: "/opt/game/bin/game" leads to
    // "/opt/game/content".
    if (options.contentFolder.empty())
        options.contentFolder = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "content";
    if (!Files::Exists(options.contentFolder))
        throw std::runtime_error("The game's content is missing: there is no folder " + options.contentFolder);
    Files::SetFolders(options.dataFolder, options.contentFolder);
}

void RunFolders::RemovePassing()
{
    // The exchange empties _passing, so a second call does nothing. A failed removal is ignored,
    // since the destructor comes through here.
    if (std::error_code error; !_passing.empty())
        std::filesystem::remove_all(std::exchange(_passing, {}), error);
}
