/*
 * Makes the components of the map's gates known to the engine's registry, each under a string
 * name. RegisterGates has to run before anything asks the registry for one of these names. The
 * helper parts, such as panels, fog and the mine's sign, are registered beside the gates because
 * they are components of their own.
 */
#include "engine/objects/Registry.h"
#include "game/gameplay/gates/ChestGate.h"
#include "game/gameplay/gates/DungeonGate.h"
#include "game/gameplay/gates/FogGate.h"
#include "game/gameplay/gates/MiningCheck.h"
#include "game/gameplay/gates/MiningGate.h"
#include "game/gameplay/gates/NPCExchangeGate.h"
#include "game/gameplay/gates/NPCPackGate.h"
#include "game/gameplay/gates/PortalGate.h"
#include "game/gameplay/gates/SaveHeroGate.h"
#include "game/gameplay/gates/StorageGate.h"
#include "game/gameplay/gates/TeleportGate.h"
#include "game/gameplay/gates/TriggerEventGate.h"

// MapResourceGate has no entry, since its pure virtual methods mean that no object of that exact
// class can exist. A new concrete component needs its header above and a line here.
void RegisterGates()
{
    Components::Register<GateUnlockPanel>("GateUnlockPanel");
    Components::Register<RequireResourcePanel>("RequireResourcePanel");
    Components::Register<GateName>("GateName");
    Components::Register<LevelLockPanel>("LevelLockPanel");
    Components::Register<MapFog>("MapFog");
    Components::Register<FogGate>("FogGate");
    Components::Register<BuildingGate>("BuildingGate");
    Components::Register<TeleportGate>("TeleportGate");
    Components::Register<StorageGate>("StorageGate");
    Components::Register<MiningGate>("MiningGate");
    Components::Register<MiningCheck>("MiningCheck");
    Components::Register<DungeonGate>("DungeonGate");
    Components::Register<ChestGate>("ChestGate");
    Components::Register<PortalGate>("PortalGate");
    Components::Register<NPCExchangeGate>("NPCExchangeGate");
    Components::Register<SaveHeroGate>("SaveHeroGate");
    // This base class can stand on the map by itself: its CanShow is true, so such a seller is
    // shown from the start.
    Components::Register<NPCPackGate>("NPCPackGate");
    Components::Register<OwnHeroNPCPackGate>("OwnHeroNPCPackGate");
    Components::Register<TriggerEventGate>("TriggerEventGate");
    Components::Register<TutorialTriggerEventGate>("TutorialTriggerEventGate");
}
