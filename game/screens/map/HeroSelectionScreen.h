#pragma once

#include "game/screens/map/HeroFragmentItemElement.h"
#include "game/screens/map/TeamFormation.h"
#include "game/ui/Modal.h"

// The player chooses the world's team and its leader. The heroes' records change at once; the world is told when the
// screen has closed.
class HeroSelectionScreen : public Screen<>
{
public:
    using Hero = TeamFormation::Hero;

    Task<> Initialize(std::shared_ptr<ScreenData> screenData) override;
    Task<> Cleanup() override;

    FIELDS_OF(Screen, _instructionText, _counterText, _autoAssignButton, _heroFragmentItemsContainer,
              _interactionBlocker, _formation)

protected:
    void OnClose() override;

private:
    void OnHeroFragmentItem(const Hero& hero);
    void OnUnequipHero(const Hero& hero);
    void OnSetHeroLeader();
    void OnAutoAssign();

    void AddHero(const Hero& hero, int32_t foothold);
    void RemoveHero(const Hero& hero);
    void SetHeroFragmentLeader(const Hero& leader);
    void SetSelectLeader(bool isSelectLeader);

    std::vector<Hero> GetTeam() const;  // in the order of the list
    void LoadHeroFragmentItems();
    void ShowTeam();

    std::vector<Hero> _heroes;  // rare and strong ones first
    int32_t _heroSlots = 0;
    bool _hasHeroTeamPickUpdated = false;
    bool _isSelectLeader = false;  // a tap on a hero makes him the leader

    Ref<Label> _instructionText, _counterText;
    Ref<Button> _autoAssignButton;
    Ref<HeroFragmentItemsContainer> _heroFragmentItemsContainer;
    Ref<SceneObject> _interactionBlocker;  // covers the list and its button
    Ref<TeamFormation> _formation;
};
