/*
 * Names scenes, windows, sprites, assets, preferences and effects by text, and colliders' layers
 * by number. The compiler checks a constant's name but not its text, so a text that doesn't match
 * the content shows itself only when it is used. Some texts are complete keys, some are formats
 * whose {0} must be filled in first, and the atlas names become keys through GetSpriteKey. They
 * are plain const char*, so == between two of them compares addresses; make one a std::string_view
 * to compare the words.
 */
#pragma once

#include "game/core/GameTypes.h"

#include <string>
#include <string_view>

// The fixed keys of the game's content, spelt once. They bind the content files as much as the code.

namespace SceneName
{
constexpr const char* TUTORIAL_MAP_SCENE_NAME = "TutorialMap";
constexpr const char* WORLD_MAP_SCENE_NAME = "WorldMap";
constexpr const char* DUNGEON_MAP_SCENE_NAME = "DungeonMap";
constexpr const char* GOLDEN_CHALLENGE_MAP_SCENE_NAME = "GoldenChallengeMap";
constexpr const char* TOWER_TRIAL_CHALLENGE_MAP_SCENE_NAME = "TowerTrialChallengeMap";
}

// Objects that hold the stacks of windows.
namespace ContainerKey
{
constexpr const char* SCREEN_CONTAINER_LAYER_NAME = "ScreensContainer";
constexpr const char* MODAL_CONTAINER_LAYER_NAME = "ModalsContainer";
}

namespace ScreenId
{
constexpr const char* HERO_SELECTION = "prefab_screen_hero_selection";
constexpr const char* MINIMAP = "prefab_screen_minimap";
}

namespace ModalId
{
constexpr const char* CHEAT = "prefab_modal_cheat";
constexpr const char* QUIT_GAME = "prefab_modal_quit_game";
constexpr const char* WORLD_RESULT = "prefab_modal_world_result";
constexpr const char* HERO_INFO = "prefab_modal_hero_info";
constexpr const char* HERO_SKILL = "prefab_modal_hero_skill";
constexpr const char* TREASURE_CHEST = "prefab_modal_treasure_chest";
constexpr const char* MANAGE_HEROES = "prefab_modal_manage_heroes";
constexpr const char* SETTING = "prefab_modal_setting";
constexpr const char* SELECT_LANGUAGE = "prefab_modal_select_language";
constexpr const char* REWARD_DUNGEON = "prefab_modal_reward_dungeon";
constexpr const char* REWARD_DUNGEON_FAIL = "prefab_modal_reward_dungeon_fail";
// The text has the words in another order than the constant, so look for revive_dungeon in the
// content. WORLD_REVIVE below follows the same pattern with revive_world.
constexpr const char* REWARD_DUNGEON_REVIVE = "prefab_modal_revive_dungeon";
constexpr const char* INSUFFICIENT_GEMS = "prefab_modal_insufficient_gem";
constexpr const char* QUEST = "prefab_modal_quest";
constexpr const char* WORLD_REVIVE = "prefab_modal_revive_world";
constexpr const char* SKILL_TREE = "prefab_modal_skill_tree";
constexpr const char* SHOP = "prefab_modal_shop";
constexpr const char* FLASH_SALE = "prefab_modal_flashsale";
// Not the same window as NOT_ENOUGH_RESOURCE at the end of this list, whose text ends in _alert;
// the two names are easily confused.
constexpr const char* INSUFFICIENT_RESOURCE = "prefab_modal_insufficient_resource_upgrade";
constexpr const char* GACHA_HERO = "prefab_modal_gacha_hero";
constexpr const char* TELEPORTATION_PORTAL = "prefab_modal_teleportation_portal";
constexpr const char* REFRESH_GACHA = "prefab_modal_refresh_gacha";
constexpr const char* NOTIFICATION = "prefab_modal_popup_notification";
constexpr const char* EQUIPMENT_MANAGER = "prefab_modal_equipment_manager";
constexpr const char* EQUIPMENT_INFO = "prefab_modal_equipment_item_info";
constexpr const char* CHALLENGE = "prefab_modal_challenge";
constexpr const char* GIFT_CODE = "prefab_modal_gift_code";
constexpr const char* GOLDEN_CHALLENGE_SELECT = "prefab_modal_golden_challenge_select";
constexpr const char* GOLDEN_CHALLENGE_RESULT = "prefab_modal_golden_challenge_result";
constexpr const char* TOWER_TRIAL_CHALLENGE_MODE_SELECT = "prefab_modal_tower_trial_challenge_mode_select";
constexpr const char* TOWER_TRIAL_CHALLENGE_FLOOR_SELECT = "prefab_modal_tower_trial_challenge_floor_select";
constexpr const char* TOWER_TRIAL_CHALLENGE_WIN_RESULT = "prefab_modal_tower_trial_challenge_win_result";
constexpr const char* TOWER_TRIAL_CHALLENGE_LOSE_RESULT = "prefab_modal_tower_trial_challenge_lose_result";
constexpr const char* DUNGEON_PORTAL = "prefab_modal_dungeon_portal";
constexpr const char* DUNGEON_PORTAL_SELECT = "prefab_modal_dungeon_portal_select";
constexpr const char* HERO_SELECTION_CHALLENGE = "prefab_modal_hero_selection_challenge";
constexpr const char* BATTLE_PASS_MODAL = "prefab_modal_battle_pass";
constexpr const char* BATTLE_PASS_ACTIVE_PACK_MODAL = "prefab_modal_battle_pass_active";
constexpr const char* MINING_MANAGER = "prefab_modal_mining_manager";
constexpr const char* GROW_PACK = "prefab_modal_grow_pack";
constexpr const char* RATE_US_MODAL = "prefab_modal_rate_us";
// The text shares only "npc" with the constant: a search of the content for npc_pack would not
// find this window.
constexpr const char* NPC_PACK = "prefab_modal_sale_by_npc";
constexpr const char* REWARD = "prefab_modal_reward";
constexpr const char* NOT_ENOUGH_RESOURCE = "prefab_modal_not_enough_resource_alert";
}

// Colliders' layers (physics.txt) and their masks for queries.
namespace Layer
{
// The plain number names one layer, the mask is for queries: 1 << 7 = 128. Mixing them up
// compiles, as both are int32_t, but 7 taken as a mask has bits 0, 1 and 2 and so means three
// other layers. Masks can be joined with |: heroes and enemies together are 128 | 1024 = 1152.
constexpr int32_t HERO_LAYER = 7, HERO_LAYER_MASK = 1 << HERO_LAYER;
constexpr int32_t OBJECT_LAYER = 9, OBJECT_LAYER_MASK = 1 << OBJECT_LAYER;
constexpr int32_t ENEMY_LAYER = 10, ENEMY_LAYER_MASK = 1 << ENEMY_LAYER;
// InputUtility::IsSignAt searches with this mask, so a sign whose collider lies on another layer
// can't be found by a tap.
constexpr int32_t SPRITE_RENDERER_BUTTON_LAYER = 13,
                  SPRITE_RENDERER_BUTTON_LAYER_MASK = 1 << SPRITE_RENDERER_BUTTON_LAYER;
constexpr int32_t WORLD_CHUNK_BOUND_LAYER = 16, WORLD_CHUNK_BOUND_LAYER_LAYER_MASK = 1 << WORLD_CHUNK_BOUND_LAYER;
}

namespace SpriteAtlasKey
{
// The atlas names are the first argument of GetSpriteKey; the sprite's own name goes into the
// brackets behind them.
constexpr const char* SPRITE_ICON_ATLAS = "SpriteIconAtlas";
constexpr const char* SPRITE_HERO_ATLAS = "SpriteHeroAtlas";
constexpr const char* SKILL_TREE_ATLAS = "SkillTreeAtlas";
constexpr const char* SPRITE_ENEMY_ATLAS = "SpriteEnemyAtlas";
constexpr const char* SPRITE_BUILDING_ATLAS = "SpriteBuildingAtlas";
constexpr const char* SPRITE_PORTAL_ATLAS = "SpritePortalAtlas";
constexpr const char* SPRITE_ICON_SKILL_HERO_ATLAS = "SpriteIconSkillHeroAtlas";
constexpr const char* SPRITE_EQUIPMENT_ICON_ATLAS = "SpriteEquipmentIconAtlas";
constexpr const char* SPRITE_DUNGEON_SCROLL_ATLAS = "SpriteDungeonScrollAtlas";
// Not an atlas but the beginning of a sprite's name within SPRITE_DUNGEON_SCROLL_ATLAS. With the
// number 2 it makes "difficulty_2", and GetSpriteKey turns that into
// "SpriteDungeonScrollAtlas[difficulty_2]".
constexpr const char* SPRITE_DUNGEON_SCROLL_ATLAS_DIFFICULTY_HINT_POSTFIX = "difficulty_";  // and the number
constexpr const char* SPRITE_WORLD_MAP_ATLAS = "SpriteWorldMapAtlas";
constexpr const char* SPRITE_CHALLENGE_ATLAS = "SpriteChallengeAtlas";
constexpr const char* SPRITE_QUEST_ATLAS = "SpriteQuestAtlas";  // by the kind of action
constexpr const char* SPRITE_BUILDING_ITEM_ATLAS = "SpriteBuildingItemAtlas";

// "SpriteBuildingAtlas[fog_gate_active]"
std::string GetSpriteKey(std::string_view atlas, std::string_view name);
}

namespace AssetKeyFormat
{
// {0} is filled in by formatting, so 12 gives "Runtime.Config.HeroConfig12". Used as it stands,
// the text still has its braces and names no single asset.
constexpr const char* HERO_CONFIG_ASSET_FORMAT = "Runtime.Config.HeroConfig{0}";
// The gap is in the middle, so appending to the text won't do: HeavyStrike gives
// "Runtime.Config.HeavyStrikeSkillDataConfig".
constexpr const char* SKILL_DATA_CONFIG_ASSET_FORMAT = "Runtime.Config.{0}SkillDataConfig";
constexpr const char* HERO_IDLE_ANIMATION = "Idle_{0}";
constexpr const char* HERO_MOVE_ANIMATION = "Move_{0}";
}

namespace UIObjectKey
{
constexpr const char* HERO_TEAM_PICK = "hero_team_pick";
constexpr const char* HERO_UI = "hero_ui";
constexpr const char* LEVEL_UP = "level_up_ui";
// Unlike its neighbours, this text carries the prefab_ prefix that windows have.
constexpr const char* UPDATE_VERSION = "prefab_popup_update_version";
}

// Names of preferences on this device.
namespace DataKey
{
// A changed text here would leave the value already stored on a device under the old name, and the
// game would find nothing under the new one.
constexpr const char* PLAYER_ID = "player_id";
constexpr const char* FIRST_OPEN_FOG = "first_open_fog";
}

// What analytics and advertisements call the steps and places of the game.
namespace TrackingKey
{
constexpr const char* MAIN_WORLD = "main_world";
// The text speaks of a place and not of fog, so reports show this step as reach_taldris.
constexpr const char* FIRST_FOG = "reach_taldris";
constexpr const char* SAVE_HERO = "save_hero";
// Extends SAVE_HERO by one part: 12 gives "save_hero_12". The plain SAVE_HERO is a separate name
// without a hero.
constexpr const char* SAVE_HERO_FORMAT = "save_hero_{0}";
// CLEAR_FOG and the FOG_CLEAR below are two different texts. Exchanging them compiles, but puts
// the figures under the other name.
constexpr const char* CLEAR_FOG = "clear_fog";
constexpr const char* FOG_CLEAR = "fog_clear";
constexpr const char* MAIN_HALL = "main_hall";
constexpr const char* WORLD_MAP = "world_map";
constexpr const char* ADS_MAP_FOG = "map_fog";
}

// Pooled effects and floating visuals.
namespace VFXKey
{
// The names ending in _effect and those ending in _visual share one namespace, so each text has to
// stay unique among both.
constexpr const char* PORTAL_HERO_APPEAR_EFFECT_ID = "portal_hero_appear_effect";
constexpr const char* PORTAL_HERO_DISAPPEAR_EFFECT_ID = "portal_hero_disappear_effect";
constexpr const char* IMMORTAL_ENEMY_APPEAR_EFFECT_ID = "immortal_enemy_appear_effect";
constexpr const char* HERO_DAMAGE_VISUAL = "hero_damage_visual";
constexpr const char* ENEMY_DAMAGE_VISUAL = "enemy_damage_visual";
constexpr const char* OBJECT_DAMAGE_VISUAL = "object_damage_visual";
constexpr const char* REWARD_VISUAL = "reward_visual";
constexpr const char* REWARD_HOLD_VISUAL = "reward_hold_visual";
constexpr const char* KILL_STEAK_BONUS_VISUAL = "kill_streak_bonus_visual";
constexpr const char* REQUIRED_VISUAL = "required_visual";
constexpr const char* EXP_VISUAL = "exp_visual";
constexpr const char* BUTTON_UNLOCKED_EFFECT = "button_unlocked_effect";
}

namespace StatusEffectKey
{
// The pooled effect shown on a character while a status lasts; empty when it has none.
std::string GetStatusEffectObjectName(StatusEffectType statusEffectType);
}
