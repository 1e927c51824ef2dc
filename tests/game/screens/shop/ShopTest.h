/*
 * Prepares the game's interface with a new player for tests of the shop and similar windows, and
 * gives them short ways to open windows and read the wallet. SetUp() starts the online services,
 * loads the player, enters the scene and waits for the first day to begin, so a test body starts
 * with a running clock. Fetch() replaces the remote settings with chosen values, and Season()
 * writes one such value.
 */
#pragma once

#include "game/config/ShopTables.h"
#include "game/core/TimeManager.h"
#include "game/core/TimeUtility.h"
#include "game/gameplay/ModeGameplayDataManagers.h"
#include "game/player/AccountData.h"
#include "game/player/PlayerService.h"
#include "game/player/WalletData.h"
#include "game/ui/Modal.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Beginning.h"
#include "tests/game/player/Online.h"

// Remote settings with values that the test chooses.
struct TestSettings : RemoteSettings
{
    Values values;
    // Answers at once with a copy, so the values are still there if they are asked for again.
    Task<Values> Ask() override { co_return values; }
};

// The interface of the world map without the world, on a new player's first day.
struct ShopTest : testing::Test
{
    // Declared before the service, so it is constructed first and destroyed last.
    OnlinePlay play;
    PlayerService& service = Singleton::Of<PlayerService>();

    void SetUp() override
    {
        OnlineServices::Instance().Start();
        LoadPlayer();
        Enter(play, VALLEY_INTERFACE);
        // If the day doesn't begin, this fatal failure in SetUp() keeps the test body from
        // running.
        ASSERT_TRUE(play.WaitFor([&] { return service.Player.Auth->WeekTime > Constant::JAN1St1970; }))
            << "the clock has begun the day";
        play.Seconds(0.5f);
    }

    void Open(const char* key, std::shared_ptr<ModalData> data = {})
    {
        play.Await(WindowNavigator::Instance().LoadModal({key}, std::move(data)));
        // This second also passes on the game's clock, so tests close to midnight have to reckon
        // with it.
        play.Seconds(1);
    }
    void Fetch(RemoteSettings::Values values)
    {
        // Adds the manager just once, so a test may fetch several times.
        if (!FirebaseManager::Existing())
            play.Add("object online\n    FirebaseManager\n");
        auto settings = std::make_unique<TestSettings>();
        settings->values = std::move(values);
        // Has to be in place before FetchData(), which asks for the values.
        OnlineServices::Instance().remoteSettings = std::move(settings);
        play.Await(FirebaseManager::Instance().FetchData());
    }
    // The remote setting of a season. Start and end are relative to now.
    static std::string Season(std::chrono::seconds start, std::chrono::seconds end, int number)
    {
        auto now = TimeManager::Instance().Time();
        // Doubled braces give single ones in the result. For a start of -1h and an end of 1h the
        // season is already running, with an hour left.
        return fmt::format(R"({{"data_id":"1","start":"{}","end":"{}","season":"{}"}})",
                           TimeUtility::ToLongDateTimeConfig(now + start), TimeUtility::ToLongDateTimeConfig(now + end),
                           number);
    }
    bool IsOpen(const char* key) { return WindowNavigator::Instance().IsShowingModal(key); }
    // How much of a resource a pack of the shop contains.
    static int64_t Gift(int32_t pack, ResourceType type)
    {
        // Several rewards of the same type add up, and a pack without that type gives 0. The pack
        // must be in the table.
        int64_t sum = 0;
        for (auto& reward : DataManager::Config().Find<PackShopConfig>(pack)->rewards)
            sum += reward.resourceType == type ? reward.resourceNumber : 0;
        return sum;
    }
    int64_t Has(ResourceType type, int32_t id = 0) { return DataManager::Local<WalletData>().GetResource(type, id); }
};
