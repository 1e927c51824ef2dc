/*
 * Plays the saving service against a cloud held in memory, where a request takes at least one
 * frame and can be refused, lose its answer or answer late. Tests change the player's data, let a
 * save or load run turn by turn, then look at the cloud's documents, the toasts and what a new
 * start reads back from the device. The rule behind most of them is that a save the player didn't
 * ask for may not replace progress this device doesn't know, while one he asked for may. The
 * second argument of Save tells the two apart. Fixture, service and cloud are shared within a
 * test, so request and write counts run on from step to step.
 */
#include "game/player/LocalDataManager.h"

#include "tests/game/player/SavingTest.h"

namespace
{
// A cloud that answers a frame later, or fails from a given request on.
struct TestCloud : CloudDocuments
{
    std::map<std::string, std::string> documents;  // by collection and id
    // The first request has number 1, so 1 refuses everything and 3 lets two through. The count in
    // `requests` is never reset here; a test that wants to count anew sets it to 0 itself.
    int failsFrom = INT32_MAX;
    bool losesAnswers = false;  // stores what it gets, but the answer is lost
    bool answersLate = false;   // answers with what was stored at the time of the request
    int requests = 0, writes = 0;

    // A refused save stores nothing and returns false. With losesAnswers it returns false too, but
    // the documents are there, so the caller can't tell the two cases apart.
    Task<bool> SaveDocuments(std::string id, Changes changes) override
    {
        co_await NextFrame();
        if (++requests >= failsFrom)
            co_return false;
        // Counts documents, not requests: one save with 14 changed collections adds 14.
        writes += int(changes.size());
        for (auto& [collection, fields] : changes)
            documents[collection + "/" + id] = fields;
        co_return !losesAnswers;
    }
    Task<std::optional<Json>> GetDocument(std::string collection, std::string id) override
    {
        // Flag and documents are copied before the first wait. A test can therefore switch
        // answersLate while a request is on its way without changing that request, and a late
        // answer doesn't show what was written in between.
        bool isLate = answersLate;
        auto before = documents;
        for (int frames = isLate ? 5 : 1; frames > 0; frames--)
            co_await NextFrame();
        if (++requests >= failsFrom)
            throw std::runtime_error("the line is dead");
        auto& stored = isLate ? before : documents;
        auto found = stored.find(collection + "/" + id);
        // A document that isn't there is an answer, not a failure; only a dead line throws.
        // Loading relies on the difference, since an empty cloud means a new player and an error
        // means that nothing may change.
        co_return found == stored.end() ? std::nullopt : std::optional(Json::parse(found->second));
    }
};

struct CloudSavingTest : SavingTest
{
    TestCloud cloud;
    std::vector<std::string> toasts;

    void SetUp() override
    {
        // The base comes first, as the cloud and the toast handler are then put into the service
        // it has prepared.
        SavingTest::SetUp();
        service.Cloud = &cloud;
        service.ShowToast = [this](auto& text) { toasts.push_back(text); };
    }
    void Wait(Task<> task)
    {
        // The limit of 100 turns makes a task that hangs fail the test instead of blocking it.
        for (int i = 0; i < 100 && !task.IsDone(); i++)
            PlayOn();
        ASSERT_TRUE(task.IsDone());
        // Throws again what the task threw, which is what EXPECT_THROW around a Wait catches.
        task.await_resume();
    }
    // Stores what another device with this account has saved.
    void StoreElsewhere(const std::string& id, int64_t gold)
    {
        // Writes only three of the 14 collections, with the gold in two of them. Tests use this
        // gap to see what happens to members the cloud doesn't have, such as the heroes.
        PlayerAuthentication account;
        account.PlayerId = id;
        account.LoginMethod = 0;
        PlayerBasicInfo info;
        info.PlayerId = id;
        info.resourcesDictionary[0] = gold;
        PlayerTracking tracking;
        tracking.PlayerId = id;
        tracking.numberAchievedGold = gold;
        for (auto [collection, component] : std::map<std::string, BasePlayerComponent*>{
                 {"player_auth", &account}, {"player_basic_info", &info}, {"player_tracking", &tracking}})
            WriteFields(cloud.documents[collection + "/" + id] = "", *component, Fields::For::Cloud);
    }
    int64_t& Gold() { return service.Player.BasicInfo->resourcesDictionary[0]; }
};
}

TEST_F(CloudSavingTest, SavesWhatChangedAndSaysHowItWent)
{
    service.FillPlayerId("me", 10);
    // The refused save adds no writes, the next one adds 14 and the change of language 2, which
    // makes 16. Had the refused save been noted as done, the second would find nothing to send.
    cloud.failsFrom = 1;
    Wait(service.Save(true, true));
    cloud.failsFrom = INT32_MAX;
    Wait(service.Save(true, true));
    EXPECT_EQ(cloud.writes, 14) << "what was refused is sent again";
    service.Player.Setting->selectedLanguage = "French";
    Wait(service.Save(true, true));
    EXPECT_EQ(cloud.writes, 16) << "the language and the time spent; the rest is there";
    EXPECT_EQ(toasts.size(), 3u);
    EXPECT_NE(toasts[0], toasts[1]);
    EXPECT_EQ(toasts[1], toasts[2]);
    cloud.documents.clear();
    Wait(service.Save(true, true));
    EXPECT_EQ(cloud.documents.size(), 14u) << "a cloud that has lost them gets all again";
}

// Otherwise a power cut would leave a device that is behind its own cloud.
TEST_F(CloudSavingTest, TheDeviceHasWhatTheCloudGets)
{
    service.FillPlayerId("me", 10);
    Wait(service.Save(true, false));
    Time::CountByFrames(false);  // the disk writes beside the game
    Gold() = 1;
    service.Save(true, false).Forget();
    Gold() = 2;  // while the disk still writes
    auto saving = service.Save(true, false);
    while (!saving.IsDone())
    {
        // PlayOn would give the save loop its turn, and that could write the 2 by itself. Running
        // just the waiting tasks shows that the save isn't done before its own data is on the
        // disk.
        Time::BeginFrame(0);  // no turn of the save loop
        Tasks::RunWaiting();
    }
    Time::CountByFrames(true);
    Start();
    EXPECT_EQ(Gold(), 2);
}

TEST_F(CloudSavingTest, ALoadTakesAllOrNothing)
{
    service.Player.BasicInfo->resourcesDictionary[0] = 5;
    service.Player.Heroes->heroSlots = 6;
    service.FillPlayerId("me", 10);
    StoreElsewhere("me", 900);
    // Cuts the line at a different request in each round. At 14 thirteen answers have already come
    // in, and still neither the gold nor the account object may have changed.
    for (int cut = 1; cut <= 14; cut++)
    {
        // Without this the count of the round before would go on, and the load would fail at its
        // first request every time.
        cloud.requests = 0;
        cloud.failsFrom = cut;
        auto account = service.Player.Auth;
        EXPECT_THROW(Wait(service.LoadFromFirestore("me")), std::runtime_error);
        EXPECT_EQ(Gold(), 5);
        EXPECT_EQ(service.Player.Auth, account);
    }
    Log::TakeErrorCount();

    cloud.failsFrom = INT32_MAX;
    Wait(service.LoadFromFirestore("me"));
    EXPECT_FALSE(service.IsNewPlayer);
    EXPECT_EQ(Gold(), 900);
    EXPECT_EQ(service.Player.Heroes->heroSlots, 6) << "the cloud has no heroes";
    // The stored account says 0, so the way of signing in has to come from the device and not from
    // the cloud.
    EXPECT_EQ(service.Player.Auth->LoginMethod, 10) << "still signed in";
    EXPECT_EQ(Start().BasicInfo->resourcesDictionary[0], 900) << "and on the device at once";
}

TEST_F(CloudSavingTest, LoadingAnAccountWithoutProgressKeepsThePlayers)
{
    service.Player.BasicInfo->resourcesDictionary[0] = 5;
    service.FillPlayerId("new", 10);
    Wait(service.LoadFromFirestore("new"));
    EXPECT_TRUE(service.IsNewPlayer);
    EXPECT_EQ(Gold(), 5);
    EXPECT_EQ(service.Player.Auth->LoginMethod, 10);
}

TEST_F(CloudSavingTest, UnaskedItLeavesAnotherDevicesProgressAlone)
{
    service.FillPlayerId("guest", 0);
    Wait(service.Save(true, false));
    EXPECT_EQ(cloud.writes, 14) << "a guest's cloud is this device's own";

    StoreElsewhere("me", 900);
    service.FillPlayerId("me", 10);
    Wait(service.Save(true, false));
    EXPECT_EQ(cloud.writes, 14);
    Wait(service.Save(true, true));
    // None of the 14 documents there was known to be this device's, so the save sends them all: 14
    // and 14 make 28. The single toast belongs to this save, as those nobody asked for are silent.
    EXPECT_EQ(cloud.writes, 28);
    EXPECT_EQ(toasts.size(), 1u);
}

// A guest's purchase is still on its way to the guest's cloud.
TEST_F(CloudSavingTest, WhoSignsInDuringASaveFindsHisOwnProgressUntouched)
{
    StoreElsewhere("me", 900);
    auto stored = cloud.documents;
    // Signs in after 0, 1, 2 and 3 turns of the guest's save, to meet it at different points of
    // its way.
    for (int turns = 0; turns < 4; turns++)
    {
        cloud.documents = stored;
        Start();
        // An account that is signed in keeps its id, so without going back to 0 the guest of the
        // next round would be refused.
        service.Player.Auth->LoginMethod = 0;
        service.FillPlayerId("guest", 0);
        auto save = service.Save(true, false);
        PlayOn(turns);
        service.FillPlayerId("me", 10);
        Wait(std::move(save));
        for (auto& [name, document] : stored)
            EXPECT_EQ(cloud.documents[name], document) << name << " after " << turns;
        EXPECT_FALSE(DataManager::Local<AccountData>().HasLoadServerData()) << "he can load it, after " << turns;
    }
}

TEST_F(CloudSavingTest, WhatAnotherDeviceHasSavedMeanwhileIsLeftAloneToo)
{
    auto savesUnasked = [&]
    {
        auto before = cloud.documents;
        // Gives the save something to write; without a change the documents would stay equal even
        // when saving is allowed.
        service.Player.Heroes->heroSlots++;
        Wait(service.Save(true, false));
        return cloud.documents != before;
    };
    auto startAnew = [&]
    {
        Start();
        Preferences::Reload();
    };
    service.FillPlayerId("me", 10);
    service.Player.BasicInfo->resourcesDictionary[0] = 5;
    Wait(service.Save(true, true));
    startAnew();
    EXPECT_TRUE(savesUnasked());
    // The other device's progress must be noticed both within the run and by the next one, which
    // knows only what was written to the disk.
    for (bool isNextRun : {false, true})
    {
        StoreElsewhere("me", 900);
        if (isNextRun)
            startAnew();
        EXPECT_FALSE(savesUnasked());
        EXPECT_FALSE(DataManager::Local<AccountData>().HasLoadServerData()) << "the player can choose it";
        // Saving on request puts the player's own gold of 5 over the 900, and from then on the
        // cloud counts as this device's again.
        Wait(service.Save(true, true));
        Wait(service.LoadFromFirestore("me"));
        EXPECT_EQ(Gold(), 5) << "or his own, which is then there as a whole";
        EXPECT_TRUE(savesUnasked());
    }
}

TEST_F(CloudSavingTest, WhoeverFindsDamagedProgressThereCanSaveHisOwn)
{
    service.FillPlayerId("me", 10);
    Wait(service.Save(true, true));
    // The reference stays good through the saves, since a map doesn't move its entries when others
    // are written.
    auto& tracking = cloud.documents["player_tracking/me"];
    // Both texts are valid JSON: the first has a word where a number belongs, the second isn't an
    // object at all.
    for (const char* damaged : {R"({"_id":"me","online_time":"long"})", "[]"})
    {
        tracking = damaged;
        Wait(service.Save(true, false));
        EXPECT_EQ(tracking, damaged) << "not unasked";
        Wait(service.Save(true, true));
        EXPECT_NE(tracking, damaged);
        EXPECT_EQ(toasts.back(), toasts.front());
    }
}

TEST_F(CloudSavingTest, AQuestionDuringASaveHearsNoOldAnswer)
{
    service.FillPlayerId("me", 10);
    Wait(service.Save(true, true));
    service.Player.Tracking->numberAchievedGold++;
    auto save = service.Save(true, true);
    PlayOn();
    // The question can now get an answer from before the save's write after that write is done.
    // Compared with what the device has noted since, it would look like another device's progress.
    cloud.answersLate = true;
    auto isOurs = service.IsCloudOurs();
    Wait(std::move(save));
    while (!isOurs.IsDone())
        PlayOn();
    EXPECT_TRUE(isOurs.await_resume());
}

TEST_F(CloudSavingTest, WhoNeverHearsThatTheCloudHasItGoesOnSavingThere)
{
    service.FillPlayerId("me", 10);
    Wait(service.Save(true, true));
    // The cloud now holds 6 slots while the device was told that the save failed. After the
    // restart it must still know the 6 as its own, or the 7 would never be sent unasked.
    cloud.losesAnswers = true;
    service.Player.Heroes->heroSlots = 6;
    Wait(service.Save(true, false));
    cloud.losesAnswers = false;
    Start();
    Preferences::Reload();
    service.Player.Heroes->heroSlots = 7;
    Wait(service.Save(true, false));
    EXPECT_THAT(cloud.documents["player_heroes/me"], testing::HasSubstr(R"("hero_slot":7)"));
}

TEST_F(CloudSavingTest, WhatIsTakenBackAfterALostAnswerIsTakenBackThereToo)
{
    service.FillPlayerId("me", 10);
    Wait(service.Save(true, true));
    for (const char* language : {"French", ""})
    {
        // The first round loses its answer and the second gets one. What the device last had
        // confirmed is then older than what the cloud holds, so comparing with that alone could
        // miss a change back.
        cloud.losesAnswers = !cloud.losesAnswers;
        service.Player.Setting->selectedLanguage = language;
        Wait(service.Save(true, true));
        EXPECT_EQ(Json::parse(cloud.documents["player_setting/me"])["language"], language);
    }
}

// A later version's members are kept under `strangers`: those of the device's file in the cloud, and those of the cloud
// in the file.
TEST_F(CloudSavingTest, WhatALaterVersionHasSavedIsKept)
{
    service.FillPlayerId("me", 10);
    // Lets pending saves finish first, so that they don't write over the file made by hand.
    Application::LastSave().Raise();
    ASSERT_TRUE(Files::Write(FileOf("PlayerSetting"), R"({"90":"me","77":{"moon":[1]}})"));
    Start();
    Wait(service.Save(true, true));
    auto& document = cloud.documents["player_setting/me"];
    EXPECT_EQ(Json::parse(document)["strangers"], Json::parse(R"({"77":{"moon":[1]}})"));

    // The names in the file are numbers and those in the cloud are words. The stranger "2" is a
    // member this version knows from its file, so it becomes the language, while "sun" is unknown
    // and has to survive the way back.
    document = R"({"_id":"me","sun":2,"strangers":{"2":"French"}})";
    Wait(service.LoadFromFirestore("me"));
    Start();
    EXPECT_EQ(service.Player.Setting->selectedLanguage, "French");
    Wait(service.Save(true, true));
    EXPECT_EQ(Json::parse(document)["sun"], 2);
}

TEST_F(CloudSavingTest, ACloudThatHasLostOneDocumentKeepsTheOthers)
{
    service.FillPlayerId("me", 10);
    // The gold differs between the rounds, so the second can't pass with what the first has
    // loaded.
    for (auto [lost, gold] : {std::pair("player_tracking/me", 900), {"player_auth/me", 901}})
    {
        cloud.documents.clear();
        StoreElsewhere("me", gold);
        cloud.documents.erase(lost);
        // Two documents are left, and this save may not touch them: the load after it must still
        // find the gold. Once loaded they are known, and the next save may write all 14.
        Wait(service.Save(true, false));
        Wait(service.LoadFromFirestore("me"));
        EXPECT_EQ(Gold(), gold) << lost;
        Wait(service.Save(true, false));
        EXPECT_EQ(cloud.documents.size(), 14u) << "who knows them writes all anew";
    }
}

TEST_F(CloudSavingTest, ADamagedFileLeavesTheCloudsCopyAlone)
{
    service.FillPlayerId("me", 10);
    service.Player.Heroes->heroSlots = 6;
    Wait(service.Save(true, true));
    auto stored = cloud.documents;
    for (std::string file : {"PlayerHeroes", "PlayerAuthentication"})
    {
        Application::LastSave().Raise();
        ASSERT_TRUE(Files::Write(FileOf(file), "scribble"));
        Start();
        EXPECT_EQ(Log::TakeErrorCount(), 1);
        Start();  // as if the game was killed right after the first start
        Preferences::Reload();
        // With the account's own file damaged the id is gone as well, so the player signs in again
        // before anything is compared with the cloud.
        service.FillPlayerId("me", 10);
        Wait(service.Save(true, false));
        EXPECT_EQ(cloud.documents, stored) << file;
        EXPECT_FALSE(DataManager::Local<AccountData>().HasLoadServerData()) << "it can be loaded";
        Wait(service.LoadFromFirestore("me"));
        EXPECT_EQ(service.Player.Heroes->heroSlots, 6);
    }
}

TEST_F(CloudSavingTest, ThePlayerHearsOnceWhenHisDeviceCantSave)
{
    std::filesystem::remove_all(folder + "/Save");
    service.Player.BasicInfo->resourcesDictionary[0] = 5;
    service.Save(false, false).Forget();
    PlayOn();
    Start();
    EXPECT_EQ(Gold(), 5) << "who tidies the folder away gets a new one";
    EXPECT_TRUE(toasts.empty());

    std::filesystem::remove_all(folder + "/Save");
    // A plain file in the folder's place can't be repaired by making the folder anew, unlike the
    // missing folder above. Five turns give a repeated attempt time to show a second toast.
    ASSERT_TRUE(Files::Write(folder + "/Save", "no folder"));
    service.Player.BasicInfo->resourcesDictionary[0] = 6;
    service.Save(false, false).Forget();
    PlayOn(5);
    EXPECT_EQ(toasts.size(), 1u);
    EXPECT_THROW(Start(), std::runtime_error) << "and the next start says it at once";
    EXPECT_EQ(Log::TakeErrorCount(), 1);
    std::filesystem::remove(folder + "/Save");
    Start();
}

TEST_F(CloudSavingTest, ASignedInAccountKeepsItsId)
{
    service.FillPlayerId("guest", 0);
    service.FillPlayerId("me", 10);
    // Way 0 is the guest's. It may give way to a signed-in account, but not replace one.
    service.FillPlayerId("another", 0);
    service.Player.ForEach([](auto& component, auto) { EXPECT_EQ(component->PlayerId, "me"); });
}
