/*
 * Shows the towers as cards and opens the floor window of the chosen one. Initialize pairs the
 * cards with the config's towers by position. A card without a tower, or one locked by hand, turns
 * grey and answers a tap with a toast. Show fills in each card that has a tower, locked or not,
 * and keeps the mode that a tap hands to the floor window.
 */
#include "game/screens/trials/TowerTrialChallengeSelectModeModal.h"

#include "game/core/HeroGroupType.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/player/ChallengesData.h"
#include "game/screens/trials/TowerTrialChallengeSelectFloorModal.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

using namespace LocalizationUtils;

namespace
{
constexpr size_t DAYS_OF_A_WEEK = 7;

HeroGroupType GetModeRequiredHeroGroupType(TowerTrialChallengeModeType mode)
{
    switch (mode)
    {
    case TowerTrialChallengeModeType::TowerOfStrength:
        return HeroGroupType::Strength;
    case TowerTrialChallengeModeType::TowerOfAgility:
        return HeroGroupType::Agility;
    case TowerTrialChallengeModeType::TowerOfIntelligence:
        return HeroGroupType::Intellect;
    // A tower without a required group gets None, and Show then hides the icon.
    default:
        return HeroGroupType::None;
    }
}

std::string GetDisplayedOpenedDaysString(const std::vector<DayType>& days)
{
    std::vector<std::string> names;
    for (auto day : days)
        names.push_back(GetChallengeLocalized(StringExtensions::ToSnakeCase(day)));
    return fmt::format("{}", fmt::join(names, "/"));
}
}

// A tower

void TowerTrialChallengeModeItemElement::Init(const TowerTrialChallengeInfoConfigItem* tower)
{
    _isLocked = _manuallyLock || !tower;
    _lockedOverlay->SetActive(_isLocked);
    _backgroundImage->grey = _isLocked ? 1 : 0;
    // Init may run again on the same card; without this, one tap would run the handler twice.
    _selectModeButton->tapped.Clear();
    _selectModeButton->tapped.Add([this] { OnClickSelectModeButton(); });
    if (tower)
        Show(*tower);
}

void TowerTrialChallengeModeItemElement::Show(const TowerTrialChallengeInfoConfigItem& tower)
{
    auto mode = _towerTrialChallengeModeType = tower.towerTrialChallengeModeType;
    _nameText->SetText(GetChallengeLocalized(StringExtensions::ToSnakeCase(mode)));
    _backgroundImage->SetSprite({SpriteAtlasKey::SPRITE_CHALLENGE_ATLAS, ToText(mode)});

    auto group = GetModeRequiredHeroGroupType(mode);
    _heroGroupIcon->Object().SetActive(group != HeroGroupType::None);
    if (group != HeroGroupType::None)
        _heroGroupIcon->SetSprite({SpriteAtlasKey::SPRITE_HERO_ATLAS, ToText(group)});

    _openedDaysText->SetText(GetDisplayedOpenedDaysString(tower.openedDayTypes));
    // A tower that lists all seven days needs no text about them.
    _openedDaysText->Object().SetActive(tower.openedDayTypes.size() != DAYS_OF_A_WEEK);

    // The floor to climb next, counted from 1.
    int32_t reached = DataManager::Local<ChallengesData>().GetLastReachChallengeMilestoneIndex(
        ChallengeType::TowerTrial, int32_t(mode));
    // The reached index counts from 0, so the next floor's number is that plus 2: index 3 gives
    // floor 5. Anything below 0 gives floor 1, and in a tower of 20 floors index 19 stays at 20
    // instead of 21.
    int32_t next = std::min(std::max(reached, -1) + 2, int32_t(tower.towerTrialFloorsInfoData.size()));
    _floorText->SetText(fmt::format("{}F", next));
}

void TowerTrialChallengeModeItemElement::OnClickSelectModeButton()
{
    // Checked first, because a card without a tower has never been given its mode by Show.
    if (_isLocked)
        return ToastManager::Instance().Show(GetGeneralLocalized(LocalizeKeys::COMING_SOON));
    WindowNavigator::Instance()
        .LoadModal({ModalId::TOWER_TRIAL_CHALLENGE_FLOOR_SELECT},
                   std::make_shared<TowerTrialChallengeSelectFloorModalData>(_towerTrialChallengeModeType))
        .Forget();
}

// The window

Task<> TowerTrialChallengeSelectModeModal::Initialize(std::shared_ptr<ModalData>)
{
    auto table = DataManager::Config().Loaded<TowerTrialChallengeInfoConfig>();
    // Cards beyond the end of the table get nullptr and are locked, as are all of them if the
    // table isn't loaded. Towers beyond the last card aren't shown.
    for (size_t i = 0; i < _modeItemElements.size(); i++)
        _modeItemElements[i]->Init(table && i < table->items.size() ? &table->items[i] : nullptr);
    return {};
}

void TowerTrialChallengeSelectModeModal::RunTutorial()
{
    // The hint points at the first card whatever its tower, so the window needs at least one card.
    if (!GuidedHint::IsDone(SoftTutorialStep::ChallengeTower))
        _hint.Say(LocalizeKeys::TUT_CHALLENGE_TOWER_CHOOSE_DESC,
                  [this] { _hint.PointAt(_modeItemElements.front()->SelectModeButton()); });
}
