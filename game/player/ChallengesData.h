/*
 * Declares the saved record of the player's challenges and the functions that work on it.
 * PlayerChallenge is the component with the data; ChallengesData adds no fields and reaches the
 * record through Challenge(). Callers name a challenge by its type and, for the towers, a mode,
 * and receive teams as lists of ids, so the stored text form matters only to the static helpers.
 */
#pragma once

#include "game/player/PlayerData.h"

// The fixed underlying type lets the enum be used here without the header that defines its values.
enum class ChallengeType : int32_t;

class PlayerChallenge : public BasePlayerComponent
{
public:
    OrderedMap<int32_t, int32_t> ChallengeItemDictionary;  // uses today by ChallengeType
    // Read it through GetLastReachChallengeMilestoneIndex, which fits it into the configured
    // stages.
    int32_t LastReachGoldenChallengeStageIndex = 0;
    OptionalText HeroesOnGoldenChallenge;  // the heroes' ids, separated by '/'
    // Keys of both are TowerTrialChallengeModeType.
    OrderedMap<int32_t, int32_t> LastReachTowerTrialChallengeFloorIndexesDictionary;
    OrderedMap<int32_t, OptionalText> HeroesOnTowerTrialChallengesDictionary;

    void ResetDaily(DateTime time) override;
    void Describe(Fields& f) override;
};

class ChallengesData : public PlayerData
{
public:
    // Only the towers and the golden challenge keep progress. `challengeModeId` says which tower.

    int32_t GetChallengeCountUsedTimes(ChallengeType challengeType);
    // Counts one use; the count lasts until the next ResetDaily.
    void AddChallengeCountUsedTimes(ChallengeType challengeType);
    int32_t GetLastReachChallengeMilestoneIndex(ChallengeType challengeType, int32_t challengeModeId);
    void SetLastReachChallengeMilestoneIndex(ChallengeType challengeType, int32_t challengeModeId);  // adds one
    std::vector<std::string> GetHeroIdsOnChallenge(ChallengeType challengeType, int32_t challengeModeId);
    // Replaces the whole team, whereas the two functions below change one hero and keep the rest.
    void SetHeroesIdOnChallenge(const std::vector<std::string>& heroIds, ChallengeType challengeType,
                                int32_t challengeModeId);
    void AddHeroIdOnChallenge(const std::string& heroId, ChallengeType challengeType, int32_t challengeModeId);
    void RemoveHeroIdOnChallenge(const std::string& heroId, ChallengeType challengeType, int32_t challengeModeId);
    void ClearHeroIdOnChallenge(ChallengeType challengeType, int32_t challengeModeId)
    {
        // An empty list is stored as an empty text, which reads back as an empty team.
        SetHeroesIdOnChallenge({}, challengeType, challengeModeId);
    }

    // These read and change a challenge's team in its stored form: the heroes' ids, separated by '/'.
    static std::vector<std::string> GetHeroIdsOnChallengeFromSavedString(std::string_view heroesOnChallenge);
    static std::string AddHeroIdAndGetUpdatedHeroesOnChallenge(std::string_view heroesOnChallenge,
                                                               const std::string& addedHeroId);
    static std::string RemoveHeroIdAndGetUpdatedHeroesOnChallenge(std::string_view heroesOnChallenge,
                                                                  std::string_view removedHeroId);

protected:
    static PlayerChallenge& Challenge();

private:
    // Part of the saved form: with another character, teams already saved would no longer split
    // into ids, and no id may contain it.
    static constexpr char HERO_IDS_SEQUENCE_CHARACTER_SPLITTER = '/';

    static std::string ToSavedString(const std::vector<std::string>& heroIds);
    OptionalText* HeroesOnChallenge(ChallengeType challengeType, int32_t challengeModeId);
};
