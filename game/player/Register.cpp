/*
 * Ties the player components to the text names under which the registry knows them. Each name
 * repeats its class name as a string, so renaming a class does not change the name by itself.
 */
#include "engine/objects/Registry.h"
#include "game/core/GameConfig.h"
#include "game/player/AdsManager.h"
#include "game/player/AppsFlyerManager.h"
#include "game/player/FirebaseManager.h"
#include "game/player/LocalDataManager.h"
#include "game/player/SaveLoadListenerService.h"

void RegisterPlayer()
{
    Components::Register<GameConfig>("GameConfig");
    Components::Register<LocalDataManager>("LocalDataManager");
    Components::Register<FirebaseManager>("FirebaseManager");
    Components::Register<AdsManager>("AdsManager");
    Components::Register<AppsFlyerManager>("AppsFlyerManager");
    Components::Register<SaveLoadListenerService>("SaveLoadListenerService");
}
