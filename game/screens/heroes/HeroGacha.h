#pragma once

#include "game/config/ShopTables.h"
#include "game/player/HeroRecords.h"
#include "game/player/PlayerData.h"

#include <optional>

// Draws the pub's guests, and the one who is recruited. The offer is stored with the player's data. Nothing here waits
// or shows anything.
namespace HeroGacha
{
// Draws three new guests and stores them as the offer.
void ProcessGachaHeroDataToShow();

// After certain numbers of recruitments a certain hero is among the guests, and is the one recruited.
void ReplaceHeroGacha(SharedList<UserGachaHeroData>& offer);

// Draws one of the guests who are still there; none when nobody is left.
std::shared_ptr<UserGachaHeroData> ProcessGachaHeroToRecruit();

bool IsReroll();        // some guests of the offer were recruited, others are still there
bool IsRefreshGacha();  // new guests are due

// The price of another recruit from the same offer.
struct RerollPrice
{
    ResourceData price;
    int64_t fullNumber = 0;  // without the day's discount
    bool isSale = false;
};
RerollPrice GetRerollPrice(const ResourceGachaHeroItem& way);
}

// A recruitment that is decided and not stored yet. During its animation nothing is paid and no hero has joined; Write
// does both at once.
struct HeroRecruit
{
    ResourceData price;
    bool isRerolling = false;
    int32_t rewardScale = 1;
    std::shared_ptr<UserGachaHeroData> hero;
    bool isWritten = false;

    void Write();  // further calls do nothing
};
