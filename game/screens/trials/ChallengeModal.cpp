/*
 * Fills the hub of challenges from the config table and leads from each entry to its own window.
 * Initialize pairs the items on screen with the table's rows by position and locks those above the
 * player's level. The tutorial looks the items up by type afterwards, so it needs Initialize to
 * have run.
 */
#include "game/screens/trials/ChallengeModal.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SpriteAtlasKey.h"
#include "game/player/ChallengesData.h"
#include "game/player/WalletData.h"
#include "game/screens/trials/ChallengeEntry.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

using namespace LocalizationUtils;

namespace
{
constexpr const char* _colorDailyLimitsCountHex = "#03D9E4";

std::string LimitText(int32_t count)
{
    // A negative count stands for no limit and is shown as a word: -1 gives the localized NONE,
    // while 0 and 3 appear as numbers.
    return GetGeneralLocalized(
        LocalizeKeys::DAILY_LIMITS,
        fmt::format("<color={}>{}</color>", _colorDailyLimitsCountHex,
                    count < 0 ? GetChallengeLocalized(LocalizeKeys::NONE) : std::to_string(count)));
}
}

// A challenge

void ChallengeItemElement::Init(const ChallengeInfoConfigItem& challenge, bool isLocked)
{
    _challenge = challenge;
    _isLocked = isLocked;
    _lockedOverlay->SetActive(isLocked);
    _levelRequiredText->SetText(std::to_string(challenge.levelRequired));
    _nameText->SetText(GetChallengeLocalized(StringExtensions::ToSnakeCase(challenge.challengeType)));
    _dailyLimitsText->SetText(LimitText(challenge.dailyLimits));
    _backgroundImage->SetSprite({SpriteAtlasKey::SPRITE_CHALLENGE_ATLAS, ToText(challenge.challengeType)});
    // Clearing first keeps a second Init from adding a second handler, which would open the window
    // twice. A locked item is left with none, so tapping it does nothing here.
    _enterButton->tapped.Clear();
    if (!isLocked)
        _enterButton->tapped.Add([this] { OnClickEnter(); });
}

void ChallengeItemElement::OnClickEnter()
{
    auto& toasts = ToastManager::Instance();
    auto& windows = WindowNavigator::Instance();
    // This is the limit from the config, not what is left today. A challenge whose attempts are
    // used up still opens its window.
    if (_challenge.dailyLimits == 0)
        return toasts.Show(GetChallengeLocalized(LocalizeKeys::HAVE_NOT_DAILY_LIMITS));
    switch (_challenge.challengeType)
    {
    case ChallengeType::TowerTrial:
        windows.LoadModal({ModalId::TOWER_TRIAL_CHALLENGE_MODE_SELECT}).Forget();
        break;
    case ChallengeType::Golden:
        windows.LoadModal({ModalId::GOLDEN_CHALLENGE_SELECT}).Forget();
        break;
    default:
        toasts.Show(GetGeneralLocalized(LocalizeKeys::COMING_SOON));
    }
}

// The hub

Task<> ChallengeModal::Initialize(std::shared_ptr<ModalData>)
{
    auto table = DataManager::Config().Loaded<ChallengeInfoConfig>();
    for (size_t i = 0; i < _challengeItems.size(); i++)
    {
        // Without a table all items are hidden. With 3 rows and 4 items the last item is hidden,
        // and rows beyond the last item are not shown.
        bool isThere = table && i < table->items.size();
        _challengeItems[i]->Object().SetActive(isThere);
        if (!isThere)
            continue;
        _challengeItems[i]->Object().Parent()->SetActive(true);  // a line without any takes no room
        _challengeItems[i]->Init(table->items[i],
                                 !DataManager::Local<WalletData>().CheckPlayerLevel(table->items[i].levelRequired));
    }
    return {};
}

ChallengeItemElement* ChallengeModal::GetItemViewChallenge(ChallengeType challengeType) const
{
    // Hidden items were not given a row by Initialize, so their type means nothing and activity is
    // checked first.
    for (auto& item : _challengeItems)
        if (item->Object().IsActive() && item->ChallengeType() == challengeType && !item->IsLocked())
            return item.Get();
    return nullptr;
}

void ChallengeModal::RunTutorial()
{
    // Returns whether the hint was started, so that the caller can try the next one. A locked or
    // hidden challenge counts as not started.
    auto lead = [&](ChallengeType type, SoftTutorialStep step, const char* words)
    {
        auto* item = GetItemViewChallenge(type);
        if (!item || GuidedHint::IsDone(step))
            return false;
        _hint.Say(words, [this, item = Ref(*item)] { _hint.PointAt(item->EnterButton()); });
        return true;
    };
    // At most one hint is given per visit, because the mimic is reached only if the tower's hint
    // was not started. It is also left out once a golden attempt has been counted as used.
    if (!lead(ChallengeType::TowerTrial, SoftTutorialStep::ChallengeTower, LocalizeKeys::TUT_CHALLENGE_TOWER_DESC) &&
        DataManager::Local<ChallengesData>().GetChallengeCountUsedTimes(ChallengeType::Golden) <= 0)
        lead(ChallengeType::Golden, SoftTutorialStep::ChallengeMimic, LocalizeKeys::TUT_CHALLENGE_MIMIC_DESC);
}
