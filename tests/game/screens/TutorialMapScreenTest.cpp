/*
 * Sends dialog triggers to the tutorial's map screen and watches which words are shown and when
 * the closing flag is set. Trigger() publishes the message, Shown() translates the visible text
 * back into a dialog number, and HasEnded() reads the flag, which SetUp() clears before the screen
 * loads.
 */
#include "game/screens/map/TutorialMapScreen.h"
#include "engine/base/AtEnd.h"
#include "engine/interface/Button.h"
#include "game/config/ModeTables.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/TransitionedData.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/modes/TutorialMessages.h"
#include "game/player/PlayerService.h"

#include "tests/game/Beginning.h"

namespace
{
struct TutorialMapScreenTest : testing::Test, Play
{
    void SetUp() override
    {
        LoadPlayer();
        DataManager::Transitioned().IsEndTutorialDialog = false;
        Enter(*this, R"(
object data
    TutorialGameplayDataManager
object screen
    Canvas
    use ui_windows
        WindowNavigator containersHolderTransformTopMost=TopMost
        object ScreensContainer
            use tutorial_map_screen
)");
        Seconds(0.2f);
    }
    void Trigger(int32_t id, TutorialTriggerType type = TutorialTriggerType::ShowDialog)
    {
        Messenger::Publish(TutorialDialogTriggeredMessage{id, type, {}});
    }
    // The dialog that is on the screen; 0: none.
    int Shown()
    {
        auto* words = Find("conversation").Find("words");
        // The visibility check sits in the loop's condition, so hidden words give 0 even if the
        // label still holds its old text.
        for (int id = 1; id <= 11 && words->IsActiveInHierarchy(); id++)
            if (words->Get<Label>()->Text() == LocalizationUtils::GetTutorialLocalized(fmt::format("dialog_{}", id)))
                return id;
        return 0;
    }
    bool HasEnded() { return DataManager::Transitioned().IsEndTutorialDialog; }
};
}

TEST_F(TutorialMapScreenTest, WordsComeAndGoWhileThePlayerWalks)
{
    Trigger(1, TutorialTriggerType::MoveCamera);
    EXPECT_EQ(Shown(), 0);
    Trigger(1);
    Seconds(3);
    EXPECT_EQ(Shown(), 1);
    Trigger(2);
    Seconds(4.5f);
    // Dialog 1 was triggered 7.5 seconds ago and 2 only 4.5, so the first one's timer must not
    // take the second one away.
    EXPECT_EQ(Shown(), 2) << "each has its own time";
    EXPECT_FALSE(Find("next").IsActive());
    Seconds(0.7f);
    EXPECT_EQ(Shown(), 0);
}

TEST_F(TutorialMapScreenTest, TheLastWordsFollowEachOtherOrATap)
{
    Trigger(8);
    Seconds(1);
    EXPECT_EQ(Shown(), 8);
    ASSERT_TRUE(Until([&] { return Shown() == 9; }, 5));
    Frames(5);
    Click("next");
    Seconds(0.3f);
    EXPECT_EQ(Shown(), 10);
    EXPECT_FALSE(HasEnded());
    EXPECT_TRUE(Until([&] { return HasEnded(); }, 5));
}

TEST_F(TutorialMapScreenTest, TheNightEndsAlsoWithoutWords)
{
    auto table = DataManager::Config().GetData<TutorialDialogConfig>();
    auto& lines = const_cast<std::vector<TutorialDialogConfigItem>&>(table->items);
    // The init-capture copies the lines before they are erased. Restoring matters because the
    // table is shared, and AtEnd does it however the test is left.
    AtEnd restore{[&, all = lines] { lines = all; }};
    std::erase_if(lines, [](auto& line) { return line.id > 7; });
    Trigger(7);
    Seconds(1);
    Trigger(99);
    Trigger(8);
    EXPECT_TRUE(Until([&] { return HasEnded(); }, 5));
}
