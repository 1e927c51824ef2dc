/*
 * Gives the game's kinds of things their numbers. An enumerator without a number follows the one
 * before it, so Encourage is 4 after HeavyStrike = 3 and SpawnFlail is 102 after RushAttack = 101;
 * one put into the middle of such a run shifts all behind it. Equal names in two enums need not
 * share a number: GoldMine is 21 as a source of earning and 23 as a source of spending, so never
 * cast between them. EquipmentGrade, SkillTreeBranchType and ChallengeType start at 1, which
 * leaves a zeroed value without a name. SkillTargetType holds bits, which operator| joins and
 * Includes tests.
 */
#pragma once

#include "engine/base/Enum.h"

// The kinds of things that tables, saves and rules share. Their numbers are stored: never renumber, only add.

// Stats and fighting

// Chances, reductions, life steal, critical damage and cooldown reduction are fractions.
ENUM(StatType, None = 0, MoveSpeed = 1, AttackDamage = 2, HealthPoint = 3, CritChance = 4, CritDamage = 5,
     AttackRange = 6, Evasion = 8, FixedDamageReduction = 9, DamageReduction = 10, LifeSteal = 11, AttackSpeed = 12,
     CooldownReduction = 14, ChopDamage = 15, ChopSpeed = 16, MiningDamage = 17, MiningSpeed = 18)
ENUM(StatModifyType, BaseBonus = 0, BaseMultiply)
ENUM(AttackType, None = 0, MeleeAttack, MeleeAutoDestroyAttack, MeleeSpawnFlailAttack, MeleeAOEAttack,
     RangedSpawnImpactAttack, RangedAttack, MeleeSpawnDarkFlailAttack, GoldenMimicAttack, RangedBurnEffectAttack)
ENUM(StatusEffectType, None = 0, Stun = 1, BleedAttack = 3, Heal = 4, Regen = 5, Dread = 6, Haste = 7, Quick = 8,
     HealAttack = 9, Hardened = 10, Pull = 14, Root = 15, Freeze = 17, KnockUp = 20, PoisonAttack = 21,
     CritChanceBuff = 22, EvasionBuff = 23, AttackBuff = 24, BurnAttack = 25, Chill = 26, FixedDamageReductionBuff = 27,
     DamageReductionBuff = 28, NegativeStatusEffectRemove = 29, Slow = 30, HealingAttackDuration = 31,
     DamageReductionNonDuration = 32, Taunt = 33, FixedDamageReductionNonDuration = 34, Berserker = 35)

// Heroes and skills

ENUM(RarityType, Common = 0, Rare, Epic, Legend)
ENUM(HeroGroupType, None = 0, Strength, Intellect, Agility)
ENUM(BuffTargetType, None = 0, HeroGroup, Self, All)

// Heroes' skills from 3, those of enemies and bosses from 101. The names are also keys of tables, icons and sounds.
ENUM(SkillType, None = 0, HeavyStrike = 3, Encourage, Carpenter, AxeStrike, TreasureHunter, StrongBody, HealingHand,
     SharedKnowledge, WhirlStrike, WindStep, PikeThrust, ArmyTraining, MultiShot, SteadyAim, Enrage, CallOfTheMoon,
     HealingOrb, NatureBlessing, FireBurst, HeadShot, FireBlast, ScorchedEarth, LightningBolt, BatSwarm, BattleEndure,
     BloodyNightmare, BraveHeart, Cleave, Cyclone, DarkBall, DarkBarrage, FlurryOfKnives, GoddessAura, GroundSlam,
     HammerSlam, HealingMagic, KitsuneBless, KitsuneReincarnation, LightningHuge, MysticSpell, PandemicEnd,
     PoisonousFlask, PowerShot, Pray, Provoke, PunishmentLight, Purification, RainOfArrow, ShurikenThrow, SmokeBomb,
     SpearThrow, WeaknessStrike, SwipeKick, Slam, BurningStrike, FocusDefense, Madness, Frenzy, RushAttack = 101,
     SpawnFlail, ChiwiStrike, SwampKingFirst, SwampKingSecond, SpawnDarkFlail, MultiPaw, DeathClaws, Swing, EarthShake,
     GoldenMimicFirst, GoldenMimicSecond, Smash, Collapse, SnowBall, IceSplitter, FireBall, EndOfAnEra)

// Flags.
ENUM(SkillTargetType, None = 0, Self = 1, Hero = 2, Enemy = 4, Boss = 8, ObjectTree = 16, ObjectCrystal = 32)
constexpr SkillTargetType operator|(SkillTargetType a, SkillTargetType b)
{
    // The numbers are joined as int32_t, because | between two SkillTargetType values would call
    // this operator again without end. The result often has no name of its own: Hero | Enemy is 2
    // | 4 = 6, and ObjectTree | ObjectCrystal is 16 | 32 = 48. So a joined value can't be matched
    // by a switch over the names or by ==; ask Includes. Joining a flag twice or joining None
    // changes nothing.
    return SkillTargetType(int32_t(a) | int32_t(b));
}
// Tells whether the two share at least one flag. With a single flag in `one` that means the flag
// is contained in `all`; with several, one in common is enough, so Includes(Enemy, Enemy | Boss)
// is true although Boss is absent. To require several flags, ask for them one at a time.
constexpr bool Includes(SkillTargetType all, SkillTargetType one)
{
    // For Hero | Enemy = 6, asking for Enemy gives 6 & 4 = 4 and so true, while Boss gives 6 & 8 =
    // 0 and so false. None has no bits, so the answer for it is false on either side, even for
    // None in None; compare with == to find an empty set of targets.
    return (int32_t(all) & int32_t(one)) != 0;
}

// Equipment

ENUM(EquipmentType, Question = 0, Weapon, Offhand, Ornament, Helmet, BodyArmour, Boots, Ring, Symbol, Relic)
ENUM(SetEquipmentType, Question = 0, Set1, Set2, Set3, Set4, Set5, Set6)
ENUM(EquipmentGrade, Normal = 1, T1)

// How the player signed in; 1 and above are accounts of an identity provider.
ENUM(AuthMethod, NOT_LOGIN = -2, LOGIN_AUTO = -1, LOGIN_GUEST = 0, LOGIN_GOOGLE = 10, BINDING_GOOGLE = 11,
     LOGIN_APPLE = 20, BINDING_APPLE = 21, LOGIN_FACEBOOK = 30, BINDING_FACEBOOK = 31)

// Where an amount comes from and where it goes; the names travel in analytics.

ENUM(ResourceEarnSourceType, Gameplay = 0, Shop = 1, Cheat = 3, Quest, Dungeon, TreasureChest, TreasureChestAds,
     Tutorial, StoryQuest, GiftCode, GoldenChallenge, Equipment, NPCExchange, BattlePass = 20, GoldMine, EmeraldMine,
     WoodCamp, TowerTrial, GrowPack)
ENUM(ResourceSpendSourceType, Gameplay = 0, Shop = 1, Cheat = 3, Quest, Dungeon, TreasureChest, TreasureChestAds,
     BuildingGate, FogGate, SaveHeroGate, GachaModal, RefreshGacha, HeroInfoModal, ReviceModal = 15, DungeonReviceModal,
     ShopGold, ShopResource, SkillTreeModal, BattlePass, NPCExchangeGate, DungeonScroll, GoldMine, EmeraldMine,
     WoodCamp)

// The village and the world

ENUM(BuildingType, MainBuilding = 0, DungeonPortal, RequestBoard, TeleportationPortal, TrainingGround, Pub,
     GuardianStatue, GoldMine, WoodCamp, EmeraldMine, StorageFacility, Blacksmith, StorageFirst, StorageSecond,
     StorageThird)
ENUM(ChestType, Boss = 0, Random)
ENUM(MiningResourceType, Gold = 0, GreenCrystal, Wood)
ENUM(UpgradeMiningType, None = 0, ProductionQuantity, MaxCapacity, ProductionSpeed)
ENUM(SkillTreeBranchType, FirstBranch = 1, SecondBranch)
ENUM(SkillTreeSystemType, None = 0, UnlockPortal, MaximumMember, UnlockCamp, HeroCriticalRate, HeroEvasion, HeroDamage,
     HeroHp)

// Modes

ENUM(ChallengeType, TowerTrial = 1, Golden, AncientRuin, VillageDefense, Rift)
ENUM(TowerTrialChallengeModeType, TowerOfTrials = 0, TowerOfStrength, TowerOfAgility, TowerOfIntelligence)
ENUM(DungeonScrollDifficultyType, Normal = 0, Hard, Hell)
ENUM(DungeonScrollCombatPowerDifficultyType, Easy = 0, Normal, Hard, VeryHard)
ENUM(DayType, Mon = 0, Tue, Wed, Thu, Fri, Sat, Sun)

// Quests and shop

ENUM(GameActionType, None = 0, KillEnemy, GatherResource, SaveHero, ConstructBuilding, Recruit, Login,
     OpenTreasureChest, Hunt, SetupCamp, UpgradeHero, LevelUpTrainingGround, RefreshPub, ChallengeDungeon,
     ChallengeTower, ClearRift, ActiveCamp, UnlockMapFog, ConstructTeleportation, HuntElite, Equip, UpdatePlayerPowerUI,
     EarnResource)
ENUM(GroupQuestType, StoryQuest = 0, DailyQuest, WeeklyQuest)
ENUM(ShopPackType, Package = 0, Gem, ResourcesGold, Resources, FlashSale, BattlePass)
