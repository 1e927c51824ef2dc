/*
 * Writes one bonus line of a hero: the level, what he learns there and whether he has it already.
 * Init picks the caption, which is a skill step if the line names a skill and a stat bonus
 * otherwise. It also keeps the unlock state that PlayShine reads, so Init has to come first for a
 * line to shine.
 */
#include "game/screens/heroes/ItemUnlockUpgradeHeroInfo.h"

#include "game/core/GameExtensions.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/StatTypeExtensions.h"

using StringExtensions::ToSnakeCase;

namespace
{
// A hero group is named by the group itself, other targets by their type. StatCaption appends
// "_hero" and uses the result as a text key, so renaming one of these enum values also changes the
// key that is looked up.
std::string TargetOf(const BuffTargetStatItem& buff)
{
    return buff.buffTargetType == BuffTargetType::HeroGroup ? ToText(buff.heroGroupType)
           : buff.buffTargetType == BuffTargetType::None    ? ""
                                                            : ToText(buff.buffTargetType);
}

std::string StatCaption(const BuffTargetStatItem& buff)
{
    auto [type, value, modifyType] = buff.buffStatItem;
    return fmt::format("{} {} +{} ({})",
                       LocalizationUtils::GetUpgradeHeroLocalized(ToSnakeCase(TargetOf(buff)) + "_hero"),
                       LocalizationUtils::GetStatLocalized(ToSnakeCase(type)),
                       StatTypeExtensions::ToValueText(type, modifyType, value),
                       LocalizationUtils::GetUpgradeHeroLocalized(LocalizeKeys::OWNED_EFFECTS));
}
}

void ItemUnlockUpgradeHeroInfo::Init(bool isUnlock, int32_t upgradedLevel, const BuffTargetStatItem& buffTargetStatItem,
                                     const SkillIdentity& skillIdentity, const std::string& skillNameId)
{
    IsUnlock = isUnlock;
    _shadow->SetActive(!isUnlock);
    _background->color = isUnlock ? _unlockColor : _lockColor;
    _lockIcon->SetSprite(isUnlock ? _unlockedSprite : _lockedSprite);
    _levelText->SetText(std::to_string(upgradedLevel));
    // SkillType::None marks a stat bonus. With any other type, buffTargetStatItem is ignored.
    _caption->SetText(skillIdentity.skillType != SkillType::None ? SkillCaption(skillIdentity, skillNameId)
                                                                 : StatCaption(buffTargetStatItem));
}

// Row 1 of a skill unlocks it, and each later row raises it by a level.
std::string ItemUnlockUpgradeHeroInfo::SkillCaption(const SkillIdentity& skill, const std::string& skillNameId) const
{
    std::string name = fmt::format("<color={}>{}</color>", GameExtensions::GetStringFromColor(_skillColor),
                                   LocalizationUtils::GetSkillLocalized(skillNameId));
    // The unlocking counts as row 1, so the level shown is one less than the id: row 3 reads as
    // level 2.
    return skill.skillDataId == 1
               ? fmt::format("{} {}", LocalizationUtils::GetGeneralLocalized("unlock"), name)
               : fmt::format("{} {}. {}", name, LocalizationUtils::GetGeneralLocalized(LocalizeKeys::LEVEL_SHORT),
                             skill.skillDataId - 1);
}

void ItemUnlockUpgradeHeroInfo::PlayShine()
{
    if (!IsUnlock)
        return;
    _shine->Play();
    if (_particles)
        _particles->Play();
}
