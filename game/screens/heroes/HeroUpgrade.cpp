/*
 * Decides whether a hero can rise, and books the rise. FindLack checks in a fixed order on which
 * Upgrade relies. Upgrade makes all its tests before it changes anything, then takes the price,
 * raises the hero, adds the bonus of the level and tells the game.
 */
#include "game/screens/heroes/HeroUpgrade.h"

#include "game/config/PlayerTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/ResourceSource.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/FirebaseManager.h"
#include "game/player/HeroConstant.h"
#include "game/player/HeroesData.h"
#include "game/player/WalletData.h"

int64_t HeroUpgrade::CalculateBlockLevelUpperBound()
{
    return Constant::CalculateBlockLevelUpperBound(DataManager::Local<WalletData>().PlayerLevel());
}

RowRef<ResourceUpgradeHeroItem> HeroUpgrade::NextPrice(const UserHeroFragmentData& hero)
{
    return DataManager::Config().Find<ResourceUpgradeHeroConfig>(hero.level + 1);
}

ResourceData HeroUpgrade::CostOf(const ResourceUpgradeHeroItem& price)
{
    return price.requiredResourceData.empty() ? ResourceData() : price.requiredResourceData.front();
}

HeroUpgrade::Lack HeroUpgrade::FindLack(const UserHeroFragmentData& hero)
{
    auto price = NextPrice(hero);
    if (!price)
        return Lack::Level;
    // With a bound of 10, a hero of level 9 may still rise to 10, but one of level 10 has to wait.
    if (hero.level >= CalculateBlockLevelUpperBound())
        return Lack::PlayerLevel;
    if (hero.fragmentsCount < price->numberFragment)
        return Lack::Fragments;
    return DataManager::Local<WalletData>().EnoughResource(CostOf(*price)) ? Lack::Nothing : Lack::Resource;
}

bool HeroUpgrade::Upgrade(const std::string& heroId, const HeroConfigItem& row, Payment payment)
{
    auto hero = DataManager::Local<HeroesData>().FindHero(heroId);
    if (!hero)
        return false;
    Lack lack = FindLack(*hero);
    // Resource is the last thing that FindLack checks, so with this lack the fragments and the
    // player's level are known to suffice. An advertisement can therefore replace the resource and
    // nothing else.
    if (lack != Lack::Nothing && !(lack == Lack::Resource && payment == Payment::Advertisement))
        return false;

    auto& player = DataManager::Local<HeroesData, WalletData>();
    // Looked up before RaiseHero, because NextPrice goes by the level that the hero has at the
    // moment.
    auto price = NextPrice(*hero);
    if (payment == Payment::Resource)
    {
        auto cost = CostOf(*price);
        player.RemoveResource(cost, ResourceSpendSourceType::HeroInfoModal, "Upgrade");
    }
    else
        player.CountAdsUpgrade();
    player.RaiseHero(*hero, price->numberFragment);

    // This uses the level that the hero has after RaiseHero. If the row lists no bonus for it,
    // nothing is added.
    auto bonus = std::ranges::find(row.upgradeLevelBonusItems, hero->level, &UpgradeLevelBonusItem::upgradedLevel);
    if (bonus != row.upgradeLevelBonusItems.end())
        GameplayDataManager::Instance().AddOtherBuffTargetStatItem(bonus->buffTargetStatItem);
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::UpgradeHero, heroId, 1});
    FirebaseManager::TrackHeroUpgradeEvent(heroId, hero->level);
    return true;
}
