/*
 * Keeps the player's progress, daily uses and teams for the tower trials and the golden challenge.
 * ChallengesData holds the rules, while the data itself lives in the PlayerChallenge that
 * Challenge() returns. Teams are stored as one text: each change splits it into ids, edits the
 * list and joins it again. HeroesOnChallenge picks the text to work on, and the functions that
 * change progress or a team end with Save.
 */
#include "game/player/ChallengesData.h"

#include "game/config/ShopTables.h"
#include "game/core/ChallengeType.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/Player.h"

namespace
{
bool HasProgress(ChallengeType type)
{
    return type == ChallengeType::TowerTrial || type == ChallengeType::Golden;
}
}

// Only the counts of uses go back to 0; the stages, floors and teams reached so far stay.
void PlayerChallenge::ResetDaily(DateTime)
{
    for (auto& [challenge, uses] : ChallengeItemDictionary)
        uses = 0;
}

// The number texts don't follow the order of the calls ("6" stands before "4"), so a new field
// needs a text that isn't taken, not the next one in line.
void PlayerChallenge::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(ChallengeItemDictionary, {"0", "challenge_item_dictionary"});
    f.Add(LastReachGoldenChallengeStageIndex, {"2", "last_reach_golden_challenge_stage_index"});
    f.Add(HeroesOnGoldenChallenge, {"6", "hero_ids_on_golden_challenge"});
    f.Add(LastReachTowerTrialChallengeFloorIndexesDictionary, {"4", "last_reach_tower_trial_challenges_floor_index"});
    f.Add(HeroesOnTowerTrialChallengesDictionary, {"5", "hero_ids_on_tower_trial_challenges"});
}

PlayerChallenge& ChallengesData::Challenge()
{
    return *Progress().Challenge;
}

int32_t ChallengesData::GetChallengeCountUsedTimes(ChallengeType challengeType)
{
    // Other types answer 0 without touching the dictionary, so they get no entry there.
    return HasProgress(challengeType) ? Challenge().ChallengeItemDictionary[int32_t(challengeType)] : 0;
}

void ChallengesData::AddChallengeCountUsedTimes(ChallengeType challengeType)
{
    if (HasProgress(challengeType))
        Change(Challenge().ChallengeItemDictionary[int32_t(challengeType)], 1);
}

int32_t ChallengesData::GetLastReachChallengeMilestoneIndex(ChallengeType challengeType, int32_t challengeModeId)
{
    if (challengeType == ChallengeType::TowerTrial)
    {
        auto& floors = Challenge().LastReachTowerTrialChallengeFloorIndexesDictionary;
        // A tower without an entry starts at -1, meaning that not even the floor with index 0 is
        // reached. The value is stored, so this read changes the data.
        if (!floors.Contains(challengeModeId))
            floors[challengeModeId] = -1;
        return floors[challengeModeId];
    }
    if (challengeType == ChallengeType::Golden)
    {
        auto& config = DataManager::Config();
        int32_t first = config.GetGoldenChallengeFirstStageIndex();
        // Fits the stored stage into the range of the current configuration without changing what
        // is stored: with stages 1 to 10, a stored 12 gives 10. std::clamp needs an upper bound
        // that isn't below the lower one, and std::max ensures that even if the last stage is
        // configured below the first.
        return std::clamp(Challenge().LastReachGoldenChallengeStageIndex, first,
                          std::max(first, config.GetGoldenChallengeLastStageIndex()));
    }
    return 0;
}

// Moves on by one and takes no target. A tower that was read before holds at least -1, so its
// first step leads to 0.
void ChallengesData::SetLastReachChallengeMilestoneIndex(ChallengeType challengeType, int32_t challengeModeId)
{
    if (challengeType == ChallengeType::TowerTrial)
        Challenge().LastReachTowerTrialChallengeFloorIndexesDictionary[challengeModeId]++;
    else if (challengeType == ChallengeType::Golden)
        Challenge().LastReachGoldenChallengeStageIndex++;
    Save();
}

// The stored text of a challenge's team; null for challenges that store no team.
OptionalText* ChallengesData::HeroesOnChallenge(ChallengeType challengeType, int32_t challengeModeId)
{
    // The pointer leads into the player's own data, so writing through it changes the saved team.
    // Use it at once and don't keep it.
    if (challengeType == ChallengeType::TowerTrial)
        return &Challenge().HeroesOnTowerTrialChallengesDictionary[challengeModeId];
    return challengeType == ChallengeType::Golden ? &Challenge().HeroesOnGoldenChallenge : nullptr;
}

std::vector<std::string> ChallengesData::GetHeroIdsOnChallenge(ChallengeType challengeType, int32_t challengeModeId)
{
    auto* heroes = HeroesOnChallenge(challengeType, challengeModeId);
    auto ids = heroes ? GetHeroIdsOnChallengeFromSavedString(*heroes) : std::vector<std::string>();
    // Drops the strangers' ids from the returned copy only; the stored text keeps them. Passing
    // this list back to SetHeroesIdOnChallenge would therefore remove them for good, while adding
    // or removing one hero works on the stored text and leaves them in.
    for (auto& stranger : Progress().Heroes->heroFragments.strangers)
        std::erase(ids, stranger->id);
    return ids;
}

void ChallengesData::SetHeroesIdOnChallenge(const std::vector<std::string>& heroIds, ChallengeType challengeType,
                                            int32_t challengeModeId)
{
    if (auto* heroes = HeroesOnChallenge(challengeType, challengeModeId))
        *heroes = ToSavedString(heroIds);
    Save();
}

void ChallengesData::AddHeroIdOnChallenge(const std::string& heroId, ChallengeType challengeType,
                                          int32_t challengeModeId)
{
    if (auto* heroes = HeroesOnChallenge(challengeType, challengeModeId))
        *heroes = AddHeroIdAndGetUpdatedHeroesOnChallenge(*heroes, heroId);
    Save();
}

void ChallengesData::RemoveHeroIdOnChallenge(const std::string& heroId, ChallengeType challengeType,
                                             int32_t challengeModeId)
{
    if (auto* heroes = HeroesOnChallenge(challengeType, challengeModeId))
        *heroes = RemoveHeroIdAndGetUpdatedHeroesOnChallenge(*heroes, heroId);
    Save();
}

std::vector<std::string> ChallengesData::GetHeroIdsOnChallengeFromSavedString(std::string_view heroesOnChallenge)
{
    // An empty text is an empty team, so it is answered before Split and can't turn into a team
    // with one empty id.
    if (heroesOnChallenge.empty())
        return {};
    auto ids = Split(heroesOnChallenge, HERO_IDS_SEQUENCE_CHARACTER_SPLITTER);
    return {ids.begin(), ids.end()};
}

std::string ChallengesData::AddHeroIdAndGetUpdatedHeroesOnChallenge(std::string_view heroesOnChallenge,
                                                                    const std::string& addedHeroId)
{
    auto ids = GetHeroIdsOnChallengeFromSavedString(heroesOnChallenge);
    // A hero can't join twice: adding h2 to "h1/h2" changes nothing, and adding h3 gives
    // "h1/h2/h3".
    if (!Holds(ids, addedHeroId))
        ids.push_back(addedHeroId);
    return ToSavedString(ids);
}

std::string ChallengesData::RemoveHeroIdAndGetUpdatedHeroesOnChallenge(std::string_view heroesOnChallenge,
                                                                       std::string_view removedHeroId)
{
    auto ids = GetHeroIdsOnChallengeFromSavedString(heroesOnChallenge);
    // Removes every match and accepts an id that isn't there. Taking h1 from "h1/h2" leaves "h2",
    // and taking h2 as well leaves an empty text.
    std::erase(ids, removedHeroId);
    return ToSavedString(ids);
}

std::string ChallengesData::ToSavedString(const std::vector<std::string>& heroIds)
{
    // fmt::join only refers to the separator, so the temporary string has to be used within this
    // one expression.
    return fmt::format("{}", fmt::join(heroIds, std::string(1, HERO_IDS_SEQUENCE_CHARACTER_SPLITTER)));
}
