#pragma once

#include "engine/interface/Label.h"
#include "game/player/HeroRecords.h"
#include "game/ui/ListCellView.h"
#include "game/ui/PerfectButton.h"

struct HeroFragmentItemData
{
    bool showFragmentEquip = false;  // the hero is in the team that is being chosen
    std::shared_ptr<UserHeroFragmentData> userHeroFragmentData;
};

// One of the player's heroes in the list from which a team is chosen.
class HeroFragmentItemElement : public ListCellView<HeroFragmentItemData>
{
public:
    void Init(const HeroFragmentItemData& item, OnClick onClick) override;
    void SetVisibility(bool isVisible) override { _content->SetActive(isVisible); }
    const std::string& HeroId() const { return ownerData.userHeroFragmentData->id; }
    void Refuse(const std::shared_ptr<UserHeroFragmentData>& hero)  // only if this element shows the hero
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
    SpriteRef _spriteIsCanUpgradeButInsufficientResources;  // the fragments suffice, something else is missing
};

using HeroFragmentItemElementsRow = ListCellViewsRow<HeroFragmentItemData>;

class HeroFragmentItemsContainer : public ListCellViewsContainer<HeroFragmentItemData>
{
public:
    using Hero = std::shared_ptr<UserHeroFragmentData>;

    // All heroes of the player with their current power, sorted by rarity, then by power.
    static Task<std::vector<Hero>> GetSortedHeroes(CancelToken token);
    // The strongest heroes, the leader first. A team without a healer falls: if none is among them, the best one takes
    // the last place, provided that he is nearly as strong.
    static std::vector<Hero> StrongestTeam(std::vector<Hero> heroes, int32_t size, const Hero& leader = nullptr);

    // Keeps the list's scroll position.
    void Show(const std::vector<Hero>& heroes, const std::function<bool(const Hero&)>& isInTeam,
              std::function<void(const Hero&)> onClick);
    void Refuse(const Hero& hero);  // for a hero who can't join or leave: the team is full, or would be empty
};
