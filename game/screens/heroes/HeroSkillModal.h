#pragma once

#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "engine/interface/Shine.h"
#include "game/config/ConfigFactories.h"
#include "game/ui/Modal.h"

// Shows that many stars. Stars that were already there don't appear again.
inline void ShowStars(const std::vector<Ref<SceneObject>>& stars, int32_t count)
{
    for (size_t i = 0; i < stars.size(); i++)
        stars[i]->SetActive(int32_t(i) < count);
}

// Opens the window of a hero's skill. Grey until the hero has learnt it.
class SkillHeroButtonUI : public Component
{
public:
    void Init(std::function<void()> onClick, bool isUnlock, SkillType skillType, const std::string& skillNameId,
              int32_t currentLevel, int32_t levelUnlocked);

    FIELDS_OF(Component, _button, _icon, _caption, _stars, _greyFilter)

private:
    Ref<Button> _button;
    Ref<Image> _icon;
    Ref<Label> _caption;
    std::vector<Ref<SceneObject>> _stars;
    Ref<GreyOut> _greyFilter;
};

struct HeroSkillModalData : ModalData
{
    SkillType skillType;
    int32_t currentLevelStar;  // 0: not learned yet
    SkillConfigFactory::Rows skillDataConfigItems;

    HeroSkillModalData(SkillType skillType, int32_t currentLevelStar, SkillConfigFactory::Rows skillDataConfigItems)
        : skillType(skillType), currentLevelStar(currentLevelStar),
          skillDataConfigItems(std::move(skillDataConfigItems))
    {
    }
};

// One step of a skill.
class PanelUnlockSkillContent : public Component
{
public:
    int32_t idStar = 1;  // id of the skill's row

    void Init(bool isUnlock, const std::string& description);

    FIELDS_OF(Component, idStar, _background, _unlockColor, _lockColor, _lockIcon, _description, _shadow, _shine)

private:
    Ref<Image> _background;
    Color _unlockColor, _lockColor;
    Ref<SceneObject> _lockIcon, _shadow;
    Ref<Label> _description;
    Ref<Shine> _shine;
};

// A skill and all its steps.
class HeroSkillModal : public Modal<HeroSkillModalData>
{
public:
    Task<> Initialize(std::shared_ptr<HeroSkillModalData> modalData) override;

    FIELDS_OF(Modal, _caption, _description, _icon, _stars, _panels)

private:
    Ref<Label> _caption, _description;
    Ref<Image> _icon;
    std::vector<Ref<SceneObject>> _stars;
    std::vector<Ref<PanelUnlockSkillContent>> _panels;
};
