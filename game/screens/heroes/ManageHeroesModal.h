#pragma once

#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "game/player/HeroRecords.h"
#include "game/screens/heroes/HeroPicture.h"
#include "game/ui/Modal.h"

using HeroRecord = std::shared_ptr<UserHeroFragmentData>;

// A hero in the list of all heroes. Pressed, it opens his own window.
class ManageHeroFragmentElement : public Component
{
public:
    HeroRecord OwnerUserHeroFragmentData;

    void Show(HeroRecord hero);
    bool IsBefore(const ManageHeroFragmentElement& other) const;  // in the list
    bool CheckUpLevel() const { return _canUpLevel; }             // his fragments suffice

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

// All heroes there are: those on the road, those at home, and those the player has yet to meet.
class ManageHeroesModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;
    void OnTopAgain() override { ShowAll(); }  // somebody has risen or joined

    FIELDS_OF(Modal, _activeHeros, _standbyHeros, _unobtainedHeros, _heroElement)

private:
    struct Section
    {
        Ref<SceneObject> container;
        Ref<Label> countText;
        FIELDS(container, countText)

        std::vector<Ref<ManageHeroFragmentElement>> elements;  // in the order shown; those left over are hidden
    };

    void ShowAll();
    void Show(Section& section, const std::vector<HeroRecord>& heroes, size_t of);
    Button* FindFirstLesson() const;

    Section _activeHeros, _standbyHeros, _unobtainedHeros;
    std::string _heroElement;  // a template
};
