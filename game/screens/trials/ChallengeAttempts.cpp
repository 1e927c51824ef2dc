#include "game/screens/trials/ChallengeAttempts.h"

#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/TimeConstant.h"
#include "game/core/TimeManager.h"
#include "game/player/DataManager.h"
#include "game/screens/trials/ChallengeEntry.h"

void ChallengeAttempts::OnEnabled()
{
    _gameStateChangedMessageRegistry = Messenger::Subscribe<GameStateChangedMessage>(
        *this,
        [this](auto& message)
        {
            if (message.GameStateEventType == GameStateEventType::NewDayReset)
                Show();
        });
    Show();
}

void ChallengeAttempts::Show()
{
    auto left = ChallengeEntry::AttemptsLeft(_challengeType);
    bool isOver = left == 0;
    if (_wayIn)
        _wayIn->amount = isOver ? 1 : 0;
    if (!_remainTicketText)
        return;
    _remainTicketText->Object().SetActive(!isOver);
    _timeRemainElement->Object().SetActive(isOver);
    if (isOver)
    {
        int64_t now = TimeManager::Instance().NowInSeconds(), day = Constant::TIME_OF_A_DAY_IN_SECONDS;
        _timeRemainElement->SetTimeRemain(now - now % day + day, TimeFormatType::AutoDetect);
    }
    else
        _remainTicketText->SetText(
            left ? fmt::format("{} / {}", *left, DataManager::Config().GetChallengeDailyLimits(_challengeType))
                 : LocalizationUtils::GetChallengeLocalized(LocalizeKeys::NONE));
}
