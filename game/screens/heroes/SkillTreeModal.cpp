/*
 * Shows the skill tree, previews the step that was pressed and lets the player learn it for its
 * price or for an advertisement. Pressing a row stores a copy of its step, and the texts, price
 * and button are filled from that copy. Both ways of paying end in Learn, which changes the saved
 * data and then sends the messages; while the window exists, UpgradeSkillTreeSuccess goes before
 * it and refreshes the list afterwards. Rows are rebuilt from the player's data through LoadItems,
 * so that must come after a change, not before.
 */
#include "game/screens/heroes/SkillTreeModal.h"

#include "engine/objects/WhileHere.h"
#include "game/core/GameActionMessages.h"
#include "game/core/Listen.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/ResourceSource.h"
#include "game/core/StatTypeExtensions.h"
#include "game/player/AdsManager.h"
#include "game/player/FeatureMessages.h"
#include "game/player/HeroesData.h"
#include "game/player/SkillTreeData.h"
#include "game/player/WalletData.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/VisualConstant.h"
#include "game/screens/shop/InsufficientResource.h"
#include "game/ui/AdsHelper.h"
#include "game/ui/ResourceIcons.h"

using namespace LocalizationUtils;

namespace
{
constexpr float CHEER = 0.25f, CHEER_SECONDS = 0.35f;  // how far and how long a step swells when it is learnt

// Asks the saved progress instead of the step's own flags, which date from when its row was built.
// Ids must equal the step's index in its branch, because SkillTreeItems compares that index with
// the same progress.
bool IsNextStep(const SkillTreeBranchItemData& step)
{
    auto& player = DataManager::Local<SkillTreeData>();
    int32_t highest = step.branchType == SkillTreeBranchType::FirstBranch
                          ? player.FirstBranchSkillTreeHighestUnlocked()
                          : player.SecondBranchSkillTreeHighestUnlocked();
    return step.data && step.data->id == highest + 1;
}

// Returns the first cost the wallet can't cover, as a pointer into the step's own costs, or null
// when nothing is missing, which includes a step without costs. The step must have data.
const ResourceData* FindMissing(const SkillTreeBranchItemData& step)
{
    for (auto& cost : step.data->costs)
        if (!DataManager::Local<WalletData>().EnoughResource(cost))
            return &cost;
    return nullptr;
}

bool IsFirstStepToLearn(const SkillTreeBranchItemData& step)
{
    return step.data && step.data->id == 0 && step.canUpgraded && !FindMissing(step);
}

// Steps of the first branch keep the type None, so nothing happens for them.
void OpenFeature(SkillTreeSystemType type)
{
    auto& player = DataManager::Local<HeroesData, SkillTreeData>();
    if (type == SkillTreeSystemType::UnlockPortal)
        player.SetHasUnlockedPortal();
    else if (type == SkillTreeSystemType::UnlockCamp)
        player.SetHasUnlockedCamp();
    else if (type == SkillTreeSystemType::MaximumMember)
        player.AddHeroSlots();
}

// The step and its price are saved together, so both change before any message is sent.
void Learn(const SkillTreeBranchItemData& step, bool isWatchAds)
{
    auto& player = DataManager::Local<SkillTreeData, WalletData>();
    bool isFirstBranch = step.branchType == SkillTreeBranchType::FirstBranch;
    // The id becomes the new highest step without a comparison, and lower steps count as learnt
    // too: going from 3 to 7 would also unlock 4 to 6. Callers therefore check IsNextStep first.
    if (isFirstBranch)
        player.SetFirstBranchSkillTreeHighestUnlocked(step.data->id);
    else
        player.SetSecondBranchSkillTreeHighestUnlocked(step.data->id);
    OpenFeature(step.systemType);
    // An advertisement replaces the whole price, not just the part that is missing.
    if (isWatchAds)
        player.CountAdsLevelUp();
    else
        for (auto& cost : step.data->costs)
            player.RemoveResource(cost, ResourceSpendSourceType::SkillTreeModal,
                                  StringExtensions::ToSnakeCase(step.branchType));

    if (step.systemType == SkillTreeSystemType::UnlockPortal)
        Messenger::Publish(FeatureUnlockedMessage{FeatureUnlockedType::PortalGate});
    if (step.systemType == SkillTreeSystemType::UnlockCamp)
        Messenger::Publish(FeatureUnlockedMessage{FeatureUnlockedType::Camp});
    if (!isFirstBranch)
        ToastManager::Instance().Show(GetGeneralLocalized(LocalizeKeys::UPGRADE_SKILL_TREE_SUCCESS));
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::LevelUpTrainingGround, "-1", 1});
}
}

Task<> SkillTreeModal::Initialize(std::shared_ptr<ModalData>)
{
    _closePreviewButton->tapped.Add([this] { OnClosePreview(); });
    _upgradeButton->tapped.Add([this] { OnUpgradeSkillTree(); });
    _buttonLevelUpAds->tapped.Add([this] { OnUpgradeSkillTreeByAds(); });
    _unlockText->SetText(GetStatLocalized(LocalizeKeys::SKILL_TREE_UNLOCK));
    _itemsContainer->Init(LoadItems().Rows(), [this](auto& item) { OnSelectItem(item); });
    // A loaded advertisement can turn the open step's button from UNLOCK to ADS.
    Listen<AdvertisementLoadedMessage>(*this, [this](auto&) { ShowWhatHeCanPay(); });
    return {};
}

// Rebuilds the rows and, if a preview is open, compares its price with the wallet again. The
// selection itself stays as it was.
void SkillTreeModal::ShowWhatHeCanPay()
{
    _itemsContainer->Reload(LoadItems().Rows());
    if (auto& step = _currentSelectedSkillTreeBranchItemData; step.data)
    {
        ShowDescription(step);
        SetupButton(FindButton(step));
    }
}

// The list scrolls to the next step of the branch that lies behind.
void SkillTreeModal::OnEntered()
{
    // Rows run from the last step to the first, so the larger index belongs to the earlier step:
    // with 12 and 8, the list goes to 12.
    auto items = LoadItems();
    _itemsContainer->JumpToDataIndex(
        std::max(items.CalculateFirstHighestScrollIndex(), items.CalculateSecondHighestScrollIndex()));
    RunTutorial();
}

SkillTreeItems SkillTreeModal::LoadItems() const
{
    auto& player = DataManager::Local<SkillTreeData, WalletData>();
    return SkillTreeItems(DataManager::Config().GetData<SkillTreeConfig>(),
                          {player.FirstBranchSkillTreeHighestUnlocked(), player.SecondBranchSkillTreeHighestUnlocked(),
                           player.PlayerLevel()});
}

// The preview of a step

void SkillTreeModal::OnSelectItem(const SkillTreeItemUIData& item)
{
    auto& step = item.selectedData;
    _currentSelectedSkillTreeBranchItemData = step;
    _closePreviewButton->Object().SetActive(true);
    _previewObject->SetPosition(item.positionPreview);
    ShowDescription(step);
    SetupButton(FindButton(step));
    // For such a step FindButton has chosen UNLOCK, so the button that the hint points at is
    // active.
    if (IsFirstStepToLearn(step))
        _hint.PointAt(*_upgradeButton);
}

void SkillTreeModal::OnClosePreview()
{
    // Empty data is what the upgrade handlers and ShowWhatHeCanPay take as "no preview", so it has
    // to be cleared along with hiding the object.
    _currentSelectedSkillTreeBranchItemData = {};
    _closePreviewButton->Object().SetActive(false);
}

void SkillTreeModal::ShowDescription(const SkillTreeBranchItemData& step)
{
    auto& [statType, value, modifyType] = step.data->buffStat;
    if (step.branchType == SkillTreeBranchType::FirstBranch)
    {
        // Percent values are stored as fractions: 0.05 is shown as 5, rounded to a whole number.
        bool isPercent = StatTypeExtensions::IsPercentValue(statType, modifyType);
        std::string name = GetStatLocalized(LocalizeKeys::GetEntityStatKey(statType));
        _nameStatText->SetText(name);
        _desStatText->SetText(
            fmt::format("{} + {}", name,
                        isPercent ? std::to_string(std::lround(value * 100)) : StatTypeExtensions::ToPlainText(value)));
    }
    else
    {
        _nameStatText->SetText(GetStatLocalized(LocalizeKeys::GetSkillTreeNameKey(step.systemType)));
        _desStatText->SetText(GetStatLocalized(LocalizeKeys::GetSkillTreeDesKey(step.systemType),
                                               "+" + StatTypeExtensions::ToValueText(statType, modifyType, value)));
    }
    _lockedText->SetText(GetStatLocalized(LocalizeKeys::SKILL_TREE_LOCKED));
    auto& costs = step.data->costs;
    // Just the first cost is shown, but the colour below goes by all of them: red as soon as one
    // is missing.
    ResourceData price = costs.empty() ? ResourceData{} : costs.front();
    _currencyText->SetText(std::to_string(price.resourceNumber));
    _currencyText->color = FindMissing(step) ? Color{1, 0, 0, 1} : Color{0, 1, 0, 1};
    _iconCurrencyImage->SetSprite(ResourceIcons::Of(price));
}

// The order matters: a learnt step also has canUpgraded false and would otherwise show as locked.
// UNLOCK is returned even when the price is missing and no advertisement can help; pressing it
// then opens the window for insufficient resources.
SkillTreeModal::TypeShowButton SkillTreeModal::FindButton(const SkillTreeBranchItemData& step)
{
    if (step.isUnlocked)
        return TypeShowButton::UNLOCKED;
    if (!step.canUpgraded)
        return TypeShowButton::LOCK;
    auto* missing = FindMissing(step);
    bool canWatchAds = missing && step.branchType == SkillTreeBranchType::FirstBranch &&
                       AdsHelper::CanWatchAdsSkillTree(missing->resourceType, missing->resourceNumber);
    return canWatchAds ? TypeShowButton::ADS : TypeShowButton::UNLOCK;
}

// At most one of the three is active; for UNLOCKED all of them are hidden.
void SkillTreeModal::SetupButton(TypeShowButton type)
{
    _upgradeButton->Object().SetActive(type == TypeShowButton::UNLOCK);
    _lockedButton->Object().SetActive(type == TypeShowButton::LOCK);
    _buttonLevelUpAds->Object().SetActive(type == TypeShowButton::ADS);
}

// Learning it

void SkillTreeModal::OnUpgradeSkillTree()
{
    // This has to be a copy: UpgradeSkillTreeSuccess closes the preview, which clears the field,
    // and still uses the step afterwards.
    auto step = _currentSelectedSkillTreeBranchItemData;
    if (!step.data)
        return;
    // After a purchase this method runs again from its start. It then reads the current selection,
    // so it does nothing if the preview was closed meanwhile, and it can stop at the next missing
    // cost.
    auto* missing = FindMissing(step);
    if (!missing)
        UpgradeSkillTreeSuccess(step, false);
    else if (missing->resourceType == ResourceType::GreenCrystal)  // can be bought at once; all costs are checked again
        ShowInsufficientResource(*missing, WhileHere(*this, [this] { OnUpgradeSkillTree(); }));
    else
        ShowInsufficientResource(*missing);
}

void SkillTreeModal::OnUpgradeSkillTreeByAds()
{
    auto step = _currentSelectedSkillTreeBranchItemData;
    if (!step.data || step.branchType != SkillTreeBranchType::FirstBranch)
        return;
    // A watched advertisement pays for the step, also when the window has been closed.
    auto learn = [self = Ref(*this), step]
    {
        // The step was captured by value, so the one that was offered is learnt even if another is
        // selected by now. Without a window there is no view to refresh, and Learn is called
        // directly; since it doesn't check the order itself, IsNextStep is asked here.
        if (self)
            self->UpgradeSkillTreeSuccess(step, true);
        else if (IsNextStep(step))
            Learn(step, true);
    };
    AdsManager::Instance().ShowRewardAds("skill_tree", EarnSource::SkillTree, "0", learn, {});
}

void SkillTreeModal::UpgradeSkillTreeSuccess(const SkillTreeBranchItemData& step, bool isWatchAds)
{
    if (!IsNextStep(step))  // it has been learnt meanwhile
        return;
    Learn(step, isWatchAds);
    OnClosePreview();
    // Loaded after Learn, so that the rows and the scroll position already count the new step.
    auto items = LoadItems();
    _itemsContainer->Reload(items.Rows());
    _itemsContainer->JumpToDataIndex(step.branchType == SkillTreeBranchType::FirstBranch
                                         ? items.CalculateFirstHighestScrollIndex()
                                         : items.CalculateSecondHighestScrollIndex());
    AudioController::Instance().PlaySoundEffectAsync(AudioConstants::UPGRADE_SELECT, Life()).Forget();
    // Looked up after the reload and the jump, because these decide which rows have a view.
    // Without one, the step is learnt all the same and just doesn't swell.
    if (auto* view = FindView(step.branchType, step.data->id))
        Tweens::Punch(view->ItemContainer(), CHEER, CHEER_SECONDS);
    // The first step of one branch is done, so the hint for the other one may be due.
    if (step.data->id == 0)
        RunTutorial();
}

// Explains the first step of each branch as soon as the player can learn it.

void SkillTreeModal::RunTutorial()
{
    // Must be a copy, not a reference: the SkillTreeItems that owns the rows is gone at the end of
    // this statement.
    auto rows = LoadItems().Rows();
    // The first branch goes first; the second gets its hint only when the first has none to give.
    if (std::ranges::any_of(rows, [](auto& row) { return IsFirstStepToLearn(row.firstBranchItem); }))
        _hint.Say(LocalizeKeys::TUT_TRAINING_GROUND_GREEN, [this] { FocusToFirst(SkillTreeBranchType::FirstBranch); });
    else if (std::ranges::any_of(rows, [](auto& row) { return IsFirstStepToLearn(row.secondBranchItem); }))
        _hint.Say(LocalizeKeys::TUT_TRAINING_GROUND_RED, [this] { FocusToFirst(SkillTreeBranchType::SecondBranch); });
}

void SkillTreeModal::FocusToFirst(SkillTreeBranchType branchType)
{
    // Runs as the hint's callback, when the list may have moved; if step 0 has no view then,
    // nothing is pointed at.
    if (auto* view = FindView(branchType, 0))
        _hint.PointAt(view->SelectButton());
}

SkillTreeItemUI* SkillTreeModal::FindView(SkillTreeBranchType branchType, int32_t id) const
{
    for (auto* row : _itemsContainer->Object().GetAllInChildren<SkillTreeItemElement>())
        if (row->Holds(branchType, id))
            return &row->ViewOf(branchType);
    return nullptr;
}
