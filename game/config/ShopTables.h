#pragma once

#include "game/config/ConfigTable.h"
#include "game/core/HeroGroupType.h"
#include "game/core/RarityType.h"
#include "game/core/ResourceData.h"

// Recruitment, the shop and its offers, the season pass and the growth packs.

struct UserGachaHeroData;

ENUM(ShopPackType, Package = 0, Gem, ResourcesGold, Resources, FlashSale, BattlePass)

// Recruitment

// How often cards of a rarity appear, and how many fragments they hold.
struct GachaRarityData
{
    int32_t rateShow = 0;     // weight of this rarity when a card is drawn
    int32_t rateRecruit = 0;  // weight of a card of this rarity when the recruited hero is drawn
    int32_t minFragment = 0;
    int32_t maxFragment = 0;

    FIELDS(rateShow, rateRecruit, minFragment, maxFragment)
};

// Counts while the player has recruited fewer than totalRecruit heroes. The last row also counts after that.
struct GachaRarityConfigItem
{
    int32_t id = 0;
    int32_t totalRecruit = 0;
    GachaRarityData rateCommon, rateRare, rateEpic, rateLegend;

    std::array<GachaRarityData, 4> Rates() const;  // in the order of RarityType

    FIELDS(id, totalRecruit, rateCommon, rateRare, rateEpic, rateLegend)
};

struct GachaFragmentData
{
    std::string fragmentId;  // the hero's id
    int32_t rateValue = 0;
    int32_t bonusOwned = 0;  // added to the weight of a hero the player owns

    FIELDS(fragmentId, rateValue, bonusOwned)
};

// The heroes on cards of a rarity.
struct GachaHeroConfigItem
{
    int32_t id = 0;
    RarityType rarityType = RarityType::Common;
    std::vector<GachaFragmentData> fragmentsData;

    FIELDS(id, rarityType, fragmentsData)
};

// A card that is certain to appear after so many recruitments.
struct DefaultHeroGacha
{
    int32_t recruit = 0;
    std::string heroId;
    int32_t minFragment = 0;
    int32_t maxFragment = 0;  // excluded, unless it equals the minimum
    RarityType rarity = RarityType::Common;

    UserGachaHeroData GetUserHeroData() const;

    FIELDS(recruit, heroId, minFragment, maxFragment, rarity)
};

// One way to recruit, and its price.
struct ResourceGachaHeroItem
{
    std::string recruitId;
    float rewardRatioScale = 0;
    ResourceData requiredResourceData;
    ResourceData requiredRerollResourceData;
    int64_t rerollAgainResourceNumber = 0;

    FIELDS(recruitId, rewardRatioScale, requiredResourceData, requiredRerollResourceData, rerollAgainResourceNumber)
};

struct GachaInfoItem
{
    float ratioSaleReroll = 0;
    int64_t timeResetRefreshGacha = 0;  // seconds until the cards refresh by themselves
    int32_t limitAdsRefresh = 0;        // refreshes a day that advertisements pay for
    ResourceData requiredResourceRefreshData;
    int64_t gemNumberRelapceRefresh = 0;  // gems that the player can pay instead of requiredResourceRefreshData

    FIELDS(ratioSaleReroll, timeResetRefreshGacha, limitAdsRefresh, requiredResourceRefreshData,
           gemNumberRelapceRefresh)
};

// Group and rarity of every hero.
struct HeroFragmentConfigItem
{
    int32_t id = 0;
    std::string fragmentId;  // the hero's id
    HeroGroupType groupType = HeroGroupType::None;
    RarityType rarityType = RarityType::Common;
    bool isHealer = false;  // whether the hero heals friends

    FIELDS(id, fragmentId, groupType, rarityType, OPTIONAL, isHealer)
};

KEYED_TABLE(GachaRarityConfig, GachaRarityConfigItem, id)
KEYED_TABLE(GachaHeroConfig, GachaHeroConfigItem, rarityType)
CONFIG_TABLE(DefaultGachaConfig, DefaultHeroGacha)
KEYED_TABLE(ResourceGachaHeroConfig, ResourceGachaHeroItem, recruitId)
CONFIG_TABLE(GachaInfoConfig, GachaInfoItem)
KEYED_TABLE(HeroFragmentConfig, HeroFragmentConfigItem, fragmentId)

// Packs

struct PackConfigItemBase
{
    int32_t uniquePackId = 0;  // unique in all tables with packs
    std::vector<ResourceData> rewards;

    std::string LocalizationKey() const { return "iap_pack_" + std::to_string(uniquePackId); }

    FIELDS(uniquePackId, rewards)
};

struct PackShopConfigItem : PackConfigItemBase
{
    int32_t limit = 0;
    ShopPackType packType = ShopPackType::Package;
    int32_t resetInterval = 0;  // seconds that a timed offer stays open
    float profit = 0;           // shown to the player: the pack is worth so many times its price
    float salePercent = 0;
    bool firstPurchase = false;  // whether the first purchase gives more
    int32_t profitFirstPurchase = 0;

    MORE_FIELDS(PackConfigItemBase, limit, packType, resetInterval, profit, salePercent, OPTIONAL, firstPurchase,
                profitFirstPurchase)
};

// The row of ShopResourcesConfig with free gold. The player can take it again on every new day.
constexpr int32_t FREE_GOLD_PACK = 16;

// An exchange of resources.
struct ShopResourcesItem
{
    int32_t uniquePackId = 0;
    int32_t limitFree = 0;
    int32_t limitAd = 0;
    int32_t limit = 0;
    ShopPackType packageType = ShopPackType::Package;
    ResourceData requiredResourceData;
    ResourceData returnResourceData;

    FIELDS(uniquePackId, limitFree, limitAd, limit, packageType, requiredResourceData, returnResourceData)
};

KEYED_TABLE(PackShopConfig, PackShopConfigItem, uniquePackId)
KEYED_TABLE(ShopResourcesConfig, ShopResourcesItem, uniquePackId)

// Season pass

struct BattlePassRewardData
{
    int32_t levelRequired = 0;
    ResourceData freeReward;
    ResourceData premiumReward;

    FIELDS(levelRequired, freeReward, premiumReward)
};

struct BattlePassSeasonData
{
    int32_t dataId = 0;  // the number by which the remote settings choose the season
    int32_t expPerLevel = 0;
    int32_t costPayExp = 0;  // gems for each purchase of expPay experience
    int32_t expPay = 0;
    std::vector<BattlePassRewardData> rewards;

    // All premium rewards, with the amounts of equal things added up.
    std::vector<ResourceData> GetTotalResourcePremium() const;

    FIELDS(dataId, expPerLevel, costPayExp, expPay, rewards)
};

struct BattlePassPackData : PackConfigItemBase
{
    bool isPlus = false;
    int32_t levelJump = 0;
    std::string nameKey;
    std::string descriptionKey;

    MORE_FIELDS(PackConfigItemBase, isPlus, levelJump, nameKey, descriptionKey)
};

struct BattlePassConfig : BaseConfig<BattlePassSeasonData>
{
    std::vector<BattlePassPackData> battlePassPacks;

    static constexpr auto KEY = &BattlePassSeasonData::dataId;

    MORE_FIELDS(BaseConfig, battlePassPacks)
};

// Growth packs

ENUM(ElementType, Ads = 0, Free, Pack)

struct GrowPackElementData : PackConfigItemBase
{
    int32_t elementId = 0;
    bool loop = false;  // whether the gift comes again after the end of the chain
    ::ElementType elementType = ElementType::Ads;

    MORE_FIELDS(PackConfigItemBase, elementId, loop, elementType)
};

// A chain of gifts that is open for a limited time.
struct GrowPackData
{
    int32_t dataId = 0;
    int32_t duration = 0;  // seconds
    std::string trigger;   // the fog that starts the chain when it lifts
    std::vector<GrowPackElementData> rewardsPack;
    int32_t numberLoopElement = 0;  // the number of gifts that loop

    // The gifts for a player who has taken `currentUserIndex` of them: all that are left of the chain, filled up to
    // `numberPackActive` with looping ones.
    std::vector<const GrowPackElementData*> GetListActive(int32_t currentUserIndex, int32_t numberPackActive) const;

    FIELDS(dataId, duration, trigger, rewardsPack, numberLoopElement)
};

KEYED_TABLE(GrowPackConfig, GrowPackData, dataId)

using ShopTables =
    TableList<GachaRarityConfig, GachaHeroConfig, DefaultGachaConfig, ResourceGachaHeroConfig, GachaInfoConfig,
              HeroFragmentConfig, PackShopConfig, ShopResourcesConfig, BattlePassConfig, GrowPackConfig>;
