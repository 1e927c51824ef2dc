/*
 * Gives constants to the strings by which windows and their containers are found, so that a
 * misspelt name fails to compile, while a misspelt string shows only at run time. WindowNavigator
 * finds its two stacks by the container names and opens windows by the other keys. It compares a
 * key with the beginning of an object's name, so where one key begins another, the shorter one
 * matches both windows.
 */
#pragma once

// Names of the objects that hold the stacks of windows.
namespace ContainerKey
{
// Both names must belong to objects below the navigator's holder that carry a WindowContainer.
// Otherwise the navigator throws as soon as it has to open a window there.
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
// Also the beginning of REWARD_DUNGEON_FAIL: while that window is on top, LoadModal with this key
// does nothing.
constexpr const char* REWARD_DUNGEON = "prefab_modal_reward_dungeon";
constexpr const char* REWARD_DUNGEON_FAIL = "prefab_modal_reward_dungeon_fail";
// The string begins with prefab_modal_revive, so a test for REWARD doesn't match it, although the
// constant's name suggests so.
constexpr const char* REWARD_DUNGEON_REVIVE = "prefab_modal_revive_dungeon";
constexpr const char* INSUFFICIENT_GEMS = "prefab_modal_insufficient_gem";
constexpr const char* QUEST = "prefab_modal_quest";
constexpr const char* WORLD_REVIVE = "prefab_modal_revive_world";
constexpr const char* SKILL_TREE = "prefab_modal_skill_tree";
constexpr const char* SHOP = "prefab_modal_shop";
constexpr const char* FLASH_SALE = "prefab_modal_flashsale";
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
// Matches DUNGEON_PORTAL_SELECT too, whose key goes on from this one.
constexpr const char* DUNGEON_PORTAL = "prefab_modal_dungeon_portal";
constexpr const char* DUNGEON_PORTAL_SELECT = "prefab_modal_dungeon_portal_select";
constexpr const char* HERO_SELECTION_CHALLENGE = "prefab_modal_hero_selection_challenge";
// Matches BATTLE_PASS_ACTIVE_PACK_MODAL too, but not the other way round.
constexpr const char* BATTLE_PASS_MODAL = "prefab_modal_battle_pass";
constexpr const char* BATTLE_PASS_ACTIVE_PACK_MODAL = "prefab_modal_battle_pass_active";
constexpr const char* MINING_MANAGER = "prefab_modal_mining_manager";
constexpr const char* GROW_PACK = "prefab_modal_grow_pack";
constexpr const char* RATE_US_MODAL = "prefab_modal_rate_us";
constexpr const char* NPC_PACK = "prefab_modal_sale_by_npc";
// IsShowingModal(REWARD) is also true while REWARD_DUNGEON or REWARD_DUNGEON_FAIL is open.
constexpr const char* REWARD = "prefab_modal_reward";
constexpr const char* NOT_ENOUGH_RESOURCE = "prefab_modal_not_enough_resource_alert";
}
