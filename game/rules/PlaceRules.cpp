/*
 * Compares what stands on the maps with what the tables name, for most things in both directions.
 * Each region or street is instantiated from its template under one inactive stage, and LookAt
 * notes its things in shared maps by region, name and table. Comparing a row then erases its
 * entry, so what is left over has no row and is reported. ExpectWays walks the land from the first
 * starting place to see that each goal can be reached. Quests come last, because they look up the
 * noted places and follow pointers that earlier checks must have proved.
 */
#include "game/rules/PlaceRules.h"

#include "engine/base/AtEnd.h"
#include "engine/content/Templates.h"
#include "game/config/PlayerTables.h"
#include "game/config/TableFiles.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"
#include "game/core/GameActionType.h"
#include "game/core/SceneManager.h"
#include "game/gameplay/WorldMapChunk.h"
#include "game/gameplay/gates/DungeonGate.h"
#include "game/gameplay/gates/FogGate.h"
#include "game/gameplay/gates/NPCExchangeGate.h"
#include "game/gameplay/gates/NPCPackGate.h"
#include "game/gameplay/gates/SaveHeroGate.h"
#include "game/gameplay/gates/TeleportGate.h"
#include "game/modes/ModeConstant.h"
#include "game/modes/TutorialMapChunk.h"
#include "game/rules/Findings.h"
#include "game/rules/OpenLand.h"

namespace
{
constexpr float REGION = 36;  // units; the width and height of a region
constexpr float BESIDE = 1;   // units; who gets that near to a thing can use it

// Reads the table afresh at each call and returns its rows by value. Complaints about the reading
// go into a local list that is dropped, and a table that cannot be read counts as one without
// rows.
template<class T> auto RowsOf()
{
    std::vector<std::string> reportedBefore;
    auto table = ReadTableFile<T>(reportedBefore);
    return table ? table->items : decltype(table->items)();
}

// Where the team goes, and how far to the sides anything there will do.

Vec2 PlaceOf(const Component& part)
{
    return part.Object().Position();
}
// Overload resolution prefers this one for a MapFog, so a fog's goal and noted place are those of
// its gate and not of the fog itself.
Vec2 PlaceOf(const MapFog& fog)
{
    return fog.FogGate().Position();
}

float WidthOf(const Component&)
{
    return BESIDE;
}
float WidthOf(const MapZone& zone)
{
    // The first outline point serves as the reach to the sides: x = -4 gives 4, while 0.3 or a
    // zone without sections gives the least reach of 1.
    return std::max(zone.sections.empty() ? 0 : std::abs(zone.sections.front().point.x), BESIDE);
}

// Whether a zone can hold this enemy, tree or crystal.
bool Holds(ConfinedAreaType zone, const std::string& id)
{
    using enum ConfinedAreaType;
    // The first character decides: "41" fits only a Tree zone, "52" only a Crystal zone, and "17"
    // either an Enemy or a Boss zone.
    return id.starts_with('4') ? zone == Tree : id.starts_with('5') ? zone == Crystal : zone == Enemy || zone == Boss;
}

class Comparison : Findings
{
public:
    explicit Comparison(std::vector<std::string>& problems) : Findings(problems) {}

    void Run()
    {
        _stage.SetActive(false);
        // _areas and the goals hold bare pointers into the stage, so it may only be destroyed
        // after the last check has run.
        AtEnd clear{[this] { _stage.Destroy(); }};
        for (auto* scene :
             {SceneName::TUTORIAL_MAP_SCENE_NAME, SceneName::DUNGEON_MAP_SCENE_NAME,
              SceneName::GOLDEN_CHALLENGE_MAP_SCENE_NAME, SceneName::TOWER_TRIAL_CHALLENGE_MAP_SCENE_NAME})
            Expect(Templates::HasScene(scene), "content/scenes/{}.txt is missing", scene);
        // Both looks must come before the comparisons: they fill _areas, _places and _withoutRow,
        // and a row compared earlier would find no entry to erase.
        LookAtValley();
        LookAtFirstNight();
        CompareAreas<WorldZoneConfig, WorldFogConfig>();
        CompareAreas<TutorialZoneConfig, TutorialFogConfig>();
        for (auto& captive : RowsOf<WorldSaveHeroConfig>())
            ExpectPlace<WorldSaveHeroConfig>(captive.gateId);
        for (auto& captive : RowsOf<TutorialSaveHeroConfig>())
            ExpectPlace<TutorialSaveHeroConfig>(captive.gateId);
        for (auto& trader : RowsOf<WorldNPCExchangeConfig>())
            ExpectPlace<WorldNPCExchangeConfig>(trader.npcExchangeId);
        for (auto& portal : RowsOf<WorldTeleportPortalConfig>())
            ExpectPlace<WorldTeleportPortalConfig>(portal.id);
        for (auto& building : RowsOf<WorldBuildingConfig>())
            ExpectPlace<WorldBuildingConfig>(ToText(building.buildingType));
        for (auto& dungeon : RowsOf<DungeonZoneConfig>())  // most dungeons are entered from the village
            _withoutRow[ClassName<DungeonZoneConfig>()].erase(dungeon.dungeonId);
        for (auto& [table, places] : _withoutRow)
            for (auto& [name, place] : places)
                Expect(false, "{}: {} has no row in {}", place, name, table);
        CompareTrials();
        if (!HasFound())  // otherwise the quests would report the same gaps again
        {
            CheckQuests<StoryQuestConfig>();
            CheckQuests<DailyQuestConfig>();
            CheckQuests<WeeklyQuestConfig>();
        }
        // Asks again, since the quest checks may have found something. A named region that passed
        // them was built by LookAt, so the way of the story can follow its _areas pointer.
        if (!HasFound())
            CheckWayOfStory();
    }

private:
    const std::string SCENE = Files::ContentFolder() + "/scenes/WorldMap.txt";
    const std::string NIGHT = Files::ContentFolder() + "/scenes/TutorialMap.txt";
    const std::string MINIMAP = Files::ContentFolder() + "/templates/windows/minimap.txt";

    static std::vector<ContentLine> FindAll(const std::vector<ContentLine>& lines, std::string_view word)
    {
        std::vector<ContentLine> found;
        for (auto& line : lines)
            if (line.word == word)
                found.push_back(line);
            else
                std::ranges::copy(FindAll(line.children, word), std::back_inserter(found));
        return found;
    }

    static Vec2 Point(const ContentLine& line, const char* field)
    {
        Vec2 point;
        Fields f = Fields::Reader(line.fields, Fields::For::Content);
        f.Add(field, point);
        return point;
    }

    // A component that shows the valley must show this region, too.
    void ExpectInside(const ContentLine& region, const std::vector<ContentLine>& components, const char* from,
                      const char* to)
    {
        Vec2 at = Point(region, "at");
        for (auto& component : components)
        {
            Vec2 low = Point(component, from), high = Point(component, to);
            // "at" is the lower corner. A region at (36, 0) reaches to (72, 36), so the
            // component's corners must lie at or beyond these two points.
            Expect(at.x >= low.x && at.y >= low.y && at.x + REGION <= high.x && at.y + REGION <= high.y,
                   "{}:{}: this region lies outside of {}, whose corners are {} and {}", SCENE, region.number,
                   component.word, from, to);
        }
    }

    // Something that the team goes to.
    struct Goal
    {
        Vec2 at;
        float width;
        std::string what;               // with its line
        SceneObject* object = nullptr;  // none for a bare place
    };
    // A region of the valley, or the street of the first night.
    struct Area
    {
        SceneObject* object;
        std::vector<Goal> goals;
        std::vector<Vec2> starts;  // where a team begins
    };

    void LookAtValley()
    {
        auto scene = LoadContent(SCENE);
        auto camera = FindAll(scene, "CameraRig");
        auto map = FindAll(LoadContent(MINIMAP), "RegionSheet");
        std::vector<Area> regions;
        std::set<std::pair<float, float>> taken;
        for (auto& line : scene)
            if (line.Value() == "chunk_place")
                for (auto& region : line.children)
                {
                    // The place belongs to the outer line, but the name and template to the child.
                    // Two children of one line would share a corner, and the second would be
                    // reported as lying on the first.
                    Vec2 at = Point(line, "at");
                    Expect(taken.emplace(at.x, at.y).second, "{}:{}: another region lies here, too", SCENE,
                           line.number);
                    ExpectInside(line, camera, "from", "to");
                    ExpectInside(line, map, "worldMapViewMinOrigin", "worldMapViewMaxOrigin");
                    regions.push_back(LookAt<WorldMapChunk, WorldZoneConfig, WorldFogConfig, WorldSaveHeroConfig>(
                        region.Value(1), region.Value(), at));
                    for (auto& goal : regions.back().goals)
                        Expect(Box{at, {REGION, REGION}}.Contains(goal.at), "{} lies outside of its region", goal.what);
                }
        // Called once after the loop, because the walk starts in one region and crosses into
        // others; the walls of all of them must be added first.
        ExpectWays(scene, regions);
    }

    void LookAtFirstNight()
    {
        auto scene = LoadContent(NIGHT);
        // Each street gets a land and a walk of its own. A row whose chunkId no line carries is
        // passed over here and reported by CompareAreas, as _areas has no entry for it.
        for (auto& street : RowsOf<TutorialZoneConfig>())
            for (auto& line : scene)
                if (line.Value(1) == street.chunkId)
                    ExpectWays(scene,
                               {LookAt<TutorialMapChunk, TutorialZoneConfig, TutorialFogConfig, TutorialSaveHeroConfig>(
                                   street.chunkId, line.Value(), Point(line, "at"))});
    }

    // Builds one area at its place in the scene and notes what a table or quest can name in it.
    // The goals and starts are returned for ExpectWays, while the shared maps keep the rest.
    template<class Chunk, class Zones, class Fogs, class Captives>
    Area LookAt(const std::string& id, const std::string& key, Vec2 at)
    {
        auto& corner = SceneObject::Create(id, &_stage);
        corner.SetPosition(at);
        Area area{&Templates::Instantiate(key, &corner, false), {}, {}};
        _areas[id] = area.object;
        auto note = [&]<class Table, class Part>(const std::string& before, auto&& nameOf)
        {
            for (auto* part : area.object->GetAllInChildren<Part>(true))
            {
                auto& object = part->Object();
                std::string name = nameOf(*part), place = Templates::PlaceOf(key, object.Name());
                _places[id][name] = PlaceOf(*part);
                bool isNew = _withoutRow[ClassName<Table>()].try_emplace(before + name, place).second;
                // The entry for the row is already made, so the building can still be matched by
                // its type. Only the test for doubles and the goal are skipped.
                if (name != object.Name())  // a portal is also one of several buildings
                    continue;
                Expect(isNew, "{}: {} is on the map twice", place, name);
                area.goals.push_back({PlaceOf(*part), WidthOf(*part), place + ": " + name, &object});
            }
        };
        auto ownName = [](auto& part) { return part.Object().Name(); };
        // Zone and fog ids are matched within their region, so the region's id goes in front: zone
        // 3 of region 12 is noted as "12 3", which CompareAreas builds again from the row. The
        // gates are matched over the whole map and need no prefix.
        note.template operator()<Zones, MapZone>(id + " ", ownName);
        note.template operator()<Fogs, MapFog>(id + " ", ownName);
        note.template operator()<Captives, SaveHeroGate>("", ownName);
        note.template operator()<WorldNPCExchangeConfig, NPCExchangeGate>("", ownName);
        note.template operator()<WorldTeleportPortalConfig, TeleportGate>("", ownName);
        note.template operator()<DungeonZoneConfig, DungeonGate>("", ownName);
        note.template operator()<WorldBuildingConfig, BuildingGate>("", [](auto& gate)
                                                                    { return ToText(gate.BuildingType()); });
        for (auto* gate : area.object->GetAllInChildren<OwnHeroNPCPackGate>(true))
            Expect(std::ranges::count(RowsOf<NpcPackConfig>(), gate->PackId(), &NpcPackData::id),
                   "{}: {} offers a pack {} that is not in NpcPackConfig",
                   Templates::PlaceOf(key, gate->Object().Name()), gate->Object().Name(), gate->PackId());
        auto* chunk = area.object->Get<Chunk>();
        Expect(chunk, "{}: it is no {}", Templates::PlaceOf(key, ""), ClassName<Chunk>());
        // Without its chunk the area has no starts or chests, but its other goals and its walls
        // still take part in the walk.
        if (!chunk)
            return area;
        area.starts = chunk->RandomHeroSpawnPositions();
        // A start is a goal as well, since the walk sets out from just one of them and must be
        // able to get to the rest.
        for (Vec2 start : area.starts)
            area.goals.push_back({start, BESIDE, Templates::PlaceOf(key, "") + ": a place where the team begins"});
        for (Vec2 chest : chunk->ChestSpawnPositions())
            area.goals.push_back({chest, BESIDE, Templates::PlaceOf(key, "") + ": a place for chests"});
        return area;
    }

    // The team must get to everything, and nothing may stand in something else.
    void ExpectWays(const std::vector<ContentLine>& scene, const std::vector<Area>& areas)
    {
        OpenLand land(scene);
        for (auto& area : areas)
            land.AddWalls(*area.object);
        // One start is enough for all areas. If none has any, nothing is ever marked and each goal
        // is reported as out of reach.
        if (auto first = std::ranges::find_if(areas, [](auto& area) { return !area.starts.empty(); });
            first != areas.end())
            land.WalkFrom(first->starts.front());
        for (auto& area : areas)
            for (auto& goal : area.goals)
            {
                Expect(land.IsReached(goal.at, goal.width), "{} lies where nobody gets to", goal.what);
                // A wall around a goal is allowed if it belongs to the goal's own object, such as
                // the walls of a building. A bare place has no object and may stand in no wall of
                // its area.
                for (auto* wall : OpenLand::WallsOf(*area.object))
                    Expect(!wall->Contains(goal.at) || (goal.object && wall->Object().IsBelow(*goal.object)),
                           "{} stands in {}", goal.what, wall->Object().Name());
            }
    }

    template<class T> void ExpectPlace(const std::string& row)
    {
        // erase returns 0 if the map never had the entry, and also if an earlier row with the same
        // id has already taken it, so a doubled row is reported, too.
        Expect(_withoutRow[ClassName<T>()].erase(row) > 0, "{}: {}: the map has no place for it", ClassName<T>(), row);
    }

    template<class Zones, class Fogs> void CompareAreas()
    {
        auto isOnMap = [&]<class T>(const std::string& id)
        {
            // Callers go on only if this holds, since operator[] would otherwise add a null
            // region.
            Expect(_areas.contains(id), "{}: {}: the map has no such region", ClassName<T>(), id);
            return _areas.contains(id);
        };
        for (auto& row : RowsOf<Zones>())
            if (isOnMap.template operator()<Zones>(row.chunkId))
            {
                ExpectZones(fmt::format("{}: {}", ClassName<Zones>(), row.chunkId), row.zoneItems,
                            *_areas[row.chunkId]);
                for (auto& zone : row.zoneItems)
                    _withoutRow[ClassName<Zones>()].erase(row.chunkId + " " + zone.zoneId);
            }
        for (auto& row : RowsOf<Fogs>())
            if (isOnMap.template operator()<Fogs>(row.chunkId))
                for (auto& fog : row.fogItems)
                    ExpectPlace<Fogs>(row.chunkId + " " + fog.fogId);
    }

    void ExpectZones(const std::string& who, const std::vector<ZoneItem>& rows, const SceneObject& place)
    {
        auto zones = place.GetAllInChildren<MapZone>(true);
        for (auto& row : rows)
        {
            // Past this search zone may be the end. Each entity test asks for that first, which
            // keeps it from being followed and leaves one report for the missing zone.
            auto zone = std::ranges::find(zones, row.zoneId, [](auto* one) { return one->ZoneId(); });
            Expect(zone != zones.end(), "{} {}: the map has no place for it", who, row.zoneId);
            for (auto& entity : row.zoneSpawnedEntitiesInfo)
                Expect(zone == zones.end() || Holds((*zone)->confinedAreaType, entity.spawnedEntityId),
                       "{} {}: {} does not belong there", who, row.zoneId, entity.spawnedEntityId);
        }
    }

    void CompareTrials()
    {
        // Templates already built, by key; null marks a missing one. Rows that share a floor, as
        // all stages do with Golden_Vault, are compared with the same instance.
        std::map<std::string, SceneObject*> floors;
        auto compare = [&](const std::string& who, const std::vector<ZoneItem>& zones, const std::string& key)
        {
            Expect(Templates::Exists(key), "{}: there is no template {}", who, key);
            if (auto [floor, isNew] = floors.try_emplace(key); isNew && Templates::Exists(key))
                floor->second = &Templates::Instantiate(key, &_stage, false);
            if (floors[key])
                ExpectZones(who, zones, *floors[key]);
        };
        for (auto& dungeon : RowsOf<DungeonZoneConfig>())
            for (auto& floor : dungeon.dungeonFloorZoneItems)
                compare(fmt::format("DungeonZoneConfig: {} {}", dungeon.dungeonId, floor.floorId), floor.zoneItems,
                        Constant::GetDungeonFloorObjectId(dungeon.dungeonId, std::atoi(floor.floorId.c_str())));
        for (auto& tower : RowsOf<TowerTrialChallengeZoneConfig>())
            for (auto& floor : tower.towerTrialChallengeFloorZoneItems)
                compare("TowerTrialChallengeZoneConfig: " + ToText(tower.towerTrialChallengeModeType), floor.zoneItems,
                        Constant::GetTowerTrialChallengeObjectFloorId(tower.towerTrialChallengeModeType));
        for (auto& stage : RowsOf<GoldenChallengeZoneConfig>())
            compare(fmt::format("GoldenChallengeZoneConfig: {}", stage.stageIndex), stage.zoneItems, "Golden_Vault");
    }

    template<class T> void CheckQuests()
    {
        // An unknown region gets an empty map from operator[], in which no target is found, so it
        // is reported like a missing thing. A quest without a region passes.
        for (auto& quest : RowsOf<T>())
            Expect(quest.chunkViewId.empty() || _places[quest.chunkViewId].contains(quest.targetViewId),
                   "{}: {}: there is no {} in {}", ClassName<T>(), quest.id, quest.targetViewId, quest.chunkViewId);
    }

    // The story may only lead to places that it has freed of their fogs.
    void CheckWayOfStory()
    {
        std::set<std::string> lifted;
        for (auto& quest : RowsOf<StoryQuestConfig>())
        {
            auto& region = quest.chunkViewId;
            // Added before the test below, so the quest that lifts a fog may itself point into it.
            // The ids have the same form on both sides: fog 2 of region 3 is "3_2".
            if (quest.questType == GameActionType::UnlockMapFog)
                lifted.insert(quest.targetId);
            for (auto* fog : region.empty() ? std::vector<MapFog*>() : _areas[region]->GetAllInChildren<MapFog>(true))
                Expect(!fog->Object().Get<FogLayer>()->Covers(_places[region][quest.targetViewId]) ||
                           lifted.contains(region + "_" + fog->FogId()),
                       "StoryQuestConfig: {}: {} in {} still lies in the fog", quest.id, quest.targetViewId, region);
        }
    }

    SceneObject& _stage = SceneObject::Create("places");  // holds all that is looked at; content may be checked in play
    std::map<std::string, SceneObject*> _areas;
    std::map<std::string, std::map<std::string, Vec2>> _places;  // of everything that stands in each area, by its name
    // For each table: the things on the map whose row was not found yet, and the lines that put them there.
    std::map<std::string_view, std::map<std::string, std::string>> _withoutRow;
};
}

// If entries are already there, nothing is compared and the list stays as it was.
void PlaceRules::Check(std::vector<std::string>& problems)
{
    if (problems.empty())  // otherwise the files have mistakes that must be mended first
        Comparison(problems).Run();
}
