#pragma once

#include "engine/base/Enum.h"

// Where an amount comes from and where it goes; the names travel in analytics.
ENUM(ResourceEarnSourceType, Gameplay = 0, Shop = 1, Cheat = 3, Quest, Dungeon, TreasureChest, TreasureChestAds,
     Tutorial, StoryQuest, GiftCode, GoldenChallenge, Equipment, NPCExchange, BattlePass = 20, GoldMine, EmeraldMine,
     WoodCamp, TowerTrial, GrowPack)
ENUM(ResourceSpendSourceType, Gameplay = 0, Shop = 1, Cheat = 3, Quest, Dungeon, TreasureChest, TreasureChestAds,
     BuildingGate, FogGate, SaveHeroGate, GachaModal, RefreshGacha, HeroInfoModal, ReviceModal = 15, DungeonReviceModal,
     ShopGold, ShopResource, SkillTreeModal, BattlePass, NPCExchangeGate, DungeonScroll, GoldMine, EmeraldMine,
     WoodCamp)
