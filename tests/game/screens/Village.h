#pragma once

#include "engine/interface/Label.h"
#include "game/core/LocalizationUtils.h"
#include "game/gameplay/WorldGameplayDataManager.h"
#include "game/player/LocalDataManager.h"
#include "game/player/PlayerService.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Beginning.h"

// A player at home, with all tables loaded and nothing on the screen: for tests of the windows that open there.
struct Village : testing::Test, Play
{
    LocalDataManager& player = DataManager::Local();

    explicit Village(SharedList<UserHeroFragmentData> heroes)
    {
        LoadPlayer();
        player.SaveHeroFragments(std::move(heroes));
        Enter(*this, R"(
object camera
    Camera
    AudioListener
object data
    WorldGameplayDataManager
object interface
    Canvas
    InputManager
    object ground
        Rect anchor=Fill
        Image sprite=Cover[village] aspect=Cover
    use ui_windows windows
        WindowNavigator containersHolderTransformTopMost=TopMost
        object ScreensContainer
            object root
                Rect anchor=Fill
                Screen isPreloaded=true isDisplayedFullScreen=false
)");
    }

    static std::shared_ptr<UserHeroFragmentData> Hero(const std::string& id, int32_t level, int32_t foothold = -1)
    {
        auto hero = std::make_shared<UserHeroFragmentData>(id);
        hero->level = level;
        hero->isSelected = foothold >= 0;
        hero->indexPosition = std::max(foothold, 0);
        return hero;
    }

    void Await(Task<> task)
    {
        ASSERT_TRUE(Until([&] { return task.IsDone(); }));
        task.await_resume();
    }
    void Open(const char* key, std::shared_ptr<ModalData> data = {})
    {
        Await(WindowNavigator::Instance().LoadModal({key}, std::move(data)));
    }
    // A nervous finger is not heard twice.
    void Tap(auto what)
    {
        Click(what);
        Seconds(0.5f);
    }
    std::string TextOf(std::string_view name) { return Get<Label>(name).Text(); }
    bool IsShown(std::string_view name) { return Find(name).IsActiveInHierarchy(); }
    bool Says(const std::string& text)  // anywhere on the screen
    {
        return std::ranges::any_of(World::FindAll<Label>(), [&](auto* label) { return label->Text() == text; });
    }
};
