#pragma once

#include "game/player/HeroesData.h"
#include "game/ui/Modal.h"

// Which hero the information window shows, and whether he can be raised there.
struct HeroInfoModalData : ModalData
{
    std::shared_ptr<UserHeroFragmentData> heroFragmentData;
    bool isUnobtainedHero;
    std::function<void()> onUpgradeAction;
    bool isUpgradeMode;
    std::function<void()> onClaimOnGachaAction;

    HeroInfoModalData(std::shared_ptr<UserHeroFragmentData> heroFragmentData, std::function<void()> onUpgradeAction,
                      bool isUpgradeMode, std::function<void()> onClosedCallbackAction = {},
                      std::function<void()> onClaimOnGachaAction = {})
        : ModalData(std::move(onClosedCallbackAction)), heroFragmentData(std::move(heroFragmentData)),
          isUnobtainedHero(this->heroFragmentData->isUnobtainedHeroElements),
          onUpgradeAction(std::move(onUpgradeAction)), isUpgradeMode(isUpgradeMode),
          onClaimOnGachaAction(std::move(onClaimOnGachaAction))
    {
    }
};
