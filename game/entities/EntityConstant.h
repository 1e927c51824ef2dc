#pragma once

#include "engine/base/Math.h"
#include "game/entities/EntityModel.h"

#include <string>

enum class StatusEffectType : int32_t;

// Enemies, bosses and objects. Distances are in world units, squared where the name says SQR; durations are seconds.
namespace Constant
{
constexpr float CIRCLE_DEGREES = 360;
constexpr float COORDINATE_AXES_OFFSET_DEGREES = 90;  // from the x axis to a figure's "up"

constexpr float ENEMY_DIED_RESPAWN_DELAY = 60;
constexpr float BOSS_DIED_RESPAWN_DELAY = 300;
constexpr float ENEMY_WORLD_ACTIVATED_SQR_RANGE = 400;
constexpr float ENEMY_WORLD_DETECTED_SQR_RANGE = 49;
constexpr float BOSS_WORLD_COURT = 8;             // no other camp and no rest station lies in it
constexpr float BOSS_WORLD_SIGHT = 5;             // who fights others near his court does so in peace
constexpr float ENEMY_ACTIVATED_SQR_RANGE = 900;  // in the challenge modes and the tutorial, like the next
constexpr float ENEMY_DETECTED_SQR_RANGE = 225;
constexpr float ENEMY_IMMORTAL_HP_RATE = 0.5f;
constexpr float ENEMY_REFIND_TARGET_BONUS_RANGE = 3;  // its prey may go so far beyond its range until it looks anew
constexpr float CHARACTER_IDLE_MIN_DURATION = 6;
constexpr float CHARACTER_IDLE_MAX_DURATION = 10;
constexpr float CHARACTER_MOVE_RANDOM_MIN_RADIUS = 2;
constexpr float CHARACTER_MOVE_RANDOM_MAX_RADIUS = 4;
constexpr int32_t SHOW_ENEMY_WARNING_ENEMIES_COUNT = 5;
constexpr int32_t COUNT_STACK_CHILL_TO_FREEZE = 3;
constexpr int32_t LESS_THAN_LEVEL_TO_PENALTY_EXP = 5;
constexpr int32_t VALUE_GOLD_DROP_ON_GOLDEN_GET_HIT = 1;

constexpr const char* HERO_TOMB_ID = "hero_tomb";
constexpr float ORIGINAL_RATIO_SCALE_EXPLODE_VFX = 1;
constexpr float ELITE_RATIO_SCALE_EXPLODE_VFX = 1.5f;
constexpr Vec2 ELITE_SCALE{1.5f, 1.5f};
constexpr Vec2 HERO_BOSS_SCALE{1.4f, 1.4f};

bool IsVisualBoss(std::string_view visualId);
bool CanBossReceiveStatusEffect(StatusEffectType statusEffectType);
bool CanBossGoldenReceiveStatusEffect(StatusEffectType statusEffectType);
bool IsAlwaysTakeOneDamageValueCharacter(std::string_view entityId);
bool IsEntityUseDeathClawsSkillVisualBrown(std::string_view entityId);
bool IsEntityUseDeathClawsSkillVisualIce(std::string_view entityId);
std::string_view GetEntityExplosionEffectName(EntityType entityType);
Color GetCharacterHealthBarColor(EntityType entityType);
std::string GetObjectRelicId(std::string_view objectId);
}
