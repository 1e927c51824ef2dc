#pragma once

#include "engine/objects/Component.h"
#include "game/config/CharacterTables.h"
#include "game/config/StatusEffectModel.h"

// Flags.
ENUM(SkillTargetType, None = 0, Self = 1, Hero = 2, Enemy = 4, Boss = 8, ObjectTree = 16, ObjectCrystal = 32)
constexpr SkillTargetType operator|(SkillTargetType a, SkillTargetType b)
{
    return SkillTargetType(int32_t(a) | int32_t(b));
}
constexpr bool Includes(SkillTargetType all, SkillTargetType one)
{
    return (int32_t(all) & int32_t(one)) != 0;
}

// The numbers of a skill. Every skill has a table, with a row for each of its steps.
//
// Shares are fractions ("...ByAttackPercent" of the caster's attack), times are seconds, distances world units.
struct SkillDataConfigItem
{
    int32_t dataId = 0;
    std::string name, description;  // keys of the texts "Skills"
    // What the skill's areas can hit
    std::vector<SkillTargetType> targetTypes;
    float cooldown = 0;                     // a skill is ready after this time,
    int32_t attackCountTrigger = 0;         // or after so many basic attacks,
    int32_t initialAttackCountTrigger = 0;  // the first count begins here
    float castRange = -1;                   // 0 or less: the caster's attack range
    BuffTargetStatItem buffTargetStatItem;  // what a passive skill changes

    virtual ~SkillDataConfigItem() = default;

    SkillTargetType TargetType() const;

    // The skill's effects on friends and on those it hits, besides healing and damage.
    virtual StatusEffectModels BuffStatusEffectModels() const { return {}; }
    virtual StatusEffectModels DamageStatusEffectModels() const { return {}; }

    virtual void Describe(Fields& f)
    {
        f.AddAll(NAMED(dataId, name, description, targetTypes, OPTIONAL, cooldown, attackCountTrigger,
                       initialAttackCountTrigger, castRange, buffTargetStatItem));
    }

protected:
    using enum StatusEffectType;

    // Adds an effect, unless it would last no time. Effects that happen at once are always added, and so is, with
    // `isAlways`, the effect that the skill is there for.
    static void Add(StatusEffectModels& effects, const StatusEffectModel& effect, bool isAlways);
    // Removes effects that would last no time.
    static StatusEffectModels Lasting(StatusEffectModels effects)
    {
        std::erase_if(effects, [](auto& effect) { return effect.duration <= 0; });
        return effects;
    }
};

// The asset key of a skill's table.
inline std::string SkillTableAddress(SkillType type)
{
    return "Runtime.Config." + ToText(type) + "SkillDataConfig";
}

// Any skill's table. Its rows are of the skill's own class.
struct SkillDataConfig : ConfigTable
{
    using Rows = std::vector<RowRef<SkillDataConfigItem>>;

    explicit SkillDataConfig(Rows rows) : _items(std::move(rows)) {}
    const Rows& Items() const { return _items; }

private:
    Rows _items;
};
