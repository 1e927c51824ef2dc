/*
 * Runs the saving of a player against real files: the stored texts, the way back from disk, broken
 * files, full or failing disks, power cuts and kills. Most tests give all components one number
 * with Mark, save, start again and look at MarksOf: a single number means that one whole save was
 * found, two mean a mixture. The fsync defined here lets a test watch or fail each sync through
 * s_onSync and s_syncError, which are shared by all tests and must be reset before a test ends.
 * Save only asks for a save that later turns of the game carry out, while SaveToDevice and the
 * last save write before they return.
 */
#include "engine/base/Crypto.h"
#include "game/config/BuildingType.h"
#include "game/core/LocalizationUtils.h"
#include "game/player/LocalDataManager.h"
#include "game/player/RijndaelCryptoAlgorithm.h"
#include "services/Database.h"

#include "tests/game/player/Online.h"
#include "tests/game/player/SavingTest.h"

#include <csignal>
#include <fstream>
#include <poll.h>
#include <random>
#include <sys/fsuid.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>

namespace
{
std::string ToText(const auto& record, Fields::For purpose)
{
    std::string text;
    WriteFields(text, record, purpose);
    return text;
}

// Gives every component the same mark.
void Mark(Player& player, int32_t n)
{
    // Every component needs a line here and its counterpart in MarksOf, in the same field; a
    // component left out could be lost without a test noticing. Heroes needs its first fragment to
    // exist already, as it does for a new player.
    player.Auth->State = n;
    player.BasicInfo->resourcesDictionary[0] = n;
    player.Quest->storyQuests = {std::make_shared<UserQuestData>(n, 1)};
    player.SkillTree->numberAdsLevelUp = n;
    player.Tutorial->softTutComplete = {n};
    player.Heroes->heroFragments[0]->level = n;
    player.Map->chestSkipAds = n;
    player.Equipment->lastUidEquipment = n;
    player.Shop->shopItemDictionary[16] = n;
    player.Setting->selectedLanguage = std::to_string(n);
    player.Tracking->numberAdsCount = n;
    player.Challenge->ChallengeItemDictionary[1] = n;
    player.BattlePass->Season = n;
    player.Mining->MiningLevelDictionary[0] = n;
}

// An empty list counts as 0, and so does a language that isn't a number, because atoi gives 0 for
// it. A component that fell back to a new player thus shows up as a second number in the set.
std::set<int64_t> MarksOf(Player& player)
{
    return {player.Auth->State,
            player.BasicInfo->resourcesDictionary[0],
            player.Quest->storyQuests.empty() ? 0 : player.Quest->storyQuests[0]->id,
            player.SkillTree->numberAdsLevelUp,
            player.Tutorial->softTutComplete.empty() ? 0 : player.Tutorial->softTutComplete[0],
            player.Heroes->heroFragments[0]->level,
            player.Map->chestSkipAds,
            player.Equipment->lastUidEquipment,
            player.Shop->shopItemDictionary[16],
            std::atoi(player.Setting->selectedLanguage.c_str()),
            player.Tracking->numberAdsCount,
            player.Challenge->ChallengeItemDictionary[1],
            player.BattlePass->Season,
            player.Mining->MiningLevelDictionary[0]};
}

// Saves one mark after the other until the process is killed. Writes each mark that is safely saved to `confirmed`.
[[noreturn]] void SaveWithoutEnd(int32_t mark, int confirmed)
{
    auto& service = Singleton::Of<PlayerService>();
    service.Init();
    service.LoadPlayerFromLocal();
    for (;;)
    {
        // The mark is raised before the save, so the first one saved is one above the number
        // passed in.
        Mark(service.Player, ++mark);
        service.SaveToDevice();
        // A number this small goes into a pipe in one piece, so the reader never gets half of it.
        // It is sent only after the save has returned; a kill between the two leaves a saved mark
        // that nobody confirmed. _exit skips the exit handlers inherited from the test process.
        if (write(confirmed, &mark, sizeof mark) != sizeof mark)
            _exit(1);
    }
}
}

// Replaces the library's fsync and fdatasync, to see what is synced or to let it fail.
namespace
{
// Called before the sync itself, on whichever thread syncs, so it sees the files as they are at
// that moment.
std::function<void(const std::string& path)> s_onSync;
// With 0 the real sync runs; any other value is the errno of a sync that fails without touching
// the disk.
int s_syncError = 0;
}
extern "C" int fsync(int file)
{
    if (s_onSync)
        s_onSync(std::filesystem::read_symlink(fmt::format("/proc/self/fd/{}", file)));
    // Set after the callback, whose own file access may change errno.
    errno = s_syncError;
    // The kernel is called directly, since a call to fsync would end up here again.
    return s_syncError ? -1 : int(syscall(SYS_fsync, file));
}
extern "C" int fdatasync(int file)
{
    return fsync(file);
}

// Files and documents of earlier versions must stay readable. These texts may only change together with code that still
// reads the old ones.
TEST(SaveRecordsTest, StoredNamesStayAsTheyAre)
{
    PlayerEquipment equipment;
    auto sword =
        std::make_shared<EquipmentData>(EquipmentType::Weapon, SetEquipmentType::Set3, RarityType::Epic, 10,
                                        EquipmentStat{StatType::AttackDamage, 0.1f, StatModifyType::BaseMultiply},
                                        std::vector<SubOpt>(1), EquipmentGrade::T1);
    // More than 32 bits can hold, so a narrower type on the way to the text would show.
    sword->UId = 5'000'000'000;
    equipment.equipmentItems = {sword};
    equipment.slotsEquipmentData = {std::make_shared<SlotEquipmentData>(EquipmentType::Ring)};
    equipment.listSlotEquipmentTypeNoti = {EquipmentType::Weapon};
    // Names in a save are numbers and enums are written by value. "90" is the player's id, null
    // while there is none.
    EXPECT_EQ(ToText(equipment, Fields::For::Save),
              R"({"90":null,"0":[{"0":5000000000,"1":2,"2":1,"3":3,"4":2,"5":{"0":2,"1":0.1,"2":1},)"
              R"("6":[{"0":0,"1":0}],"7":10,"8":false,"9":false,"10":false}],"1":[{"0":7,"1":null}],"2":0,"3":[1]})");
    // The cloud gets the same record under words, with the player's id as "_id". The list of slots
    // to be notified, "3" in the save, is left out here.
    EXPECT_EQ(ToText(equipment, Fields::For::Cloud),
              R"({"_id":null,"equipments":[{"uid":5000000000,"rarity":2,"equipment_type":1,"stat_equipment_type":3,)"
              R"("grade":2,"stat":{"stat_type":2,"value":0.1,"stat_modify":1},"sub_opts":[{"id":0,"rarity_level":0}],)"
              R"("level":10,"equipped":false,"lock":false,"unidentify":false}],)"
              R"("slot_equipped":[{"equipment_type":7,"equipment":null}],"uid":0})");

    PlayerHeroes heroes;
    heroes.InitNewPlayer();
    heroes.PlayerId = "p";
    EXPECT_EQ(ToText(heroes, Fields::For::Save),
              R"({"90":"p","0":0,"1":[],"3":true,"4":0,"5":0,"6":3,"7":4,"8":[{"0":"1001","1":1,"2":true,"3":true,)"
              R"("4":1,"5":0,"6":0,"7":false,"8":0}],"9":0})");
    // Names are compared letter by letter, "reamin_ads" and "frangment_count" included: stored
    // documents are found by exactly these spellings.
    EXPECT_EQ(
        ToText(heroes, Fields::For::Cloud),
        R"({"_id":"p","total_recruit":0,"heroes":[],"can_reroll":true,"index_multi_card":0,"time_refresh":0,)"
        R"("reamin_ads":3,"hero_slot":4,"hero_fragment_own":[{"fragment_id":"1001","frangment_count":1,)"
        R"("selected":true,"leader":true,"level":1,"power":0,"position_index":0,"is_unobtained":false,"rarity":0}],)"
        R"("ads_upgrade":0})");

    PlayerChallenge challenge;
    challenge.HeroesOnTowerTrialChallengesDictionary[1] = "1009/1013";
    // Indexing alone makes an entry. It is written as null and behind "1", so entries keep the
    // order in which they were added.
    challenge.HeroesOnTowerTrialChallengesDictionary[0];
    EXPECT_EQ(ToText(challenge, Fields::For::Save),
              R"({"90":null,"0":{},"2":0,"6":null,"4":{},"5":{"1":"1009/1013","0":null}})");

    PlayerAuthentication account;
    account.LoginTime = *ParseIsoText("2026-03-01T08:30:00.2500000Z");
    EXPECT_EQ(ToText(account, Fields::For::Save),
              R"({"90":null,"0":null,"1":null,"2":null,"3":null,"4":null,"5":0,"11":"2026-03-01T08:30:00.25Z",)"
              R"("24":"1970-01-05T00:00:00Z","20":null,"21":null,"22":null,"23":null,"89":-2,"91":[]})");
}

// A later version may add members to any record.
TEST(SaveRecordsTest, WhatALaterVersionAddsIsKept)
{
    Player player;
    player.ForEach(
        []<class T>(std::shared_ptr<T>& component, auto)
        {
            component = std::make_shared<T>();
            component->InitNewPlayer();
        });
    // Lists that are empty for a new player get one record each, so that the records inside them
    // are tested too.
    player.Auth->GiftCodeClaims.resize(1);
    player.Quest->storyQuests = {std::make_shared<UserQuestData>(1, 1)};
    player.Quest->dailyQuestMilestones = {std::make_shared<UserQuestMilestoneData>(1)};
    player.Heroes->userGachaHeros = {std::make_shared<UserGachaHeroData>()};
    player.Equipment->equipmentItems = {std::make_shared<EquipmentData>()};
    player.Equipment->equipmentItems[0]->subOpts.resize(1);
    player.Map->openChest.emplace();
    player.BattlePass->Others.resize(1);

    int kept = 0;
    auto check = [&]<class T>(const T& component, Fields::For purpose)
    {
        Json whole = Json::parse(ToText(component, purpose));
        // Walks through the whole text, inner parts first, and extends one object at a time. The
        // additions are erased again before the next object, so a failure points to a single
        // record.
        auto extend = [&](auto& self, Json& part) -> void
        {
            if (part.is_structured())
                for (auto& inner : part)
                    self(self, inner);
            if (!part.is_object() || part.contains("resource_type"))  // an amount never gets further members
                return;
            part["new"] = {{"moon", {1, 2}}};
            part["newer"] = 1;
            try
            {
                T read;
                ReadFields(whole, read, purpose);
                // Compared as text, so the unknown members must also come back in their place
                // after the known ones, nested values included.
                EXPECT_EQ(ToText(read, purpose), whole.dump());
                kept++;
            }
            catch (const FieldError&)  // the part is a map, whose names are numbers
            {
            }
            part.erase("new");
            part.erase("newer");
        };
        extend(extend, whole);
    };
    player.ForEach(
        [&](auto& component, auto)
        {
            check(*component, Fields::For::Save);
            check(*component, Fields::For::Cloud);
        });
    // A FieldError is swallowed above, so without this count the test would pass even if nothing
    // could be read. The 14 components are read in both forms, which makes 28, and more than 20
    // reads must come from records within them.
    EXPECT_GT(kept, 2 * 14 + 20) << "the records, not only the components";
}

TEST(SaveRecordsTest, ASeasonKeepsItsOwn)
{
    PlayerBattlePass pass;
    ReadFields(Json::parse(R"({"4":1,"new":"moon"})"), pass, Fields::For::Save);
    // Season 2 starts without the unknown member, which is put aside with season 1 and comes back
    // when that season begins again.
    pass.Begin(2, 0);
    EXPECT_TRUE(pass.strangers.is_null());
    pass.Begin(1, 0);
    EXPECT_THAT(ToText(pass, Fields::For::Save), testing::EndsWith(R"("new":"moon"})"));
}

TEST(SaveRecordsTest, ScoresEquipment)
{
    EquipmentData helmet(EquipmentType::Helmet, SetEquipmentType::Set6, RarityType::Legend, 1,
                         {StatType::HealthPoint, 40, StatModifyType::BaseBonus}, {}, EquipmentGrade::Normal);
    EXPECT_EQ(helmet.Score(), 2000);
    EXPECT_EQ(helmet.EquipmentId(), 463);
    EXPECT_TRUE(helmet.IsNeedIdentify);
}

TEST_F(SavingTest, AFirstStartMakesAPlayerAndTheNextFindsIt)
{
    EXPECT_TRUE(service.IsNewPlayer);
    Player& player = service.Player;
    EXPECT_EQ(player.BasicInfo->playerLevel, 1);
    EXPECT_EQ(player.Equipment->slotsEquipmentData.size(), 9u);
    EXPECT_EQ(player.Map->unlockedBuildings, std::vector{BuildingType::MainBuilding});
    std::vector<std::string> before;
    // Neither sorted nor small: the comparison below also fails if the order changes or a time is
    // cut to 32 bits.
    for (int32_t offer : {27, 14, 20})
        player.Shop->timeFlashSaleStartDictionary[offer] = 5'000'000'000;
    player.ForEach([&](auto& component, auto) { before.push_back(ToText(*component, Fields::For::Save)); });
    // This only asks for the save. The turns that follow write it.
    service.Save(false, false).Forget();
    PlayOn();

    Player& next = Start();
    EXPECT_FALSE(service.IsNewPlayer);
    std::vector<std::string> after;
    next.ForEach([&](auto& component, auto) { after.push_back(ToText(*component, Fields::For::Save)); });
    EXPECT_EQ(after, before);

    // Each file holds the component's text, enciphered.
    auto file = Files::Read(FileOf("PlayerShop"));
    ASSERT_TRUE(file);
    // The cipher works in blocks of 16 bytes.
    EXPECT_EQ(Crypto::FromBase64(*file)->size() % 16, 0u);
    // The shop is the ninth component that ForEach visits, so this index has to follow any change
    // to that order.
    EXPECT_EQ(RijndaelCryptoAlgorithm::Decrypt(*file), before[8]);
}

TEST_F(SavingTest, OnlyWhatHasChangedIsWritten)
{
    auto isWritten = [&](const char* component)
    {
        // With the file gone, finding it after two turns proves that it was written in between. An
        // unchanged component's file stays missing.
        Files::Remove(FileOf(component));
        PlayOn(2);
        return Files::Exists(FileOf(component));
    };
    service.Save(false, false).Forget();
    EXPECT_FALSE(isWritten("PlayerShop"));
    service.Player.Shop->IncGrowIndex(3);
    EXPECT_FALSE(isWritten("PlayerShop")) << "nobody asked for a save";
    service.Save(false, false).Forget();
    EXPECT_TRUE(isWritten("PlayerShop"));
    EXPECT_FALSE(isWritten("PlayerMap"));
    EXPECT_EQ(Start().Shop->growPackIndex[3], 1);
}

TEST_F(SavingTest, OnlineSecondsCountTheTurns)
{
    PlayOn(9);  // the first turn of the save loop ran inside Init
    EXPECT_EQ(service.Player.Tracking->onlineTime, 4);
}

TEST_F(SavingTest, QuittingRightAfterAChangeKeepsIt)
{
    Mark(service.Player, 7);
    // The last save doesn't wait for a turn of the game. It also settles the lot: the components'
    // own files are up to date and the file that held them together is gone.
    Application::LastSave().Raise();
    EXPECT_FALSE(Files::Exists(folder + "/Save/unsettled"));
    EXPECT_EQ(MarksOf(Start()), std::set<int64_t>{7});
}

// Two computers share a home folder where nothing can be locked. The other one starts while a save is under way.
TEST_F(SavingTest, WhoTakesTheFolderLaterKeepsIt)
{
    Files::TakeDataFolder(folder);
    Mark(service.Player, 8);
    ASSERT_TRUE(service.SaveToDevice());
    Preferences::SetNumber("count", 8);
    Preferences::Save();
    // Opened while the folder is still ours, to show that losing the folder also stops a
    // connection that is already open.
    Database database(folder + "/services.db");

    // The owner changes in the middle of the save, at its first sync, so a check made only at the
    // beginning would miss it.
    s_onSync = [&](auto&) { std::ofstream(folder + "/owner") << "the other one"; };
    Mark(service.Player, 7);
    EXPECT_FALSE(service.SaveToDevice());
    s_onSync = nullptr;
    EXPECT_TRUE(Application::IsQuitting()) << "what is played on would be lost";
    // Neither the last save nor the preferences may write after the loss. Both try with 7, and 8
    // is expected at the end; all of it together logs one error.
    Application::LastSave().Raise();
    Preferences::SetNumber("count", 7);
    Preferences::Save();
    EXPECT_EQ(Log::TakeErrorCount(), 1);
    EXPECT_THROW(database.Run("CREATE TABLE accounts (id)"), std::runtime_error);

    std::filesystem::remove(folder + "/owner");
    EXPECT_EQ(MarksOf(Start()), std::set<int64_t>{8});
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetNumber("count"), 8);
    // The data folder is shared by the whole process, so one that was in use before the test is
    // taken back.
    if (!oldData.empty())
        Files::TakeDataFolder(oldData);
}

// Nothing may be saved in a folder of somebody else, and this one would seem to be that for good.
TEST_F(SavingTest, AFolderFromABackupCanBeTaken)
{
    std::string owner = folder + "/owner";
    // The administrator may write to any file, so the test becomes somebody else for a while.
    constexpr uid_t NOBODY = 65534;
    // Only a privileged process can give the folder away, so the result also tells who runs the
    // test. The -1 leaves the group as it is.
    bool isAdministrator = chown(folder.c_str(), NOBODY, gid_t(-1)) == 0;
    // A file with 0444 can't be opened for writing by an ordinary user, though the rights of the
    // folder still allow replacing it. With 0666 it is writable, but may belong to somebody else.
    for (mode_t rights : {0444, 0666})
    {
        std::ofstream(owner) << "whoever played when the backup was made";
        chmod(owner.c_str(), rights);
        // Changes the identity for file access only and returns the one before, which is restored
        // below.
        uid_t before = isAdministrator ? uid_t(setfsuid(NOBODY)) : 0;
        EXPECT_TRUE(Files::TakeDataFolder(folder));
        EXPECT_TRUE(Files::HasDataFolder()) << fmt::format("{:o}", rights);
        if (isAdministrator)
            setfsuid(before);
    }
    if (!oldData.empty())
        Files::TakeDataFolder(oldData);
}

TEST_F(SavingTest, BrokenFilesAreKeptAsideAndPlainOnesRead)
{
    Mark(service.Player, 7);
    Application::LastSave().Raise();
    auto whole = *Files::Read(FileOf("PlayerMap"));
    // The first six can't be used: no cipher text, half a file, a wrong type, nothing at all, and
    // two with 200,000 nested brackets, which must not exhaust the stack. The last two are plain
    // text and are read; the null quest is dropped, and the unknown member and the null entry do
    // no harm.
    for (auto& [component, content] : std::map<std::string, std::string>{
             {"PlayerHeroes", "scribble"},
             {"PlayerMap", whole.substr(0, whole.size() / 2)},
             {"PlayerSetting", RijndaelCryptoAlgorithm::Encrypt(R"({"0":"yes"})")},
             {"PlayerAuthentication", ""},
             {"PlayerShop", R"({"0":)" + std::string(200'000, '[')},
             {"PlayerTutorial", R"({"0":)" + std::string(200'000, '[') + std::string(200'000, ']') + "}"},
             {"PlayerQuest", R"({"0":[null,{"0":3}]})"},
             {"PlayerMining", R"({"0":{"0":9},"77":"of a later version","1":null})"}})
        ASSERT_TRUE(Files::Write(FileOf(component), content));

    Player& player = Start();
    EXPECT_EQ(Log::TakeErrorCount(), 6);
    EXPECT_FALSE(service.IsNewPlayer) << "the others still hold its progress";
    // A broken component starts anew, at level 1, while its neighbours keep the mark 7.
    EXPECT_EQ(player.Heroes->heroFragments[0]->level, 1);
    EXPECT_EQ(player.BasicInfo->resourcesDictionary[0], 7);
    EXPECT_EQ(player.Mining->MiningLevelDictionary[0], 9);
    EXPECT_EQ(player.Quest->storyQuests.size(), 1u);
    EXPECT_EQ(Files::Read(FileOf("PlayerHeroes") + ".broken"), "scribble");

    // All files are whole again, and the next broken one does not replace the first one's copy.
    EXPECT_EQ(Start().Mining->MiningLevelDictionary[0], 9);
    Application::LastSave().Raise();
    // The start before this logged nothing, so the single error below comes from this file alone.
    ASSERT_TRUE(Files::Write(FileOf("PlayerHeroes"), "more scribble"));
    Start();
    EXPECT_EQ(Log::TakeErrorCount(), 1);
    EXPECT_EQ(Files::Read(FileOf("PlayerHeroes") + ".broken"), "scribble");
}

// A file that can't be read because of its rights or a disk's error may still be whole.
TEST_F(SavingTest, NothingTakesThePlaceOfAFileThatCantBeRead)
{
    Mark(service.Player, 7);
    Application::LastSave().Raise();
    std::filesystem::rename(FileOf("PlayerMap"), folder + "/map");
    Files::CreateFolder(FileOf("PlayerMap"));  // a folder can't be read as a file, even by the administrator
    // Starting with a new map instead would overwrite the good one at the next save, so the start
    // fails as a whole.
    EXPECT_THROW(Start(), std::runtime_error);
    // Even playing on and quitting after the failed start must leave the files alone, or the marks
    // below would differ.
    PlayOn();
    Application::LastSave().Raise();

    std::filesystem::remove(FileOf("PlayerMap"));
    std::filesystem::rename(folder + "/map", FileOf("PlayerMap"));
    EXPECT_EQ(MarksOf(Start()), std::set<int64_t>{7});
}

TEST_F(SavingTest, AFullDiskLosesNothingThatWasSaved)
{
    Mark(service.Player, 7);
    service.Save(false, false).Forget();
    PlayOn();

    // Writing beyond the size limit raises this signal, which would end the process. Ignored, it
    // leaves a write that fails, much as on a full disk.
    auto oldHandler = std::signal(SIGXFSZ, SIG_IGN);
    rlimit old;
    getrlimit(RLIMIT_FSIZE, &old);
    // Only the soft limit drops to 100 bytes. The hard one stays, so the old value can be set
    // again without privileges.
    rlimit full{100, old.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    std::string told;
    service.ShowToast = [&](auto& text) { told += text; };
    Mark(service.Player, 8);
    service.Save(false, false).Forget();
    // Several turns, each of which may try again. The texts are strung together in `told`, so
    // equality shows that the player was told once.
    PlayOn(5);
    EXPECT_EQ(told, LocalizationUtils::GetToastLocalized("save_device_failed"));
    // Hard links need no file content to be written, so this works under the limit. The copy stays
    // at 7 only because saving puts new files in place of old ones instead of writing into them.
    std::filesystem::copy(folder, folder + "-killed",
                          std::filesystem::copy_options::recursive | std::filesystem::copy_options::create_hard_links);
    setrlimit(RLIMIT_FSIZE, &old);
    std::signal(SIGXFSZ, oldHandler);
    EXPECT_EQ(Log::TakeErrorCount(), 1) << "told once";

    // A game that is killed now finds what was saved last. A game that runs on saves as soon as there is room.
    PlayOn();
    EXPECT_EQ(MarksOf(Start()), std::set<int64_t>{8});
    Files::SetFolders(folder + "-killed", Files::ContentFolder());
    EXPECT_EQ(MarksOf(Start()), std::set<int64_t>{7});
    std::filesystem::remove_all(folder + "-killed");
}

// After a power cut, a disk may have the new content of one file and not the new name of another.
TEST_F(SavingTest, APowerCutFindsTheWholeLotBeforeAFileIsOverwritten)
{
    auto before = Files::Read(FileOf("PlayerMap"));
    std::vector<std::string> synced;
    s_onSync = [&](auto& path)
    {
        // Only syncs that happen while the map's own file is still the old one are noted.
        if (Files::Read(FileOf("PlayerMap")) == before)
            synced.push_back(path);
    };
    Mark(service.Player, 7);
    service.SaveToDevice();
    s_onSync = nullptr;
    EXPECT_NE(Files::Read(FileOf("PlayerMap")), before);
    // The order matters: first the content of the whole lot under a temporary name, then the
    // folder, so that the final name lasts too. Only then may a component's file be overwritten.
    EXPECT_THAT(synced, testing::ElementsAre(folder + "/Save/unsettled.new", folder + "/Save"));
}

// The components' own files reach the disk later.
TEST_F(SavingTest, APowerCutTakesNothingOfTheSavesBefore)
{
    Mark(service.Player, 7);
    service.SaveToDevice();
    service.Player.Tracking->numberAdsCount = 8;
    // Only Tracking has changed, but the lot must still hold the map of the save before, whose own
    // file may not have reached the disk. Emptying that file plays the power cut.
    service.SaveToDevice();
    Files::Write(FileOf("PlayerMap"), "");
    EXPECT_EQ(Start().Map->chestSkipAds, 7);
}

TEST_F(SavingTest, AFolderThatCantBeSyncedIsAsGoodAsAnother)
{
    std::string told;
    service.ShowToast = [&](auto& text) { told += text; };
    // The first three mean that syncing isn't supported here, and the save counts. EIO is a real
    // failure; it comes last, so the mark found afterwards is still the one of ENOSYS.
    for (int error : {EINVAL, ENOTSUP, ENOSYS, EIO})
    {
        s_syncError = error;
        Mark(service.Player, error);
        EXPECT_EQ(service.SaveToDevice(), error != EIO);
        // Reset before the start, which has to sync as well.
        s_syncError = 0;
        EXPECT_EQ(*MarksOf(Start()).begin(), error != EIO ? error : ENOSYS);
    }
    EXPECT_EQ(told, LocalizationUtils::GetToastLocalized("save_device_refused"));
    EXPECT_EQ(Log::TakeErrorCount(), 1);
}

TEST_F(SavingTest, WhoLeavesWhileTheDiskFailsHearsIt)
{
    Mark(service.Player, 7);
    ASSERT_TRUE(service.SaveToDevice());
    Mark(service.Player, 8);
    s_syncError = EIO;
    testing::internal::CaptureStderr();
    // By now a toast would come too late, so the message is expected on the standard error stream.
    Application::LastSave().Raise();
    s_syncError = 0;
    EXPECT_THAT(testing::internal::GetCapturedStderr(),
                testing::HasSubstr(LocalizationUtils::GetToastLocalized("save_device_last")));
    EXPECT_EQ(Log::TakeErrorCount(), 1);
    EXPECT_EQ(MarksOf(Start()), std::set<int64_t>{7});
}

TEST_F(SavingTest, AStartThatCantSaveSaysSoOnce)
{
    s_syncError = EIO;
    EXPECT_THROW(Start(), std::runtime_error);  // the program shows it when it ends
    testing::internal::CaptureStderr();
    // The failed start has already reported the fault, so quitting adds neither a message nor a
    // second error.
    Application::LastSave().Raise();
    s_syncError = 0;
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
    EXPECT_EQ(Log::TakeErrorCount(), 1);
}

TEST_F(SavingTest, KilledAtAnyMomentItFindsTheLastSave)
{
    // A fixed seed repeats the same delays, though not the exact moments at which the kills hit.
    std::mt19937 random(1);
    Mark(service.Player, 0);
    service.SaveToDevice();
    int32_t saved = 0, saversToWaitFor = 0;
    for (int kill = 0; kill < 200; kill++)
    {
        int confirmed[2];
        ASSERT_EQ(pipe(confirmed), 0);
        pid_t saver = fork();
        if (saver == 0)
            SaveWithoutEnd(saved, confirmed[1]);
        // While the parent holds the writing end open, the reading loop below would never come to
        // an end.
        close(confirmed[1]);
        // Every third process may be killed while it still starts. The others are killed among their saves, however
        // slow the machine is.
        if (kill % 3 != 0)
        {
            saversToWaitFor++;
            // Waits for the first confirmed mark without taking it out of the pipe, so it is still
            // there to be read below.
            pollfd first{confirmed[0], POLLIN, 0};
            EXPECT_EQ(poll(&first, 1, 60'000), 1) << "no save within a minute";
        }
        usleep(random() % 4000);
        ASSERT_EQ(::kill(saver, SIGKILL), 0);
        // The saver must be gone before its files are read, or it might still change them.
        waitpid(saver, nullptr, 0);
        // Stays at the previous mark if the saver was killed before it confirmed anything;
        // otherwise the loop runs on to the last number in the pipe.
        int32_t last = saved;
        while (read(confirmed[0], &last, sizeof last) == sizeof last)
            ;
        close(confirmed[0]);

        auto marks = MarksOf(Start());
        ASSERT_EQ(marks.size(), 1u) << "parts of two saves are mixed after kill " << kill;
        // If 7 was the last confirmed mark, 7 or 8 may be found: the save of 8 may have been
        // complete when the kill came. Less means a lost save.
        ASSERT_GE(*marks.begin(), last);
        ASSERT_LE(*marks.begin(), last + 1);
        saved = int32_t(*marks.begin());
    }
    // Each saver that was waited for brought at least one new mark, so 200 kills make at least
    // 133.
    EXPECT_GE(saved, saversToWaitFor);
}

// On a hard disk the picture would halt at each claimed quest.
TEST(OnlineSavingTest, TheGameGoesOnWhileTheDiskWrites)
{
    Online game;
    auto& service = Singleton::Of<PlayerService>();
    service.Init();
    service.LoadPlayerFromLocal();
    service.FillPlayerId("me", 10);
    game.Await(service.Save(true, false));  // the first one also changes the preferences
    Mark(service.Player, 7);
    // Shared between the thread that syncs and the one that runs the game, hence atomic.
    std::atomic<int> syncs = 0;
    std::atomic<bool> goesOn = false;
    std::vector<std::string> halts;
    s_onSync = [&, picture = std::this_thread::get_id()](auto& path)
    {
        // Holds back the first sync until the second save has been requested. If that request
        // waited for the first save, goesOn would never be set, and after two seconds this is
        // noted as a halt.
        for (int milliseconds = 0; syncs == 0 && !goesOn; milliseconds++)  // a slow disk
        {
            if (milliseconds > 2000)
                return halts.push_back("the game waits for the save before");
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        syncs++;
        // A sync on the thread that draws the picture stops it, however short it is.
        if (std::this_thread::get_id() == picture)
            halts.push_back(path);
    };
    Time::CountByFrames(false);  // only runs that can be repeated wait for the disk
    service.Save(true, false).Forget();
    Mark(service.Player, 8);
    // Requested while the first save is still stuck in its sync. The call has to return at once,
    // because the next line is what lets the disk go on.
    auto saving = service.Save(true, false);
    goesOn = true;
    game.Await(std::move(saving));
    Time::CountByFrames(true);
    s_onSync = nullptr;
    // Without any sync there would be no halts either, so this makes sure that the saves reached
    // the disk.
    EXPECT_GT(syncs, 4);
    EXPECT_THAT(halts, testing::IsEmpty());
}
