#pragma once

#include <string>
#include <vector>

// The keys that only code names: effects, shots, marks, sounds, texts. Nobody lists them. Whatever stands in quotes in
// the game's code and is written like a key, in small letters with underscores, must be a word of the content:
//
//     Shot("1014_projectile_skill1", ...)    as it stands
//     fmt::format("sfx_skill_{}", name)      something that has this part
//     entityId + "_projectile"
//
// Keys that are made of a table's rows alone, such as each skill's sound, are the table rules' business (game/rules).
namespace KeysInCode
{
// Reads the rooms below `game` that fight, build and show; elsewhere such words name saved fields and statistics.
void Check(const std::string& game, std::vector<std::string>& problems);

// The other way round: texts that no code, template or table names, and that the table rules didn't ask for. They have
// to run before.
void CheckTexts(const std::string& sources, std::vector<std::string>& problems);
}
