#include "services/ContentUpdates.h"

#include "engine/app/Application.h"
#include "engine/app/Time.h"
#include "engine/base/Crypto.h"
#include "engine/base/Files.h"
#include "engine/content/ContentCheck.h"
#include "engine/content/Localization.h"
#include "engine/physics/Physics2D.h"
#include "engine/tasks/Beside.h"

#include <cstring>
#include <ctime>
#include <filesystem>

namespace fs = std::filesystem;

namespace
{
constexpr const char* CATALOGUE = "catalogue.json";
constexpr const char* USED = "/used";    // holds the note of the update that this device has
constexpr const char* TRIED = "/tried";  // holds the name of an update once for each time that it was tried in vain
constexpr uintmax_t SPARE = 100 << 20;   // bytes of the disk that are left for the player's progress
constexpr double PATIENCE = 10;          // seconds after which the game starts without the rest

std::string Store()
{
    return Files::DataFolder() + "/updates";
}

const std::string& OwnContent()
{
    return Application::Options().contentFolder;
}

// Without hidden files: those belong to the tools.
std::vector<std::string> ListContent(const std::string& folder)
{
    auto files = Files::List(folder);
    std::erase_if(files, [&](auto& path) { return path.find("/.", folder.size()) != path.npos; });
    return files;
}

// When the game's own content last changed, in seconds since 1970.
int64_t OwnTime()
{
    auto latest = fs::file_time_type::min();
    std::error_code error;
    for (auto& path : ListContent(OwnContent()))
        latest = std::max(latest, fs::last_write_time(path, error));
    return std::chrono::duration_cast<std::chrono::seconds>(std::chrono::file_clock::to_sys(latest).time_since_epoch())
        .count();
}

// What the name of an update ends in. It changes with the game and its own content.
std::string MarkOf(int64_t ownTime)
{
    return "-" + Crypto::Sha256(fmt::format("{} {} {}", Application::Version(), OwnContent(), ownTime)).substr(0, 16);
}

// An update's name and size. Some backups lose links, and with them nearly all of an update.
std::string NoteOf(const std::string& name)
{
    uintmax_t bytes = 0;
    std::error_code error;
    for (auto& path : ListContent(Store() + "/" + name))
        bytes += fs::file_size(path, error);
    return fmt::format("{} {}", name, bytes);
}

bool IsBelowFolder(const fs::path& key)
{
    return !key.empty() && key.is_relative() && key.lexically_normal() == key && *key.begin() != "..";
}

void LoadFrom(const std::string& folder)
{
    Files::SetFolders(Files::DataFolder(), folder);
    Physics2D::LoadLayers();
    Localization::Reload();
}

void ExpectRoomFor(size_t bytes)
{
    if (fs::space(Files::DataFolder()).available < bytes + SPARE)
        throw std::runtime_error("the disk is nearly full");
}

// Removes all updates but the one in use and those whose names end so. They may have very many files, so the game does
// not wait for it; when it is closed before the end, the next start goes on.
void Clean(const std::string& used, const std::string& others)
{
    auto remove = [store = Store(), used, others]
    {
        std::error_code error;
        for (auto& update : fs::directory_iterator(store, error))
        {
            std::string name = update.path().filename();
            if (!update.is_directory(error) || name == used || name.ends_with(others))
                continue;
            for (fs::recursive_directory_iterator file(update, error), end; file != end; file.increment(error))
            {
                if (Application::IsQuitting())
                    return;
                if (!fs::is_directory(file->symlink_status(error)))
                    fs::remove(*file, error);
            }
            fs::remove_all(update, error);
        }
    };
    Beside(remove).Forget();
}
}

bool ContentUpdates::File::IsAt(const std::string& path) const
{
    std::error_code error;
    return fs::file_size(path, error) == uintmax_t(size) && !error &&
           Crypto::Sha256(Files::Read(path).value_or("")) == digest;
}

const ContentUpdates::File& ContentUpdates::Find(const std::string& key) const
{
    return *std::ranges::lower_bound(_catalogue.files, key, {}, &File::key);
}

bool ContentUpdates::IsNewer(const std::string& catalogue, int64_t ownTime)
{
    _name = Crypto::Sha256(catalogue).substr(0, 16) + MarkOf(ownTime);
    _folder = Store() + "/" + _name;
    _tries = Files::Read(Store() + TRIED).value_or("");
    if (_name == _used || _tries == _name + _name)
        return false;
    ReadFields(ParseJson(catalogue), _catalogue, Fields::For::Content);
    std::ranges::sort(_catalogue.files, {}, &File::key);
    for (auto& file : _catalogue.files)
        if (!IsBelowFolder(file.key))
            throw std::runtime_error("the catalogue has a file that isn't content: " + file.key);
    return _catalogue.game == Application::Version() && _catalogue.time >= ownTime;
}

void ContentUpdates::ExpectTime() const
{
    if (Time::RealNow() > _began + PATIENCE)
        throw std::runtime_error("it takes too long. The next start goes on with it");
}

Task<bool> ContentUpdates::Check()
{
    _began = Time::RealNow();
    std::string note = Files::Read(Store() + USED).value_or("");
    int64_t ownTime = co_await Beside(OwnTime);
    _used = note.substr(0, note.find(' '));
    if (!_used.ends_with(MarkOf(ownTime)) || note != co_await Beside([used = _used] { return NoteOf(used); }))
    {
        _used.clear();
        Files::Remove(Store() + USED);
    }

    auto catalogue = co_await Fetch(CATALOGUE);
    bool isNewer = catalogue && IsNewer(*catalogue, ownTime);
    Clean(_used, catalogue ? _name : MarkOf(ownTime));  // without a network, half an update waits for the rest
    co_return isNewer;
}

Task<std::vector<std::string>> ContentUpdates::Begin()
{
    ExpectRoomFor(0);
    std::vector<std::string> keys;
    for (auto& file : _catalogue.files)
    {
        co_await NextLoadStep();
        ExpectTime();
        keys.push_back(file.key);
        std::string path = _folder + "/" + file.key, present = Store() + "/" + _used + "/" + file.key;
        // A link was right when an earlier start made it.
        if ((fs::is_symlink(path) && Files::Exists(path)) || file.IsAt(path))
            continue;
        Files::Remove(path);
        Files::CreateFolder(fs::path(path).parent_path());
        if (std::string own = OwnContent() + "/" + file.key; file.IsAt(own))
            fs::create_symlink(own, path);
        else if (file.IsAt(present))
            fs::create_hard_link(present, path);
    }
    co_return keys;
}

int64_t ContentUpdates::DownloadSize(const std::string& key) const
{
    return Files::Exists(_folder + "/" + key) ? 0 : Find(key).size;
}

Task<> ContentUpdates::Download(std::string key)
{
    ExpectTime();
    auto& file = Find(key);
    auto content = co_await Fetch(file.digest);
    if (!content || Crypto::Sha256(*content) != file.digest)
        throw std::runtime_error(key + " is missing or damaged where it was published");
    ExpectRoomFor(content->size());
    // Doesn't wait for the disk, which would take longer than the download. If the power fails, the sizes tell.
    if (!Files::Overwrite(_folder + "/" + key, *content))
        throw std::runtime_error(key + " can't be kept: " + std::strerror(errno));
}

void ContentUpdates::Finish()
{
    // Noted before the check, should the game not survive that. It may also have been closed by force or lost its power
    // meanwhile, so a second try is allowed.
    if (!Files::Write(Store() + TRIED, _tries == _name ? _name + _name : _name))
        throw std::runtime_error("nothing can be written to " + Store());
    LoadFrom(_folder);
    if (auto problems = ContentCheck::Run(); !problems.empty())
    {
        Files::Write(Store() + TRIED, _name + _name);
        std::error_code error;
        fs::remove_all(_folder, error);
        throw std::runtime_error(fmt::format("{} mistakes in it, such as {}", problems.size(), problems[0]));
    }
    _used = _name;
    if (Files::Write(Store() + USED, NoteOf(_name)))
    {
        Files::Remove(Store() + TRIED);
        Clean(_name, _name);
    }
}

void ContentUpdates::Use()
{
    std::string folder = _used.empty() ? OwnContent() : Store() + "/" + _used;
    if (folder != Files::ContentFolder())
        LoadFrom(folder);
}

bool ContentUpdates::Publish(const std::string& content, const std::string& folder)
{
    Catalogue catalogue{Application::Version(), std::time(nullptr), {}};
    bool isWritten = Files::CreateFolder(folder);
    for (auto& path : ListContent(content))
    {
        std::string file = Files::Read(path).value_or(""), digest = Crypto::Sha256(file);
        isWritten = isWritten && Files::Overwrite(folder + "/" + digest, file);
        catalogue.files.push_back({path.substr(content.size() + 1), digest, int64_t(file.size())});
    }
    std::string text;
    WriteFields(text, catalogue, Fields::For::Content);
    return isWritten && Files::Write(folder + "/" + CATALOGUE, text);
}
