#pragma once

#include "game/modes/GuidedHint.h"
#include "game/screens/map/HeroFragmentItemElement.h"
#include "game/screens/map/TeamFormation.h"
#include "game/ui/Modal.h"

enum class ChallengeType : int32_t;

struct HeroSelectionChallengeModalData : ModalData
{
    ChallengeType selectedChallengeType;
    int32_t selectedChallengeModeId;  // which tower; unused for other challenges

    HeroSelectionChallengeModalData(ChallengeType type, int32_t modeId)
        : selectedChallengeType(type), selectedChallengeModeId(modeId)
    {
    }
};

// The choice of a team for a challenge, and the way into the fight. Each challenge remembers its own team, which has no
// leader. The world's team stays as it is.
class HeroSelectionChallengeModal : public Modal<HeroSelectionChallengeModalData>
{
public:
    using Hero = TeamFormation::Hero;

    Task<> Initialize(std::shared_ptr<HeroSelectionChallengeModalData> modalData) override;
    Task<> Cleanup() override;
    void OnEntered() override { RunTutorial(); }

    FIELDS_OF(Modal, _counterText, _autoAssignButton, _enterButton, _heroFragmentItemsContainer, _formation)

protected:
    void OnClose() override;

private:
    std::vector<std::string> GetTeam() const;
    bool IsInTeam(const Hero& hero) const;

    void OnHeroFragmentItem(const Hero& hero);
    void OnUnequipHero(const Hero& hero);
    void OnAutoAssign();
    void OnClickEnterChallengeButton();

    void ShowHeroElements();
    void LoadHeroFragmentItems();
    void RunTutorial();

    std::vector<Hero> _heroes;  // rare and strong ones first
    int32_t _heroSlots = 0;
    GuidedHint _hint{*this};

    Ref<Label> _counterText;
    Ref<Button> _autoAssignButton, _enterButton;
    Ref<HeroFragmentItemsContainer> _heroFragmentItemsContainer;
    Ref<TeamFormation> _formation;
};
