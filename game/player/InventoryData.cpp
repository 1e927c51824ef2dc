#include "game/player/InventoryData.h"

#include "game/config/ConfigDataManager.h"
#include "game/core/StatTypeExtensions.h"
#include "game/player/EquipmentConstant.h"

namespace
{
constexpr int64_t SCORE_OF_A_HEALTH_ITEM = 1000;

int64_t ScoreOf(const EquipmentStat& stat, float factor)
{
    float score = stat.value * float(Constant::GetScoreByStatType(stat.statType, stat.statModifyType)) * factor;
    return std::isnan(score) ? 0
                             : int64_t(std::nearbyint(std::clamp(double(score), double(INT32_MIN), double(INT32_MAX))));
}
}

SubOpt::SubOpt(int32_t id, int32_t rarityLevelBase, int32_t levelEquipment) : id(id), rarityLevelBase(rarityLevelBase)
{
    GetSubOptStat(levelEquipment);
}

EquipmentStat SubOpt::GetSubOptStat(int32_t levelEquipment) const
{
    if (_statCache == EquipmentStat::None)
        _statCache = ConfigDataManager::Instance().GetOptStat(id, rarityLevelBase, levelEquipment);
    return _statCache;
}

EquipmentData::EquipmentData(::EquipmentType equipmentType, ::SetEquipmentType setEquipmentType, RarityType rarity,
                             int32_t level, ::EquipmentStat stat, std::vector<SubOpt> subOpts, ::EquipmentGrade grade)
    : UId(-1), EquipmentRarity(rarity), EquipmentType(equipmentType), SetEquipmentType(setEquipmentType),
      EquipmentGrade(grade), EquipmentStat(stat), subOpts(std::move(subOpts)), Level(level),
      IsNeedIdentify(rarity == RarityType::Legend)
{
}

int32_t EquipmentData::EquipmentVisualId() const
{
    return int32_t(EquipmentType) * 10 + int32_t(SetEquipmentType);
}

int32_t EquipmentData::EquipmentId() const
{
    return EquipmentVisualId() * 10 + int32_t(EquipmentRarity);
}

int64_t EquipmentData::Score() const
{
    int64_t score = ScoreOf(EquipmentStat, 1);
    if (EquipmentStat.statType == StatType::HealthPoint)
        score += SCORE_OF_A_HEALTH_ITEM;
    for (auto& option : subOpts)
    {
        auto stat = option.GetSubOptStat(Level);
        bool isPercent = StatTypeExtensions::IsPercentValue(stat.statType, stat.statModifyType);
        score += ScoreOf(stat, isPercent ? 100 : 1);
    }
    return score;
}
