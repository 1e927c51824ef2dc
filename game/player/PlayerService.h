#pragma once

#include "game/player/Player.h"
#include "game/player/SaveLoadService.h"

struct UserHeroFragmentData;

// Owns the player's progress: loads it at start-up, saves it on the device twice a second and into the cloud when that
// is asked for, and begins new days and weeks. Singleton::Of<PlayerService>().
class PlayerService
{
public:
    ~PlayerService() { _saveLoop.Cancel(); }

    ::Player Player;           // nobody's until LoadPlayerFromLocal
    bool IsNewPlayer = false;  // the last load, from the device or the cloud, found no progress

    // Set by those who provide them.
    CloudDocuments* Cloud = nullptr;
    std::function<void(const std::string& text)> ShowToast;

    // Start-up calls these two, one after the other. The second throws a std::runtime_error for the player to read when
    // his progress can't be had, or none can be saved.
    void Init();
    void LoadPlayerFromLocal();

    // Says whose progress it is. An account that an identity provider signed in keeps its id.
    void FillPlayerId(std::string playerId, int32_t authMethod);

    // Takes the cloud's progress of that player, all of it or, when that fails, nothing. What the cloud has not, stays.
    Task<> LoadFromFirestore(std::string playerId);

    // The next turn of the save loop writes what has changed. Forced, the device has it at once and then the cloud; the
    // toast says how that went. Without one nobody asked for it: it then leaves alone what another device has stored.
    Task<> Save(bool isForceToFirestore, bool showToast);

    // Progress there that this device has neither loaded nor saved is another one's, until the player decides. Fails
    // when the cloud can't be asked.
    Task<bool> IsCloudOurs();

    bool IsSaving() const { return !_saving.empty(); }  // on the device
    bool SaveToDevice();                                // at once; false when the device can't keep it

    // Begins a new day or week when the game clock has come to one.
    void CheckResetDaily();
    void CheckResetWeekly();

    std::shared_ptr<UserHeroFragmentData> GetLeaderHeroFragment() const;  // else the first; empty without heroes
    int32_t GetHighestLevelHero() const;

private:
    using Components = std::vector<SaveLoadService::Component>;

    Components All();
    void FlagToSave();
    void BeginToSave();
    void FinishSaving();
    void SaveForTheLastTime();
    Task<> RunSaveLoop(CancelToken token);
    Task<> SaveToCloud(bool isAskedFor);
    Task<bool> KnowsCloud();
    Task<bool> WriteToCloud(bool isOurs);
    void RememberCloud(const std::string& mark);
    void ForgetCloud();
    void MendMoments(DateTime now);
    void RenewOffers(DateTime now);
    Task<> LoadInto(std::shared_ptr<Components> found, size_t index, std::string playerId);

    std::vector<SaveLoadService> _services;  // in the order of the components
    SaveFolder _folder;
    std::vector<size_t> _saving;  // the components that are being written
    bool _isLoaded = false;
    int32_t _failures = 0;  // of the last writes on the device
    CancelSource _saveLoop;
    Listening _onPaused, _onLastSave;
    AsyncLock _cloudLock;  // a save and a load must not mix their documents
};
