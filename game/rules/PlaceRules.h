#pragma once

#include <string>
#include <vector>

// Compares the tables with the valley's map. Each must have what the other names, and quests must lead to something
// that exists.
namespace PlaceRules
{
void Check(std::vector<std::string>& problems);
}
