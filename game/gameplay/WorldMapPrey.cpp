#include "game/gameplay/WorldMapPrey.h"

#include "game/config/CharacterTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/ZoneTables.h"
#include "game/core/EntityIds.h"
#include "game/core/GameActionType.h"
#include "game/core/QuestKind.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/NavigationManager.h"
#include "game/entities/ObjectEntity.h"
#include "game/gameplay/WorldMapManager.h"
#include "game/player/DataManager.h"

namespace
{
constexpr float WITHIN_ZONE = 5;  // units between a zone's middle and the homes of its inhabitants

bool IsForResource(const QuestConfigItem& quest)
{
    return QuestKind::Of(quest.questType).target == QuestTarget::Resource;
}

// Whether a quest leads to characters of that row. A boss counts for every hunt, but only his own quest leads to him.
bool IsWanted(const QuestConfigItem& quest, const std::string& id, bool isElite)
{
    if (IsForResource(quest))
    {
        auto row = DataManager::Config().Find<ObjectConfig>(id);
        return row && ToText(row->destroyedResourceData.resourceType) == quest.targetId;
    }
    switch (quest.questType)
    {
    case GameActionType::Hunt:
        return !Constant::IsVisualBoss(id);
    case GameActionType::HuntElite:
        return isElite && !Constant::IsVisualBoss(id);
    default:
        return id == quest.targetId;
    }
}

std::vector<const EntityModel*> Living(const QuestConfigItem& quest)
{
    std::vector<const EntityModel*> living;
    auto add = [&](const EntityModel& one, bool isElite)
    {
        if (!one.IsDead() && IsWanted(quest, one.entityId, isElite))
            living.push_back(&one);
    };
    if (!IsForResource(quest))
        for (auto& enemy : EntitiesManager::Instance().EnemyModels())
            add(*enemy, enemy->IsElite());
    else
        for (auto* object : World::FindAll<ObjectEntity>(true))
            if (object->IsBuilt())
                add(object->Model(), false);
    return living;
}

bool LivesIn(const MapZone& zone, const WorldMapChunk& chunk, const QuestConfigItem& quest)
{
    auto row = DataManager::Config().GetWorldZoneItemInfo(chunk.Id(), zone.ZoneId());
    return row && std::ranges::any_of(row->zoneSpawnedEntitiesInfo, [&](auto& lives)
                                      { return IsWanted(quest, lives.spawnedEntityId, lives.isElite); });
}

// Drawbacks of a place, the least first
constexpr int IS_ANOTHER = 1, IS_EMPTY = 2, IS_PAST_A_BOSS = 4, IS_FAR = 8;

// Chooses the place with the least drawback, and of several such the one nearest to the team.
class Choice
{
public:
    Vec2 best;

    Choice()
    {
        auto& roster = EntitiesManager::Instance();
        if (auto& leader = roster.MainHeroModel())
            _team = leader->position;
        for (auto& enemy : roster.EnemyModels())
            if (enemy->isActive && enemy->KeepsCourt())
                _bosses.push_back(enemy);
    }
    bool IsSafe() const { return best != Vec2{} && !(_least.first & IS_PAST_A_BOSS); }
    void Consider(Vec2 place, const WorldMapChunk* chunk, int drawback = 0)
    {
        std::pair worth{drawback, SquaredDistance(place, _team)};
        if (worth >= _least || (chunk && chunk->IsInFog(place)))
            return;
        worth.first += WakesABoss(place) ? IS_PAST_A_BOSS : 0;
        if (worth >= _least)
            return;
        _least = worth;
        best = place;
    }

private:
    // Whether a boss would notice the team on its way there. To a boss himself any way is right.
    bool WakesABoss(Vec2 place) const
    {
        constexpr float ASIDE = 1;  // units; nobody keeps exactly to the shortest way
        auto isOnTheWay = [&](auto& boss)
        {
            Vec2 home = boss->originalPosition, from = _team;
            float sight = std::sqrt(boss->spawn.detectedSqrRange) + ASIDE;
            auto isPassed = [&](Vec2 corner)
            { return Distance(NearestOnLine(std::exchange(from, corner), corner, home), home) < sight; };
            return Distance(place, home) > sight &&
                   std::ranges::any_of(NavigationManager::FindPath(_team, place), isPassed);
        };
        return std::ranges::any_of(_bosses, isOnTheWay);
    }

    Vec2 _team;
    std::vector<std::shared_ptr<EnemyModel>> _bosses;  // who are awake
    std::pair<int, float> _least{INT_MAX, 0};
};
}

// The nearest character of the quest's region that is awake. If there is none, a zone where some live, in this order:
// the quest's own zone, others of its region, zones of its region where all have fallen (they come back), zones
// past a boss, who would wake up, and zones of other regions. A hunt never leaves its region, because everybody there
// counts for it.
Vec2 WorldMapPrey::PlaceFor(const QuestConfigItem& quest)
{
    auto& map = WorldMapManager::Instance();
    auto living = Living(quest);
    Choice choice;
    auto isElsewhere = [&](const WorldMapChunk* chunk)
    { return !quest.chunkViewId.empty() && (!chunk || chunk->Id() != quest.chunkViewId); };
    for (auto* one : living)
        if (auto* chunk = map.ChunkAt(one->position); one->isActive && !isElsewhere(chunk))
            choice.Consider(one->position, chunk);
    if (choice.IsSafe())
        return choice.best;

    for (auto* chunk : map.Chunks())
        for (auto* zone : chunk->MapZones())
        {
            bool isTooFar = quest.questType == GameActionType::Hunt && isElsewhere(chunk);
            if (isTooFar || !LivesIn(*zone, *chunk, quest))
                continue;
            Vec2 place = zone->Object().Position();
            auto isAtHome = [&](auto* one) { return Distance(one->originalPosition, place) < WITHIN_ZONE; };
            int drawback = chunk->Id() != quest.chunkViewId       ? IS_FAR
                           : zone->ZoneId() != quest.targetViewId ? IS_ANOTHER
                                                                  : 0;
            bool isEmpty = chunk->HasBeenShown() && std::ranges::none_of(living, isAtHome);
            choice.Consider(place, chunk, drawback + (isEmpty ? IS_EMPTY : 0));
        }
    return choice.best;
}
