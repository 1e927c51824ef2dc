/*
 * Puts an offer's icon on a button and reports each tap to the tracking before running the
 * caller's callback. The countdown is set anew at each update from the shop data.
 */
#include "game/screens/shop/FlashSaleButton.h"

#include "game/core/GameExtensions.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/core/TimeManager.h"
#include "game/player/FirebaseManager.h"
#include "game/player/OfferConstant.h"
#include "game/player/ShopData.h"

void FlashSaleButton::Init(const FlashSale& sale, std::function<void()> open)
{
    _packId = sale.packId;
    _iconFlashSale->SetSprite({SpriteAtlasKey::SPRITE_WORLD_MAP_ATLAS, sale.Icon()});
    _selfButton->tapped.Add(
        [id = _packId, open = std::move(open)]
        {
            FirebaseManager::TrackButtonClick(GameExtensions::ToTrackingFormat(ButtonSourceType::MainMenu),
                                              GameExtensions::ToTrackingFormat(ButtonType::FlashSale), id);
            open();
        });
}

void FlashSaleButton::OnUpdate()
{
    // The element wants an end time, so the seconds left are added to now: 1000 and 60 give 1060.
    _timeRemainFlashSale->SetTimeRemain(TimeManager::Instance().NowInSeconds() +
                                        DataManager::Local<ShopData>().GetFlashSaleRemainingTime(_packId));
}
