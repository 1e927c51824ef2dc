/*
 * Shows one hero's picture, stats, skills and the bonuses his levels unlock, and brings them up to
 * date when his record changes. Initialize loads the hero's row and skill rows first, because
 * UpdateUI and the methods it calls read them; UpdateUI puts the hero's record into
 * ownerModalData, which those methods share. UpdateUI can run again in the same window, so the
 * lines of the list are reused and the numbers count up from what was shown.
 */
#include "game/screens/heroes/HeroInfoModal.h"

#include "engine/base/EnumArray.h"
#include "engine/content/Templates.h"
#include "engine/interface/ScrollView.h"
#include "game/core/Listen.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/StatTypeExtensions.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/AdsManager.h"
#include "game/player/HeroConstant.h"
#include "game/player/HeroesData.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr const char* CAST_ANIMATION = "Cast_{0}";

Asset<SpriteAnimation> AnimationOf(const char* format, const std::string& heroId)
{
    return Assets::Get<SpriteAnimation>(FillPlaceholders(format, {heroId}));
}

int64_t Total(const HeroStats& stats, StatType type)
{
    // Rounds to the nearest whole number, since a cast alone would cut 11.99 to 11. In the default
    // rounding mode a half goes to the even side, so 10.5 gives 10.
    return int64_t(std::nearbyint(stats.GetStatTotalValue(type)));
}

// Counts up from the value shown before. The first value appears at once.
void ShowStat(NumberCounter& counter, int64_t& shown, int64_t value)
{
    // A shown value of 0 means that nothing was shown yet. A first value of 120 then runs from 120
    // to 120, and a later 135 counts up from 120.
    counter.UpdateText(shown > 0 ? shown : value, value);
    shown = value;
}
}

void HeroInfoModal::Describe(Fields& f)
{
    Modal::Describe(f);
    f.AddAll(NAMED(_nameText, _aboutText, _levelText, _powerText, _attackText, _attackGainText, _healthText,
                   _healthGainText, _statShines));
    f.AddAll(NAMED(_picture, _card, _figure, _cheer, _skillButtons, _bonusContainer, _bonusRow));
    f.AddAll(NAMED(_fragmentText, _fragmentBar, _fillDuration, _resourceBar, _upgradeButton, _costIcon, _costText));
    f.AddAll(NAMED(_canUpgradeSprite, _disabledSprite, _adsButton, _claimButton, _insufficientLevelButton,
                   _insufficientLevelText));
}

Task<> HeroInfoModal::Initialize(std::shared_ptr<HeroInfoModalData> modalData)
{
    if (!modalData)
        throw std::invalid_argument("there is no hero to show");
    // The durations have to be in place before UpdateUI plays the shines.
    for (auto& shine : _statShines)
        shine->duration = _fillDuration;
    _resourceBar->Object().SetActive(modalData->isUpgradeMode);
    LoadAvatarData();
    co_await SetupDataConfig();
    co_await UpdateUI(modalData->heroFragmentData);
    ShowNextBonus();
    _upgradeButton->tapped.Add([this] { OnClickUpgrade(); });
    _adsButton->tapped.Add([this] { AdsUpgradeClick(); });
    _claimButton->tapped.Add([this] { OnClickClaimButton(); });
    _insufficientLevelButton->tapped.Add(
        [this] { ShowToast(LocalizationUtils::GetUpgradeHeroLocalized(LocalizeKeys::INSUFFICIENT_REQUIRED_LEVEL)); });
    Listen<AdvertisementLoadedMessage>(*this, [this](auto&) { RefreshAdsButton(); });
    RunTutorial().Forget();
}

// The hero may have joined in a window above this one.
void HeroInfoModal::OnTopAgain()
{
    // There is no row until Initialize has loaded it, and UpdateUI can't work without one.
    if (!_heroConfigItem || _isUpgrading)
        return;
    auto hero = DataManager::Local<HeroesData>().FindHero(HeroId());
    if (ownerModalData->isUnobtainedHero && hero)
    {
        // Cleared before UpdateUI, because ShowGain hides the gains while the hero counts as not
        // obtained.
        ownerModalData->isUnobtainedHero = false;
        UpdateUI(hero).Forget();
    }
    else
        InitListenerUpgradeButton();
}

// The hero

void HeroInfoModal::LoadAvatarData()
{
    if (auto hero = _picture.Show(HeroId()))
        _rarity = hero->rarityType;
    constexpr const char* CARDS[] = {"Interface[card]", "Interface[card_rare]", "Interface[card_epic]",
                                     "Interface[card_legend]"};
    // The card sprite is picked by the number of the rarity, so the build stops when a rarity is
    // added without a sprite. The order still has to be matched to the enum by hand.
    static_assert(std::size(CARDS) == PlacesFor<RarityType>());
    _card->SetSprite(SpriteRef(CARDS[int32_t(_rarity)]));
    _aboutText->SetText(LocalizationUtils::GetHeroLocalized(HeroId() + "_description"));
    _figure->Play(AnimationOf(AssetKeyFormat::HERO_IDLE_ANIMATION, HeroId()));
}

// Loads the hero's row and all rows of its skills.
Task<> HeroInfoModal::SetupDataConfig()
{
    auto& scene = GameplayDataManager::Instance();
    _heroConfigItem = co_await scene.GetHeroConfigItem(HeroId(), Life());
    for (auto& bonus : _heroConfigItem->upgradeLevelBonusItems)
    {
        SkillType type = bonus.skillIdentity.skillType;
        // A skill with several levels appears in several bonuses but is loaded once and gets one
        // entry, so _skills follows the order of first appearance, as do the buttons.
        if (type == SkillType::None || _skillRows.contains(type))
            continue;
        _skillRows[type] = co_await scene.GetSkillConfigItems(type, Life());
        _skills.push_back({.skillType = type});
    }
}

Task<> HeroInfoModal::UpdateUI(std::shared_ptr<UserHeroFragmentData> heroFragmentData)
{
    ownerModalData->heroFragmentData = heroFragmentData;
    _nameText->SetText(LocalizationUtils::GetHeroLocalized(HeroId()));
    _levelText->SetText(std::to_string(heroFragmentData->level));
    for (auto& shine : _statShines)
        shine->Play();
    InitUpgradeRequired();
    // Not awaited, so the numbers may arrive while the list is still loading.
    UpdateUIStatsAsync().Forget();
    co_await LoadScrollViewUnlockBonus();
    UpdateDataHeroSkillSelf();
    InitButtonSkill();
    InitListenerUpgradeButton();
}

Task<> HeroInfoModal::UpdateUIStatsAsync()
{
    int32_t level = ownerModalData->heroFragmentData->level;
    auto stats = co_await GameplayDataManager::Instance().GetHeroStatsAsync(HeroId(), level, Life());
    ShowStat(*_powerText, _power, Constant::GetHeroPowerValueAsync(stats));
    ShowStat(*_attackText, _attack, Total(stats, StatType::AttackDamage));
    ShowStat(*_healthText, _health, Total(stats, StatType::HealthPoint));
    ShowGain(_attackGainText, StatType::AttackDamage);
    ShowGain(_healthGainText, StatType::HealthPoint);
}

// Shows what the next level adds.
void HeroInfoModal::ShowGain(const Ref<Label>& label, StatType statType)
{
    auto& growth = _heroConfigItem->upgradeLevelItems;
    auto gain = std::ranges::find(growth, statType, &UpgradeLevelItem::levelStatType);
    // The gain is one fixed value from the hero's row, whatever his level; a stat without an entry
    // there counts as 0.
    label->SetText("+" + StatTypeExtensions::ToPlainText(gain != growth.end() ? gain->levelStatValue : 0));
    label->Object().SetActive(ownerModalData->isUpgradeMode && !ownerModalData->isUnobtainedHero &&
                              HeroUpgrade::NextPrice(*ownerModalData->heroFragmentData));
}

// The hero celebrates his new level.
void HeroInfoModal::Cheer()
{
    // Off first, so that the object is switched on anew even when it is still active from an
    // earlier cheer.
    _cheer->SetActive(false);
    _cheer->SetActive(true);
    _figure->AnimationStoppedAction = [this]
    {
        _figure->AnimationStoppedAction = nullptr;
        _figure->Play(AnimationOf(AssetKeyFormat::HERO_IDLE_ANIMATION, HeroId()));
    };
    _figure->Play(AnimationOf(CAST_ANIMATION, HeroId()), 1, true);
}

// Skills

// The first row has no line, because every hero begins with it.
Task<> HeroInfoModal::LoadScrollViewUnlockBonus()
{
    auto& bonuses = _heroConfigItem->upgradeLevelBonusItems;
    for (size_t i = 1; i < bonuses.size(); i++)
    {
        auto& bonus = bonuses[i];
        auto [skillType, skillDataId] = bonus.skillIdentity;
        std::string name;
        if (skillType != SkillType::None)
            if (auto skill =
                    co_await GameplayDataManager::Instance().GetSkillConfigItem(skillType, skillDataId, Life()))
                name = skill->name;
        // Bonus i belongs to line i - 1, so four bonuses give three lines. A line is created when
        // it is first needed and reused afterwards.
        if (_bonusRows.size() < i)
            _bonusRows.push_back(
                Templates::Instantiate(_bonusRow, _bonusContainer.Get()).Get<ItemUnlockUpgradeHeroInfo>());
        auto& row = *_bonusRows[i - 1];
        // An unlocked line stays as it is, so only locked ones are filled again. A level equal to
        // upgradedLevel already unlocks.
        if (!row.IsUnlock)
            row.Init(ownerModalData->heroFragmentData->level >= bonus.upgradedLevel, bonus.upgradedLevel,
                     bonus.buffTargetStatItem, bonus.skillIdentity, name);
        row.PlayShine();
    }
}

// The list opens at what the hero gets next.
void HeroInfoModal::ShowNextBonus()
{
    // Takes the first locked line, which is the next one to be reached as long as the table runs
    // by rising level. With none locked the position is 0.
    auto next = std::ranges::find(_bonusRows, false, [](auto& row) { return row->IsUnlock; });
    auto* list = _bonusContainer->GetInParents<ScrollView>(true);
    list->SetNormalizedPosition(
        {0, next == _bonusRows.end() ? 0 : list->HeightOf(*(*next)->Object().Get<RectTransform>())});
}

// Of a skill's rows, the last one that the hero has reached counts.
void HeroInfoModal::UpdateDataHeroSkillSelf()
{
    // Later rows overwrite earlier ones, so the rows of a skill have to rise in level. With ids 1,
    // 2 and 3 at levels 1, 5 and 10, a hero at level 7 ends with id 2.
    for (auto& bonus : _heroConfigItem->upgradeLevelBonusItems)
        for (auto& skill : _skills)
            if (bonus.skillIdentity.skillType == skill.skillType &&
                bonus.upgradedLevel <= ownerModalData->heroFragmentData->level)
            {
                skill.isUnlock = true;
                skill.skillLevelId = bonus.skillIdentity.skillDataId;
            }
}

void HeroInfoModal::InitButtonSkill()
{
    for (size_t i = 0; i < _skillButtons.size(); i++)
    {
        _skillButtons[i]->Object().SetActive(i < _skills.size());
        if (i >= _skills.size())
            continue;
        auto& skill = _skills[i];
        auto& rows = _skillRows[skill.skillType];
        auto row = std::ranges::find(rows, skill.skillLevelId, &SkillDataConfigItem::dataId);
        // The first bonus with this skill gives the level that unlocks it. It is always found,
        // because _skills was filled from the same list.
        auto first = std::ranges::find(_heroConfigItem->upgradeLevelBonusItems, skill.skillType,
                                       [](auto& bonus) { return bonus.skillIdentity.skillType; });
        auto data =
            std::make_shared<HeroSkillModalData>(skill.skillType, skill.isUnlock ? skill.skillLevelId : 0, rows);
        // The action keeps its own share of data, which therefore outlives this loop and serves
        // repeated taps.
        _skillButtons[i]->Init([data] { WindowNavigator::Instance().LoadModal({ModalId::HERO_SKILL}, data).Forget(); },
                               skill.isUnlock, skill.skillType, row != rows.end() ? (*row)->name : "",
                               skill.skillLevelId, first->upgradedLevel);
    }
}
