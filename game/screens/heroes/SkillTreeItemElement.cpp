/*
 * Draws a row of the skill tree, with a step from each of two branches, and passes on presses. The
 * row's Init works out which step is next and gives each view its data and a press handler from
 * Selecting. The branch views find out whether the player can pay, then leave the common look to
 * SkillTreeItemUI::Init. The first branch must have a step in the row, while the second may have
 * none.
 */
#include "game/screens/heroes/SkillTreeItemElement.h"

#include "game/core/SpriteAtlasKey.h"
#include "game/core/StatTypeExtensions.h"
#include "game/player/SkillTreeConstant.h"
#include "game/player/SkillTreeData.h"
#include "game/player/WalletData.h"
#include "game/ui/AdsHelper.h"

// A step

void SkillTreeItemUI::Init(State state, std::function<void()> onSelect)
{
    bool isDull = !state.isUnlocked && !state.canUpgradeNow && !state.isNext;
    _notification->SetActive(state.canUpgradeNow);
    // While the highest learnt id is negative no step counts as next, so canUpgradeNow alone has
    // to bring up the cover.
    _grayCover->SetActive(state.isNext || (state.canUpgradeNow && !state.isUnlocked));
    _disableEffect->amount = isDull ? 1 : 0;
    _line->SetActive(!state.isEndOfLine);
    _lineLit->SetActive(state.isUnlocked || state.isNext);
    // Reads back what the line above has set, so that just one of the two looks is on; keep this
    // order.
    _lineDull->SetActive(!_lineLit->IsActive());
    _selectButton->SetAction(std::move(onSelect));
}

void FirstBranchSkillTreeItemUI::Init(const SkillTreeFirstBranchItemData& item, bool isEndOfLine, bool isNext,
                                      std::function<void()> onSelect)
{
    auto& step = *item.data;
    // An advertisement can stand in for the price here; the second branch looks at the wallet
    // alone.
    bool canPay =
        AdsHelper::CanWatchAdsSkillTree(step.costs) || DataManager::Local<WalletData>().EnoughResource(step.costs);
    SkillTreeItemUI::Init({item.isUnlocked, item.canUpgraded && canPay, isEndOfLine, isNext}, std::move(onSelect));
    _icon->SetSprite({SpriteAtlasKey::SKILL_TREE_ATLAS,
                      Constant::GetSkillTreeBuffStatIcon(item.branchType, step.buffStat.statType)});
    _bonusText->SetText("+" + StatTypeExtensions::ToPlainText(step.buffStat.statValue));
}

void SecondBranchSkillTreeItemUI::Init(const SkillTreeSecondBranchItemData& item, bool isNext,
                                       std::function<void()> onSelect)
{
    // A row without a second step has null data: it counts as not payable, and its container is
    // hidden below.
    bool canPay = item.data && DataManager::Local<WalletData>().EnoughResource(item.data->costs);
    SkillTreeItemUI::Init({item.isUnlocked, item.canUpgraded && canPay, item.hideLine, isNext}, std::move(onSelect));
    _itemContainer->SetActive(item.data != nullptr);
    if (item.data)
        _icon->SetSprite({SpriteAtlasKey::SKILL_TREE_ATLAS,
                          Constant::GetSkillTreeSecondBranchIcon(item.branchType, item.systemType)});
}

// A row

void SkillTreeItemElement::Init(const SkillTreeItemUIData& item, OnClick onClick)
{
    // Must come first, as Selecting copies ownerData.
    ListCellView::Init(item, onClick);
    auto& first = item.firstBranchItem;
    auto& second = item.secondBranchItem;
    _bgItemObject->SetActive(first.isUnlocked || first.canUpgraded);
    _levelContainer->SetActive(item.displayLevelRequired);
    _levelText->SetText(std::to_string(first.data->unlockLevel));
    _levelHorizontalImage->SetSprite(item.heroLevel == first.data->unlockLevel ? _levelCurrentHorizontalSprite
                                                                               : _levelHorizontalSprite);

    // Ids follow one another, so after step 4 the next is 5. Without the test for a negative id,
    // -1 would make step 0 the next one.
    auto isNext = [](const SkillTreeBranchItemData& step, int32_t highestUnlocked)
    { return highestUnlocked >= 0 && step.data && step.data->id == highestUnlocked + 1; };
    auto& player = DataManager::Local<SkillTreeData>();
    _firstBranchSkillTreeItemUI->Init(first, item.startStat,
                                      isNext(first, player.FirstBranchSkillTreeHighestUnlocked()),
                                      Selecting(first, *_firstBranchSkillTreeItemUI, onClick));
    _secondBranchSkillTreeItemUI->Init(second, isNext(second, player.SecondBranchSkillTreeHighestUnlocked()),
                                       Selecting(second, *_secondBranchSkillTreeItemUI, onClick));
}

std::function<void()> SkillTreeItemElement::Selecting(const SkillTreeBranchItemData& step, SkillTreeItemUI& view,
                                                      OnClick onClick)
{
    auto selected = ownerData;
    selected.selectedData = step;
    // The position is read at the press, not when the row is filled, since the row may have moved
    // by then. The view is held by reference and must outlive this function.
    return [selected = std::move(selected), &view, onClick = std::move(onClick)]() mutable
    {
        selected.positionPreview = view.ItemContainer().Position();
        onClick(selected);
    };
}

SkillTreeItemUI& SkillTreeItemElement::ViewOf(SkillTreeBranchType branchType) const
{
    if (branchType == SkillTreeBranchType::FirstBranch)
        return *_firstBranchSkillTreeItemUI;
    return *_secondBranchSkillTreeItemUI;
}

bool SkillTreeItemElement::Holds(SkillTreeBranchType branchType, int32_t id) const
{
    const SkillTreeBranchItemData& item =
        branchType == SkillTreeBranchType::FirstBranch ? ownerData.firstBranchItem : ownerData.secondBranchItem;
    // An empty second slot matches no id.
    return item.data && item.data->id == id;
}
