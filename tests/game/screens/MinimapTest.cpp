/*
 * Opens the minimap over a map with fixed places and checks that its pins stand there, keep their
 * size when zoomed and react to a tap. The map component answers with constant positions, and the
 * fixture turns these into picture coordinates for comparison. Journeys are recorded from two
 * kinds of messages in one string, which is emptied whenever the map is opened. The map stops time
 * while it is open, so closing it has to set time going again.
 */
#include "engine/app/Input.h"
#include "engine/app/Time.h"
#include "engine/objects/Registry.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/MapManager.h"
#include "game/gameplay/PortalMessages.h"
#include "game/gameplay/gates/DungeonGate.h"
#include "game/gameplay/gates/TeleportGate.h"
#include "game/player/QuestsData.h"
#include "game/player/TrackingData.h"
#include "game/screens/map/MinimapPointerElement.h"
#include "game/ui/WindowIds.h"

#include "tests/game/screens/Village.h"

namespace
{
// Replaces the real map's answers with constants, so each expected pin position can be read off
// here.
class GatedMap : public MapManager
{
public:
    std::vector<TeleportGateData> GetTeleportGatesData() const override
    {
        // The flag tells a built portal from a closed one, which gets a pin of another kind.
        return {{"1_2", true, {40, 50}}, {"2_2", true, {126, 54}}, {"7_1", false, {90, 126}}};
    }
    std::vector<DungeonGateData> GetDungeonGatesData() const override
    {
        // One dungeon for each case: plain, gold through the first flag, and one with the second
        // flag set, which gets no pin at all.
        return {{"9101", false, false, {20, 20}}, {"9102", true, false, {20, 60}}, {"9103", false, true, {20, 120}}};
    }
    Vec2 GetPositionForQuestToTarget(const QuestConfigItem&) const override { return {72, 100}; }
    bool HasOutBasePortal() const override { return true; }
    Vec2 OutBasePortalPosition() const override { return {100, 72}; }
};

struct MinimapTest : Village
{
    Subjects<QuestsData, TrackingData> player;
    std::string travels;
    // Portal journeys are written as chunk and portal, such as "2_2/2_2", and other triggers by
    // their name. Tests can thus see from one string which message came, and that no other did.
    MessageRegistry hearing[2] = {Messenger::Subscribe<TeleportationSelectedMessage>(
                                      [this](auto& message) { travels += message.ChunkId + "/" + message.PortalId; }),
                                  Messenger::Subscribe<PortalTriggeredMessage>(
                                      [this](auto& message) { travels += ToText(message.PortalTriggerType); })};

    MinimapTest() : Village({Hero("1001", 1, 0)})
    {
        // The component has to be registered before the scene text that names it is added.
        Components::Register<GatedMap>("GatedMap");
        Add("use play_flow\nobject map\n    GatedMap\n");
        // Team position and current quest are set before the map opens, which places their pins.
        HeroesControlManager::Instance().HeroesGroupCenterHolder().SetPosition({54, 8});
        player.AddStoryQuest(1, 3);
        player.SetCurrentStoryQuestId(1);
        OpenMap();
    }
    void OpenMap()
    {
        travels.clear();
        Await(WindowNavigator::Instance().LoadScreen({ScreenId::MINIMAP}));
        Seconds(0.5f);
    }
    // The picture's land begins at (632, 84); nine to a unit across, 6.25 up.
    static Vec2 OnPicture(Vec2 place) { return {632 + place.x * 9, 84 + place.y * 6.25f}; }
    bool IsOpen() { return WindowNavigator::Instance().IsShowingScreen(ScreenId::MINIMAP); }

    // Compares the whole name, so "pointer_portal" does not pick up the closed portals or the
    // gate.
    std::vector<RectTransform*> Pins(std::string_view kind)
    {
        std::vector<RectTransform*> pins;
        for (auto* pin : World::FindAll<MinimapPointerElement>())
            if (pin->Object().Name() == kind)
                pins.push_back(pin->Object().Get<RectTransform>());
        return pins;
    }
};
}

TEST_F(MinimapTest, PinsStandWhereThingsAre)
{
    for (auto& [kind, places] : std::map<const char*, std::vector<Vec2>>{{"pointer_team", {{54, 8}}},
                                                                         {"pointer_quest", {{72, 100}}},
                                                                         {"pointer_portal", {{40, 50}, {126, 54}}},
                                                                         {"pointer_portal_closed", {{90, 126}}},
                                                                         {"pointer_portal_gate", {{100, 72}}},
                                                                         {"pointer_dungeon", {{20, 20}}},
                                                                         {"pointer_dungeon_gold", {{20, 60}}}})
    {
        auto pins = Pins(kind);
        // The count comes first: it guards the access by index below and shows a pin too many,
        // such as one for the third dungeon. With several pins of a kind, their order must match
        // the order of the gates.
        ASSERT_EQ(pins.size(), places.size()) << kind;
        for (size_t i = 0; i < pins.size(); i++)
            EXPECT_LT(Distance(pins[i]->Place(), OnPicture(places[i])), 0.01f) << kind;
    }

    auto& team = *Pins("pointer_team").front();
    Vec2 size = team.WorldBox().size;
    // Zooms in, then back out. The content's scale must follow, while the team's pin keeps its
    // size on screen.
    for (float notches : {8, -8})
    {
        Input::Push({.type = Input::Event::Type::Wheel, .position = {960, 540}, .wheel = notches});
        Seconds(1);
        EXPECT_EQ(Find("content").LocalScale().x > 1.2f, notches > 0);
        EXPECT_LT(Distance(team.WorldBox().size, size), 0.1f) << "only the land grows";
    }
}

TEST_F(MinimapTest, APortalsPinLeadsThere)
{
    // Takes the last pin of a kind. For open portals that is 2_2.
    auto press = [&](const char* kind) { Tap(Pins(kind).back()->WorldBox().Centre()); };
    press("pointer_portal_closed");
    EXPECT_TRUE(Says(LocalizationUtils::GetToastLocalized("need_build_teleport")));
    // Pins of dungeons and of the team are no destinations: the map stays open and nothing is
    // announced.
    press("pointer_dungeon");
    press("pointer_team");
    EXPECT_EQ(travels, "");
    EXPECT_TRUE(IsOpen());
    EXPECT_EQ(Time::Scale(), 0);

    // Choosing an open portal announces the journey, stores the gate, closes the map and lets time
    // run again.
    press("pointer_portal");
    EXPECT_EQ(travels, "2_2/2_2");
    EXPECT_EQ(DataManager::Transitioned().SelectedTeleportGateId, "2_2");
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(Time::Scale(), 1);

    OpenMap();
    // The gate outside the base sends a trigger message of its own instead of a portal choice.
    press("pointer_portal_gate");
    EXPECT_EQ(travels, "TriggerOutBasePortalGateInMinimap");
    EXPECT_FALSE(IsOpen());
}

TEST_F(MinimapTest, TheWorldIsStillToCome)
{
    // The world view answers with a notice, and the region sheet stays in front until it is
    // closed.
    Tap("world");
    EXPECT_TRUE(Says(LocalizationUtils::GetGeneralLocalized(LocalizeKeys::COMING_SOON)));
    EXPECT_TRUE(IsShown("prefab_sheet_region"));
    Tap("close");
    EXPECT_FALSE(IsOpen());
}
