#include "game/screens/shop/FlashSaleButton.h"

#include "game/core/GameExtensions.h"
#include "game/core/TimeManager.h"
#include "game/gameplay/WorldTimers.h"
#include "game/player/FirebaseManager.h"
#include "game/player/OfferMessages.h"
#include "game/player/ShopData.h"
#include "game/screens/shop/FlashSaleModal.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

void FlashSaleButton::Init(int32_t packId, std::function<void()> checkShowButtonCallback)
{
    uniquePackId = packId;
    _iconFlashSale->SetSprite(FlashSaleModal::IconOf(packId));
    WorldTimers::Instance().CountDownFlashSale(packId);
    _timeRemainFlashSale->SetTimeRemain(TimeManager::Instance().NowInSeconds() +
                                            DataManager::Local<ShopData>().GetFlashSaleRemainingTime(packId),
                                        TimeFormatType::AutoDetect);
    _selfButton->tapped.Clear();
    _checkShowButtonCallback = std::move(checkShowButtonCallback);
    _selfButton->tapped.Add(
        [this]
        {
            FirebaseManager::TrackButtonClick(GameExtensions::ToTrackingFormat(ButtonSourceType::MainMenu),
                                              GameExtensions::ToTrackingFormat(ButtonType::FlashSale), uniquePackId);
            Open();
        });
}

void FlashSaleButton::Open()
{
    auto pack = DataManager::Config().Find<PackShopConfig>(uniquePackId);
    if (!pack)
        return;
    WindowNavigator::Instance()
        .LoadModal({ModalId::FLASH_SALE}, std::make_shared<FlashSaleModalData>(*pack, _checkShowButtonCallback))
        .Forget();
    Messenger::Publish(NextPackPriorityRemind{});
}
