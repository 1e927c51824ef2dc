#include "game/player/PlayerService.h"

#include "engine/app/Application.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/tasks/Beside.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/TimeManager.h"
#include "game/player/LocalDataManager.h"
#include "game/player/SaveConstant.h"
#include "game/player/Tell.h"

using namespace std::chrono;

namespace
{
constexpr int64_t SECOND = 1000;     // in milliseconds
constexpr int32_t TELL_AGAIN = 120;  // failed saves between two messages: about a minute
constexpr days LEAP(30);  // longer than players usually stay away; after such a pause a player may get offers again

// The number of whole days or weeks since the game's epoch.
int64_t PeriodOf(DateTime time, int64_t lengthInSeconds)
{
    return TimeManager::ConvertToSeconds(time) / lengthInSeconds;
}

std::string KnownCloudFile()
{
    return Files::DataFolder() + Constant::KNOWN_SERVER_DATA;
}

// Tells one save from another, because online time and earnings always grow.
std::string MarkOf(const PlayerTracking& tracking)
{
    return fmt::format("{}, {} s, {} gold, {} wood", tracking.createdTime, tracking.onlineTime,
                       tracking.numberAchievedGold, tracking.numberAchievedWood);
}

void PublishLogin()
{
    Tell(GameActionNotifiedMessage{GameActionType::Login, "-1", 1});
}
}

// Device

void PlayerService::Init()
{
    FinishSaving();
    _isLoaded = false;
    Player = {};
    _services.clear();
    Player.ForEach([&]<class T>(std::shared_ptr<T>&, const char* collection)
                   { _services.push_back(SaveLoadService::Of<T>(collection)); });

    _saveLoop.Renew();
    RunSaveLoop(_saveLoop.Token()).Forget();
    _onPaused = Application::Paused().Add(
        [this](bool paused)
        {
            if (paused)
                SaveToDevice();
        });
    _onLastSave = Application::LastSave().Add([this] { SaveForTheLastTime(); });
}

void PlayerService::LoadPlayerFromLocal()
{
    _folder.Open();
    Components found;
    std::string playerId;
    for (auto& service : _services)
        if (auto component = found.emplace_back(service.LoadFromDevice(_folder)); component && playerId.empty())
            playerId = component->PlayerId;

    IsNewPlayer = std::all_of(found.begin(), found.end(), [](auto& component) { return !component; });
    if (std::find(found.begin(), found.end(), nullptr) != found.end())
        ForgetCloud();  // the cloud may still hold what this device has lost
    size_t i = 0;
    Player.ForEach(
        [&]<class T>(std::shared_ptr<T>& component, auto)
        {
            component = std::static_pointer_cast<T>(found[i]);
            if (!component)
            {
                component = std::make_shared<T>();
                component->InitNewPlayer();
                component->PlayerId = playerId;
            }
            i++;
        });
    _isLoaded = true;
    if (!SaveToDevice())
    {
        _isLoaded = false;  // nothing was played, so the end of this run has nothing to save or to complain about
        throw std::runtime_error("Nothing can be saved in " + Files::DataFolder() +
                                 ": is the disk full, or has the folder another owner?");
    }
}

PlayerService::Components PlayerService::All()
{
    Components all;
    all.reserve(_services.size());
    Player.ForEach([&](auto& component, auto) { all.push_back(component); });
    return all;
}

void PlayerService::FlagToSave()
{
    for (auto& service : _services)
        service.FlagToSave();
}

void PlayerService::BeginToSave()
{
    if (!_isLoaded || IsSaving() ||
        std::none_of(_services.begin(), _services.end(), [](auto& service) { return service.IsFlagged(); }))
        return;
    auto components = All();
    SaveFolder::Contents changed;
    for (size_t i = 0; i < components.size(); i++)
        if (_services[i].AddChange(*components[i], changed))
            _saving.push_back(i);
    if (IsSaving())
        _folder.Begin(changed);
}

void PlayerService::FinishSaving()
{
    if (!IsSaving())
        return;
    auto saved = std::exchange(_saving, {});
    int error = _folder.Finish();
    _failures = error == 0 ? 0 : _failures + 1;
    if (error != 0)
    {
        for (size_t i : saved)
            _services[i].FlagToSave();
        if (!Files::HasDataFolder())  // another run has the data now, and all further progress here would be lost
            return Application::Fail(LocalizationUtils::GetToastLocalized("save_device_taken"));
        if (_failures % TELL_AGAIN != 1)
            return;
        Log::Error("progress can't be saved in {}: {}; the game goes on trying", Files::DataFolder(),
                   std::strerror(error));
        bool isFull = error == ENOSPC || error == EDQUOT || error == EFBIG;
        if (ShowToast)
            ShowToast(LocalizationUtils::GetToastLocalized(isFull ? "save_device_failed" : "save_device_refused"));
        return;
    }
    for (size_t i : saved)
        _services[i].ConfirmChange();
}

// Saves twice, because the record that is being written may be older than the present one.
bool PlayerService::SaveToDevice()
{
    FlagToSave();
    FinishSaving();
    BeginToSave();
    FinishSaving();
    return _failures == 0;
}

void PlayerService::SaveForTheLastTime()
{
    if (!_isLoaded)
        return;
    if (SaveToDevice())
        _folder.Settle();
    else if (Files::HasDataFolder())
        Application::ShowFailure(LocalizationUtils::GetToastLocalized("save_device_last"));
}

// Saves what is flagged, or waits for the save that is under way. The game goes on meanwhile; only headless runs wait
// for the disk, so that they can be repeated.
Task<> PlayerService::SaveBeside(CancelToken token)
{
    BeginToSave();
    if (_folder.IsWriting() && !Time::IsCountedByFrames())
        co_await Until([this] { return !_folder.IsWriting(); }, token);
    FinishSaving();
}

Task<> PlayerService::RunSaveLoop(CancelToken token)
{
    for (int64_t milliseconds = 0;;)
    {
        co_await SaveBeside(token);
        milliseconds += Constant::TIME_SAVE_DATA;
        if (milliseconds > SECOND)
        {
            Player.Tracking->onlineTime += milliseconds / SECOND;
            milliseconds %= SECOND;
        }
        co_await DelayUnscaled(Constant::TIME_SAVE_DATA, token);
    }
}

// Cloud

void PlayerService::FillPlayerId(std::string playerId, int32_t authMethod)
{
    auto& account = *Player.Auth;
    if (!account.PlayerId.empty() && account.LoginMethod >= 1)
        return;
    if (account.PlayerId != playerId)
        ForgetCloud();  // the known progress in the cloud is another player's
    account.LoginMethod = authMethod;
    for (auto& component : All())
        component->PlayerId = playerId;
}

Task<> PlayerService::Save(bool isForceToFirestore, bool showToast)
{
    FlagToSave();
    if (!isForceToFirestore)
        return {};
    return SaveToCloud(showToast);
}

// Saves on the device first, twice as in SaveToDevice.
Task<> PlayerService::SaveToCloud(bool isAskedFor)
{
    co_await SaveBeside(_saveLoop.Token());
    co_await SaveBeside(_saveLoop.Token());
    auto turn = co_await _cloudLock.Enter();
    std::string playerId = Player.Auth->PlayerId;
    if (playerId.empty() || !Cloud || Application::NetworkReachability() == Application::Reachability::None)
        co_return;
    bool isSaved = false;
    try
    {
        bool isOurs = co_await KnowsCloud();
        if (!isOurs && !isAskedFor)
            co_return;
        if (Player.Auth->PlayerId == playerId)  // else somebody has signed in, and his cloud was not asked
            isSaved = co_await WriteToCloud(isOurs);
    }
    catch (const std::exception& error)
    {
        Log::Warning("nothing was saved in the cloud: {}", error.what());
    }
    if (isAskedFor && ShowToast)
        ShowToast(LocalizationUtils::GetToastLocalized(isSaved ? LocalizeKeys::SAVE_DATA_SUCCESS
                                                               : LocalizeKeys::SAVE_DATA_FAILED));
}

// Writes all documents as they are now, however long it takes: the player's next computer must not find the price paid
// and the goods missing.
Task<bool> PlayerService::WriteToCloud(bool isOurs)
{
    std::string playerId = Player.Auth->PlayerId;
    std::vector<std::string> documents;
    CloudDocuments::Changes changes;
    for (auto& component : All())
    {
        auto& service = _services[documents.size()];
        auto& document = documents.emplace_back(SaveLoadService::ToDocument(*component));
        // Over another device's documents all are written, as a mixture would not fit together.
        if (!isOurs || !service.HasInCloud(document))
            changes.emplace_back(service.Collection(), document);
    }
    std::string mark = MarkOf(*Player.Tracking);
    bool isStored = changes.empty();
    if (!isStored)
    {
        // Notes the mark first, because the power may fail as soon as the cloud has the documents.
        if (_failures == 0)
            co_await Beside([known = Files::Read(KnownCloudFile()).value_or("") + "\n" + mark]
                            { return Files::Write(KnownCloudFile(), known); });
        isStored = co_await Cloud->SaveDocuments(playerId, std::move(changes));
    }
    for (size_t i = 0; i < documents.size(); i++)  // without an answer nobody knows what the cloud holds now
        _services[i].ConfirmDocument(isStored ? documents[i] : "");
    if (isStored && Player.Auth->PlayerId == playerId)
        RememberCloud(mark);
    co_return isStored;
}

// Waits for a save that is under way: half written, it would look like another device's.
Task<bool> PlayerService::IsCloudOurs()
{
    auto turn = co_await _cloudLock.Enter();
    co_return co_await KnowsCloud();
}

// Whether this device knows the cloud's save. An unreadable save is nobody's, so the player may replace it.
Task<bool> PlayerService::KnowsCloud()
{
    std::optional<std::string> mark;
    try
    {
        auto latest =
            co_await SaveLoadService::Of<PlayerTracking>("player_tracking").Load(Cloud, Player.Auth->PlayerId);
        // The cloud has nothing, or has lost it. Another device's progress may have lost no more than this document.
        if (!latest && (Preferences::GetNumber(Constant::HAS_LOAD_SERVER_DATA) > 0 ||
                        !co_await _services.front().Load(Cloud, Player.Auth->PlayerId)))
        {
            for (auto& service : _services)
                service.ConfirmDocument("");
            co_return true;
        }
        if (latest)
            mark = MarkOf(static_cast<PlayerTracking&>(*latest));
    }
    catch (const FieldError& error)
    {
        Log::Warning("the cloud's progress is damaged: {}", error.what());
    }
    std::string text = Files::Read(KnownCloudFile()).value_or("");
    auto known = Split(text, '\n');
    bool isOurs = mark && std::ranges::find(known, *mark) != known.end();
    if (!isOurs)
        ForgetCloud();
    co_return isOurs;
}

// Notes that this device's progress and the cloud's are the same, unless the device could not store it.
void PlayerService::RememberCloud(const std::string& mark)
{
    if (_failures > 0)
        return;
    Preferences::SetNumber(Constant::HAS_LOAD_SERVER_DATA, 1);
    Preferences::Save();
    // Does not wait for the disk: if the mark gets lost, the game only leaves the cloud alone.
    Files::Overwrite(KnownCloudFile(), mark);
}

void PlayerService::ForgetCloud()
{
    Preferences::SetNumber(Constant::HAS_LOAD_SERVER_DATA, 0);
    Preferences::Save();
    Files::Remove(KnownCloudFile());
}

Task<> PlayerService::LoadFromFirestore(std::string playerId)
{
    auto turn = co_await _cloudLock.Enter();
    if (!Cloud)
        throw std::runtime_error("there is no cloud to load from");
    auto found = std::make_shared<Components>(_services.size());
    std::vector<Task<>> loads;
    for (size_t i = 0; i < found->size(); i++)
        loads.push_back(LoadInto(found, i, playerId));
    co_await WhenAll(std::move(loads));

    // The sign-in and the gift codes belong to this device.
    int32_t loginMethod = Player.Auth->LoginMethod;
    auto claims = Player.Auth->GiftCodeClaims;
    std::ranges::copy(Player.BasicInfo->ReceivedGifts, std::back_inserter(claims));
    IsNewPlayer = std::ranges::none_of(*found, [](auto& component) { return bool(component); });
    size_t i = 0;
    Player.ForEach(
        [&]<class T>(std::shared_ptr<T>& component, auto)
        {
            auto& loaded = (*found)[i];
            if (loaded)
                component = std::static_pointer_cast<T>(loaded);
            _services[i].ConfirmDocument(loaded ? SaveLoadService::ToDocument(*component) : "");
            component->PlayerId = playerId;
            i++;
        });
    Player.Auth->LoginMethod = loginMethod;
    // Gifts that the loaded progress lacks are asked for again, as no code can be used twice.
    std::erase_if(
        claims, [&](auto& claim)
        { return std::ranges::count(Player.BasicInfo->ReceivedGifts, claim.createTime, &GiftCodeClaim::createTime); });
    Player.Auth->GiftCodeClaims = std::move(claims);
    SaveToDevice();
    if (!IsNewPlayer)  // else there may be some later, from the player's other computer
        RememberCloud(MarkOf(*Player.Tracking));
}

// `found` is shared, because the other loads run on when one fails.
Task<> PlayerService::LoadInto(std::shared_ptr<Components> found, size_t index, std::string playerId)
{
    auto component = co_await _services[index].Load(Cloud, playerId);
    (*found)[index] = component;
}

// Days and weeks

// A clock that was far ahead by mistake has left moments in the future. They would hold up new days for years.
void PlayerService::MendMoments(DateTime now)
{
    bool hasMended = false;
    auto mend = [&](auto& moment, auto present, auto day)
    {
        if (moment <= present + day)
            return;
        moment = present;
        hasMended = true;
    };
    mend(Player.Auth->LoginTime, now, days(1));
    mend(Player.Auth->WeekTime, now, days(1));
    auto mendSeconds = [&](int64_t& moment)
    { mend(moment, TimeManager::ConvertToSeconds(now), Constant::TIME_OF_A_DAY_IN_SECONDS); };
    mendSeconds(Player.Heroes->timeRefreshGachaStart);
    for (auto* moments : {&Player.Shop->timeFlashSaleStartDictionary, &Player.Shop->growPackStartTime,
                          &Player.Mining->MiningCheckPointTimeDictionary})
        for (auto& [id, moment] : *moments)
            mendSeconds(moment);
    if (hasMended)
        Save(false, false).Forget();
}

// Offers that begin while the clock is far behind are over when the clock is right again, before the player has seen
// them. After such a leap, the offers of the last day begin again.
void PlayerService::RenewOffers(DateTime now)
{
    if (now - Player.Auth->LoginTime < LEAP)
        return;
    int64_t lastDay = TimeManager::ConvertToSeconds(Player.Auth->LoginTime - days(1));
    for (auto* starts : {&Player.Shop->timeFlashSaleStartDictionary, &Player.Shop->growPackStartTime})
        for (auto& [id, start] : *starts)
            if (start >= lastDay)
                start = TimeManager::ConvertToSeconds(now);
}

void PlayerService::CheckResetDaily()
{
    auto now = TimeManager::Instance().Time();
    MendMoments(now);
    RenewOffers(now);
    if (PeriodOf(Player.Auth->LoginTime, Constant::TIME_OF_A_DAY_IN_SECONDS) >=
        PeriodOf(now, Constant::TIME_OF_A_DAY_IN_SECONDS))
        return;
    Player.ResetNewDay(now);
    Save(false, false).Forget();
    PublishLogin();
    Tell(GameStateChangedMessage{GameStateEventType::NewDayReset});
}

void PlayerService::CheckResetWeekly()
{
    auto now = TimeManager::Instance().Time();
    MendMoments(now);
    if (PeriodOf(Player.Auth->WeekTime, Constant::TIME_OF_A_WEEK_IN_SECONDS) >=
        PeriodOf(now, Constant::TIME_OF_A_WEEK_IN_SECONDS))
        return;
    Player.ResetNewWeek(now);
    Save(false, false).Forget();
    if (now - Player.Auth->LoginTime < days(1))  // today's login also counts for the new week's quests
        PublishLogin();
    Tell(GameStateChangedMessage{GameStateEventType::NewWeekReset});
}

// Heroes

std::shared_ptr<UserHeroFragmentData> PlayerService::GetLeaderHeroFragment() const
{
    auto& heroes = Player.Heroes->heroFragments;
    auto leader = std::find_if(heroes.begin(), heroes.end(), [](auto& hero) { return hero->isLeader; });
    return leader != heroes.end() ? *leader : heroes.empty() ? nullptr : heroes.front();
}

int32_t PlayerService::GetHighestLevelHero() const
{
    int32_t highest = 1;
    for (auto& hero : Player.Heroes->heroFragments)
        highest = std::max(highest, hero->level);
    return highest;
}
