#pragma once

#include "engine/interface/Label.h"
#include "game/player/HeroRecords.h"
#include "game/ui/ListCellView.h"
#include "game/ui/PerfectButton.h"

struct HeroFragmentItemData
{
    bool showFragmentEquip = false;  // he is in the team that is being put together
    std::shared_ptr<UserHeroFragmentData> userHeroFragmentData;
};

// One of the player's heroes in the list from which a team is chosen.
class HeroFragmentItemElement : public ListCellView<HeroFragmentItemData>
{
public:
    void Init(const HeroFragmentItemData& item, OnClick onClick) override;
    void SetVisibility(bool isVisible) override { _content->SetActive(isVisible); }
    const std::string& HeroId() const { return ownerData.userHeroFragmentData->id; }
    void Refuse(const std::shared_ptr<UserHeroFragmentData>& hero)  // if he is the one shown
    {
        if (ownerData.userHeroFragmentData == hero)
            _selectButton->ShakeHead();
    }

    FIELDS_OF(ListCellView, _rarityFrame, _groupImage, _heroIcon, _selectButton, _powerText, _teamBadge, _upgradeIcon,
              _content, _spriteIsCanUpgrade, _spriteIsCanUpgradeButInsufficientResources)

private:
    void CheckUpLevel();

    Ref<Image> _rarityFrame, _groupImage, _heroIcon, _upgradeIcon;
    Ref<PerfectButton> _selectButton;
    Ref<Label> _powerText;
    Ref<SceneObject> _teamBadge, _content;
    SpriteRef _spriteIsCanUpgrade;
    SpriteRef _spriteIsCanUpgradeButInsufficientResources;  // the fragments are there
};

using HeroFragmentItemElementsRow = ListCellViewsRow<HeroFragmentItemData>;

class HeroFragmentItemsContainer : public ListCellViewsContainer<HeroFragmentItemData>
{
public:
    using Hero = std::shared_ptr<UserHeroFragmentData>;

    // All the player's, with the power that they have now; rare and strong ones first.
    static Task<std::vector<Hero>> GetSortedHeroes(CancelToken token);
    // The strongest, and somebody who heals if one is nearly as strong: without him they fall. Whoever has to lead
    // comes first.
    static std::vector<Hero> StrongestTeam(std::vector<Hero> heroes, int32_t size, const Hero& leader = nullptr);

    // Stays where it is.
    void Show(const std::vector<Hero>& heroes, const std::function<bool(const Hero&)>& isInTeam,
              std::function<void(const Hero&)> onClick);
    void Refuse(const Hero& hero);  // the team is full, or would be empty
};
