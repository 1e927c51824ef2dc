#pragma once

#include "game/config/ConfigFactories.h"
#include "game/config/EquipmentTables.h"
#include "game/core/Singleton.h"
#include "game/entities/ObjectModel.h"

// A play scene's balancing numbers. Before the player sees the scene, this manager loads the tables that the scene
// needs and publishes DataLoaded; from then on it tells how strong every hero is. Each mode has its own manager, which
// loads the mode's tables first.
class GameplayDataManager : public SceneSingleton<GameplayDataManager>
{
public:
    virtual Task<> LoadConfig(CancelToken token);
    // Whether there is one, and the scene has its tables. Still false while DataLoaded is being published.
    static bool IsDataLoaded()
    {
        auto* manager = Existing();
        return manager && manager->_isDataLoaded;
    }

    Task<RowRef<HeroConfigItem>> GetHeroConfigItem(std::string heroId, CancelToken token);
    Task<RowRef<SkillDataConfigItem>> GetSkillConfigItem(SkillType skillType, int32_t skillDataId, CancelToken token);
    Task<SkillConfigFactory::Rows> GetSkillConfigItems(SkillType skillType, CancelToken token);

    // The skills with which a hero fights at that level: two at most, the latest one first.
    Task<std::vector<SkillIdentity>> GetHeroSkillIdentitiesAsync(std::string heroId, int32_t heroLevel,
                                                                 CancelToken token);

    // A hero's stats with everything that strengthens him now. Callers must ask again after a change.
    Task<HeroStats> GetHeroStatsAsync(std::string heroId, int32_t heroLevel, CancelToken token);
    // Stats of a hero whom the team fights as a boss: nothing of the player's strengthens him.
    Task<HeroStats> GetHeroBossStatsAsync(std::string heroId, int32_t heroLevel, float hpScaleFactor,
                                          CancelToken token);

    // What bodies are built from. `enemyId` may also be a boss's id.
    Task<CharacterModelData> GetHeroModelDataAsync(std::string heroId, int32_t heroLevel, CancelToken token);
    Task<CharacterModelData> GetHeroBossModelDataAsync(std::string heroId, int32_t heroLevel, float hpScaleFactor,
                                                       CancelToken token);
    Task<CharacterModelData> GetEnemyModelDataAsync(std::string enemyId, int32_t level, bool isElite,
                                                    CancelToken token);
    Task<CharacterModelData> GetBossModelDataAsync(std::string bossId, int32_t level, CancelToken token);
    Task<ObjectModelData> GetObjectModelDataAsync(std::string objectId, CancelToken token);
    // Skills that can be cast; those that only raise stats are left out.
    Task<std::vector<std::shared_ptr<SkillModel>>> GetSkillModelsAsync(std::vector<SkillIdentity> skills,
                                                                       CancelToken token);

    // The power of the heroes chosen for the team.
    Task<int64_t> GetTotalHeroesTeamCombatPowerAsync(CancelToken token);
    Task<int64_t> GetTotalHeroesTeamCombatPowerIgnoreEquipment(CancelToken token);

    // Adds a buff for a hero group or for all heroes; ignores buffs that a hero has for himself.
    void AddOtherBuffTargetStatItem(const BuffTargetStatItem& buffTargetStatItem);
    void AddBuffStatOnReceiveHero(std::string heroId, int32_t heroLevel);
    void SetCacheEquipmentStatBuff();  // after the player's equipment has changed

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
    std::vector<BuffTargetStatItem> _buffTargetStatItems;  // of all heroes that the player has, in the team or not
    std::vector<EquipmentStat> _equipmentStatBuffs;        // the same for every hero
    bool _isDataLoaded = false;
};
