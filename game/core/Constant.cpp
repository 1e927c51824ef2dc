/*
 * Answers small questions about characters, equipment, resources, offers and the skill tree from
 * fixed lists and switches. The functions keep no state, so they can be called in any order.
 * Several rest on the order of enum values, on the numbers of packs or on the spelling of ids,
 * which must change together with them. Values that a switch does not list fall to its default, so
 * look through these when an enum grows.
 */
#include "game/core/Constant.h"

#include "game/core/StringExtensions.h"
#include "game/entities/CharacterStats.h"
#include "game/player/DataMessages.h"

namespace
{
template<class T> bool IsAnyOf(const T& value, std::initializer_list<T> all)
{
    return std::find(all.begin(), all.end(), value) != all.end();
}

// Read in both directions, from pack to hero and from hero to pack. The pack numbers must stay
// within the range that IsFlashSaleNewHeroLegened accepts.
constexpr std::pair<int32_t, const char*> HERO_OF_FLASH_SALE[] = {
    {23, "1009"}, {24, "1010"}, {25, "1013"}, {26, "1022"}, {27, "1024"}};

// Branch number 1 and the name "HealthPoint" give "skill_tree_1_health_point". The pictures in the
// atlas must bear these names; TableRules::CheckProgress looks for those that the tree uses.
std::string SkillTreeIcon(SkillTreeBranchType branchType, const std::string& name)
{
    return fmt::format("skill_tree_{}_{}", int32_t(branchType), StringExtensions::ToSnakeCase(name));
}
}

// Heroes, enemies and bosses

int32_t Constant::GetHeroPowerValueAsync(const HeroStats& heroStats)
{
    // A point of damage weighs as much as four of health: 1000 health and 200 damage make 1800.
    float power =
        heroStats.GetStatTotalValue(StatType::HealthPoint) + 4 * heroStats.GetStatTotalValue(StatType::AttackDamage);
    // Clamped before the cast, because converting a float beyond the range of int32_t is
    // undefined. The limit of 2e9 lies just below the largest int32_t.
    return int32_t(std::clamp(std::nearbyint(power), 0.0f, 2e9f));
}

// Looks at the first character alone, so "3015" passes and an empty id does not.
bool Constant::IsVisualBoss(std::string_view visualId)
{
    return visualId.starts_with('3');
}

bool Constant::CanBossReceiveStatusEffect(StatusEffectType statusEffectType)
{
    return !IsAnyOf(statusEffectType, {StatusEffectType::Stun, StatusEffectType::KnockUp});
}

// Golden bosses resist all that other bosses resist, and also whatever freezes, chills or slows.
bool Constant::CanBossGoldenReceiveStatusEffect(StatusEffectType statusEffectType)
{
    return !IsAnyOf(statusEffectType, {StatusEffectType::Stun, StatusEffectType::Freeze, StatusEffectType::KnockUp,
                                       StatusEffectType::Chill, StatusEffectType::Slow});
}

bool Constant::IsAlwaysTakeOneDamageValueCharacter(std::string_view entityId)
{
    return entityId == "3015";
}

bool Constant::IsEntityUseDeathClawsSkillVisualBrown(std::string_view entityId)
{
    return entityId == "3010" || entityId == "3022";
}

bool Constant::IsEntityUseDeathClawsSkillVisualIce(std::string_view entityId)
{
    return entityId == "3011";
}

// Empty for kinds without an explosion, heroes among them, so the caller has to expect an empty
// name.
std::string Constant::GetEntityExplosionEffectName(EntityType entityType)
{
    switch (entityType)
    {
    case EntityType::Enemy:
        return "enemy_explode_effect";
    case EntityType::Boss:
        return "boss_explode_effect";
    case EntityType::ObjectTree:
    case EntityType::ObjectCrystal:
        return "object_explode_effect";
    default:
        return "";
    }
}

Color Constant::GetCharacterHealthBarColor(EntityType entityType)
{
    switch (entityType)
    {
    case EntityType::Hero:
        return {0.3160377f, 1, 0.3455433f, 1};
    case EntityType::Enemy:
        return {1, 0.3607843f, 0.3176471f, 1};
    case EntityType::Boss:
        return {0.9811321f, 0, 0.212886f, 1};
    default:
        return {1, 1, 1, 1};
    }
}

// "1009" becomes "R1009".
std::string Constant::GetObjectRelicId(std::string_view objectId)
{
    return "R" + std::string(objectId);
}

// Equipment

int32_t Constant::GetScoreByStatType(StatType statType, StatModifyType statModifyType)
{
    // The way of modifying matters only for attack damage and health: as a multiplier either
    // scores 300, otherwise 100 and 25. The other stats have one score for both ways.
    bool multiplies = statModifyType == StatModifyType::BaseMultiply;
    switch (statType)
    {
    case StatType::MoveSpeed:
    case StatType::CritChance:
    case StatType::Evasion:
    case StatType::FixedDamageReduction:
    case StatType::DamageReduction:
    case StatType::LifeSteal:
    case StatType::AttackSpeed:
    case StatType::CooldownReduction:
        return 300;
    case StatType::AttackDamage:
        return multiplies ? 300 : 100;
    case StatType::HealthPoint:
        return multiplies ? 300 : 25;
    case StatType::CritDamage:
        return 150;
    // A stat that is not listed adds nothing to the score.
    default:
        return 0;
    }
}

// Whatever is not one of the three attacking types gives health, even a value that is no real
// piece of equipment.
StatType Constant::GetStatTypeByEquipmentType(EquipmentType equipmentType)
{
    bool attacks = IsAnyOf(equipmentType, {EquipmentType::Weapon, EquipmentType::Offhand, EquipmentType::Ornament});
    return attacks ? StatType::AttackDamage : StatType::HealthPoint;
}

// A list of what is allowed: Legend and any rarity added later stay out until named here.
bool Constant::CanDismantleAllEquipmentRarity(RarityType rarity)
{
    return IsAnyOf(rarity, {RarityType::Common, RarityType::Rare, RarityType::Epic});
}

// Goes by the distance from Weapon: Weapon gives NewEquipmentSlot0, the next type
// NewEquipmentSlot1, and so on to Boots. Both enums must keep these values adjacent and in the
// same order, here and in the inverse below.
DataUpdatedType Constant::GetEquipmentDataUpdateTypeByEquipmentType(EquipmentType equipmentType)
{
    // Without this test the sum would land on some unrelated kind of update.
    if (equipmentType < EquipmentType::Weapon || equipmentType > EquipmentType::Boots)
        return DataUpdatedType::None;
    return DataUpdatedType(int32_t(DataUpdatedType::NewEquipmentSlot0) + int32_t(equipmentType) -
                           int32_t(EquipmentType::Weapon));
}

// The inverse of the function above; Question stands for an update that concerns no equipment
// slot.
EquipmentType Constant::GetEquipmentTypeByEquipmentDataUpdateType(DataUpdatedType dataUpdatedType)
{
    if (dataUpdatedType < DataUpdatedType::NewEquipmentSlot0 || dataUpdatedType > DataUpdatedType::NewEquipmentSlot5)
        return EquipmentType::Question;
    return EquipmentType(int32_t(EquipmentType::Weapon) + int32_t(dataUpdatedType) -
                         int32_t(DataUpdatedType::NewEquipmentSlot0));
}

// Common and unlisted rarities get the word "white" instead of a hex number, so the result suits
// text that accepts colour names.
std::string Constant::GetHexRarityColor(RarityType rarity)
{
    switch (rarity)
    {
    case RarityType::Rare:
        return "#0677E5";
    case RarityType::Epic:
        return "#D500CD";
    case RarityType::Legend:
        return "#E79400";
    default:
        return "white";
    }
}

// Resources and mines

bool Constant::IsResourceTypeThreshold(ResourceType resourceType)
{
    auto& list = LIST_RESOURCE_WITH_THRESHOLD;
    return std::find(list.begin(), list.end(), resourceType) != list.end();
}

// Only these sources may lift a resource above its threshold.
bool Constant::CanResourceEarnSourceAllowOverThreshold(ResourceEarnSourceType earnSource)
{
    using enum ResourceEarnSourceType;
    return IsAnyOf(earnSource, {Shop, Cheat, TreasureChestAds, GiftCode, GrowPack});
}

bool Constant::IsResourceTypeByDungeonScroll(ResourceType resourceType)
{
    auto& list = LIST_DUNGEON_SCROLL_RESOURCE_TYPE;
    return std::find(list.begin(), list.end(), resourceType) != list.end();
}

// Gold is the fallback here, while the two functions below fall back to the wood camp.
ResourceType Constant::GetResourceTypeByMiningResourceType(MiningResourceType miningType)
{
    switch (miningType)
    {
    case MiningResourceType::GreenCrystal:
        return ResourceType::GreenCrystal;
    case MiningResourceType::Wood:
        return ResourceType::Wood;
    default:
        return ResourceType::Gold;
    }
}

ResourceSpendSourceType Constant::ParseMiningResourceTypeToResourceSpendType(MiningResourceType miningType)
{
    switch (miningType)
    {
    case MiningResourceType::Gold:
        return ResourceSpendSourceType::GoldMine;
    case MiningResourceType::GreenCrystal:
        return ResourceSpendSourceType::EmeraldMine;
    default:
        return ResourceSpendSourceType::WoodCamp;
    }
}

ResourceEarnSourceType Constant::ParseMiningResourceTypeToResourceEarnType(MiningResourceType miningType)
{
    switch (miningType)
    {
    case MiningResourceType::Gold:
        return ResourceEarnSourceType::GoldMine;
    case MiningResourceType::GreenCrystal:
        return ResourceEarnSourceType::EmeraldMine;
    default:
        return ResourceEarnSourceType::WoodCamp;
    }
}

// Any building other than the two named counts as a wood camp, so ask only about mines.
MiningResourceType Constant::GetMiningResourceTypeByMiningGate(BuildingType buildingType)
{
    switch (buildingType)
    {
    case BuildingType::GoldMine:
        return MiningResourceType::Gold;
    case BuildingType::EmeraldMine:
        return MiningResourceType::GreenCrystal;
    default:
        return MiningResourceType::Wood;
    }
}

// Offers

bool Constant::IsFlashSaleStartAdventure(int32_t packId)
{
    return packId == 14;
}
// These numbers are the same packs that GetLevelUnlockFlashSaleLevelAccount lists; extend both
// together.
bool Constant::IsFlashSaleLevelAccount(int32_t packId)
{
    return packId >= 20 && packId <= 22;
}
bool Constant::IsFlashSaleNewHeroLegened(int32_t packId)
{
    return packId >= 23 && packId <= 27;
}

// 0 means that the pack has no level of its own to wait for.
int32_t Constant::GetLevelUnlockFlashSaleLevelAccount(int32_t packId)
{
    switch (packId)
    {
    case 20:
        return 10;
    case 21:
        return 20;
    case 22:
        return 999;  // not for sale yet
    default:
        return 0;
    }
}

std::string Constant::GetHeroIdFlashSaleNewHeroLegend(int32_t packId)
{
    for (auto& [pack, hero] : HERO_OF_FLASH_SALE)
        if (pack == packId)
            return hero;
    return "";
}

// The comparison is by text, as heroId is a string_view: "1010" gives 24. A hero without a pack
// gives nullopt.
std::optional<int32_t> Constant::GetFlashSaleStoreProductTypeByHeroId(std::string_view heroId)
{
    for (auto& [pack, hero] : HERO_OF_FLASH_SALE)
        if (hero == heroId)
            return pack;
    return std::nullopt;
}

// Modes and the skill tree

std::string Constant::GetDungeonFloorObjectId(std::string_view dungeonId, int32_t floorId)
{
    // Keeps only what stands before the first dot: "2.5" with floor 3 gives "Dungeon_Floor_2.3".
    // An id without a dot is used whole, since find then returns npos.
    return fmt::format("Dungeon_Floor_{}.{}", dungeonId.substr(0, dungeonId.find('.')), floorId);
}

// Uses the stored number of the mode, so TowerOfStrength gives "Tower_Trial_Challenge_1".
std::string Constant::GetTowerTrialChallengeObjectFloorId(TowerTrialChallengeModeType towerTrialChallengeModeType)
{
    return fmt::format("Tower_Trial_Challenge_{}", int32_t(towerTrialChallengeModeType));
}

DungeonScrollCombatPowerDifficultyType Constant::GetDungeonScrollCombatPowerDifficultyType(double ratio)
{
    using enum DungeonScrollCombatPowerDifficultyType;
    return ratio >= 1.1 ? Easy : ratio >= 0.95 ? Normal : ratio >= 0.9 ? Hard : VeryHard;
}

std::string Constant::GetSkillTreeBuffStatIcon(SkillTreeBranchType branchType, StatType statType)
{
    return SkillTreeIcon(branchType, ToText(statType));
}

std::string Constant::GetSkillTreeSecondBranchIcon(SkillTreeBranchType branchType, SkillTreeSystemType systemType)
{
    return SkillTreeIcon(branchType, ToText(systemType));
}
