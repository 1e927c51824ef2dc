/*
 * Loads hero and skill rows at the first request and answers later ones from maps that running
 * loads share with the factory. The look-up of a single skill row goes through the load of that
 * skill's whole table.
 */
#include "game/config/ConfigFactories.h"

Task<RowRef<HeroConfigItem>> HeroConfigFactory::GetHeroConfigItem(std::string heroId, CancelToken token)
{
    // The coroutine holds its own reference to the map, so it can still store the row if the
    // factory is destroyed during the wait.
    auto rows = _heroConfigItemsDictionary;
    if (auto known = rows->find(heroId); known != rows->end())
        co_return known->second;
    auto table = co_await Assets::Load<HeroConfig>(TableAddress<HeroConfig>() + heroId, token);
    // If two loads of the same hero overlap, the first to finish stores its row and the other gets
    // that one too.
    co_return rows->try_emplace(heroId, FirstOnlyConfig(table)).first->second;
}

Task<SkillConfigFactory::Rows> SkillConfigFactory::GetSkillConfigItems(SkillType skillType, CancelToken token)
{
    auto skills = _skillConfigItemsDictionary;
    if (auto known = skills->find(skillType); known != skills->end())
        co_return known->second;
    try
    {
        auto table = co_await Assets::Load<SkillDataConfig>(SkillTableAddress(skillType), token);
        co_return skills->try_emplace(skillType, table->Items()).first->second;
    }
    catch (const UnknownAsset& missing)
    {
        // Nothing is stored here, so the next request tries the load again; other exceptions go on
        // to the caller.
        Log::Error("{}", missing.what());
    }
    co_return Rows();
}

Task<RowRef<SkillDataConfigItem>> SkillConfigFactory::GetSkillConfigItem(SkillType skillType, int32_t dataId,
                                                                         CancelToken token)
{
    Rows rows = co_await GetSkillConfigItems(skillType, token);
    for (auto& row : rows)
        if (row->dataId == dataId)
            co_return row;
    co_return nullptr;
}
