#pragma once

#include "game/modes/GuidedHint.h"
#include "game/screens/heroes/SkillTreeItemElement.h"
#include "game/ui/Modal.h"

// The training ground: small steps that make every hero stronger, and large ones that open something new.
class SkillTreeModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;
    void OnEntered() override;
    void OnTopAgain() override { ShowWhatHeCanPay(); }  // the player may have bought crystals in the window above

    void OnSelectItem(const SkillTreeItemUIData& item);
    void OnClosePreview();

    FIELDS_OF(Modal, _itemsContainer, _previewObject, _closePreviewButton, _upgradeButton, _lockedButton, _nameStatText,
              _desStatText, _unlockText, _lockedText, _currencyText, _iconCurrencyImage, _buttonLevelUpAds)

private:
    // What the button of the open step offers.
    enum class TypeShowButton { UNLOCK, LOCK, ADS, UNLOCKED };

    SkillTreeItems LoadItems() const;
    void ShowWhatHeCanPay();
    void ShowDescription(const SkillTreeBranchItemData& step);
    TypeShowButton FindButton(const SkillTreeBranchItemData& step);
    void SetupButton(TypeShowButton type);

    void OnUpgradeSkillTree();
    void OnUpgradeSkillTreeByAds();
    void UpgradeSkillTreeSuccess(const SkillTreeBranchItemData& step, bool isWatchAds);

    void RunTutorial();
    void FocusToFirst(SkillTreeBranchType branchType);
    SkillTreeItemUI* FindView(SkillTreeBranchType branchType, int32_t id) const;  // none while the step is out of view

    GuidedHint _hint{*this};
    SkillTreeBranchItemData _currentSelectedSkillTreeBranchItemData;  // without data: the preview is closed

    Ref<SkillTreeItemsContainer> _itemsContainer;
    Ref<SceneObject> _previewObject;
    Ref<Button> _closePreviewButton, _upgradeButton;
    Ref<Button> _buttonLevelUpAds;
    Ref<Image> _lockedButton, _iconCurrencyImage;
    Ref<Label> _nameStatText, _desStatText, _unlockText, _lockedText, _currencyText;
};
