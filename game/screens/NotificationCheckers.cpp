/*
 * Decides for a badge whether there is something to do behind its button. HasNews picks the rule
 * for a type, and the rules compare the player's progress, reached through Progress, with limits
 * and prices from the config tables. They keep no state between calls, so each answer is worked
 * out anew and can be asked for again and again. Where a rule's config table or entry can't be
 * found, the answer is false and the badge stays dark.
 */
#include "game/config/ResourceConstant.h"
#include "game/config/ShopTables.h"
#include "game/core/ChallengeType.h"
#include "game/core/TransitionedData.h"
#include "game/player/BattlePassUtil.h"
#include "game/player/ChallengesData.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/GrowPackUtil.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/MapData.h"
#include "game/player/QuestsData.h"
#include "game/player/ShopData.h"
#include "game/player/SkillTreeData.h"
#include "game/player/WalletData.h"
#include "game/screens/NotificationIcon.h"
#include "game/screens/heroes/HeroUpgrade.h"
#include "game/ui/AdsHelper.h"

namespace
{
// Names the kinds of player data that the rules draw on, so that one object answers for them all.
// A rule that needs a further kind must have it added to this list.
auto& Progress()
{
    return DataManager::Local<ChallengesData, HeroesData, InventoryData, MapData, QuestsData, ShopData, SkillTreeData,
                              WalletData>();
}

// One hero for whom FindLack finds nothing missing is enough, and the search stops there. An empty
// team gives false.
bool CanUpgradeHero()
{
    return std::ranges::any_of(Progress().HeroFragments(),
                               [](auto& hero) { return HeroUpgrade::FindLack(*hero) == HeroUpgrade::Lack::Nothing; });
}

// True when the player can learn the next node of either branch. An advertisement may pay for one of the first branch.
bool CanUpgradeSkillTree()
{
    if (!Progress().IsBuildingUnlocked(BuildingType::TrainingGround))
        return false;
    auto tree = DataManager::Config().Loaded<SkillTreeConfig>();
    if (!tree)
        return false;
    // Takes the index of the highest learned node and returns the one after it, or null if the
    // branch is finished or the player's level is too low. With highest 3 it looks at index 4; in
    // a branch of four nodes that is past the end. The size is tested first, so nodes[index] is
    // never read out of range.
    auto next = [](auto& nodes, int32_t highest)
    {
        size_t index = size_t(highest + 1);
        bool isOpen = index < nodes.size() && Progress().CheckPlayerLevel(nodes[index].unlockLevel);
        // The pointer leads into the config table itself, so it may be used only while tree is
        // held.
        return isOpen ? &nodes[index] : nullptr;
    };
    auto* first = next(tree->firstBranchItems, Progress().FirstBranchSkillTreeHighestUnlocked());
    auto* second = next(tree->secondBranchItems, Progress().SecondBranchSkillTreeHighestUnlocked());
    auto isOwned = [](const ResourceData& cost) { return Progress().EnoughResource(cost); };
    // A null branch is skipped before its costs are read. Each cost is compared with the wallet on
    // its own, and a node without costs counts as payable, since all_of is true for an empty list.
    return (first && (std::ranges::all_of(first->costs, isOwned) || AdsHelper::CanWatchAdsSkillTree(first->costs))) ||
           (second && std::ranges::all_of(second->costs, isOwned));
}

bool CanClaimBattlePass()
{
    auto season = FeatureUnlockChecker::IsBattlePassActive()
                      ? DataManager::Config().Find<BattlePassConfig>(BattlePassUtil::GetDataId())
                      : nullptr;
    // Besides a missing season this stops an expPerLevel of 0, by which the next lines would
    // divide.
    if (!season || season->expPerLevel <= 0)
        return false;
    auto& pass = Progress().BattlePass();
    // Whole levels only: 250 experience at 100 per level is level 2, and the other 50 don't count
    // yet.
    int64_t level = Progress().GetResource(ResourceType::BattlePassExp) / season->expPerLevel;
    return std::ranges::any_of(
        season->rewards,
        [&](auto& step)
        {
            // The received lists hold the levels whose reward was taken, so a level found zero
            // times is still to be claimed.
            auto isMissing = [&](auto& received) { return std::ranges::count(received, step.levelRequired) == 0; };
            // At level 2, with free rewards 1 and 2 taken but only premium reward 1, there is news
            // only if premium is active.
            return step.levelRequired <= level &&
                   (isMissing(pass.FreeReceived) || (pass.IsActivePremium && isMissing(pass.PremiumReceived)));
        });
}

// Serves daily and weekly quests alike. A claimed quest stays completed, so both flags are needed.
bool CanClaimQuest(const SharedList<UserQuestData>& quests)
{
    return std::ranges::any_of(quests, [](auto& quest) { return quest->hasCompleted && !quest->hasClaimed; });
}

// Table, group and experience must belong together: the table gives the thresholds, the experience
// is measured against them, and the group tells whose claims to look up. Reaching a threshold
// exactly is enough.
template<class Table> bool CanClaimMilestone(GroupQuestType group, ResourceType experience)
{
    auto milestones = DataManager::Config().Loaded<Table>();
    return milestones && std::ranges::any_of(milestones->items,
                                             [&](auto& row)
                                             {
                                                 return row.required <= Progress().GetResource(experience) &&
                                                        !Progress().GetQuestMilestoneHasClaimed(group, row.id);
                                             });
}

bool CanClaimShopFree()
{
    auto gold = DataManager::Config().GetShopResourceItems(ShopPackType::ResourcesGold);
    // Only the first gold offer is looked at, and the test for an empty list must come before
    // front().
    return !gold.empty() &&
           Progress().GetCountBuyShopPackageItemById(gold.front()->uniquePackId) <= gold.front()->limitAd;
}

bool CanClaimFreeGrowPack()
{
    auto running = GrowPackUtil::FindRunning();
    // next may be null, so it is tested before its type is read.
    return running.next && running.next->elementType != ElementType::Pack;
}

bool CanGoToDungeonScroll()
{
    // One single scroll of any listed type is enough.
    return std::ranges::any_of(Constant::LIST_DUNGEON_SCROLL_RESOURCE_TYPE,
                               [](auto type) { return Progress().EnoughResource({type, 0, 1}); });
}

bool CanGoToGoldenChallenge()
{
    // With a daily limit of 2, one used try still gives news and two don't.
    return DataManager::Config().GetChallengeDailyLimits(ChallengeType::Golden) >
           Progress().GetChallengeCountUsedTimes(ChallengeType::Golden);
}

}

bool HasNews(NotificationType type)
{
    // There is no default branch, so a compiler can warn when a new type has no case here.
    switch (type)
    {
    case NotificationType::CanUpgradeHero:
        return CanUpgradeHero();
    case NotificationType::CanUpgradeSkillTree:
        return CanUpgradeSkillTree();
    case NotificationType::BattlePass:
        return CanClaimBattlePass();
    case NotificationType::DailyQuest:
        return CanClaimQuest(Progress().DailyQuests());
    case NotificationType::WeeklyQuest:
        return CanClaimQuest(Progress().WeeklyQuests());
    case NotificationType::DailyQuestMileStone:
        return CanClaimMilestone<DailyQuestMilestoneConfig>(GroupQuestType::DailyQuest, ResourceType::DailyQuestExp);
    case NotificationType::WeeklyQuestMileStone:
        return CanClaimMilestone<WeeklyQuestMilestoneConfig>(GroupQuestType::WeeklyQuest, ResourceType::WeeklyQuestExp);
    // The slot types are matched to equipment types one by one, so a changed slot order must be
    // changed here too.
    case NotificationType::NewEquipmentSlot0:
        return Progress().ContainEquipmentSlotNoti(EquipmentType::Weapon);
    case NotificationType::NewEquipmentSlot1:
        return Progress().ContainEquipmentSlotNoti(EquipmentType::Offhand);
    case NotificationType::NewEquipmentSlot2:
        return Progress().ContainEquipmentSlotNoti(EquipmentType::Ornament);
    case NotificationType::NewEquipmentSlot3:
        return Progress().ContainEquipmentSlotNoti(EquipmentType::Helmet);
    case NotificationType::NewEquipmentSlot4:
        return Progress().ContainEquipmentSlotNoti(EquipmentType::BodyArmour);
    case NotificationType::NewEquipmentSlot5:
        return Progress().ContainEquipmentSlotNoti(EquipmentType::Boots);
    case NotificationType::GachaRefresh:
        return DataManager::Transitioned().IsAvailableRefreshGacha;
    case NotificationType::ShopAdsFree:
        return CanClaimShopFree();
    case NotificationType::GrowPack:
        return CanClaimFreeGrowPack();
    case NotificationType::DungeonScroll:
        return CanGoToDungeonScroll();
    case NotificationType::GoldenChallenge:
        return CanGoToGoldenChallenge();
    // These two have no rule and never light a badge; NotificationIcon logs an error if one is
    // set.
    case NotificationType::ChallengeMode:
    case NotificationType::TeamPick:
        return false;
    }
    return false;
}
