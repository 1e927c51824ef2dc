/*
 * Plays through the two equipment windows: the manager with its slots, and the item window for one
 * type of equipment. Give puts items into the inventory, taps act on the windows, and the tests
 * compare the list, the texts, the gold and the stored items. List writes the visible items as
 * short text, so a whole state fits into one line. The value passed to Give doubles as a label,
 * which is why the items in a test mostly differ in it.
 */
#include "game/core/GameActionMessages.h"
#include "game/player/EquipmentConstant.h"
#include "game/player/InventoryData.h"
#include "game/player/TutorialData.h"
#include "game/player/WalletData.h"
#include "game/screens/NotificationIcon.h"
#include "game/screens/heroes/EquipmentItemInfoModal.h"
#include "game/screens/heroes/EquipmentManagerModal.h"
#include "game/ui/WindowIds.h"

#include "tests/game/screens/Village.h"

using namespace LocalizationUtils;

namespace
{
// A player at level 10 whose two heroes wear nothing yet. The lesson on equipment is over.
struct EquipmentTest : Village
{
    Subjects<InventoryData, WalletData> player;

    EquipmentTest() : Village({Hero("1001", 10, 0), Hero("1014", 8, 1)})
    {
        player.SetPlayerLevel(10);
        // With the lesson still open, the manager would start with a dialog and guide the presses,
        // as the tests that clear the finished steps show.
        GuidedHint::Complete(SoftTutorialStep::EquipmentEquip);
    }
    // The kind of the main stat follows from the equipment type, so callers pass just its value.
    // The returned record is the last in the inventory, which relies on new items being added at
    // the end.
    std::shared_ptr<EquipmentData> Give(EquipmentType type, RarityType rarity, int32_t level, float value,
                                        std::vector<SubOpt> options = {})
    {
        player.AddEquipmentData(EquipmentData(type, SetEquipmentType::Set1, rarity, level,
                                              {Constant::GetStatTypeByEquipmentType(type), value}, std::move(options),
                                              EquipmentGrade::Normal));
        return player.EquipmentItems().back();
    }
    // The items in the window by rarity and value, the selected one in brackets.
    std::string List()
    {
        std::string list;
        for (auto* cell : World::FindAll<EquipmentElementItem>())
            if (cell->Object().Find("content")->IsActive())
            {
                auto item = player.GetEquipmentDataByUId(cell->UId());
                // An epic item with value 30 becomes "E30", and "[E30]" when it is selected.
                std::string text = ToText(item->EquipmentRarity)[0] + fmt::format("{}", item->EquipmentStat.value);
                list += (item->UId == EquipmentElementItem::CurrentSelectUId ? "[" + text + "]" : text) + " ";
            }
        return list;
    }
    // The place counts the cells in the order FindAll gives them, the same order in which List
    // writes them. A place beyond the last cell is not caught.
    void Select(size_t place)
    {
        Tap(World::FindAll<EquipmentElementItem>()[place]->Object().Get<RectTransform>()->WorldBox().Centre());
    }
    int64_t Gold() { return player.GetResource(ResourceType::Gold); }
};
}

TEST_F(EquipmentTest, WhatIsPutOnShowsEverywhereAtOnce)
{
    Give(EquipmentType::Weapon, RarityType::Rare, 5, 20);
    Give(EquipmentType::Weapon, RarityType::Epic, 10, 8, {SubOpt(3, 2, 5)});
    Give(EquipmentType::Weapon, RarityType::Epic, 15, 30);
    std::vector<std::string> worn;
    // Every deed reported during the test is collected, so the later comparison also shows that
    // nothing but the one item was announced.
    auto hearing = Messenger::Subscribe<GameActionNotifiedMessage>([&](auto& m) { worn.push_back(m.TargetId); });

    Open(ModalId::EQUIPMENT_MANAGER);
    EXPECT_EQ(TextOf("equipment_power"), "( + 0 )");
    EXPECT_FALSE(IsShown("info_obj"));
    Tap("info_button");
    EXPECT_FALSE(IsShown("info_obj")) << "there is nothing to tell";
    Tap("boots");
    EXPECT_TRUE(Says(GetEquipmentLocalized("no_item_owned")));
    // The mark for new things stays until the slot is opened; the tap on the weapon below clears
    // it.
    EXPECT_TRUE(player.ContainEquipmentSlotNoti(EquipmentType::Weapon));

    Tap("weapon");
    EXPECT_FALSE(player.ContainEquipmentSlotNoti(EquipmentType::Weapon));
    // Rarity goes before value: E8 stands ahead of R20 although 20 is more than 8. The window
    // opens with the best item selected.
    EXPECT_EQ(List(), "[E30] E8 R20 ") << "rare ones first, then good ones";
    // The item asks for level 15, while the player and his best hero stand at 10, so another
    // button takes the place of this one.
    EXPECT_FALSE(IsShown("equip_button"));
    EXPECT_EQ(TextOf("required_level"), "15");
    Tap("insufficient_level_button");
    EXPECT_TRUE(Says(GetUpgradeHeroLocalized("insufficient_required_lv")));

    // The second item asks for level 10, which a level of exactly 10 satisfies.
    Select(1);
    EXPECT_EQ(List(), "E30 [E8] R20 ");
    Tap("equip_button");
    // The target is the item's UId as text. The epic one with value 8 was the second to be given.
    EXPECT_EQ(worn, std::vector<std::string>{"2"});
    EXPECT_TRUE(IsShown("equipped"));
    EXPECT_FALSE(IsShown("dismantle_button")) << "nobody takes apart what he wears";
    Press(Key::Escape);
    Seconds(0.5f);
    EXPECT_EQ(Get<EquipmentElementSlot>("weapon").CurrentEquipmentData->UId, 2);
    EXPECT_NE(TextOf("equipment_power"), "( + 0 )");
    // The main stat and the one extra option make two lines, so the third stays hidden.
    Tap("info_button");
    EXPECT_EQ(TextOf("line_1"), "<color=#f2ad50>All heroes:</color> Attack <color=#f2ad50>+8</color>");
    EXPECT_EQ(TextOf("line_2"), "<color=#f2ad50>All heroes:</color> Critical chance <color=#f2ad50>+1.5%</color>");
    EXPECT_FALSE(IsShown("line_3"));
}

TEST_F(EquipmentTest, TakingApartSparesWhatIsWornSafeOrLegendary)
{
    // The values run from 1 to 6, which makes each item recognisable in the list. The helmet must
    // not turn up among the weapons.
    auto worn = Give(EquipmentType::Weapon, RarityType::Common, 5, 1);
    player.Equipped(worn);
    Give(EquipmentType::Weapon, RarityType::Common, 5, 2);
    Give(EquipmentType::Weapon, RarityType::Rare, 5, 3);
    Give(EquipmentType::Weapon, RarityType::Rare, 5, 4);
    Give(EquipmentType::Weapon, RarityType::Legend, 5, 5);
    Give(EquipmentType::Helmet, RarityType::Common, 5, 6);
    int64_t before = Gold();
    Open(ModalId::EQUIPMENT_INFO,
         std::make_shared<EquipmentItemInfoModalData>(EquipmentType::Weapon, nullptr, SpriteRef()));
    EXPECT_EQ(List(), "[L5] R4 R3 C2 C1 ");
    EXPECT_EQ(TextOf("score_text"), "?");
    Tap("identify_button");
    EXPECT_NE(TextOf("score_text"), "?");
    Tap("dismantle_button");
    Tap("no");
    EXPECT_EQ(List(), "[L5] R4 R3 C2 C1 ") << "asked, and answered no";

    // Place 1 is R4, which gets locked. L5 was selected before and is spared for its rarity.
    Tap(World::FindAll<EquipmentElementItem>()[1]->Object().Get<RectTransform>()->WorldBox().Centre());
    Tap("shown_item");
    Tap("yes");  // locks the item
    Tap("dismantle_button");
    EXPECT_TRUE(Says(GetEquipmentLocalized("item_is_locked")));
    Tap("dismantle_all_button");
    // Of the five weapons, C2 and R3 remain: L5 is legendary, R4 is locked and C1 is worn. Both
    // numbers are 2 because 2 and 3 are above the worn 1.
    EXPECT_TRUE(Says(GetEquipmentLocalized("ask_dismantle_all", 2, 2))) << "both beat what is worn";
    Tap("yes");
    EXPECT_EQ(List(), "L5 [R4] C1 ");
    EXPECT_EQ(Gold(), before + 2);
    // Three weapons and the helmet are left.
    EXPECT_EQ(player.EquipmentItems().size(), 4u);
    Tap("dismantle_all_button");
    EXPECT_TRUE(Says(GetEquipmentLocalized("not_have_item_can_be_dismantle")));

    Tap("close");
    Open(ModalId::EQUIPMENT_INFO,
         std::make_shared<EquipmentItemInfoModalData>(EquipmentType::Helmet, nullptr, SpriteRef()));
    // No helmet is worn, so the single one counts as an improvement and both numbers are 1.
    Tap("dismantle_all_button");
    EXPECT_TRUE(Says(GetEquipmentLocalized("ask_dismantle_all", 1, 1))) << "better than a bare head";
}

// Both presses come within a tenth of a second. When the second one is answered, there is no item left to speak of.
TEST_F(EquipmentTest, APressBesideTheLastItemTakenApartIsHarmless)
{
    // Level 15 is above the heroes' 10, which is what brings up the button pressed second.
    Give(EquipmentType::Weapon, RarityType::Rare, 15, 3)->IsNeedIdentify = false;
    Open(ModalId::EQUIPMENT_INFO,
         std::make_shared<EquipmentItemInfoModalData>(EquipmentType::Weapon, nullptr, SpriteRef()));
    Click("dismantle_button");
    Click("insufficient_level_button");
    Seconds(0.5f);
    EXPECT_TRUE(player.EquipmentItems().empty());
}

// When an item is taken apart, the best one of all moves up under the finger.
TEST_F(EquipmentTest, ADoubleClickTakesOneItemApart)
{
    // Just the item with value 3 still has to be identified. It is the best, so the window shows
    // it first.
    for (float value : {1, 2, 3})
        Give(EquipmentType::Weapon, RarityType::Epic, 5, value)->IsNeedIdentify = value == 3;
    Open(ModalId::EQUIPMENT_INFO,
         std::make_shared<EquipmentItemInfoModalData>(EquipmentType::Weapon, nullptr, SpriteRef()));
    // The point is worked out before the first click, so both clicks hit the same spot even if the
    // buttons change in between.
    auto doubleClick = [&](Vec2 at, float pause = 0.2f)
    {
        for (int i = 0; i < 2; i++)
        {
            Click(at);
            Seconds(pause);
        }
        Seconds(0.5f);
    };
    auto placeOf = [&](const char* name) { return Find(name).Get<RectTransform>()->WorldBox(); };
    doubleClick(placeOf("identify_button").min + Vec2(20, 40));  // where another button appears after the first click
    // The first click identified the item, and the second must not take it apart: three items
    // remain.
    EXPECT_EQ(List(), "[E3] E2 E1 ");
    // Once E3 is gone, E2 takes its place under the same button. The second click must not reach
    // it.
    doubleClick(placeOf("dismantle_button").Centre());
    EXPECT_EQ(List(), "[E2] E1 ");
    doubleClick(placeOf("dismantle_button").Centre(), 1);
    EXPECT_EQ(List(), "[E1] ") << "also a slow one";
}

TEST_F(EquipmentTest, TheWindowClosesWithItsLastItem)
{
    Give(EquipmentType::Boots, RarityType::Epic, 5, 3);
    Open(ModalId::EQUIPMENT_INFO,
         std::make_shared<EquipmentItemInfoModalData>(EquipmentType::Boots, nullptr, SpriteRef()));
    int64_t before = Gold();
    Tap("dismantle_button");
    EXPECT_EQ(Gold(), before + 1);
    EXPECT_FALSE(WindowNavigator::Instance().IsShowingModal(ModalId::EQUIPMENT_INFO));
}

// After a restart, the slot holds a copy of the item, not the inventory's own record.
TEST_F(EquipmentTest, WhatIsWornCanBeKeptSafeAlsoAfterARestart)
{
    auto item = Give(EquipmentType::Weapon, RarityType::Epic, 5, 3);
    player.Equipped(item);
    // The copy has the same content but is an object of its own. The window gets the copy while
    // the test looks at the inventory's record, so a lock set on the copy alone would fail.
    auto copy = std::make_shared<EquipmentData>(*item);
    Open(ModalId::EQUIPMENT_INFO,
         std::make_shared<EquipmentItemInfoModalData>(EquipmentType::Weapon, copy, SpriteRef()));
    Tap("shown_item");
    Tap("yes");
    EXPECT_TRUE(item->IsLock);
    EXPECT_EQ(Get<EquipmentItemInfoModal>().Object().Find("lock")->Get<Image>()->GetSprite().Key(), "Interface[lock]");
}

TEST_F(EquipmentTest, TheFirstItemIsPutOnUnderGuidance)
{
    // Undoes what the fixture's constructor completed, so that the guidance starts.
    Singleton::Of<PlayerService>().Player.Tutorial->softTutComplete.clear();
    Give(EquipmentType::Helmet, RarityType::Legend, 5, 3);
    Open(ModalId::EQUIPMENT_MANAGER);
    EXPECT_TRUE(IsShown("dialog"));
    // The dialog is still there to be tapped through after the back key; two taps then end it.
    Press(Key::Escape);
    Tap(Vec2{960, 540});
    Tap(Vec2{960, 540});
    EXPECT_FALSE(IsShown("dialog"));
    Seconds(0.5f);
    Tap("weapon");
    EXPECT_TRUE(IsShown("spot")) << "only the helmet's slot can be pressed";
    // The light has to be on before each of the three presses and needs a moment to move to the
    // next button. After the last one it goes out and the step is stored as done.
    for (auto* button : {"helmet", "identify_button", "equip_button"})
    {
        EXPECT_TRUE(IsShown("spot")) << "the light is on " << button;
        Tap(button);
        Seconds(0.6f);
    }
    EXPECT_FALSE(IsShown("spot"));
    EXPECT_TRUE(GuidedHint::IsDone(SoftTutorialStep::EquipmentEquip));
}

TEST_F(EquipmentTest, ABadgeTellsOfNewThingsUntilTheirSlotIsOpened)
{
    Give(EquipmentType::Boots, RarityType::Rare, 12, 30);
    // The first pass finds the badge and opens the slot, which uses up the news. The second pass
    // opens the window afresh and finds none.
    for (bool isNew : {true, false})
    {
        Open(ModalId::EQUIPMENT_MANAGER);
        EXPECT_EQ(Find("boots").Find("news")->IsActive(), isNew);
        EXPECT_EQ(HasNews(NotificationType::NewEquipmentSlot5), isNew);
        Tap("boots");
        WindowNavigator::Instance().PopAllModals();
        Seconds(0.5f);
    }
}

TEST_F(EquipmentTest, NobodyIsLedToWhatHeMayNotWearYet)
{
    Singleton::Of<PlayerService>().Player.Tutorial->softTutComplete.clear();
    // Level 15 is out of reach at level 10, so there is nothing to guide to and no dialog comes.
    Give(EquipmentType::Weapon, RarityType::Epic, 15, 30);
    Open(ModalId::EQUIPMENT_MANAGER);
    EXPECT_FALSE(IsShown("dialog"));
    WindowNavigator::Instance().PopAllModals();

    Give(EquipmentType::Helmet, RarityType::Epic, 15, 30);
    // This helmet can be worn at level 10, so the guidance begins. It ranks behind the epic one,
    // which is selected when the slot opens.
    auto modest = Give(EquipmentType::Helmet, RarityType::Rare, 10, 3);
    modest->IsNeedIdentify = false;
    Open(ModalId::EQUIPMENT_MANAGER);
    // Taps until the dialog has ended, however many pages it has.
    while (IsShown("dialog"))
        Tap(Vec2{960, 540});
    Seconds(0.6f);
    Tap("helmet");
    Seconds(0.6f);
    EXPECT_FALSE(IsShown("spot")) << "the best one is not for him yet";
    // Place 1 is the rare helmet; the score below proves that this one was put on.
    Select(1);
    Tap("equip_button");
    EXPECT_EQ(player.GetScoreOfEquipmentEquipped(EquipmentType::Helmet), modest->Score());
}
