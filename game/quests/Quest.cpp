/*
 * Carries one quest from its table row to completion. The row becomes a model, Init copies the
 * model and brings the player's record in line with it, and later actions pass through
 * AddQuestValue, which asks the kind's virtual methods what counts. The count lives in the
 * player's QuestsData; the object itself only mirrors the claimed and completed flags.
 */
#include "game/quests/Quest.h"

#include "game/core/GameActionMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/player/QuestsData.h"
#include "game/quests/QuestMessages.h"

// Description reads the member QuestType, so QuestType must stay declared before it in the struct.
QuestModel::QuestModel(const QuestData& questData)
    : Id(questData.questConfigItem.id), GroupQuestType(questData.questConfigItem.groupQuestType),
      QuestType(questData.questConfigItem.questType), TargetId(questData.questConfigItem.targetId),
      Required(questData.questConfigItem.required),
      Description(LocalizationUtils::GetQuestLocalized(LocalizeKeys::GetQuestKey(QuestType)))
{
}

void Quest::Init(const QuestModel& model)
{
    QuestId = model.Id;
    GroupQuestType = model.GroupQuestType;
    QuestType = model.QuestType;
    TargetId = model.TargetId;
    Required = model.Required;
    Info = model.GetLocalizedInfo();
    Refresh();
    if (HasCompleted)
        return;
    // Its table may ask for something else than when the player began: what isn't done yet lacks something.
    auto& player = DataManager::Local<QuestsData>();
    // If 7 were counted and the table now requires 5, the record drops to 4. Required 0 or 1 gives
    // 0.
    int64_t most = std::max<int64_t>(Required - 1, 0);
    if (player.GetQuestValue(GroupQuestType, QuestId, Required) > most)
        player.SetQuestValue(GroupQuestType, QuestId, most);
    // The value 0 adds no deed, but lets the kind find what the player has already.
    if (LooksBack())
        AddQuestValue(TargetId, 0);
}

void Quest::UpdateQuestChanged(const GameActionNotifiedMessage& message)
{
    if (!HasCompleted && message.GameActionType == QuestType)
        AddQuestValue(message.TargetId, message.Value);
}

void Quest::AddQuestValue(const std::string& targetId, int64_t value)
{
    if (!Counts(targetId))
        return;
    auto& player = DataManager::Local<QuestsData>();
    int64_t counted = player.GetQuestValue(GroupQuestType, QuestId, Required);
    counted = CountOn(counted, std::min(value, Required));  // more would not count, and could be too much for a number
    bool isDone = counted >= Required || IsFulfilled();
    // The record never goes above Required: 8 counted and 5 more of 10 are stored as 10.
    player.SetQuestValue(GroupQuestType, QuestId, isDone ? Required : counted);
    if (isDone)
        Complete();
    // Sent last, so that listeners read the new count and completion.
    Messenger::Publish(QuestViewChangedMessage{QuestType, TargetId});
}

void Quest::Complete()
{
    DataManager::Local<QuestsData>().SetQuestHasCompleted(GroupQuestType, QuestId);
    HasCompleted = true;
}

void Quest::Refresh()
{
    HasClaimed = DataManager::Local<QuestsData>().GetQuestHasClaimed(GroupQuestType, QuestId);
    HasCompleted = DataManager::Local<QuestsData>().GetQuestHasCompleted(GroupQuestType, QuestId);
}
