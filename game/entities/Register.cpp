/*
 * Enters the game's entity components, visuals and managers into the Components registry, each
 * under a string spelled like its class. RegisterEntities is a flat list of calls that neither
 * branch nor use each other's results. It has to run before one of these names is looked up.
 */
#include "engine/objects/Registry.h"
#include "game/entities/AreaAffect.h"
#include "game/entities/BossEntity.h"
#include "game/entities/CharacterAnimator.h"
#include "game/entities/CharacterHUD.h"
#include "game/entities/CustomNavigationAgent.h"
#include "game/entities/DamageBox.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/Fallen.h"
#include "game/entities/Footsteps.h"
#include "game/entities/GameplayVisualController.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/HeroTomb.h"
#include "game/entities/NavigationManager.h"
#include "game/entities/ObjectEntity.h"
#include "game/entities/Projectile.h"
#include "game/entities/ProximityManager.h"
#include "game/entities/StatusEffectVFX.h"
#include "game/entities/TeamShowsThrough.h"
#include "game/entities/Veil.h"

void RegisterEntities()
{
    // The compiler checks the class but not the string: a misspelt name would still build, and the
    // class would then be registered under that wrong name.
    Components::Register<CharacterAnimator>("CharacterAnimator");
    Components::Register<CharacterHUD>("CharacterHUD");
    Components::Register<HeroEntity>("HeroEntity");
    // EnemyEntity and HarmlessEnemyEntity have no include of their own above; their declarations
    // arrive through the other headers, so removing an include that looks unneeded can break these
    // lines.
    Components::Register<EnemyEntity>("EnemyEntity");
    Components::Register<HarmlessEnemyEntity>("HarmlessEnemyEntity");
    Components::Register<BossEntity>("BossEntity");
    Components::Register<GoldenMimicBossEntity>("GoldenMimicBossEntity");
    Components::Register<HeroBossEntity>("HeroBossEntity");
    Components::Register<ObjectEntity>("ObjectEntity");
    Components::Register<HeroTomb>("HeroTomb");
    Components::Register<Fallen>("Fallen");
    Components::Register<FelledTree>("FelledTree");
    // Veil.h also declares Veil, which is a plain member of Veiled and not a Component, so only
    // Veiled is entered.
    Components::Register<Veiled>("Veiled");
    Components::Register<TeamShowsThrough>("TeamShowsThrough");
    Components::Register<StatusEffectVFX>("StatusEffectVFX");
    Components::Register<EntityTargetDetector>("EntityTargetDetector");
    Components::Register<ProximityManager>("ProximityManager");
    Components::Register<Projectile>("Projectile");
    Components::Register<CurvedProjectile>("CurvedProjectile");
    Components::Register<ReturnedProjectile>("ReturnedProjectile");
    Components::Register<AreaAffect>("AreaAffect");
    Components::Register<GoddessAuraAreaAffect>("GoddessAuraAreaAffect");
    Components::Register<DamageBox>("DamageBox");
    Components::Register<SpriteAnimatorDamageBox>("SpriteAnimatorDamageBox");
    Components::Register<FlailDamageBox>("FlailDamageBox");
    Components::Register<ScorchedEarthDamageBox>("ScorchedEarthDamageBox");
    Components::Register<Footsteps>("Footsteps");
    Components::Register<GameplayVisualController>("GameplayVisualController");
    Components::Register<DamageVisual>("DamageVisual");
    Components::Register<ExpVisual>("ExpVisual");
    Components::Register<KillStreakBonusVisual>("KillStreakBonusVisual");
    // DroppedVisual, the shared base of this class and RewardResourceHoldVisual, is not entered
    // itself; only the classes built on it are.
    Components::Register<RewardResourceVisual>("RewardResourceVisual");
    Components::Register<RewardResourceHoldVisual>("RewardResourceHoldVisual");
    Components::Register<RequiredResourceVisual>("RequiredResourceVisual");
    Components::Register<EntitiesManager>("EntitiesManager");
    Components::Register<NavigationManager>("NavigationManager");
    Components::Register<CustomNavigationAgent>("CustomNavigationAgent");
}
