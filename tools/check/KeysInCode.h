#pragma once

#include <string>
#include <vector>

// Checks the keys that only code names: effects, shots, marks, sounds, texts. They are listed nowhere. So every string
// in the game's code that looks like a key, in small letters with underscores, must be a word of the content:
//
//     Shot("1014_projectile_skill1", ...)    the word itself
//     fmt::format("sfx_skill_{}", name)      any word with this part
//     entityId + "_projectile"
//
// Keys that are made only from a table's rows, such as each skill's sound, are checked by the table rules (game/rules).
namespace KeysInCode
{
// Checks all rooms below `game` but config, core and player, where such strings name columns and saved values.
void Check(const std::string& game, std::vector<std::string>& problems);

// The opposite check: finds texts that no code or template names, and no table rule has asked for; and placeholders
// that the code has no value for. The table rules must run first.
void CheckTexts(const std::string& sources, std::vector<std::string>& problems);

// Quests ask for deeds that the game tells of: somewhere it publishes GameActionNotifiedMessage{GameActionType::Hunt,
// ...}.
void CheckQuests(const std::string& game, std::vector<std::string>& problems);
}
