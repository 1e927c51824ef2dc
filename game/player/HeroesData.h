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
    int64_t timeRefreshGachaStart = 0;  // seconds on the game clock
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
    SharedList<UserHeroFragmentData>& HeroFragments() const { return Heroes().heroFragments; }  // the heroes he has
    int32_t HeroSlots() const { return Heroes().heroSlots; }
    std::shared_ptr<UserHeroFragmentData> FindHero(std::string_view heroFragmentId) const;  // empty: not owned
    bool HasHeroFragment(std::string_view heroFragmentId) const { return Heroes().IsOnwHero(heroFragmentId); }
    int32_t GetNumberFragmentHero(std::string_view heroFragmentId) const;
    // A hero not yet owned comes with his first fragments; with `create` the world hears of him.
    void AddHeroFragmentCount(const std::string& heroFragmentId, int32_t number, bool create);
    void RemoveHeroFragmentsCount(std::string_view heroFragmentId, int32_t number);  // only when there are enough
    void RaiseHero(UserHeroFragmentData& hero, int32_t fragments);  // by a level, for so many of his fragments
    int32_t AdsUpgradeDaily() const { return Heroes().adsUpgradeDaily; }
    void CountAdsUpgrade() { Change(Heroes().adsUpgradeDaily, 1); }
    void SetHeroFragmentInfo(const UserHeroFragmentData& heroFragment);
    void RemoveHeroFragmentData(const std::shared_ptr<UserHeroFragmentData>& heroFragment);
    void SaveHeroFragments(SharedList<UserHeroFragmentData> heroFragments);
    void SetIndexPositionHeroInTeam(std::string_view heroFragmentId);  // selects him, on the first free place
    int32_t NumberHeroSelected() const;
    // Progress of another version, or a hand in it, can leave a team that can't stand so: too many heroes, two on one
    // place, nobody or several who lead. True when there was something to mend.
    bool SettleTeam();
    bool IsFullHeroSlot() const { return NumberHeroSelected() >= HeroSlots(); }
    bool IsSelectedHero(std::string_view heroId) const { return HasHeroFragment(heroId); }  // owned is enough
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
