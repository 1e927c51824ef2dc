#include "game/screens/heroes/HeroSkillModal.h"

#include "game/core/Keys.h"
#include "game/core/LocalizationUtils.h"

namespace
{
SpriteRef IconOf(SkillType type)
{
    return SpriteRef(SpriteAtlasKey::GetSpriteKey(SpriteAtlasKey::SPRITE_ICON_SKILL_HERO_ATLAS, ToText(type)));
}
}

void SkillHeroButtonUI::Init(std::function<void()> onClick, bool isUnlock, SkillType skillType,
                             const std::string& skillNameId, int32_t currentLevel, int32_t levelUnlocked)
{
    _button->tapped.Clear();
    _button->tapped.Add(std::move(onClick));
    _icon->SetSprite(IconOf(skillType));
    _greyFilter->amount = isUnlock ? 0 : 1;
    _caption->SetText(
        isUnlock ? LocalizationUtils::GetSkillLocalized(skillNameId)
                 : fmt::format("{}. {}", LocalizationUtils::GetUpgradeHeroLocalized(LocalizeKeys::UNLOCKED_AT_LEVEL),
                               levelUnlocked));
    ShowStars(_stars, isUnlock ? currentLevel : 0);
}

void PanelUnlockSkillContent::Init(bool isUnlock, const std::string& description)
{
    _description->SetText(LocalizationUtils::GetSkillLocalized(description));
    _shadow->SetActive(!isUnlock);
    _lockIcon->SetActive(!isUnlock);
    _background->color = isUnlock ? _unlockColor : _lockColor;
    if (isUnlock)
        _shine->Play();
}

Task<> HeroSkillModal::Initialize(std::shared_ptr<HeroSkillModalData> modalData)
{
    if (!modalData || modalData->skillDataConfigItems.empty())
        throw std::invalid_argument("there is no skill to show");
    auto& rows = modalData->skillDataConfigItems;
    _caption->SetText(LocalizationUtils::GetSkillLocalized(rows.front()->name));
    _description->SetText(LocalizationUtils::GetSkillLocalized(rows.front()->description));
    _icon->SetSprite(IconOf(modalData->skillType));
    for (auto& panel : _panels)
    {
        auto row = std::ranges::find(rows, panel->idStar, &SkillDataConfigItem::dataId);
        panel->Object().SetActive(row != rows.end());
        if (row != rows.end())
            panel->Init(modalData->currentLevelStar >= panel->idStar, (*row)->description);
    }
    ShowStars(_stars, modalData->currentLevelStar);
    return {};
}
