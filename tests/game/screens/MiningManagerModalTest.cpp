/*
 * Brings the gold mine one level short of its top, opens the mining window on it and follows a
 * single upgrade to the end. The window is read before and after: first the two levels and the
 * gains, then the message that nothing more can come. The upgrade itself goes through the offer to
 * buy the wood that is lacking.
 */
#include "engine/interface/Label.h"
#include "game/config/MiningTables.h"
#include "game/player/MiningData.h"
#include "game/player/WalletData.h"
#include "game/ui/MiningManagerModalData.h"
#include "game/ui/WindowIds.h"

#include "tests/game/screens/Village.h"

namespace
{
struct MiningManagerModalTest : Village
{
    Subjects<MiningData, WalletData> player;

    MiningManagerModalTest() : Village({Hero("1001", 3, 0)}) {}
};
}

TEST_F(MiningManagerModalTest, AMineGrowsToItsLastLevel)
{
    int upgrades = 0;
    // The stored level counts from zero, the window from one: the loop ends at 8, shown as "Level
    // 9", and the upgrade below leads to 9, the last.
    for (int i = player.GetCurrentMiningLevel(MiningResourceType::Gold); i < 8; i++)
        player.UpLevelMining(MiningResourceType::Gold);
    player.SetResource(ResourceType::Wood, 0, 0);
    player.SetResource(ResourceType::Gem, 0, 1000);
    Open(ModalId::MINING_MANAGER,
         std::make_shared<MiningManagerModalData>(MiningResourceType::Gold, "GoldMine", [&] { upgrades++; }));
    EXPECT_EQ(TextOf("current_level") + " " + TextOf("next_level"), "Level 9 10");
    auto& levels =
        DataManager::Config().Find<MiningInfoConfig>(MiningResourceType::Gold)->upgradeInfoMiningItemByLevels;
    // The stored level is also the index of its row, so the gain shown in brackets is row 9 minus
    // row 8.
    auto gain = [&](size_t level) { return levels[level].upgradeMiningItems[0].upgradeMiningValue; };
    EXPECT_EQ(Find("gain_1").Find("value")->Get<Label>()->Text(),
              fmt::format("{} <color=#B8F203> + {} </color>", gain(8), gain(9) - gain(8)));
    EXPECT_EQ(Find("gain_3").Find("value")->Get<Label>()->Text(), "60");
    EXPECT_TRUE(IsShown("connection_hint"));

    Tap("upgrade_button");  // there is no wood, but it can be bought
    EXPECT_EQ(upgrades, 0);
    // This one tap both pays gems for the wood and carries out the upgrade that had been refused.
    Tap("buy_button");
    EXPECT_EQ(upgrades, 1);
    EXPECT_EQ(player.GetCurrentMiningLevel(MiningResourceType::Gold), 9);
    EXPECT_GE(player.GetResource(ResourceType::Wood), 0);
    EXPECT_EQ(TextOf("current_level"), "Max");
    EXPECT_TRUE(IsShown("top_level"));
    EXPECT_FALSE(IsShown("upgrade_button"));
}
