/*
 * Checks that a container of tabbed pages creates a page when its tab is first chosen and merely
 * shows it again later. Every page writes its name to a shared string as its load begins and then
 * waits, which leaves time to click another tab meanwhile. The test compares the pages found in
 * the world with that record of loads.
 */
#include "engine/objects/Registry.h"
#include "game/ui/Sheet.h"
#include "game/ui/WindowNavigator.h"

#include "tests/Play.h"

namespace
{
std::string s_loaded;

// A page that takes a while to load.
class Page : public Sheet<>
{
public:
    Task<> Initialize(Arguments) override
    {
        // Written before the wait, so even a load that never ends would leave its name here.
        s_loaded += Object().Name() + " ";
        co_await DelayUnscaled(200, Life());
    }
};

class Book : public SheetContainerModal<>
{
    // Same order as the tabs in the template: tab two opens page_two.
    std::vector<std::string> SheetDictionary() const override { return {"page_one", "page_two", "page_three"}; }
};

constexpr const char* BOOK = R"(
object page_one
    Page
object page_two
    Page
object page_three
    Page
use ui_window book
    Book container=pages tabs=(one, two, three)
    object pages
        Rect insets=(48, 200, 48, 48)
        SheetContainer
    object tabs
        Rect anchor=Top place=(0, -72) size=(700, 76)
        ToggleGroup
        Row spacing=12
        use ui_tab one
            CustomToggle isOn=true
        use ui_tab two
        use ui_tab three
)";
}

TEST(SheetContainerModal, LoadsAPageWhenItsTabIsFirstChosen)
{
    s_loaded.clear();
    Components::Register<Page>("Page");
    Components::Register<Book>("Book");
    Play play("object interface\n    Canvas\n    use ui_windows windows\n        WindowNavigator\n");
    Templates::Add(BOOK);
    WindowNavigator::Instance().LoadModal({"book"}).Forget();
    play.Seconds(1);
    auto shown = [&]
    {
        std::string names;
        for (auto* page : World::FindAll<Page>())
            names += page->Object().Name();
        return names;
    };
    EXPECT_EQ(shown(), "page_one");

    play.Click("two");
    play.Click("three");  // while the other page loads
    // Longer than the 200 ms load, so a click on three that was merely delayed would have shown by
    // now.
    play.Seconds(0.5f);
    EXPECT_EQ(shown(), "page_two");
    play.Click("one");
    EXPECT_EQ(shown(), "page_one");
    play.Click("two");
    EXPECT_EQ(shown(), "page_two");
    EXPECT_EQ(s_loaded, "page_one page_two ");

    play.Get<CustomToggle>("one").Lock({});
    play.Click("one");
    EXPECT_EQ(shown(), "page_two");
    Templates::Reload();
}
