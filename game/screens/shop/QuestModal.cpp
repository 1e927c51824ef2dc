/*
 * Names the two sheets of the quest window and tracks a switch to either. The order of the names
 * has to match the sheet indexes, daily 0 and weekly 1.
 */
#include "game/screens/shop/QuestModal.h"

#include "game/core/GameExtensions.h"
#include "game/player/FirebaseManager.h"
#include "game/ui/PerfectButton.h"

std::vector<std::string> QuestModal::SheetDictionary() const
{
    return {"prefab_sheet_daily_quest", "prefab_sheet_weekly_quest"};
}

Task<> QuestModal::Initialize(std::shared_ptr<ModalData> modalData)
{
    co_await SheetContainerWindow::Initialize(modalData);
    // The base's Initialize comes first, since its tabs are used here. A tab that is switched off
    // isn't reported.
    for (int32_t i : {DAILY_QUEST_SHEET_INDEX, WEEKLY_QUEST_SHEET_INDEX})
        _tabs.at(size_t(i))->changed.Add(
            [i](bool isOn)
            {
                if (isOn)
                    TrackingInQuestModal(i);
            });
}

void QuestModal::TrackingInQuestModal(int32_t index)
{
    FirebaseManager::TrackButtonClick(
        GameExtensions::ToTrackingFormat(ButtonSourceType::DailyQuest),
        GameExtensions::ToTrackingFormat(index == DAILY_QUEST_SHEET_INDEX ? ButtonType::Daily : ButtonType::Weekly), 0);
}
