/*
 * Shows the player's heroes as a list to choose a team from, and can pick a strong team by itself.
 * GetSortedHeroes works out each hero's power and writes it into the hero's record; StrongestTeam
 * and the cells read it from there, so it should run first. Show fills the list and passes taps on
 * to the caller, who answers with a new Show or with Refuse.
 */
#include "game/screens/map/HeroFragmentItemElement.h"

#include "game/config/ShopTables.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/HeroConstant.h"
#include "game/player/HeroesData.h"
#include "game/screens/heroes/HeroUpgrade.h"
#include "game/ui/ResourceIcons.h"

namespace
{
constexpr float LEAST_HEALER = 0.7f;  // share of the power of the hero whose place the healer takes
}

void HeroFragmentItemElement::Init(const HeroFragmentItemData& item, OnClick onClick)
{
    ListCellView::Init(item, onClick);
    _selectButton->SetAction([item, onClick] { onClick(item); });

    auto& hero = *item.userHeroFragmentData;
    _teamBadge->SetActive(item.showFragmentEquip);
    _powerText->SetText(std::to_string(hero.power));
    _heroIcon->SetSprite({SpriteAtlasKey::SPRITE_HERO_ATLAS, hero.id});
    if (auto config = DataManager::Config().Find<HeroFragmentConfig>(hero.id))
    {
        _rarityFrame->SetSprite(ResourceIcons::FrameOf(config->rarityType));
        _groupImage->SetSprite(ResourceIcons::GroupOf(*config));
    }
    CheckUpLevel();
}

// Shows whether the hero has the fragments for his next level, and whether the rest of the price is there.
void HeroFragmentItemElement::CheckUpLevel()
{
    auto& hero = *ownerData.userHeroFragmentData;
    auto price = HeroUpgrade::NextPrice(hero);
    // Without a next price the icon stays hidden.
    _upgradeIcon->Object().SetActive(price && hero.fragmentsCount >= price->numberFragment);
    _upgradeIcon->SetSprite(HeroUpgrade::IsEnoughFragmentButNotEnoughAnyElse(hero)
                                ? _spriteIsCanUpgrade
                                : _spriteIsCanUpgradeButInsufficientResources);
}

// The list

Task<std::vector<HeroFragmentItemsContainer::Hero>> HeroFragmentItemsContainer::GetSortedHeroes(CancelToken token)
{
    // The vector is a copy, but its pointers are shared, so the power and rarity set below are
    // visible to whoever else holds these records.
    std::vector<Hero> heroes = DataManager::Local<HeroesData>().HeroFragments();
    for (auto& hero : heroes)
    {
        auto stats = co_await GameplayDataManager::Instance().GetHeroStatsAsync(hero->id, hero->level, token);
        hero->power = Constant::GetHeroPowerValueAsync(stats);
        if (auto config = DataManager::Config().Find<HeroFragmentConfig>(hero->id))
            hero->rarityType = int32_t(config->rarityType);
    }
    // Rarity decides before power: rarity 3 with power 100 comes before rarity 2 with power 900.
    std::ranges::stable_sort(heroes, std::greater(),
                             [](auto& hero) { return std::pair(hero->rarityType, hero->power); });
    co_return heroes;
}

std::vector<HeroFragmentItemsContainer::Hero>
HeroFragmentItemsContainer::StrongestTeam(std::vector<Hero> heroes, int32_t size, const Hero& leader)
{
    // True sorts above false, which puts the leader first whatever his power. With a null leader,
    // power alone decides.
    std::ranges::stable_sort(heroes, std::greater(),
                             [&](auto& hero) { return std::pair(hero == leader, hero->power); });
    if (std::ssize(heroes) <= size)
        return heroes;
    auto heals = [](auto& hero)
    {
        auto row = DataManager::Config().Find<HeroFragmentConfig>(hero->id);
        return row && row->isHealer;
    };
    // The size must be at least 1 here. After the sort, the first healer found is the strongest,
    // unless the leader is one.
    auto last = heroes.begin() + size - 1, healer = std::ranges::find_if(heroes, heals);
    // With a size of 3 and powers 1200, 1100 and 1000, a healer of 750 behind them replaces the
    // last, as 750 is above 700; one of 650 doesn't. The leader is never replaced, which matters
    // for a team of one.
    if (healer > last && healer != heroes.end() && *last != leader && (*healer)->power > LEAST_HEALER * (*last)->power)
        std::iter_swap(healer, last);
    heroes.erase(last + 1, heroes.end());
    return heroes;
}

void HeroFragmentItemsContainer::Show(const std::vector<Hero>& heroes, const std::function<bool(const Hero&)>& isInTeam,
                                      std::function<void(const Hero&)> onClick)
{
    std::vector<HeroFragmentItemData> items;
    for (auto& hero : heroes)
        items.push_back({isInTeam(hero), hero});
    // The item remembers whether the hero was in the team when the list was filled. Once that has
    // changed, taps on him are dropped until Show is called again.
    OnClickCellViewAction = [isInTeam, onClick = std::move(onClick)](auto& item)
    {
        if (isInTeam(item.userHeroFragmentData) == item.showFragmentEquip)  // else a double tap is over
            onClick(item.userHeroFragmentData);
    };
    Reload(std::move(items));
}

void HeroFragmentItemsContainer::Refuse(const Hero& hero)
{
    // Heroes are compared by pointer, so it takes the same shared record, not a copy with the same
    // id.
    for (auto* element : Object().GetAllInChildren<HeroFragmentItemElement>())
        element->Refuse(hero);
}
