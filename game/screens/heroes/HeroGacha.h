#pragma once

#include "game/config/ShopTables.h"
#include "game/player/HeroRecords.h"
#include "game/player/PlayerData.h"

#include <optional>

// The luck in the pub: who is on offer and who comes along. The offer is the saved one. Nothing here waits or shows.
namespace HeroGacha
{
// Draws three new guests and stores them as the offer.
void ProcessGachaHeroDataToShow();

// After some recruitments a certain hero is among the guests, and comes along.
void ReplaceHeroGacha(SharedList<UserGachaHeroData>& offer);

// One of the guests who are still there; none when nobody can come.
std::shared_ptr<UserGachaHeroData> ProcessGachaHeroToRecruit();

bool IsReroll();        // some of the offer were recruited, others may follow
bool IsRefreshGacha();  // it is time for new guests

// The price of another recruit from the same offer.
struct RerollPrice
{
    ResourceData price;
    int64_t fullNumber = 0;  // without the day's discount
    bool isSale = false;
};
RerollPrice GetRerollPrice(const ResourceGachaHeroItem& way);
}

// A recruitment that was decided and not yet written down. As long as the player watches it, nothing is paid and nobody
// has come; then all of it happens at once.
struct HeroRecruit
{
    ResourceData price;
    bool isRerolling = false;
    int32_t rewardScale = 1;
    std::shared_ptr<UserGachaHeroData> hero;
    bool isWritten = false;

    void Write();  // once
};
