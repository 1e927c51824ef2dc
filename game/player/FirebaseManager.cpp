/*
 * Connects the game to sign-in, cloud documents, remote settings and the crash log. InitAsync must
 * succeed first: it starts the services, listens for changes of the user and sets default
 * settings. FetchData then repeats until the remote settings arrive, and from then on CheckVersion
 * judges by them. Documents are opened once and shared through a map, and saving, reading and
 * updating all go through it. Most other calls test whether their service exists, so that the game
 * can run without it.
 */
#include "game/player/FirebaseManager.h"

#include "engine/app/Time.h"
#include "engine/content/Templates.h"
#include "engine/interface/Windows.h"
#include "game/player/AdsManager.h"
#include "game/player/PlayerService.h"
#include "game/player/ServiceMessages.h"
#include "game/player/VersionService.h"
#include "game/presentation/VisualConstant.h"
#include "game/ui/ToastManager.h"
#include "game/ui/WindowIds.h"
#include "services/OnlineServices.h"

using namespace FirebaseRemoteConfigKey;

namespace
{
constexpr int32_t SESSION_TIMEOUT = 30;      // minutes
constexpr int64_t FIRST_FETCH_PAUSE = 1000;  // milliseconds; twice as long after each failure
constexpr int64_t LONGEST_FETCH_PAUSE = 64000;

OnlineServices& Services()
{
    return OnlineServices::Instance();
}

std::string WithElapsed(const std::string& content)
{
    return fmt::format("{} (elapsed={}s)", content, float(Time::RealNow()));
}
}

void FirebaseManager::OnCreated()
{
    // The window that asks for an update goes with its scene.
    World::ActiveSceneChanged().Add(*this, [this] { CheckVersion().Forget(); });
}

Task<> FirebaseManager::InitAsync()
{
    _isInitialized = false;
    // Documents opened before a new start are dropped and opened again on demand.
    _documents.clear();
    auto& player = Singleton::Of<PlayerService>();
    // Registered before the services start, so PlayerService has its cloud and its toasts even if
    // the start fails.
    player.Cloud = this;
    player.ShowToast = [](auto& text) { ToastManager::Instance().Show(text); };
    // On failure the method ends without FirebaseInitializedMessage, and IsInitialized() stays
    // false.
    if (int32_t status = Services().Start(); status != 0)
    {
        Log::Error("[FIREBASE CORE] Could not resolve all Firebase dependencies: {}", status);
        co_return;
    }
    _isInitialized = true;
    RecordProgress("[FIREBASE] Initialize done");

    Services().analytics->SetCollectionEnabled(true);
    Services().analytics->SetSessionTimeout(SESSION_TIMEOUT);
    Services().crashLog->SetCollectionEnabled(true);
    Services().crashLog->SetReportsUncaughtAsFatal(false);

    _onAuthStateChanged = Services().authentication->StateChanged.Add([this] { OnAuthStateChanged(); });
    OnAuthStateChanged();  // a user may still be signed in from the last run
    // Comes before the message, so that listeners who read a setting at once already find the
    // defaults.
    SetDefault();
    Messenger::Publish(FirebaseInitializedMessage{});
}

void FirebaseManager::OnDestroyed()
{
    // PlayerService holds a bare pointer that would dangle after this object is gone. It is
    // cleared only if it still points here, so that another registered cloud is left alone.
    auto& cloud = Singleton::Of<PlayerService>().Cloud;
    if (cloud == this)
        cloud = nullptr;
}

// Signing in

Task<FirebaseSignInResult> FirebaseManager::LoginGuest()
{
    return _guestService.LoginGuest();
}

Task<FirebaseSignInResult> FirebaseManager::LoginGoogle(int32_t authMethod, std::string googleWebClientId)
{
    return _googleService.LoginGoogle(authMethod, std::move(googleWebClientId));
}

Task<FirebaseSignInResult> FirebaseManager::LoginApple(int32_t authMethod)
{
    return _appleService.LoginApple(authMethod);
}

std::string FirebaseManager::GetPlayerId() const
{
    // IsSignedIn also covers a missing authentication service, which must not be called.
    auto user = IsSignedIn() ? Services().authentication->CurrentUser() : nullptr;
    return user ? user->id : "";
}

bool FirebaseManager::IsSignedIn() const
{
    return Services().authentication && Services().authentication->CurrentUser();
}

// Tells the player's id to the services that report. It never appears in the log.
void FirebaseManager::OnAuthStateChanged()
{
    auto user = Services().authentication->CurrentUser();
    if (user == _user)
        return RecordProgress("[FIREBASE] Signed in");
    // _user stays as it is, so User() and IsAccountBound go on answering for the one who has left,
    // while GetPlayerId asks the service and returns an empty id.
    if (!user)
        return Log::Info("[FIREBASE] Signed out");
    // Remembered before the ids are handed out; a later call with the same user ends above and
    // doesn't send them again.
    _user = user;
    RecordProgress("[FIREBASE] Signed in");
    Services().attribution->SetCustomerUserId(user->id);
    Services().analytics->SetUserId(user->id);
    Services().crashLog->SetUserId(user->id);
    AdsManager::Instance().SetUserId(user->id);
    Services().analytics->SetUserProperty("player_id", user->id);
}

// Documents

std::shared_ptr<Document> FirebaseManager::Document(const std::string& collectionName, const std::string& documentId)
{
    if (!Services().documents)
        throw std::runtime_error("there are no online services");
    // Creates an empty entry for a new key, which is filled just below. If opening throws, the
    // entry stays empty and the next call tries again.
    auto& document = _documents[collectionName + "_" + documentId];
    if (!document)
        document = Services().documents->Open(collectionName, documentId);
    return document;
}

// The names are taken by value because the task may outlive the caller's strings. Errors from
// Document or from reading reach whoever awaits the task.
Task<DocumentSnapshot> FirebaseManager::GetDocumentSnapshot(std::string collectionName, std::string documentId)
{
    auto document = Document(collectionName, documentId);
    co_return co_await document->Read();
}

Task<bool> FirebaseManager::SaveDocument(std::string collectionName, std::string documentId, std::string documentData)
{
    // Wraps the one document in a list, so a single save handles errors just as SaveDocuments
    // does.
    return SaveDocuments(std::move(documentId), {{std::move(collectionName), std::move(documentData)}});
}

Task<bool> FirebaseManager::SaveDocuments(std::string documentId, Changes changes)
{
    // Document is called inside the block too, so missing services give false like a failed write,
    // and the caller needs no handler of its own.
    try
    {
        // All changes share one document id, each in its own collection, and go out in a single
        // call.
        Documents::Writes writes;
        for (auto& [collection, fields] : changes)
            writes.emplace_back(Document(collection, documentId), std::move(fields));
        co_await Services().documents->WriteTogether(std::move(writes));
        co_return true;
    }
    catch (const std::exception& error)
    {
        Log::Warning("the cloud has not saved: {}", error.what());
        co_return false;
    }
}

Task<std::optional<Json>> FirebaseManager::GetDocument(std::string collectionName, std::string documentId)
{
    auto snapshot = co_await GetDocumentSnapshot(std::move(collectionName), std::move(documentId));
    // No value means that the document does not exist. A failed read is not caught here and throws
    // instead, so the caller can tell a new player from a lost connection.
    co_return snapshot.exists ? std::optional(std::move(snapshot.fields)) : std::nullopt;
}

bool FirebaseManager::UpdateDocument(const std::string& collectionName, const std::string& documentId, Json updates)
{
    // The result is dropped: true says only that the update was handed over, not that it arrived.
    // Without the services Document throws before that.
    Document(collectionName, documentId)->Update(std::move(updates)).Forget();
    return true;
}

// Remote settings

void FirebaseManager::SetDefault()
{
    // These hold until fetched values are activated. The service is used without a check, so this
    // may run only after a successful start.
    Services().remoteSettings->SetDefaults({{KEY_LOWEST_VERSION, "0.0.0"},
                                            {KEY_NEWEST_VERSION, "0.0.0"},
                                            {GIFT_CODE_ENABLED, "true"},
                                            {FAKE_RATE_ENABLED, "false"},
                                            {BATTLE_PASS_CONFIG, ""}});
}

Task<> FirebaseManager::FetchData()
{
    // The pauses are 1, 2, 4, 8, 16, 32 and then 64 seconds for as long as fetching fails. The
    // service is looked up anew before each try.
    for (int64_t pause = FIRST_FETCH_PAUSE; Services().remoteSettings; pause = std::min(pause * 2, LONGEST_FETCH_PAUSE))
    {
        try
        {
            co_await Services().remoteSettings->Fetch();
            // Fetched values take effect only now; before this the getters still return the older
            // ones.
            Services().remoteSettings->Activate();
            break;
        }
        catch (const std::exception&)
        {
        }
        // Stands outside the handler because C++ forbids co_await inside one. Life() ties the wait
        // to this object.
        co_await DelayUnscaled(pause, Life());
    }
    // The loop also ends when there is no service; success must not be announced then.
    if (!Services().remoteSettings)
        co_return;
    // Set before the message and the check, since both listeners and CheckVersion depend on it.
    _getConfigSuccess = true;
    Messenger::Publish(FetchRemoteConfigSuccess{});
    CheckVersion().Forget();
}

std::string FirebaseManager::GetValueAsString(const std::string& key) const
{
    // Without the service the three getters give an empty text, 0 or false, which a real setting
    // may hold as well; GetConfigSuccess tells whether settings were fetched.
    return Services().remoteSettings ? Services().remoteSettings->GetText(key) : "";
}

int64_t FirebaseManager::GetValueAsLong(const std::string& key) const
{
    return Services().remoteSettings ? Services().remoteSettings->GetNumber(key) : 0;
}

bool FirebaseManager::GetValueAsBool(const std::string& key) const
{
    return Services().remoteSettings && Services().remoteSettings->GetFlag(key);
}

Task<> FirebaseManager::CheckVersion()
{
    auto& version = Singleton::Of<VersionService>();
    // Until the remote settings are there, the decision rests on what VersionService knows
    // locally. The check runs again after the fetch and at each change of scene.
    bool mayGoOn = _getConfigSuccess ? version.IsCanUpdateLater() : version.IsCanUpdateLaterLocal();
    if (!mayGoOn)
        co_await DisplayUpdateVersion(Life());
}

// This window stays over the game for good, and leads only to the store. Only the question whether to quit appears
// above it.
Task<> FirebaseManager::DisplayUpdateVersion(CancelToken cancellation)
{
    co_await NextLoadStep(cancellation);
    // Checked after the wait, right before the window is made, because several checks may have
    // been waiting at once and only one window may appear.
    if (World::FindObject(UIObjectKey::UPDATE_VERSION))
        co_return;
    auto* windows = WindowContainer::Find(ContainerKey::MODAL_CONTAINER_LAYER_NAME);
    auto& popup = Templates::Instantiate(UIObjectKey::UPDATE_VERSION, windows ? windows->Object().Parent() : nullptr);
    // Takes the modal layer's place among its siblings and so moves that layer one further, which
    // leaves modal windows drawn above this one.
    if (windows)
        popup.SetSiblingIndex(windows->Object().SiblingIndex());
}

// The crash log

void FirebaseManager::RecordProgress(const std::string& content)
{
    std::string line = WithElapsed(content);
    Log::Info("{}", line);
    // The ordinary log gets each line, the crash log only those written while the game loads.
    if (_isLoading && Services().crashLog)
        Services().crashLog->Log(line);
}

void FirebaseManager::StartLoading()
{
    // Recorded before the flag is set, so this line itself goes to the ordinary log only, unless
    // loading was already under way.
    RecordProgress("[LOADING] Start Loading");
    _isLoading = true;
}

void FirebaseManager::StopLoading()
{
    // Recorded while the flag is still set, so that the crash log also gets the end of loading.
    RecordProgress("[LOADING] Finish Loading");
    _isLoading = false;
}

void FirebaseManager::LogCrashLine(const std::string& content)
{
    if (Services().crashLog)
        Services().crashLog->Log(WithElapsed(content));
}

void FirebaseManager::LogException(const std::string& content)
{
    if (Services().crashLog)
        Services().crashLog->RecordException(content);
}
