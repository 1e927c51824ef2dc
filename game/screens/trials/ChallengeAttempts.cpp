/*
 * Redraws one challenge's attempt display on each update. It asks ChallengeEntry::AttemptsLeft
 * anew every time, so a used attempt or a new day shows up without any message being sent.
 */
#include "game/screens/trials/ChallengeAttempts.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/TimeConstant.h"
#include "game/core/TimeManager.h"
#include "game/player/DataManager.h"
#include "game/screens/trials/ChallengeEntry.h"

void ChallengeAttempts::OnUpdate()
{
    auto left = ChallengeEntry::AttemptsLeft(_challengeType);
    // An empty optional means no limit and is not equal to 0, so such a challenge is never over.
    bool isOver = left == 0;
    if (_wayIn)
        _wayIn->amount = isOver ? 1 : 0;
    if (!_remainTicketText)
        return;
    _remainTicketText->Object().SetActive(!isOver);
    _timeRemainElement->Object().SetActive(isOver);
    // Only the visible one of the two texts is refreshed.
    if (isOver)
        _timeRemainElement->SetTimeRemain(TimeManager::Instance().EndOfThis(Constant::TIME_OF_A_DAY_IN_SECONDS));
    else
        _remainTicketText->SetText(
            left ? fmt::format("{} / {}", *left, DataManager::Config().GetChallengeDailyLimits(_challengeType))
                 : LocalizationUtils::GetChallengeLocalized(LocalizeKeys::NONE));
}
