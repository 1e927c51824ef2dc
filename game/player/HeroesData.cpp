/*
 * Keeps the player's heroes, his team and the state of recruitment. PlayerHeroes is the stored
 * part, with its starting values and daily reset; HeroesData reads and changes it for the rest of
 * the game. Changes are saved through Save, Store or Change, except in SettleTeam, which reports
 * whether it changed something. Heroes are shared objects, so a change made through FindHero
 * reaches the stored list.
 */
#include "game/player/HeroesData.h"

#include "game/config/ShopTables.h"
#include "game/core/TimeManager.h"
#include "game/player/FeatureMessages.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/HeroConstant.h"
#include "game/player/HeroMessages.h"
#include "game/player/HeroRecords.h"
#include "game/player/Player.h"
#include "game/player/Tell.h"

namespace
{
// FeatureUnlockChecker opens team management with more than four heroes, which is the same limit;
// change both together.
constexpr size_t HEROES_TO_CHOOSE_FROM = 5;  // with this many heroes the player may choose his team
}

std::shared_ptr<UserHeroFragmentData> PlayerHeroes::GetFirstHeroFragment()
{
    auto hero = std::make_shared<UserHeroFragmentData>(Constant::DEFAULT_HERO_ID);
    // A team needs a leader, and the only hero has to be both. His place in the team is 0 by
    // default.
    hero->isSelected = hero->isLeader = true;
    return hero;
}

bool PlayerHeroes::IsOnwHero(std::string_view heroId) const
{
    return std::any_of(heroFragments.begin(), heroFragments.end(), [&](auto& hero) { return hero->Compare(heroId); });
}

void PlayerHeroes::ResetDaily(DateTime)
{
    adsUpgradeDaily = 0;
    DataManager::Local<HeroesData>().SetRerollSaleAvailable(true);
    // Before the building is unlocked the number stays as it is, so a new player keeps his first
    // three refreshes until then.
    if (FeatureUnlockChecker::IsGachaGateUnlocked())
        DataManager::Local<HeroesData>().ResetValueCurrentRemainingAdsRefreshGacha();
}

void PlayerHeroes::InitNewPlayer()
{
    valueCurrentRemainingWatchAdsRefreshGacha = Constant::ADS_REFRESHES_AT_FIRST;
    userGachaHeros.clear();
    totalRecruit = 0;
    indexMultiplierCardHeroGacha = 0;
    isRerollGachaSaleAvailable = true;
    heroSlots = MIN_HERO_SLOTS;
    heroFragments = {GetFirstHeroFragment()};
}

void PlayerHeroes::Describe(Fields& f)
{
    // The base class describes its own fields first. Keys are part of the save and must stay as
    // they are, odd spellings included.
    BasePlayerComponent::Describe(f);
    f.Add(totalRecruit, {"0", "total_recruit"});
    f.Add(userGachaHeros, {"1", "heroes"});
    f.Add(isRerollGachaSaleAvailable, {"3", "can_reroll"});
    f.Add(indexMultiplierCardHeroGacha, {"4", "index_multi_card"});
    f.Add(timeRefreshGachaStart, {"5", "time_refresh"});
    f.Add(valueCurrentRemainingWatchAdsRefreshGacha, {"6", "reamin_ads"});
    f.Add(heroSlots, {"7", "hero_slot"});
    f.Add(heroFragments, {"8", "hero_fragment_own"});
    f.Add(adsUpgradeDaily, {"9", "ads_upgrade"});
}

PlayerHeroes& HeroesData::Heroes()
{
    return *Progress().Heroes;
}

std::shared_ptr<UserHeroFragmentData> HeroesData::FindHero(std::string_view heroFragmentId) const
{
    for (auto& hero : HeroFragments())
        if (hero->Compare(heroFragmentId))
            return hero;
    return nullptr;
}

int32_t HeroesData::GetNumberFragmentHero(std::string_view heroFragmentId) const
{
    auto hero = FindHero(heroFragmentId);
    // A hero who isn't owned counts as 0 fragments, the same as an owned hero who has none left.
    return hero ? hero->fragmentsCount : 0;
}

void HeroesData::AddHeroFragmentCount(const std::string& heroFragmentId, int32_t number, bool create)
{
    // Taken before the list can grow, to notice below when it crosses the limit.
    size_t before = HeroFragments().size();
    if (auto hero = FindHero(heroFragmentId))
        hero->fragmentsCount = Sum(hero->fragmentsCount, number);
    else
    {
        hero = std::make_shared<UserHeroFragmentData>(heroFragmentId);
        // Replaces the one fragment that the constructor gives: a new hero added with 10 fragments
        // has 10, not 11.
        hero->fragmentsCount = number;
        HeroFragments().push_back(hero);
        Tell(HeroJoinedMessage{heroFragmentId, hero->level});
    }
    Save();
    // The flag decides only whether this message goes out; an unknown hero is created either way.
    if (create)
        Tell(AddHeroFragmentMessage{heroFragmentId, number});
    // True only for the call that takes the list from four heroes to five, so later heroes don't
    // announce the feature again.
    if (before < HEROES_TO_CHOOSE_FROM && HeroFragments().size() >= HEROES_TO_CHOOSE_FROM)
        Tell(FeatureUnlockedMessage{FeatureUnlockedType::ManagerTeam});
}

void HeroesData::RemoveHeroFragmentsCount(std::string_view heroFragmentId, int32_t number)
{
    // All or nothing: with 5 fragments and a request for 8, the hero keeps his 5. The caller isn't
    // told.
    if (auto hero = FindHero(heroFragmentId); hero && hero->fragmentsCount >= number)
        hero->fragmentsCount -= number;
    Save();
}

void HeroesData::RaiseHero(UserHeroFragmentData& hero, int32_t fragments)
{
    // Neither the number of fragments nor the highest level is checked here; the caller has to do
    // both first.
    hero.fragmentsCount -= fragments;
    hero.level++;
    Save();
}

void HeroesData::SetHeroFragmentInfo(const UserHeroFragmentData& heroFragment)
{
    // Copies only level and fragments. The place in the team stays, and an unknown hero is not
    // added.
    if (auto hero = FindHero(heroFragment.id))
    {
        hero->level = heroFragment.level;
        hero->fragmentsCount = heroFragment.fragmentsCount;
    }
    Save();
}

void HeroesData::RemoveHeroFragmentData(const std::shared_ptr<UserHeroFragmentData>& heroFragment)
{
    // Compares pointers, so it removes only this very object, not another record with the same id.
    std::erase(HeroFragments(), heroFragment);
    Save();
}

void HeroesData::SaveHeroFragments(SharedList<UserHeroFragmentData> heroFragments)
{
    Store(HeroFragments(), std::move(heroFragments));
}

void HeroesData::SetIndexPositionHeroInTeam(std::string_view heroFragmentId)
{
    auto hero = FindHero(heroFragmentId);
    if (!hero)
        return;
    auto isTaken = [&](int32_t position)
    {
        // The hero himself is left out, so the place he already holds counts as free for him.
        return std::ranges::any_of(HeroFragments(), [&](auto& other)
                                   { return other != hero && other->isSelected && other->indexPosition == position; });
    };
    int32_t position = 0;
    // Finds the lowest free place: if others hold 0 and 2, he gets 1.
    while (position < HeroSlots() && isTaken(position))
        position++;
    hero->isSelected = true;
    hero->indexPosition = position < HeroSlots() ? position : 0;
    Save();
}

int32_t HeroesData::NumberHeroSelected() const
{
    return int32_t(std::ranges::count_if(HeroFragments(), [](auto& hero) { return hero->isSelected; }));
}

bool HeroesData::SettleTeam()
{
    bool hasMended = false;
    // Writes the value and remembers whether it differed before, so a team in good order reports
    // no change.
    auto mend = [&](auto& value, auto to) { hasMended |= std::exchange(value, to) != to; };
    // Comes first, because the size of the team and the range of places below depend on the number
    // of slots.
    mend(Heroes().heroSlots, std::max(HeroSlots(), PlayerHeroes::MIN_HERO_SLOTS));

    // A copy of the list, but of the same heroes: sorting and shortening it leave the stored order
    // alone, while changes to a hero reach the player's data.
    SharedList<UserHeroFragmentData> heroes = HeroFragments();
    // Puts a selected leader first, then the other selected heroes, then the rest. Equals keep
    // their order, so without a selected leader the first selected hero takes over.
    std::ranges::stable_sort(heroes, std::greater(),
                             [](auto& hero) { return std::pair(hero->isSelected, hero->isLeader); });
    // With six heroes selected and four slots the first four stay; with none selected the first
    // hero in the sorted list joins.
    auto size = size_t(std::clamp(NumberHeroSelected(), 1, HeroSlots()));  // at least one hero must be in the team
    for (size_t i = 0; i < heroes.size(); i++)
    {
        mend(heroes[i]->isSelected, i < size);
        // Exactly the first hero leads, which also removes a second leader or one outside the
        // team.
        mend(heroes[i]->isLeader, i == 0);
    }

    heroes.resize(std::min(size, heroes.size()));
    std::set<int32_t> taken;
    std::erase_if(heroes,
                  [&](auto& hero)
                  {
                      int32_t place = hero->indexPosition;
                      // A place is kept if it lies within the slots and no earlier hero has
                      // claimed it; insert reports the latter.
                      return place >= 0 && place < HeroSlots() && taken.insert(place).second;
                  });
    // Each takes the lowest free place. From places 0, 0 and 2, the second hero moves to 1. The
    // team is no larger than the number of slots, so a place within them is always left.
    for (auto& hero : heroes)  // only heroes without a place of their own are left in this list
        for (hero->indexPosition = 0; !taken.insert(hero->indexPosition).second;)
            hero->indexPosition++;
    // Anyone still in the list has just been given a new place, which is a change too. Nothing is
    // saved here, so the caller has to act on the answer.
    return hasMended || !heroes.empty();
}

// Recruitment

void HeroesData::SetUserGachaHeroReceived(std::string_view fragmentId)
{
    // Marks the first card with this hero; if there is none, nothing is changed.
    auto card = std::ranges::find_if(UserGachaHeros(), [&](auto& c) { return c->fragmentId == fragmentId; });
    if (card != UserGachaHeros().end())
        Store((*card)->previouslyReceived, true);
}

void HeroesData::SaveTimeRefreshGachaStart()
{
    Store(Heroes().timeRefreshGachaStart, TimeManager::Instance().NowInSeconds());
}

int64_t HeroesData::GetRefreshGachaRemainingTime() const
{
    // Seconds until the next refresh: with a start of 1000, a period of 3600 and the time at 2000,
    // 2600 are left. Zero or less means that it is due.
    return DataManager::Config().TimeResetRefreshGacha() + GetTimeRefreshGachaStart() -
           TimeManager::Instance().NowInSeconds();
}

int32_t HeroesData::SubtractValueCurrentRemainingAdsRefreshGacha()
{
    // A reference, so the value returned is the one after the change. At 0 nothing is taken and
    // the count can't become negative.
    auto& left = Heroes().valueCurrentRemainingWatchAdsRefreshGacha;
    if (left > 0)
        Change(left, -1);
    return left;
}

void HeroesData::ResetValueCurrentRemainingAdsRefreshGacha()
{
    Store(Heroes().valueCurrentRemainingWatchAdsRefreshGacha, DataManager::Config().LimitAdsRefreshGacha());
}
