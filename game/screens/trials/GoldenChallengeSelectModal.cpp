/*
 * Lets the player step through the stages and sends the chosen one on to the choice of a team.
 * Both arrow buttons go through ShowStage, which keeps the index and hides the arrow that would
 * leave the range, so the handlers need no bounds check. The stage travels in the transitioned
 * data, because ChooseTeam is given only the challenge's type and NO_MODE.
 */
#include "game/screens/trials/GoldenChallengeSelectModal.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/TransitionedData.h"
#include "game/player/ChallengesData.h"
#include "game/screens/trials/ChallengeEntry.h"

using namespace LocalizationUtils;

namespace
{
constexpr int32_t NO_MODE = -1;  // there are several towers, but only one mimic

int32_t LastReachedStage()
{
    return DataManager::Local<ChallengesData>().GetLastReachChallengeMilestoneIndex(ChallengeType::Golden, NO_MODE);
}
}

Task<> GoldenChallengeSelectModal::Initialize(std::shared_ptr<ModalData>)
{
    _enterButton->tapped.Add([this] { OnClickEnterChallenge(); });
    _nextButton->tapped.Add([this] { ShowStage(_currentGoldenChallengeStageIndex + 1); });
    _previousButton->tapped.Add([this] { ShowStage(_currentGoldenChallengeStageIndex - 1); });
    ShowStage(LastReachedStage());
    return {};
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
    // Stored only once an attempt is certain, and before the team window is asked for.
    DataManager::Transitioned().GoneToGoldenChallengeStageIndex = _currentGoldenChallengeStageIndex;
    ChallengeEntry::ChooseTeam(ChallengeType::Golden, NO_MODE);
}

void GoldenChallengeSelectModal::RunTutorial()
{
    // A player who has already used an attempt gets no hint, even if the step was never completed.
    if (!GuidedHint::IsDone(SoftTutorialStep::ChallengeMimic) &&
        DataManager::Local<ChallengesData>().GetChallengeCountUsedTimes(ChallengeType::Golden) <= 0)
        _hint.Say(LocalizeKeys::TUT_CHALLENGE_DETAIL_MIMIC_DESC, [this] { _hint.PointAt(*_enterButton); });
}
