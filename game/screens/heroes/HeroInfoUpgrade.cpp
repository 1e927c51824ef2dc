/*
 * Offers the hero's next level and carries out its purchase. HeroUpgrade::FindLack names the first
 * thing that is missing, and that answer decides which buttons are shown, what a tap does and
 * whether an advertisement is offered. Both kinds of payment meet in UpgradeHero, which leaves the
 * check and the booking to HeroUpgrade::Upgrade and then redraws the window. The lack is asked for
 * again at each step and not kept, since resources can change while the window is open.
 */
#include "engine/base/AtEnd.h"
#include "engine/interface/Tweens.h"
#include "engine/objects/WhileHere.h"
#include "game/config/WorldTables.h"
#include "game/core/GameActionType.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/player/AdsManager.h"
#include "game/player/AnalyticsEvents.h"
#include "game/player/EquipmentConstant.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/HeroConstant.h"
#include "game/player/HeroesData.h"
#include "game/player/PlayerService.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/VisualConstant.h"
#include "game/screens/heroes/HeroInfoModal.h"
#include "game/screens/shop/InsufficientResource.h"
#include "game/ui/AdsHelper.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

using HeroUpgrade::Lack;
using LocalizationUtils::GetUpgradeHeroLocalized;

// The price

void HeroInfoModal::InitUpgradeRequired()
{
    auto& hero = *ownerModalData->heroFragmentData;
    auto price = HeroUpgrade::NextPrice(hero);
    // Without a next price the hero has the highest level. The text then uses a fixed count, and
    // icon, cost and resource bar stay as they are.
    int32_t required = price ? price->numberFragment : Constant::MAX_LEVEL_HERO_FRAGMENT_COUNT;
    if (price)
    {
        auto cost = HeroUpgrade::CostOf(*price);
        _costIcon->SetSprite(ResourceIcons::Of(cost));
        _costText->SetText(std::to_string(cost.resourceNumber));
        // The exchange stores the new type and returns the old one, so the bar is updated only
        // when the level costs another resource than before.
        if (std::exchange(_resourceBar->resourceType, cost.resourceType) != cost.resourceType)
            _resourceBar->UpdateData();
        _upgradeButton->SetCosts(true, int64_t(cost.resourceType));
    }
    _fragmentText->SetText(fmt::format("{}/{}", hero.fragmentsCount, required));
    // A fill still running from an earlier call would go on writing to the bar, so it is ended
    // first. With 15 of 20 fragments the bar then grows from 0 to 0.75, and with 30 of 20 it stops
    // at 1.
    Tweens::KillOf(_fragmentBar->Object());
    _fragmentBar->fill = 0;
    Tweens::Fill(*_fragmentBar, std::min(1.0f, float(hero.fragmentsCount) / float(std::max(required, 1))),
                 _fillDuration);
}

// Of the buttons to claim, to upgrade and for a missing player level, one is shown at most.
void HeroInfoModal::InitListenerUpgradeButton()
{
    auto& hero = *ownerModalData->heroFragmentData;
    Lack lack = HeroUpgrade::FindLack(hero);
    // An owned hero in upgrade mode who lacks fragments makes all three flags true: the upgrade
    // button shows, though with the disabled sprite. If the player's level is too low, canRise is
    // false and the level button shows instead. A hero not yet obtained gets the claim button, and
    // at the highest level none is left.
    bool isWanted = ownerModalData->isUpgradeMode && lack != Lack::Level;
    bool isMine = isWanted && !ownerModalData->isUnobtainedHero;
    bool canRise = isMine && lack != Lack::PlayerLevel;

    _claimButton->Object().SetActive(isWanted && !isMine);
    _insufficientLevelButton->Object().SetActive(isMine && !canRise);
    _insufficientLevelText->SetText(std::to_string(HeroUpgrade::CalculateBlockLevelUpperBound()));
    _upgradeButton->Object().SetActive(canRise);
    _upgradeButton->Object().Get<Image>()->SetSprite(lack == Lack::Nothing ? _canUpgradeSprite : _disabledSprite);
    _costText->SetColor(Constant::PriceColor(lack != Lack::Resource));
    RefreshAdsButton();
    if (ownerModalData->isUpgradeMode && lack == Lack::Level)
        _nameText->SetText(fmt::format("<color={}>{}</color>", Constant::GetHexRarityColor(_rarity),
                                       LocalizationUtils::GetHeroLocalized(hero.id)));
}

void HeroInfoModal::RefreshAdsButton()
{
    auto& hero = *ownerModalData->heroFragmentData;
    bool isOffered = false;
    if (ownerModalData->isUpgradeMode && !ownerModalData->isUnobtainedHero &&
        HeroUpgrade::FindLack(hero) == Lack::Resource)
    {
        // Lack::Resource is reported only after a price was found, so the row can be dereferenced
        // here.
        auto cost = HeroUpgrade::CostOf(*HeroUpgrade::NextPrice(hero));
        isOffered = AdsHelper::CanWatchAdsUpgradeHero(cost.resourceType, cost.resourceNumber);
    }
    _adsButton->Object().SetActive(isOffered);
}

// The buttons

void HeroInfoModal::OnClickUpgrade()
{
    switch (HeroUpgrade::FindLack(*ownerModalData->heroFragmentData))
    {
    case Lack::Nothing:
        return OnClickUpgradeButton();
    case Lack::Resource:
        return OnClickInsufficientResources();
    case Lack::Fragments:
        return ShowToast(GetUpgradeHeroLocalized(LocalizeKeys::INSUFFICIENT_FRAGMENTS));
    // InitListenerUpgradeButton hides the upgrade button in these two states. A tap that still
    // arrives means that the display is behind, so it is set anew.
    case Lack::Level:
    case Lack::PlayerLevel:
        return InitListenerUpgradeButton();
    }
}

void HeroInfoModal::OnClickUpgradeButton()
{
    // Without this, a second tap while the first purchase is still being shown could buy another
    // level.
    if (!_isUpgrading)
        UpgradeHero(HeroUpgrade::Payment::Resource).Forget();
}

void HeroInfoModal::OnClickInsufficientResources()
{
    auto price = HeroUpgrade::NextPrice(*ownerModalData->heroFragmentData);
    // OnClickUpgrade calls this for Lack::Resource, where a price exists. The callback goes
    // through OnClickUpgradeButton, so the flag and the wallet are checked again before anything
    // is paid.
    ShowInsufficientResource(HeroUpgrade::CostOf(*price), WhileHere(*this, [this] { OnClickUpgradeButton(); }));
}

// Captives come to the pub only after they were freed.
void HeroInfoModal::OnClickClaimButton()
{
    if (DataManager::Config().Find<WorldSaveHeroConfig>(HeroId()))
        return ShowToast(LocalizationUtils::GetQuestDescription(GameActionType::SaveHero, HeroId(), 1));
    if (!FeatureUnlockChecker::IsGachaGateUnlocked())
        return ShowToast(LocalizationUtils::GetToastLocalized(LocalizeKeys::PLEASE_UNLOCK_GACHA_BUILDING));
    WindowNavigator::Instance().LoadModal({ModalId::GACHA_HERO}, std::make_shared<ModalData>()).Forget();
}

// A watched advertisement pays for the level, also when the window has been closed.
void HeroInfoModal::AdsUpgradeClick()
{
    if (_isUpgrading)
        return;
    AdsManager::Instance().ShowRewardAds(TrackingKey::ADS_UPGRADE_HERO, EarnSource::UpgradeHero, HeroId(),
                                         [self = Ref(*this), heroId = HeroId(), row = _heroConfigItem]
                                         {
                                             // The id and the row were captured apart from the
                                             // window because its members are gone in the other
                                             // branch. There the level is still booked, just
                                             // without sound, cheer or redraw.
                                             if (self)
                                                 self->UpgradeHero(HeroUpgrade::Payment::Advertisement).Forget();
                                             else
                                                 HeroUpgrade::Upgrade(heroId, *row,
                                                                      HeroUpgrade::Payment::Advertisement);
                                         },
                                         {});
}

Task<> HeroInfoModal::UpgradeHero(HeroUpgrade::Payment payment)
{
    // AtEnd clears the flag on every way out, the early return included. It stays set while
    // UpdateUI is awaited.
    _isUpgrading = true;
    AtEnd done{[this] { _isUpgrading = false; }};
    if (!HeroUpgrade::Upgrade(HeroId(), *_heroConfigItem, payment))
    {
        InitListenerUpgradeButton();  // shows what is missing now
        ShowToast(LocalizationUtils::GetToastLocalized(LocalizeKeys::NOT_ENOUGH_RESOURCE_DESCRIPTION));
        co_return;
    }
    AudioController::Instance().PlaySoundEffectAsync(AudioConstants::UPGRADE_SELECT, Life()).Forget();
    Cheer();
    co_await UpdateUI(DataManager::Local<HeroesData>().FindHero(HeroId()));
}

// The player's very first upgrade is explained.

Task<> HeroInfoModal::RunTutorial()
{
    if (auto* teacher = HardTutorialPanel::Existing(); teacher && NeedShowDialog())
        teacher->FocusUntilPressed(*_upgradeButton);
    co_return;
}

bool HeroInfoModal::NeedShowDialog() const
{
    // A highest hero level of 1 means that no hero has been raised yet. The button must also be
    // visible and nothing may be missing, or the tutorial would wait for a press that can't bring
    // the upgrade.
    return ownerModalData->isUpgradeMode && Singleton::Of<PlayerService>().GetHighestLevelHero() == 1 &&
           _upgradeButton->Object().IsActive() &&
           HeroUpgrade::FindLack(*ownerModalData->heroFragmentData) == Lack::Nothing;
}
