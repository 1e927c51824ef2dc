#include "tests/game/Traveller.h"

#include "engine/base/Files.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/RectTransform.h"
#include "game/core/Keys.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/ObjectEntity.h"
#include "game/gameplay/CameraManager.h"
#include "game/gameplay/EntitiesManager.h"
#include "game/gameplay/MapZone.h"
#include "game/gameplay/NavigationManager.h"
#include "game/gameplay/gates/GateUnlockPanel.h"
#include "game/gameplay/gates/MapFog.h"
#include "game/player/PlayerService.h"
#include "game/presentation/QuestPointer.h"
#include "game/screens/heroes/ManageHeroesModal.h"
#include "game/screens/heroes/SkillTreeItemElement.h"
#include "game/screens/heroes/SkillTreeModal.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/SpriteRendererButton.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr Vec2 STICK{300, 300}, MIDDLE{960, 540};
constexpr Vec2 HOME{54, 55}, BEFORE_HOME{54, 46};
constexpr float PATIENCE = 12;      // minutes for one quest
constexpr float SIGN_DISTANCE = 4;  // a gate's sign hangs above it
constexpr float DETOUR = 40;        // rather so much farther than into a fight
constexpr float COMES_BACK = 1;     // minutes until it is worth to look again where something lived

// The way through the valley: from each chunk the pass to the next.
constexpr Box VALLEY{{36, 0}, {108, 72}};
const std::string CHUNKS[] = {"1_1", "1_2", "2_1", "2_2"};
constexpr Vec2 PASSES[] = {{54, 36}, {72, 54}, {108, 54}};

size_t StageOf(Vec2 place)
{
    return place.x >= 108 ? 3 : place.x >= 72 ? 2 : place.y >= 36 ? 1 : 0;
}

// Who leaves it behind.
std::vector<std::string> SourcesOf(ResourceType type)
{
    switch (type)
    {
    case ResourceType::Wood:
        return {"4001", "4002", "4003"};
    case ResourceType::GreenCrystal:
        return {"5001", "5002", "5003"};
    case ResourceType::PieceOfLight:
        return {"2012"};
    case ResourceType::Food:
        return {"2001", "2002", "2005"};
    case ResourceType::Gold:
        return {"2003", "2006"};
    default:
        return {"2001", "2002", "2003", "2005"};
    }
}

bool IsOneOf(const std::vector<std::string>& ids, const std::string& id)
{
    return std::ranges::find(ids, id) != ids.end();
}

// No gate on the way there is still closed. In the village the fog covers all but the south, elsewhere each half has
// its own.
bool IsOpen(Vec2 place)
{
    if (!VALLEY.Contains(place))
        return false;
    size_t stage = StageOf(place);
    if (stage == 0 || (stage == 1 && place.y < 44))
        return true;
    bool isSecondHalf = stage > 1 && std::fmod(place.x, 36.0f) > 16;
    return DataManager::Local().IsFogUnlocked(CHUNKS[stage] + (isSecondHalf ? "_2" : "_1"));
}

// Nobody chops beside those who would mind.
bool IsWatched(Vec2 place)
{
    return std::ranges::any_of(EntitiesManager::Instance().EnemyModels(),
                               [&](auto& enemy) { return !enemy->IsDead() && Distance(enemy->position, place) < 9; });
}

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

void Traveller::Enter()
{
    auto& service = Singleton::Of<PlayerService>();
    service.Init();
    service.LoadPlayerFromLocal();
    LoadScene("WorldMap");
    if (!Until([] { return !EntitiesManager::Instance().Heroes().empty(); }))
        GetStuck("the team does not come");
    Wait(1);
}

void Traveller::Restart()
{
    Write("leaves the game and comes back");
    Release();
    Quit();
    _visited.clear();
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
        fmt::print(stderr, "{:.0f}s {}", double(clock()) / CLOCKS_PER_SEC, now);
}

void Traveller::GetStuck(const std::string& why)
{
    Write(why);
    Files::CreateFolder(SOURCE_DIR "/build/failures");
    SavePicture(SOURCE_DIR "/build/failures/Traveller.png");
    Vec2 at = Team();
    throw std::runtime_error(fmt::format("he is stuck at ({:.1f}, {:.1f}):\n{}", at.x, at.y, _diary));
}

bool Traveller::IsShown(std::string_view name)
{
    auto* found = World::FindObject(name);
    return found && found->IsActiveInHierarchy();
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
    auto& windows = WindowNavigator::Instance();
    if (EntitiesManager::Instance().Heroes().empty())
    {
        std::string team;
        for (auto& hero : _player.HeroFragments())
            team += fmt::format(" {}{} of level {}", hero->id, hero->isSelected ? "" : " (at home)", hero->level);
        Vec2 at = Camera::Main()->Object().Position();
        for (auto& enemy : EntitiesManager::Instance().EnemyModels())
            if (!enemy->IsDead() && Distance(enemy->position, at) < 8)
                team += " <" + enemy->entityId;
        Write(fmt::format("the team has fallen at ({:.0f}, {:.0f}):{}; {} Food, {} Gold, {} Green", at.x, at.y, team,
                          Has(ResourceType::Food), Has(ResourceType::Gold), Has(ResourceType::GreenCrystal)));
        Release();
        _defeats++;
        if (!Until([&] { return windows.IsShowingModal("prefab_modal_world_result"); }, 15))
            GetStuck("nobody tells what comes now");
        Wait(1);
        Click("home");
        if (!Until([] { return !EntitiesManager::Instance().Heroes().empty(); }))
            GetStuck("the team does not come back");
        Wait(2);
        return true;
    }
    bool isWindowOpen = windows.IsOpenAWindowAbove();
    if (isWindowOpen ? _isInside : Time::Scale() > 0 && !CameraManager::Instance().IsCameraViewLocked())
        return false;
    Release();
    if (isWindowOpen)  // an offer, or news
        Press(Key::Escape);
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

Vec2 Traveller::NextStep(Vec2 place) const
{
    Vec2 team = Team();
    size_t from = StageOf(team), to = StageOf(place);
    if (from != to)
    {
        Vec2 pass = PASSES[std::min(from, to)],
             ahead = (from < 1 || to < 1) && std::min(from, to) == 0 ? Vec2{0, 1.5f} : Vec2{1.5f, 0};
        place = from < to ? pass + ahead : pass - ahead;
    }
    Vec2 way = place - team;
    for (float reach : {22, 17, 12, 7})
    {
        Vec2 goal = team + way * std::min(1.0f, reach / std::max(std::abs(way.x), std::abs(way.y)));
        for (Vec2 corner : NavigationManager::FindPath(team, goal))
            if (Distance(corner, team) > 0.4f)
                return corner;
    }
    return place;
}

void Traveller::Steer(Vec2 towards)
{
    if (!std::exchange(_isSteering, true))
    {
        Input::Push({Input::Event::Type::Down, STICK});
        Frames();
    }
    Vec2 way = towards - Team();
    Input::Push({Input::Event::Type::Move, STICK + way * (100 / std::max(Distance(way, {}), 0.01f))});
    Wait(0.1f);
}

void Traveller::Release()
{
    if (!std::exchange(_isSteering, false))
        return;
    Input::Push({Input::Event::Type::Up, STICK});
    Wait(0.1f);
}

void Traveller::WalkTo(Vec2 place, float near)
{
    float deadline = Minutes() + 2;
    while (Distance(Team(), place) > near)
    {
        if (Minutes() > deadline)
            GetStuck(fmt::format("he can't get to ({:.1f}, {:.1f})", place.x, place.y));
        if (!Answer())
            Steer(NextStep(place));
    }
    Release();
}

// Fighting and gathering

// Whoever comes home is healed.
void Traveller::RestWhenHurt()
{
    float health = 0;
    auto& heroes = EntitiesManager::Instance().Heroes();
    for (auto* hero : heroes)
        health += hero->Hero().CurrentHp() / hero->Hero().MaxHp() / float(heroes.size());
    bool isWhole = int64_t(heroes.size()) >= _player.NumberHeroSelected();
    if (heroes.empty() || (health > 0.6f && isWhole) || !_player.HasUnlockedBaseMainBuilding())
        return;
    WalkTo(BEFORE_HOME, 2);
    WalkTo(HOME, 2);
    Wait(1);
}

std::shared_ptr<EntityModel> Traveller::Nearest(const std::vector<std::string>& ids) const
{
    std::shared_ptr<EntityModel> nearest;
    float least = INFINITY;
    auto consider = [&](std::shared_ptr<EntityModel> one)
    {
        if (!IsOneOf(ids, one->entityId) || one->IsDead() || !IsOpen(one->position))
            return;
        float worth = Distance(one->position, Team()) + (one->IsObject() && IsWatched(one->position) ? DETOUR : 0);
        if (worth < least)
            nearest = std::move(one), least = worth;
    };
    for (auto& enemy : EntitiesManager::Instance().EnemyModels())
        if (!_isAfterElites || enemy->IsElite())
            consider(enemy);
    for (auto* object : World::FindAll<ObjectEntity>())
        if (object->EntityUId())
            consider(object->Model().shared_from_this());
    return nearest;
}

Vec2 Traveller::Haunt(const std::vector<std::string>& ids)
{
    const MapZone* best = nullptr;
    float least = INFINITY;
    for (auto* zone : World::FindAll<MapZone>(true))
    {
        auto visit = _visited.find(zone);
        float worth = Distance(zone->Object().Position(), Team()) +
                      (visit != _visited.end() && Minutes() - visit->second < COMES_BACK
                           ? 1000 - 100 * (Minutes() - visit->second)
                           : 0);
        if (worth < least && IsOpen(zone->Object().Position()) &&
            std::ranges::any_of(
                zone->GetWorldSpawnedZonesInfo(),
                [&](auto& info) { return IsOneOf(ids, info.spawnedEntityId) && (!_isAfterElites || info.isElite); }))
            best = zone, least = worth;
    }
    if (!best)
        GetStuck("nowhere is any " + ids.front());
    _visited[best] = Minutes();
    return best->Object().Position();
}

void Traveller::Seek(const std::vector<std::string>& ids, std::function<bool()> isEnough)
{
    float deadline = Minutes() + PATIENCE;
    while (!isEnough())
    {
        if (Minutes() > deadline)
            GetStuck("he does not find enough " + ids.front());
        if (Answer())
            continue;
        RestWhenHurt();
        auto target = Nearest(ids);
        if (!target)
        {
            WalkTo(Haunt(ids), 3);
            Wait(0.5f);
            continue;
        }
        float lost = Minutes() + 1;
        while (!target->IsDead() && !isEnough() && Minutes() < lost)
            if (Answer())
                break;
            else if (Distance(Team(), target->position) > (target->IsObject() ? 1.6f : 3))
                Steer(NextStep(target->position));
            else
            {
                Release();
                Wait(0.25f);
            }
    }
    Release();
}

void Traveller::Gather(ResourceType type, int64_t amount)
{
    if (Has(type) < amount)
        Write(fmt::format("gathers {} {}", amount, ToText(type)));
    Seek(SourcesOf(type), [&] { return Has(type) >= amount; });
}

// Gates

void Traveller::Open(Vec2 gate)
{
    float deadline = Minutes() + PATIENCE;
    for (;;)
    {
        if (Minutes() > deadline)
            GetStuck("the gate does not open");
        WalkTo(gate - Vec2{0, 1.5f}, 1.5f);
        Wait(1);
        if (Answer())
            continue;
        for (int i = 0; i < 10 && !SignAt(gate); i++)  // the others follow
            Wait(0.5f);
        auto* sign = SignAt(gate);
        if (!sign)
        {
            auto locks = World::FindAll<LevelLockPanel>();
            if (locks.empty())
                GetStuck(fmt::format("there is no sign at ({:.1f}, {:.1f})", gate.x, gate.y));
            Write("is too young for it");
            int32_t level = _player.PlayerLevel();
            Seek(SourcesOf(ResourceType::PlayerExp), [&] { return _player.PlayerLevel() > level; });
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
        auto* button = ButtonOf(sign, "pay");
        if (!button)  // somebody fights
            continue;
        Click(Camera::Main()->WorldToCanvas(button->Object().Position()));
        Wait(1);
        if (ButtonOf(SignAt(gate), "pay") && _player.EnoughResource(price) && Time::Scale() > 0)
            continue;
        Write("opens the gate");
        Wait(1);
        while (Answer())
            ;
        Wait(2);
        while (Answer())
            ;
        return;
    }
}

// At home

void Traveller::Visit(const char* house, const char* window)
{
    Vec2 place = Find(house).Position();
    for (int tries = 0; !WindowNavigator::Instance().IsShowingModal(window); tries++)
    {
        if (tries > 20)
            GetStuck(std::string(house) + " does not open");
        WalkTo(place - Vec2{0, 1.5f}, 1.5f);
        Wait(0.5f);
        if (Answer())
            continue;
        if (auto* button = ButtonOf(SignAt(place), "go"))
            Click(Camera::Main()->WorldToCanvas(button->Object().Position()));
        Wait(1);
    }
    _isInside = true;
}

void Traveller::Recruit()
{
    if (Has(ResourceType::Gold) < 100)
        Gather(ResourceType::Gold, 100);
    Write("recruits");
    Visit("Pub", ModalId::GACHA_HERO);
    for (int tries = 0; Has(ResourceType::Gold) >= 100 && tries < 60; tries++)
        if (IsShown("block"))
            Wait(0.5f);
        else if (Answer())
            continue;
        else if (!WindowNavigator::Instance().IsShowingModal(ModalId::GACHA_HERO))
            break;
        else
        {
            Click(IsShown("recruit_button") ? "recruit_button" : "close_reroll_button");
            Wait(1);
        }
    Until([&] { return !IsShown("block"); });
    CloseWindows();
}

void Traveller::RaiseHeroes()
{
    if (!IsShown("heroes_menu"))
        return;
    Write("raises his heroes");
    Click("heroes_menu");
    Wait(1);
    _isInside = true;
    std::vector<HeroRecord> tried;
    for (bool isDone = false; !isDone;)
    {
        if (Answer())
            continue;
        isDone = true;
        for (auto* hero : World::FindAll<ManageHeroFragmentElement>())
        {
            auto record = hero->OwnerUserHeroFragmentData;
            if (!hero->CheckUpLevel() || std::ranges::find(tried, record) != tried.end())
                continue;
            tried.push_back(record);
            Click(hero->SelectButton().Rect().WorldBox().Centre());
            Wait(1);
            while (Answer())
                ;
            for (int32_t before = 0; IsShown("upgrade_button") && record->level != before;)
            {
                before = record->level;
                Click("upgrade_button");
                Wait(1);
                while (Answer())
                    ;
            }
            Press(Key::Escape);
            Wait(0.7f);
            if (WindowNavigator::Instance().IsShowingModal("prefab_modal_hero_info"))
                Press(Key::Escape), Wait(0.7f);
            isDone = false;
            break;
        }
    }
    CloseWindows();
}

void Traveller::Train()
{
    Write("trains");
    Visit("TrainingGround", ModalId::SKILL_TREE);
    Wait(0.5f);
    while (Answer())
        ;
    for (auto branch : {SkillTreeBranchType::SecondBranch, SkillTreeBranchType::FirstBranch})
        for (int32_t before = -2, last = -3; before != last;)
        {
            auto highest = [&]
            {
                return branch == SkillTreeBranchType::FirstBranch ? _player.FirstBranchSkillTreeHighestUnlocked()
                                                                  : _player.SecondBranchSkillTreeHighestUnlocked();
            };
            last = highest();
            for (auto* row : World::FindAll<SkillTreeItemElement>())
                if (row->Holds(branch, last + 1))
                {
                    auto place = [&] { return row->ViewOf(branch).SelectButton().Rect().WorldBox().Centre(); };
                    Box view = Get<SkillTreeModal>().Object().Find("view")->Get<RectTransform>()->WorldBox();
                    if (!view.Contains(place()))
                    {
                        Drag(MIDDLE, MIDDLE + Vec2{0, std::clamp(MIDDLE.y - place().y, -300.0f, 300.0f)}, 0.5f);
                        Wait(1);
                    }
                    if (!view.Contains(place()))
                        break;
                    Click(place());
                    Wait(0.7f);
                    while (Answer())
                        ;
                    if (IsShown("upgrade_button"))
                        Click("upgrade_button");
                    Wait(0.7f);
                    while (Answer())
                        ;
                    if (IsShown("close_preview"))
                        Click(Vec2{200, 200}), Wait(0.5f);
                    break;
                }
            before = highest();
        }
    CloseWindows();
}

void Traveller::GrowStronger()
{
    if (_player.IsBuildingUnlocked(BuildingType::Pub) && Has(ResourceType::Gold) >= 100)
        Recruit();
    RaiseHeroes();
    if (_player.IsBuildingUnlocked(BuildingType::TrainingGround))
        Train();
    if (!IsShown("team"))
        return;
    Write("takes the best along");
    Click("team");
    _isInside = true;
    Wait(1.5f);
    if (IsShown("auto_assign"))
        Click("auto_assign");
    Wait(1);
    CloseWindows();
    Wait(1);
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

void Traveller::FollowStory(int32_t untilQuest)
{
    float begun = Minutes();
    int32_t last = 0;
    while (CurrentQuest() < untilQuest)
    {
        int32_t id = CurrentQuest();
        auto quest = DataManager::Config().Find<StoryQuestConfig>(id);
        if (std::exchange(last, id) != id)
        {
            begun = Minutes();
            Write(fmt::format("quest {}: {} {}", id, ToText(quest->questType), quest->targetId));
        }
        if (Minutes() - begun > PATIENCE)
            GetStuck("the quest does not end");
        auto record = std::ranges::find(_player.StoryQuests(), id, [](auto& one) { return one->id; });
        if (record != _player.StoryQuests().end() && (*record)->hasCompleted)
            TakeReward();
        else if (std::exchange(_defeats, 0) > 0 ||
                 (Has(ResourceType::Gold) >= 100 && _player.IsBuildingUnlocked(BuildingType::Pub) &&
                  quest->questType != GameActionType::Recruit && quest->questType != GameActionType::UpgradeHero))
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
    case GameActionType::UpgradeHero:
        RaiseHeroes();
        if (!isDone())
            Has(ResourceType::Food) < 20 ? Gather(ResourceType::Food, 20) : Recruit();
        return;
    case GameActionType::LevelUpTrainingGround:
        Train();
        if (!isDone())
            Gather(ResourceType::GreenCrystal, Has(ResourceType::GreenCrystal) + 20);
        return;
    default:
        Open(QuestPointer::GetQuestPosition(quest));
        Wait(1);
    }
}
