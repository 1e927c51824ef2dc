#pragma once

#include "game/config/SkillTables.h"

// The rows of heroes and skills. A row is loaded when it is first asked for, and kept as long as the factory. Each play
// scene makes its own factories.

class HeroConfigFactory
{
public:
    // Fails when there is no such hero.
    Task<RowRef<HeroConfigItem>> GetHeroConfigItem(std::string heroId, CancelToken token);

private:
    using Rows = std::map<std::string, RowRef<HeroConfigItem>>;
    std::shared_ptr<Rows> _heroConfigItemsDictionary = std::make_shared<Rows>();  // loads may outlive the factory
};

class SkillConfigFactory
{
public:
    using Rows = std::vector<RowRef<SkillDataConfigItem>>;

    // Empty when the skill has no such row.
    Task<RowRef<SkillDataConfigItem>> GetSkillConfigItem(SkillType skillType, int32_t dataId, CancelToken token);
    // Empty when the skill has no table.
    Task<Rows> GetSkillConfigItems(SkillType skillType, CancelToken token);

private:
    using Skills = std::map<SkillType, Rows>;
    std::shared_ptr<Skills> _skillConfigItemsDictionary = std::make_shared<Skills>();
};
