/*
 * Joins a skill's target flags into one value, and decides which status effects of a row are kept.
 */
#include "game/config/SkillTables.h"

SkillTargetType SkillDataConfigItem::TargetType() const
{
    auto all = SkillTargetType::None;
    for (auto type : targetTypes)
        all = all | type;
    return all;
}

void SkillDataConfigItem::Add(StatusEffectModels& effects, const StatusEffectModel& effect, bool isAlways)
{
    auto type = effect.statusEffectType;
    bool isAtOnce = type == HealAttack || type == KnockUp || type == NegativeStatusEffectRemove;
    // A Stun of duration 0 is dropped unless isAlways is set; None is dropped even then.
    if (type != None && (effect.duration > 0 || isAtOnce || isAlways))
        effects.push_back(effect);
}
