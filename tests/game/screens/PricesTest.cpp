#include "engine/interface/Button.h"
#include "engine/interface/Interface.h"
#include "game/config/MiningTables.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/WalletData.h"
#include "game/screens/heroes/HeroInfoModalData.h"
#include "game/screens/heroes/RefreshGachaModal.h"
#include "game/screens/map/ReviveModal.h"
#include "game/ui/MiningManagerModalData.h"
#include "game/ui/ShopModalData.h"
#include "game/ui/WindowIds.h"
#include "services/OnlineServices.h"
#include "services/local/LocalServices.h"

#include "tests/game/screens/Village.h"

namespace
{
struct PricesTest : Village
{
    Subjects<HeroesData, WalletData> player;

    PricesTest() : Village({Hero("1001", 3, 0)})
    {
        // An advertisement that an earlier test has loaded would cover the windows.
        OnlineServices::Instance().rewardedAds = LocalServices::MakeRewardedAds();
    }

    // A rich player opens the window, and nothing that he has pressed before counts.
    void OpenAnew(const char* key, const std::function<std::shared_ptr<ModalData>()>& data)
    {
        WindowNavigator::Instance().PopAllModals();
        for (auto type : {ResourceType::Gem, ResourceType::Gold, ResourceType::Food, ResourceType::Wood,
                          ResourceType::GreenCrystal, ResourceType::PieceOfLight, ResourceType::TicketRefresh})
            player.SetResource(type, 0, 5000);
        player.HeroFragments()[0]->fragmentsCount = 1000;
        Seconds(1);
        Open(key, data());
        Seconds(1);
    }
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
        std::map<std::string_view, int64_t> owned;
        for (auto type : AllOf<ResourceType>())
            owned[ToText(type)] = player.GetResource(type);
        return owned;
    }
};
}

// Behind the first press there may be another price, or nothing but the next thing that costs something.
TEST_F(PricesTest, ADoubleClickPaysOnceInAnyWindow)
{
    struct
    {
        const char* key;
        std::function<std::shared_ptr<ModalData>()> data;
    } windows[] = {
        {ModalId::HERO_INFO, [&] { return std::make_shared<HeroInfoModalData>(player.HeroFragments()[0], true); }},
        {ModalId::MINING_MANAGER,
         [] { return std::make_shared<MiningManagerModalData>(MiningResourceType::Gold, "GoldMine", [] {}); }},
        {ModalId::SHOP, [] { return std::make_shared<ShopModalData>(ResourceType::Wood); }},
        {ModalId::REFRESH_GACHA, [] { return std::make_shared<RefreshGachaModalData>([] {}); }},
        {ModalId::WORLD_REVIVE, [] { return std::make_shared<WorldReviveModalData>([] {}, [] {}); }},
    };
    for (auto& [key, data] : windows)
    {
        OpenAnew(key, data);
        int payments = 0;
        for (Vec2 at : Buttons())
        {
            OpenAnew(key, data);
            auto before = Owned();
            Click(at);
            Seconds(0.25f);
            auto once = Owned();
            Click(at);
            Seconds(0.5f);
            for (auto& [type, amount] : Owned())
            {
                payments += once[type] < before[type];
                EXPECT_GE(amount, once[type]) << type << " in " << key << " at " << at.x << ", " << at.y;
            }
        }
        EXPECT_GT(payments, 0) << key;
    }
}
