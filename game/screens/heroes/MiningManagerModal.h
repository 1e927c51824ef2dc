/*
 * Declares the window of a mine and the view it fills for each of the mine's numbers. The window
 * hands a view the value of now and of the next level, and the view writes out the difference.
 * Initialize comes first, since it makes the first drawing and hooks up the upgrade button.
 */
#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "game/ui/MiningManagerModalData.h"

enum class UpgradeMiningType : int32_t;

// One number of a mine, and what the next level adds to it.
class UpgradeMiningElement : public Component
{
public:
    void Init(UpgradeMiningType upgradeMiningType, float currentValue, float nextLevelValue);

    FIELDS_OF(Component, _icon, _caption, _value, _colorUpgradeValueMining)

private:
    Ref<Image> _icon;
    Ref<Label> _caption, _value;
    std::string _colorUpgradeValueMining;
};

// A mine, and its next level.
class MiningManagerModal : public Modal<MiningManagerModalData>
{
public:
    Task<> Initialize(std::shared_ptr<MiningManagerModalData> modalData) override;
    void OnTopAgain() override;

    FIELDS_OF(Modal, _titleText, _picture, _currentLevelText, _nextLevelText, _costIcon, _costText, _upgradeButton,
              _decoration, _connectionHint, _maxLevelCaption, _upgradeElements, _cheer)

protected:
    void OnUpdate() override;

private:
    void ReInit();
    // Also writes both level texts, so a call is more than a question.
    bool CheckMaxLevel();
    void SetMaxLevelDisplay(bool isMaxLevel);
    void SetupUpgradeMiningElements();
    void SetupRequiredResource();
    void Upgrade();

    int32_t Level() const;
    ResourceData Cost() const;  // of the next level

    Ref<Label> _titleText, _currentLevelText, _nextLevelText, _costText;
    Ref<Image> _picture, _costIcon;
    Ref<Button> _upgradeButton;
    Ref<SceneObject> _decoration, _connectionHint, _maxLevelCaption, _cheer;
    // Filled in order; those beyond the number of gains are hidden.
    std::vector<Ref<UpgradeMiningElement>> _upgradeElements;
};
