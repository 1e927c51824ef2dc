/*
 * Checks the tables behind equipment, recruitment, the shop, seasons and packs. The rules read
 * loaded rows with Of, Row and Find and report through Expect, which returns after a failure, so
 * later lines must guard against missing rows themselves. CheckEquipment first collects the item
 * levels that zones can drop and hands them to CheckItems and CheckItemOptions, so a level that
 * never drops needs no data. CheckShop and CheckSeasonAndGifts share the pack numbers in _packs,
 * so a number may stand only once in all their pack tables together.
 */
#include "game/rules/TableRules.h"

#include "game/config/EquipmentTables.h"
#include "game/config/WorldTables.h"
#include "game/player/EquipmentConstant.h"
#include "game/player/HeroConstant.h"
#include "game/player/OfferConstant.h"

namespace
{
constexpr int32_t NO_ADS_PACK = 0;
constexpr int32_t CARDS_OF_AN_OFFER = 3;
constexpr size_t CELLS_OF_AN_OFFER = 3;  // rewards that the window of an offer can show
}

void TableRules::CheckEquipment()
{
    // Zones may overlap. The set keeps each level once, so that CheckItems doesn't report the same
    // gap for several zones.
    std::set<int32_t> levels;
    for (auto& zone : Of<EquipmentLevelDropByZoneLevelConfig>().items)
    {
        bool any = false;
        // If the divisor were 5, a zone from 3 to 12 would add the levels 5 and 10, and one from 6
        // to 9 would be reported. The start at 1 keeps out level 0, which every divisor would
        // accept.
        for (int32_t level = std::max(zone.minLevelDrop, 1); level <= zone.maxLevelDrop; level++)
            if (level % Constant::LEVEL_DIV_DROP_EQUIPMENT == 0)
            {
                levels.insert(level);
                any = true;
            }
        Expect(any, "EquipmentLevelDropByZoneLevelConfig: {}: no multiple of {} lies in its range", zone.zoneLevel,
               Constant::LEVEL_DIV_DROP_EQUIPMENT);
    }
    for (int32_t level : levels)
        CheckItems(level);
    CheckItemOptions(levels);
}

void TableRules::CheckItems(int32_t level)
{
    auto* rarities = Row<EquipmentRarityByLevelDropConfig>(level);
    // A missing row and a row whose rates are all 0 give the same message, since neither lets a
    // rarity be drawn.
    Expect(rarities && std::ranges::any_of(rarities->equipmentRarityRateDrop, [](auto& rate) { return rate.rate > 0; }),
           "EquipmentRarityByLevelDropConfig: items of level {} drop, but have no rarities", level);
    auto& stats = Of<EquipmentItemBaseStatConfig>().items;
    for (auto stat : {StatType::AttackDamage, StatType::HealthPoint})
        for (auto rarity : AllOf<RarityType>())
        {
            auto fits = [&](auto& row)
            { return row.level == level && row.statType == stat && row.rarityType == rarity; };
            auto row = std::ranges::find_if(stats, fits);
            // Expect has only noted the gap. Without the continue, the lines below would read
            // through the end iterator.
            if (row == stats.end())
            {
                Expect(false, "EquipmentItemBaseStatConfig: no {} for {} items of level {}", ToText(stat),
                       ToText(rarity), level);
                continue;
            }
            Expect(!row->setEquipmentGets.empty(), "EquipmentItemBaseStatConfig: level {} has no set", level);
            for (auto type : Constant::WEARABLE_EQUIPMENT)
                for (auto set : row->setEquipmentGets)
                {
                    // The two enum numbers are joined without a separator: type 2 and set 13 give
                    // "213". The same name serves as the sprite's name and as the text's key.
                    std::string item = fmt::format("{}{}", int32_t(type), int32_t(set));
                    ExpectSprite("EquipmentItemBaseStatConfig", SpriteAtlasKey::SPRITE_EQUIPMENT_ICON_ATLAS, item);
                    ExpectText("EquipmentItemBaseStatConfig", "Equipment", item);
                }
        }
}

// Each item draws some options. An option needs a value for every rarity level that items of these levels can reach.
void TableRules::CheckItemOptions(const std::set<int32_t>& itemLevels)
{
    auto& options = Of<EquipmentSubOptConfig>();
    // The largest number of options that a rarity asks for. With 1, 2 and 4 options it becomes 4,
    // and each type of equipment must then list at least 4. A rarity without a row is reported and
    // counts as 0.
    size_t mostOptions = 0;
    for (auto rarity : AllOf<RarityType>())
    {
        auto* number = Find(options.subOptNumberConfigs, &EquipmentSubOptNumberConfigItem::rarity, rarity);
        Expect(number, "EquipmentSubOptConfig: how many options has a {} item?", ToText(rarity));
        mostOptions = std::max(mostOptions, size_t(number ? number->numberOpt : 0));
    }
    // The highest rarity level is the highest base plus the highest bonus among the levels that
    // drop. Bases of 1 to 4 and a bonus of 2 give 6, so each option needs values for 1 to 6.
    // Bonuses of other item levels are left out, because they would demand values that nothing
    // reaches.
    int32_t highestBonus = 0, highest = 0;
    for (auto& bonus : options.subOptRarityLevelBonusConfigs)
        if (itemLevels.contains(bonus.level))
            highestBonus = std::max(highestBonus, bonus.bonusRarityLevel);
    for (auto& rate : options.subOptRarityLevelRateConfigs)
        highest = std::max(highest, rate.rarityLevelBase + highestBonus);
    for (auto& stat : options.subOptStatConfigs)
        for (int32_t level = 1; level <= highest; level++)
            Expect(Find(stat.subOptValueByRarityLevels, &SubOptStatValueByRarityLevel::rarityLevel, level),
                   "EquipmentSubOptConfig: option {} has no value for rarity level {}", stat.optId, level);
    for (auto type : Constant::WEARABLE_EQUIPMENT)
    {
        auto* rates = Find(options.subOptIdRates, &EquipmentSubOptIdRateEquipmentTypeConfigItem::equipmentType, type);
        Expect(rates && rates->optRates.size() >= mostOptions,
               "EquipmentSubOptConfig: {} needs {} options to draw from", ToText(type), mostOptions);
        // A type without a list was reported above. The empty vector then stands in for it, so the
        // loop has nothing to do and no null pointer is read.
        for (auto& rate : rates ? rates->optRates : std::vector<OptIdRateItem>())
            Expect(Find(options.subOptStatConfigs, &EquipmentSubOptConfigItem::optId, rate.optId),
                   "EquipmentSubOptConfig: there is no option {}", rate.optId);
    }
}

void TableRules::CheckRecruitment()
{
    auto& chances = Of<GachaRarityConfig>().items;
    Expect(!chances.empty(), "GachaRarityConfig: there must be a row");
    ExpectNoGap("GachaRarityConfig", chances, &GachaRarityConfigItem::id, 0);
    // With less_equal, is_sorted also rejects equal neighbours: 0, 10, 20 passes, but 0, 10, 10
    // does not. Two rows with the same totalRecruit would leave open which one counts.
    Expect(std::ranges::is_sorted(chances, std::less_equal(), &GachaRarityConfigItem::totalRecruit),
           "GachaRarityConfig: totalRecruit must rise");
    for (auto& row : chances)
    {
        auto rates = row.Rates();
        Expect(std::ranges::any_of(rates, [](auto& rate) { return rate.rateShow > 0; }),
               "GachaRarityConfig: row {} shows no card", row.id);
        for (auto rarity : AllOf<RarityType>())
        {
            // The rarity's number is the index, so Rates() must hold an entry for each rarity, in
            // the order of the enum.
            auto& rate = rates[size_t(rarity)];
            Expect(rate.rateRecruit > 0 && rate.minFragment > 0 && rate.minFragment <= rate.maxFragment,
                   "GachaRarityConfig: row {} has an impossible {} card", row.id, ToText(rarity));
            auto* heroes = Row<GachaHeroConfig>(rarity);
            // Heroes with weight 0 don't count: weights of 5, 0, 2 and 1 give 3, which is just
            // enough. A rarity without a row counts as 0, and that is accepted only where rateShow
            // is 0.
            int64_t free =
                heroes ? std::ranges::count_if(heroes->fragmentsData, [](auto& h) { return h.rateValue > 0; }) : 0;
            Expect(rate.rateShow == 0 || free >= CARDS_OF_AN_OFFER,
                   "GachaHeroConfig: an offer needs three {} heroes with a weight, there are {}", ToText(rarity), free);
        }
    }
    for (auto& row : Of<GachaHeroConfig>().items)
        for (auto& hero : row.fragmentsData)
        {
            auto* known = Row<HeroFragmentConfig>(hero.fragmentId);
            Expect(known && known->rarityType == row.rarityType, "GachaHeroConfig: {} is no {} hero", hero.fragmentId,
                   ToText(row.rarityType));
        }
    auto& cards = Of<DefaultGachaConfig>().items;
    Expect(Find(cards, &DefaultHeroGacha::recruit, 0),
           "DefaultGachaConfig: the first recruitment needs a certain hero");
    for (auto& card : cards)
    {
        auto* hero = Row<HeroFragmentConfig>(card.heroId);
        Expect(hero && hero->rarityType == card.rarity, "DefaultGachaConfig: {} is no {} hero", card.heroId,
               ToText(card.rarity));
        Expect(card.minFragment > 0 && card.minFragment <= card.maxFragment,
               "DefaultGachaConfig: {} comes with no fragments", card.heroId);
        // A draw from 3 to 4 could give only 3, while 3 to 5 gives 3 or 4. Equal ends pass, so a
        // fixed number has to be written as 3 to 3.
        Expect(card.maxFragment != card.minFragment + 1,
               "DefaultGachaConfig: {} comes always with {}, because the upper end is excluded", card.heroId,
               card.minFragment);
    }
    auto& info = Of<GachaInfoConfig>().items;
    Expect(info.size() == 1, "GachaInfoConfig: there must be one row");
    // The rule above only notes an empty table, so it must be ruled out again before info[0] is
    // read.
    Expect(info.empty() || info[0].limitAdsRefresh == Constant::ADS_REFRESHES_AT_FIRST,
           "GachaInfoConfig: limitAdsRefresh must be {}, as on a new player's first day",
           Constant::ADS_REFRESHES_AT_FIRST);
    Expect(!Of<ResourceGachaHeroConfig>().items.empty(), "ResourceGachaHeroConfig: there must be a row");
}

void TableRules::CheckShop()
{
    for (auto& offer : FLASH_SALES)
    {
        auto* pack = Row<PackShopConfig>(offer.packId);
        // The order of the conditions matters: the pack is tested for null before its fields are
        // read.
        Expect(pack && pack->packType == ShopPackType::FlashSale && pack->rewards.size() >= CELLS_OF_AN_OFFER &&
                   pack->resetInterval > 0,
               "PackShopConfig: the offer {} is missing, or is no FlashSale with a time and {} rewards", offer.packId,
               CELLS_OF_AN_OFFER);
        // A missing pack is already reported, and an offer without a hero needs no fragments.
        // Rewards name heroes by number and offers by text, hence the conversion. The message's
        // arguments are evaluated even when the rule holds, so a null hero is replaced by an empty
        // text.
        Expect(!pack || !offer.hero ||
                   std::ranges::any_of(pack->rewards,
                                       [&](auto& reward)
                                       {
                                           return reward.resourceType == ResourceType::HeroFragment &&
                                                  std::to_string(reward.resourceId) == offer.hero;
                                       }),
               "PackShopConfig: the offer {} must hold fragments of hero {}", offer.packId,
               offer.hero ? offer.hero : "");
        ExpectSprite(fmt::format("PackShopConfig: {}", offer.packId), SpriteAtlasKey::SPRITE_WORLD_MAP_ATLAS,
                     offer.Icon());
    }
    auto* noAds = Row<PackShopConfig>(NO_ADS_PACK);
    Expect(noAds && noAds->limit == 1, "PackShopConfig: pack {} must exist, once: it ends the advertisements",
           NO_ADS_PACK);
    for (auto& pack : Of<PackShopConfig>().items)
    {
        ExpectNewPack("PackShopConfig", pack.uniquePackId);
        ExpectText(fmt::format("PackShopConfig: {}", pack.uniquePackId), "Shop", pack.LocalizationKey());
        Expect(pack.limit == 1, "PackShopConfig: {} would be given away without end, and no price would count any more",
               pack.uniquePackId);
    }

    auto& items = Of<ShopResourcesConfig>().items;
    auto isGold = [](auto& item) { return item.packageType == ShopPackType::ResourcesGold; };
    // The order of the rows counts: the first one for gold must be the free one, and the next one
    // for gold its paid successor. Other rows may stand between them.
    auto free = std::ranges::find_if(items, isGold);
    Expect(free != items.end() && free->uniquePackId == FREE_GOLD_PACK && free->limitFree > 0,
           "ShopResourcesConfig: the first row for gold must be {} and free once", FREE_GOLD_PACK);
    // Without a row for gold, free is already the end, and free + 1 would go past it. Then priced
    // is the end too, so the rule below fails before it reads free.
    auto priced = free == items.end() ? free : std::find_if(free + 1, items.end(), isGold);
    Expect(priced != items.end() && priced->limitFree == 0 && priced->returnResourceData == free->returnResourceData,
           "ShopResourcesConfig: the second row for gold must sell what the first one gives: it takes its place");
    for (auto& item : items)
        ExpectNewPack("ShopResourcesConfig", item.uniquePackId);
    for (auto type : {ResourceType::Gold, ResourceType::Food, ResourceType::Wood, ResourceType::GreenCrystal})
    {
        // This search goes by what a row returns, not by its packageType as above. Only the first
        // match is checked, so moving rows can change the result.
        auto offer =
            std::ranges::find_if(items, [&](auto& item) { return item.returnResourceData.resourceType == type; });
        Expect(offer != items.end() && offer->requiredResourceData.resourceType == ResourceType::Gem,
               "ShopResourcesConfig: the first row that returns {} must cost gems: players buy by it what they lack",
               ToText(type));
    }
}

void TableRules::CheckSeasonAndGifts()
{
    auto& pass = Of<BattlePassConfig>();
    Expect(!pass.items.empty(), "BattlePassConfig: there must be a season");
    for (auto& season : pass.items)
    {
        std::string who = fmt::format("BattlePassConfig: season {}", season.dataId);
        Expect(season.rewards.size() >= 2, "{}: it needs two levels at least", who);
        // The first season is the measure for all others. Reading items[0] needs no guard, because
        // the loop runs only if there is a season.
        Expect(season.expPerLevel == pass.items[0].expPerLevel, "{}: expPerLevel must be the same in all seasons", who);
        // The levels must stand in order from 1. For 1, 2, 4 the message says that 3 was expected
        // and 4 found, and the search ends there.
        ExpectNoGap(who, season.rewards, &BattlePassRewardData::levelRequired, 1);
        ExpectSprite(who, SpriteAtlasKey::SPRITE_WORLD_MAP_ATLAS, fmt::format("bp_banner_{}", season.dataId));
    }
    for (bool isPlus : {false, true})
        Expect(Find(pass.battlePassPacks, &BattlePassPackData::isPlus, isPlus),
               "BattlePassConfig: there must be a plain pass and a plus one");
    for (auto& pack : pass.battlePassPacks)
    {
        ExpectNewPack("BattlePassConfig", pack.uniquePackId);
        for (auto& key : {pack.nameKey, pack.descriptionKey})
            ExpectText(fmt::format("BattlePassConfig: {}", pack.uniquePackId), "Shop", key);
    }
    for (auto& pack : Of<NpcPackConfig>().items)
    {
        ExpectNewPack("NpcPackConfig", pack.uniquePackId);
        // Pack 3 needs the texts npc_pack_title_3 and npc_pack_content_3.
        for (auto* part : {"title", "content"})
            ExpectText(fmt::format("NpcPackConfig: {}", pack.id), "Shop", fmt::format("npc_pack_{}_{}", part, pack.id));
    }
    for (auto& chain : Of<GrowPackConfig>().items)
    {
        std::string who = fmt::format("GrowPackConfig: {}", chain.dataId);
        // The stated number must equal the nodes that loop. As each looping node is reported below
        // as well, a chain passes both rules only with 0.
        int64_t loops = std::ranges::count(chain.rewardsPack, true, &GrowPackElementData::loop);
        Expect(loops == chain.numberLoopElement, "{}: numberLoopElement is {}, but {} nodes loop", who,
               chain.numberLoopElement, loops);
        Expect(Fog(chain.trigger), "{}: there is no fog {}", who, chain.trigger);
        for (auto& node : chain.rewardsPack)
        {
            ExpectNewPack(who, node.uniquePackId);
            Expect(!node.loop, "{}: {} gives without end what prices are paid with", who, node.uniquePackId);
        }
    }
}
