#include "game/gameplay/GameplayDataManager.h"

#include "game/core/Constant.h"
#include "game/core/Messages.h"
#include "game/core/SceneManager.h"
#include "game/player/LocalDataManager.h"
#include "game/skills/SkillModel.h"

namespace
{
constexpr size_t MOST_SKILLS = 2;  // that a hero fights with

void AddBonus(CharacterStats& stats, const BuffStatItem& buff)
{
    stats.AddBonusValue(buff.statType, buff.statValue, buff.statModifyType);
}

// The nodes of a branch are unlocked in their order.
void AddBranch(CharacterStats& stats, const auto& nodes, int32_t highestUnlocked)
{
    for (auto& node : nodes | std::views::take(std::max(highestUnlocked + 1, 0)))
        AddBonus(stats, node.buffStat);
}
}

void GameplayDataManager::RegisterInstance()
{
    SceneManager::Instance();  // who starts the game in this very scene has none yet
    SceneManager::RegisterCompletedTaskBeforeNewSceneAppeared(
        [self = Ref(*this)](CancelToken token)
        { return self ? self->LoadConfig(CancelToken::Either(self->Life(), token)) : Task<>(); });
}

Task<> GameplayDataManager::LoadConfig(CancelToken token)
{
    _buffTargetStatItems.clear();
    auto heroes = DataManager::Local().HeroFragments();  // who comes while it waits adds his own buffs
    for (auto& hero : heroes)
        co_await AddBuffTargetStatItemsAsync(hero->id, hero->level, token);
    co_await DataManager::Config()
        .LoadAll<ApiGiftCodeConfig, ApiUtilsConfig, SkillTreeConfig, HeroFragmentConfig, PackShopConfig,
                 PlayerInfoConfig, EquipmentItemBaseStatConfig, EquipmentRarityByLevelDropConfig,
                 EquipmentLevelDropByZoneLevelConfig, EquipmentSubOptConfig>(token);
    SetCacheEquipmentStatBuff();
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::DataLoaded});
    _isDataLoaded = true;
}

Task<RowRef<HeroConfigItem>> GameplayDataManager::GetHeroConfigItem(std::string heroId, CancelToken token)
{
    auto row = co_await _heroConfigFactory.GetHeroConfigItem(heroId, token);
    co_return row ? row : throw AssetError("the hero " + heroId + " has no row");
}

Task<RowRef<SkillDataConfigItem>> GameplayDataManager::GetSkillConfigItem(SkillType skillType, int32_t skillDataId,
                                                                          CancelToken token)
{
    return _skillConfigFactory.GetSkillConfigItem(skillType, skillDataId, std::move(token));
}

Task<SkillConfigFactory::Rows> GameplayDataManager::GetSkillConfigItems(SkillType skillType, CancelToken token)
{
    return _skillConfigFactory.GetSkillConfigItems(skillType, std::move(token));
}

// Better rows of a skill stand further down in the table.
Task<std::vector<SkillIdentity>> GameplayDataManager::GetHeroSkillIdentitiesAsync(std::string heroId, int32_t heroLevel,
                                                                                  CancelToken token)
{
    auto hero = co_await GetHeroConfigItem(heroId, token);
    std::vector<SkillIdentity> skills;
    for (auto& bonus : hero->upgradeLevelBonusItems | std::views::reverse)
    {
        auto& skill = bonus.skillIdentity;
        if (skill.skillType == SkillType::None || bonus.upgradedLevel > heroLevel)
            continue;
        if (skills.empty() || skills.back().skillType != skill.skillType)
            skills.push_back(skill);
        if (skills.size() == MOST_SKILLS)
            break;
    }
    co_return skills;
}

// What the hero has learnt up to that level, for himself and for others.
Task<std::vector<BuffTargetStatItem>> GameplayDataManager::GetUnlockedBuffs(std::string heroId, int32_t heroLevel,
                                                                            CancelToken token)
{
    auto hero = co_await GetHeroConfigItem(heroId, token);
    std::vector<BuffTargetStatItem> buffs;
    for (auto& bonus : hero->upgradeLevelBonusItems)
    {
        if (bonus.upgradedLevel > heroLevel)
            continue;
        buffs.push_back(bonus.buffTargetStatItem);
        auto [skillType, skillDataId] = bonus.skillIdentity;
        if (skillType == SkillType::None)
            continue;
        auto skill = co_await GetSkillConfigItem(skillType, skillDataId, token);
        if (!skill)
            throw AssetError(
                fmt::format("{} has no row {}, which the hero {} learns", ToText(skillType), skillDataId, heroId));
        buffs.push_back(skill->buffTargetStatItem);
    }
    co_return buffs;
}

Task<HeroStats> GameplayDataManager::GetGrownStats(std::string heroId, int32_t heroLevel, CancelToken token)
{
    auto hero = co_await GetHeroConfigItem(heroId, token);
    HeroStats stats(hero->heroLevelStats);
    for (auto& growth : hero->upgradeLevelItems)
        stats.AddBaseValue(growth.levelStatType, growth.levelStatValue * float(heroLevel - 1));
    co_return stats;
}

Task<HeroStats> GameplayDataManager::GetHeroBossStatsAsync(std::string heroId, int32_t heroLevel, float hpScaleFactor,
                                                           CancelToken token)
{
    auto stats = co_await GetGrownStats(heroId, heroLevel, token);
    stats.SetScaleBaseValue(StatType::HealthPoint, hpScaleFactor);
    co_return stats;
}

Task<HeroStats> GameplayDataManager::GetHeroStatsAsync(std::string heroId, int32_t heroLevel, CancelToken token)
{
    auto stats = co_await GetGrownStats(heroId, heroLevel, token);
    auto ownBuffs = co_await GetUnlockedBuffs(heroId, heroLevel, token);

    auto& config = DataManager::Config();
    auto& player = DataManager::Local();
    auto fragment = config.Find<HeroFragmentConfig>(heroId);
    auto skillTree = config.GetData<SkillTreeConfig>();
    if (!fragment || !skillTree)
        throw AssetError("the hero " + heroId + " belongs to no group, or the skill tree is not loaded");

    AddBranch(stats, skillTree->firstBranchItems, player.FirstBranchSkillTreeHighestUnlocked());
    AddBranch(stats, skillTree->secondBranchItems, player.SecondBranchSkillTreeHighestUnlocked());
    for (auto& buff : ownBuffs)
        if (buff.buffTargetType == BuffTargetType::Self)
            AddBonus(stats, buff.buffStatItem);
    for (auto& buff : _buffTargetStatItems)
        if (buff.buffTargetType == BuffTargetType::All || buff.heroGroupType == fragment->groupType)
            AddBonus(stats, buff.buffStatItem);
    stats.SetPowerIgnoreEquipmentValue(
        int64_t(stats.GetStatTotalValue(StatType::AttackDamage) * 4 + stats.GetStatTotalValue(StatType::HealthPoint)));
    for (auto& equipment : _equipmentStatBuffs)
        stats.AddBonusValue(equipment.statType, equipment.value, equipment.statModifyType);
    co_return stats;
}

Task<int64_t> GameplayDataManager::GetTeamPower(int64_t (*powerOf)(const HeroStats&), CancelToken token)
{
    int64_t power = 0;
    auto heroes = DataManager::Local().HeroFragments();
    for (auto& hero : heroes)
        if (hero->isSelected)
        {
            auto stats = co_await GetHeroStatsAsync(hero->id, hero->level, token);
            power += powerOf(stats);
        }
    co_return power;
}

Task<int64_t> GameplayDataManager::GetTotalHeroesTeamCombatPowerAsync(CancelToken token)
{
    return GetTeamPower([](auto& stats) { return int64_t(Constant::GetHeroPowerValueAsync(stats)); }, std::move(token));
}

Task<int64_t> GameplayDataManager::GetTotalHeroesTeamCombatPowerIgnoreEquipment(CancelToken token)
{
    return GetTeamPower([](auto& stats) { return stats.GetPowerIgnoreEquipmentValue(); }, std::move(token));
}

void GameplayDataManager::AddOtherBuffTargetStatItem(const BuffTargetStatItem& item)
{
    if (item.buffTargetType == BuffTargetType::HeroGroup || item.buffTargetType == BuffTargetType::All)
        _buffTargetStatItems.push_back(item);
}

void GameplayDataManager::AddBuffStatOnReceiveHero(std::string heroId, int32_t heroLevel)
{
    AddBuffTargetStatItemsAsync(std::move(heroId), heroLevel, Life()).Forget();
}

Task<> GameplayDataManager::AddBuffTargetStatItemsAsync(std::string heroId, int32_t heroLevel, CancelToken token)
{
    auto buffs = co_await GetUnlockedBuffs(heroId, heroLevel, token);
    for (auto& buff : buffs)
        AddOtherBuffTargetStatItem(buff);
}

void GameplayDataManager::SetCacheEquipmentStatBuff()
{
    _equipmentStatBuffs = DataManager::Local().GetTotalEquipmentStatBuff();
}

// Who fights

Task<std::vector<std::shared_ptr<SkillModel>>> GameplayDataManager::GetSkillModels(std::vector<SkillIdentity> skills,
                                                                                   CancelToken token)
{
    std::vector<std::shared_ptr<SkillModel>> models;
    for (auto [type, dataId] : skills)
        if (auto row = co_await GetSkillConfigItem(type, dataId, token))
            if (auto model = SkillModelFactory::GetSkillModel(type, row))
                models.push_back(std::move(model));
    co_return models;
}

Task<CharacterModelData> GameplayDataManager::GetHeroModelDataAsync(std::string heroId, int32_t heroLevel,
                                                                    CancelToken token)
{
    auto row = co_await GetHeroConfigItem(heroId, token);
    auto stats = co_await GetHeroStatsAsync(heroId, heroLevel, token);
    auto identities = co_await GetHeroSkillIdentitiesAsync(heroId, heroLevel, token);
    auto skills = co_await GetSkillModels(std::move(identities), token);
    co_return CharacterModelData{.entityType = EntityType::Hero,
                                 .characterId = heroId,
                                 .detectedPriority = row->detectedPriority,
                                 .level = heroLevel,
                                 .attackType = row->attackType,
                                 .respawnDelay = Constant::HERO_DIED_RESPAWN_DELAY,
                                 .stats = stats,
                                 .skillModels = std::move(skills)};
}

Task<CharacterModelData> GameplayDataManager::GetEnemyModelDataAsync(std::string enemyId, int32_t level,
                                                                     CancelToken token)
{
    CharacterModelData data{.characterId = enemyId, .level = level};
    auto fill = [&](auto& row)
    {
        data.visualId = row.visualId;
        data.detectedPriority = row.detectedPriority;
        data.attackType = row.attackType;
    };
    if (Constant::IsVisualBoss(enemyId))
    {
        auto table = co_await DataManager::Config().LoadOf<BossConfig>(enemyId, token);
        auto& row = table->items.front();
        auto& atLevel = row.bossLevelConfigItems.at(size_t(level - 1));
        fill(row);
        data.entityType = EntityType::Boss;
        data.respawnDelay = Constant::BOSS_DIED_RESPAWN_DELAY;
        data.stats = CharacterStats(atLevel.bossLevelStats);
        data.skillModels = co_await GetSkillModels(atLevel.SkillIdentities(), token);
        co_return data;
    }
    auto table = co_await DataManager::Config().LoadOf<EnemyConfig>(enemyId, token);
    auto& row = table->items.front();
    fill(row);
    data.respawnDelay = Constant::ENEMY_DIED_RESPAWN_DELAY;
    data.stats = CharacterStats(row.enemyLevelConfigItems.at(size_t(level - 1)).enemyLevelStats);
    co_return data;
}
