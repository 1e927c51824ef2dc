/*
 * Computes a hero's power from his total stats.
 */
#include "game/player/HeroConstant.h"

#include "game/config/CharacterStats.h"

int32_t Constant::GetHeroPowerValueAsync(const HeroStats& heroStats)
{
    float power =
        heroStats.GetStatTotalValue(StatType::HealthPoint) + 4 * heroStats.GetStatTotalValue(StatType::AttackDamage);
    // Limited before the cast, because a float beyond int32_t's maximum of 2147483647 can't be
    // converted.
    return int32_t(std::clamp(std::nearbyint(power), 0.0f, 2e9f));
}
