#include "engine/drawing/Camera.h"
#include "engine/interface/Button.h"
#include "engine/interface/RectTransform.h"
#include "game/core/GameManager.h"
#include "game/entities/BossEntity.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/ObjectEntity.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/MapZone.h"
#include "game/gameplay/QuestPointer.h"
#include "game/player/LocalDataManager.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Roads.h"
#include "tests/game/Traveller.h"

namespace
{
constexpr float FLEE = 2.5f;        // he runs from enemies who would cost this share of his team's health
constexpr int MOST_FLIGHTS = 3;     // after which he practises
constexpr float FAR = 60;           // units from which on a portal may help
constexpr float SOUND = 0.8f;       // least share of health with which the team goes to a boss
constexpr float BOSS_HITS = 0.6f;   // share of a boss's damage that is not dodged
constexpr float CAMP = 4;           // a camp's radius in units
constexpr float TRIFLE = 0.05f;     // largest loss that a fight on the way may cost; otherwise he runs
constexpr float SKILLS = 1.25f;     // how much a team's skills add to its blows
constexpr float QUIET = 2;          // seconds without a blow of his team until he goes closer
constexpr float AFAR = 4;           // units; enemies farther away shoot, so he goes closer sooner
constexpr int MOST_APPROACHES = 5;  // after which he gives up the fight
constexpr float ENDLESS = 5;     // minutes of fighting until he goes on, because enemies come back as fast as they fall
constexpr float DETOUR = 40;     // units that he would rather walk than go to a tree with enemies beside it
constexpr float RICHES = 20;     // units that he walks farther for each larger size of a tree or crystal
constexpr float COMES_BACK = 1;  // minutes until it is worth looking again where something lived
constexpr int64_t MEAL = 50;     // when his stores have no more room than this, he feeds his heroes
constexpr int32_t EASY = 5;      // enemies so many levels below his own teach him little
constexpr float PRACTICE = 4;    // minutes

using Ids = std::vector<std::string>;

bool IsOneOf(const Ids& ids, const std::string& id)
{
    return std::ranges::find(ids, id) != ids.end();
}

const Ids EVERYBODY{"2001", "2002", "2003", "2004", "2005", "2006", "2007", "2008", "2009",
                    "2010", "2011", "2012", "2013", "2014", "2015", "2016", "2017"};

// Ids of those who drop the resource.
Ids SourcesOf(ResourceType type)
{
    switch (type)
    {
    case ResourceType::Wood:
        return {"4001", "4002", "4003", "4013", "4023"};
    case ResourceType::GreenCrystal:
        return {"5001", "5002", "5003"};
    case ResourceType::PieceOfLight:
        return {"2012"};
    case ResourceType::Food:
        return {"2001", "2002", "2004", "2005", "2011", "2013", "2015", "2017"};
    case ResourceType::Gold:
        return {"2003", "2006", "2007", "2008", "2009", "2010", "2014", "2016"};
    default:
        return EVERYBODY;
    }
}

bool IsIn(const std::string& part, Vec2 place)
{
    return part.empty() || Roads::PartAt(place) == part;
}

bool IsBoss(const EntityModel& who)
{
    return who.entityId.front() == '3';
}

// How many units farther he walks for a larger tree or crystal.
float WorthOf(const std::string& id)
{
    return id.front() == '4' || id.front() == '5' ? RICHES * float(id.back() - '1') : 0;
}

std::string ToText(const std::vector<std::shared_ptr<EnemyModel>>& foes)
{
    std::string text;
    for (auto& foe : foes)
        text += fmt::format(" {}{}", foe->entityId, foe->IsElite() ? "!" : "");
    return text;
}

float Force(const CharacterModel& who)
{
    return who.GetTotalStatValue(StatType::AttackDamage) * who.GetTotalStatValue(StatType::AttackSpeed);
}
}

Traveller::Foes Traveller::FoesAround(Vec2 place, float distance)
{
    Foes foes;
    for (auto& enemy : EntitiesManager::Instance().EnemyModels())
        if (!enemy->IsDead() && Distance(enemy->position, place) < distance && Roads::IsOpen(enemy->position))
            foes.push_back(enemy);
    std::ranges::sort(foes, {}, [&](auto& foe) { return Distance(foe->position, place); });
    return foes;
}

// Estimates the loss: enemies fall one after the other, the weakest first, and strike until then.
float Traveller::LossAgainst(Foes foes)
{
    float health = 0, force = 0, seconds = 0, loss = 0;
    for (auto* hero : EntitiesManager::Instance().Heroes())
    {
        health += hero->Hero().CurrentHp();
        force += SKILLS * Force(hero->Hero());
    }
    std::ranges::sort(foes, {}, [](auto& foe) { return foe->CurrentHp(); });
    for (auto& foe : foes)
    {
        seconds += foe->CurrentHp() / force;
        loss += Force(*foe) * seconds * (IsBoss(*foe) ? BOSS_HITS : 1);
    }
    return loss / health;
}

// Notes in the diary how long each boss has lasted.
void Traveller::TimeBoss(const Foes& foes)
{
    if (_boss && _boss->IsDead())
        Write(fmt::format("{} is beaten after {:.0f} s", _boss->entityId, (Minutes() - _bossSince) * 60));
    if (_boss && (_boss->IsDead() || _boss->CurrentHp() == _boss->MaxHp()))
        _boss = nullptr;
    auto boss = std::ranges::find_if(foes, [](auto& foe) { return IsBoss(*foe) && foe->CurrentHp() < foe->MaxHp(); });
    if (!_boss && boss != foes.end())
        _boss = *boss, _bossSince = Minutes();
}

bool Traveller::Fight(float dare)
{
    Foes foes = FoesAround(Team(), NEAR);
    std::erase_if(foes, [this](auto& foe) { return foe != _boss && BossEntity::IsCalm(*foe); });
    TimeBoss(foes);
    float health = 0;
    for (auto& foe : foes)
        health += foe->CurrentHp();
    if (foes.empty() || std::exchange(_lastHealth, health) > health)
        _lastBlow = Minutes(), _approaches = 0;
    if (foes.empty())
        _lastPeace = Minutes();
    if (foes.empty() || _approaches > MOST_APPROACHES || Minutes() > _lastPeace + ENDLESS || LossAgainst(foes) > dare)
        return false;
    bool isBossFight = _boss || BossEntity::IsOneFought();  // whoever flees begins it anew
    if (!isBossFight && LossAgainst(foes) > FLEE && _player.HasUnlockedBaseMainBuilding())
    {
        Write("runs from" + ToText(foes));
        Rest();
        if (++_flights >= MOST_FLIGHTS)
            Practise();
    }
    else if (Dodge(foes))
        _lastBlow = Minutes();
    else if ((Minutes() - _lastBlow) * 60 > (Distance(foes.front()->position, Team()) > AFAR ? 0.5f : QUIET))
    {
        for (int i = 0; i < 5; i++)
            Steer(NextStep(foes.front()->position));
        _lastBlow = Minutes(), _approaches++;
    }
    else
    {
        Release();
        Wait(0.25f);
    }
    return true;
}

// Leads the team out of those of a boss's marks that the traveller has noticed.
bool Traveller::Dodge(const Foes& foes)
{
    auto boss = std::ranges::find_if(foes, [](auto& foe) { return IsBoss(*foe); });
    if (boss == foes.end())
        return false;
    Marks marks(_attention);
    if (marks.Count() == 0)
        return false;
    Steer(Front() + marks.WayOut((*boss)->position));
    return true;
}

bool Traveller::TakeDefeat()
{
    if (!EntitiesManager::Instance().Heroes().empty() || !GameManager::Instance().IsGameOver())
        return false;
    Write("the team has fallen " + Heroes() + " before" +
          ToText(FoesAround(Camera::Main()->Object().Position(), COMPANY)));
    Release();
    Log.NoteDefeat();
    if (GetUp())
        return true;
    _defeats++;
    _tooHard = CurrentQuest();
    if (!Comes([] { return WindowNavigator::Instance().IsShowingModal(ModalId::WORLD_RESULT); }))
        GetStuck("nobody tells what comes now");
    Wait(1);
    Click("home");
    if (!Comes([] { return !EntitiesManager::Instance().Heroes().empty(); }))
        GetStuck("the team does not come back");
    Wait(2);
    return true;
}

// Where he fell, as long as it costs nothing.
bool Traveller::GetUp()
{
    auto isUp = [] { return !EntitiesManager::Instance().Heroes().empty(); };
    auto isShown = [](const char* window) { return WindowNavigator::Instance().IsShowingModal(window); };
    auto isTooLate = [&] { return isShown(ModalId::WORLD_RESULT); };  // he was busy while he was asked
    if (!Comes([&] { return isUp() || isTooLate() || isShown(ModalId::WORLD_REVIVE); }))
        GetStuck("nobody asks whether he gives up");
    Wait(1);
    if (isUp() || isTooLate())
        return isUp();
    auto* free = WindowNavigator::Instance().Top()->Object().Find("watch")->Get<Button>();  // gates have one, too
    if (!free->IsInteractable())
        return false;
    Click(free->Rect().WorldBox().Centre());
    if (!Comes(isUp))
        GetStuck("the team does not get up");
    Write("gets up again");
    _lastPeace = Minutes();
    return true;
}

// He runs through parts of the valley where he has nothing to do.
bool Traveller::AttendOnTheWay(Vec2 goal)
{
    return Answer() || Fight(Roads::PartAt(Team()) == Roads::PartAt(goal) ? INFINITY : TRIFLE);
}

// Rest

bool Traveller::IsHurt(float least) const
{
    float health = 0;
    auto& heroes = EntitiesManager::Instance().Heroes();
    for (auto* hero : heroes)
        health += hero->Hero().CurrentHp() / hero->Hero().MaxHp() / float(_player.NumberHeroSelected());
    return health < least && _player.HasUnlockedBaseMainBuilding();
}

// Nearer than at the next camp: then he goes on, or he might go back and forth for ever.
bool Traveller::IsNearlyAt(Vec2 place) const
{
    return Roads::Length(Team(), place) < Roads::Length(Team(), Roads::NearestRest(Team()));
}

// Everybody who enters a camp is healed there, even if he is followed. A team that stands in a camp already goes home;
// at home it goes out and comes back.
void Traveller::Rest()
{
    Vec2 camp = Roads::NearestRest(Team());
    if (Distance(Team(), camp) < CAMP)
        camp = Roads::HOME;
    if (Roads::Length(Team(), camp) > FAR / 2 && FoesAround(Team(), COMPANY).empty())
    {
        camp = Roads::HOME;
        TakePortals(camp);
    }
    auto runTo = [this](Vec2 place)
    {
        for (int steps = 0; steps < 1200 && Distance(Team(), place) > 1.5f; steps++)
            if (!Answer())
                Steer(NextStep(place));
    };
    if (Distance(Team(), camp) < CAMP)
        runTo(camp - Vec2{0, 12});
    runTo(camp);
    Release();
    Wait(0.5f);
    Comes([] { return HeroesControlManager::Instance().IsInRestStation; });  // no rest begins beside a hurt boss
}

// Seeking

std::shared_ptr<EntityModel> Traveller::Nearest(const Prey& prey, float dare) const
{
    std::shared_ptr<EntityModel> nearest;
    float least = INFINITY;
    auto consider = [&](std::shared_ptr<EntityModel> one)
    {
        if (!IsOneOf(prey.ids, one->entityId) || one->IsDead() || !Roads::IsOpen(one->position) ||
            !IsIn(prey.part, one->position) || (one == _givenUp.lock() && Minutes() < _givenUpAt + COMES_BACK))
            return;
        auto company = FoesAround(one->position, COMPANY);
        float worth = Roads::Length(Team(), one->position) + (one->IsObject() && !company.empty() ? DETOUR : 0) -
                      WorthOf(one->entityId);
        if (worth < least && LossAgainst(std::move(company)) < dare)
            nearest = std::move(one), least = worth;
    };
    for (auto& enemy : EntitiesManager::Instance().EnemyModels())
        if ((!prey.isElite || enemy->IsElite()) && (!prey.teachesHim || enemy->level > _player.PlayerLevel() - EASY))
            consider(enemy);
    for (auto* object : World::FindAll<ObjectEntity>())
        if (object->IsBuilt())
            consider(object->Model().shared_from_this());
    return nearest;
}

Vec2 Traveller::Haunt(const Prey& prey)
{
    const MapZone* best = nullptr;
    float least = INFINITY;
    for (auto* zone : World::FindAll<MapZone>(true))
    {
        Vec2 place = zone->Object().Position();
        if (!Roads::IsOpen(place) || !IsIn(prey.part, place))
            continue;
        auto& inhabitants = _inhabitants.try_emplace(zone).first->second;
        if (inhabitants.empty())
            inhabitants = zone->GetWorldSpawnedZonesInfo();
        auto visit = _visited.find(zone);
        float since = visit == _visited.end() ? COMES_BACK : Minutes() - visit->second;
        float worth = Roads::Length(Team(), place) + (since < COMES_BACK ? 1000 - 100 * since : 0);
        if (!inhabitants.empty())
            worth -= WorthOf(inhabitants.front().spawnedEntityId);
        if (prey.teachesHim && !inhabitants.empty())
            worth += FAR * float(std::max(_player.PlayerLevel() - inhabitants.front().zoneLevel, 0));
        if (worth < least &&
            std::ranges::any_of(
                inhabitants,
                [&](auto& info) { return IsOneOf(prey.ids, info.spawnedEntityId) && (!prey.isElite || info.isElite); }))
            best = zone, least = worth;
    }
    if (!best)
        GetStuck("nowhere is any " + prey.ids.front());
    _visited[best] = Minutes();
    return best->Object().Position();
}

void Traveller::Seek(const Prey& prey, std::function<bool()> isEnough)
{
    while (!isEnough())
    {
        if (Attend())
            continue;
        if (_boss && BossEntity::IsOneHurtNear(Team()))  // he stepped out of the court, and goes back
        {
            Steer(NextStep(_boss->position));
            _approaches = 0;
            continue;
        }
        if (IsHurt())
            Rest();
        if (OpenChest())
            continue;
        if (Has(ResourceType::Food) > _player.GetResourceCapacity() - MEAL)
            RaiseHeroes();
        auto target = Nearest(prey, DARE);
        if (auto wanted = target ? nullptr : Nearest(prey, INFINITY); wanted && !_isPractising)
        {
            target = Nearest({EVERYBODY}, DARE);  // first the enemies around the wanted one
            if (!target || Distance(target->position, wanted->position) > 2 * COMPANY)
            {
                Practise();
                continue;
            }
        }
        if (!target)
        {
            WalkTo(Haunt(prey), 5);
            Wait(0.5f);
            continue;
        }
        if (IsBoss(*target) && IsHurt(SOUND) && !IsNearlyAt(target->position))
            Rest();
        if (Roads::Length(Team(), target->position) > FAR)
            TakePortals(target->position);
        float lost = Minutes() + 1;
        while (!target->IsDead() && !isEnough() && Minutes() < lost)
            if (AttendOnTheWay(target->position))
                break;
            else if (Distance(Front(), target->position) > (target->IsObject() ? 1.6f : 2))
                Steer(NextStep(target->position));
            else
            {
                Release();
                Wait(0.25f, target->IsObject() ? TravelLog::Doing::Gathers : TravelLog::Doing::Fights);
            }
        if (!target->IsDead() && Minutes() >= lost && Distance(Front(), target->position) < CAMP)
        {
            Write(fmt::format("does nothing to {} at ({:.1f}, {:.1f}), and looks elsewhere", target->entityId,
                              target->position.x, target->position.y));
            _givenUp = target;
            _givenUpAt = Minutes();
        }
    }
    Release();
}

// Also ends when the current quest is done by it, because he may have spent some of it meanwhile.
void Traveller::Gather(ResourceType type, int64_t amount)
{
    if (Has(type) < amount)
        Write(fmt::format("gathers {} {}", amount, ToText(type)));
    auto before = std::exchange(_wanted, ToText(type));
    Seek({SourcesOf(type)}, [&, record = StoryRecord(), isDone = StoryRecord()->hasCompleted]
         { return Has(type) >= amount || record->hasCompleted != isDone; });
    _wanted = before;
}

void Traveller::Practise()
{
    if (_isPractising || _isGrowing)
        return;
    Write("practises");
    _tooHard = CurrentQuest();
    auto before = std::exchange(_wanted, "practice");
    Roam([until = Minutes() + PRACTICE, this, record = StoryRecord(), isDone = StoryRecord()->hasCompleted]
         { return Minutes() > until || record->hasCompleted != isDone; });
    _wanted = before;
    GrowStronger();
}

void Traveller::Roam(std::function<bool()> isEnough)
{
    _isPractising = true;
    Seek({.ids = EVERYBODY, .teachesHim = true}, std::move(isEnough));
    _isPractising = false;
}

// Where the arrow leads, even if there is easier prey elsewhere.
void Traveller::Hunt(const QuestConfigItem& quest, std::function<bool()> isEnough)
{
    Seek({.ids = quest.questType == GameActionType::KillEnemy ? Ids{quest.targetId} : EVERYBODY,
          .part = Roads::PartAt(QuestPointer::GetQuestPosition(quest)),
          .isElite = quest.questType == GameActionType::HuntElite},
         std::move(isEnough));
}
