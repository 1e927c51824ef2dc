#include "engine/base/AtEnd.h"
#include "engine/content/Localization.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/RectTransform.h"
#include "game/core/InputUtility.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/NavigationManager.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/WorldMapManager.h"
#include "game/gameplay/gates/ChestGate.h"
#include "game/gameplay/gates/GateUnlockPanel.h"
#include "game/gameplay/gates/TeleportGate.h"
#include "game/player/LocalDataManager.h"
#include "game/screens/map/TeleportationPortalModal.h"
#include "game/ui/SpriteRendererButton.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Roads.h"
#include "tests/game/Traveller.h"

namespace
{
constexpr Vec2 STICKS[]{{300, 300}, {300, 520}, {520, 300}, {520, 520}}, MIDDLE{960, 540};
constexpr int MOST_STEPS = 3000;    // for one way
constexpr float HOLD_UP = 5;        // minutes that he fights on one way
constexpr float DECISION = 0.025f;  // minutes
constexpr float SIGN_DISTANCE = 4;  // a gate's sign hangs above it
constexpr float CHEST_DISTANCE = 40;
constexpr float CHEST_PATIENCE = 1;  // minutes that he fights for one
constexpr float LOOK = 0.05f;        // minutes between two looks for a chest
constexpr float PORTAL_DETOUR = 30;

// The sign that belongs to the place. A sign may have moved aside, its parent has not.
GateUnlockPanel* SignAt(Vec2 place)
{
    GateUnlockPanel* nearest = nullptr;
    float least = SIGN_DISTANCE;
    for (auto* sign : World::FindAll<GateUnlockPanel>())
        if (float distance = Distance(sign->Object().Parent()->Position(), place); distance < least)
            least = distance, nearest = sign;
    return nearest;
}

TeleportGateData PortalNear(Vec2 place)
{
    auto portals = WorldMapManager::Instance().GetTeleportGatesData();
    std::erase_if(portals, [](auto& portal) { return !portal.isUnlocked; });
    return *std::ranges::min_element(portals, {},
                                     [&](auto& portal) { return Roads::Length(place, portal.worldPosition); });
}

// The length of the shortest way, with or without the portals built in the valley.
float LengthByPortals(Vec2 from, Vec2 to)
{
    Vec2 entrance = PortalNear(from).worldPosition, exit = PortalNear(to).worldPosition;
    return std::min(Roads::Length(from, to), Roads::Length(from, entrance) + Roads::Length(exit, to) + PORTAL_DETOUR);
}

SpriteRendererButton* ButtonOf(GateUnlockPanel* sign, std::string_view name)
{
    for (auto* button : sign ? sign->Object().GetAllInChildren<SpriteRendererButton>()
                             : decltype(World::FindAll<SpriteRendererButton>())())
        if (button->Object().Name() == name)
            return button;
    return nullptr;
}
}

// Walking

Vec2 Traveller::Team() const
{
    auto& leader = EntitiesManager::Instance().MainHeroModel();
    return leader ? leader->position : Vec2{};
}

// The place of the hero whom the others follow.
Vec2 Traveller::Front() const
{
    auto& front = HeroesControlManager::Instance().MovementBiasHeroModel;
    return front && !front->IsDead() ? front->position : Team();
}

// The traveller keeps his way round an obstacle for a moment, even if another hero comes to the front.
Vec2 Traveller::NextStep(Vec2 place)
{
    Vec2 front = Front();
    if (place != _goal || Minutes() > _decided + DECISION || Distance(front, _corner) < 1)
    {
        _goal = place;
        _decided = Minutes();
        _corner = FindCorner(front, place);
    }
    return _corner;
}

Vec2 Traveller::FindCorner(Vec2 front, Vec2 place)
{
    Vec2 way = Roads::Next(front, place) - front;
    for (float reach : {22, 17, 12, 7})
    {
        Vec2 goal = front + way * std::min(1.0f, reach / std::max(std::abs(way.x), std::abs(way.y)));
        for (Vec2 corner : NavigationManager::FindPath(front, goal))
            if (Distance(corner, front) > 0.4f)
                return corner;
    }
    return front + way;
}

// If the team gets no farther, the traveller lifts his thumb, goes back a little and tries again. A window may have
// taken the stick from him, his heroes fell trees that have grown around them, and a blow may have thrown them into a
// corner.
void Traveller::Steer(Vec2 towards)
{
    Vec2 from = Front(), way = towards - from;
    if (_stepsInPlace > 10)
    {
        Release(), Wait(1);
        _corner = from - way;
        _decided = Minutes();
    }
    if (!std::exchange(_isSteering, true))
    {
        for (Vec2 place : STICKS)
            if (_thumb = place; !InputUtility::IsSignAt(place))
                break;
        Input::Push({Input::Event::Type::Down, _thumb});
        Frames();
    }
    Input::Push({Input::Event::Type::Move, _thumb + way * (100 / std::max(Distance(way, {}), 0.01f))});
    Wait(0.1f);
    _stepsInPlace = Distance(from, Front()) < 0.05f ? _stepsInPlace + 1 : 0;
}

void Traveller::Release()
{
    _stepsInPlace = 0;
    if (!std::exchange(_isSteering, false))
        return;
    Input::Push({Input::Event::Type::Up, _thumb});
    Wait(0.1f);
}

void Traveller::WalkTo(Vec2 place, float near)
{
    TakePortals(place);
    int steps = 0, setbacks = _flights + _defeats;
    float late = Minutes() + HOLD_UP;  // from then on he doesn't stop for enemies
    while (Distance(Front(), place) > near)
    {
        if (Minutes() > late ? Answer() : AttendOnTheWay(place))
            continue;
        if (IsHurt() && !IsNearlyAt(place) && Minutes() < late && FoesAround(Team(), NEAR).empty())
        {
            Rest();
            continue;
        }
        if (int now = _flights + _defeats; std::exchange(setbacks, now) != now)
            steps = 0;
        if (steps++ > MOST_STEPS)
            GetStuck(fmt::format("he can't get to ({:.1f}, {:.1f})", place.x, place.y));
        Steer(NextStep(place));
    }
    Release();
}

// Uses his own two portals, or those built in the valley, if they spare him a long way.
void Traveller::TakePortals(Vec2 goal)
{
    if (std::exchange(_isTakingPortals, true))
        return;
    AtEnd there{[this] { _isTakingPortals = false; }};
    auto& map = WorldMapManager::Instance();
    bool isAtHome = Roads::Length(Team(), Roads::HOME) < PORTAL_DETOUR;
    if (isAtHome ? map.HasOutBasePortal() : _player.HasUnlockedPortal())
        if (Vec2 exit = isAtHome ? map.OutBasePortalPosition() : Roads::HOME;
            LengthByPortals(exit, goal) + PORTAL_DETOUR < LengthByPortals(Team(), goal))
            TakeOwnPortal(isAtHome, exit);
    if (LengthByPortals(Team(), goal) < Roads::Length(Team(), goal))
        Teleport(PortalNear(Team()).gateId, PortalNear(goal).gateId);
}

void Traveller::TakeOwnPortal(bool isAtHome, Vec2 exit)
{
    auto& map = WorldMapManager::Instance();
    if (!isAtHome)
        Tap("portal", 1);
    if (!(isAtHome ? map.HasInBasePortal() : map.HasOutBasePortal()))
        return;
    Vec2 portal = isAtHome ? map.InBasePortalPosition() : map.OutBasePortalPosition();
    float late = Minutes() + HOLD_UP;  // if enemies come back for ever, he walks
    int presses = 0;                   // he might press the wrong sign, if another portal is near
    while (Distance(Team(), exit) > PORTAL_DETOUR && Minutes() < late && presses < 3)
    {
        if (Attend())
            continue;
        if (Distance(Front(), portal) > 1.5f)
        {
            Steer(NextStep(portal));
            continue;
        }
        Release();
        Wait(0.5f);
        if (!Attend() && PressSign(portal, "go"))
            Write("takes a portal"), presses++;
        for (Wait(1); Answer();)
            ;
        if (World::Active().name != "WorldMap")
            SeeItThrough();  // the sign belonged to a dungeon beside the portal
    }
    Release();
}

void Traveller::Teleport(const std::string& from, const std::string& to)
{
    if (!IsLetIn(WorldMapManager::Instance().GetTeleportPortalPosition(from, from), ModalId::TELEPORTATION_PORTAL))
        return;  // a fight prevents it
    Wait(1);
    Box view = Get<TeleportationPortalModal>().Object().Find("list")->Get<RectTransform>()->WorldBox();
    for (float up : {0, 300, -600})
    {
        if (up != 0)
            Drag(MIDDLE, MIDDLE + Vec2{0, up}, 0.5f), Wait(1);
        for (auto* portal : World::FindAll<TeleportationItemElement>())
            if (Vec2 middle = portal->Object().Get<RectTransform>()->WorldBox().Centre();
                view.Contains(middle) &&
                portal->Object().Find("name")->Get<Label>()->Text() == Localization::Text("Teleportation", to))
            {
                Click(middle);
                _isInside = false;
                for (Wait(1); Answer();)
                    ;
                return Write("teleports to " + to);
            }
    }
    CloseWindows();
}

// Gates

bool Traveller::PressSign(Vec2 place, std::string_view name)
{
    auto* button = ButtonOf(SignAt(place), name);
    if (button)
        Click(Camera::Main()->WorldToCanvas(button->Object().Position()));
    return button;
}

void Traveller::Open(Vec2 gate)
{
    for (;;)
    {
        if (LossAgainst(FoesAround(gate, COMPANY)) > DARE)
        {
            Practise();
            continue;
        }
        WalkTo(gate - Vec2{0, 1.5f}, 1.5f);
        Wait(1);
        if (Attend())
            continue;
        for (int i = 0; i < 10 && !SignAt(gate); i++)  // the other heroes need time to follow
            Wait(0.5f);
        auto* sign = SignAt(gate);
        if (!sign)
        {
            if (World::FindAll<LevelLockPanel>().empty())
                return;  // the gate is open, or the heroes ran after an enemy
            Write("is too young for it");
            Practise();
            continue;
        }
        std::vector<ResourceData> price;
        for (auto* part : sign->Object().GetAllInChildren<RequireResourcePanel>())
            price.push_back(part->Required());
        if (price.empty())
            return Write("finds nothing to pay there");
        if (!_player.EnoughResource(price))
        {
            for (auto& part : price)
                Gather(part.resourceType, part.resourceNumber);
            continue;
        }
        auto& part = price.front();
        int64_t before = Has(part.resourceType);
        if (!PressSign(gate, "pay") || Has(part.resourceType) > before - part.resourceNumber)
            continue;  // a fight prevents it
        Write("opens the gate");
        for (int i = 0; i < 2; i++)
            for (Wait(1.5f); Answer();)
                ;
        return;
    }
}

// A chest stays for about a minute.
bool Traveller::OpenChest()
{
    if (Minutes() < _nextLook)
        return false;
    _nextLook = Minutes() + LOOK;
    auto* chest = World::Find<ChestGate>();
    Vec2 place = chest ? chest->Object().Position() : Vec2{};
    auto quest = DataManager::Config().Find<StoryQuestConfig>(CurrentQuest());
    bool isAsked = quest && quest->questType == GameActionType::OpenTreasureChest;
    if (!chest || !Roads::IsOpen(place) || (!isAsked && Roads::Length(Team(), place) > CHEST_DISTANCE))
        return false;
    for (float late = Minutes() + CHEST_PATIENCE; World::Find<ChestGate>() == chest && Minutes() < late;)
    {
        WalkTo(place - Vec2{0, 1}, 1.5f);
        Wait(1);
        if (!Attend() && PressSign(place, "go"))  // a fight prevents it
        {
            Write("opens a chest");
            Wait(1);
            break;
        }
    }
    return true;
}

void Traveller::Visit(const char* house, const char* window)
{
    Visit(Find(house).Position(), window);
}

void Traveller::Visit(Vec2 place, const char* window)
{
    if (!IsLetIn(place, window))
        GetStuck(std::string(window) + " does not open");
}

bool Traveller::IsLetIn(Vec2 place, const char* window)
{
    float late = Minutes() + 2 * HOLD_UP;
    for (int tries = 0; !WindowNavigator::Instance().IsShowingModal(window); tries++)
    {
        if (tries > 20 || Minutes() > late)
            return false;
        WalkTo(place - Vec2{0, 1.5f}, 1.5f);
        Wait(0.5f);
        if (Attend())
            continue;
        PressSign(place, "go");
        Wait(1);
    }
    return _isInside = true;
}
