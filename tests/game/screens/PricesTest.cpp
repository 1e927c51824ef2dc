/*
 * Makes sure that nobody pays by accident in the windows that ask for resources or for the time of
 * an advertisement. A list of windows is opened one after the other with a rich player, the places
 * of the buttons are collected, and these places are clicked in windows opened afresh. What the
 * player owns is noted before and after, and anything that has become less counts as a payment.
 * Three ways of pressing are tried: twice in quick succession, blindly while the window opens, and
 * on purpose.
 */
#include "engine/interface/Button.h"
#include "engine/interface/Interface.h"
#include "engine/interface/ScrollView.h"
#include "game/config/MiningTables.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/screens/heroes/HeroInfoModalData.h"
#include "game/screens/heroes/RefreshGachaModal.h"
#include "game/screens/map/ReviveModal.h"
#include "game/screens/map/TreasureChestModal.h"
#include "game/screens/shop/InsufficientResource.h"
#include "game/screens/trials/TrialResultModal.h"
#include "game/ui/MiningManagerModalData.h"
#include "game/ui/PerfectButton.h"
#include "game/ui/WindowIds.h"
#include "services/OnlineServices.h"

#include "tests/game/screens/Village.h"

#include <random>

namespace
{
// An advertisement costs the player's time.
struct CountedAds : RewardedAds
{
    int shown = 0;
    void SetPrivacy(Privacy) override {}
    void Initialize(const std::string&) override {}
    void SetUserId(const std::string&) override {}
    void Load(const std::string&) override {}
    bool IsReady(const std::string&) override { return true; }
    // Nothing but the count happens: no reward is reported, so a window that waits for one gets no
    // answer.
    void Show(const std::string&, const std::string&) override { shown++; }
};

struct PricesTest : Village
{
    Subjects<HeroesData, ShopData, WalletData> player;
    // The fixture's constructor hands this object over to OnlineServices, which deletes it when
    // the destructor resets the pointer. Here it is only looked at for its count, so it must not
    // be deleted.
    CountedAds* ads = new CountedAds;

    struct Sale
    {
        const char* window;
        // A function and not the data itself, because a window is opened many times and gets newly
        // made data for each opening. It also reads the player's heroes only when it is called.
        std::function<std::shared_ptr<ModalData>()> data;
    };
    const std::vector<Sale> SALES = {
        {ModalId::HERO_INFO, [&] { return std::make_shared<HeroInfoModalData>(player.HeroFragments()[0], true); }},
        {ModalId::MINING_MANAGER,
         [] { return std::make_shared<MiningManagerModalData>(MiningResourceType::Gold, "GoldMine", [] {}); }},
        {ModalId::SHOP, [] { return nullptr; }},
        {ModalId::REFRESH_GACHA, [] { return std::make_shared<RefreshGachaModalData>([] {}); }},
        {ModalId::WORLD_REVIVE, [] { return std::make_shared<WorldReviveModalData>([] {}, [] {}); }},
        {ModalId::TREASURE_CHEST,
         []
         {
             return std::make_shared<TreasureChestModalData>(ResourceData{ResourceType::Wood, 0, 10}, ChestType::Random,
                                                             false);
         }},
        {ModalId::INSUFFICIENT_RESOURCE,
         []
         {
             return std::make_shared<InsufficientResourceUpgradeModalData>(
                 ResourceData{ResourceType::Gem, 0, 5}, ResourceData{ResourceType::Food, 0, 5}, [] {});
         }},
        {ModalId::REWARD_DUNGEON,
         []
         {
             auto reward = std::make_shared<RewardDungeonModalData>();
             reward->resourcesData = {{ResourceType::Gold, 0, 10}};
             reward->resourceTypeAllowAds = {ResourceType::Gold};
             reward->ratioAds = 2;
             return reward;
         }},
    };

    PricesTest() : Village({Hero("1001", 3, 0)}) { OnlineServices::Instance().rewardedAds.reset(ads); }
    ~PricesTest() { OnlineServices::Instance().rewardedAds.reset(); }  // other tests know no advertisements

    // A rich player comes home, and nothing that he has pressed before counts.
    void BeginAnew()
    {
        // The windows go first, so that the new amounts aren't spent by one that is still open.
        // The second at the end keeps earlier presses apart from the next ones.
        WindowNavigator::Instance().PopAllModals();
        for (auto type : {ResourceType::Gem, ResourceType::Gold, ResourceType::Food, ResourceType::Wood,
                          ResourceType::GreenCrystal, ResourceType::PieceOfLight, ResourceType::TicketRefresh})
            player.SetResource(type, 0, 5000);
        player.HeroFragments()[0]->fragmentsCount = 1000;
        player.SetHasApplySkipAds(false);
        Seconds(1);
    }
    void OpenAtPrices(const Sale& sale)
    {
        Open(sale.window, sale.data());
        if (auto* list = World::Find<ScrollView>())
            list->SetNormalizedPosition({0, 0});  // the shop's prices stand below its gifts
    }
    void OpenAnew(const Sale& sale)
    {
        BeginAnew();
        OpenAtPrices(sale);
        Seconds(1);
    }
    // Gives places instead of pointers, because the tests close the window and open it again
    // before they click. A button whose centre lies outside the screen is left out, as no finger
    // could reach it.
    std::vector<Vec2> Buttons()
    {
        std::vector<Vec2> places;
        for (auto* button : World::FindAll<Button>())
            if (Vec2 at = button->Rect().WorldBox().Centre(); Box{{}, Interface::Size()}.Contains(at))
                places.push_back(at);
        return places;
    }
    std::map<std::string_view, int64_t> Owned()
    {
        // Advertisements are counted downwards, so that one more of them looks like a loss: after
        // the first, "Time" falls from 0 to -1.
        std::map<std::string_view, int64_t> owned{{"Time", -ads->shown}};
        for (auto type : AllOf<ResourceType>())
            owned[ToText(type)] = player.GetResource(type);
        return owned;
    }
    static bool HasPaid(const std::map<std::string_view, int64_t>& before,
                        const std::map<std::string_view, int64_t>& now)
    {
        // One loss is enough, whatever was gained for it: 5 gems given for wood is a payment
        // although the wood has grown. Both maps must come from Owned(), since at() throws for a
        // key that is lacking.
        return std::ranges::any_of(now, [&](auto& each) { return each.second < before.at(each.first); });
    }
};
}

// Behind the first press there may be another price, or nothing but the next thing that costs something.
TEST_F(PricesTest, ADoubleClickPaysOnceInAnyWindow)
{
    for (auto& sale : SALES)
    {
        OpenAnew(sale);
        int payments = 0;
        for (Vec2 at : Buttons())
        {
            // Each place starts from the same riches and the same window, for the click before may
            // have bought something or closed it.
            OpenAnew(sale);
            auto before = Owned();
            Click(at);
            Seconds(0.25f);
            auto once = Owned();
            // The second click goes to the same place, whatever has come to stand there in the
            // meantime.
            Click(at);
            Seconds(0.5f);
            payments += HasPaid(before, once);
            EXPECT_FALSE(HasPaid(once, Owned())) << sale.window << " at " << at.x << ", " << at.y;
        }
        // Without this the test would also pass if the clicks had met no price at all.
        EXPECT_GT(payments, 0) << sale.window;
    }
}

// He taps on something else, slowly or quickly, while a window opens under his finger.
TEST_F(PricesTest, WhoIsBusyPaysNothingThatHeHasNotRead)
{
    // The seed is fixed, so a failure comes again with the same paces and frames.
    std::mt19937 dice(1);
    for (auto& sale : SALES)
    {
        OpenAnew(sale);
        for (Vec2 at : Buttons())
        {
            BeginAnew();
            auto before = Owned();
            // A tap follows every 0.08 to 0.6 seconds. About one round in four runs with frames of
            // 0.1 seconds, as on a slow device, where several steps of an opening window fall
            // together.
            double pace = std::uniform_real_distribution(0.08, 0.6)(dice), frame = dice() % 4 ? 1.0 / 60 : 0.1;
            // The first tap comes at once, the window after 0.7 seconds, and the tapping goes on
            // until the reading time after that is over. So there are taps before, during and
            // after the opening.
            double tap = 0, opens = Time::UnscaledNow() + 0.7, end = opens + Intent::READING;
            for (double now = 0; now < end; now = Time::UnscaledNow())
            {
                if (now >= opens)
                {
                    // The window is loaded without waiting for it, because the frames have to run
                    // in this loop, where the tapping continues.
                    WindowNavigator::Instance().LoadModal({sale.window}, sale.data()).Forget();
                    // The loop ends before this moment comes, so the window is opened just once.
                    opens = end;
                }
                if (now >= tap)
                {
                    Input::Push({Input::Event::Type::Down, at});
                    Input::Push({Input::Event::Type::Up, at});
                    tap = now + pace;
                }
                Application::RunFrame(frame);
            }
            EXPECT_FALSE(HasPaid(before, Owned())) << sale.window << " at " << at.x << ", " << at.y << ": " << pace;
        }
    }
}

// Tells two kinds of windows apart. One that the player has called must hear his press after a
// tenth of a second; one that came by itself may take no payment until he has had time to read.
TEST_F(PricesTest, WhoComesForSomethingIsHeardAtOnceUnlessTheWindowCameToHim)
{
    for (auto& sale : SALES)
    {
        OpenAnew(sale);
        bool comesByItself = WindowNavigator::Instance().Top()->comesByItself;
        for (Vec2 at : Buttons())
            for (bool hasRead : {false, true})
            {
                BeginAnew();
                Click(Vec2{20, 20});  // what opens the window
                OpenAtPrices(sale);
                Seconds(hasRead ? Intent::READING : 0.1f);
                auto all = World::FindAll<PerfectButton>();
                // The buttons of the first opening are gone by now, so the button is found again
                // by the place of its centre. Where none stands there, or it can't be pressed,
                // there is nothing to be heard.
                auto button = std::ranges::find(all, at, [](auto* each) { return each->Rect().WorldBox().Centre(); });
                if (button == all.end() || !(*button)->IsInteractable())
                    continue;
                int heard = 0;
                auto before = Owned();
                (*button)->tapped.Add([&] { heard++; });
                Click(at);
                Seconds(0.2f);
                SCOPED_TRACE(fmt::format("{}, {}", sale.window, (*button)->Object().Name()));
                // In this case it is left open whether the press is heard; it must only cost
                // nothing.
                if (comesByItself && !hasRead)
                    EXPECT_FALSE(HasPaid(before, Owned()));
                else
                    EXPECT_EQ(heard, 1);
            }
    }
}
