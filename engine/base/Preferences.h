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
void Save();    // also done on quitting
void Reload();  // after the data folder changed; throws a std::runtime_error when they are there but can't be read
}
