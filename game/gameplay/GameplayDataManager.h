#pragma once

#include "game/config/ConfigFactories.h"
#include "game/config/EquipmentTables.h"
#include "game/core/Singleton.h"
#include "game/entities/ObjectModel.h"

// A play scene's balancing numbers. Before the player sees the scene it loads the tables that the scene needs and tells
// the game that its data is there; from then on it says how strong every hero is. Each mode has its own, which loads
// the mode's tables first.
class GameplayDataManager : public SceneSingleton<GameplayDataManager>
{
public:
    virtual Task<> LoadConfig(CancelToken token);
    bool IsDataLoaded() const { return _isDataLoaded; }  // not yet while the game hears of it

    Task<RowRef<HeroConfigItem>> GetHeroConfigItem(std::string heroId, CancelToken token);
    Task<RowRef<SkillDataConfigItem>> GetSkillConfigItem(SkillType skillType, int32_t skillDataId, CancelToken token);
    Task<SkillConfigFactory::Rows> GetSkillConfigItems(SkillType skillType, CancelToken token);

    // The skills that a hero fights with at that level: two at most, the one learnt last first.
    Task<std::vector<SkillIdentity>> GetHeroSkillIdentitiesAsync(std::string heroId, int32_t heroLevel,
                                                                 CancelToken token);

    // With everything that strengthens him now. Whoever built stats earlier asks again after a change.
    Task<HeroStats> GetHeroStatsAsync(std::string heroId, int32_t heroLevel, CancelToken token);
    // Fought as a boss: he is on his own.
    Task<HeroStats> GetHeroBossStatsAsync(std::string heroId, int32_t heroLevel, float hpScaleFactor,
                                          CancelToken token);

    // Bodies are built from these; the id of an enemy may be a boss's.
    Task<CharacterModelData> GetHeroModelDataAsync(std::string heroId, int32_t heroLevel, CancelToken token);
    Task<CharacterModelData> GetHeroBossModelDataAsync(std::string heroId, int32_t heroLevel, float hpScaleFactor,
                                                       CancelToken token);
    Task<CharacterModelData> GetEnemyModelDataAsync(std::string enemyId, int32_t level, bool isElite,
                                                    CancelToken token);
    Task<CharacterModelData> GetBossModelDataAsync(std::string bossId, int32_t level, CancelToken token);
    Task<ObjectModelData> GetObjectModelDataAsync(std::string objectId, CancelToken token);
    // Without those that only strengthen.
    Task<std::vector<std::shared_ptr<SkillModel>>> GetSkillModelsAsync(std::vector<SkillIdentity> skills,
                                                                       CancelToken token);

    // Of the heroes chosen for the team.
    Task<int64_t> GetTotalHeroesTeamCombatPowerAsync(CancelToken token);
    Task<int64_t> GetTotalHeroesTeamCombatPowerIgnoreEquipment(CancelToken token);

    // Buffs for a hero group or for all; those for somebody alone are left out.
    void AddOtherBuffTargetStatItem(const BuffTargetStatItem& buffTargetStatItem);
    void AddBuffStatOnReceiveHero(std::string heroId, int32_t heroLevel);
    void SetCacheEquipmentStatBuff();  // after the player has put something on

protected:
    void RegisterInstance() override;

private:
    Task<CharacterModelData> GetModelDataOfHero(std::string heroId, int32_t heroLevel, HeroStats stats,
                                                CancelToken token);
    Task<> AddBuffTargetStatItemsAsync(std::string heroId, int32_t heroLevel, CancelToken token);
    Task<std::vector<BuffTargetStatItem>> GetUnlockedBuffs(std::string heroId, int32_t heroLevel, CancelToken token);
    Task<int64_t> GetTeamPower(int64_t (*powerOf)(const HeroStats&), CancelToken token);
    Task<HeroStats> GetGrownStats(std::string heroId, int32_t heroLevel, CancelToken token);

    HeroConfigFactory _heroConfigFactory;
    SkillConfigFactory _skillConfigFactory;
    std::vector<BuffTargetStatItem> _buffTargetStatItems;  // of all heroes the player has, chosen or not
    std::vector<EquipmentStat> _equipmentStatBuffs;        // for every hero alike
    bool _isDataLoaded = false;
};
