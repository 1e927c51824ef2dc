/*
 * Loads a player, saves the given heroes and then enters a scene with camera, canvas and window
 * navigator, in that order, so that the scene starts with the heroes already in place.
 */
#include "tests/game/screens/Village.h"

#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"

#include "tests/game/Beginning.h"

Village::Village(SharedList<UserHeroFragmentData> heroes)
{
    LoadPlayer();
    DataManager::Local<HeroesData>().SaveHeroFragments(std::move(heroes));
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

std::shared_ptr<UserHeroFragmentData> Village::Hero(const std::string& id, int32_t level, int32_t foothold)
{
    auto hero = std::make_shared<UserHeroFragmentData>(id);
    hero->level = level;
    hero->isSelected = foothold >= 0;
    // A hero outside the team also gets position 0, so isSelected has to be asked before
    // indexPosition means anything.
    hero->indexPosition = std::max(foothold, 0);
    return hero;
}
