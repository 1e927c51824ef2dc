/*
 * Walks through every text table of the content folder and reports amounts that can't be meant:
 * zeros where the game needs more, shares above 1, and resource words that give nothing. Each
 * table is loaded as Json and searched to any depth by column name alone, so a column listed here
 * is held to its rule in whichever table it appears. The line of the nearest row travels down with
 * the search, so a problem deep inside a row is still told with a place. Strings end the descent
 * and are tried as resource words.
 */
#include "game/rules/TableRules.h"

#include "game/config/ShopTables.h"

namespace
{
// Columns in which 0 would mean an endless loop, a division by zero, or that nothing happens at all.
const std::set<std::string_view> ABOVE_ZERO{
    // characters, trees and crystals
    "hp", "multiplierHp", "multiplierAttack", "multiplierExp", "multiplierRespawnTime", "destroyedRespawnDelay",
    // skills
    "activeDuration", "angleCone", "duration", "height", "maxProjectile", "maxReceivers", "maxTarget", "numberOfFlails",
    "numberOfRushTimes", "numberOfStrikeTimes", "projectileDistance", "radiusAoe", "radiusRange", "rushDuration",
    "rushRange", "step_duration_projectile", "strikeDuration", "strikeRange", "timeStep", "timeStepWave",
    "travelDistance", "travelDuration", "warningDuration", "width",
    // places and modes
    "dailyLimits", "existTime", "levelBlock", "maxLevelBlock", "minSpawnedObjects", "ratioScaleAds", "scaleAds",
    "spawnedEntityLevel", "streakBlock", "streakBlocksGroup", "streakResetDuration", "time", "zoneLevel",
    // recruitment, shop and quests
    "costPayExp", "expPay", "expPerLevel", "gemNumberRelapceRefresh", "numberFragment", "required",
    "rerollAgainResourceNumber", "rewardRatioScale", "timeResetRefreshGacha"};

// These columns are capped at 1, as 1 stands for the whole. A new share or chance column has to be
// added here, or no upper limit applies to it.
const std::set<std::string_view> UP_TO_ONE{
    // chances
    "canBleedRate", "critChance", "critChanceIncreasePercent", "dropEquipmentRate", "evasion", "evasionIncreasePercent",
    // shares of a whole
    "chillSlowValueByPercent", "damageReduction", "increaseDamageReductionByPercent",
    "increaseDamageReductionByPercentMySelf", "increasedDamageReduction", "rateNumberHeroHealing", "ratioSaleReroll",
    "receivedMaxHpPercent", "restoreHealPercent", "slowDecreasedByPercent"};
constexpr double MOST_ATTACKS = 50;  // that one hit of a skill may be worth

// INFINITY means that the column has no upper limit.
double MostFor(std::string_view column)
{
    return UP_TO_ONE.contains(column) ? 1 : column.ends_with("ByAttackPercent") ? MOST_ATTACKS : INFINITY;
}
}

void TableRules::CheckAmounts()
{
    for (auto& path : Files::List(Files::ContentFolder() + "/tables", ".txt"))
    {
        // What LoadTable reports goes into this list and is dropped, so only findings about
        // amounts reach _problems from here.
        std::vector<std::string> reportedBefore;
        TableScope place(path, _problems);
        CheckAmounts(LoadTable(path, reportedBefore), 0, place);
    }
}

void TableRules::CheckAmounts(const Json& value, int line, TableScope& place)
{
    if (value.is_string())
        return CheckResource(value, line, place);
    for (auto& [column, inner] : value.items())
    {
        // This entry is no column of the table: its first element is the line number for what is
        // visited after it at this level and below.
        if (column == ROW_PLACE)
        {
            line = inner[0];
            continue;
        }
        double number = 0, most = MostFor(column);
        // A null counts as 0, because number keeps its starting value; text that can't be read as
        // a number is passed over.
        if (ABOVE_ZERO.contains(column) && (inner.is_null() || IsReadable(inner, number)) && number <= 0)
            place.ReportAt(line, column + " must be above 0");
        // With a limit of 1, critChance 5 is reported and 0.05 passes.
        if (most < INFINITY && IsReadable(inner, number) && number > most)
            place.ReportAt(line, fmt::format("{} must be up to {}: 5 % are written 0.05", column, most));
        if (column == "flailPrefabNames" && inner.is_string() &&
            inner.get_ref<const std::string&>().find(' ') != std::string::npos)
            place.ReportAt(line, column + " must have no blanks: they would belong to the names");
        CheckAmounts(inner, line, place);
    }
}

// Prices, rewards and drops are words like Wood:30.
void TableRules::CheckResource(const Json& word, int line, TableScope& place)
{
    // Names and other plain words come through here too, so a string without a colon, or one that
    // can't be read as a resource, is no problem.
    ResourceData resource;
    if (word.get_ref<const std::string&>().find(':') == std::string::npos || !IsReadable(word, resource))
        return;
    std::string type = ToText(resource.resourceType);
    // The icon is asked for once for each type, but the number and the hero below are checked at
    // every place the word stands.
    if (_checked.insert(type).second)
        ExpectSprite(type, SpriteAtlasKey::SPRITE_ICON_ATLAS, type);
    if (resource.resourceNumber <= 0)
        place.ReportAt(line, type + " of nothing");
    if (resource.resourceType == ResourceType::HeroFragment &&
        !Row<HeroFragmentConfig>(std::to_string(resource.resourceId)))
        place.ReportAt(line, fmt::format("there is no hero {}", resource.resourceId));
}
