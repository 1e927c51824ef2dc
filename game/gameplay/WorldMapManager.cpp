/*
 * Runs the valley's map: which chunks are shown, where the team stands, and what quests, chests
 * and portals need from it. The scene's parts are collected on creation; once the data is loaded,
 * the passes are found, a first chunk is shown and the team appears. From then on
 * hasSpawnedInitialHeroes lets each update show and hide chunks around the camera, and lets new
 * days and quests bring chests. Chunks enter and leave the list of active ones themselves. Lookups
 * of places answer (0, 0) for "not found", and their callers test for it.
 */
#include "game/gameplay/WorldMapManager.h"

#include "engine/base/Random.h"
#include "engine/drawing/Camera.h"
#include "game/config/PlayerTables.h"
#include "game/config/ResourceConstant.h"
#include "game/config/WorldTables.h"
#include "game/core/Listen.h"
#include "game/core/PoolManager.h"
#include "game/core/QuestKind.h"
#include "game/core/ResourceSource.h"
#include "game/core/SceneManager.h"
#include "game/core/TransitionedData.h"
#include "game/entities/Effects.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityConstant.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/NavigationManager.h"
#include "game/gameplay/CameraManager.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/PortalMessages.h"
#include "game/gameplay/TeamMessages.h"
#include "game/gameplay/WorldMapPrey.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/gameplay/gates/MapGates.h"
#include "game/player/FeatureMessages.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/WalletData.h"
#include "game/presentation/Scatter.h"
#include "game/presentation/VisualConstant.h"
#include "game/screens/map/TreasureChestModal.h"

namespace
{
constexpr std::string_view BEACH = "1_1", VILLAGE = "1_2";
constexpr const char* FIRST_FOG = "1";
constexpr float BESIDE = 3;    // units from a pass to its two sides
constexpr float FAR_OUT = 12;  // units from a chunk's first lantern: there is the chunk before
constexpr Vec2 BEFORE_A_PORTAL{0, -1.6f};
// The gap keeps a chunk from flickering: one that is 10 units from the view's edge stays as it is,
// shown or hidden.
constexpr float SHOWN_WITHIN = 8, HIDDEN_BEYOND = 12;  // units from the view's edge
constexpr float TEAM_REACH = 2;                        // units from its middle; who is farther away has run off
}

void WorldMapManager::OnCreated()
{
    for (auto* part : World::FindAll<WorldMapChunkScenePart>(true))
        _worldMapChunkSceneParts.emplace_back(*part);
    for (auto* station : World::FindAll<MapRestStation>(true))
        _restStations.emplace_back(*station);
    Listen(*this, &WorldMapManager::HandlePortalTriggered);
    Listen(*this, &WorldMapManager::HandleTeleportationSelected);
    Listen<SingleHeroSpawnedMessage>(*this, [this](auto& message) { HandleSingleHeroSpawned(message).Forget(); });
    Listen<FeatureUnlockedMessage>(*this,
                                   [this](auto& message)
                                   {
                                       if (message.FeatureUnlockType == FeatureUnlockedType::BaseMainBuilding)
                                           HandleBaseMainBuildingLit();
                                   });
}

// Chunks

WorldMapChunk* WorldMapManager::GetWorldMapChunk(std::string_view chunkId) const
{
    // The cast isn't checked, because the scene part's type is the same for all map areas. The
    // areas of these parts must therefore be WorldMapChunks.
    for (auto& part : _worldMapChunkSceneParts)
        if (part->MapAreaId() == chunkId)
            return static_cast<WorldMapChunk*>(&part->Area());
    return nullptr;
}

WorldMapChunk* WorldMapManager::ChunkAt(Vec2 position) const
{
    // Where bounds overlap, the first part in the list wins. A place outside all chunks gives
    // null.
    for (auto& part : _worldMapChunkSceneParts)
        if (part->Bounds().Contains(position))
            return static_cast<WorldMapChunk*>(&part->Area());
    return nullptr;
}

std::vector<WorldMapChunk*> WorldMapManager::Chunks() const
{
    std::vector<WorldMapChunk*> chunks;
    for (auto& part : _worldMapChunkSceneParts)
        chunks.push_back(static_cast<WorldMapChunk*>(&part->Area()));
    return chunks;
}

WorldMapChunk* WorldMapManager::ChunkToBeginIn() const
{
    return GetWorldMapChunk(DataManager::Local<MapData>().HasUnlockedBaseMainBuilding() ? VILLAGE : BEACH);
}

// Each chunk but the beach has one pass to the chunk before it, at its first lantern.
void WorldMapManager::FindPasses()
{
    for (auto& part : _worldMapChunkSceneParts)
        if (Vec2 lantern = GetFogGatePosition(part->MapAreaId(), FIRST_FOG); lantern != Vec2{})
        {
            // The longer axis from the chunk's centre to the lantern tells which side the pass is
            // on. A lantern 20 units to the left and 5 up gives out = (-1, 0), and the chunk
            // before is looked up 12 units further left.
            Vec2 way = lantern - part->Bounds().Centre();
            Vec2 out = std::abs(way.x) > std::abs(way.y) ? Vec2{way.x, 0}.Normalized() : Vec2{0, way.y}.Normalized();
            _passes[ChunkAt(lantern)] = {lantern, out, ChunkAt(lantern + out * FAR_OUT)};
        }
}

// Follows the passes from the goal back towards the start. Each step overwrites the result, so
// what remains is the pass nearest to the start. Say B comes after A and C after B: from A to C
// the loop notes C's pass, then B's, and returns the point 3 units inside B. From C to A there is
// no pass to follow from A, so the team first leaves C by its own pass. Within one chunk the goal
// itself is returned.
Vec2 WorldMapManager::NextOnTheWay(Vec2 from, Vec2 to) const
{
    // A place beyond the lantern counts as the chunk before, even if it is still within this
    // chunk's bounds. Otherwise a team that has reached the point outside the pass would be sent
    // to that same point again.
    auto chunkFor = [&](Vec2 place) -> const WorldMapChunk*
    {
        auto* chunk = ChunkAt(place);
        auto pass = _passes.find(chunk);
        bool isBeforeLantern = pass != _passes.end() && Dot(place - pass->second.lantern, pass->second.out) > 0;
        return isBeforeLantern ? pass->second.before : chunk;
    };
    auto* here = chunkFor(from);
    Vec2 next = to;
    for (auto* there = chunkFor(to); there != here;)
    {
        auto pass = _passes.find(there);
        if (pass == _passes.end())  // the way leads back first
        {
            auto back = _passes.find(here);
            // If the start has no pass either, the goal is all there is to aim at.
            return back == _passes.end() ? to : back->second.lantern + back->second.out * BESIDE;
        }
        next = pass->second.lantern - pass->second.out * BESIDE;
        there = pass->second.before;
    }
    return next;
}

void WorldMapManager::HandleDataLoaded()
{
    HoldWhileCovered().Forget();  // a team that comes back from a dungeon may stand among enemies
    FindPasses();
    auto& past = DataManager::Transitioned();
    auto* chunk = ChunkToBeginIn();
    // HasGoneToDungeon is only read here. SpawnInitialHeroesAsync clears it, so this choice must
    // come before that call. The chunk's id is used up at once, and if no chunk has it, the usual
    // one remains.
    if (past.HasGoneToDungeon && !past.IsOnDungeonScrollMode)
        if (auto* left = GetWorldMapChunk(std::exchange(past.DungeonGoneToBelongedMapAreaId, "")))
            chunk = left;
    // OnUpdate shows nothing until the heroes are there, so the ground under them has to be shown
    // here.
    if (chunk)
        chunk->Show();
    SpawnInitialStuffAsync().Forget();
}

Task<> WorldMapManager::SpawnInitialStuffAsync()
{
    // The team comes first, because a random chest's place is measured from the team's middle, or
    // from (0, 0) without a team.
    co_await SpawnInitialHeroesAsync();
    if (DataManager::Local<MapData>().HasOutBasePortalGate())
        _portals.SpawnOutAndInBasePortalGates(DataManager::Local<MapData>().SavedOutBasePortalGatePosition());
    TreasureChestReward::ClaimLeftOpen();
    _chests.SpawnRandomChest();
}

void WorldMapManager::HandleEnemyDied(const EnemyModel& fallen)
{
    if (fallen.GetEntityType() == EntityType::Boss)
        _chests.SpawnBossChest(fallen.position);
}

// A new day may begin before the scene is ready.
void WorldMapManager::HandleNewDayReset()
{
    // If it does, nothing is lost: SpawnInitialStuffAsync asks for a chest once the team is there.
    if (hasSpawnedInitialHeroes)
        _chests.SpawnRandomChest();
}

// The camera has no place before the team is there.
void WorldMapManager::OnUpdate()
{
    if (auto* camera = Camera::Main(); camera && hasSpawnedInitialHeroes)
        ShowChunksAround(camera->VisibleArea());
}

void WorldMapManager::ShowChunksAround(const Box& view)
{
    bool isElsewhere = CameraManager::Instance().IsCameraViewLocked();  // then the team's own chunk must stay
    // This runs in every update, so Show and Hide are also called on chunks that are already in
    // that state and must bear the repetition.
    for (auto& part : _worldMapChunkSceneParts)
        if (Box chunk = part->Bounds(); view.Grown(SHOWN_WITHIN).Overlaps(chunk))
            part->Show();
        else if (!isElsewhere && !view.Grown(HIDDEN_BEYOND).Overlaps(chunk))
            part->Hide();
}

std::vector<std::string> WorldMapManager::GetActiveMapAreaIds() const
{
    std::vector<std::string> ids;
    for (auto* chunk : _activeWorldMapChunks)
        ids.push_back(chunk->Id());
    return ids;
}

// The story's quests

void WorldMapManager::ProvideForStoryQuest(const QuestConfigItem& quest)
{
    // The checks don't exclude each other; a quest gets everything that applies to it.
    auto& kind = QuestKind::Of(quest.questType);
    if (quest.questType == GameActionType::KillEnemy)
        EntitiesManager::Instance().RespawnBossInstantly(quest.targetId);
    if (kind.target == QuestTarget::Captive)
        GiveKeyFor(quest.targetId);
    if (quest.questType == GameActionType::ChallengeDungeon)
        GiveScroll();
    // Before the team is there, the chest is left to SpawnInitialStuffAsync, which asks for one
    // after the heroes.
    if (kind.place == QuestPlace::Chest && hasSpawnedInitialHeroes)
        _chests.SpawnRandomChest();
}

// The price of each cage names a key of its own, but any key opens any cage.
void WorldMapManager::GiveKeyFor(const std::string& captive)
{
    auto& wallet = DataManager::Local<WalletData>();
    if (auto cage = DataManager::Config().Find<WorldSaveHeroConfig>(captive);
        cage && !DataManager::Local<HeroesData>().HasHeroFragment(captive))
        for (auto& price : cage->requiredResourceData)
            if (int64_t missing = price.resourceNumber - wallet.GetResource(price.resourceType); missing > 0)
                wallet.AddResource({price.resourceType, 0, missing}, ResourceEarnSourceType::StoryQuest);
}

// For a player who has no dungeon scroll left.
void WorldMapManager::GiveScroll()
{
    auto& wallet = DataManager::Local<WalletData>();
    auto isOwned = [&](ResourceType type)
    { return Constant::IsResourceTypeByDungeonScroll(type) && wallet.GetResource(type) > 0; };
    // One scroll of any kind is enough to get none here.
    if (std::ranges::none_of(AllOf<ResourceType>(), isOwned))
        wallet.AddResource({ResourceType::LostCityScrollRare, 0, 1}, ResourceEarnSourceType::StoryQuest);
}

Vec2 WorldMapManager::GetPositionForQuestToTarget(const QuestConfigItem& quest) const
{
    return WorldMapPrey::PlaceFor(quest);
}

// Gates

namespace
{
// The gate lookups differ only in the function they pass in. A missing chunk gives (0, 0), just
// what callers such as FindPasses take for "no such gate".
Vec2 PositionIn(const WorldMapChunk* chunk, Vec2 (*positionOf)(const SceneObject&, std::string_view),
                const std::string& id)
{
    return chunk ? positionOf(chunk->Object(), id) : Vec2{};
}

// Collects from all chunks, also hidden ones.
auto Gather(auto& parts, auto dataOf)
{
    // This only asks for the type of the list; front() isn't run, so an empty list of parts is
    // allowed and gives an empty result.
    decltype(dataOf(parts.front()->Object())) all;
    for (auto& part : parts)
        std::ranges::move(dataOf(part->Object()), std::back_inserter(all));
    return all;
}
}

Vec2 WorldMapManager::GetFogGatePosition(const std::string& chunkId, const std::string& fogId) const
{
    return PositionIn(GetWorldMapChunk(chunkId), MapGates::GetFogGatePosition, fogId);
}

Vec2 WorldMapManager::GetSaveHeroPosition(const std::string& chunkId, const std::string& gateId) const
{
    return PositionIn(GetWorldMapChunk(chunkId), MapGates::GetSaveHeroGatePosition, gateId);
}

Vec2 WorldMapManager::GetBuildingPosition(const std::string& chunkId, const std::string& buildingId) const
{
    return PositionIn(GetWorldMapChunk(chunkId), MapGates::GetBuildingGatePosition, buildingId);
}

Vec2 WorldMapManager::GetTeleportPortalPosition(const std::string& chunkId, const std::string& portalId) const
{
    return PositionIn(GetWorldMapChunk(chunkId), MapGates::GetTeleportGatePosition, portalId);
}

std::vector<TeleportGateData> WorldMapManager::GetTeleportGatesData() const
{
    return Gather(_worldMapChunkSceneParts, MapGates::GetTeleportGatesData);
}

std::vector<DungeonGateData> WorldMapManager::GetDungeonGatesData() const
{
    return Gather(_worldMapChunkSceneParts, MapGates::GetDungeonGatesData);
}

// Rest stations

const MapRestStation* WorldMapManager::CampAt(Vec2 place) const
{
    // Empty references are passed over, and the first station that holds the place wins.
    auto found = std::ranges::find_if(_restStations, [&](auto& station) { return station && station->Holds(place); });
    return found == _restStations.end() ? nullptr : found->Get();
}

bool WorldMapManager::CanRestAt(Vec2 place) const
{
    // Stricter than CampAt: a camp beside a hurt boss is still a camp, but no place to rest.
    auto* camp = CampAt(place);
    return camp && !camp->IsBesideHurtBoss();
}

// A hidden chunk has no fog yet. It would close behind who has strolled in: he could shoot at heroes who can't get at
// him.
bool WorldMapManager::CanStrollTo(Vec2 place) const
{
    // A place outside all chunks is allowed; what is ruled out is a chunk that isn't on the active
    // list.
    auto* chunk = ChunkAt(place);
    return !chunk || std::ranges::find(_activeWorldMapChunks, chunk) != _activeWorldMapChunks.end();
}

// Once the village's statue shines, no enemy returns to the village.
bool WorldMapManager::CanEnemyComeBackTo(Vec2 home) const
{
    return !DataManager::Local<MapData>().HasUnlockedBaseMainBuilding() || ChunkAt(home) != GetWorldMapChunk(VILLAGE);
}

// The statue's light drives out the enemies in the village.
void WorldMapManager::HandleBaseMainBuildingLit()
{
    auto& entities = EntitiesManager::Instance();
    // The loop goes over a copy, because removing entities may change the list. What counts is
    // where an enemy belongs, not where it is: one that has chased the team out of the village
    // goes too, while one from elsewhere that has come in stays.
    for (auto& enemy : std::vector(entities.EnemyModels()))
        if (auto* body = enemy->body.Get(); body && !CanEnemyComeBackTo(enemy->originalPosition))
        {
            // The effect comes before the removal, while the enemy's position can still be read.
            Effects::ShowAndPlay(Constant::GetEntityExplosionEffectName(EntityType::Enemy), enemy->position);
            entities.RemoveEntity(*body);
        }
}

// A place in the leader's camp, if possible one where no face is hidden. In a full camp the heroes make room for each
// other.
Vec2 WorldMapManager::GetRestRandomHeroMoveToPosition(Vec2 start) const
{
    // The camp is the one around the leader, not the one around start; start decides only while
    // there is no leader.
    auto& leader = EntitiesManager::Instance().MainHeroModel();
    auto* camp = CampAt(leader ? leader->position : start);
    auto places = camp ? camp->RandomHeroMoveToPositions() : std::vector<Vec2>(), free = places;
    std::erase_if(free, WorldMapTeam::HidesAFace);
    // Of five places with two hiding a face, one of the other three is picked; if all five hide
    // one, any of the five will do. Without places the hero stays at start.
    auto& choice = free.empty() ? places : free;
    return choice.empty() ? start : Random::Pick(choice);
}

// The team on the map

// After a dungeon the team stands where it went in.
Task<> WorldMapManager::SpawnInitialHeroesAsync()
{
    auto& past = DataManager::Transitioned();
    // Taking the flag away makes the return count once: a later call, as when the player gives up
    // the map, begins at home.
    bool isBack = std::exchange(past.HasGoneToDungeon, false);
    auto points = isBack ? past.LastStandDungeonPositions : std::vector<Vec2>();
    if (auto* chunk = ChunkToBeginIn(); chunk && points.empty())
        points = chunk->RandomHeroSpawnPositions();
    // The last resort is this object's own place. From here on there is at least one point, which
    // front() and the random choice below need.
    if (points.empty())
        points = {Object().Position()};
    // The points keep their order in a circle and just begin elsewhere: A, B, C, D may become C,
    // D, A, B.
    std::ranges::rotate(points, points.begin() + Random::Range(0, int32_t(points.size())));
    // This must be read before the next line moves the points away.
    HeroesControlManager::Instance().IsInRestStation = CanRestAt(points.front());
    co_await WorldMapTeam::Appear(std::move(points), Life());
    co_await Until([] { return !Scatter::IsAtWork(); }, Life());  // the cover lifts when the land is dressed
    hasSpawnedInitialHeroes = true;
}

void WorldMapManager::HandleGiveUpMapTriggered()
{
    auto beginAtHome = [this]
    {
        // The old heroes have to go first, because SpawnInitialHeroesAsync adds a team without
        // removing one.
        EntitiesManager::Instance().RemoveAllHeroes();
        return SpawnInitialHeroesAsync();
    };
    SceneManager::LoadFakeSceneAsync(beginAtHome, 500).Forget();
}

// The new leader stands where the old one did. In a camp the other heroes stroll about.
Task<> WorldMapManager::HandleHeroTeamPickUpdated()
{
    auto& entities = EntitiesManager::Instance();
    if (!entities.MainHeroModel())
        co_return;
    // The place is copied now, because the next line removes the leader it belongs to.
    Vec2 old = entities.MainHeroModel()->position;
    entities.RemoveAllHeroes();
    if (!CampAt(old))
        co_return co_await WorldMapTeam::Appear(NavigationManager::PlacesAround(old), Life());
    // The heroes are created one after another, so each place is chosen with the earlier ones
    // already there. Until the new leader exists, the camp is found from the old leader's place.
    for (auto& hero : WorldMapTeam::InOrder())
        co_await entities.CreateHeroAsync(hero->id, hero->level, MovementStrategyType::Spread,
                                          hero->isLeader ? old : GetRestRandomHeroMoveToPosition(old), Life());
}

// The message is taken by value, because the task outlives the call that delivered it and reads it
// after waiting.
Task<> WorldMapManager::HandleSingleHeroSpawned(SingleHeroSpawnedMessage message)
{
    auto& entities = EntitiesManager::Instance();
    auto record = DataManager::Local<HeroesData>().FindHero(message.HeroId);
    bool isThere =
        std::ranges::any_of(entities.Heroes(), [&](auto* hero) { return hero->Model().entityId == message.HeroId; });
    // Nothing is created if the hero is already on the map, isn't owned, or has no leader to join.
    if (isThere || !record || !entities.MainHeroModel())
    {
        if (message.Callback)
            message.Callback();  // the caller must not wait for ever
        co_return;
    }
    auto& leader = *entities.MainHeroModel();
    Vec2 place = NavigationManager::PlacesAround(leader.position).front();
    // A given position is where the hero starts out, and the place beside the leader goes along
    // with it. (0, 0) means that none was given, and the hero appears beside the leader at once.
    if (message.Position != Vec2{})
    {
        co_await entities.CreateHeroSaveAsync(message.HeroId, record->level, leader.GetMovementStrategyType(),
                                              message.Position, place, Life(), message.Callback);
        co_return;
    }
    PoolManager::Take(VFXKey::PORTAL_HERO_APPEAR_EFFECT_ID, place);
    co_await entities.CreateHeroAsync(message.HeroId, record->level, leader.GetMovementStrategyType(), place, Life());
}

// Portals

Vec2 WorldMapManager::BasePortalGatePosition() const
{
    // Gives (0, 0) if the village is missing or is not a WorldMapBaseChunk.
    auto* village = dynamic_cast<WorldMapBaseChunk*>(GetWorldMapChunk(VILLAGE));
    return village ? village->BasePortalGatePosition() : Vec2{};
}

// A portal leads to the other one, and on the small map a tap on a portal leads there. A team that goes back to where
// it came from needs the pair no more.
void WorldMapManager::HandlePortalTriggered(const PortalTriggeredMessage& message)
{
    switch (message.PortalTriggerType)
    {
    case PortalTriggerType::TriggerPortalButton:
        return OpenPortals();
    case PortalTriggerType::TriggerOutBasePortalGate:
    case PortalTriggerType::TriggerInBasePortalGateInMinimap:
        return _portals.RunTeleportToPositionAsync(BasePortalGatePosition(), Life()).Forget();
    case PortalTriggerType::TriggerInBasePortalGate:
        return _portals.RunTeleportToOutBaseAsync(true, Life()).Forget();
    case PortalTriggerType::TriggerOutBasePortalGateInMinimap:
        // A tap on the small map can come from anywhere, so a team in a rest station is taken to
        // be at home. Elsewhere the pair isn't treated as used up.
        bool isBackFromHome = HeroesControlManager::Instance().IsInRestStation;
        return _portals.RunTeleportToOutBaseAsync(isBackFromHome, Life()).Forget();
    }
}

// Behind the team: there the portal's sign hides no face.
void WorldMapManager::OpenPortals()
{
    auto middle = WorldMapTeam::Middle();
    if (!middle)
        return;
    float behind = 0;
    // Finds how far the hindmost hero stands above the middle, never less than 0 or more than 2.
    // Offsets of 0.5, -1 and 1.3 leave 1.3; another hero at 5 raises it to 2 and no further, so a
    // straggler can't drag the portal away.
    for (auto* hero : EntitiesManager::Instance().Heroes())
        behind = std::clamp(hero->Position().y - middle->y, behind, TEAM_REACH);
    Vec2 way{0, behind + PortalConstant::OUT_BASE_PORTAL_GATE_HEIGHT_OFFSET};
    _portals.SpawnOutAndInBasePortalGates(NavigationManager::WithinSightOf(*middle, way));
}

void WorldMapManager::HandleTeleportationSelected(const TeleportationSelectedMessage& message)
{
    // An unknown chunk or portal gives (0, 0), and the team stays where it is. Otherwise it is
    // sent to a point 1.6 units below the portal.
    if (Vec2 portal = GetTeleportPortalPosition(message.ChunkId, message.PortalId); portal != Vec2{})
        _portals.RunTeleportToPositionAsync(portal + BEFORE_A_PORTAL, Life()).Forget();
}
