#pragma once

#include <cstdint>
#include <string>

// Small settings of this device, kept in one file of the data folder.
namespace Preferences
{
std::string GetText(const std::string& key, const std::string& otherwise = "");
void SetText(const std::string& key, const std::string& value);
int32_t GetNumber(const std::string& key, int32_t otherwise = 0);
void SetNumber(const std::string& key, int32_t value);
bool Has(const std::string& key);
void Remove(const std::string& key);
void Save();  // quitting saves, too

// To be called when the data folder has changed. Throws a std::runtime_error when the file exists but can't be read.
void Reload();
}
