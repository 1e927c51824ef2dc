#pragma once

#include "engine/content/Localization.h"
#include "game/core/LocalizeTable.h"
#include "game/core/ResourceData.h"

enum class GameActionType : int32_t;

// Every text of the game comes through here: GetToastLocalized(LocalizeKeys::SHOW_CAPACITY, owned, capacity). Texts and
// numbers after the key fill {0}, {1} and so on. An empty key gives an empty text.
namespace LocalizationUtils
{
// Called at start-up. `selectedLanguage` is the language's name as the player chose it, or empty; then the system's
// language counts, then English.
void InitSelectedLocale(std::string_view selectedLanguage, std::string_view systemLanguage);

template<class... A> std::string ToLocalized(std::string_view table, std::string_view key, const A&... arguments)
{
    return key.empty() ? "" : Localization::Text(table, key, {fmt::to_string(arguments)...});
}

struct TextsOf
{
    const char* table;
    template<class... A> std::string operator()(std::string_view key, const A&... arguments) const
    {
        return ToLocalized(table, key, arguments...);
    }
};
constexpr TextsOf GetGeneralLocalized{LocalizeTable::GENERAL};
constexpr TextsOf GetQuestLocalized{LocalizeTable::QUEST};
constexpr TextsOf GetShopLocalized{LocalizeTable::SHOP};
constexpr TextsOf GetStatLocalized{LocalizeTable::STATS};
constexpr TextsOf GetTreasureChestLocalized{LocalizeTable::TREASURE_CHEST};
constexpr TextsOf GetDungeonGameplayLocalized{LocalizeTable::DUNGEON_GAME_PLAY};
constexpr TextsOf GetToastLocalized{LocalizeTable::TOAST};
constexpr TextsOf GetHeroLocalized{LocalizeTable::HERO};  // by the hero's id
constexpr TextsOf GetUpgradeHeroLocalized{LocalizeTable::UPGRADE_HERO};
constexpr TextsOf GetSkillLocalized{LocalizeTable::SKILLS};
constexpr TextsOf GetEnemyLocalized{LocalizeTable::ENEMY};  // by the enemy's or boss's id
constexpr TextsOf GetEntityLocalized{LocalizeTable::ENTITY};
constexpr TextsOf GetTeleportationLocalized{LocalizeTable::TELEPORTATION};
constexpr TextsOf GetGachaLocalized{LocalizeTable::GACHA};
constexpr TextsOf GetTutorialLocalized{LocalizeTable::TUTORIAL};
constexpr TextsOf GetEquipmentLocalized{LocalizeTable::EQUIPMENT};
constexpr TextsOf GetChallengeLocalized{LocalizeTable::CHALLENGE};

// A resource's name; a hero's fragments bear the hero's name.
template<class... A> std::string GetResourceLocalized(std::string_view key, const A&... arguments)
{
    return ToLocalized(LocalizeTable::RESOURCE, key, arguments...);
}
std::string GetResourceLocalized(ResourceType type, int32_t id);
std::string GetResourceDescriptionLocalized(ResourceType type, int32_t id);  // fragments have none

std::string GetArrivedLocalized(int64_t number);         // "+12"; if nothing arrived, that the stores are full
std::string GetShortageLocalized(ResourceType missing);  // "Not enough: Wood. From trees and the wood camp."

// Where to look for a resource that a quest wants; empty for most.
std::string GetResourceLocalizedForQuest(ResourceType type);

std::string GetUnlockedFeatureLocalized(const std::string& key, bool isDescription, const auto&... arguments)
{
    return GetEntityLocalized(isDescription ? key + "_description" : key, arguments...);
}

std::string GetLoginSuccessLocalized(int32_t authMethod);

// "Collect 30 Wood": what the target means depends on the kind of quest.
std::string GetQuestDescription(GameActionType type, const std::string& targetId, int64_t number);
}
