#include "game/ui/LevelUpActivity.h"

#include "engine/drawing/Tween.h"
#include "game/config/PlayerTables.h"
#include "game/config/WorldTables.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/PoolManager.h"
#include "game/core/StringExtensions.h"
#include "game/player/HeroConstant.h"
#include "game/player/MapData.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr float FADE_IN = 0.75f, FADE_OUT = 0.3f, TURN = 0.35f;  // seconds
constexpr float LARGE = 1.7f;  // the size from which the new number shrinks into place

// The most important thing that a level opens: a building, the heroes' next ten levels, or lessons. Tables that a trial
// does not load open nothing.
std::string WhatOpens(int32_t level)
{
    using LocalizationUtils::GetToastLocalized;
    auto& player = DataManager::Local<MapData>();
    if (auto buildings = DataManager::Config().GetData<WorldBuildingConfig>())
        for (auto& row : buildings->items)
            if (row.levelRequired == level && !player.IsBuildingUnlocked(row.buildingType))
                return GetToastLocalized("level_opens_building",
                                         LocalizationUtils::ToLocalized(
                                             LocalizeTable::ENTITY, StringExtensions::ToSnakeCase(row.buildingType)));
    int64_t highest = Constant::CalculateBlockLevelUpperBound(level);
    if (highest > Constant::CalculateBlockLevelUpperBound(level - 1))
        return GetToastLocalized("level_opens_heroes", highest);
    auto lessons = DataManager::Config().GetData<SkillTreeConfig>();
    bool hasLessons =
        lessons && player.IsBuildingUnlocked(BuildingType::TrainingGround) &&
        std::ranges::count(lessons->firstBranchItems, level, &SkillTreeFirstBranchConfigItem::unlockLevel);
    return hasLessons ? GetToastLocalized("level_opens_lessons") : "";
}
}

void LevelUpActivity::Describe(Fields& f)
{
    f.AddAll(NAMED(_levelNumber, _levelUpTitle, _levelUpDetail, _opened));
    f.Action("TurnNumber", [this] { TurnNumber(); });
    f.Action("FadeOut", [this] { FadeOut(); });
}

void LevelUpActivity::OnEnabled()
{
    _isAboveWindow = WindowNavigator::Instance().IsOpenAWindowAbove();
    for (auto& text : Texts())
    {
        text->SetColor(text->GetColor().WithAlpha(0));
        Tweens::Fade(text->Object(), 1, FADE_IN);
    }
}

// Makes way when a window opens, as the player wants to use that.
void LevelUpActivity::OnUpdate()
{
    if (!_isAboveWindow && WindowNavigator::Instance().IsOpenAWindowAbove())
        PoolManager::Remove(Object());
}

void LevelUpActivity::Init(int32_t level)
{
    _level = level;
    _levelNumber->SetText(std::to_string(level - 1));
    _levelNumber->Object().SetLocalScale({1, 1});
    _levelUpDetail->SetText(LocalizationUtils::GetToastLocalized(LocalizeKeys::REACH_LEVEL_FORMAT, level));
    _opened->SetText(WhatOpens(level));
}

void LevelUpActivity::TurnNumber()
{
    _levelNumber->SetText(std::to_string(_level));
    _levelNumber->Object().SetLocalScale({LARGE, LARGE});
    Tweens::Scale(_levelNumber->Object(), {1, 1}, TURN).SetEase(Ease::OutBack);
}

void LevelUpActivity::FadeOut()
{
    Tween last;
    for (auto& text : Texts())
        last = Tweens::Fade(text->Object(), 0, FADE_OUT);
    last.OnComplete([this] { PoolManager::Remove(Object()); });
}
