/*
 * Reads, replaces, lists and moves files through POSIX calls and std::filesystem, and reports
 * failures by return value. Write and Overwrite first ask HasDataFolder whether another run has
 * put its name into the owner file, and refuse if so. TakeDataFolder draws that name and stores it
 * below the path it is given, while HasDataFolder looks below the path from SetFolders, so both
 * must get the same folder.
 */
#include "engine/base/Files.h"

#include "engine/base/Crypto.h"

#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
std::string s_data, s_content;
std::string s_run;  // this run's name in the OWNER file of the data folder
constexpr const char* OWNER = "/owner";

// Closes its file at the end of the scope; a negative number means that none is open. Don't copy
// one, as both would close the same number.
struct Descriptor
{
    int number;
    ~Descriptor()
    {
        if (number >= 0)
            close(number);
    }
};

bool WriteAll(const Descriptor& file, std::string_view content)
{
    while (file.number >= 0 && !content.empty())
    {
        // One call may take only a part, such as 4096 of 10000 bytes; the loop then goes on with
        // the other 5904.
        ssize_t put = write(file.number, content.data(), content.size());
        if (put <= 0)
            return false;
        content.remove_prefix(size_t(put));
    }
    return file.number >= 0;
}

// Waits until the file is on the disk. Some network and user-space file systems can't wait, so there the write alone
// counts.
bool Sync(const Descriptor& file)
{
    return fsync(file.number) == 0 || errno == EINVAL || errno == ENOTSUP || errno == ENOSYS;
}

// Locks a file or folder for as long as `taken` stays open. Also true where nothing can be locked. Many network drives
// lock files but no folders.
bool Lock(Descriptor& taken, const std::string& path, int how)
{
    // The old lock goes first: flock treats a second opening of the same file as a rival, even
    // within one process.
    if (taken.number >= 0)
        close(taken.number);
    taken.number = open(path.c_str(), how | O_CLOEXEC, 0644);
    // After a failed open, flock fails with EBADF, not EWOULDBLOCK. The result is then true with a
    // negative number, which TakeDataFolder looks at.
    return flock(taken.number, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

// Makes the folder's list of files survive a power cut.
void SyncFolder(const fs::path& path)
{
    // The parent path of a bare file name is empty and means the current folder.
    Descriptor folder{open(path.empty() ? "." : path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)};
    Sync(folder);
}
}

std::optional<std::string> Files::Read(const std::string& path)
{
    Descriptor file{open(path.c_str(), O_RDONLY | O_CLOEXEC)};
    struct stat info;
    if (file.number < 0 || fstat(file.number, &info) != 0 || !S_ISREG(info.st_mode))
        return std::nullopt;
    std::string content(size_t(info.st_size), '\0');
    for (size_t done = 0; done < content.size();)
    {
        ssize_t got = read(file.number, content.data() + done, content.size() - done);
        if (got < 0)
            return std::nullopt;
        // The file has shrunk since fstat: what was read is kept, and the loop ends.
        if (got == 0)
            content.resize(done);
        done += size_t(got);
    }
    return content;
}

bool Files::Write(const std::string& path, std::string_view content)
{
    std::string fresh = path + ".new";
    if (!HasDataFolder())
        return false;
    unlink(fresh.c_str());  // another computer may still write to the old file
    // Holds the first failure, as closing, syncing and unlinking may change errno.
    int error = 0;
    {
        Descriptor file{open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644)};
        if (!WriteAll(file, content) || !Sync(file))
            error = errno;
    }
    if (!HasDataFolder())  // checked again, as writing takes a while
        return false;
    // The rename swaps the content in one step. It must follow Sync, or a power cut could leave
    // the name on an incomplete file.
    if (error == 0 && std::rename(fresh.c_str(), path.c_str()) != 0)
        error = errno;
    if (error == 0)
        SyncFolder(fs::path(path).parent_path());
    else
        unlink(fresh.c_str());
    errno = error;
    return error == 0;
}

bool Files::Overwrite(const std::string& path, std::string_view content)
{
    if (!HasDataFolder())
        return false;
    Descriptor file{open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0644)};
    // Opening doesn't empty the file, so the rest is cut off last: with 4 new bytes over 10 old
    // ones, the last 6 go here.
    return WriteAll(file, content) && ftruncate(file.number, off_t(content.size())) == 0;
}

bool Files::Exists(const std::string& path)
{
    std::error_code error;
    return fs::exists(path, error);
}

bool Files::IsMissing(const std::string& path)
{
    return access(path.c_str(), F_OK) != 0 && (errno == ENOENT || errno == ENOTDIR);
}

bool Files::Remove(const std::string& path)
{
    std::error_code error;
    return fs::remove(path, error);
}

bool Files::Rename(const std::string& from, const std::string& to)
{
    return std::rename(from.c_str(), to.c_str()) == 0;
}

bool Files::CreateFolder(const std::string& path)
{
    std::error_code error;
    fs::path parent = fs::path(path).parent_path();
    // For a/b/c this first climbs to a, then makes each missing folder on the way back.
    if (IsMissing(path) && (parent.empty() || CreateFolder(parent)) && fs::create_directory(path, error))
        SyncFolder(parent);
    // Also true for a folder that was there before; false when a file has that name.
    return fs::is_directory(path, error);
}

std::string Files::SetAside(const std::string& path)
{
    std::string aside = path + ".broken";
    for (int i = 2; Exists(aside); i++)
        aside = path + ".broken" + std::to_string(i);
    return Rename(path, aside) ? aside : "";
}

std::vector<std::string> Files::List(const std::string& folder, std::string_view ending)
{
    std::vector<std::string> found;
    std::error_code error;
    // A missing folder gives an empty list. An error while walking on ends the list with what was
    // found so far.
    for (auto it = fs::recursive_directory_iterator(folder, error); !error && it != fs::recursive_directory_iterator();
         it.increment(error))
        if (it->is_regular_file(error) && it->path().native().ends_with(ending))
            found.push_back(it->path().native());
    std::sort(found.begin(), found.end());
    return found;
}

const std::string& Files::DataFolder()
{
    return s_data;
}
const std::string& Files::ContentFolder()
{
    return s_content;
}

void Files::SetFolders(std::string data, std::string content)
{
    s_data = std::move(data);
    s_content = std::move(content);
}

bool Files::TakeDataFolder(const std::string& path)
{
    // Static, so that the locks last until the program ends or calls this again.
    static Descriptor folder{-1}, owner{-1};
    std::string name = path + OWNER;
    if (!Lock(folder, path, O_RDONLY | O_DIRECTORY) || !Lock(owner, name, O_WRONLY | O_CREAT))
        return false;
    // A backup may have brought the file back read-only, or another user of this machine has made it.
    if (owner.number < 0 && unlink(name.c_str()) == 0)
        Lock(owner, name, O_WRONLY | O_CREAT);
    s_run = Crypto::Sha256(Crypto::RandomBytes(16)).substr(0, 16);
    // The new name goes over the old one before the cut, so the file isn't emptied first: an
    // earlier run would take an empty one for its own.
    if (WriteAll(owner, s_run))
        ftruncate(owner.number, off_t(s_run.size()));
    return true;
}

bool Files::HasDataFolder()
{
    // Without a call of TakeDataFolder there is no name to compare, and the folder counts as ours.
    // So it does when the owner file is gone or empty.
    std::string owner = s_run.empty() ? "" : Read(s_data + OWNER).value_or("");
    bool isOurs = owner.empty() || owner == s_run;
    if (!isOurs)
        errno = ESTALE;
    return isOurs;
}
