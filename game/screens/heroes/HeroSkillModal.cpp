/*
 * Fills the window of a hero's skill, its step panels and the button that stands for the skill.
 * The modal data brings the skill's rows and the number of stars reached, and each panel finds its
 * row by id. NumbersOf turns a row's columns into text by way of JSON, so a new numeric column
 * appears as soon as there is a "fact_" text for it.
 */
#include "game/screens/heroes/HeroSkillModal.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/core/StatTypeExtensions.h"
#include "game/core/StringExtensions.h"

namespace
{
Json ColumnsOf(const SkillDataConfigItem& row)
{
    std::string text;
    WriteFields(text, row, Fields::For::Content);
    return ParseJson(text);
}

// The row's numbers in words, such as "Every 7 s, damage 200 %". With `before`, only those that differ from that row.
std::string NumbersOf(const SkillDataConfigItem& row, const SkillDataConfigItem* before)
{
    Json columns = ColumnsOf(row), known = before ? ColumnsOf(*before) : Json::object();
    std::string numbers;
    for (auto& [column, value] : columns.items())
    {
        auto key = "fact_" + StringExtensions::ToSnakeCase(column);
        double number = value.is_number() ? value.get<double>() : 0;
        // Columns without a positive number, unchanged ones and those without a text are left out.
        // If damage goes from 2 to 2.5 and the interval stays 7, only the damage is named. Without
        // `before`, known is empty, and the null it returns never equals a number.
        if (number <= 0 || known.value(column, Json()) == value || !Localization::Has(LocalizeTable::SKILLS, key))
            continue;
        numbers += numbers.empty() ? "" : ", ";
        // The text is given the number twice, plain and as a rounded percentage: 0.35 also comes
        // as 35.
        numbers += LocalizationUtils::GetSkillLocalized(key, StatTypeExtensions::ToPlainText(number),
                                                        std::lround(100 * number));
    }
    return numbers;
}
}

void SkillHeroButtonUI::Init(std::function<void()> onClick, bool isUnlock, SkillType skillType,
                             const std::string& skillNameId, int32_t currentLevel, int32_t levelUnlocked)
{
    // Init may run again for the same button. Without Clear, a tap would then run the earlier
    // action too.
    _button->tapped.Clear();
    _button->tapped.Add(std::move(onClick));
    _icon->SetSprite({SpriteAtlasKey::SPRITE_ICON_SKILL_HERO_ATLAS, ToText(skillType)});
    _greyFilter->amount = isUnlock ? 0 : 1;
    _caption->SetText(
        isUnlock ? LocalizationUtils::GetSkillLocalized(skillNameId)
                 : fmt::format("{}. {}", LocalizationUtils::GetUpgradeHeroLocalized(LocalizeKeys::UNLOCKED_AT_LEVEL),
                               levelUnlocked));
    ShowStars(_stars, isUnlock ? currentLevel : 0);
}

void PanelUnlockSkillContent::Init(bool isUnlock, const std::string& description)
{
    _description->SetText(description);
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
    _icon->SetSprite({SpriteAtlasKey::SPRITE_ICON_SKILL_HERO_ATLAS, ToText(modalData->skillType)});
    for (auto& panel : _panels)
    {
        // A panel whose id has no row is hidden. With 2 stars reached, panels 1 and 2 are unlocked
        // and 3 is locked. The comparison with row[-1] below needs a row before this one, which is
        // why the first row takes the other branch.
        auto row = std::ranges::find(rows, panel->idStar, &SkillDataConfigItem::dataId);
        panel->Object().SetActive(row != rows.end());
        if (row == rows.end())
            continue;
        // The first panel shows only numbers, for the skill's description stands beside its picture.
        std::string text = row == rows.begin() ? NumbersOf(**row, nullptr)
                                               : LocalizationUtils::GetSkillLocalized((*row)->description,
                                                                                      NumbersOf(**row, row[-1].get()));
        panel->Init(modalData->currentLevelStar >= panel->idStar, text);
    }
    ShowStars(_stars, modalData->currentLevelStar);
    return {};
}
