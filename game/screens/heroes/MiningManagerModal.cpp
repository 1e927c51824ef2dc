/*
 * Shows a mine with its level, its numbers and the price of the next level, and raises it on a
 * tap. Initialize sets the picture and title, then ReInit redraws the rest from the player's data;
 * Upgrade pays, raises the level and calls ReInit again. No level or price is kept here: Level and
 * Cost read them afresh, so their answers change as soon as the level is raised.
 */
#include "game/screens/heroes/MiningManagerModal.h"

#include "engine/objects/WhileHere.h"
#include "game/config/MiningTables.h"
#include "game/config/ResourceConstant.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/core/StatTypeExtensions.h"
#include "game/core/TimeManager.h"
#include "game/player/MiningData.h"
#include "game/player/WalletData.h"
#include "game/presentation/AudioController.h"
#include "game/screens/shop/InsufficientResource.h"
#include "game/ui/PriceWarning.h"

using LocalizationUtils::GetGachaLocalized;
using LocalizationUtils::GetGeneralLocalized;

void UpgradeMiningElement::Init(UpgradeMiningType upgradeMiningType, float currentValue, float nextLevelValue)
{
    std::string value = StatTypeExtensions::ToPlainText(currentValue);
    // An equal next value adds nothing. The sign is written by hand, so the number goes in as an
    // absolute value: 10 to 8 gives '-' and 2.
    if (float change = nextLevelValue - currentValue; change != 0)
        value += fmt::format(" <color={}> {} {} </color>", _colorUpgradeValueMining, change > 0 ? '+' : '-',
                             StatTypeExtensions::ToPlainText(std::abs(change)));
    _value->SetText(value);
    _caption->SetText(GetGeneralLocalized(StringExtensions::ToSnakeCase(upgradeMiningType)));
    _icon->SetSprite({SpriteAtlasKey::SPRITE_BUILDING_ITEM_ATLAS, ToText(upgradeMiningType)});
}

Task<> MiningManagerModal::Initialize(std::shared_ptr<MiningManagerModalData> modalData)
{
    if (!modalData)
        throw std::invalid_argument("there is no mine to show");
    _picture->SetSprite({SpriteAtlasKey::SPRITE_BUILDING_ITEM_ATLAS, modalData->keyLoadSpriteAvatar});
    _titleText->SetText(
        LocalizationUtils::GetEntityLocalized(StringExtensions::ToSnakeCase(modalData->keyLoadSpriteAvatar)));
    _upgradeButton->tapped.Add([this] { Upgrade(); });
    // This reads ownerModalData, not the parameter, so the base must have set it by now.
    ReInit();
    return {};
}

void MiningManagerModal::OnTopAgain()
{
    SetupRequiredResource();
}

void MiningManagerModal::OnUpdate()
{
    if (bool isMissing = !TimeManager::Instance().HasServerTime(); isMissing != _connectionHint->IsActive())
        _connectionHint->SetActive(isMissing);
}

int32_t MiningManagerModal::Level() const
{
    return DataManager::Local<MiningData>().GetCurrentMiningLevel(ownerModalData->miningResourceType);
}

ResourceData MiningManagerModal::Cost() const
{
    // A level's row holds the price of leaving it: at stored level 3, the price of reaching stored
    // level 4.
    return DataManager::Config()
        .GetSingleInfoMiningItemByLevel(ownerModalData->miningResourceType, Level())
        ->requiredResourceData;
}

void MiningManagerModal::ReInit()
{
    SetMaxLevelDisplay(CheckMaxLevel());
    SetupUpgradeMiningElements();
    SetupRequiredResource();
}

// Stored levels begin with 0; the player sees them begin with 1.
bool MiningManagerModal::CheckMaxLevel()
{
    int32_t level = Level();
    // True at the last row. With 10 rows, stored levels run from 0 to 9: at 9 the test is 9 < 10,
    // at 8 it is 9 < 9 and there is still a level to buy.
    bool isMaxLevel = DataManager::Config().GetCountLevelMining(ownerModalData->miningResourceType) - 1 < level + 1;
    _currentLevelText->SetText(isMaxLevel ? GetGachaLocalized(LocalizeKeys::MAX)
                                          : fmt::format("{} {}", GetGeneralLocalized(LocalizeKeys::LEVEL), level + 1));
    _nextLevelText->SetText(std::to_string(level + 2));
    return isMaxLevel;
}

void MiningManagerModal::SetMaxLevelDisplay(bool isMaxLevel)
{
    _upgradeButton->Object().SetActive(!isMaxLevel);
    _nextLevelText->Object().SetActive(!isMaxLevel);
    _decoration->SetActive(!isMaxLevel);
    _maxLevelCaption->SetActive(isMaxLevel);
}

void MiningManagerModal::SetupUpgradeMiningElements()
{
    auto& config = DataManager::Config();
    auto now = config.GetSingleInfoMiningItemByLevel(ownerModalData->miningResourceType, Level());
    auto next = config.GetSingleInfoMiningItemByLevel(ownerModalData->miningResourceType, Level() + 1);
    auto& gains = now->upgradeMiningItems;
    if (gains.empty())
        return;
    for (size_t i = 0; i < _upgradeElements.size(); i++)
    {
        _upgradeElements[i]->Object().SetActive(i < gains.size());
        if (i >= gains.size())
            continue;
        auto [type, value] = gains[i];
        // Gains are matched by type, not by position. A type the next level lacks passes its
        // present value twice, so no change is shown.
        auto later = std::ranges::find(next->upgradeMiningItems, type, &UpgradeMiningItem::upgradeMiningType);
        _upgradeElements[i]->Init(type, value,
                                  later != next->upgradeMiningItems.end() ? later->upgradeMiningValue : value);
    }
}

void MiningManagerModal::SetupRequiredResource()
{
    auto cost = Cost();
    ShowPrice(cost, *_costIcon, *_costText);
    bool isEnough = DataManager::Local<WalletData>().EnoughResource(cost);
    // Only the look changes. The button still takes taps, so that Upgrade can open the window for
    // the shortage.
    _upgradeButton->Object().Get<Image>()->SetStandIn(isEnough ? SpriteRef() : SpriteRef("Interface[button_disabled]"));
}

void MiningManagerModal::Upgrade()
{
    if (CheckMaxLevel())
        return;
    auto& player = DataManager::Local<MiningData, WalletData>();
    auto type = ownerModalData->miningResourceType;
    auto cost = Cost();
    if (!player.EnoughResource(cost))
        return ShowInsufficientResource(cost, WhileHere(*this, [this] { Upgrade(); }));
    // The price had to be taken before this line, as Cost follows the level: after it, going from
    // 3 to 4 would charge the price of 4 to 5.
    player.UpLevelMining(type);
    player.RemoveResource(cost, Constant::ParseMiningResourceTypeToResourceSpendType(type), "Upgrade");
    AudioController::Instance().PlaySoundEffectAsync(AudioConstants::UPGRADE_SELECT, Life()).Forget();
    // Switching it off first makes the effect start over if it is still active from the last
    // upgrade.
    _cheer->SetActive(false);
    _cheer->SetActive(true);
    if (ownerModalData->onUpgradeCallback)
        ownerModalData->onUpgradeCallback();
    ReInit();
    // The level is already raised, so + 1 just turns the stored level into the shown one: stored 4
    // is told as 5.
    ShowToast(fmt::format("{} {} {}", _titleText->Text(), GetGeneralLocalized(LocalizeKeys::LEVEL),
                          CheckMaxLevel() ? GetGachaLocalized(LocalizeKeys::MAX) : std::to_string(Level() + 1)));
}
