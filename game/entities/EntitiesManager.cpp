/*
 * Keeps the lists of living heroes and enemies, of the fallen who may return, and of their tombs.
 * Arrivals load their data first, then take a body from the pool, build it and enter it in a list.
 * Deaths and removals both go through StrikeOff, which also finds a new leader. A revival takes
 * the fallen off the list and goes through the same creation as a first arrival, so it yields a
 * new model. Because creation waits for data, the lists may have changed by the time it resumes.
 */
#include "game/entities/EntitiesManager.h"

#include "engine/base/Random.h"
#include "engine/physics/Physics2D.h"
#include "game/core/GameStateMessages.h"
#include "game/core/PoolManager.h"
#include "game/core/ScreenUtility.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/HeroTomb.h"
#include "game/entities/NavigationManager.h"
#include "game/entities/ObjectEntity.h"
#include "game/entities/ProximityManager.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/presentation/VisualConstant.h"

namespace
{
int LayerOf(const EntityModel& model)
{
    // Bosses share the layer of the enemies. The layer must exist, as value() has no fallback.
    return Physics2D::FindLayer(model.IsHero() ? "Heroes" : model.IsObject() ? "Objects" : "Enemies").value();
}
}

// The living

std::vector<std::shared_ptr<EnemyModel>> EntitiesManager::GetListEnemyActive() const
{
    // Works on a copy, so that the sleeping and the dead stay in the manager's own list.
    auto active = _enemyModels;
    std::erase_if(active, [](auto& enemy) { return !enemy->isActive || enemy->IsDead(); });
    return active;
}

Transform* EntitiesManager::MainHeroTransform() const
{
    return _mainHeroModel && _mainHeroModel->body ? &_mainHeroModel->body->Object() : nullptr;
}

std::vector<CharacterEntity*> EntitiesManager::AlliesOf(const CharacterModel& caster) const
{
    // The caster is among his own allies as long as he is listed. For a hero these are all living
    // heroes, for a hero boss the hero bosses with a body, and for other enemies nobody.
    if (caster.IsHero())
        return {_heroes.begin(), _heroes.end()};
    std::vector<CharacterEntity*> allies;
    if (caster.IsHeroBoss())
        for (auto& enemy : _enemyModels)
            if (enemy->IsHeroBoss() && enemy->body)
                allies.push_back(enemy->body.Get());
    return allies;
}

// Arrivals

Task<std::shared_ptr<HeroModel>> EntitiesManager::CreateHeroAsync(std::string heroId, int32_t level,
                                                                  MovementStrategyType strategy, Vec2 position,
                                                                  CancelToken token)
{
    return CreateHeroSaveAsync(std::move(heroId), level, strategy, position, position, std::move(token));
}

Task<std::shared_ptr<HeroModel>> EntitiesManager::CreateHeroSaveAsync(std::string heroId, int32_t level,
                                                                      MovementStrategyType strategy, Vec2 position,
                                                                      Vec2 target, CancelToken token,
                                                                      std::function<void()> callback)
{
    // Joins the caller's token with that of the arrivals, so the fall of the last hero calls off
    // this wait too. Enemies and bosses wait on the caller's token alone.
    token = CancelToken::Either(std::move(token), _arrivals.Token());
    // Done before the wait, so that nobody can revive the hero from the list while the data loads.
    RemoveFromDiedHeroes(heroId, true);
    auto data = co_await GameplayDataManager::Instance().GetHeroModelDataAsync(heroId, level, token);
    RemoveFromDiedHeroes(heroId, true);  // the hero may have come and died meanwhile
    // Runs once the data is there, even if the hero turns out to be in the team already.
    if (callback)
        callback();
    auto here = std::ranges::find(_heroes, heroId, [](auto* other) { return other->Model().entityId; });
    if (here != _heroes.end())  // or come and stayed
        co_return (*here)->SharedHero();
    // The leader is read after the wait, so the hero gets the present one and not one who fell
    // meanwhile.
    auto hero = std::make_shared<HeroModel>(_entityUIdCounter++, std::move(data), target, _mainHeroModel, strategy);
    Add(hero, position);
    co_return hero;
}

Task<std::shared_ptr<EnemyModel>> EntitiesManager::CreateEnemyAsync(EnemySpawn spawn, CancelToken token)
{
    auto data =
        co_await GameplayDataManager::Instance().GetEnemyModelDataAsync(spawn.id, spawn.level, spawn.isElite, token);
    auto enemy = std::make_shared<EnemyModel>(_entityUIdCounter++, std::move(data), spawn);
    Add(enemy, spawn.position);
    co_return enemy;
}

Task<std::shared_ptr<HeroBossModel>> EntitiesManager::CreateHeroBossAsync(EnemySpawn spawn, float hpScaleFactor,
                                                                          CancelToken token)
{
    auto data =
        co_await GameplayDataManager::Instance().GetHeroBossModelDataAsync(spawn.id, spawn.level, hpScaleFactor, token);
    // Strikes only the boss of this id off the fallen; a player's hero with the same id, and his
    // tomb, stay.
    RemoveFromDiedHeroes(spawn.id, false);
    auto boss = std::make_shared<HeroBossModel>(_entityUIdCounter++, std::move(data), spawn);
    // Kept on the model because BringBack needs it to create the boss anew with the same scale.
    boss->hpScaleFactor = hpScaleFactor;
    Add(boss, spawn.position);
    co_return boss;
}

Task<std::shared_ptr<ObjectModel>> EntitiesManager::CreateObjectAsync(std::string id, ObjectType type, Vec2 position,
                                                                      bool markRespawnable, CancelToken token)
{
    auto data = co_await GameplayDataManager::Instance().GetObjectModelDataAsync(id, token);
    auto model = std::make_shared<ObjectModel>(_entityUIdCounter++, id, markRespawnable, type, data);
    SceneObject& object = PoolManager::Take(id, position);
    object.SetLayer(LayerOf(*model));
    auto* body = object.Get<ObjectEntity>();
    if (!body)
        throw std::runtime_error("the template " + id + " is no tree or crystal");
    body->Build(model, position);
    // Objects are known to the proximity manager only; no list here holds them.
    ProximityManager::Instance().Add(*body);
    co_return model;
}

// Heroes who fight as bosses have other bodies than in the team.
CharacterEntity& EntitiesManager::Add(std::shared_ptr<CharacterModel> model, Vec2 position)
{
    SceneObject& object = PoolManager::Take(model->IsHeroBoss() ? "hero_boss" : model->visualId, position);
    auto* body = object.Get<CharacterEntity>();
    if (!body)
        throw std::runtime_error("the template " + object.Name() + " is no character");
    object.SetLayer(LayerOf(*model));
    body->Build(model, position);
    // The model's class decides the list. A hero boss is an EnemyModel here, so he joins the
    // enemies and never the team.
    if (auto hero = std::dynamic_pointer_cast<HeroModel>(model))
        Enlist(hero, static_cast<HeroEntity&>(*body));
    else if (auto enemy = std::dynamic_pointer_cast<EnemyModel>(model))
    {
        _enemyModels.push_back(enemy);
        if (!enemy->IsHeroBoss())  // of the others, those far from the team sleep
            ProximityManager::Instance().Add(*body);
    }
    return *body;
}

void EntitiesManager::Enlist(const std::shared_ptr<HeroModel>& hero, HeroEntity& body)
{
    _heroes.push_back(&body);
    // The first hero leads until a marked one comes: if A arrives unmarked, then B marked, then C
    // unmarked, the leaders are A, B and B. The call is needed even when the leader stays, as it
    // gives the newcomer somebody to follow.
    AssignLeaderHeroModel(!_mainHeroModel || IsMarkedAsLeader(*hero) ? hero : _mainHeroModel);
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::HeroSpawned});
}

bool EntitiesManager::IsMarkedAsLeader(const CharacterModel& hero) const
{
    auto record = DataManager::Local<HeroesData>().FindHero(hero.entityId);
    // A hero without a record counts as not marked.
    return record && record->isLeader;
}

void EntitiesManager::AssignLeaderHeroModel(std::shared_ptr<HeroModel> leader)
{
    _mainHeroModel = std::move(leader);
    for (auto* hero : _heroes)
    {
        bool isLeader = hero->SharedModel() == _mainHeroModel;
        // The leader follows nobody, or he would follow himself.
        hero->Hero().followingModel = isLeader ? nullptr : _mainHeroModel;
        hero->WearCrown(isLeader);
    }
}

// Departures

// While heroes live, one of them leads. When the last one dies, waiting arrivals and returns are called off: there is
// nobody whom they could join.
void EntitiesManager::StrikeOff(const EntityModel& model)
{
    std::erase_if(_enemyModels, [&](auto& enemy) { return enemy.get() == &model; });
    // The count of erased heroes matters: only the call that strikes off the last hero clears the
    // rest, not the death of an enemy while the team is empty. A model that is in no list changes
    // nothing, so a second call for the same one does no harm.
    if (std::erase_if(_heroes, [&](auto* hero) { return hero->SharedModel().get() == &model; }) && _heroes.empty())
    {
        // This drops fallen hero bosses as well as heroes.
        _diedHeroModels.clear();
        _arrivals.Renew();
    }
    if (_mainHeroModel.get() == &model)
        AssignLeaderHeroModel(_heroes.empty() ? nullptr : Random::Pick(_heroes)->SharedHero());
}

void EntitiesManager::RemoveEntity(IInteractable& entity)
{
    // The order counts: StrikeOff needs the model, so it comes before Dispose, and the body goes
    // back to the pool last. An entity that was not built has no model to strike off.
    ProximityManager::Instance().Remove(entity);
    if (entity.IsBuilt())
        StrikeOff(entity.Model());
    entity.Dispose();
    PoolManager::Remove(entity.Object());
}

void EntitiesManager::RemoveAllHeroes()
{
    // Cleared first, or StrikeOff would pick and crown a new leader each time the present one is
    // removed.
    _mainHeroModel = nullptr;
    // Loops over a copy, because RemoveEntity erases from the list itself.
    for (auto* hero : std::vector(_heroes))
        RemoveEntity(*hero);
    for (auto& [heroId, tomb] : std::exchange(_heroTombs, {}))
        if (tomb)
            PoolManager::Remove(*tomb);
}

// Deaths

void EntitiesManager::HandleHeroDied(const std::shared_ptr<HeroModel>& fallen)
{
    LoseHero(fallen);
    CreateHeroTomb(*fallen);
}

void EntitiesManager::LoseHero(const std::shared_ptr<HeroModel>& fallen)
{
    // Must come before the hero joins the fallen. The last hero is not added, so the list that
    // StrikeOff has just cleared stays empty, and only his position is kept.
    StrikeOff(*fallen);
    if (_heroes.empty())
        DataManager::Transitioned().SetLastHeroStandPosition(fallen->position);
    else
        _diedHeroModels.push_back(fallen);
}

void EntitiesManager::HandleEnemyDied(const std::shared_ptr<EnemyModel>& fallen)
{
    StrikeOff(*fallen);
    // Of the enemies, only hero bosses can be revived from this list.
    if (fallen->IsHeroBoss())
        _diedHeroModels.push_back(fallen);
}

void EntitiesManager::CreateHeroTomb(const CharacterModel& fallen, std::shared_ptr<TickTimer> untilReturn)
{
    SceneObject& tomb = PoolManager::Take(Constant::HERO_TOMB_ID, fallen.position);
    if (auto* clock = tomb.Get<HeroTomb>(); clock && untilReturn)
        clock->Init(std::move(untilReturn));
    _heroTombs[fallen.entityId] = tomb;
}

void EntitiesManager::RemoveFromDiedHeroes(std::string_view heroId, bool isPlayerHero)
{
    std::erase_if(_diedHeroModels,
                  [&](auto& died) { return died->entityId == heroId && died->IsHeroBoss() != isPlayerHero; });
    if (auto tomb = _heroTombs.find(heroId); tomb != _heroTombs.end() && isPlayerHero)
    {
        if (tomb->second)
            PoolManager::Remove(*tomb->second);
        _heroTombs.erase(tomb);
    }
}

void EntitiesManager::TakeTheFallenAlong(const std::vector<Vec2>& places)
{
    size_t next = 0;
    for (auto& fallen : GetSkillHeroModelsDied(true))
    {
        // Places are dealt out in turn: three fallen and two places give the first, the second and
        // the first again. There must be at least one place if anybody has fallen. The models are
        // shared with the list of the fallen, so PlaceOfReturn sees the new positions.
        fallen->position = places.at(next++ % places.size());
        if (auto tomb = _heroTombs.find(fallen->entityId); tomb != _heroTombs.end() && tomb->second)
            tomb->second->SetPosition(fallen->position);
    }
}

// Back from the dead

std::vector<std::shared_ptr<CharacterModel>> EntitiesManager::GetSkillHeroModelsDied(bool isPlayerHero) const
{
    auto died = _diedHeroModels;
    std::erase_if(died, [&](auto& hero) { return hero->IsHeroBoss() == isPlayerHero; });
    return died;
}

void EntitiesManager::RespawnDiedHeroInstantly(bool isPlayerHero, const std::string& diedHeroId, float maxHpPercent)
{
    // The loop runs over a copy, so erasing from the member list leaves it intact. If nobody
    // matches, nothing happens.
    for (auto& died : GetSkillHeroModelsDied(isPlayerHero))
        if (died->entityId == diedHeroId)
        {
            std::erase(_diedHeroModels, died);  // so that nobody else revives this hero, too
            return RunRespawnDiedHeroInstantlyAsync(died, maxHpPercent).Forget();
        }
}

Task<> EntitiesManager::RunRespawnDiedHeroInstantlyAsync(std::shared_ptr<CharacterModel> died, float maxHpPercent)
{
    auto hero = co_await BringBack(died, PlaceOfReturn(*died));
    // Turns the share to keep into the share to take: 0.3 deducts 0.7, while 1 or more deducts
    // nothing.
    hero->DeductHp(Clamp01(1 - maxHpPercent));
}

// With the same numbers, or better ones when the player has trained the hero since.
Task<std::shared_ptr<CharacterModel>> EntitiesManager::BringBack(std::shared_ptr<CharacterModel> fallen, Vec2 position)
{
    // Taken before the wait, so the portal does not depend on how long the data loads.
    PoolManager::Take(VFXKey::PORTAL_HERO_APPEAR_EFFECT_ID, position);
    if (auto boss = std::dynamic_pointer_cast<HeroBossModel>(fallen))
    {
        EnemySpawn spawn = boss->spawn;
        spawn.position = position;
        co_return co_await CreateHeroBossAsync(spawn, boss->hpScaleFactor, Life());
    }
    auto record = DataManager::Local<HeroesData>().FindHero(fallen->entityId);
    // A hero who fell at level 4 and has a record of 6 returns at 6; without a record he returns
    // at 4.
    int32_t level = record ? std::max(record->level, fallen->level) : fallen->level;
    // Needs a living leader, whose movement strategy the hero takes over.
    co_return co_await CreateHeroAsync(fallen->entityId, level, _mainHeroModel->GetMovementStrategyType(), position,
                                       Life());
}

Vec2 EntitiesManager::PlaceOfReturn(const CharacterModel& fallen) const
{
    auto friends = AlliesOf(fallen);
    // One who fell in view of the player, or has no friends left, returns where he fell.
    if (friends.empty() || !ScreenUtility::IsPositionOffScreen(fallen.position))
        return fallen.position;
    // With a single friend the middle would be the friend's own place, so a spot around him is
    // taken instead.
    return friends.size() > 1 ? Among(friends) : NavigationManager::PlacesAround(friends.front()->Position()).front();
}

// In the middle of the friends, unless something stands there.
Vec2 EntitiesManager::Among(const std::vector<CharacterEntity*>& friends)
{
    Vec2 sum;
    for (auto* hero : friends)
        sum += hero->Position();
    // The list must not be empty. Friends at (0, 0) and (4, 2) give (2, 1); if that is not
    // walkable, the first friend's place serves.
    Vec2 middle = sum / float(friends.size());
    return NavigationManager::IsWalkable(middle) ? middle : friends.front()->Position();
}

// Where a quest leads

void EntitiesManager::CreateArrow(const std::string& arrowId, Vec2 position)
{
    // Keeps at most one arrow on the map.
    RemoveArrow();
    _arrow = PoolManager::Take(arrowId, position);
}

void EntitiesManager::RemoveArrow()
{
    // The reference is emptied first and may already have lost its object, in which case nothing
    // is left to remove.
    if (auto* arrow = std::exchange(_arrow, nullptr).Get())
        PoolManager::Remove(*arrow);
}
