#pragma once

#include "game/core/Singleton.h"
#include "game/player/AnalyticsEvents.h"
#include "game/player/CloudDocuments.h"
#include "game/player/SignInServices.h"
#include "services/Documents.h"

// The only way from the game to its online services. It stands in the first scene and lives for the whole run. Without
// the services every call fails or does nothing, and the game goes on.
class FirebaseManager : public PersistentSingleton<FirebaseManager>, public AnalyticsEvents, public CloudDocuments
{
public:
    // Starts the services; FirebaseInitializedMessage follows when they are ready.
    Task<> InitAsync();
    bool IsInitialized() const { return _isInitialized; }

    // Signing in. Other code uses LoginService instead.

    Task<FirebaseSignInResult> LoginGuest();
    Task<FirebaseSignInResult> LoginGoogle(int32_t authMethod, std::string googleWebClientId);
    Task<FirebaseSignInResult> LoginApple(int32_t authMethod);

    // The user who signed in last, even if he has signed out since.
    const Authentication::User& User() const { return _user; }
    std::string GetPlayerId() const;  // the id of the user who is signed in; may be empty
    bool IsSignedIn() const;
    bool IsAccountBound(const std::string& providerId) const { return _user && _user->IsLinkedTo(providerId); }
    bool IsGoogleBound() const { return IsAccountBound(Authentication::GOOGLE); }
    bool IsAppleBound() const { return IsAccountBound(Authentication::APPLE); }

    // Documents

    // Returns the same object for the same document. Throws without the services.
    std::shared_ptr<::Document> Document(const std::string& collectionName, const std::string& documentId);
    Task<DocumentSnapshot> GetDocumentSnapshot(std::string collectionName, std::string documentId);
    Task<bool> SaveDocument(std::string collectionName, std::string documentId, std::string documentData);
    Task<bool> SaveDocuments(std::string documentId, Changes changes) override;
    Task<std::optional<Json>> GetDocument(std::string collectionName, std::string documentId) override;
    // Does not wait for the result.
    bool UpdateDocument(const std::string& collectionName, const std::string& documentId, Json updates);

    // Remote settings

    // Tries until the settings are there; then publishes FetchRemoteConfigSuccess.
    Task<> FetchData();
    bool GetConfigSuccess() const { return _getConfigSuccess; }
    std::string GetValueAsString(const std::string& key) const;
    int64_t GetValueAsLong(const std::string& key) const;
    bool GetValueAsBool(const std::string& key) const;

    // Asks the player to update if this version is too old to be played.
    Task<> CheckVersion();

    // The crash log. While the game loads, it also gets all progress lines.

    void StartLoading();
    void StopLoading();
    void LogCrashLine(const std::string& content);
    void LogException(const std::string& content);

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    void SetDefault();
    void OnAuthStateChanged();
    void RecordProgress(const std::string& content);
    Task<> DisplayUpdateVersion(CancelToken cancellation);

    bool _isInitialized = false, _isLoading = false, _getConfigSuccess = false;
    Authentication::User _user;
    Listening _onAuthStateChanged;
    std::map<std::string, std::shared_ptr<::Document>> _documents;
    FirebaseGuestService _guestService;
    FirebaseGoogleService _googleService;
    FirebaseAppleService _appleService;
};

namespace FirebaseRemoteConfigKey
{
constexpr const char* KEY_LOWEST_VERSION = "game_lowest_version";
constexpr const char* KEY_NEWEST_VERSION = "game_newest_version";
constexpr const char* GIFT_CODE_ENABLED = "gift_code_enabled";
constexpr const char* FAKE_RATE_ENABLED = "fake_rate_enabled";
constexpr const char* BATTLE_PASS_CONFIG = "battle_pass";
constexpr const char* GROW_PACK_CONFIG = "grow_pack";
}
