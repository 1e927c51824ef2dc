#pragma once

#include "game/player/PlayerData.h"

struct UserGachaHeroData;
struct UserHeroFragmentData;

class PlayerHeroes : public BasePlayerComponent
{
public:
    int32_t totalRecruit = 0;
    SharedList<UserGachaHeroData> userGachaHeros;  // the cards on offer
    bool isRerollGachaSaleAvailable = false;
    int32_t indexMultiplierCardHeroGacha = 0;
    int64_t timeRefreshGachaStart = 0;  // seconds since the game's epoch
    int32_t valueCurrentRemainingWatchAdsRefreshGacha = 0;
    int32_t heroSlots = 0;
    KeptList<UserHeroFragmentData> heroFragments;  // the owned heroes
    int32_t adsUpgradeDaily = 0;

    static constexpr int32_t MIN_HERO_SLOTS = 4;

    static std::shared_ptr<UserHeroFragmentData> GetFirstHeroFragment();
    bool IsOnwHero(std::string_view heroId) const;

    void ResetDaily(DateTime time) override;
    void InitNewPlayer() override;
    void Describe(Fields& f) override;
};

class HeroesData : public PlayerData
{
public:
    SharedList<UserHeroFragmentData>& HeroFragments() const { return Heroes().heroFragments; }  // the player's heroes
    int32_t HeroSlots() const { return Heroes().heroSlots; }
    std::shared_ptr<UserHeroFragmentData> FindHero(std::string_view heroFragmentId) const;  // empty: not owned
    bool HasHeroFragment(std::string_view heroFragmentId) const { return Heroes().IsOnwHero(heroFragmentId); }
    int32_t GetNumberFragmentHero(std::string_view heroFragmentId) const;
    // If the player doesn't have the hero yet, he gets him with these fragments. `create` also publishes
    // AddHeroFragmentMessage, on which heroes join a team that has room.
    void AddHeroFragmentCount(const std::string& heroFragmentId, int32_t number, bool create);
    void RemoveHeroFragmentsCount(std::string_view heroFragmentId, int32_t number);  // only when there are enough
    void RaiseHero(UserHeroFragmentData& hero, int32_t fragments);                   // one level up, paid in fragments
    int32_t AdsUpgradeDaily() const { return Heroes().adsUpgradeDaily; }
    void CountAdsUpgrade() { Change(Heroes().adsUpgradeDaily, 1); }
    void SetHeroFragmentInfo(const UserHeroFragmentData& heroFragment);
    void RemoveHeroFragmentData(const std::shared_ptr<UserHeroFragmentData>& heroFragment);
    void SaveHeroFragments(SharedList<UserHeroFragmentData> heroFragments);
    void SetIndexPositionHeroInTeam(std::string_view heroFragmentId);  // on the team's first free place
    int32_t NumberHeroSelected() const;
    // Repairs a team that can't be right, from a saved game of another version or one that was edited: too many heroes,
    // two on one place, no leader or several. Returns whether anything had to be changed.
    bool SettleTeam();
    bool IsFullHeroSlot() const { return NumberHeroSelected() >= HeroSlots(); }
    void SetHeroSlots(int32_t value) { Store(Heroes().heroSlots, std::max(PlayerHeroes::MIN_HERO_SLOTS, value)); }
    void AddHeroSlots() { Change(Heroes().heroSlots, 1); }

    // Recruitment

    int32_t TotalRecruit() const { return Heroes().totalRecruit; }
    void AddTotalRecruit(int32_t value) { Change(Heroes().totalRecruit, value); }
    SharedList<UserGachaHeroData>& UserGachaHeros() const { return Heroes().userGachaHeros; }
    void SetUserGachaHeros(SharedList<UserGachaHeroData> heros) { Store(Heroes().userGachaHeros, std::move(heros)); }
    void SetUserGachaHeroReceived(std::string_view fragmentId);
    void ResetUserGachaHeros() { SetUserGachaHeros({}); }
    bool IsRerollGachaSaleAvailable() const { return Heroes().isRerollGachaSaleAvailable; }
    void SetRerollSaleAvailable(bool isAvailable) { Store(Heroes().isRerollGachaSaleAvailable, isAvailable); }
    int32_t IndexMultiplierCardHeroGacha() const { return Heroes().indexMultiplierCardHeroGacha; }
    void SetIndexMultiplierCardHeroGacha(int32_t index) { Store(Heroes().indexMultiplierCardHeroGacha, index); }
    void SaveTimeRefreshGachaStart();
    void EndTimeRefreshGacha() { Store(Heroes().timeRefreshGachaStart, 0); }
    int64_t GetTimeRefreshGachaStart() const { return Heroes().timeRefreshGachaStart; }
    int64_t GetRefreshGachaRemainingTime() const;  // seconds; may be negative
    int32_t GetValueCurrentRemainingAdsRefreshGacha() const
    {
        return Heroes().valueCurrentRemainingWatchAdsRefreshGacha;
    }
    int32_t SubtractValueCurrentRemainingAdsRefreshGacha();
    void ResetValueCurrentRemainingAdsRefreshGacha();

protected:
    static PlayerHeroes& Heroes();
};
