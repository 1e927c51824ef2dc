/*
 * Keeps the player's purchases, timed sales, grow packs and season pass inside the current
 * progress. The Describe methods tie each field to its stored names, and the ShopData methods read
 * and change the same components through Shop() and BattlePass(). A season's points live in the
 * wallet while it runs and in its record afterwards, and ResetBattlePass moves them between the
 * two. The flash sale checks build on each other: the start time gives the remaining time, which
 * together with the purchase count decides whether a sale is available.
 */
#include "game/player/ShopData.h"

#include "game/config/ShopTables.h"
#include "game/core/TimeManager.h"
#include "game/player/OfferConstant.h"
#include "game/player/Player.h"
#include "game/player/WalletData.h"

void PlayerShop::ResetDaily(DateTime)
{
    // Only the free gold pack starts afresh each day; the counts of other items stay, and
    // IsFlashSaleAvailable relies on them.
    DataManager::Local<ShopData>().ResetCountBuyShopResourcesGoldItemById();
}

void PlayerShop::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(shopItemDictionary, {"0", "shop_items"});
    f.Add(hasApplySkipAds, {"1", "skip_ads"});
    f.Add(timeFlashSaleStartDictionary, {"4", "time_flash_start_items"});
    f.Add(growPackIndex, {"5", "grow_pack_index"});
    f.Add(growPackStartTime, {"6", "grow_start"});
}

// Season pass

int64_t PlayerBattlePass::Begin(int64_t season, int64_t points)
{
    // Example: season 3 runs with 120 points and season 4 begins. Season 3 goes to Others with its
    // 120, and 0 comes back. If the clock then returns to season 3 while the wallet holds 15,
    // season 4 is kept with 15 and 120 comes back.
    SeasonRecord& running = *this;
    running.Points = points;
    running.strangers = std::move(strangers);
    // Stored before the search, so that beginning the season that already runs finds its own
    // record and returns the same points.
    Others.push_back(running);
    auto known = std::ranges::find(Others, season, &SeasonRecord::Season);
    running = known == Others.end() ? SeasonRecord{.Season = season} : *known;
    // The record has been copied by now, so it can go; a season is either the running one or in
    // Others, not both.
    if (known != Others.end())
        Others.erase(known);
    strangers = std::move(running.strangers);
    return std::exchange(running.Points, 0);
}

void SeasonRecord::Describe(Fields& f)
{
    f.Add(IsActivePremium, {"0", "premium"});
    f.Add(FreeReceived, {"2", "free_received"});
    f.Add(PremiumReceived, {"3", "premium_received"});
    f.Add(Season, {"4", "season"});
    f.Add(Points, {"5", "points"});
}

void PlayerBattlePass::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    SeasonRecord::Describe(f);
    f.Add(Others, {"7", "other_seasons"});
    if (!f.IsReading())
        return;
    // Read only, never written under this name: the season moves to Others and is saved there from
    // then on. A Season of 0 means that there was none.
    SeasonRecord before;  // older saved games keep only one earlier season
    f.Add(before, {"6", "season_before"});
    if (before.Season > 0)
        Others.push_back(before);
}

// Season pass and shop

PlayerShop& ShopData::Shop()
{
    return *Progress().Shop;
}

PlayerBattlePass& ShopData::BattlePass()
{
    return *Progress().BattlePass;
}

void ShopData::ResetBattlePass(int64_t currentSeason)
{
    auto& wallet = DataManager::Local<WalletData>();
    // The wallet must be read before it is overwritten, because Begin files this amount with the
    // season that ends.
    int64_t points = BattlePass().Begin(currentSeason, wallet.GetResource(ResourceType::BattlePassExp));
    wallet.SetResource(ResourceType::BattlePassExp, 0, points);
}

int32_t ShopData::GetCountBuyShopPackageItemById(int32_t itemId) const
{
    auto* count = Shop().shopItemDictionary.Find(itemId);
    return count ? *count : 0;
}

void ShopData::ResetCountBuyShopResourcesGoldItemById()
{
    Store(Shop().shopItemDictionary[FREE_GOLD_PACK], 0);
}

int32_t ShopData::GrowPackIndex(int32_t dataId) const
{
    auto* taken = Shop().growPackIndex.Find(dataId);
    return taken ? *taken : 0;
}

void ShopData::SaveTimeFlashSaleStart(int32_t uniquePackId)
{
    Store(Shop().timeFlashSaleStartDictionary[uniquePackId], TimeManager::Instance().NowInSeconds());
}

int64_t ShopData::GetTimeFlashSaleStart(int32_t uniquePackId) const
{
    auto* start = Shop().timeFlashSaleStartDictionary.Find(uniquePackId);
    return start ? *start : TimeManager::Instance().NowInSeconds();
}

int64_t ShopData::GetFlashSaleRemainingTime(int32_t uniquePackId) const
{
    auto pack = DataManager::Config().Find<PackShopConfig>(uniquePackId);
    // Example: start 1000, interval 3600 and present time 1600 leave 3000 seconds. A sale that has
    // not started has its whole interval left, and an unknown pack has 0.
    return pack ? GetTimeFlashSaleStart(uniquePackId) + pack->resetInterval - TimeManager::Instance().NowInSeconds()
                : 0;
}

bool ShopData::IsFlashSaleAvailable(int32_t uniquePackId) const
{
    return GetFlashSaleRemainingTime(uniquePackId) > 0 && GetCountBuyShopPackageItemById(uniquePackId) == 0;
}

bool ShopData::IsFlashSalePackTriggerNearest(int32_t uniquePackId) const
{
    int64_t latest = 0;
    for (auto& [id, start] : Shop().timeFlashSaleStartDictionary)
        latest = std::max(latest, start);
    // Sales that began in the same second all pass. One that has not started counts as starting
    // now, so it passes too unless a stored start lies in the future.
    return GetTimeFlashSaleStart(uniquePackId) >= latest;
}

bool ShopData::IsNewestOfItsKind(const FlashSale& sale) const
{
    // The last match in the dictionary's order wins; start times are not compared. The result is a
    // comparison of addresses, so `sale` must be the object that FlashSale::Find returns, not a
    // copy.
    const FlashSale* newest = nullptr;
    for (auto& [id, start] : Shop().timeFlashSaleStartDictionary)
        if (auto* other = FlashSale::Find(id); other && other->kind == sale.kind && IsFlashSaleAvailable(id))
            newest = other;
    return newest == &sale;
}
