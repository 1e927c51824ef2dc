#include "engine/drawing/Camera.h"
#include "engine/interface/RectTransform.h"
#include "game/core/SceneManager.h"
#include "game/entities/EntitiesManager.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/gameplay/gates/GateUnlockPanel.h"
#include "game/gameplay/gates/MapFog.h"
#include "game/screens/trials/DungeonPortalSelectModal.h"
#include "game/screens/trials/HeroSelectionChallengeModal.h"
#include "game/screens/trials/TowerTrialChallengeSelectFloorModal.h"
#include "game/ui/SpriteRendererButton.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Traveller.h"

namespace
{
constexpr float REACH = 4;  // units; heroes fight enemies this near by themselves

// Archers fight from farther away. During a fight no gate takes payment.
bool IsFaced()
{
    if (WorldMapTeam::IsFighting())
        return true;
    Vec2 team = EntitiesManager::Instance().MainHeroModel()->position;
    return std::ranges::any_of(EntitiesManager::Instance().EnemyModels(), [&](auto& foe)
                               { return Distance(foe->position, team) < REACH && !MapFog::IsHidden(foe->position); });
}

bool IsInTheValley()
{
    return World::Active().name == "WorldMap" && !SceneManager::IsLoadingScene();
}
}

// Walks up the street to the enemies, and pays at the gates. Nobody can win that night.
void Traveller::LiveThroughTheNight()
{
    Write("walks up the street");
    Vec2 last;
    for (int steps = 0; !IsInTheValley(); steps++)
    {
        if (steps > 3000)
            GetStuck("the night does not end");
        auto* roster = EntitiesManager::Existing();
        auto signs = World::FindAll<SpriteRendererButton>();
        auto pays = std::ranges::find(signs, "pay", [](auto* button) { return button->Object().Name(); });
        if (IsShown("go_on"))
            Click("go_on"), Wait(1);
        else if (!roster || roster->Heroes().empty())
            Release(), Wait(0.5f);
        else if (pays != signs.end())
        {
            Release();
            Click(Camera::Main()->WorldToCanvas((*pays)->Object().ToWorld({0, 0.6f})));
            Wait(2);
        }
        else if (IsFaced())
            Release(), Wait(0.5f);
        else
        {
            if (Distance(std::exchange(last, Front()), Front()) < 0.1f)
                Release();  // a lesson has taken the stick from him
            Steer(Front() + Vec2{std::clamp(18 - Front().x, -1.0f, 1.0f), 3});
        }
    }
}

// Fights until the team is back in the valley, won or lost.
void Traveller::SeeItThrough()
{
    _isInside = false;
    if (!Until([] { return !IsInTheValley(); }, 5))
        return Write("is not let in");
    for (int steps = 0; !IsInTheValley(); steps++)
    {
        if (steps > 6000)
            GetStuck("the trial does not end");
        auto foes = EntitiesManager::Existing() ? EntitiesManager::Instance().EnemyModels() : Foes();
        auto distance = [this](auto& foe) { return Distance(foe->position, Team()); };
        if (IsShown("give_up"))
            Write("is beaten"), Click("give_up"), Wait(1);
        else if (IsShown("home"))
            Click("home"), Wait(1);
        else if (Dodge(foes))
            continue;
        else if (foes.empty() || Team() == Vec2{} || std::ranges::min(foes, {}, distance)->IsDead())
            Release(), Wait(0.25f);
        else if (auto nearest = std::ranges::min(foes, {}, distance); distance(nearest) > REACH)
            Steer(nearest->position);
        else
            Release(), Wait(0.25f);
    }
    Arrive();  // the valley is built anew, so what he knew of its zones is out of date
}

void Traveller::GoDown()
{
    Visit("DungeonPortal", ModalId::DUNGEON_PORTAL);
    Write("goes down");
    while (Answer())
        ;
    Tap("select", 1);
    if (auto* scroll = World::Find<DungeonScrollElementItem>())
        Tap(scroll->Object().Get<RectTransform>()->WorldBox().Centre(), 1);
    Tap("enter");
    SeeItThrough();
}

void Traveller::Climb()
{
    Write("climbs a tower");
    TakeOn({"challenges", "first", "trials"});
}

void Traveller::BeatTheMimic()
{
    Write("beats the mimic");
    TakeOn({"challenges", "second", "enter"});
}

// The first time, lessons lead him all the way.
void Traveller::TakeOn(std::initializer_list<const char*> way)
{
    CloseWindows();
    _isInside = true;
    for (auto* step : way)
    {
        SceneObject* button = nullptr;
        auto isThere = [&]
        {
            auto* windows = WindowNavigator::Existing();  // a lesson may have led him into the trial already
            bool isInWindow = windows && windows->IsOpenAWindowAbove();
            button = isInWindow ? windows->Top()->Object().Find(step) : World::FindObject(step);
            return button && button->IsActiveInHierarchy();
        };
        if (Until(isThere, 1))  // the window may still be loading
            Tap(button->Get<RectTransform>()->WorldBox().Centre(), 1);
    }
    for (auto* floor : World::FindAll<TowerTrialChallengeFloorElementItem>())
        if (auto& fight = floor->PlayButton(); fight.Object().IsActiveInHierarchy())  // only on the next floor
        {
            Tap(fight.Rect().WorldBox().Centre(), 1);
            break;
        }
    if (World::Find<HeroSelectionChallengeModal>())
        Tap("auto_assign", 1);
    if (auto* choice = World::Find<HeroSelectionChallengeModal>())
        if (auto* enter = choice->Object().Find("enter"))
            Tap(enter->Get<RectTransform>()->WorldBox().Centre());
    SeeItThrough();
}
