#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Whole files as bytes. Nothing here throws.
namespace Files
{
std::optional<std::string> Read(const std::string& path);

// The old content stays until the new one is safely on the disk. False when that failed; errno then says why.
bool Write(const std::string& path, std::string_view content);

// Writes in place, without waiting for the disk: a crash may leave half of the file. For data that also stands
// elsewhere.
bool Overwrite(const std::string& path, std::string_view content);

bool Exists(const std::string& path);
bool IsMissing(const std::string& path);  // false when the file may exist but can't be looked at
bool Remove(const std::string& path);
bool Rename(const std::string& from, const std::string& to);
bool CreateFolder(const std::string& path);  // with all parent folders

// Renames a file that can't be read to a free name, and returns that name; empty when the renaming failed.
std::string SetAside(const std::string& path);

// All files with that ending in a folder and those below it, sorted by name.
std::vector<std::string> List(const std::string& folder, std::string_view ending = "");

// The folder of the player's data, and the folder of the game's content.
const std::string& DataFolder();
const std::string& ContentFolder();
void SetFolders(std::string data, std::string content);

// Only one run at a time has the data folder. Where the folder can be locked, TakeDataFolder is false while another run
// has it. Where it can't, as on some network drives, the latest run takes the folder, and Write and Overwrite fail in
// the earlier one.
bool TakeDataFolder(const std::string& path);
bool HasDataFolder();
}
