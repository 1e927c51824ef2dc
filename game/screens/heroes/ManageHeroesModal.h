#pragma once

#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "game/player/HeroesData.h"
#include "game/screens/heroes/HeroPicture.h"
#include "game/ui/Modal.h"

using HeroRecord = std::shared_ptr<UserHeroFragmentData>;

// A hero in the list of all heroes.
class ManageHeroFragmentElement : public Component
{
public:
    HeroRecord OwnerUserHeroFragmentData;
    int32_t NumberFragmentHave = 0, LevelHero = 0;
    RarityType HeroRarityTypeSelf = RarityType::Common;

    void Init(HeroRecord userHeroFragmentData, const std::function<void(HeroRecord)>& onClick);
    bool CheckUpLevel() const { return _canUpLevel; }  // his fragments suffice

    Button& SelectButton() const { return *_selectButton; }

    FIELDS_OF(Component, _picture, _selectButton, _upgradeBadge, _spriteIsCanUpgrade,
              _spriteIsCanUpgradeButInsufficientResources, _fragmentBar, _fullBar, _levelText, _fragmentText,
              _levelUpIcon, _unobtained, _fragmentHolder, _greyFilter)

private:
    void SetTextFragmentUpLevel();
    void ShowGrayFilter(bool isGray) { _greyFilter->amount = isGray ? 1 : 0; }
    void EnableLevelSlider(bool isShowSlider);

    HeroPicture _picture;
    Ref<Button> _selectButton;
    Ref<Image> _upgradeBadge;
    SpriteRef _spriteIsCanUpgrade, _spriteIsCanUpgradeButInsufficientResources;
    Ref<Image> _fragmentBar;
    Ref<SceneObject> _fullBar, _levelUpIcon, _unobtained, _fragmentHolder;
    Ref<Label> _levelText, _fragmentText;
    Ref<GreyOut> _greyFilter;
    bool _canUpLevel = false;
};

// All heroes there are: those on the road, those at home, and those the player has yet to meet.
class ManageHeroesModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;
    void OnTopAgain() override { ReLoadHeroFragmentItems(); }  // somebody has risen or joined

    FIELDS_OF(Modal, _activeHeros, _standbyHeros, _unobtainedHeros, _heroElement)

private:
    struct Section
    {
        Ref<SceneObject> container;
        Ref<Label> countText;
        FIELDS(container, countText)

        std::vector<HeroRecord> heroes;
        std::vector<Ref<ManageHeroFragmentElement>> elements;  // one for each of them, in the order shown
    };

    void CreateHeroFragmentData();
    void SetText();
    void LoadHeroFragmentItems(Section& section);
    void SortHeros(Section& section);

    void ReLoadHeroFragmentItems();  // somebody may have joined
    void OnClickHeroFragmentItem(HeroRecord hero);
    Task<> RunTutorial();
    Button* GetButtonHeroCanUpgrade() const;

    Section _activeHeros, _standbyHeros, _unobtainedHeros;
    std::string _heroElement;  // a template
};
