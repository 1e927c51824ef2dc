#include "game/ui/AdsHelper.h"

#include "game/config/PlayerTables.h"
#include "game/config/WorldTables.h"
#include "game/player/LocalDataManager.h"

#include "tests/Play.h"

// Players who have the gift of no more advertisements get for nothing whatever an advertisement pays for.
TEST(AdsHelper, AnAdvertisementPaysForEveryMealThatTeachesAHeroButNotForTheFirstHouses)
{
    Play play;
    play.LoadScene("WorldMap");
    ASSERT_TRUE(play.Until(
        []
        {
            auto& config = DataManager::Config();
            return config.GetData<WorldBuildingConfig>() && config.GetData<ResourceUpgradeHeroConfig>();
        }));
    auto& player = DataManager::Local();
    player.SetHasApplySkipAds(true);
    for (auto& step : DataManager::Config().Loaded<ResourceUpgradeHeroConfig>()->items)
        if (auto& price = step.requiredResourceData.front(); price.resourceType == ResourceType::Food)
        {
            player.SetPlayerLevel(step.level);
            EXPECT_TRUE(AdsHelper::CanWatchAdsUpgradeHero(ResourceType::Food, price.resourceNumber)) << step.level;
        }
    for (auto& house : DataManager::Config().Loaded<WorldBuildingConfig>()->items)
        if (auto& price = house.requiredResourceData; house.levelRequired <= 2 && price.size() == 1)
        {
            player.SetPlayerLevel(house.levelRequired);
            EXPECT_FALSE(AdsHelper::CanWatchAdsUnlockMap(price.front().resourceType, price.front().resourceNumber))
                << ToText(house.buildingType);
        }
}
