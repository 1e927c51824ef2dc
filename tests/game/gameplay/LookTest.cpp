/*
 * Takes pictures of the world map and prints the sizes of atlases, for a person to judge, since
 * nothing here is checked. The DISABLED_ prefix keeps both tests out of normal runs. The map test
 * unlocks content if asked, loads the scene, frees the camera and then takes one picture for each
 * chosen place.
 */
#include "engine/drawing/Camera.h"
#include "engine/drawing/Graphics.h"
#include "game/core/ProximityManager.h"
#include "game/gameplay/EntitiesManager.h"
#include "game/gameplay/WeatherController.h"
#include "game/gameplay/WorldMapManager.h"
#include "game/player/LocalDataManager.h"
#include "tests/Play.h"
// To look by hand: LOOK=x,y SIZE= WEATHER=
TEST(Look, DISABLED_Valley)
{
    Play play;
    // Any value of UNLOCK will do. The names are joined from both lists, so "1_2" gives "1_2_1"
    // and "1_2_2".
    if (getenv("UNLOCK"))
    {
        for (std::string c : {"1_2", "2_1", "2_2", "3_1", "3_2", "4_1", "4_2", "5_1", "5_2", "6_1", "6_2", "7_1", "7_2"})
            for (const char* f : {"_1", "_2"})
                DataManager::Local().UnlockFog(c + f);
        for (auto b : {BuildingType::GuardianStatue, BuildingType::Pub, BuildingType::TrainingGround})
            DataManager::Local().UnlockBuilding(b);
        for (const char* h : {"1005", "1008", "1014"})
            DataManager::Local().AddHeroFragmentCount(h, 1, false), DataManager::Local().SetIndexPositionHeroInTeam(h);
    }
    play.LoadScene("WorldMap");
    play.Until([] { return !EntitiesManager::Instance().Heroes().empty(); });
    play.Seconds(1);
    auto& rig = play.Get<CameraRig>();
    rig.isFollowing = false;
    const char* only = getenv("LOOK");
    float size = getenv("SIZE") ? float(atof(getenv("SIZE"))) : 18.5f;
    play.Find("screen").SetActive(false);
    if (const char* w = getenv("WEATHER")) { auto& o = play.Find(w); o.GetInChildren<WeatherByMap>()->Activate(); }
    Graphics::Resize({1600, 900});
    auto look = [&](Vec2 at, std::string name)
    {
        rig.SetSize(size);
        rig.PlaceAt(at);
        ProximityManager::Instance().AddConditionPositionCheckVisible(at, true);
        play.Seconds(3);
        // Placed again because three seconds of play have passed since the first time, and the
        // picture should be centred on the spot.
        rig.PlaceAt(at);
        play.Frames(1);
        play.SavePicture("/tmp/world-" + name + ".png");
    };
    // With a comma LOOK is a point: "12,-5" gives x 12, as atof stops at the comma, and y -5.
    // Without one it must equal an area id.
    if (only && strchr(only, ','))
        return look({float(atof(only)), float(atof(strchr(only, ',') + 1))}, "at");
    for (auto* part : World::FindAll<WorldMapChunkScenePart>(true))
        if (!only || part->MapAreaId() == only)
            look(part->Object().Position() + Vec2{18, 18}, part->MapAreaId());
}
#include "engine/drawing/AtlasFile.h"
#include "engine/base/Files.h"
TEST(Look, DISABLED_Atlases)
{
    Play play;
    // The size assumes four bytes a pixel, so 2048x1024 prints as 8.39 MB.
    for (auto& path : Files::List(Files::ContentFolder() + "/atlases", ".atlas"))
        if (path.find("@small") != path.npos) { auto f = AtlasFile::Read(path); fmt::print("{:.2f} MB {}x{} twins {} {}\n", f.width * f.height * 4 / 1e6, f.width, f.height, f.FullHeight(), path.substr(path.rfind('/'))); }
}
