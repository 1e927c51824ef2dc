#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Whole files as bytes. Nothing here throws.
namespace Files
{
std::optional<std::string> Read(const std::string& path);

// The old content stays until the new one is safely on the disk; false when that failed, and errno says why.
bool Write(const std::string& path, std::string_view content);

// In place, without waiting for the disk: a crash may leave half of it. For what also stands elsewhere.
bool Overwrite(const std::string& path, std::string_view content);

bool Exists(const std::string& path);
bool IsMissing(const std::string& path);  // for sure: it is not just that nobody may look
bool Remove(const std::string& path);
bool Rename(const std::string& from, const std::string& to);
bool CreateFolder(const std::string& path);  // with those above it

// Keeps a file that nobody can read under a name that is still free, and answers that name; empty when it stays.
std::string SetAside(const std::string& path);

// All files below a folder with that ending, by name.
std::vector<std::string> List(const std::string& folder, std::string_view ending = "");

// Where the game keeps what the player owns, and where its own content lies.
const std::string& DataFolder();
const std::string& ContentFolder();
void SetFolders(std::string data, std::string content);

// One run at a time has the data folder. Where that can be locked, TakeDataFolder is false while another one has it.
// Where it can't, as on some network drives, the latest run takes it, and Write and Overwrite fail in the one before.
bool TakeDataFolder(const std::string& path);
bool HasDataFolder();
}
