#pragma once

#include "game/screens/map/HeroTeamPick.h"

// A place for one hero.
class HeroFoothold : public Component
{
public:
    void SetStateFoothold(bool isBright) { _bright->SetActive(isBright); }

    FIELDS_OF(Component, _bright)

private:
    Ref<SceneObject> _bright;  // over its usual look
};

// The team as it stands in the windows that put one together: a ring of footholds, and the heroes on them. Four objects
// of the scene say where the ring lies and how far away heroes come from.
class TeamFormation : public Component
{
public:
    using Hero = HeroTeamPick::Hero;

    HeroTeamPick::OnHero OnSelectLeader;  // a tap on the crown; without it nobody wears one
    HeroTeamPick::OnHero OnUnEquip;       // a tap on a hero

    void InitHeroFootholdPosition(int32_t heroSlots);
    void SetStateFoothold(bool isBright);
    int32_t GetNextSpawnPositionIndex() const;  // the first free one; 0 when there is none

    // He takes the foothold at once and walks in as soon as he is there, also while he or others still walk off.
    Task<> Place(Hero hero, int32_t foothold);
    void HandleRemoveHeroEquipped(const Hero& hero);  // he walks off
    void Clear();                                     // all, at once

    void ShowHerosLeader(bool isChosenNow = false);  // none while another one is being chosen

    // Points of an ellipse nearly twice as wide as high, counter-clockwise; the last one is the rightmost.
    static std::vector<Vec2> DrawCirclePoints(int32_t points, double radius, Vec2 center);

    FIELDS_OF(Component, _centerMarker, _startMarker, _minRadiusMarker, _maxRadiusMarker, _footholdsContainer,
              _foothold)

private:
    struct Member
    {
        Hero hero;
        int32_t foothold = 0;
        UseRef<HeroTeamPick> figure;  // empty while he is made ready
        bool isLeaving = false;
    };
    Member* Find(const Hero& hero);
    void Remove(const Hero& hero);
    float DistanceTo(SceneObject& marker) const;

    std::vector<Ref<HeroFoothold>> _footholds;
    std::vector<Vec2> _startStandings;  // where the hero of each foothold comes from, seen from there
    std::vector<Member> _members;

    Ref<SceneObject> _centerMarker, _startMarker, _minRadiusMarker, _maxRadiusMarker;
    Ref<SceneObject> _footholdsContainer;
    std::string _foothold;  // its template
};
