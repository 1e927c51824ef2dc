/*
 * Gives the player's data classes their common access to the progress and its saving, and takes
 * out of a loaded progress what the game's tables and enums don't know.
 */
#include "game/player/LocalDataManager.h"

#include "game/config/ShopTables.h"
#include "game/player/HeroRecords.h"
#include "game/player/Player.h"
#include "game/player/PlayerService.h"

TransitionedData& DataManager::Transitioned()
{
    static TransitionedData transitionedData;
    return transitionedData;
}

Player& PlayerData::Progress()
{
    return Singleton::Of<PlayerService>().Player;
}

void PlayerData::Save()
{
    // Nobody waits for this save, so callers don't learn its result.
    Singleton::Of<PlayerService>().Save(false, false).Forget();
}

void LocalDataManager::SetStrangersAside(const std::set<std::string>& heroIds)
{
    Heroes().heroFragments.SetAside([&](auto& hero) { return heroIds.contains(hero->id); });
    // Must come before SettleTeam(), which needs a hero to make a leader of.
    if (HeroFragments().empty())
        HeroFragments().push_back(PlayerHeroes::GetFirstHeroFragment());
    SettleTeam();
    std::erase_if(UserGachaHeros(),
                  [](auto& card) { return !DataManager::Config().Find<HeroFragmentConfig>(card->fragmentId); });

    auto isStranger = [](auto& item)
    {
        return !Holds(AllOf<EquipmentType>(), item->EquipmentType) ||
               !Holds(AllOf<SetEquipmentType>(), item->SetEquipmentType) ||
               !Holds(AllOf<RarityType>(), item->EquipmentRarity);
    };
    Equipment().equipmentItems.SetAside(isStranger);
    // Slots are checked on their own because their items can be separate objects from those in the
    // inventory.
    for (auto& slot : SlotsEquipmentData())
        if (auto& item = slot->equipmentItemDataOnSlot; item && isStranger(item))
            item = nullptr;
}
