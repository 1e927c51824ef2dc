#pragma once

#include "game/player/HeroRecords.h"
#include "game/ui/Modal.h"

// Which hero the information window shows, and whether he can be raised there.
struct HeroInfoModalData : ModalData
{
    std::shared_ptr<UserHeroFragmentData> heroFragmentData;
    bool isUnobtainedHero, isUpgradeMode;

    HeroInfoModalData(std::shared_ptr<UserHeroFragmentData> hero, bool isUpgradeMode)
        : heroFragmentData(std::move(hero)), isUnobtainedHero(heroFragmentData->isUnobtainedHeroElements),
          isUpgradeMode(isUpgradeMode)
    {
    }
};
