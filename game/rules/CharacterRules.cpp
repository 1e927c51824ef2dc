/*
 * Checks that skills, heroes, enemies and bosses are complete and fit together: rows, levels,
 * texts, sprites, sounds, templates and figures. CheckSkill judges the rows of one skill, while
 * CheckHeroes goes through the heroes and follows each to its stats, body, bonuses and skills.
 * Enemies and bosses are reached through ExpectEntity when something names them, and _checked
 * keeps their full check to one run. Broken rules are collected and the check goes on, so a
 * pointer that may be null has to be tested again before it is used.
 */
#include "game/rules/TableRules.h"

#include "engine/content/Templates.h"
#include "engine/drawing/Figure.h"
#include "engine/sound/Sound.h"
#include "game/config/CharacterStats.h"
#include "game/config/CharacterTables.h"
#include "game/config/ShopTables.h"
#include "game/config/SkillTables.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/StatusEffects.h"
#include "game/player/HeroConstant.h"
#include "game/presentation/AudioConstants.h"
#include "game/skills/SkillModel.h"

namespace
{
// These effects may have a duration of 0; CheckSkill demands one above 0 of all others.
constexpr StatusEffectType AT_ONCE[] = {StatusEffectType::HealAttack, StatusEffectType::KnockUp,
                                        StatusEffectType::NegativeStatusEffectRemove};
}

// There must be at least one row, since the first one decides whether the skill as a whole is cast
// or passive.
void TableRules::CheckSkill(SkillType type, const std::vector<RowRef<SkillDataConfigItem>>& rows)
{
    std::string who = "skills/" + ToText(type);
    // ExpectSkill finds rows by this dataId, which is counted from 1.
    ExpectNoGap(who, rows, [](auto& row) { return row->dataId; }, 1);
    bool isCast = rows.front()->buffTargetStatItem.buffTargetType == BuffTargetType::None;
    std::string sound = fmt::format(AudioConstants::CHARACTER_SKILL, StringExtensions::ToSnakeCase(type));
    // Passive skills need no sound, and HealingOrb is the one cast skill that may lack it.
    bool isHeard = isCast && type != SkillType::HealingOrb;
    Expect(!isHeard || Sound::Exists(sound), "{}: there is no sound {}", who, sound);
    Expect(!isCast || SkillModelFactory::GetSkillModel(type, rows.front()),
           "{}: no list in game/skills names its class", who);
    for (auto& row : rows)
    {
        std::string text;
        // The row is written out and read back just to learn its column names. A column named
        // cooldown, for example, makes Skills/fact_cooldown an expected text.
        WriteFields(text, *row, Fields::For::Content);
        Json columns = ParseJson(text);
        for (auto& [column, value] : columns.items())  // windows show the columns that have a text
            ExpectedTexts.insert("Skills/fact_" + StringExtensions::ToSnakeCase(column));
        ExpectText(who, "Skills", row->name);
        ExpectText(who, "Skills", row->description);
        bool isPassive = row->buffTargetStatItem.buffTargetType != BuffTargetType::None;
        // A passive row only carries a bonus, so the rules on cooldown, targets and effects below
        // don't apply to it.
        if (isPassive)
        {
            ExpectBonus(who, row->buffTargetStatItem);
            continue;
        }
        // Either trigger is enough: time, or a number of attacks.
        Expect(row->cooldown > 0 || row->attackCountTrigger > 0,
               "{}: row {} would be cast without end: it needs a cooldown or "
               "an attackCountTrigger",
               who, row->dataId);
        // For these two the general rule is too weak: a cooldown is a must, and counting attacks
        // is not allowed even beside it.
        bool mustHaveCooldown = type == SkillType::HealingOrb || type == SkillType::KitsuneBless;
        Expect(!mustHaveCooldown || (row->cooldown > 0 && row->attackCountTrigger == 0),
               "{}: row {} must be ready by time", who, row->dataId);
        bool healsBySelf = type == SkillType::Pray || type == SkillType::Purification;
        // The order of SkillType matters here: apart from the two that heal their caster, types
        // before RushAttack must aim at enemies and bosses, and those from RushAttack on at
        // heroes. A new type put on the wrong side of RushAttack is held to the wrong targets.
        auto target = healsBySelf                    ? SkillTargetType::Self
                      : type < SkillType::RushAttack ? SkillTargetType::Enemy | SkillTargetType::Boss
                                                     : SkillTargetType::Hero;
        Expect(row->TargetType() == target, "{}: row {} has the wrong targets", who, row->dataId);
        for (auto& effects : {row->DamageStatusEffectModels(), row->BuffStatusEffectModels()})
            for (auto& effect : effects)
            {
                // The addresses are compared: an effect that shares its kind with None has no
                // behaviour of its own.
                Expect(&StatusEffectKind::Of(effect.statusEffectType) != &StatusEffectKind::Of(StatusEffectType::None),
                       "{}: row {} has a {}, which does nothing: it needs a line in StatusEffects.cpp", who,
                       row->dataId, ToText(effect.statusEffectType));
                Expect(effect.statusEffectType != StatusEffectType::KnockUp || effect.knockUpVelocity > 0,
                       "{}: row {} would knock up for ever: knockUpVelocity is 0", who, row->dataId);
                Expect(std::ranges::count(AT_ONCE, effect.statusEffectType) || effect.duration > 0,
                       "{}: row {} has a {} that lasts no time", who, row->dataId, ToText(effect.statusEffectType));
                bool isSlow = effect.statusEffectType == StatusEffectType::Slow ||
                              effect.statusEffectType == StatusEffectType::Chill;
                // An amount of 0.25 gives 25 and passes; 0.125 gives 12.5, which is 0.5 away from
                // a whole number, and is reported. The small tolerance is for floats, which can't
                // hold most decimals exactly.
                float hundredths = effect.amount * 100;
                Expect(!isSlow || std::abs(hundredths - std::round(hundredths)) < 0.001f,
                       "{}: row {} slows by {}, but the game keeps only two decimals", who, row->dataId, effect.amount);
            }
    }
}

// The fragments decide which heroes exist: the loop starts from HeroFragmentConfig and looks up
// each one's row in HeroConfig.
void TableRules::CheckHeroes()
{
    // Made from empty level stats, because only the list of stat types is wanted and not their
    // values.
    auto stats = HeroStats(HeroLevelStats()).StatTypes();
    for (auto stat : AllOf<StatType>())
        Expect(
            stat == StatType::None || std::ranges::count(stats, stat),
            "HeroConfig: no hero has the stat {}: it needs a column in LevelStats.h and a line in CharacterStats.cpp",
            ToText(stat));
    Expect(Row<HeroFragmentConfig>(std::string(Constant::DEFAULT_HERO_ID)),
           "HeroFragmentConfig: the first hero {} is missing", Constant::DEFAULT_HERO_ID);
    for (auto& fragment : Of<HeroFragmentConfig>().items)
    {
        std::string who = "HeroConfig: " + fragment.fragmentId;
        Expect(fragment.groupType != HeroGroupType::None, "HeroFragmentConfig: {} has no group", fragment.fragmentId);
        auto* hero = Character<HeroConfig>(fragment.fragmentId);
        Expect(hero, "HeroFragmentConfig: {} has no row in HeroConfig", fragment.fragmentId);
        // Expect has only noted the missing row, and everything below reads it.
        if (!hero)
            continue;
        ExpectText(who, "Hero", fragment.fragmentId);
        ExpectText(who, "Hero", fragment.fragmentId + "_description");
        ExpectSprite(who, SpriteAtlasKey::SPRITE_HERO_ATLAS, fragment.fragmentId);
        ExpectFighter(who, hero->heroLevelStats);
        // A hero's id is also the name of its look, so it is passed twice.
        ExpectBody(who, fragment.fragmentId, fragment.fragmentId, hero->attackType);
        Expect(hero->attackType == AttackType::MeleeAttack || hero->attackType == AttackType::RangedAttack,
               "{}: heroes can't fight by {}", who, ToText(hero->attackType));
        for (auto& growth : hero->upgradeLevelItems)
            Expect(growth.levelStatType != StatType::None, "{}: with every level grows nothing", who);
        // A set, so that a skill which comes back at later levels counts once: bonuses with the
        // skills A, B and A make two.
        std::set<SkillType> skills;
        int32_t lastLevel = 0;
        for (auto& bonus : hero->upgradeLevelBonusItems)
        {
            // Levels must rise strictly, and the start at 0 also rules out levels below 1. With 1,
            // 5, 5 the second 5 is reported.
            Expect(bonus.upgradedLevel > lastLevel, "{}: level {} has a second bonus or stands too late", who,
                   bonus.upgradedLevel);
            lastLevel = bonus.upgradedLevel;
            // A bonus without a skill type must be a stat bonus, and one with a skill type is
            // judged as a skill alone.
            if (bonus.skillIdentity.skillType == SkillType::None)
            {
                ExpectBonus(fmt::format("{}: level {}", who, bonus.upgradedLevel), bonus.buffTargetStatItem);
                continue;
            }
            skills.insert(bonus.skillIdentity.skillType);
            ExpectSkill(who, bonus.skillIdentity, fragment.fragmentId);
            ExpectSprite(who, SpriteAtlasKey::SPRITE_ICON_SKILL_HERO_ATLAS, ToText(bonus.skillIdentity.skillType));
        }
        Expect(skills.size() == 2, "{}: a hero needs exactly two skills", who);
        // The test for an empty list comes first, as the other two read its first element.
        Expect(!hero->upgradeLevelBonusItems.empty() && hero->upgradeLevelBonusItems[0].upgradedLevel == 1 &&
                   hero->upgradeLevelBonusItems[0].skillIdentity.skillType != SkillType::None,
               "{}: the first bonus must be a skill at level 1", who);
    }
}

// The first digit of the id picks the table: 2 for enemies, 3 for bosses, anything else for
// objects. It reports a missing id or a level beyond the last one on behalf of who, the row that
// names the entity.
void TableRules::ExpectEntity(const std::string& who, const std::string& id, int32_t level)
{
    bool exists = false;
    // Starting with the level asked for lets objects and missing characters pass the level test
    // below, so that a missing id is told once and not also as a missing level.
    int32_t levels = level;
    if (id.starts_with('2'))
    {
        auto* enemy = Character<EnemyConfig>(id);
        exists = enemy != nullptr;
        // Many rows may name the same enemy, but its own row is checked in full only the first
        // time. The null test comes first, so a missing id is never marked as checked.
        if (enemy && _checked.insert(id).second)
        {
            ExpectNoGap("EnemyConfig: " + id, enemy->enemyLevelConfigItems, &EnemyLevelConfigItem::level, 1);
            for (auto& row : enemy->enemyLevelConfigItems)
                ExpectFighter("EnemyConfig: " + id, row.enemyLevelStats);
            Expect(!enemy->visualId.empty() && !Constant::IsVisualBoss(enemy->visualId) &&
                       enemy->attackType != AttackType::None,
                   "EnemyConfig: {} has no attack, no look, or that of a boss", id);
            ExpectBody("EnemyConfig: " + id, id, enemy->visualId, enemy->attackType);
        }
        // The number of rows serves as the highest level, which fits because levels are expected
        // to run from 1 without a gap.
        levels = enemy ? int32_t(enemy->enemyLevelConfigItems.size()) : level;
    }
    else if (id.starts_with('3'))
    {
        auto* boss = Character<BossConfig>(id);
        exists = boss != nullptr;
        if (boss && _checked.insert(id).second)
            CheckBoss(id, *boss);
        levels = boss ? int32_t(boss->bossLevelConfigItems.size()) : level;
    }
    else
        exists = Row<ObjectConfig>(id) != nullptr;
    Expect(exists, "{}: there is no enemy, boss or object {}", who, id);
    Expect(level <= levels, "{}: {} has no level {}", who, id, level);
    if (exists && (id[0] == '2' || id[0] == '3'))
    {
        std::string own = (id[0] == '3' ? "BossConfig: " : "EnemyConfig: ") + id;
        ExpectText(own, "Enemy", id);
        ExpectSprite(own, SpriteAtlasKey::SPRITE_ENEMY_ATLAS, id);
    }
}

void TableRules::CheckBoss(const std::string& id, const BossConfigItem& boss)
{
    std::string who = "BossConfig: " + id;
    // Decided by the boss's id, not by its look.
    bool hasClaws =
        Constant::IsEntityUseDeathClawsSkillVisualBrown(id) || Constant::IsEntityUseDeathClawsSkillVisualIce(id);
    ExpectNoGap(who, boss.bossLevelConfigItems, &BossLevelConfigItem::level, 1);
    Expect(Constant::IsVisualBoss(boss.visualId) && boss.attackType != AttackType::None,
           "{}: it has no attack, or the look of no boss", who);
    ExpectBody(who, id, boss.visualId, boss.attackType);
    std::string sound = fmt::format(AudioConstants::BOSS_ATK, id);
    Expect(Sound::Exists(sound), "{}: there is no sound {}", who, sound);
    // A FieldError stops the check of this boss: it is told with the level at which it arose, and
    // later levels are not looked at.
    for (auto& row : boss.bossLevelConfigItems)
        try
        {
            ExpectFighter(who, row.bossLevelStats);
            Expect(!row.SkillIdentities().empty(), "{}: level {} has no skill", who, row.level);
            for (auto& skill : row.SkillIdentities())
            {
                // Motions belong to the figure, so the look is passed here and not the boss's id.
                ExpectSkill(who, skill, boss.visualId);
                Expect(skill.skillType != SkillType::DeathClaws || hasClaws,
                       "{}: only the Claw Sisters hit anything with DeathClaws", who);
            }
        }
        catch (const FieldError& error)
        {
            return Expect(false, "{}: level {}: {}", who, row.level, error.what());
        }
}

void TableRules::ExpectFighter(const std::string& who, const CharacterLevelStats& stats)
{
    Expect(stats.hp > 0 && stats.attackSpeed > 0 && stats.attackRange > 0 && stats.moveSpeed > 0,
           "{}: hp, attackSpeed, attackRange and moveSpeed must be above 0", who);
}

// The look names the template and the figure, but the projectile goes by the character's own id:
// an enemy 2005 that looks like 2001 needs the template 2001 and, if it shoots, 2005_projectile.
void TableRules::ExpectBody(const std::string& who, const std::string& id, const std::string& visualId,
                            AttackType attackType)
{
    Expect(Templates::Exists(visualId), "{}: there is no template {}", who, visualId);
    Expect(std::ranges::count(Figure::Ids(), visualId), "{}: there is no figure {}", who, visualId);
    bool shoots = attackType == AttackType::RangedAttack || attackType == AttackType::RangedBurnEffectAttack;
    Expect(!shoots || Templates::Exists(id + "_projectile"), "{}: there is no template {}_projectile", who, id);
}

void TableRules::ExpectBonus(const std::string& who, const BuffTargetStatItem& bonus)
{
    // A hero group must be named exactly when the bonus is for a group; a group beside another
    // target is as wrong as a missing one.
    bool isForGroup = bonus.buffTargetType == BuffTargetType::HeroGroup;
    Expect(bonus.buffTargetType != BuffTargetType::None && isForGroup == (bonus.heroGroupType != HeroGroupType::None) &&
               bonus.buffStatItem.statType != StatType::None && bonus.buffStatItem.statValue != 0,
           "{}: the bonus reaches nobody or changes nothing", who);
    auto& target = isForGroup ? ToText(bonus.heroGroupType) : ToText(bonus.buffTargetType);
    ExpectText(who, "UpgradeHero", StringExtensions::ToSnakeCase(target) + "_hero");
}

// Looks for the row with the skill's dataId and, if the skill is cast, for a motion of the same
// name in the figure.
void TableRules::ExpectSkill(const std::string& who, const SkillIdentity& skill, const std::string& figure)
{
    std::string name = ToText(skill.skillType);
    auto& rows = _skills[skill.skillType];
    auto row = std::ranges::find_if(rows, [&](auto& row) { return row->dataId == skill.skillDataId; });
    // Leaves before row is used, as there is nothing behind it to read.
    if (row == rows.end())
        return Expect(false, "{}: there is no row {} of the skill {}", who, skill.skillDataId, name);
    bool isCast = (*row)->buffTargetStatItem.buffTargetType == BuffTargetType::None;
    // A figure that doesn't exist is passed over here and never loaded, because ExpectBody reports
    // it.
    Expect(!isCast || !std::ranges::count(Figure::Ids(), figure) || Assets::Get<Figure>(figure)->Find(name),
           "{}: the figure {} has no motion for {}", who, figure, name);
}

void TableRules::ExpectHero(const std::string& who, const std::string& id)
{
    Expect(Row<HeroFragmentConfig>(id), "{}: there is no hero {}", who, id);
}
