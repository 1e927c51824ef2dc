/*
 * Checks when AdsHelper lets an advertisement stand in for a price, using the prices in the game's
 * own tables. The fixture loads the world map and waits for two tables before a test reads them.
 * The tests then set levels and count watched advertisements in the same player data that the
 * helper's answers depend on.
 */
#include "game/ui/AdsHelper.h"

#include "game/config/PlayerTables.h"
#include "game/config/WorldTables.h"
#include "game/player/LocalDataManager.h"
#include "game/player/OfferConstant.h"

#include "tests/Play.h"

namespace
{
// Players who have the gift of no more advertisements get for nothing whatever an advertisement pays for.
struct AdsHelperTest : testing::Test, Play
{
    LocalDataManager& player = DataManager::Local();

    void SetUp() override
    {
        LoadScene("WorldMap");
        ASSERT_TRUE(Until(
            []
            {
                // The tests go straight to the items of both tables, so they must have arrived
                // first; if they don't in time, the ASSERT ends the test here.
                auto& config = DataManager::Config();
                return config.GetData<WorldBuildingConfig>() && config.GetData<ResourceUpgradeHeroConfig>();
            }));
        player.SetHasApplySkipAds(true);
    }
};
}

TEST_F(AdsHelperTest, AnAdvertisementPaysForEveryMealThatTeachesAHeroButNotForTheFirstHouses)
{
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

TEST_F(AdsHelperTest, ADayHasOnlySoMany)
{
    auto inADay = [](bool (*canWatch)(ResourceType, int64_t), auto&& watch)
    {
        int32_t watched = 0;
        // The bound of 100 is for a helper that never refuses: the count then comes out as 100
        // instead of the loop running for ever.
        for (; watched < 100 && canWatch(ResourceType::Food, 1); watched++)
            watch();
        return watched;
    };
    EXPECT_EQ(inADay(AdsHelper::CanWatchAdsUnlockMap, [&] { player.CountAdsUnlock(); }),
              Constant::LIMIT_ADS_UNLOCK_DAILY);
    EXPECT_EQ(inADay(AdsHelper::CanWatchAdsUpgradeHero, [&] { player.CountAdsUpgrade(); }),
              Constant::LIMIT_LEVEL_UP_HERO_BY_ADS);
}
