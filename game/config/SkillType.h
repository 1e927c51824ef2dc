#pragma once

#include "engine/base/Enum.h"

// Heroes' skills from 3, those of enemies and bosses from 101. The names are also keys of tables, icons and sounds; the
// numbers are stored: never renumber, only add.
ENUM(SkillType, None = 0, HeavyStrike = 3, Encourage, Carpenter, AxeStrike, TreasureHunter, StrongBody, HealingHand,
     SharedKnowledge, WhirlStrike, WindStep, PikeThrust, ArmyTraining, MultiShot, SteadyAim, Enrage, CallOfTheMoon,
     HealingOrb, NatureBlessing, FireBurst, HeadShot, FireBlast, ScorchedEarth, LightningBolt, BatSwarm, BattleEndure,
     BloodyNightmare, BraveHeart, Cleave, Cyclone, DarkBall, DarkBarrage, FlurryOfKnives, GoddessAura, GroundSlam,
     HammerSlam, HealingMagic, KitsuneBless, KitsuneReincarnation, LightningHuge, MysticSpell, PandemicEnd,
     PoisonousFlask, PowerShot, Pray, Provoke, PunishmentLight, Purification, RainOfArrow, ShurikenThrow, SmokeBomb,
     SpearThrow, WeaknessStrike, SwipeKick, Slam, BurningStrike, FocusDefense, Madness, Frenzy, RushAttack = 101,
     SpawnFlail, ChiwiStrike, SwampKingFirst, SwampKingSecond, SpawnDarkFlail, MultiPaw, DeathClaws, Swing, EarthShake,
     GoldenMimicFirst, GoldenMimicSecond, Smash, Collapse, SnowBall, IceSplitter, FireBall, EndOfAnEra)
