/*
 * Ties the enemy skills' components to the names under which the component registry knows them;
 * each string repeats its class name exactly, and nothing else happens here.
 */
#include "engine/objects/Registry.h"
#include "game/skills/enemy/Indicators.h"
#include "game/skills/enemy/TriggerDamageCollapseSkill.h"

void RegisterEnemySkills()
{
    Components::Register<CircleIndicator>("CircleIndicator");
    Components::Register<ConeIndicator>("ConeIndicator");
    Components::Register<BoxIndicator>("BoxIndicator");
    Components::Register<PlusIndicator>("PlusIndicator");
    Components::Register<SkillLineIndicator>("SkillLineIndicator");
    Components::Register<TriggerDamageCollapseSkill>("TriggerDamageCollapseSkill");
}
