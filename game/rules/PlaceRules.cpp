#include "game/rules/PlaceRules.h"

#include "engine/content/Templates.h"
#include "game/config/PlayerTables.h"
#include "game/config/TableFiles.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"
#include "game/gameplay/gates/FogGate.h"
#include "game/gameplay/gates/NPCExchangeGate.h"
#include "game/gameplay/gates/SaveHeroGate.h"
#include "game/gameplay/gates/TeleportGate.h"

#include <set>

namespace
{
using Names = std::set<std::string>;

template<class T> auto RowsOf()
{
    std::vector<std::string> reportedBefore;
    auto table = ReadTableFile<T>(reportedBefore);
    return table ? table->items : decltype(table->items)();
}

class Comparison
{
public:
    explicit Comparison(std::vector<std::string>& problems) : _problems(problems) {}

    void Run()
    {
        for (auto& chunk : RowsOf<WorldZoneConfig>())
        {
            for (auto& zone : chunk.zoneItems)
                Row<WorldZoneConfig>(chunk.chunkId + " " + zone.zoneId);
            LookAt(chunk.chunkId);
        }
        for (auto& chunk : RowsOf<WorldFogConfig>())
            for (auto& fog : chunk.fogItems)
                Row<WorldFogConfig>(chunk.chunkId + " " + fog.fogId);
        for (auto& captive : RowsOf<WorldSaveHeroConfig>())
            Row<WorldSaveHeroConfig>(captive.gateId);
        for (auto& trader : RowsOf<WorldNPCExchangeConfig>())
            Row<WorldNPCExchangeConfig>(trader.npcExchangeId);
        for (auto& portal : RowsOf<WorldTeleportPortalConfig>())
            Row<WorldTeleportPortalConfig>(portal.id);
        for (auto& [table, sides] : _tables)
        {
            for (auto& name : sides.rows)
                if (!sides.places.contains(name))
                    Report("{}: {}: the map has no place for it", table, name);
            for (auto& name : sides.places)
                if (!sides.rows.contains(name))
                    Report("{}: {} is on the map, but has no row", table, name);
        }
        CheckQuests<StoryQuestConfig>();
        CheckQuests<DailyQuestConfig>();
        CheckQuests<WeeklyQuestConfig>();
    }

private:
    struct Sides
    {
        Names rows, places;
    };

    template<class T> void Row(const std::string& name) { _tables[ClassName<T>()].rows.insert(name); }
    template<class T> void Place(const std::string& name) { _tables[ClassName<T>()].places.insert(name); }

    void LookAt(const std::string& chunk)
    {
        if (!Templates::Exists("chunk_" + chunk))
            return Report("WorldZoneConfig: {}: there is no template chunk_{}", chunk, chunk);
        auto& area = Templates::Instantiate("chunk_" + chunk, nullptr, false);
        auto& here = _places[chunk];
        auto forEach = [&]<class Part>(auto&& take)
        {
            for (auto* part : area.GetAllInChildren<Part>(true))
            {
                here.insert(part->Object().Name());
                take(*part);
            }
        };
        forEach.operator()<MapZone>([&](auto& zone) { Place<WorldZoneConfig>(chunk + " " + zone.ZoneId()); });
        forEach.operator()<MapFog>([&](auto& fog) { Place<WorldFogConfig>(chunk + " " + fog.FogId()); });
        forEach.operator()<SaveHeroGate>([&](auto& gate) { Place<WorldSaveHeroConfig>(gate.GateID()); });
        forEach.operator()<NPCExchangeGate>([&](auto& gate) { Place<WorldNPCExchangeConfig>(gate.Object().Name()); });
        forEach.operator()<TeleportGate>([&](auto& gate) { Place<WorldTeleportPortalConfig>(gate.TeleportId()); });
        forEach.operator()<BuildingGate>([&](auto& gate) { here.insert(ToText(gate.BuildingType())); });
        area.Destroy();
    }

    template<class T> void CheckQuests()
    {
        for (auto& quest : RowsOf<T>())
            if (!quest.chunkViewId.empty() && !_places[quest.chunkViewId].contains(quest.targetViewId))
                Report("{}: {}: there is no {} in {}", ClassName<T>(), quest.id, quest.targetViewId, quest.chunkViewId);
    }

    template<class... A> void Report(fmt::format_string<A...> problem, A&&... arguments)
    {
        _problems.push_back(fmt::format(problem, std::forward<A>(arguments)...));
    }

    std::vector<std::string>& _problems;
    std::map<std::string_view, Sides> _tables;
    std::map<std::string, Names> _places;  // by chunk
};
}

void PlaceRules::Check(std::vector<std::string>& problems)
{
    if (problems.empty())  // else the files say first what is wrong with them
        Comparison(problems).Run();
}
