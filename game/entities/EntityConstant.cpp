/*
 * Answers fixed questions about entities from an id or a type alone: which status effects a boss
 * takes, which ids have special rules, and which effect, colour or relic belongs to an entity.
 * Nothing is stored, so the calls need no order.
 */
#include "game/entities/EntityConstant.h"

#include "game/config/StatusEffectModel.h"

bool Constant::IsVisualBoss(std::string_view visualId)
{
    // An empty id is no boss.
    return visualId.starts_with('3');
}

bool Constant::CanBossReceiveStatusEffect(StatusEffectType statusEffectType)
{
    return statusEffectType != StatusEffectType::Stun && statusEffectType != StatusEffectType::KnockUp;
}

bool Constant::CanBossGoldenReceiveStatusEffect(StatusEffectType statusEffectType)
{
    // Builds on the boss's rule, so whatever a boss resists, a golden one resists too.
    return CanBossReceiveStatusEffect(statusEffectType) && statusEffectType != StatusEffectType::Freeze &&
           statusEffectType != StatusEffectType::Chill && statusEffectType != StatusEffectType::Slow;
}

bool Constant::IsAlwaysTakeOneDamageValueCharacter(std::string_view entityId)
{
    return entityId == "3015";
}

bool Constant::IsEntityUseDeathClawsSkillVisualBrown(std::string_view entityId)
{
    return entityId == "3010" || entityId == "3022";
}

bool Constant::IsEntityUseDeathClawsSkillVisualIce(std::string_view entityId)
{
    return entityId == "3011";
}

std::string_view Constant::GetEntityExplosionEffectName(EntityType entityType)
{
    switch (entityType)
    {
    case EntityType::Enemy:
        return "enemy_explode_effect";
    case EntityType::Boss:
        return "boss_explode_effect";
    case EntityType::ObjectTree:
    case EntityType::ObjectCrystal:
        return "object_explode_effect";
    // Heroes end up here and get an empty name.
    default:
        return "";
    }
}

Color Constant::GetCharacterHealthBarColor(EntityType entityType)
{
    switch (entityType)
    {
    case EntityType::Hero:
        return {0.3160377f, 1, 0.3455433f, 1};
    case EntityType::Enemy:
        return {1, 0.3607843f, 0.3176471f, 1};
    case EntityType::Boss:
        return {0.9811321f, 0, 0.212886f, 1};
    // Trees and crystals get plain white.
    default:
        return {1, 1, 1, 1};
    }
}

std::string Constant::GetObjectRelicId(std::string_view objectId)
{
    // The id "1001" becomes "R1001".
    return "R" + std::string(objectId);
}
