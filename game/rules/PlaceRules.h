#pragma once

#include <string>
#include <vector>

// Compares the tables with the valley's map: what either names must be in the other, and quests lead to what is there.
namespace PlaceRules
{
void Check(std::vector<std::string>& problems);
}
