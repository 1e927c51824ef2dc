#pragma once

#include "game/quests/Quest.h"

#include <memory>
#include <optional>

// The kinds of quests, one for each action that counts.

// Every action of the kind counts, whatever it was done to.
using RecruitQuest = Quest;
using OpenTreasureChestQuest = Quest;
using SetupCampQuest = Quest;
using UpgradeHeroQuest = Quest;
using RefreshPubQuest = Quest;
using ChallengeDungeonQuest = Quest;
using ChallengeTowerQuest = Quest;
using ClearRiftQuest = Quest;
using ActiveCampQuest = Quest;
using HuntEliteQuest = Quest;
using EarnResourceQuest = Quest;

class LoginQuest : public Quest
{
protected:
    bool LooksBack() const override { return true; }
};

// Who has learnt all there is can't learn more.
class LevelUpTrainingGroundQuest : public Quest
{
protected:
    bool LooksBack() const override { return true; }
    bool IsFulfilled() const override;
};

// Only one enemy, hero or place is meant.
class TargetQuest : public Quest
{
protected:
    bool Counts(const std::string& targetId) const override { return targetId == TargetId; }
};
using KillEnemyQuest = TargetQuest;

// Enemies of the target's region. Any boss will do.
class HuntQuest : public Quest
{
protected:
    bool Counts(const std::string& targetId) const override;
};

// The player is to have something: who has it already is done at once.
class StateQuest : public TargetQuest
{
protected:
    bool LooksBack() const override { return true; }
};

class SaveHeroQuest : public StateQuest
{
protected:
    bool IsFulfilled() const override;
};

class ConstructBuildingQuest : public StateQuest
{
protected:
    bool IsFulfilled() const override;
};

class ConstructTeleportationQuest : public StateQuest
{
protected:
    bool IsFulfilled() const override;
};

class UnlockMapFogQuest : public StateQuest
{
protected:
    bool IsFulfilled() const override;
};

// What lies in the stores counts, too. Only the story asks for it.
class GatherResourceQuest : public StateQuest
{
protected:
    bool Counts(const std::string& targetId) const override;
    bool IsFulfilled() const override { return Owned() >= Required; }
    int64_t CountOn(int64_t counted, int64_t value) const override;

private:
    int64_t Owned() const;
};

// One model does for all kinds.
typedef QuestModel KillEnemyQuestModel, GatherResourceQuestModel, SaveHeroQuestModel, ConstructBuildingQuestModel,
    RecruitQuestModel, LoginQuestModel, OpenTreasureChestQuestModel, HuntQuestModel, SetupCampQuestModel,
    UpgradeHeroQuestModel, LevelUpTrainingGroundQuestModel, RefreshPubQuestModel, ChallengeDungeonQuestModel,
    ChallengeTowerQuestModel, ClearRiftQuestModel, ActiveCampQuestModel, UnlockMapFogQuestModel,
    ConstructTeleportationQuestModel, HuntEliteQuestModel, EarnResourceQuestModel;

// Nothing for actions that no quest counts.
namespace QuestFactory
{
std::shared_ptr<IQuest> GetQuest(GameActionType questType);
}
namespace QuestModelFactory
{
std::optional<QuestModel> GetQuestModel(GameActionType questType, const QuestData& questData);
}
