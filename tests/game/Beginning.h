#pragma once

#include "engine/base/Preferences.h"
#include "game/config/PlayerTables.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/PlayerService.h"
#include "game/player/QuestsData.h"

#include "tests/Play.h"

#include <filesystem>

// The game's beginning for tests that need a player and the tables, but not the way there.

// Puts progress that was kept elsewhere into the data folder.
inline void TakeProgress(const std::string& folder)
{
    using enum std::filesystem::copy_options;
    std::filesystem::copy(folder, Application::Options().dataFolder, recursive | overwrite_existing);
    Preferences::Reload();
}

// Loads the player who was saved last, or a new one.
inline void LoadPlayer()
{
    auto& service = Singleton::Of<PlayerService>();
    service.Init();
    service.LoadPlayerFromLocal();
}

// The story's first quest of that kind for that target.
inline int32_t QuestFor(GameActionType kind, std::string_view target = "")
{
    auto story = Assets::Get<StoryQuestConfig>(TableAddress<StoryQuestConfig>());
    for (auto& quest : story->items)
        if (quest.questType == kind && quest.targetId == target)
            return quest.id;
    throw std::runtime_error(fmt::format("the story has no quest {} {}", ToText(kind), target));
}

// All quests before this one are done and paid.
inline void TellUpTo(int32_t quest)
{
    auto& story = DataManager::Local<QuestsData>();
    for (int32_t id = 1; id < quest; id++)
    {
        story.AddStoryQuest(id, 1);
        story.SetQuestHasClaimed(GroupQuestType::StoryQuest, id);
    }
}

// The interface of the world map, without the world.
constexpr const char* VALLEY_INTERFACE = R"(
object camera
    Camera
    CameraRig
use world_flow
object data
    WorldGameplayDataManager
object screen
    Canvas
    object world
        Rect anchor=Fill
        Image sprite=Cover[village] aspect=Cover
    use ui_windows windows
        WorldWindowNavigator headerPanelCanvasGroup=header containersHolderTransformTopMost=TopMost
        object ScreensContainer
            use heads_up
    use ui_collect_visuals
)";

// `scene` must contain a GameplayDataManager.
inline void Enter(Play& play, std::string_view scene)
{
    play.Add(scene);
    auto tables = GameplayDataManager::Instance().LoadConfig({});
    ASSERT_TRUE(play.Until([&] { return tables.IsDone(); }));
}
