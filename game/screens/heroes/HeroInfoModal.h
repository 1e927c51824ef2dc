/*
 * Shows one hero in a window and raises him to his next level there. The hero comes in through
 * HeroInfoModalData, and the methods reach his record through ownerModalData. OnClickUpgrade leads
 * to UpgradeHero, which buys the level and then calls UpdateUI with the hero's record, so that the
 * display follows the purchase. Prices and lacks are not stored here but asked anew from
 * HeroUpgrade.
 */
#pragma once

#include "engine/content/TemplateKey.h"
#include "game/presentation/ImageSpriteAnimator.h"
#include "game/screens/heroes/HeroInfoModalData.h"
#include "game/screens/heroes/HeroPicture.h"
#include "game/screens/heroes/HeroSkillModal.h"
#include "game/screens/heroes/HeroUpgrade.h"
#include "game/screens/heroes/ItemUnlockUpgradeHeroInfo.h"
#include "game/ui/NumberCounter.h"
#include "game/ui/PerfectButton.h"
#include "game/ui/ResourceElement.h"

// One of a hero's two skills, and how far it is developed.
struct CurrentHeroSkillSelf
{
    bool isUnlock = false;
    SkillType skillType = SkillType::None;
    int32_t skillLevelId = 1;  // id of the row that applies now
};

// A hero's window: description, skills, and the next level.
class HeroInfoModal : public Modal<HeroInfoModalData>
{
public:
    Task<> Initialize(std::shared_ptr<HeroInfoModalData> modalData) override;
    void OnTopAgain() override;

    void Describe(Fields& f) override;

private:
    // The hero and his skills

    void LoadAvatarData();
    Task<> SetupDataConfig();
    Task<> UpdateUI(std::shared_ptr<UserHeroFragmentData> heroFragmentData);
    Task<> UpdateUIStatsAsync();
    void ShowGain(const Ref<Label>& label, StatType statType);
    Task<> LoadScrollViewUnlockBonus();
    void ShowNextBonus();
    void UpdateDataHeroSkillSelf();
    void InitButtonSkill();
    void Cheer();

    // Refers into the record that the modal data holds. A callback that may outlive the window
    // must copy it, as AdsUpgradeClick does.
    const std::string& HeroId() const { return ownerModalData->heroFragmentData->id; }

    // The next level (HeroInfoUpgrade.cpp)

    void InitUpgradeRequired();
    void InitListenerUpgradeButton();
    void RefreshAdsButton();
    void OnClickUpgrade();
    void OnClickUpgradeButton();
    void OnClickInsufficientResources();
    void OnClickClaimButton();
    void AdsUpgradeClick();
    Task<> UpgradeHero(HeroUpgrade::Payment payment);
    Task<> RunTutorial();
    bool NeedShowDialog() const;

    Ref<Label> _nameText, _aboutText, _levelText, _attackGainText, _healthGainText;
    Ref<NumberCounter> _powerText, _attackText, _healthText;
    std::vector<Ref<Shine>> _statShines;
    HeroPicture _picture;
    Ref<Image> _card;
    Ref<ImageSpriteAnimator> _figure;
    Ref<SceneObject> _cheer;

    std::vector<Ref<SkillHeroButtonUI>> _skillButtons;
    Ref<SceneObject> _bonusContainer;
    TemplateKey _bonusRow;

    Ref<Label> _fragmentText, _costText, _insufficientLevelText;
    Ref<Image> _fragmentBar, _costIcon;
    float _fillDuration = 0.3f;
    Ref<BarResourceElement> _resourceBar;
    Ref<PerfectButton> _upgradeButton;
    Ref<Button> _adsButton, _claimButton, _insufficientLevelButton;
    SpriteRef _canUpgradeSprite, _disabledSprite;

    // HeroUpgrade::Upgrade searches this row for the bonus of the new level. UpgradeHero
    // dereferences it, so it has to be found before a purchase starts.
    RowRef<HeroConfigItem> _heroConfigItem;
    RarityType _rarity = RarityType::Common;
    int64_t _power = 0, _attack = 0, _health = 0;  // as shown
    std::vector<Ref<ItemUnlockUpgradeHeroInfo>> _bonusRows;
    std::map<SkillType, SkillConfigFactory::Rows> _skillRows;
    std::vector<CurrentHeroSkillSelf> _skills;
    // True from the start of UpgradeHero until its UpdateUI is through. Taps on upgrade or
    // advertisement do nothing meanwhile.
    bool _isUpgrading = false;
};
