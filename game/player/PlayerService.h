#pragma once

#include "game/player/CloudDocuments.h"
#include "game/player/Player.h"

// Owns the player's progress: loads it at start-up, saves it on the device twice a second and into the cloud when that
// is asked for, and begins new days and weeks. Singleton::Of<PlayerService>().
class PlayerService
{
public:
    ::Player Player;           // complete from LoadPlayerFromLocal on
    bool IsNewPlayer = false;  // the last load found no account

    CloudDocuments* Cloud = nullptr;
    std::function<void(const std::string& text)> ShowToast;

    // Start-up calls these two, one after the other.
    void Init();
    void LoadPlayerFromLocal();

    // Says whose progress it is. An account that an identity provider signed in keeps its id.
    void FillPlayerId(std::string playerId, int32_t authMethod);

    // Takes the cloud's progress of that player, all of it or, when that fails, nothing. What the cloud has not, stays.
    Task<> LoadFromFirestore(std::string playerId);

    // The next turn of the save loop writes what has changed. Forced, it is written at once and then into the cloud.
    Task<> Save(bool isForceToFirestore, bool showToast);

    void CheckResetDaily();
    void CheckResetWeekly();

    std::shared_ptr<UserHeroFragmentData> GetLeaderHeroFragment() const;  // else the first; empty without heroes
    int32_t GetHighestLevelHero() const;
};
