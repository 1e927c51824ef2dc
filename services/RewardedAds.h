#pragma once

#include "engine/base/Event.h"

#include <string>

// Advertisements that the player watches for a reward.
class RewardedAds
{
public:
    struct Privacy
    {
        bool hasConsent = false;
        bool isAgeRestricted = false;
        bool doNotSell = false;
        bool collectsLocation = false;
    };
    struct Reward
    {
        std::string network;
        std::string placement;
        double revenue = 0;
    };

    virtual ~RewardedAds() = default;

    Event<> Initialized, Loaded, LoadFailed, Displayed, DisplayFailed;
    Event<> Hidden;                 // it was closed, watched or not
    Event<const Reward&> Rewarded;  // it was watched to its end

    virtual void SetPrivacy(Privacy privacy) = 0;
    virtual void Initialize(const std::string& sdkKey) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void Load(const std::string& adUnit) = 0;
    virtual bool IsReady(const std::string& adUnit) = 0;
    virtual void Show(const std::string& adUnit, const std::string& placement) = 0;
};
