#pragma once

#include "game/core/TransitionedData.h"
#include "game/player/AccountData.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/MapData.h"
#include "game/player/MiningData.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/QuestsData.h"
#include "game/player/SettingsData.h"
#include "game/player/ShopData.h"
#include "game/player/SkillTreeData.h"
#include "game/player/TrackingData.h"
#include "game/player/TutorialData.h"
#include "game/player/WalletData.h"

// All of the player's progress. The whole game reads and changes it here, or through one of the subjects:
//
//     if (DataManager::Local().EnoughResource(price))
//         DataManager::Local().RemoveResource(...);
class LocalDataManager : public PersistentSingleton<LocalDataManager>,
                         public AccountData,
                         public ChallengesData,
                         public HeroesData,
                         public InventoryData,
                         public MapData,
                         public MiningData,
                         public QuestsData,
                         public SettingsData,
                         public ShopData,
                         public SkillTreeData,
                         public TrackingData,
                         public TutorialData,
                         public WalletData
{
public:
    // Sets aside heroes and equipment that this version lacks, because the progress comes from a later one. Each scene
    // calls this once its tables are loaded.
    void SetStrangersAside(const std::set<std::string>& heroIds);
};
