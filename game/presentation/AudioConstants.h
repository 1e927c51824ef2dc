#pragma once

// The keys of the game's sounds.
namespace AudioConstants
{
constexpr const char* UI_CLICK = "sfx_ui_click";
constexpr const char* UI_CONFIRM = "sfx_btn_confirm";
constexpr const char* UI_CANCEL = "sfx_btn_cancel";
constexpr const char* START_GAME = "sfx_btn_start";
constexpr const char* POPUP_POSITIVE = "sfx_popup_positive";
constexpr const char* POPUP_NEGATIVE = "sfx_popup_negative";
constexpr const char* NOTIFICATION = "sfx_ui_notification";
constexpr const char* VICTORY = "sfx_game_victory";
constexpr const char* DEFEAT = "sfx_game_defeat";
constexpr const char* REVIVE_PROMPT = "sfx_game_revive";
constexpr const char* RESULT_1STAR = "sfx_game_score_1star";
constexpr const char* RESULT_2STAR = "sfx_game_score_2star";
constexpr const char* RESULT_3STAR = "sfx_game_score_3star";
constexpr const char* BUILD = "sfx_ui_build";
constexpr const char* FINAL_WAVE = "sfx_game_final_wave";
constexpr const char* UPGRADE_SELECT = "sfx_ui_upgrade";
constexpr const char* GACHA_BASIC_X1 = "sfx_gacha_basic_1x";
constexpr const char* GACHA_BASIC_X10 = "sfx_gacha_basic_10x";
constexpr const char* GACHA_PREMIUM_X1 = "sfx_gacha_premium_1x";
constexpr const char* GACHA_PREMIUM_X10 = "sfx_gacha_premium_10x";
constexpr const char* GAME_PAUSE = "sfx_game_pause";
constexpr const char* GENERAL_ATK_MELEE = "sfx_general_atk_melee";
constexpr const char* GENERAL_ATK_RANGE = "sfx_general_atk_range";
constexpr const char* GENERAL_CHOP = "sfx_general_chop";
constexpr const char* GENERAL_DIE = "sfx_general_die";
constexpr const char* GENERAL_GET_HIT = "sfx_general_get_hit";
constexpr const char* GENERAL_MINE_EMERALD = "sfx_general_mine_emerald";
constexpr const char* GENERAL_RES_DROP = "sfx_general_res_drop";
constexpr const char* GENERAL_RES_IN = "sfx_general_res_in";
constexpr const char* GENERAL_RES_OUT = "sfx_general_res_out";
constexpr const char* GENERAL_TELEPORT_IN = "sfx_general_teleport_in";
constexpr const char* GENERAL_TELEPORT_OUT = "sfx_general_teleport_out";
constexpr const char* CHARACTER_SKILL = "sfx_skill_{0}";  // the skill type in snake case
constexpr const char* BOSS_ATK = "sfx_boss_{0}";          // the boss's entity id
constexpr const char* GACHA_TICK = "sfx_gacha_tick";
constexpr const char* GACHA_START = "sfx_gacha_start";
constexpr const char* LEVEL_UP = "sfx_level_up_account";
constexpr const char* GACHA_REFRESH = "sfx_gacha_refresh";
}
