/*
 * Deals with a price that the player can't pay. Missing gems lead to a window that points to the
 * shop, or to a toast if no pack there offers them. For another resource a window sells the
 * missing amount, provided the caller passed a callback and the rules have an offer. After buying,
 * the callback lets the caller try its own payment again.
 */
#include "game/screens/shop/InsufficientResource.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/ResourceSource.h"
#include "game/player/AnalyticsEvents.h"
#include "game/player/PlayerRules.h"
#include "game/player/WalletData.h"
#include "game/screens/shop/Packs.h"
#include "game/ui/PriceWarning.h"
#include "game/ui/ResourceIcons.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

namespace
{
// False as long as the pack table isn't loaded. Flash sales don't count, nor do packs that the
// player has already obtained, even once.
bool HasShopGems()
{
    auto packs = DataManager::Config().Loaded<PackShopConfig>();
    return packs && std::ranges::any_of(
                        packs->items,
                        [](auto& pack)
                        {
                            return pack.packType != ShopPackType::FlashSale && !Packs::HasObtained(pack.uniquePackId) &&
                                   std::ranges::count(pack.rewards, ResourceType::Gem, &ResourceData::resourceType);
                        });
}

// Offers the way to the shop, unless it has no gems left.
void ShowInsufficientGems()
{
    if (HasShopGems())
        return WindowNavigator::Instance().LoadModal({ModalId::INSUFFICIENT_GEMS}).Forget();
    ToastManager::Instance().Show(LocalizationUtils::GetShortageLocalized(ResourceType::Gem));
}
}

void ShowInsufficientResource(const ResourceData& price, std::function<void()> payAgain)
{
    if (price.resourceType == ResourceType::Gem)
        return ShowInsufficientGems();
    // No callback and no offer from the rules end the same way, in the plain toast about the
    // shortage.
    auto offer = payAgain ? Constant::GetUnitResourceFastBuy(price) : std::nullopt;
    if (!offer)
        return ToastManager::Instance().Show(LocalizationUtils::GetShortageLocalized(price.resourceType));
    auto data = std::make_shared<InsufficientResourceUpgradeModalData>(offer->price, offer->received, payAgain);
    WindowNavigator::Instance().LoadModal({ModalId::INSUFFICIENT_RESOURCE}, data).Forget();
}

Task<> InsufficientResourceUpgradeModal::Initialize(std::shared_ptr<InsufficientResourceUpgradeModalData> modalData)
{
    if (!modalData)
        throw std::invalid_argument("nobody said what is missing");
    auto &price = modalData->resourceDataRequired, &purchase = modalData->resourceDataCollect;
    std::string name = LocalizationUtils::GetResourceLocalized(purchase.resourceType, purchase.resourceId);
    _titleText->SetText(LocalizationUtils::GetGeneralLocalized(LocalizeKeys::INSUFFICIENT, name));
    _descriptionText->SetText(  // ways to get the resource without paying come first
        LocalizationUtils::GetResourceLocalized(LocalizeKeys::GetResourceDescriptionKey(purchase.resourceType)) +
        ".\n" + LocalizationUtils::GetGeneralLocalized(LocalizeKeys::PURCHASE_MORE, name));
    _largeImage->SetSprite(ResourceIcons::Of(purchase));
    _purchaseIcon->SetSprite(ResourceIcons::Of(purchase));
    ShowPrice(price, *_priceIcon, *_priceAmountText);
    _purchaseAmountText->SetText(std::to_string(purchase.resourceNumber));
    _buyButton->tapped.Add([this] { OnClickBuy(); });
    _maybeLaterButton->tapped.Add([this] { Close(true); });
    return {};
}

void InsufficientResourceUpgradeModal::OnClickBuy()
{
    if (_isDone)
        return;
    auto& price = ownerModalData->resourceDataRequired;
    auto& player = DataManager::Local<WalletData>();
    // Passes no callback, so a second buying window can't open on top of this one: missing gems
    // lead towards the shop, and anything else gives a toast. The purchase isn't marked as done
    // yet, so the player can press the button again once he can pay.
    if (!player.EnoughResource(price))
        return ShowInsufficientResource(price);
    // Set before the wallet changes, so that another tap while the window closes neither pays nor
    // receives twice.
    _isDone = true;
    player.AddResource(ownerModalData->resourceDataCollect, ResourceEarnSourceType::Shop, false,
                       TrackingKey::PURCHASE_MORE, true);
    player.RemoveResource(price, ResourceSpendSourceType::Shop, "Confirm");
    Close(true);  // closes first, because the callback may open another window
    if (ownerModalData->onBuyCallbackAction)
        ownerModalData->onBuyCallbackAction();
}

Task<> InsufficientGemsModal::Initialize(std::shared_ptr<ModalData>)
{
    _confirmButton->tapped.Add([this] { OnClickConfirm(); });
    _cancelButton->tapped.Add([this] { Close(true); });
    return {};
}

void InsufficientGemsModal::OnClickConfirm()
{
    Close(false);
    auto& windows = WindowNavigator::Instance();
    // With the shop already open, the event is raised for it instead of loading a second shop on
    // top.
    if (windows.IsShowingModal(ModalId::SHOP))
        return ActionOnClickConfirm.Raise();
    windows.LoadModal({ModalId::SHOP}).Forget();
}
