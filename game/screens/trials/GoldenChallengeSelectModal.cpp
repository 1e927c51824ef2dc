#include "game/screens/trials/GoldenChallengeSelectModal.h"

#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/TimeManager.h"
#include "game/player/LocalDataManager.h"
#include "game/screens/trials/ChallengeEntry.h"

using namespace LocalizationUtils;

namespace
{
constexpr int32_t NO_MODE = -1;  // there is only one mimic

int32_t LastReachedStage()
{
    return DataManager::Local().GetLastReachChallengeMilestoneIndex(ChallengeType::Golden, NO_MODE);
}
}

Task<> GoldenChallengeSelectModal::Initialize(std::shared_ptr<ModalData>)
{
    _gameStateChangedMessageRegistry = Messenger::Subscribe<GameStateChangedMessage>(
        *this,
        [this](auto& message)
        {
            if (message.GameStateEventType == GameStateEventType::NewDayReset)
                SetTextRemainTicket();
        });
    _enterButton->tapped.Add([this] { OnClickEnterChallenge(); });
    _nextButton->tapped.Add([this] { ShowStage(_currentGoldenChallengeStageIndex + 1); });
    _previousButton->tapped.Add([this] { ShowStage(_currentGoldenChallengeStageIndex - 1); });
    SetTextRemainTicket();
    ShowStage(LastReachedStage());
    return {};
}

void GoldenChallengeSelectModal::SetTextRemainTicket()
{
    auto left = ChallengeEntry::AttemptsLeft(ChallengeType::Golden);
    bool isOver = left == 0;
    _remainTicketText->Object().SetActive(!isOver);
    _timeRemainElement->Object().SetActive(isOver);
    if (isOver)
    {
        int64_t now = TimeManager::Instance().NowInSeconds(), day = Constant::TIME_OF_A_DAY_IN_SECONDS;
        _timeRemainElement->SetTimeRemain(now - now % day + day, TimeFormatType::AutoDetect);
    }
    else
        _remainTicketText->SetText(
            left ? fmt::format("{} / {}", *left, DataManager::Config().GetChallengeDailyLimits(ChallengeType::Golden))
                 : GetChallengeLocalized(LocalizeKeys::NONE));
}

void GoldenChallengeSelectModal::ShowStage(int32_t stageIndex)
{
    _currentGoldenChallengeStageIndex = stageIndex;
    _stageText->SetText(fmt::format("{} {}", GetGeneralLocalized(LocalizeKeys::STAGE), stageIndex + 1));
    _nextButton->Object().SetActive(stageIndex < LastReachedStage());
    _previousButton->Object().SetActive(stageIndex > DataManager::Config().GetGoldenChallengeFirstStageIndex());
}

void GoldenChallengeSelectModal::OnClickEnterChallenge()
{
    if (!ChallengeEntry::HasAttempt(ChallengeType::Golden))
        return;
    DataManager::Transitioned().GoneToGoldenChallengeStageIndex = _currentGoldenChallengeStageIndex;
    ChallengeEntry::ChooseTeam(ChallengeType::Golden, NO_MODE);
}

void GoldenChallengeSelectModal::RunTutorial()
{
    if (!GuidedHint::IsDone(GuidedHint::CHALLENGE_MIMIC) &&
        DataManager::Local().GetChallengeCountUsedTimes(ChallengeType::Golden) <= 0)
        _hint.Say(LocalizeKeys::TUT_CHALLENGE_DETAIL_MIMIC_DESC, [this] { _hint.PointAt(*_enterButton); });
}
