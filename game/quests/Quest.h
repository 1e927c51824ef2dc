#pragma once

#include "game/config/PlayerTables.h"
#include "game/core/Messenger.h"

struct GameActionNotifiedMessage;

// A quest's row of its table.
struct QuestData
{
    QuestConfigItem questConfigItem;
};

// What a quest is about, the same for all kinds.
struct QuestModel
{
    int32_t Id = 0;
    ::GroupQuestType GroupQuestType = GroupQuestType::StoryQuest;
    GameActionType QuestType = GameActionType::None;
    std::string TargetId;
    int64_t Required = 0;
    std::string Description;

    explicit QuestModel(const QuestData& questData);

    const std::string& GetLocalizedInfo() const { return Description; }
};

// Counts what the player does towards one quest. The progress lies in the player's record of it; here is only what an
// action is worth. QuestKinds.h has the kinds.
//
//     auto quest = QuestFactory::GetQuest(row.questType);
//     quest->Init(*QuestModelFactory::GetQuestModel(row.questType, {row}));
class Quest
{
public:
    int32_t QuestId = 0;
    ::GroupQuestType GroupQuestType = GroupQuestType::StoryQuest;
    GameActionType QuestType = GameActionType::None;
    std::string TargetId;
    int64_t Required = 0;
    std::string Info;
    bool HasClaimed = false, HasCompleted = false;  // as its record had it at Init or Refresh, or since Complete

    virtual ~Quest() = default;

    void Init(const QuestModel& model);
    void UpdateQuestChanged(const GameActionNotifiedMessage& message);
    void AddQuestValue(const std::string& targetId, int64_t value);
    void Complete();
    void Refresh();

protected:
    // What a kind has of its own.

    virtual bool Counts(const std::string& /*targetId*/) const { return true; }
    // Also what was there before the quest.
    virtual bool LooksBack() const { return false; }
    // Done, whatever was counted.
    virtual bool IsFulfilled() const { return false; }
    virtual int64_t CountOn(int64_t counted, int64_t value) const { return counted + value; }
};

// How the manager, the story and the badges know a quest.
using IQuest = Quest;
