#pragma once

#include "game/player/Player.h"
#include "game/player/SaveLoadService.h"

struct UserHeroFragmentData;

// Owns the player's progress. Loads it at start-up, saves it on the device twice a second and in the cloud on request,
// and begins new days and weeks. Singleton::Of<PlayerService>().
class PlayerService
{
public:
    ~PlayerService() { _saveLoop.Cancel(); }

    ::Player Player;           // empty until LoadPlayerFromLocal
    bool IsNewPlayer = false;  // whether the last load, from the device or the cloud, found no progress

    // Other rooms set these.
    CloudDocuments* Cloud = nullptr;
    std::function<void(const std::string& text)> ShowToast;

    // Start-up calls these two, one after the other. LoadPlayerFromLocal throws a std::runtime_error for the player to
    // read when the progress can't be read, or when none can be saved.
    void Init();
    void LoadPlayerFromLocal();

    // Sets whose progress this is. An account that an identity provider has signed in keeps its id.
    void FillPlayerId(std::string playerId, int32_t authMethod);

    // Takes that player's progress from the cloud. If that fails, nothing changes. What the cloud lacks stays as it is.
    Task<> LoadFromFirestore(std::string playerId);

    // Marks everything to be saved at the next turn of the save loop. `isForceToFirestore` saves on the device at once,
    // and then in the cloud. `showToast` means that the player has asked for it: a toast tells the result, and the save
    // may replace what another device has stored in the cloud.
    Task<> Save(bool isForceToFirestore, bool showToast);

    // Whether this device has loaded or saved the progress that is in the cloud. Otherwise it is another device's, and
    // the player has to decide. Fails when the cloud can't be asked.
    Task<bool> IsCloudOurs();

    bool IsSaving() const { return !_saving.empty(); }  // whether the device is being written
    bool SaveToDevice();                                // saves at once; false when the device can't store it

    // Begins a new day or week when the game's clock has reached one.
    void CheckResetDaily();
    void CheckResetWeekly();

    // The first hero if there is no leader; empty without heroes.
    std::shared_ptr<UserHeroFragmentData> GetLeaderHeroFragment() const;
    int32_t GetHighestLevelHero() const;

private:
    using Components = std::vector<SaveLoadService::Component>;

    Components All();
    void FlagToSave();
    void BeginToSave();
    void FinishSaving();
    void SaveForTheLastTime();
    Task<> SaveBeside(CancelToken token);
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
    int32_t _failures = 0;  // failed writes on the device, one after the other
    CancelSource _saveLoop;
    Listening _onPaused, _onLastSave;
    AsyncLock _cloudLock;  // keeps a save and a load from mixing their documents
};
