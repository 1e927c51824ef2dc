/*
 * Keeps the daily limit of the challenges and prepares the team before a fight. AttemptsLeft does
 * the counting and HasAttempt turns it into a yes or no. ChooseTeam does not check the limit
 * itself.
 */
#include "game/screens/trials/ChallengeEntry.h"

#include "game/core/ChallengeType.h"
#include "game/core/GameActionType.h"
#include "game/core/LocalizationUtils.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroesData.h"
#include "game/quests/QuestManager.h"
#include "game/screens/trials/HeroSelectionChallengeModal.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

std::optional<int32_t> ChallengeEntry::AttemptsLeft(ChallengeType challengeType)
{
    int32_t limit = DataManager::Config().GetChallengeDailyLimits(challengeType);
    if (limit < 0)
        return {};
    // What the story asks for is a floor under the tower's count, so the tower stays open to it
    // when the day's limit is used up. With a limit of 3, 3 used and 1 asked for, max(0, 1) gives
    // 1.
    int32_t asked = challengeType == ChallengeType::TowerTrial
                        ? int32_t(Singleton::Of<QuestManager>().StoryWaitsFor(GameActionType::ChallengeTower))
                        : 0;
    return std::max(limit - DataManager::Local<ChallengesData>().GetChallengeCountUsedTimes(challengeType), asked);
}

bool ChallengeEntry::HasAttempt(ChallengeType challengeType)
{
    // Without a limit the optional is empty, which also differs from 0 and so passes.
    if (AttemptsLeft(challengeType) != 0)
        return true;
    ToastManager::Instance().Show(LocalizationUtils::GetChallengeLocalized("have_not_daily_limits"));
    return false;
}

void ChallengeEntry::ChooseTeam(ChallengeType challengeType, int32_t challengeModeId)
{
    auto& player = DataManager::Local<ChallengesData, HeroesData>();
    auto stored = player.GetHeroIdsOnChallenge(challengeType, challengeModeId), team = stored;
    if (team.empty())
        for (auto& hero : WorldMapTeam::InOrder())
            team.push_back(hero->id);
    team.resize(std::min(team.size(), size_t(player.HeroSlots())));  // there may have been more places
    // The window is given only the type and the mode, not the team, so a filled or shortened team
    // is stored before it opens.
    if (team != stored)
        player.SetHeroesIdOnChallenge(team, challengeType, challengeModeId);
    WindowNavigator::Instance()
        .LoadModal({ModalId::HERO_SELECTION_CHALLENGE, false},
                   std::make_shared<HeroSelectionChallengeModalData>(challengeType, challengeModeId))
        .Forget();
}
