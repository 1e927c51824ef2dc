#pragma once

#include "engine/base/Enum.h"

// Where the player gets an amount from, and what he spends it on. Analytics use these names.
ENUM(ResourceEarnSourceType, Gameplay = 0, Shop = 1, Cheat = 3, Quest, Dungeon, TreasureChest, TreasureChestAds,
     Tutorial, StoryQuest, GiftCode, GoldenChallenge, Equipment, NPCExchange, BattlePass = 20, GoldMine, EmeraldMine,
     WoodCamp, TowerTrial, GrowPack)
ENUM(ResourceSpendSourceType, Gameplay = 0, Shop = 1, Cheat = 3, Quest, Dungeon, TreasureChest, TreasureChestAds,
     BuildingGate, FogGate, SaveHeroGate, GachaModal, RefreshGacha, HeroInfoModal, ReviceModal = 15, DungeonReviceModal,
     ShopGold, ShopResource, SkillTreeModal, BattlePass, NPCExchangeGate, DungeonScroll, GoldMine, EmeraldMine,
     WoodCamp)
