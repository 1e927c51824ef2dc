/*
 * Draws the guests of an offer by weight and decides which of them is recruited. An offer starts
 * as cards with a rarity, gets its heroes, may have one of them set by a table, and is then stored
 * in HeroesData, where the other functions read it. The number of recruitments so far chooses both
 * the row of rates and the set hero; HeroRecruit::Write raises it, so a stored recruitment can
 * change what the next offer holds.
 */
#include "game/screens/heroes/HeroGacha.h"

#include "engine/base/Random.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/ResourceSource.h"
#include "game/core/TransitionedData.h"
#include "game/player/HeroesData.h"
#include "game/player/Tell.h"
#include "game/player/WalletData.h"

namespace
{
constexpr int OFFER_SIZE = 3;

// Gives the index of the drawn item in the list's order. Callers take a negative index to mean
// that nothing could be drawn, and have to check for it before using the index.
template<class List, class F> int32_t Draw(const List& list, F weightOf)
{
    std::vector<float> weights;
    for (auto& item : list)
        weights.push_back(float(weightOf(item)));
    return Random::Weighted(weights);
}

std::shared_ptr<UserGachaHeroData> DrawCard(const GachaRarityConfigItem& row)
{
    auto rates = row.Rates();
    int32_t drawn = Draw(rates, [](auto& rate) { return rate.rateShow; });
    // The index is used as the rarity itself, so Rates has to list the rarities in the order of
    // the enum.
    auto rarity = drawn < 0 ? RarityType::Legend : RarityType(drawn);
    auto& rate = rates[size_t(rarity)];
    // The upper bound of Range is excluded, hence the plus one: limits of 5 and 10 give 5 to 10
    // fragments. The hero's id stays empty until DrawHero has chosen one.
    return std::make_shared<UserGachaHeroData>(
        UserGachaHeroData{.rarityType = rarity,
                          .rateRecruit = rate.rateRecruit,
                          .numberFragment = Random::Range(rate.minFragment, rate.maxFragment + 1)});
}

bool IsOffered(const SharedList<UserGachaHeroData>& offer, const std::string& heroId)
{
    return std::ranges::any_of(offer, [&](auto& card) { return card->fragmentId == heroId; });
}

// No hero is offered twice. A rarity that runs out of heroes leaves the card empty.
std::string DrawHero(RarityType rarity, const SharedList<UserGachaHeroData>& offer)
{
    auto pool = DataManager::Config().Find<GachaHeroConfig>(rarity);
    if (!pool)
        return {};
    // A weight of 0 takes out heroes already offered. With a rate of 10 and a bonus of 5, a hero
    // the player has weighs 15 and a new one 10.
    int32_t drawn = Draw(pool->fragmentsData,
                         [&](const GachaFragmentData& hero)
                         {
                             if (IsOffered(offer, hero.fragmentId))
                                 return 0;
                             bool isOwned = DataManager::Local<HeroesData>().HasHeroFragment(hero.fragmentId);
                             return hero.rateValue + (isOwned ? hero.bonusOwned : 0);
                         });
    return drawn < 0 ? "" : pool->fragmentsData[size_t(drawn)].fragmentId;
}

bool IsWaiting(const std::shared_ptr<UserGachaHeroData>& card)
{
    return !card->previouslyReceived && !card->fragmentId.empty();
}

int64_t Waiting()
{
    return std::ranges::count_if(DataManager::Local<HeroesData>().UserGachaHeros(), IsWaiting);
}
}

void HeroGacha::ProcessGachaHeroDataToShow()
{
    auto row = DataManager::Config().GetGachaRarityItem(DataManager::Local<HeroesData>().TotalRecruit());
    if (!row)
        return;
    SharedList<UserGachaHeroData> offer;
    for (int i = 0; i < OFFER_SIZE; i++)
        offer.push_back(DrawCard(*row));
    // DrawHero sees the ids given in earlier rounds through the same shared cards, which is what
    // keeps a hero from coming twice.
    for (auto& card : offer)
        card->fragmentId = DrawHero(card->rarityType, offer);
    ReplaceHeroGacha(offer);
    DataManager::Local<HeroesData>().SetUserGachaHeros(std::move(offer));
}

void HeroGacha::ReplaceHeroGacha(SharedList<UserGachaHeroData>& offer)
{
    auto table = DataManager::Config().Loaded<DefaultGachaConfig>();
    if (!table)
        return;
    int32_t recruits = DataManager::Local<HeroesData>().TotalRecruit();
    auto isDue = [&](const DefaultHeroGacha& row) { return row.recruit == recruits; };
    // Searching backwards lets the last of several rows for the same number win.
    auto last = std::ranges::find_if(table->items | std::views::reverse, isDue);
    if (last == table->items.rend())
        return;
    auto certain = last->GetUserHeroData();
    auto same = std::ranges::find_if(offer, [&](auto& card) { return card->fragmentId == certain.fragmentId; });
    // A hero already in the offer keeps his rarity and fragments and only takes the table's rate;
    // putting him on another card would show him twice.
    if (same != offer.end())
        (*same)->rateRecruit = certain.rateRecruit;
    else
        *offer[size_t(Random::Range(0, int32_t(offer.size())))] = certain;
}

std::shared_ptr<UserGachaHeroData> HeroGacha::ProcessGachaHeroToRecruit()
{
    auto& offer = DataManager::Local<HeroesData>().UserGachaHeros();
    int32_t drawn = Draw(offer, [](auto& card) { return IsWaiting(card) ? card->rateRecruit : 0; });
    return drawn < 0 ? nullptr : offer[size_t(drawn)];
}

bool HeroGacha::IsReroll()
{
    return Waiting() > 0 && std::ranges::any_of(DataManager::Local<HeroesData>().UserGachaHeros(),
                                                [](auto& card) { return card->previouslyReceived; });
}

bool HeroGacha::IsRefreshGacha()
{
    // Empty cards don't count as waiting, so an offer with one of them is used up after two
    // recruitments.
    return DataManager::Transitioned().IsAvailableRefreshGacha || Waiting() == 0;
}

HeroGacha::RerollPrice HeroGacha::GetRerollPrice(const ResourceGachaHeroItem& way)
{
    auto price = way.requiredRerollResourceData;
    // With three guests, the second recruitment costs the normal reroll price and the third, when
    // one is left, rerollAgainResourceNumber.
    if (Waiting() == 1)
        price.resourceNumber = way.rerollAgainResourceNumber;
    RerollPrice result{price, price.resourceNumber, DataManager::Local<HeroesData>().IsRerollGachaSaleAvailable()};
    if (auto info = DataManager::Config().FindOnly<GachaInfoConfig>(); info && result.isSale)
        result.price = price.Multiply(info->ratioSaleReroll);
    return result;
}

void HeroRecruit::Write()
{
    // Set before anything is paid, so that the calls from Recruit, CompleteRecruit and
    // OnApplicationQuit pay only once between them.
    if (std::exchange(isWritten, true))
        return;
    auto& player = DataManager::Local<HeroesData, WalletData>();
    player.RemoveResource(price, ResourceSpendSourceType::GachaModal, hero->fragmentId);
    player.AddHeroFragmentCount(hero->fragmentId, rewardScale * hero->numberFragment, true);
    player.SetUserGachaHeroReceived(hero->fragmentId);
    if (isRerolling)
        player.SetRerollSaleAvailable(false);
    player.AddTotalRecruit(1);
    Tell(GameActionNotifiedMessage{GameActionType::Recruit, "-1", 1});
}
