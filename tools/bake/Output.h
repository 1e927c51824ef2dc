#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

// One file of the game's content, and how it comes about.
struct Output
{
    std::string path;                   // below the game's content folder
    uint64_t inputs = 0;                // a fingerprint of all that goes into it: it is made again when that changes
    std::function<std::string()> make;  // returns the file's content; runs beside others
};

inline uint64_t Fingerprint(std::string_view data, uint64_t seed = 0)
{
    return std::hash<std::string_view>()(data) ^ (seed * 0x9e3779b97f4a7c15 + (seed >> 7));
}

// Of the sources of the code that makes an output, for instance.
uint64_t FingerprintOf(const std::vector<std::string>& files);

// Makes what is new or changed and removes what no longer belongs there. Returns false when something failed.
bool Make(const std::vector<Output>& outputs, const std::string& folder);
