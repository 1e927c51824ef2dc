/*
 * Works the cheat window as a tester would and compares the player's data with what was typed.
 * Choose sets a dropdown, and Do fills a sheet, presses a button and waits for the toast with the
 * answer. The village starts with one hero, 1001 at level 1, so the counts in the tests build on
 * that. Refused input is checked twice, by its message and by data that stays as it was.
 */
#include "engine/interface/DropDown.h"
#include "engine/interface/InputField.h"
#include "game/config/ShopTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/WalletData.h"
#include "game/screens/CheatModal.h"
#include "game/ui/WindowIds.h"

#include "tests/game/screens/Village.h"

namespace
{
struct CheatMenuTest : Village
{
    Subjects<HeroesData, InventoryData, WalletData> player;

    CheatMenuTest() : Village({Hero("1001", 1, 0)}) {}

    // The index is the member's position in AllOf, so the dropdown has to list the members in that
    // same order. A member that is not found would give the list's size as index.
    void Choose(const char* list, auto member)
    {
        auto all = AllOf<decltype(member)>();
        Get<DropDown>(list).SetIndex(int32_t(std::ranges::find(all, member) - all.begin()));
    }
    // Fills the sheet's fields in their order, presses the button and looks for the answer.
    void Do(const char* sheet, std::vector<const char*> texts, const char* button, const char* answer)
    {
        auto fields = Find(sheet).GetAllInChildren<InputField>();
        // Fewer texts than fields leave the remaining fields as they are; more make at() throw. At
        // least one text is needed, because the failure message reads the first.
        for (size_t i = 0; i < texts.size(); i++)
            fields.at(i)->SetText(texts[i]);
        Find(sheet).Find(button)->Get<Button>()->Click();
        Frames(3);
        EXPECT_TRUE(Says(answer)) << sheet << " " << button << " " << texts.front();
        // A toast still on screen could pass for the answer to the next press, as many answers
        // have the same text.
        Seconds(5);  // until the toast has gone
    }
    // Gives null for a hero the player doesn't have, which the tests use to check that he is gone.
    std::shared_ptr<UserHeroFragmentData> Owned(std::string_view id)
    {
        for (auto& hero : player.HeroFragments())
            if (hero->id == id)
                return hero;
        return nullptr;
    }
};

constexpr const char* DONE = "Cheated successfully!";
constexpr const char* WRONG = "Wrong Input";
}

TEST_F(CheatMenuTest, OnlyATestersCodeShowsTheWayIn)
{
    Add("object corner\n    CheatObject cheatObject=key\n    use cheat_entry key\n", &Find("root"));
    EXPECT_FALSE(IsShown("key"));
    Messenger::Publish(EnableCheatCodeMessage{true});
    Frames(2);
    Tap("key");
    EXPECT_TRUE(WindowNavigator::Instance().IsShowingModal(ModalId::CHEAT));
    EXPECT_TRUE(IsShown("prefab_sheet_cheat_resource"));
    // This object is made after the message was sent, so it can't have heard it and must learn the
    // state in another way.
    Add("object other\n    CheatObject cheatObject=win\n    use cheat_entry win\n", &Find("root"));
    EXPECT_TRUE(IsShown("win")) << "also in what opens later";
    Messenger::Publish(EnableCheatCodeMessage{false});
    EXPECT_FALSE(IsShown("key"));
}

TEST_F(CheatMenuTest, GivesThings)
{
    constexpr const char* SHEET = "prefab_sheet_cheat_resource";
    Open(ModalId::CHEAT);
    Choose("resource_type_dropdown", ResourceType::TicketRefresh);
    // Nothing, a word, digits with a letter behind them, and a number beyond the 32-bit limit of
    // 2147483647.
    for (const char* wrong : {"", "three", "3x", "99999999999"})
        Do(SHEET, {wrong}, "cheat_button", WRONG);
    EXPECT_EQ(player.GetResource(ResourceType::TicketRefresh), 0);
    // Spaces around the number are accepted.
    Do(SHEET, {" 7 "}, "cheat_button", DONE);
    EXPECT_EQ(player.GetResource(ResourceType::TicketRefresh), 7);

    Choose("resource_type_dropdown", ResourceType::HeroFragment);
    Do(SHEET, {"5"}, "cheat_button", WRONG);
    EXPECT_EQ(player.HeroFragments().size(), 1u) << "nobody's fragments are no hero";

    size_t items = player.EquipmentItems().size();
    Choose("resource_type_dropdown", ResourceType::Equipment);
    // The number is not a count here: 51 is refused, and 50 adds a single item.
    Do(SHEET, {"51"}, "cheat_button", WRONG);
    Do(SHEET, {"50"}, "cheat_button", DONE);
    EXPECT_EQ(player.EquipmentItems().size(), items + 1);

    // The pack needs no number, so the empty field is no mistake here.
    Do(SHEET, {""}, "cheater_resource_pack_button", DONE);
    EXPECT_EQ(player.GetResource(ResourceType::Gem), 100'000);
    EXPECT_EQ(player.GetResource(ResourceType::RedCrystal), 1);
}

TEST_F(CheatMenuTest, BringsHeroesAndSendsThemAway)
{
    constexpr const char* SHEET = "prefab_sheet_cheat_hero_fragment";
    Open(ModalId::CHEAT);
    Tap("hero_tab");
    EXPECT_FALSE(IsShown("hero_fragments_list_dropdown"));
    Do(SHEET, {" ", "5", "3"}, "create_new_hero_fragment_button", "Hero Fragment ID can not be empty!");
    Do(SHEET, {"4711", "5", "3"}, "create_new_hero_fragment_button", WRONG);
    // These steps are done by hand, as the refusal of a level that is no number is checked by the
    // hero count and not by a message.
    Get<InputField>("hero_fragment_id_input").SetText("1005");
    Get<InputField>("hero_level_input").SetText("five");
    Tap("create_new_hero_fragment_button");
    EXPECT_EQ(player.HeroFragments().size(), 1u);

    for (int32_t level : {1, 5})  // the first time, the hero is new and begins at level 1
    {
        // The same input goes in twice. The first pass ignores the typed 5 and 3 and leaves one
        // fragment; the second pass applies both.
        Do(SHEET, {" 1005 ", "5", "3"}, "create_new_hero_fragment_button", DONE);
        EXPECT_EQ(Owned("1005")->level, level);
        EXPECT_EQ(Owned("1005")->fragmentsCount, level == 1 ? 1 : 3);
    }

    // Loading fills the fields from the first hero, 1001, and choosing index 1 then brings up 1005
    // with his level 5.
    Do(SHEET, {"", "", ""}, "load_hero_fragments_button", DONE);
    EXPECT_EQ(Get<InputField>("hero_fragment_id_input").Text(), "1001");
    Get<DropDown>("hero_fragments_list_dropdown").SetIndex(1);
    EXPECT_EQ(Get<InputField>("hero_level_input").Text(), "5");
    Do(SHEET, {"1005"}, "delete_hero_fragment_button", DONE);
    EXPECT_FALSE(Owned("1005"));

    // This adds the heroes of the config table that are missing and also raises those already
    // owned: 1001 goes from level 1 to 70.
    Do(SHEET, {""}, "cheat_full_hero_button", DONE);
    for (auto& hero : DataManager::Config().GetData<HeroFragmentConfig>()->items)
        EXPECT_TRUE(Owned(hero.fragmentId)) << hero.fragmentId;
    EXPECT_EQ(Owned("1001")->level, 70);
}

TEST_F(CheatMenuTest, MakesRoomInTheTeamAndPretendsDeeds)
{
    Open(ModalId::CHEAT);
    Tap("slot_tab");
    // Typing 2 still ends at four places, while 6 is taken as it is.
    Do("prefab_sheet_cheat_hero_slot", {"2"}, "cheat_button", DONE);
    EXPECT_EQ(player.HeroSlots(), 4);
    Do("prefab_sheet_cheat_hero_slot", {"6"}, "cheat_button", DONE);
    EXPECT_EQ(player.HeroSlots(), 6);
    Tap("time_tab");
    Do("prefab_sheet_cheat_reset_data", {"60"}, "cheat_time_button", "Cheat time is currently disabled!");

    std::string heard;
    auto deeds = Messenger::Subscribe<GameActionNotifiedMessage>(
        [&](auto& message)
        { heard = fmt::format("{} {} {}", ToText(message.GameActionType), message.TargetId, message.Value); });
    Tap("quest_tab");
    Choose("game_action_notified_type_dropdown", GameActionType::Hunt);
    // Without a target the deed is refused, and no message may go out.
    Do("prefab_sheet_cheat_quest", {"", "3"}, "cheat_button", WRONG);
    EXPECT_EQ(heard, "");
    Do("prefab_sheet_cheat_quest", {"2001", "3"}, "cheat_button", DONE);
    EXPECT_EQ(heard, "Hunt 2001 3");
}
