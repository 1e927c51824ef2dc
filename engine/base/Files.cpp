#include "engine/base/Files.h"

#include "engine/base/Log.h"

#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
std::string s_data, s_content;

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
        ssize_t put = write(file.number, content.data(), content.size());
        if (put <= 0)
            return false;
        content.remove_prefix(size_t(put));
    }
    return file.number >= 0;
}

// Some file systems, of the network and of programs, have no way to wait for the disk. What is written there counts.
bool Sync(const Descriptor& file)
{
    return fsync(file.number) == 0 || errno == EINVAL || errno == ENOTSUP || errno == ENOSYS;
}

// A power cut must not take the names in it back.
void SyncFolder(const fs::path& path)
{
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
        if (got == 0)
            content.resize(done);
        done += size_t(got);
    }
    return content;
}

bool Files::Write(const std::string& path, std::string_view content)
{
    std::string fresh = path + ".new";
    bool written = false;
    {
        Descriptor file{open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644)};
        written = WriteAll(file, content) && Sync(file);
    }
    if (written && std::rename(fresh.c_str(), path.c_str()) == 0)
    {
        SyncFolder(fs::path(path).parent_path());
        return true;
    }
    unlink(fresh.c_str());
    return false;
}

bool Files::Overwrite(const std::string& path, std::string_view content)
{
    Descriptor file{open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0644)};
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
    if (fs::create_directories(path, error))
        for (fs::path made = path; made.has_relative_path();)
            SyncFolder(made = made.parent_path());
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
