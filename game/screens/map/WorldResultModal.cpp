#include "game/screens/map/WorldResultModal.h"

#include "game/config/BuildingType.h"
#include "game/config/ShopTables.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/WalletData.h"
#include "game/screens/NotificationIcon.h"
#include "game/screens/heroes/HeroUpgrade.h"

using LocalizationUtils::GetDungeonGameplayLocalized;

namespace
{
// Only heroes of the team count, for they have fallen.
bool CanFeedTheTeam()
{
    return FeatureUnlockChecker::IsManageHeroesUnlocked() &&
           std::ranges::any_of(
               DataManager::Local<HeroesData>().HeroFragments(), [](auto& hero)
               { return hero->isSelected && HeroUpgrade::FindLack(*hero) == HeroUpgrade::Lack::Nothing; });
}

bool CanPayAGuest()
{
    if (!DataManager::Local<MapData>().IsBuildingUnlocked(BuildingType::Pub))
        return false;
    auto table = DataManager::Config().Loaded<ResourceGachaHeroConfig>();
    return table && DataManager::Local<WalletData>().EnoughResource(table->items.front().requiredResourceData);
}

// A new line that says how the player can grow stronger with what he has; empty when there is no way.
std::string Advice()
{
    if (CanFeedTheTeam())
        return "\n" + GetDungeonGameplayLocalized("defeat_feed", LocalizationUtils::GetGeneralLocalized("heroes"));
    if (HasNews(NotificationType::CanUpgradeSkillTree))
        return "\n" + GetDungeonGameplayLocalized("defeat_train");
    return CanPayAGuest() ? "\n" + GetDungeonGameplayLocalized("defeat_recruit") : "";
}

// Whether the team fell in a boss's court.
bool WasBeatenByBoss()
{
    auto* roster = EntitiesManager::Existing();
    Vec2 place = DataManager::Transitioned().LastHeroStandPosition;
    auto isInHisCourt = [place](auto& boss) { return Distance(place, boss->originalPosition) < boss->spawn.court; };
    return roster && std::ranges::any_of(roster->EnemyModels(), isInHisCourt);
}
}

Task<> WorldResultModal::Initialize(std::shared_ptr<WorldResultModalData>)
{
    std::string lesson = WasBeatenByBoss() ? "\n" + GetDungeonGameplayLocalized("defeat_boss") : "";
    _returnText->SetText(GetDungeonGameplayLocalized("return_the_village") + lesson + Advice());
    _returnButton->tapped.Add(
        [this]
        {
            GoHome();
            Close(false);
        });
    return {};
}

void WorldResultModal::GoHome()
{
    if (auto data = std::exchange(ownerModalData, nullptr))
        data->giveUpWorldCallbackAction();
}

Task<> WorldResultModal::Cleanup()
{
    GoHome();
    return {};
}
