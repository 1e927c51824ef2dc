/*
 * Reads and changes the player's saved quests, shop counters, offer times and challenge teams.
 * Quest calls go through one lookup by type and id, so an unknown quest reads as 0 or false, and
 * writing to it does nothing. Flash sales rest on a stored start time, from which the remaining
 * time is worked out at each call. A challenge's team is one text of joined hero ids: an edit
 * splits it, changes the list and joins it again.
 */
#include "game/config/PlayerTables.h"
#include "game/config/ShopTables.h"
#include "game/core/ChallengeType.h"
#include "game/core/TimeManager.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/OfferConstant.h"
#include "game/player/Player.h"
#include "game/player/QuestsData.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"

namespace
{
// Gate for the calls that count challenge uses: other types read as 0 and get no counter in
// ChallengeItemDictionary.
bool HasProgress(ChallengeType type)
{
    return type == ChallengeType::TowerTrial || type == ChallengeType::Golden;
}

// Scans from the front, so with duplicate ids the first record wins, and null means there is none.
// The pointer is shared with the list: a write through it changes the list's own record.
template<class T> std::shared_ptr<T> FindById(const SharedList<T>& list, int32_t id)
{
    auto found = std::ranges::find_if(list, [&](auto& record) { return record->id == id; });
    return found == list.end() ? nullptr : *found;
}
}

// Quests

SharedList<UserQuestData>* QuestsData::QuestsOf(GroupQuestType questType) const
{
    // A value outside the three cases falls through to null, so callers must check before using
    // the list.
    switch (questType)
    {
    case GroupQuestType::StoryQuest:
        return &StoryQuests();
    case GroupQuestType::DailyQuest:
        return &DailyQuests();
    case GroupQuestType::WeeklyQuest:
        return &WeeklyQuests();
    }
    return nullptr;
}

// An unknown quest type and an unknown id both end as null here, which lets the getters and
// setters below make a single check.
std::shared_ptr<UserQuestData> QuestsData::FindQuest(GroupQuestType questType, int32_t questId) const
{
    auto* quests = QuestsOf(questType);
    return quests ? FindById(*quests, questId) : nullptr;
}

// This getter also writes: the caller's `required` replaces the one in the record before the
// progress is returned. For an unknown quest the target is dropped and the answer is 0.
int64_t QuestsData::GetQuestValue(GroupQuestType questType, int32_t questId, int64_t required)
{
    auto quest = FindQuest(questType, questId);
    if (!quest)
        return 0;
    quest->required = required;
    return quest->value;
}

// Replaces the progress and adds nothing to it, so the caller passes the new total.
void QuestsData::SetQuestValue(GroupQuestType questType, int32_t questId, int64_t value)
{
    if (auto quest = FindQuest(questType, questId))
        Store(quest->value, value);
}

// Sets the flag without looking at hasCompleted or at an earlier claim. A caller that depends on
// either has to ask first.
void QuestsData::SetQuestHasClaimed(GroupQuestType questType, int32_t questId)
{
    if (auto quest = FindQuest(questType, questId))
        Store(quest->hasClaimed, true);
}

void QuestsData::SetQuestHasCompleted(GroupQuestType questType, int32_t questId)
{
    if (auto quest = FindQuest(questType, questId))
        Store(quest->hasCompleted, true);
}

// False can also mean that the quest isn't in the list.
bool QuestsData::GetQuestHasClaimed(GroupQuestType questType, int32_t questId) const
{
    auto quest = FindQuest(questType, questId);
    return quest && quest->hasClaimed;
}

bool QuestsData::GetQuestHasCompleted(GroupQuestType questType, int32_t questId) const
{
    auto quest = FindQuest(questType, questId);
    return quest && quest->hasCompleted;
}

bool QuestsData::GetQuestMilestoneHasClaimed(GroupQuestType questType, int32_t questId) const
{
    // Story quests have to leave here: the choice below takes the weekly milestones for whatever
    // isn't daily.
    if (questType != GroupQuestType::DailyQuest && questType != GroupQuestType::WeeklyQuest)
        return false;
    auto milestone =
        FindById(questType == GroupQuestType::DailyQuest ? DailyQuestMilestones() : WeeklyQuestMilestones(), questId);
    return milestone && milestone->hasClaimed;
}

// A quest that is already listed keeps its record, progress and old target, so repeated calls with
// one id leave one record.
void QuestsData::AddStoryQuest(int32_t id, int64_t required)
{
    if (!FindById(StoryQuests(), id))
        StoryQuests().push_back(std::make_shared<UserQuestData>(id, required));
}

// The result follows the order of `rows`. With rows 1 and 3 and known quests 1 and 2, it holds the
// old record 1 and a new record 3, while 2 is left out. Reused records are the same objects as in
// `known`, so they keep their progress and flags, and also their old `required`.
SharedList<UserQuestData> QuestsData::GetSyncedQuestsData(std::span<const QuestConfigItem> rows,
                                                          const SharedList<UserQuestData>& known)
{
    SharedList<UserQuestData> synced;
    for (auto& row : rows)
    {
        auto quest = FindById(known, row.id);
        synced.push_back(quest ? quest : std::make_shared<UserQuestData>(row.id, row.required));
    }
    return synced;
}

// Quests, milestones and DailyQuestExp are emptied together; otherwise points from the old quests
// would carry over to the next ones.
void QuestsData::ClearDailyQuest()
{
    DailyQuests().clear();
    DailyQuestMilestones().clear();
    DataManager::Local<WalletData>().SetResource(ResourceType::DailyQuestExp, 0, 0);
}

// The weekly counterpart of ClearDailyQuest: the three parts have to go together here too.
void QuestsData::ClearWeeklyQuest()
{
    WeeklyQuests().clear();
    WeeklyQuestMilestones().clear();
    DataManager::Local<WalletData>().SetResource(ResourceType::WeeklyQuestExp, 0, 0);
}

// Season pass and shop

void ShopData::ResetBattlePass(int64_t currentSeason)
{
    auto& wallet = DataManager::Local<WalletData>();
    // Begin gets the present points and returns those to go on with. The wallet must therefore be
    // read before the call and written after it.
    int64_t points = BattlePass().Begin(currentSeason, wallet.GetResource(ResourceType::BattlePassExp));
    wallet.SetResource(ResourceType::BattlePassExp, 0, points);
}

// Looks with Find, so asking about a pack that was never bought adds no entry.
int32_t ShopData::GetCountBuyShopPackageItemById(int32_t itemId) const
{
    auto* count = Shop().shopItemDictionary.Find(itemId);
    return count ? *count : 0;
}

// Touches the counter of FREE_GOLD_PACK alone; the counts of other packs stay.
void ShopData::ResetCountBuyShopResourcesGoldItemById()
{
    Store(Shop().shopItemDictionary[FREE_GOLD_PACK], 0);
}

int32_t ShopData::GrowPackIndex(int32_t dataId) const
{
    auto* taken = Shop().growPackIndex.Find(dataId);
    return taken ? *taken : 0;
}

// Overwrites an earlier start, so a second call for the same pack gives the sale its full time
// again.
void ShopData::SaveTimeFlashSaleStart(int32_t uniquePackId)
{
    Store(Shop().timeFlashSaleStartDictionary[uniquePackId], TimeManager::Instance().NowInSeconds());
}

// A pack without a stored start counts as starting now. Its remaining time is then the whole
// resetInterval, and it doesn't run down until SaveTimeFlashSaleStart is called.
int64_t ShopData::GetTimeFlashSaleStart(int32_t uniquePackId) const
{
    auto* start = Shop().timeFlashSaleStartDictionary.Find(uniquePackId);
    return start ? *start : TimeManager::Instance().NowInSeconds();
}

// Start 1000 and interval 600 leave 200 seconds at time 1400, and -100 at 1700. The result isn't
// cut off at 0, so test it with > 0. A pack missing from the config gives 0.
int64_t ShopData::GetFlashSaleRemainingTime(int32_t uniquePackId) const
{
    auto pack = DataManager::Config().Find<PackShopConfig>(uniquePackId);
    return pack ? GetTimeFlashSaleStart(uniquePackId) + pack->resetInterval - TimeManager::Instance().NowInSeconds()
                : 0;
}

// One purchase ends the offer even while time is left.
bool ShopData::IsFlashSaleAvailable(int32_t uniquePackId) const
{
    return GetFlashSaleRemainingTime(uniquePackId) > 0 && GetCountBuyShopPackageItemById(uniquePackId) == 0;
}

bool ShopData::IsFlashSalePackTriggerNearest(int32_t uniquePackId) const
{
    int64_t latest = 0;
    for (auto& [id, start] : Shop().timeFlashSaleStartDictionary)
        latest = std::max(latest, start);
    // The comparison includes equality, so packs that share the latest start all pass. With starts
    // 100 and 300, only the pack at 300 does.
    return GetTimeFlashSaleStart(uniquePackId) >= latest;
}

// Picks among started packs of the family that still have time left and weren't bought. The match
// that comes last in the dictionary's order wins; start times aren't compared. Without a match
// `last` stays 0, and a pack such as 14 gets false.
bool ShopData::IsLastStartedFlashSale(int32_t uniquePackId, bool (*isOfFamily)(int32_t)) const
{
    int32_t last = 0;
    for (auto& [id, start] : Shop().timeFlashSaleStartDictionary)
        if (start > 0 && isOfFamily(id) && IsFlashSaleAvailable(id))
            last = id;
    return uniquePackId == last;
}

bool ShopData::IsFlashSalePackTriggerNearestInFlashSaleLv(int32_t uniquePackId) const
{
    return IsLastStartedFlashSale(uniquePackId, Constant::IsFlashSaleLevelAccount);
}

bool ShopData::IsFlashSalePackTriggerNearestInFlashSaleHero(int32_t uniquePackId) const
{
    return IsLastStartedFlashSale(uniquePackId, Constant::IsFlashSaleNewHeroLegend);
}

// Challenges

int32_t ChallengesData::GetChallengeCountUsedTimes(ChallengeType challengeType)
{
    return HasProgress(challengeType) ? Challenge().ChallengeItemDictionary[int32_t(challengeType)] : 0;
}

void ChallengesData::AddChallengeCountUsedTimes(ChallengeType challengeType)
{
    if (HasProgress(challengeType))
        Change(Challenge().ChallengeItemDictionary[int32_t(challengeType)], 1);
}

// Tower trials keep an index for each mode. The golden challenge has a single one, so
// `challengeModeId` doesn't matter there. Other types give 0.
int32_t ChallengesData::GetLastReachChallengeMilestoneIndex(ChallengeType challengeType, int32_t challengeModeId)
{
    if (challengeType == ChallengeType::TowerTrial)
    {
        auto& floors = Challenge().LastReachTowerTrialChallengeFloorIndexesDictionary;
        // -1 stands for no floor reached yet, so that the first step forward lands on index 0.
        if (!floors.Contains(challengeModeId))
            floors[challengeModeId] = -1;
        return floors[challengeModeId];
    }
    if (challengeType == ChallengeType::Golden)
    {
        auto& config = DataManager::Config();
        int32_t first = config.GetGoldenChallengeFirstStageIndex();
        // The stored index is fitted to the configured stages on reading only: with stages 5 to
        // 20, a stored 0 reads as 5 and a stored 25 as 20. std::clamp needs an upper bound that
        // isn't below the lower one, hence the std::max.
        return std::clamp(Challenge().LastReachGoldenChallengeStageIndex, first,
                          std::max(first, config.GetGoldenChallengeLastStageIndex()));
    }
    return 0;
}

// Moves one step forward; the caller can't choose the index. For a new tower mode,
// GetLastReachChallengeMilestoneIndex has to run first, because it is what enters the -1 to count
// from.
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
    // The pointer leads into the stored progress, so writing through it changes the team itself.
    // Callers change the text directly and therefore call Save() afterwards.
    if (challengeType == ChallengeType::TowerTrial)
        return &Challenge().HeroesOnTowerTrialChallengesDictionary[challengeModeId];
    return challengeType == ChallengeType::Golden ? &Challenge().HeroesOnGoldenChallenge : nullptr;
}

std::vector<std::string> ChallengesData::GetHeroIdsOnChallenge(ChallengeType challengeType, int32_t challengeModeId)
{
    auto* heroes = HeroesOnChallenge(challengeType, challengeModeId);
    auto ids = heroes ? GetHeroIdsOnChallengeFromSavedString(*heroes) : std::vector<std::string>();
    // Ids listed among the strangers are taken out of the returned copy only; the stored text
    // keeps them.
    for (auto& stranger : Progress().Heroes->heroFragments.strangers)
        std::erase(ids, stranger->id);
    return ids;
}

// Replaces the whole team and writes the ids as given. Duplicates are kept here, unlike in
// AddHeroIdOnChallenge.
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
    // The helper returns a new string, so it has finished reading the old text before that is
    // overwritten.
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
    // An empty text must mean no heroes, whatever Split would make of it.
    if (heroesOnChallenge.empty())
        return {};
    auto ids = Split(heroesOnChallenge, HERO_IDS_SEQUENCE_CHARACTER_SPLITTER);
    return {ids.begin(), ids.end()};
}

std::string ChallengesData::AddHeroIdAndGetUpdatedHeroesOnChallenge(std::string_view heroesOnChallenge,
                                                                    const std::string& addedHeroId)
{
    auto ids = GetHeroIdsOnChallengeFromSavedString(heroesOnChallenge);
    // A hero can't be added twice: adding 1010 to a team of 1009 gives 1009, 1010, and adding it
    // again changes nothing. New heroes go to the end.
    if (!Holds(ids, addedHeroId))
        ids.push_back(addedHeroId);
    return ToSavedString(ids);
}

std::string ChallengesData::RemoveHeroIdAndGetUpdatedHeroesOnChallenge(std::string_view heroesOnChallenge,
                                                                       std::string_view removedHeroId)
{
    auto ids = GetHeroIdsOnChallengeFromSavedString(heroesOnChallenge);
    // Takes out every copy of the id. Removing the last hero leaves an empty text, which reads
    // back as an empty team.
    std::erase(ids, removedHeroId);
    return ToSavedString(ids);
}

// The reverse of GetHeroIdsOnChallengeFromSavedString. The two agree only while no id contains the
// separator character.
std::string ChallengesData::ToSavedString(const std::vector<std::string>& heroIds)
{
    return fmt::format("{}", fmt::join(heroIds, std::string(1, HERO_IDS_SEQUENCE_CHARACTER_SPLITTER)));
}
