/*
 * Gives names to the keys that the code passes to the lookups in LocalizationUtils.h, so that a
 * mistyped name stops the compiler, where a mistyped string would only show in the running game.
 * The constants are fixed strings for single texts. The functions at the end build keys at run
 * time, for texts that exist once for each value of an enumeration. Either kind goes in as the
 * first argument of a lookup such as GetToastLocalized, with the values for the placeholders
 * behind it.
 */
#pragma once

#include "game/core/ResourceData.h"
#include "game/core/StringExtensions.h"

// Declared with their underlying type, these enumerations can be passed by value without including
// their headers here. The type has to stay the same as in the full definitions, or files that see
// both no longer compile.
enum class GameActionType : int32_t;
enum class SkillTreeSystemType : int32_t;
enum class StatType : int32_t;

// The keys of texts that the code names itself. Each caller knows the table of its key. Spellings, also wrong ones, are
// those of the text files.
namespace LocalizeKeys
{
// Words and buttons
constexpr const char* CONFIRM = "confirm";
constexpr const char* CANCEL = "cancel";
constexpr const char* GOT_IT = "got_it";
constexpr const char* CLAIM = "claim";
constexpr const char* VIEW = "view";
constexpr const char* FREE = "free";
constexpr const char* MAX = "max";
constexpr const char* NONE = "none";
constexpr const char* ITEM = "item";
constexpr const char* LEVEL = "level";
constexpr const char* LEVEL_SHORT = "level_short";
constexpr const char* STAGE = "stage";
constexpr const char* NOTIFICATION = "notification";
constexpr const char* SUCCESS = "success";
constexpr const char* COMPLETED = "completed";
constexpr const char* INSUFFICIENT = "insufficient";
constexpr const char* PURCHASE_MORE = "purchase_more";
constexpr const char* COMING_SOON = "coming_soon";
constexpr const char* PROCESSING_WARNING = "processing_warning";
// Constant and key differ here, as in several lines below: search the text files for the string,
// not for the constant's name.
constexpr const char* ASK_QUIT = "ask_quit_game";
constexpr const char* CANT_BACK_THIS_TIME = "cant_back";
// A key, in small letters, not the table LocalizeTable::ENEMY, which is "Enemy". ToLocalized takes
// both as string views, so table and key passed in the wrong order still compile.
constexpr const char* ENEMY_KEY = "enemy";
constexpr const char* BOSS_KEY = "boss";

// Quests and the world
constexpr const char* STORY_QUEST_COMPLETE = "story_quest_complete";
constexpr const char* STORY_QUEST_COMPLETE_CONTENT = "story_quest_complete_content";
constexpr const char* SUGGEST_FIND_CHEST = "suggest_find_chest";
constexpr const char* SEARCH_TREE = "search_tree_nearby";
constexpr const char* HUNT_MONSTER = "hunt_monster";
// Takes two values, in this order: what is owned, then the capacity. With 30 and 100, {0} becomes
// 30 and {1} becomes 100.
constexpr const char* SHOW_CAPACITY = "show_capacity";
constexpr const char* BEGINNER_VILLAGE = "beginner_vilage";
constexpr const char* NO_REST_IN_A_BOSS_FIGHT = "no_rest_in_a_boss_fight";
constexpr const char* NEED_TO_BUILD_TELEPORTATION = "need_build_teleport";
constexpr const char* CAN_NOT_USE_PORTAL_IN_BASE = "can_not_use_portal_in_base";
constexpr const char* UNABLE_MOVE_CURRENT_LOCATION = "unable_move_current_location";
constexpr const char* KILL_ENEMY_NEARBY = "kill_enemy_nearby";
constexpr const char* CLAIM_MISSING_TREASURE_SUCCESS = "claim_miss_treasure_success";
constexpr const char* MISS = "miss_damage";
constexpr const char* KILL_STREAK_BONUS = "kill_streak_bonus";
// The key says "required" where the constant says UNLOCK; only the string counts for the lookup.
constexpr const char* UNLOCK_PREVIOUS_STEP = "required_previous_step";

// Heroes, recruiting and the skill tree
constexpr const char* SELECT_HERO_KEY = "select_heroes";
constexpr const char* SELECT_LEADER_KEY = "select_your_leader";
constexpr const char* ALL_HERO = "all_hero";
constexpr const char* CP = "cp";
constexpr const char* OWNED_EFFECTS = "owned_effects";
constexpr const char* UNLOCKED_AT_LEVEL = "unlocked_at_level";
constexpr const char* NOT_ENOUGH_LEVEL = "not_enough_level";
// In spite of FORMAT in the name this is a key and not a pattern. Hand it to a lookup with the
// values behind it; fmt::format would find no placeholder in it and give back the key itself.
constexpr const char* REACH_LEVEL_FORMAT = "reach_level_format";
constexpr const char* REQUIRED_LEVEL_FORMAT = "required_level_format";
// A different key from NOT_ENOUGH_LEVEL above, and shortened to "lv" at its end; the two can carry
// different texts.
constexpr const char* INSUFFICIENT_REQUIRED_LEVEL = "insufficient_required_lv";
constexpr const char* INSUFFICIENT_FRAGMENTS = "insufficient_fragments";
constexpr const char* PLEASE_UNLOCK_GACHA_BUILDING = "please_unlock_gacha_building";
constexpr const char* RECRUIT_ONE_TO_UNLOCK = "recruit_to_unlock";
constexpr const char* OBTAIN_ONE_OF_THE_AVAILABLE_HEROES = "obtain_one_of_the_available_heroes";
constexpr const char* YOU_CAN_RECRUIT_AN_ADDITIONAL_HERO = "you_can_recruit_an_additional_hero";
constexpr const char* HIGHER_TIER_HEROES_AFTER_RECRUITS = "higher_tier_heroes_after_recruits";
constexpr const char* LEVEL_GACHA = "level_gacha";
constexpr const char* SKILL_TREE_UNLOCK = "skill_tree_unlock";
constexpr const char* SKILL_TREE_LOCKED = "skill_tree_locked";
constexpr const char* UPGRADE_SKILL_TREE_SUCCESS = "upgrade_skill_tree_success";

// Equipment
constexpr const char* NO_ITEM_OWNED = "no_item_owned";
constexpr const char* ITEM_IS_LOCKED = "item_is_locked";
constexpr const char* DISMANTLE_SUCCESS = "dismantle_success";
constexpr const char* ASK_LOCK_EQUIPMENT_ITEM = "ask_lock_equipment_item";
constexpr const char* ASK_UNLOCK_EQUIPMENT_ITEM = "ask_unlock_equipment_item";
constexpr const char* NOT_HAVE_ITEM_CAN_BE_DISMANTLE = "not_have_item_can_be_dismantle";
constexpr const char* ASK_DISMANTLE_ALL = "ask_dismantle_all";
constexpr const char* ASK_DISMANTLE_SINGLE = "ask_dismantle_single";

// Shop and offers
constexpr const char* NOT_ENOUGH_RESOURCE_DESCRIPTION = "not_enough_resource_description";
// A complete key of its own. Nothing derives it from the shorter one above, so renaming one leaves
// the other as it is.
constexpr const char* NOT_ENOUGH_RESOURCE_DESCRIPTION_IN_SPECIFIC = "not_enough_resource_description_in_specific";
constexpr const char* BUY_WITH_GEM = "buy_with_gem";
constexpr const char* CALL_SKIP_ADS = "call_skip_ads";
constexpr const char* DAILY_LIMITS = "daily_limits";
constexpr const char* HAVE_NOT_DAILY_LIMITS = "have_not_daily_limits";
constexpr const char* CLAIMED_BEFORE = "claimed_before";
constexpr const char* FLASH_SALE_CONTENT = "flash_sale_content";
constexpr const char* FLASH_SALE_LEVEL_CONTENT = "flash_sale_level_content";
constexpr const char* FLASH_SALE_NEW_HERO_CONTENT = "flash_sale_new_hero_content";
constexpr const char* INFO_FLASH_SALE_RESOURCE = "info_flash_sale_resource";
constexpr const char* INFO_FLASH_SALE_HERO = "info_flash_sale_hero";

// Dungeons and challenges
constexpr const char* GIVE_UP = "give_up";
constexpr const char* STAY = "stay";
// The key does not mention the dungeon, and it is not the "ask_quit_game" of ASK_QUIT.
constexpr const char* DUNGEON_WARNING_QUIT = "warning_quit";
constexpr const char* ENTRY_AVAILABLE = "entry_available";
constexpr const char* NO_ENTRY_MATERIALS = "no_entry_materials";
constexpr const char* FEATURE_INVALID = "feature_invalid";

// Account, saving and gift codes
constexpr const char* REQUIRE_LOGIN_GOOGLE = "require_login_google";
// Only Google has a failure key of its own in this list; Apple and guest logins have just their
// success keys.
constexpr const char* LOGIN_GOOGLE_FAILED = "login_google_failed";
constexpr const char* LOGIN_GOOGLE_SUCCESS = "login_google_success";
constexpr const char* LOGIN_APPLE_SUCCESS = "login_apple_success";
constexpr const char* LOGIN_GUEST_SUCCESS = "login_guest_success";
constexpr const char* LOGIN_SUCCESS = "login_success";
constexpr const char* SAVE_DATA_SUCCESS = "save_data_success";
constexpr const char* SAVE_DATA_FAILED = "save_data_failed";
constexpr const char* LOAD_DATA_FAILED = "load_data_failed";
constexpr const char* WARNING_LOAD_DATA = "warning_load_data";
constexpr const char* WARNING_SAVE_DATA = "warning_save_data";
constexpr const char* NO_INTERNET = "no_internet";
constexpr const char* INPUT_GIFT_CODE = "input_gift_code";
constexpr const char* GIFT_CODE_ERROR = "gift_code_error";
// The key contains "already", which the constant leaves out.
constexpr const char* GIFT_CODE_USED = "gift_code_already_used";
constexpr const char* GIFT_CODE_EXPIRE = "gift_code_expire";
constexpr const char* GIFT_CODE_NOT_FOUND = "gift_code_not_found";
constexpr const char* GIFT_CODE_SUCCESS = "gift_code_success";
constexpr const char* GIFT_CODE_REWARD_EMPTY = "gift_code_reward_empty";

// Tutorials
constexpr const char* TUT_TRAINING_GROUND_GREEN = "tut_training_ground_green";
constexpr const char* TUT_TRAINING_GROUND_RED = "tut_training_ground_red";
// This key and the two for the dungeon portal end in "_des", those from the tower on in "_desc".
// Copy the ending with care: the other one compiles as well but is another key.
constexpr const char* TUT_GACHA_DESCRIPTION = "tut_gacha_des";
constexpr const char* TUT_DUNGEON_PORTAL_DESCRIPTION = "tut_dungeon_portal_des";
constexpr const char* TUT_DUNGEON_PORTAL_SELECT_DESCRIPTION = "tut_dungeon_select_des";
// The keys drop the word "challenge" for the tower and the mimic, but keep it for the team.
constexpr const char* TUT_CHALLENGE_TOWER_DESC = "tut_tower_desc";
constexpr const char* TUT_CHALLENGE_TOWER_CHOOSE_DESC = "tut_tower_choose_desc";
constexpr const char* TUT_CHALLENGE_TEAM_DESC = "tut_challenge_team_desc";
constexpr const char* TUT_CHALLENGE_MIMIC_DESC = "tut_mimic_desc";
constexpr const char* TUT_CHALLENGE_DETAIL_MIMIC_DESC = "tut_detail_mimic_desc";
constexpr const char* TUT_EQUIPMENT_DESC = "tut_equip_desc";

// Keys made from the names of things

std::string GetQuestKey(GameActionType quest);
std::string GetEntityStatKey(StatType stat);
// A skill tree type needs two texts, one under skill_name_ and one under skill_des_. A new
// enumerator gets both keys without a change here, but the texts must be added by hand.
std::string GetSkillTreeNameKey(SkillTreeSystemType type);
std::string GetSkillTreeDesKey(SkillTreeSystemType type);
// The id has no influence on the key: HeroFragment with id 1005 and with 1006 gives the same one.
// A text that differs by hero has to be looked up by the hero's id instead.
std::string GetResourceNameKey(ResourceType type, int32_t id = 0);
// Returns an empty key for HeroFragment, so a caller that does more with the key than look it up
// must expect that. The id is ignored here too.
std::string GetResourceDescriptionKey(ResourceType type, int32_t id = 0);
}
