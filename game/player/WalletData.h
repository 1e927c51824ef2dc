#pragma once

#include "game/core/ResourceData.h"
#include "game/player/PlayerData.h"

enum class ResourceEarnSourceType : int32_t;
enum class ResourceSpendSourceType : int32_t;
class PlayerBasicInfo;

// The player's level and resources.
class WalletData : public PlayerData
{
public:
    using Sources = std::span<const ResourceData>;

    static int32_t GetResourceKey(ResourceType type, int32_t id)
    {
        return int32_t(type) * s_resourceKeyMultiplier + id;
    }
    int64_t GetResource(ResourceType type, int32_t id = 0) const;  // 0 when there is none
    void SetResource(ResourceType type, int32_t id, int64_t number);

    // The part of an amount that the player gets: the stores may have no room for the rest.
    int64_t AmountThatArrives(const ResourceData& resource, ResourceEarnSourceType source) const;

    // Answers what arrived, which is what the player is told. Hero fragments go to the heroes; equipment is stored
    // elsewhere. With `isDelayAdd` the counters wait for the flying icons. `earnSourceId` names the source in
    // analytics, which report common resources only with `isShowCommon`.
    ResourceData AddResource(ResourceData resource, ResourceEarnSourceType source, bool isDelayAdd = false,
                             const std::string& earnSourceId = "", bool isShowCommon = false);
    std::vector<ResourceData> AddResource(Sources resources, ResourceEarnSourceType source, bool isDelayAdd = false,
                                          const std::string& earnSourceId = "", bool isShowCommon = false);
    void RemoveResource(ResourceData price, ResourceSpendSourceType source, const std::string& spendSourceId = "");

    bool EnoughResource(const ResourceData& price) const
    {
        return GetResource(price.resourceType, price.resourceId) >= price.resourceNumber;
    }
    bool EnoughResource(Sources resources) const;  // checks each resource separately
    int64_t GetResourceCapacity() const;
    void ResetResourceUnlockBase();  // takes away the pieces of light from the first night

    // Level

    int32_t PlayerLevel() const;
    bool CheckPlayerLevel(int64_t levelRequired) const { return PlayerLevel() >= levelRequired; }
    void SetPlayerLevel(int32_t level);  // never goes down

    int32_t RateUsState() const;  // RATE_US_DONE, 0, or how often the player chose "later"
    void SetRateUsState(int32_t state);

protected:
    static PlayerBasicInfo& BasicInfo();

private:
    static constexpr int32_t s_resourceKeyMultiplier = 100;
};
