#pragma once

#include "engine/content/TemplateKey.h"
#include "game/screens/map/HeroTeamPick.h"

// A place for one hero.
class HeroFoothold : public Component
{
public:
    void SetStateFoothold(bool isBright) { _bright->SetActive(isBright); }

    FIELDS_OF(Component, _bright)

private:
    Ref<SceneObject> _bright;  // lies over the usual look
};

// The team in the windows where it is chosen: a ring of footholds, and the heroes on them. Four objects of the scene
// define where the ring lies and how far away heroes start.
class TeamFormation : public Component
{
public:
    using Hero = HeroTeamPick::Hero;

    HeroTeamPick::OnHero OnSelectLeader;  // a tap on the leader's crown; without this callback there is no crown
    HeroTeamPick::OnHero OnUnEquip;       // a tap on a hero

    void InitHeroFootholdPosition(int32_t heroSlots);
    void SetStateFoothold(bool isBright);
    int32_t GetNextSpawnPositionIndex() const;  // the first free foothold; 0 when none is free

    // Reserves the foothold at once. The hero walks in when his figure is loaded, also while he or others are still
    // walking off.
    Task<> Place(Hero hero, int32_t foothold);
    void HandleRemoveHeroEquipped(const Hero& hero);  // the hero walks off
    void Clear();                                     // removes all heroes at once

    // While somebody walks the team stays as it is. "Pick for me" also rests for a moment after each time.
    bool IsBlockEquip() const;
    bool MayAutoAssign();

    void ShowHerosLeader(bool isChosenNow = false);  // hides the crown while a new leader is being chosen

    // Points of an ellipse nearly twice as wide as high, counter-clockwise; the last one is the rightmost.
    static std::vector<Vec2> DrawCirclePoints(int32_t points, double radius, Vec2 center);

    FIELDS_OF(Component, _centerMarker, _startMarker, _minRadiusMarker, _maxRadiusMarker, _footholdsContainer,
              _foothold)

private:
    double _autoAssignBlockedUntil = 0;  // unscaled

    struct Member
    {
        Hero hero;
        int32_t foothold = 0;
        UseRef<HeroTeamPick> figure;  // empty while it is loading
        bool isLeaving = false;
    };
    Member* Find(const Hero& hero);
    void Remove(const Hero& hero);
    float DistanceTo(SceneObject& marker) const;

    std::vector<Ref<HeroFoothold>> _footholds;
    std::vector<Vec2> _startStandings;  // where the hero of each foothold comes from, relative to the foothold
    std::vector<Member> _members;

    Ref<SceneObject> _centerMarker, _startMarker, _minRadiusMarker, _maxRadiusMarker;
    Ref<SceneObject> _footholdsContainer;
    TemplateKey _foothold;
};
