/*
 * Shows quests, a bar of points and the boxes on it, with the same code for a day and a week. The
 * two subclasses differ just in the Period that they hand to the constructor. Init can run
 * repeatedly and fills everything from the player's data; the claim methods change that data and
 * then refresh the quests and boxes.
 */
#pragma once

#include "game/screens/shop/QuestElement.h"
#include "game/screens/shop/QuestMilestoneElement.h"
#include "game/ui/NumberCounter.h"
#include "game/ui/Sheet.h"
#include "game/ui/TimeRemainElement.h"

// The quests of a day or a week, with the boxes that their points open. New quests also appear while the sheet is open.
class QuestSheet : public Sheet<>
{
public:
    Task<> Initialize(Arguments args) override;
    void WillEnter() override;

    FIELDS_OF(Sheet, _questElement, _questMilestoneElement, _questParent, _milestoneParent, _previewParent, _pointsBar,
              _claimAllButton, _closePreviewButton, _pointsNumber, _timeRemainElement)

protected:
    // The difference between the two sheets.
    struct Period
    {
        GroupQuestType group;
        ResourceType points;
        int64_t seconds;
        const char* earnSourceId;

        // Any group but DailyQuest counts as the week, so a third period would need more than
        // another Period value.
        bool IsDay() const { return group == GroupQuestType::DailyQuest; }
    };
    explicit QuestSheet(Period period) : _period(period) {}

    void OnCreated() override;

private:
    void Init();
    void InitTimeRemain();
    void InitMilestonesData();
    void SortQuests();
    void InitQuestElements();
    void InitQuestMilestoneElements();
    // Waits before it shows new points, except the first time, and completes the boxes that the
    // points reach.
    Task<> IncQuestExpVisual(bool isFirstTime);

    void OnClickClaimQuest(int32_t questId, Vec2 position);
    void OnClaimAllQuestMilestone();
    void OnClickPreviewMilestone(std::function<void()> closePreview);
    void OnClickClosePreviewMilestone();

    void Earn(const std::vector<ResourceData>& rewards, Vec2 position);
    SharedList<UserQuestData>& Quests() const;
    SharedList<UserQuestMilestoneData>& Milestones() const;

    const Period _period;
    std::string _questElement, _questMilestoneElement;  // templates
    Ref<SceneObject> _questParent, _milestoneParent, _previewParent;
    Ref<Image> _pointsBar;
    Ref<Button> _claimAllButton, _closePreviewButton;
    Ref<NumberCounter> _pointsNumber;
    Ref<TimeRemainElement> _timeRemainElement;

    std::vector<QuestConfigItem> _questConfigItems;
    std::vector<QuestMilestoneConfigItem> _questMilestoneConfigItems;
    SharedList<UserQuestData> _quests;  // in the order shown
    std::vector<Ref<QuestElement>> _questElements;
    // One for each row of the table, at the same index as the row and its record.
    std::vector<Ref<QuestMilestoneElement>> _questMilestoneElements;
    // Closes the preview that is open; empty while there is none.
    std::function<void()> _closePreview;
    int64_t _currentQuestPoint = -1;  // last number shown; -1: none yet
};

class DailyQuestSheet : public QuestSheet
{
public:
    DailyQuestSheet();
};

class WeeklyQuestSheet : public QuestSheet
{
public:
    WeeklyQuestSheet();
};
