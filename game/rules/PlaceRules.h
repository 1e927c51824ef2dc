#pragma once

#include <string>
#include <vector>

// Compares the tables with the valley, the first night and the trials. Each must have what the other names, the team
// must get to all of it, and quests must lead to something that exists and lies in no fog by then.
namespace PlaceRules
{
void Check(std::vector<std::string>& problems);
}
