/*
 * Builds the content keys that can't be plain constants: a sprite's place within its atlas, and
 * the effect that belongs to a status.
 */
#include "game/core/Keys.h"

std::string SpriteAtlasKey::GetSpriteKey(std::string_view atlas, std::string_view name)
{
    return fmt::format("{}[{}]", atlas, name);
}

std::string StatusEffectKey::GetStatusEffectObjectName(StatusEffectType statusEffectType)
{
    // Built on the first call and kept for later ones. Statuses may share an effect: Heal and
    // HealAttack use the same one, and so do the four kinds of damage reduction, while
    // HealingAttackDuration has a looping one of its own. The names can't be derived from the
    // enum, since Regen, for one, leads to perseverance_status_vfx.
    static const std::map<StatusEffectType, const char*> KEYS{
        {StatusEffectType::Stun, "stun_status_vfx"},
        {StatusEffectType::BleedAttack, "bleed_status_vfx"},
        {StatusEffectType::Heal, "heal_status_vfx"},
        {StatusEffectType::HealAttack, "heal_status_vfx"},
        {StatusEffectType::Regen, "perseverance_status_vfx"},
        {StatusEffectType::Dread, "dread_status_vfx"},
        {StatusEffectType::Haste, "haste_status_vfx"},
        {StatusEffectType::Quick, "quick_status_vfx"},
        {StatusEffectType::Hardened, "hardened_status_vfx"},
        {StatusEffectType::Root, "root_status_vfx"},
        {StatusEffectType::Freeze, "freeze_status_vfx"},
        {StatusEffectType::PoisonAttack, "poison_status_vfx"},
        {StatusEffectType::CritChanceBuff, "crit_chance_buff_status_vfx"},
        {StatusEffectType::EvasionBuff, "evasion_buff_status_vfx"},
        {StatusEffectType::AttackBuff, "attack_buff_status_vfx"},
        {StatusEffectType::BurnAttack, "burn_status_vfx"},
        {StatusEffectType::Chill, "chill_status_vfx"},
        {StatusEffectType::FixedDamageReductionBuff, "damage_reduction_status_vfx"},
        {StatusEffectType::DamageReductionBuff, "damage_reduction_status_vfx"},
        {StatusEffectType::DamageReductionNonDuration, "damage_reduction_status_vfx"},
        {StatusEffectType::FixedDamageReductionNonDuration, "damage_reduction_status_vfx"},
        {StatusEffectType::NegativeStatusEffectRemove, "negative_remove_status_vfx"},
        {StatusEffectType::Slow, "slow_status_vfx"},
        {StatusEffectType::HealingAttackDuration, "heal_loop_status_vfx"},
        {StatusEffectType::Taunt, "taunt_status_vfx"},
        {StatusEffectType::Berserker, "berserker_status_vfx"},
    };
    // A missing entry is an ordinary answer: None, Pull and KnockUp have none and give an empty
    // text, as does a new status until it is entered above. Callers have to expect that before
    // they ask for an effect by this name.
    auto found = KEYS.find(statusEffectType);
    return found == KEYS.end() ? "" : found->second;
}
