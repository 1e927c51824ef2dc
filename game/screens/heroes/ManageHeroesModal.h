#pragma once

#include "engine/content/TemplateKey.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "game/player/HeroRecords.h"
#include "game/screens/heroes/HeroPicture.h"
#include "game/ui/Modal.h"

using HeroRecord = std::shared_ptr<UserHeroFragmentData>;

// A hero in the list of all heroes. A press opens his window.
class ManageHeroFragmentElement : public Component
{
public:
    HeroRecord OwnerUserHeroFragmentData;

    void Show(HeroRecord hero);
    bool IsBefore(const ManageHeroFragmentElement& other) const;  // in the list's order
    bool CheckUpLevel() const { return _canUpLevel; }             // there are enough fragments for the next level

    Button& SelectButton() const { return *_selectButton; }

    FIELDS_OF(Component, _picture, _selectButton, _upgradeBadge, _spriteIsCanUpgrade,
              _spriteIsCanUpgradeButInsufficientResources, _fragmentBar, _fullBar, _levelText, _fragmentText,
              _levelUpIcon, _unobtained, _fragmentHolder, _greyFilter)

protected:
    void OnCreated() override;

private:
    void ShowFragments();

    HeroPicture _picture;
    Ref<Button> _selectButton;
    Ref<Image> _upgradeBadge;
    SpriteRef _spriteIsCanUpgrade, _spriteIsCanUpgradeButInsufficientResources;
    Ref<Image> _fragmentBar;
    Ref<SceneObject> _fullBar, _levelUpIcon, _unobtained, _fragmentHolder;
    Ref<Label> _levelText, _fragmentText;
    Ref<GreyOut> _greyFilter;
    RarityType _rarity = RarityType::Common;
    bool _canUpLevel = false;
};

// All heroes: the team, those at home, and those the player has not met yet.
class ManageHeroesModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;
    void OnTopAgain() override { ShowAll(); }  // a hero may have risen or joined in the window above

    FIELDS_OF(Modal, _activeHeros, _standbyHeros, _unobtainedHeros, _heroElement)

private:
    struct Section
    {
        Ref<SceneObject> container;
        Ref<Label> countText;
        FIELDS(container, countText)

        std::vector<Ref<ManageHeroFragmentElement>> elements;  // in the order shown; spare ones are hidden
    };

    void ShowAll();
    void Show(Section& section, const std::vector<HeroRecord>& heroes, size_t of);
    Button* FindFirstLesson() const;

    Section _activeHeros, _standbyHeros, _unobtainedHeros;
    TemplateKey _heroElement;
};
