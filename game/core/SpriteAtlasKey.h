/*
 * Gives the atlas names as compile-time constants, along with one piece of a picture's name. They
 * are C strings, so == between two of them compares pointers; make one a std::string_view to
 * compare the text.
 */
#pragma once

// The atlases whose pictures code chooses by name.
namespace SpriteAtlasKey
{
constexpr const char* SPRITE_ICON_ATLAS = "SpriteIconAtlas";
constexpr const char* SPRITE_HERO_ATLAS = "SpriteHeroAtlas";
constexpr const char* SKILL_TREE_ATLAS = "SkillTreeAtlas";
constexpr const char* SPRITE_ENEMY_ATLAS = "SpriteEnemyAtlas";
constexpr const char* SPRITE_BUILDING_ATLAS = "SpriteBuildingAtlas";
constexpr const char* SPRITE_PORTAL_ATLAS = "SpritePortalAtlas";
constexpr const char* SPRITE_ICON_SKILL_HERO_ATLAS = "SpriteIconSkillHeroAtlas";
constexpr const char* SPRITE_EQUIPMENT_ICON_ATLAS = "SpriteEquipmentIconAtlas";
constexpr const char* SPRITE_DUNGEON_SCROLL_ATLAS = "SpriteDungeonScrollAtlas";
// This is no atlas: it begins the name of a picture, so number 3 gives "difficulty_3".
constexpr const char* SPRITE_DUNGEON_SCROLL_ATLAS_DIFFICULTY_HINT_POSTFIX = "difficulty_";  // followed by the number
constexpr const char* SPRITE_WORLD_MAP_ATLAS = "SpriteWorldMapAtlas";
constexpr const char* SPRITE_CHALLENGE_ATLAS = "SpriteChallengeAtlas";
constexpr const char* SPRITE_QUEST_ATLAS = "SpriteQuestAtlas";  // names are kinds of quest
constexpr const char* SPRITE_BUILDING_ITEM_ATLAS = "SpriteBuildingItemAtlas";
}
