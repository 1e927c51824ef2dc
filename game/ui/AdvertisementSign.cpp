/*
 * Turns the sign into a present once advertisements cost the player nothing. Show runs at each
 * enabling and each AdvertisementLoadedMessage, and works one way only: it never puts the former
 * picture back.
 */
#include "game/ui/AdvertisementSign.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/interface/Image.h"
#include "game/core/Listen.h"
#include "game/player/AdsManager.h"
#include "game/player/ShopData.h"

bool AdvertisementSign::Costs()
{
    return !DataManager::Local<ShopData>().HasApplySkipAds();
}

void AdvertisementSign::OnCreated()
{
    Listen<AdvertisementLoadedMessage>(*this, [this](auto&) { Show(); });
}

void AdvertisementSign::Show()
{
    if (Costs())
        return;
    SpriteRef present("Interface[gift]");
    // Either kind of picture may be absent.
    if (auto* image = Object().Get<Image>())
        image->SetSprite(present);
    if (auto* renderer = Object().Get<SpriteRenderer>())
        renderer->sprite = present;
    if (_word)
        _word->SetText({"Shop", "free"});
}
