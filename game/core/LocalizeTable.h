/*
 * Names the tables once, so that the lookups bound to them in LocalizationUtils.h and the callers
 * of ToLocalized agree on the spelling.
 */
#pragma once

// The tables of texts.
namespace LocalizeTable
{
constexpr const char* GENERAL = "General";
constexpr const char* QUEST = "Quest";
constexpr const char* SHOP = "Shop";
// The one table without a TextsOf object: GetResourceLocalized is a set of overloads, by key or by
// type and id.
constexpr const char* RESOURCE = "Resource";
constexpr const char* STATS = "Stats";
constexpr const char* TREASURE_CHEST = "TreasureChest";
constexpr const char* DUNGEON_GAME_PLAY = "DungeonGamePlay";
constexpr const char* TOAST = "Toast";
constexpr const char* HERO = "Hero";
constexpr const char* UPGRADE_HERO = "UpgradeHero";
constexpr const char* SKILLS = "Skills";
constexpr const char* ENEMY = "Enemy";
constexpr const char* ENTITY = "Entity";
constexpr const char* TELEPORTATION = "Teleportation";
constexpr const char* GACHA = "Gacha";
constexpr const char* TUTORIAL = "Tutorial";
constexpr const char* EQUIPMENT = "Equipment";
constexpr const char* CHALLENGE = "Challenge";
}
