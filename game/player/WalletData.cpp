/*
 * Keeps the player's level and resources, and reports each gain or payment to the rest of the
 * game. AddResource tells the quests, cuts the amount to what the stores can hold, changes the
 * balance, and then informs listeners, the totals and analytics. RemoveResource does the same for
 * a price, without quests or limits. Hero fragments go to HeroesData instead, and equipment is
 * only reported to analytics. Balances lie in one dictionary, under a key made from type and id,
 * and a missing entry counts as 0.
 */
#include "game/player/WalletData.h"

#include "game/config/ResourceConstant.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameExtensions.h"
#include "game/core/GameStateMessages.h"
#include "game/core/ResourceSource.h"
#include "game/player/AnalyticsEvents.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/OfferConstant.h"
#include "game/player/Player.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/Tell.h"
#include "game/player/TrackingData.h"
#include "game/player/TutorialData.h"
#include "game/player/WalletMessages.h"

namespace
{
// Quests that ask for income don't count experience, which the player earns all the time.
bool IsIncome(ResourceType type)
{
    return type != ResourceType::DailyQuestExp && type != ResourceType::WeeklyQuestExp &&
           type != ResourceType::PlayerExp;
}

// These are left out of the analytics on income unless the caller of AddResource sets
// isShowCommon.
bool IsCommon(ResourceType type)
{
    return type == ResourceType::Wood || type == ResourceType::Food || type == ResourceType::GreenCrystal ||
           type == ResourceType::PlayerExp;
}

// Fragments lie with their heroes.
int64_t Remaining(ResourceType type, int32_t id)
{
    return type == ResourceType::HeroFragment
               ? DataManager::Local<HeroesData>().GetNumberFragmentHero(std::to_string(id))
               : DataManager::Local<WalletData>().GetResource(type, id);
}

// Gets the amount that arrived, not the amount offered. Types without a total are ignored.
void CountEarned(ResourceType type, int64_t value)
{
    auto& tracking = DataManager::Local<TrackingData>();
    switch (type)
    {
    case ResourceType::Gold:
        return tracking.SetNumberAchievedGold(value);
    case ResourceType::Gem:
        return tracking.SetNumberAchievedGem(value);
    case ResourceType::Wood:
        return tracking.SetNumberAchievedWood(value);
    case ResourceType::Food:
        return tracking.SetNumberAchievedFood(value);
    case ResourceType::GreenCrystal:
        return tracking.SetNumberAchievedMineral(value);
    default:
        return;
    }
}
}

void PlayerBasicInfo::ResetDaily(DateTime)
{
    // Skipping holds for the day only; other states stay.
    if (RatUsState == Constant::RATE_US_SKIP)
        RatUsState = 0;
}

void PlayerBasicInfo::InitNewPlayer()
{
    // The entries themselves go, not just their amounts, so the first income of each resource is
    // again free of the stores' limit.
    resourcesDictionary.Clear();
    playerLevel = 1;
}

void PlayerBasicInfo::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(playerLevel, {"0", "level"});
    f.Add(resourcesDictionary, {"1", "money"});
    f.Add(RatUsState, {"2", "rate_us"});
    f.Add(ReceivedGifts, {"92", "received_gifts"});
}

PlayerBasicInfo& WalletData::BasicInfo()
{
    return *Progress().BasicInfo;
}

int32_t WalletData::PlayerLevel() const
{
    return BasicInfo().playerLevel;
}

int32_t WalletData::RateUsState() const
{
    return BasicInfo().RatUsState;
}

void WalletData::SetRateUsState(int32_t state)
{
    Store(BasicInfo().RatUsState, state);
}

void WalletData::SetPlayerLevel(int32_t level)
{
    // The level only rises. An equal or lower one ends here, so the message and the analytics
    // event come once for each rise.
    if (PlayerLevel() >= level)
        return;
    Store(BasicInfo().playerLevel, level);
    // Sent after the level is stored, so that listeners who ask for it get the new one.
    Tell(GameStateChangedMessage{GameStateEventType::PlayerLevelChanged});
    AnalyticsEvents::TrackLevelUpEvent(level);
}

int64_t WalletData::GetResource(ResourceType type, int32_t id) const
{
    auto* amount = BasicInfo().resourcesDictionary.Find(GetResourceKey(type, id));
    return amount ? *amount : 0;
}

// Sets the balance silently: no message, no totals and no limit. The change of season uses it to
// swap points.
void WalletData::SetResource(ResourceType type, int32_t id, int64_t number)
{
    Store(BasicInfo().resourcesDictionary[GetResourceKey(type, id)], number);
}

bool WalletData::EnoughResource(Sources resources) const
{
    // An empty list is always affordable.
    return std::ranges::all_of(resources, [&](auto& resource) { return EnoughResource(resource); });
}

int64_t WalletData::GetResourceCapacity() const
{
    // Each unlocked storage building adds the same bonus: with two of the three, the capacity is
    // the default plus twice the bonus.
    int64_t capacity = Constant::DEFAULT_RESOURCE_CAPACITY;
    for (auto store : {BuildingType::StorageFirst, BuildingType::StorageSecond, BuildingType::StorageThird})
        capacity += DataManager::Local<MapData>().IsBuildingUnlocked(store) ? Constant::BUFF_RESOURCE_CAPACITY : 0;
    return capacity;
}

// Stores limit only resources that the player has had before.
int64_t WalletData::AmountThatArrives(const ResourceData& resource, ResourceEarnSourceType source) const
{
    auto& [type, id, value] = resource;
    auto* owned = BasicInfo().resourcesDictionary.Find(GetResourceKey(type, id));
    if (!owned || !Constant::IsResourceTypeThreshold(type) || Constant::CanResourceEarnSourceAllowOverThreshold(source))
        return value;
    // Example: with a capacity of 1000 and 950 owned, 50 of 80 arrive. With 1200 owned the room
    // would be -200; the lower bound of 0 keeps a gain from turning into a loss.
    return std::min(value, std::max<int64_t>(0, GetResourceCapacity() - *owned));
}

ResourceData WalletData::AddResource(ResourceData resource, ResourceEarnSourceType source, bool isDelayAdd,
                                     const std::string& earnSourceId, bool isShowCommon)
{
    // These names refer to the parameter, which is the method's own copy. Assigning `value` below
    // therefore changes what is returned, but not the caller's record.
    auto& [type, id, value] = resource;
    // The fragment count is an int32_t, so larger amounts are cut to its range instead of wrapping
    // round. The record that is returned keeps the full value.
    if (type == ResourceType::HeroFragment)
        DataManager::Local<HeroesData>().AddHeroFragmentCount(
            std::to_string(id), int32_t(std::clamp<int64_t>(value, INT32_MIN, INT32_MAX)), true);
    else if (type != ResourceType::Equipment)
    {
        // Quests count everything that the player finds, even if the stores can't hold it.
        Tell(GameActionNotifiedMessage{GameActionType::GatherResource, ToText(type), value});
        if (IsIncome(type))
            Tell(GameActionNotifiedMessage{GameActionType::EarnResource, ToText(type), value});

        // From here on `value` is what arrived, for the balance, the totals, analytics and the
        // caller. This has to come before the next line, which creates a missing entry: the limit
        // would then apply to a first gain too.
        value = AmountThatArrives(resource, source);
        Change(BasicInfo().resourcesDictionary[GetResourceKey(type, id)], value);
        Tell(ResourceUpdatedMessage{type, id, GetResource(type, id), true, isDelayAdd});
        CountEarned(type, value);
    }
    // Fragments and equipment come here too, with the value as it was passed in.
    if (isShowCommon || !IsCommon(type))
        AnalyticsEvents::TrackEarnResourceEvent(ToText(type), GameExtensions::ToTrackingFormat(type),
                                                std::to_string(id), ToText(source), earnSourceId, value,
                                                Remaining(type, id));
    return resource;
}

std::vector<ResourceData> WalletData::AddResource(Sources resources, ResourceEarnSourceType source, bool isDelayAdd,
                                                  const std::string& earnSourceId, bool isShowCommon)
{
    std::vector<ResourceData> arrived;
    // One after another, so a second entry of the same resource finds the stores already filled by
    // the first.
    for (auto& resource : resources)
        arrived.push_back(AddResource(resource, source, isDelayAdd, earnSourceId, isShowCommon));
    return arrived;
}

void WalletData::RemoveResource(ResourceData price, ResourceSpendSourceType source, const std::string& spendSourceId)
{
    auto [type, id, value] = price;
    // Doesn't check whether the balance covers the price; EnoughResource is there to be asked
    // first. Without an entry nothing is taken and no message is sent, but the totals and
    // analytics below still count the price.
    if (auto* owned = BasicInfo().resourcesDictionary.Find(GetResourceKey(type, id)))
    {
        Change(*owned, -value);
        Tell(ResourceUpdatedMessage{type, id, GetResource(type, id), false, false});
    }
    // Only gems and gold have totals for spending.
    if (type == ResourceType::Gem)
        DataManager::Local<TrackingData>().SetNumberSpentGem(value);
    else if (type == ResourceType::Gold)
        DataManager::Local<TrackingData>().SetNumberSpentGold(value);
    // Comes after the change, so that Remaining reports the balance after the payment.
    AnalyticsEvents::TrackSpendResourceEvent(ToText(type), GameExtensions::ToTrackingFormat(type), std::to_string(id),
                                             ToText(source), spendSourceId, value, Remaining(type, id));
}

void WalletData::ResetResourceUnlockBase()
{
    // Empties the pieces of light as long as the world map tutorial is not finished. Afterwards,
    // or if the player never had any, it does nothing.
    auto* light = BasicInfo().resourcesDictionary.Find(GetResourceKey(ResourceType::PieceOfLight, 0));
    if (!light || DataManager::Local<TutorialData>().IsTutorialCompleted(TutorialType::TutorialWorldMap))
        return;
    Store(*light, 0);
    Tell(ResourceUpdatedMessage{ResourceType::PieceOfLight, 0, 0, false, false});
}
