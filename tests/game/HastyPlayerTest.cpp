/*
 * Plays the game at random to see that hasty actions don't break it. Each round starts from the
 * title with a prepared player and performs up to 400 random acts, each followed by a check that
 * no resource is below zero. At the end the player must reach a calm scene with a team, and no
 * errors may have been collected. Many acts write to a diary that the checks print on failure, and
 * since the seed is the round's number, a round rolls the same numbers again.
 */
#include "engine/drawing/Camera.h"
#include "engine/interface/Button.h"
#include "engine/interface/Interface.h"
#include "game/core/ChallengeType.h"
#include "game/core/SceneManager.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/GameResourceManager.h"
#include "game/gameplay/gates/MapGate.h"
#include "game/player/ChallengesData.h"
#include "game/player/InventoryData.h"
#include "game/player/MapData.h"
#include "game/player/TutorialData.h"
#include "game/player/WalletData.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/SpriteRendererButton.h"
#include "game/ui/WindowNavigator.h"

#include "tests/Play.h"

#include <random>

namespace
{
constexpr int ROUNDS = 2, ACTIONS = 400;

// Presses anything, faster than anybody reads and with both hands, and leaves the game in the middle of it.
struct HastyPlayer : testing::Test, Play
{
    std::mt19937 dice;  // apart from the game's own random numbers
    std::string diary;

    // Gives 0 to sides - 1, so sides must be above zero; Any leaves before rolling when it finds
    // nothing.
    int Roll(int sides) { return int(dice() % uint32_t(sides)); }
    template<class T> T* Any()
    {
        auto all = World::FindAll<T>();
        return all.empty() ? nullptr : all[size_t(Roll(int(all.size())))];
    }
    void Write(const std::string& what)
    {
        diary += fmt::format("{} {}: {}\n", Time::Frame(), World::Active().name, what);
    }

    // The player is at home, has unlocked everything and owns resources.
    void Enter()
    {
        LoadScene("Start");
        ASSERT_TRUE(Until([] { return World::FindObject("tap_to_start")->IsActiveInHierarchy(); }));
        auto& player = DataManager::Local<ChallengesData, InventoryData, MapData, TutorialData, WalletData>();
        player.UpdatePassTutorialMap();
        player.SetPlayerLevel(25);
        for (auto type : {ResourceType::Gold, ResourceType::Gem, ResourceType::Wood, ResourceType::Food,
                          ResourceType::GreenCrystal, ResourceType::LostCityScrollRare})
            player.SetResource(type, 0, 400);
        for (auto building : AllOf<BuildingType>())
            player.UnlockBuilding(building);
        auto& next = DataManager::Transitioned();
        next = {};
        next.GoneToDungeonId = "5.1";
        next.IsOnDungeonScrollMode = true;
        next.GoneToGoldenChallengeStageIndex = next.GoneToTowerTrialChallengeFloorIndex = 0;
        player.SetHeroesIdOnChallenge({"1001"}, ChallengeType::TowerTrial, 0);
        player.SetHeroesIdOnChallenge({"1001"}, ChallengeType::Golden, 0);
        // The progress above is written while the title still shows, so the map is entered with it
        // in place; the equipment follows once the map is open.
        Click("tap_to_start");
        ASSERT_TRUE(Until([] { return World::Active().name == "WorldMap" && !SceneManager::IsSceneCovered(); }));
        for (int i = 0; i < 5; i++)
            player.AddEquipmentData(*GameResourceManager::CreateNewEquipmentData(10));
    }

    // Both ways aim at the centre of the button's box. The quick one pushes down and up and runs
    // no frame itself, so several presses can fall into the same frame, as two do in Act.
    void PressAny(bool isQuick = false)
    {
        auto* button = Any<Button>();
        if (!button)
            return;
        Write("press " + button->Object().Name());
        Vec2 at = button->Rect().WorldBox().Centre();
        if (!isQuick)
            return Click(at);
        Input::Push({Input::Event::Type::Down, at});
        Input::Push({Input::Event::Type::Up, at});
    }
    // Puts all heroes next to one random gate, if there is one, and lets 20 frames pass before it
    // picks a sign, so that signs which appear on the team's arrival can be picked too. A sign
    // lies in the world, so its position must be converted to the canvas for Click.
    void PressAnySign()
    {
        if (auto* gate = Any<MapGate>())
            for (auto* hero : World::FindAll<HeroEntity>())
                hero->Model().position = gate->Object().Position() + Vec2{0, -1.5f};
        Frames(20);
        auto* sign = Any<SpriteRendererButton>();
        if (!sign || !Camera::Main())
            return;
        Write("press the sign " + sign->Object().Name());
        Click(Camera::Main()->WorldToCanvas(sign->Object().Position()));
    }
    void TouchAnywhere()
    {
        auto any = [this]
        { return Vec2{float(Roll(int(Interface::Size().x))), float(Roll(int(Interface::Size().y)))}; };
        Vec2 at = any();
        Write(fmt::format("touch ({}, {})", at.x, at.y));
        // The wheel turns by -2 to 2, and by 0 in one of five rolls, before the click or drag at
        // the same place.
        Input::Push({.type = Input::Event::Type::Wheel, .position = at, .wheel = float(Roll(5) - 2)});
        Roll(2) ? Click(at) : Drag(at, any());
    }
    void GoElsewhere()
    {
        constexpr const char* SCENES[] = {"WorldMap", "DungeonMap", "TowerTrialChallengeMap", "GoldenChallengeMap"};
        const char* scene = SCENES[Roll(4)];
        Write(std::string("go to ") + scene);
        SceneManager::LoadSceneAsync(scene).Forget();
    }
    void LetFall(bool isTeam)
    {
        Write(isTeam ? "the team falls" : "the foes fall");
        for (auto* one : World::FindAll<CharacterEntity>())
            if (one->Model().IsHero() == isTeam)
                one->Model().DeductHp(1);
    }

    void Act()
    {
        // Cases that share a branch set its weight: TouchAnywhere has 3 of 28 faces, GoElsewhere
        // has 1. The faces 16 to 23 have no case and fall to the default, which gives a single
        // PressAny 8 of 28.
        switch (Roll(28))
        {
        case 0:
            return GoElsewhere();
        case 1:
            return LetFall(Roll(2));
        case 2:
            for (bool isPaused : {true, false})
                Application::Paused().Raise(isPaused);
            return;
        case 3:
            return Application::RunFrame(2);
        case 24:  // the machine is busy, so that frames take longer
            for (int i = 0; i < 8; i++)
            {
                PressAny(true);
                Application::RunFrame(0.05 * Roll(5));
            }
            return;
        case 25:
        case 26:
        case 27:
            return TouchAnywhere();
        case 4:
        case 5:
            return Drag({300, 300}, {float(Roll(600)), float(Roll(600))}, 0.5f);
        case 6:
        case 7:
        case 8:
            return PressAnySign();
        case 9:
        case 10:
            PressAny(true);
            PressAny(true);
            return;
        case 11:
        case 12:
        case 13:
            Write("back");
            return Press(Key::Escape);
        case 14:
        case 15:
            return Frames(Roll(60));
        default:
            return PressAny();
        }
    }

    // Follows the lessons and closes the windows. Returns whether the game then goes on.
    bool CalmsDown()
    {
        Write("calms down");
        // Calm means an uncovered scene, no window above, time at normal speed and a team with
        // heroes, all at once. A game that is quitting ends the wait as well and counts as
        // success.
        return Until(
            [&]
            {
                auto* windows = WindowNavigator::Existing();
                auto* team = EntitiesManager::Existing();
                bool isOpen = windows && windows->IsOpenAWindowAbove();
                if (!SceneManager::IsSceneCovered() && !isOpen && Time::Scale() == 1 && team && !team->Heroes().empty())
                    return true;
                auto* light = World::FindObject("spot");
                // The lit spot of a lesson goes first. Otherwise an open window gets Escape or a
                // random button with equal chance, so a window that ignores one can still be
                // closed by the other.
                if (HardTutorialPanel::Existing() && light && light->IsActiveInHierarchy())
                    Click(light->Position());
                else if (isOpen && Roll(2))
                    Press(Key::Escape);
                else
                    PressAny();
                Seconds(0.5f);
                return Application::IsQuitting();
            },
            3);
    }
};
}

TEST_F(HastyPlayer, FindsAGameThatGoesOn)
{
    for (int round = 1; round <= ROUNDS && !HasFailure(); round++)
    {
        dice.seed(uint32_t(round));
        diary = fmt::format("round {}\n", round);
        Enter();
        for (int i = 0; i < ACTIONS && !Application::IsQuitting(); i++)
        {
            Act();
            Frames();
            // Checked after each act rather than at the end, so that the printed diary stops at
            // the act that took too much.
            for (auto type : AllOf<ResourceType>())
                EXPECT_GE(DataManager::Local<WalletData>().GetResource(type), 0) << ToText(type) << "\n" << diary;
        }
        EXPECT_TRUE(CalmsDown()) << diary;
        EXPECT_THAT(TakeErrors(), testing::IsEmpty()) << diary;
        Quit();
    }
}
