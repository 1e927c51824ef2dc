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

    // So much of it arrives: what comes again and again is cut to what the stores still hold.
    int64_t AmountThatArrives(const ResourceData& resource, ResourceEarnSourceType source) const;

    // Hero fragments go to the heroes, equipment is stored elsewhere. `isDelayAdd` lets the counters wait for the
    // flying icons; `earnSourceId` names the cause in analytics, which hear of the common resources only with
    // `isShowCommon`.
    void AddResource(ResourceType type, ResourceEarnSourceType source, int32_t id, int64_t value,
                     bool isDelayAdd = false, const std::string& earnSourceId = "", bool isShowCommon = false);
    void AddResource(const ResourceData& resource, ResourceEarnSourceType source, bool isDelayAdd = false,
                     const std::string& earnSourceId = "", bool isShowCommon = false);
    void AddResource(Sources resources, ResourceEarnSourceType source, bool isDelayAdd = false,
                     const std::string& earnSourceId = "", bool isShowCommon = false);
    void RemoveResource(ResourceType type, ResourceSpendSourceType source, int32_t id, int64_t value,
                        const std::string& spendSourceId = "");

    bool EnoughResource(ResourceType type, int32_t id, int64_t required) const
    {
        return GetResource(type, id) >= required;
    }
    bool EnoughResource(const ResourceData& r) const
    {
        return EnoughResource(r.resourceType, r.resourceId, r.resourceNumber);
    }
    bool EnoughResource(Sources resources) const;  // each for itself
    int64_t GetResourceCapacity() const;
    void ResetResourceUnlockBase();  // the first night's light stays there

    // Level

    int32_t PlayerLevel() const;
    bool CheckPlayerLevel(int64_t levelRequired) const { return PlayerLevel() >= levelRequired; }
    void SetPlayerLevel(int32_t level);  // never goes down

    int32_t RateUsState() const;  // RATE_US_DONE, 0 or how often "later" was chosen
    void SetRateUsState(int32_t state);

protected:
    static PlayerBasicInfo& BasicInfo();

private:
    static constexpr int32_t s_resourceKeyMultiplier = 100;
};
