#pragma once

#include "game/ui/Sheet.h"

// The quests of the day and of the week, a tab each.
class QuestModal : public SheetContainerModal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;

private:
    static constexpr int32_t DAILY_QUEST_SHEET_INDEX = 0, WEEKLY_QUEST_SHEET_INDEX = 1;

    std::vector<std::string> SheetDictionary() const override;
    static void TrackingInQuestModal(int32_t index);
};
