#include "tests/game/Traveller.h"

#include "engine/base/Files.h"
#include "engine/base/Random.h"
#include "engine/content/Localization.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/RectTransform.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/CameraManager.h"
#include "game/gameplay/EntitiesManager.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/NavigationManager.h"
#include "game/gameplay/WorldMapManager.h"
#include "game/gameplay/gates/ChestGate.h"
#include "game/gameplay/gates/GateUnlockPanel.h"
#include "game/gameplay/gates/TeleportGate.h"
#include "game/presentation/QuestPointer.h"
#include "game/screens/map/TeleportationPortalModal.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/SpriteRendererButton.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Roads.h"

namespace
{
constexpr Vec2 STICK{300, 300}, MIDDLE{960, 540};
constexpr float PATIENCE = 45;      // minutes for one quest
constexpr int MOST_STEPS = 3000;    // for one way
constexpr float HOLD_UP = 5;        // minutes that he fights on one way
constexpr float DECISION = 0.025f;  // minutes
constexpr float SIGN_DISTANCE = 4;  // a gate's sign hangs above it
constexpr float CHEST_DISTANCE = 40;
constexpr float PORTAL_DETOUR = 30;

// The sign that hangs over the place.
GateUnlockPanel* SignAt(Vec2 place)
{
    GateUnlockPanel* nearest = nullptr;
    for (auto* sign : World::FindAll<GateUnlockPanel>())
        if (float distance = Distance(sign->Object().Position(), place);
            distance < (nearest ? Distance(nearest->Object().Position(), place) : SIGN_DISTANCE))
            nearest = sign;
    return nearest;
}

TeleportGateData PortalNear(Vec2 place)
{
    auto portals = WorldMapManager::Instance().GetTeleportGatesData();
    std::erase_if(portals, [](auto& portal) { return !portal.isUnlocked; });
    return *std::ranges::min_element(portals, {},
                                     [&](auto& portal) { return Roads::Length(place, portal.worldPosition); });
}

// Of the shortest way, with or without the portals built in the valley.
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

// The game

Traveller::Traveller(uint64_t luck)
{
    Random::Seed(luck);
    Enter();
}

// From the title; the first time through the night.
void Traveller::Enter()
{
    LoadScene("Start");
    if (!Until([this] { return IsShown("tap_to_start"); }))
        GetStuck("the title does not let him in");
    Click("tap_to_start");
    if (!_player.HasPassedTutorialMap())
        LiveThroughTheNight();
    Arrive();
}

void Traveller::Arrive()
{
    _visited.clear();
    _isInside = false;
    auto isThere = [this]
    {
        return World::Active().name == "WorldMap" && !EntitiesManager::Instance().Heroes().empty() &&
               !IsShown("loading_cover") && !IsShown("fade");
    };
    if (!WaitFor(isThere))
        GetStuck("the team does not come");
    Wait(1);
}

void Traveller::Restart()
{
    Write("leaves the game and comes back");
    Release();
    Quit();
    Enter();
}

void Traveller::BuyAComputer()
{
    Write("sits down at a new computer");
    Release();
    Quit();
    LoseDataFolder();
    Enter();
}

void Traveller::Wait(float seconds)
{
    int frames = int(seconds * 60);
    _frames += frames;
    Frames(frames);
}

void Traveller::Write(const std::string& line)
{
    auto now = fmt::format("{:5.1f} min, level {}: {}\n", Minutes(), _player.PlayerLevel(), line);
    _diary += now;
    if (getenv("DIARY"))
        fmt::print(stderr, "{}", now);
}

std::string Traveller::Heroes() const
{
    std::string team, others;
    for (auto& hero : _player.HeroFragments())
        (hero->isSelected ? team : others) += fmt::format(" {}", hero->level);
    return fmt::format("(team{}, others{})", team, others);
}

void Traveller::GetStuck(const std::string& why)
{
    Write(why);
    Files::CreateFolder(SOURCE_DIR "/build/failures");
    SavePicture(SOURCE_DIR "/build/failures/Traveller.png");
    Vec2 at = Team();
    throw std::runtime_error(fmt::format("he is stuck at ({:.1f}, {:.1f}):\n{}", at.x, at.y, _diary));
}

// What shows

bool Traveller::IsShown(std::string_view name) const
{
    auto* found = World::FindObject(name);
    return found && found->IsActiveInHierarchy();
}

bool Traveller::HasNews(std::string_view button) const
{
    auto* found = World::FindObject(button);
    return found && found->IsActiveInHierarchy() && found->Find("news")->IsActive();
}

void Traveller::Tap(Vec2 at, float seconds)
{
    Click(at);
    Wait(seconds);
    while (Answer())
        ;
}

void Traveller::Tap(std::string_view name, float seconds)
{
    if (!IsShown(name))
        return;
    Click(name);
    Wait(seconds);
    while (Answer())
        ;
}

bool Traveller::Answer()
{
    bool isAsked = AnswerOnce();
    _answers = isAsked ? _answers + 1 : 0;
    if (_answers > 60)
        GetStuck("the game does not let him go on");
    return isAsked;
}

bool Traveller::AnswerOnce()
{
    auto* teacher = HardTutorialPanel::Existing();
    if (teacher && teacher->IsShowing())
    {
        Release();
        Wait(0.7f);
        if (IsShown("dialog"))
            Click(MIDDLE);
        else if (IsShown("spot"))
            Click("spot");
        Wait(0.5f);
        return true;
    }
    if (TakeDefeat())
        return true;
    bool isWindowOpen = WindowNavigator::Instance().IsOpenAWindowAbove();
    if (isWindowOpen ? _isInside : Time::Scale() > 0 && !CameraManager::Instance().IsCameraViewLocked())
        return false;
    Release();
    if (isWindowOpen)  // an offer, or news
        Press(Key::Escape);
    else if (IsShown("arrow_down"))  // he is shown where his quest leads
        Click(MIDDLE);
    Wait(0.5f);
    return true;
}

void Traveller::CloseWindows()
{
    for (int i = 0; WindowNavigator::Instance().IsOpenAWindowAbove(); i++)
    {
        if (i > 20)
            GetStuck("a window does not close");
        if (Answer())
            continue;
        Press(Key::Escape);
        Wait(0.7f);
    }
    _isInside = false;
}

// Walking

Vec2 Traveller::Team() const
{
    auto& leader = EntitiesManager::Instance().MainHeroModel();
    return leader ? leader->position : Vec2{};
}

// Of the hero whom the others follow.
Vec2 Traveller::Front() const
{
    auto& front = HeroesControlManager::Instance().MovementBiasHeroModel;
    return front && !front->IsDead() ? front->position : Team();
}

// Whoever has decided for one side of a fence stays with it for a moment, though another hero leads the way.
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

// Who gets no farther lifts his thumb and tries again: what came between may have taken the stick from him.
void Traveller::Steer(Vec2 towards)
{
    Vec2 from = Front(), way = towards - from;
    if (_stepsInPlace > 10)
        Release();
    if (!std::exchange(_isSteering, true))
    {
        Input::Push({Input::Event::Type::Down, STICK});
        Frames();
    }
    Input::Push({Input::Event::Type::Move, STICK + way * (100 / std::max(Distance(way, {}), 0.01f))});
    Wait(0.1f);
    _stepsInPlace = Distance(from, Front()) < 0.05f ? _stepsInPlace + 1 : 0;
}

void Traveller::Release()
{
    _stepsInPlace = 0;
    if (!std::exchange(_isSteering, false))
        return;
    Input::Push({Input::Event::Type::Up, STICK});
    Wait(0.1f);
}

void Traveller::WalkTo(Vec2 place, float near)
{
    TakePortals(place);
    int steps = 0, flights = _flights;
    float late = Minutes() + HOLD_UP;  // then he goes on, whoever else comes
    while (Distance(Front(), place) > near)
    {
        if (Minutes() > late ? Answer() : AttendOnTheWay(place))
            continue;
        if (std::exchange(flights, _flights) != _flights)
            steps = 0;
        if (steps++ > MOST_STEPS)
            GetStuck(fmt::format("he can't get to ({:.1f}, {:.1f})", place.x, place.y));
        Steer(NextStep(place));
    }
    Release();
}

// His own two portals, or those built in the valley, when they spare him a long way.
void Traveller::TakePortals(Vec2 goal)
{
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
    for (int tries = 0; tries < 20 && Distance(Team(), exit) > PORTAL_DETOUR; tries++)
    {
        while (Distance(Front(), portal) > 1.5f && tries < 20)
            if (!Attend())
                Steer(NextStep(portal)), tries += _stepsInPlace > 10;
        Release();
        Wait(0.5f);
        if (!Attend() && PressSign(portal, "go"))
            Write("takes a portal");
        for (Wait(1); Answer();)
            ;
    }
}

void Traveller::Teleport(const std::string& from, const std::string& to)
{
    if (!IsLetIn(WorldMapManager::Instance().GetTeleportPortalPosition(from, from), ModalId::TELEPORTATION_PORTAL))
        return;  // somebody fights there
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
    float deadline = Minutes() + PATIENCE;
    for (;;)
    {
        if (Minutes() > deadline)
            GetStuck("the gate does not open");
        if (LossAgainst(FoesAround(gate, COMPANY)) > DARE)
        {
            Practise();
            continue;
        }
        WalkTo(gate - Vec2{0, 1.5f}, 1.5f);
        Wait(1);
        if (Attend())
            continue;
        for (int i = 0; i < 10 && !SignAt(gate); i++)  // the others follow
            Wait(0.5f);
        auto* sign = SignAt(gate);
        if (!sign)
        {
            if (World::FindAll<LevelLockPanel>().empty())  // they ran after somebody
                continue;
            Write("is too young for it");
            Practise();
            continue;
        }
        std::vector<ResourceData> price;
        for (auto* part : sign->Object().GetAllInChildren<RequireResourcePanel>())
            price.push_back(part->Required());
        if (!_player.EnoughResource(price))
        {
            for (auto& part : price)
                Gather(part.resourceType, part.resourceNumber);
            continue;
        }
        auto& part = price.front();
        int64_t before = Has(part.resourceType);
        if (!PressSign(gate, "pay") || Has(part.resourceType) > before - part.resourceNumber)
            continue;  // somebody fights
        Write("opens the gate");
        for (int i = 0; i < 2; i++)
            for (Wait(1.5f); Answer();)
                ;
        return;
    }
}

// They lie there for a minute.
bool Traveller::OpenChest()
{
    auto* chest = World::Find<ChestGate>();
    Vec2 place = chest ? chest->Object().Position() : Vec2{};
    if (!chest || !Roads::IsOpen(place) || Roads::Length(Team(), place) > CHEST_DISTANCE)
        return false;
    WalkTo(place - Vec2{0, 1}, 1.5f);
    Wait(1);
    if (!Attend() && PressSign(place, "go"))
        Write("opens a chest"), Wait(1);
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
    for (int tries = 0; !WindowNavigator::Instance().IsShowingModal(window); tries++)
    {
        if (tries > 20)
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

// The story

void Traveller::TakeReward()
{
    CloseWindows();
    int32_t quest = CurrentQuest();
    for (int tries = 0; CurrentQuest() == quest; tries++)
    {
        if (tries > 20)
            GetStuck("the story does not pay");
        if (Answer())
            continue;
        if (Find("story_quest").Find("hand")->IsActive())
            Click("story_quest");
        Wait(0.5f);
    }
}

// For a new face or two, if he is near; else he waits until he can pay a few.
bool Traveller::IsWorthATripHome() const
{
    return _player.IsBuildingUnlocked(BuildingType::Pub) &&
           Has(ResourceType::Gold) >= (Roads::Length(Team(), Roads::HOME) < 20 ? 100 : 400);
}

void Traveller::FollowStory(int32_t untilQuest, float untilMinute)
{
    float begun = Minutes();
    int32_t last = 0;
    while (CurrentQuest() < untilQuest && Minutes() < untilMinute)
    {
        int32_t id = CurrentQuest();
        auto quest = DataManager::Config().Find<StoryQuestConfig>(id);
        if (std::exchange(last, id) != id)
        {
            begun = Minutes();
            Write(fmt::format("quest {}: {} {} {}", id, ToText(quest->questType), quest->targetId, Heroes()));
        }
        if (Minutes() - begun > PATIENCE)
            GetStuck("the quest does not end");
        auto record = std::ranges::find(_player.StoryQuests(), id, [](auto& one) { return one->id; });
        if (record != _player.StoryQuests().end() && (*record)->hasCompleted)
            TakeReward();
        else if (_defeats > 0 || IsWorthATripHome())
            GrowStronger();
        else
            Do(*quest);
    }
}

void Traveller::Do(const QuestConfigItem& quest)
{
    auto isDone = [&, id = quest.id]
    {
        auto record = std::ranges::find(_player.StoryQuests(), id, [](auto& one) { return one->id; });
        return (*record)->hasCompleted || _defeats > 0;
    };
    switch (quest.questType)
    {
    case GameActionType::KillEnemy:
        return Seek({quest.targetId}, isDone);
    case GameActionType::HuntElite:
        _isAfterElites = true;
        Seek({quest.targetId}, isDone);
        _isAfterElites = false;
        return;
    case GameActionType::GatherResource:
        return Gather(ParseEnum<ResourceType>(quest.targetId).value(), quest.required);
    case GameActionType::Recruit:
        return Recruit();
    case GameActionType::ChallengeDungeon:
        return GoDown();
    case GameActionType::OpenTreasureChest:
        return Practise();  // one shows sooner or later
    case GameActionType::UpgradeHero:
        RaiseHeroes();
        if (!isDone())
            Has(ResourceType::Food) < 20 ? Gather(ResourceType::Food, 20) : Recruit();
        return;
    case GameActionType::LevelUpTrainingGround:
        Train();
        if (!isDone())
            SaveForTraining();
        return;
    default:
        Open(QuestPointer::GetQuestPosition(quest));
        Wait(1);
    }
}
