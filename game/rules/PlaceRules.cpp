#include "game/rules/PlaceRules.h"

#include "engine/content/Templates.h"
#include "game/config/PlayerTables.h"
#include "game/config/TableFiles.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"
#include "game/core/SceneManager.h"
#include "game/gameplay/gates/FogGate.h"
#include "game/gameplay/gates/NPCExchangeGate.h"
#include "game/gameplay/gates/SaveHeroGate.h"
#include "game/gameplay/gates/TeleportGate.h"
#include "game/rules/Findings.h"

namespace
{
template<class T> auto RowsOf()
{
    std::vector<std::string> reportedBefore;
    auto table = ReadTableFile<T>(reportedBefore);
    return table ? table->items : decltype(table->items)();
}

class Comparison : Findings
{
public:
    explicit Comparison(std::vector<std::string>& problems) : Findings(problems) {}

    void Run()
    {
        for (auto* scene :
             {SceneName::TUTORIAL_MAP_SCENE_NAME, SceneName::DUNGEON_MAP_SCENE_NAME,
              SceneName::GOLDEN_CHALLENGE_MAP_SCENE_NAME, SceneName::TOWER_TRIAL_CHALLENGE_MAP_SCENE_NAME})
            Expect(Templates::HasScene(scene), "content/scenes/{}.txt is missing", scene);
        auto scene = LoadContent(SCENE);
        auto camera = FindAll(scene, "CameraRig");
        auto map = FindAll(LoadContent(MINIMAP), "RegionSheet");
        for (auto& line : scene)
            if (line.Value() == "chunk_place")
                for (auto& region : line.children)
                {
                    LookAt(region.Value(1), region.Value());
                    ExpectInside(line, camera, "from", "to");
                    ExpectInside(line, map, "worldMapViewMinOrigin", "worldMapViewMaxOrigin");
                }
        for (auto& region : RowsOf<WorldZoneConfig>())
            ExpectAll<WorldZoneConfig>(region, region.zoneItems, &ZoneItem::zoneId);
        for (auto& region : RowsOf<WorldFogConfig>())
            ExpectAll<WorldFogConfig>(region, region.fogItems, &FogItem::fogId);
        for (auto& captive : RowsOf<WorldSaveHeroConfig>())
            ExpectPlace<WorldSaveHeroConfig>(captive.gateId);
        for (auto& trader : RowsOf<WorldNPCExchangeConfig>())
            ExpectPlace<WorldNPCExchangeConfig>(trader.npcExchangeId);
        for (auto& portal : RowsOf<WorldTeleportPortalConfig>())
            ExpectPlace<WorldTeleportPortalConfig>(portal.id);
        for (auto& building : RowsOf<WorldBuildingConfig>())
            ExpectPlace<WorldBuildingConfig>(ToText(building.buildingType));
        for (auto& [table, places] : _withoutRow)
            for (auto& [name, place] : places)
                Expect(false, "{}: {} has no row in {}", place, name, table);
        if (!HasFound())  // otherwise the quests would report the same gaps again
        {
            CheckQuests<StoryQuestConfig>();
            CheckQuests<DailyQuestConfig>();
            CheckQuests<WeeklyQuestConfig>();
        }
    }

private:
    static constexpr float REGION = 36;  // units; the width and height of a region

    const std::string SCENE = Files::ContentFolder() + "/scenes/WorldMap.txt";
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
            Expect(at.x >= low.x && at.y >= low.y && at.x + REGION <= high.x && at.y + REGION <= high.y,
                   "{}:{}: this region lies outside of {}, whose corners are {} and {}", SCENE, region.number,
                   component.word, from, to);
        }
    }

    void LookAt(const std::string& region, const std::string& key)
    {
        auto& area = Templates::Instantiate(key, nullptr, false);
        auto& here = _regions[region];
        auto expectWithin = [&](Vec2 at, const std::string& what, const std::string& place)
        {
            Expect(Box{{}, {REGION, REGION}}.Contains(area.ToLocal(at)), "{}: {} lies outside of its region", place,
                   what);
        };
        auto note = [&]<class Table, class Part>(const std::string& before, auto&& nameOf)
        {
            for (auto* part : area.GetAllInChildren<Part>(true))
            {
                std::string name = nameOf(*part), place = Templates::PlaceOf(key, part->Object().Name());
                here.insert(name);
                _withoutRow[ClassName<Table>()][before + name] = place;
                expectWithin(part->Object().Position(), name, place);
            }
        };
        auto ownName = [](auto& part) { return part.Object().Name(); };
        note.template operator()<WorldZoneConfig, MapZone>(region + " ", ownName);
        note.template operator()<WorldFogConfig, MapFog>(region + " ", ownName);
        note.template operator()<WorldSaveHeroConfig, SaveHeroGate>("", ownName);
        note.template operator()<WorldNPCExchangeConfig, NPCExchangeGate>("", ownName);
        note.template operator()<WorldTeleportPortalConfig, TeleportGate>("", ownName);
        note.template operator()<WorldBuildingConfig, BuildingGate>("", [](auto& gate)
                                                                    { return ToText(gate.BuildingType()); });
        for (auto* part : area.GetAllInChildren<MapArea>(true))
            for (Vec2 chest : part->ChestSpawnPositions())
                expectWithin(chest, "a place for chests", Templates::PlaceOf(key, ""));
        area.Destroy();
    }

    template<class T> void ExpectPlace(const std::string& row)
    {
        Expect(_withoutRow[ClassName<T>()].erase(row) > 0, "{}: {}: the map has no place for it", ClassName<T>(), row);
    }

    template<class T> void ExpectAll(const auto& region, const auto& rows, auto name)
    {
        bool isOnMap = _regions.contains(region.chunkId);
        Expect(isOnMap, "{}: {}: the map has no such region", ClassName<T>(), region.chunkId);
        for (auto& row : rows)
            if (isOnMap)
                ExpectPlace<T>(region.chunkId + " " + row.*name);
    }

    template<class T> void CheckQuests()
    {
        for (auto& quest : RowsOf<T>())
            Expect(quest.chunkViewId.empty() || _regions[quest.chunkViewId].contains(quest.targetViewId),
                   "{}: {}: there is no {} in {}", ClassName<T>(), quest.id, quest.targetViewId, quest.chunkViewId);
    }

    std::map<std::string, std::set<std::string>> _regions;  // the names of everything that stands in each region
    // For each table: the things on the map whose row was not found yet, and the lines that put them there.
    std::map<std::string_view, std::map<std::string, std::string>> _withoutRow;
};
}

void PlaceRules::Check(std::vector<std::string>& problems)
{
    if (problems.empty())  // otherwise the files have mistakes that must be mended first
        Comparison(problems).Run();
}
