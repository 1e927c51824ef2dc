/*
 * Loads the tables and builds the stats, skills and model data of heroes, enemies, bosses and
 * objects from them. RegisterInstance ties LoadConfig to the scene change, so that tables, shared
 * buffs and equipment bonuses are ready before the scene appears; GetHeroStatsAsync needs all
 * three. A hero's data grows from his row by level, then gains bonuses, then skills. Enemies and
 * bosses instead take the row of their level, and elites multiply it. Missing hero, skill or
 * object rows mostly surface as AssetError, which LoadConfig catches for each hero alone.
 */
#include "game/gameplay/GameplayDataManager.h"

#include "game/config/PlayerTables.h"
#include "game/config/ServiceTables.h"
#include "game/config/ShopTables.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/core/SceneManager.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/TeamConstant.h"
#include "game/player/HeroConstant.h"
#include "game/player/HeroMessages.h"
#include "game/player/LocalDataManager.h"
#include "game/skills/SkillModel.h"

namespace
{
constexpr size_t MOST_SKILLS = 2;  // with which a hero fights

void AddBonus(CharacterStats& stats, const BuffStatItem& buff)
{
    stats.AddBonusValue(buff.statType, buff.statValue, buff.statModifyType);
}

// A branch's nodes are unlocked in their order.
void AddBranch(CharacterStats& stats, const auto& nodes, int32_t highestUnlocked)
{
    // The argument is the index of the last unlocked node: 2 applies three nodes, -1 none. The
    // lower bound keeps the count from going negative, which `take` does not allow.
    for (auto& node : nodes | std::views::take(std::max(highestUnlocked + 1, 0)))
        AddBonus(stats, node.buffStat);
}
}

void GameplayDataManager::RegisterInstance()
{
    Listen<HeroJoinedMessage>(*this, [this](auto& m) { AddBuffStatOnReceiveHero(m.HeroId, m.Level); });
    SceneManager::Instance();  // creates it when the game was started in this very scene
    // The scene manager may call this after the manager is gone, hence the Ref and the empty task.
    // While it lives, loading stops when either its own life or the scene change ends.
    SceneManager::RegisterCompletedTaskBeforeNewSceneAppeared(
        [self = Ref(*this)](CancelToken token)
        { return self ? self->LoadConfig(CancelToken::Either(self->Life(), token)) : Task<>(); });
}

Task<> GameplayDataManager::LoadConfig(CancelToken token)
{
    // Loading again would otherwise count each hero's shared buffs twice.
    _buffTargetStatItems.clear();
    auto heroes = DataManager::Local().HeroFragments();  // a copy: heroes who join meanwhile add their own buffs
    std::set<std::string> strangers;
    for (auto& hero : heroes)
        try
        {
            // This call gathers all of a hero's buffs before it stores the first, so a hero who
            // fails here leaves none behind. Errors other than AssetError end the whole load.
            co_await AddBuffTargetStatItemsAsync(hero->id, hero->level, token);
        }
        catch (const AssetError& error)
        {
            Log::Warning("{}: {} is left out", error.what(), hero->id);
            strangers.insert(hero->id);
        }
    co_await DataManager::Config()
        .LoadAll<ApiGiftCodeConfig, ApiUtilsConfig, SkillTreeConfig, HeroFragmentConfig, PackShopConfig,
                 PlayerInfoConfig, EquipmentItemBaseStatConfig, EquipmentRarityByLevelDropConfig,
                 EquipmentLevelDropByZoneLevelConfig, EquipmentSubOptConfig>(token);
    // Heroes without data are set aside and the equipment bonuses stored before the message goes
    // out, so that a listener who asks for stats at once finds both done.
    DataManager::Local().SetStrangersAside(strangers);
    SetCacheEquipmentStatBuff();
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::DataLoaded});
    _isDataLoaded = true;
}

Task<RowRef<HeroConfigItem>> GameplayDataManager::GetHeroConfigItem(std::string heroId, CancelToken token)
{
    // Turning an empty row into an error here lets the callers use the result unchecked.
    auto row = co_await _heroConfigFactory.GetHeroConfigItem(heroId, token);
    co_return row ? row : throw AssetError("the hero " + heroId + " has no row");
}

// Unlike a hero's row, a missing skill row is left to the caller: GetUnlockedBuffs throws, while
// GetSkillModelsAsync logs it and goes on.
Task<RowRef<SkillDataConfigItem>> GameplayDataManager::GetSkillConfigItem(SkillType skillType, int32_t skillDataId,
                                                                          CancelToken token)
{
    return _skillConfigFactory.GetSkillConfigItem(skillType, skillDataId, std::move(token));
}

Task<SkillConfigFactory::Rows> GameplayDataManager::GetSkillConfigItems(SkillType skillType, CancelToken token)
{
    return _skillConfigFactory.GetSkillConfigItems(skillType, std::move(token));
}

// A skill's better versions stand further down among the hero's bonuses, so the last ones count.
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
        // Comparing with the last pick is enough, because the loop ends at two. Say a level 10
        // hero has one skill type with row 1 from level 1, and another with row 1 from level 3 and
        // row 2 from level 8. Going backwards, row 2 of the second type is taken, its row 1
        // skipped, and the first type's row taken last.
        if (skills.empty() || skills.back().skillType != skill.skillType)
            skills.push_back(skill);
        if (skills.size() == MOST_SKILLS)
            break;
    }
    co_return skills;
}

// All buffs that the hero has learnt up to that level, for himself and for others.
Task<std::vector<BuffTargetStatItem>> GameplayDataManager::GetUnlockedBuffs(std::string heroId, int32_t heroLevel,
                                                                            CancelToken token)
{
    auto hero = co_await GetHeroConfigItem(heroId, token);
    std::vector<BuffTargetStatItem> buffs;
    for (auto& bonus : hero->upgradeLevelBonusItems)
    {
        // Skips rather than stops, so the bonuses need not be sorted by level.
        if (bonus.upgradedLevel > heroLevel)
            continue;
        // Buffs go in whatever their target. The readers sort them out: GetHeroStatsAsync keeps
        // those for the hero himself, AddOtherBuffTargetStatItem those for a group or for all.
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

// Growth is linear from level 1, which adds nothing: 10 a level gives 40 at level 5. Both the
// player's heroes and heroes who appear as bosses start from these stats.
Task<HeroStats> GameplayDataManager::GetGrownStats(std::string heroId, int32_t heroLevel, CancelToken token)
{
    auto hero = co_await GetHeroConfigItem(heroId, token);
    HeroStats stats(hero->heroLevelStats);
    for (auto& growth : hero->upgradeLevelItems)
        stats.AddBaseValue(growth.levelStatType, growth.levelStatValue * float(heroLevel - 1));
    co_return stats;
}

// Takes neither the skill tree nor buffs nor equipment, so the player's progress does not
// strengthen a hero he fights against.
Task<HeroStats> GameplayDataManager::GetHeroBossStatsAsync(std::string heroId, int32_t heroLevel, float hpScaleFactor,
                                                           CancelToken token)
{
    auto stats = co_await GetGrownStats(heroId, heroLevel, token);
    stats.SetScaleBaseValue(StatType::HealthPoint, hpScaleFactor);
    co_return stats;
}

// All waiting is done in the first two lines. From there on nothing suspends, so the shared buffs
// can't change while they are being read, even if a hero joins. The tables are looked up, not
// loaded, so LoadConfig must have brought them in.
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
    // Only buffs for himself are taken from this list. His buffs for a group or for all are
    // already among the shared ones, and would count twice.
    for (auto& buff : ownBuffs)
        if (buff.buffTargetType == BuffTargetType::Self)
            AddBonus(stats, buff.buffStatItem);
    // Shared buffs come from all the heroes the player owns, not just the selected ones. One for a
    // group applies only if the group is this hero's.
    for (auto& buff : _buffTargetStatItems)
        if (buff.buffTargetType == BuffTargetType::All || buff.heroGroupType == fragment->groupType)
            AddBonus(stats, buff.buffStatItem);
    // Must stand after all other bonuses and before the equipment, or the value would miss a bonus
    // or include the equipment. Attack 100 and health 600 give 4 * 100 + 600 = 1000; fractions are
    // cut off.
    stats.SetPowerIgnoreEquipmentValue(
        int64_t(stats.GetStatTotalValue(StatType::AttackDamage) * 4 + stats.GetStatTotalValue(StatType::HealthPoint)));
    for (auto& equipment : _equipmentStatBuffs)
        stats.AddBonusValue(equipment.statType, equipment.value, equipment.statModifyType);
    co_return stats;
}

// Adds up the selected heroes, 0 if there are none. `powerOf` is a plain function pointer, so the
// lambdas passed in can capture nothing, and nothing of theirs has to outlive the caller while
// this waits.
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

// A buff for the hero himself, or without a target, must stay out of the shared list, where other
// heroes would be checked against it.
void GameplayDataManager::AddOtherBuffTargetStatItem(const BuffTargetStatItem& item)
{
    if (item.buffTargetType == BuffTargetType::HeroGroup || item.buffTargetType == BuffTargetType::All)
        _buffTargetStatItems.push_back(item);
}

// Nobody waits for this task, so stats asked for before it is done lack the new hero's buffs. It
// is bound to the manager's life.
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

// GetHeroStatsAsync reads the bonuses from this field and not from the player's data, so changed
// equipment counts only once this has run again.
void GameplayDataManager::SetCacheEquipmentStatBuff()
{
    _equipmentStatBuffs = DataManager::Local().GetTotalEquipmentStatBuff();
}

// Fighters

Task<std::vector<std::shared_ptr<SkillModel>>>
GameplayDataManager::GetSkillModelsAsync(std::vector<SkillIdentity> skills, CancelToken token)
{
    std::vector<std::shared_ptr<SkillModel>> models;
    for (auto [type, dataId] : skills)
    {
        auto row = co_await GetSkillConfigItem(type, dataId, token);
        auto model = row ? SkillModelFactory::GetSkillModel(type, row) : nullptr;
        if (model)
            models.push_back(std::move(model));
        else if (!row || row->buffTargetStatItem.buffTargetType == BuffTargetType::None)
            Log::Warning("The skill {} has no row {}, or can't be cast yet", ToText(type), dataId);
    }
    // Fighters try their skills in this order, so skills that take the place of an attack come last: they are nearly
    // always ready, and would keep the others from being cast.
    std::ranges::stable_partition(models, [](auto& model) { return !model->IsCastAsAttack(); });
    co_return models;
}

// Takes finished stats, so heroes on the player's side and those who appear as bosses share this
// path and differ only in how their stats were made.
Task<CharacterModelData> GameplayDataManager::GetModelDataOfHero(std::string heroId, int32_t heroLevel, HeroStats stats,
                                                                 CancelToken token)
{
    auto row = co_await GetHeroConfigItem(heroId, token);
    auto identities = co_await GetHeroSkillIdentitiesAsync(heroId, heroLevel, token);
    auto skills = co_await GetSkillModelsAsync(std::move(identities), token);
    co_return CharacterModelData{.entityType = EntityType::Hero,
                                 .characterId = heroId,
                                 .detectedPriority = row->detectedPriority,
                                 .level = heroLevel,
                                 .attackType = row->attackType,
                                 .respawnDelay = Constant::HERO_DIED_RESPAWN_DELAY,
                                 .stats = stats,
                                 .skillModels = std::move(skills)};
}

Task<CharacterModelData> GameplayDataManager::GetHeroModelDataAsync(std::string heroId, int32_t heroLevel,
                                                                    CancelToken token)
{
    auto stats = co_await GetHeroStatsAsync(heroId, heroLevel, token);
    co_return co_await GetModelDataOfHero(heroId, heroLevel, stats, token);
}

Task<CharacterModelData> GameplayDataManager::GetHeroBossModelDataAsync(std::string heroId, int32_t heroLevel,
                                                                        float hpScaleFactor, CancelToken token)
{
    auto stats = co_await GetHeroBossStatsAsync(heroId, heroLevel, hpScaleFactor, token);
    auto data = co_await GetModelDataOfHero(heroId, heroLevel, stats, token);
    // The shared path has marked him as an ordinary hero.
    data.entityType = EntityType::Boss;
    co_return data;
}

namespace
{
// The row of that level; levels above the table use its last row.
const auto& RowOfLevel(const auto& rows, int32_t level)
{
    // Assumes that levels run from 1 without gaps, so the number of rows is the highest level:
    // level 12 in a table of 10 looks for 10. The search goes by the row's own level, not its
    // place, and level 0 or below finds nothing in such a table and throws.
    auto wanted = uint32_t(std::min(level, int32_t(rows.size())));
    auto found = std::ranges::find(rows, wanted, [](auto& row) { return row.level; });
    if (found == rows.end())
        throw std::runtime_error(fmt::format("there is no row for level {}", level));
    return *found;
}

CharacterModelData BeginModelData(const std::string& id, const auto& row, int32_t level)
{
    return {.characterId = id,
            .visualId = row.visualId,
            .detectedPriority = row.detectedPriority,
            .level = level,
            .attackType = row.attackType,
            .diedResourcesData = row.diedResourcesData};
}
}

Task<CharacterModelData> GameplayDataManager::GetEnemyModelDataAsync(std::string enemyId, int32_t level, bool isElite,
                                                                     CancelToken token)
{
    // A boss's id may come in here too. It is passed on, and `isElite` then has no effect.
    if (Constant::IsVisualBoss(enemyId))
        co_return co_await GetBossModelDataAsync(enemyId, level, token);
    auto table = co_await DataManager::Config().LoadOf<EnemyConfig>(enemyId, token);
    // Ordinary enemies go through the same multiplications with the default values; the elite
    // table is loaded only when it is needed.
    EliteMultiplier elite = DEFAULT_STAT_MULTIPLIER;
    if (isElite)
        elite = (co_await DataManager::Config().Load<EliteConfig>(token))->items.front();
    auto& row = table->items.front();
    auto& atLevel = RowOfLevel(row.enemyLevelConfigItems, level);
    // Passes the level of the row found, not the one asked for: level 50 in a table that ends at
    // 40 makes an enemy of level 40.
    auto data = BeginModelData(enemyId, row, int32_t(atLevel.level));
    data.respawnDelay = Constant::ENEMY_DIED_RESPAWN_DELAY * elite.multiplierRespawnTime;
    data.stats = CharacterStats(atLevel.enemyLevelStats);
    // The scales are set after the stats are assigned, because the assignment would replace them.
    data.stats.SetScaleBaseValue(StatType::HealthPoint, elite.multiplierHp);
    data.stats.SetScaleBaseValue(StatType::AttackDamage, elite.multiplierAttack);
    data.expResourcesData = atLevel.enemyLevelStats.expResourcesData.Multiply(elite.multiplierExp);
    co_return data;
}

Task<CharacterModelData> GameplayDataManager::GetBossModelDataAsync(std::string bossId, int32_t level,
                                                                    CancelToken token)
{
    auto table = co_await DataManager::Config().LoadOf<BossConfig>(bossId, token);
    // `row` and `atLevel` refer into `table`, which must stay in this frame until the skills have
    // been awaited.
    auto& row = table->items.front();
    auto& atLevel = RowOfLevel(row.bossLevelConfigItems, level);
    auto data = BeginModelData(bossId, row, int32_t(atLevel.level));
    data.entityType = EntityType::Boss;
    data.respawnDelay = Constant::BOSS_DIED_RESPAWN_DELAY;
    data.stats = CharacterStats(atLevel.bossLevelStats);
    data.expResourcesData = atLevel.bossLevelStats.expResourcesData;
    data.skillModels = co_await GetSkillModelsAsync(atLevel.SkillIdentities(), token);
    co_return data;
}

Task<ObjectModelData> GameplayDataManager::GetObjectModelDataAsync(std::string objectId, CancelToken token)
{
    auto table = co_await DataManager::Config().Load<ObjectConfig>(token);
    auto row = FindRow(table, objectId);
    // Objects have no levels, and one table holds them all, so an unknown id shows only here.
    if (!row)
        throw AssetError("the tree or crystal " + objectId + " has no row");
    co_return ObjectModelData{row->detectedPriority, row->hp, row->destroyedRespawnDelay, row->destroyedResourceData};
}
