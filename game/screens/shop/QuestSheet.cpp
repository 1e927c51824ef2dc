/*
 * Lists the quests of one period, pays their rewards, moves the points bar and opens the boxes
 * along it. Initialize copies the tables and calls Init, which runs again at a reset of the day or
 * week. Claiming a quest pays into the wallet; the total read from there completes boxes, and
 * their flags decide what can be claimed. The records live in QuestsData and are changed in place,
 * while the sheet keeps its own sorted list of the quests.
 */
#include "game/screens/shop/QuestSheet.h"

#include "engine/content/Templates.h"
#include "engine/interface/Tweens.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/core/ResourceSource.h"
#include "game/core/TimeConstant.h"
#include "game/core/TimeManager.h"
#include "game/player/AnalyticsEvents.h"
#include "game/player/QuestsData.h"
#include "game/player/WalletData.h"

namespace
{
constexpr int64_t POINTS_DELAY = 500;  // milliseconds that the reward needs to fly to the bar
constexpr float POINTS_TIME = 0.5f;
constexpr float QUEST_SPREAD = 0.075f;

// Adds what is lacking and removes nothing, so a repeated Init reuses the elements: with 3 there
// and a count of 5, it creates 2.
template<class Element>
void MakeElements(std::vector<Ref<Element>>& elements, size_t count, const std::string& key, SceneObject& parent)
{
    while (elements.size() < count)
        elements.push_back(Templates::Instantiate(key, &parent).Get<Element>());
}
}

DailyQuestSheet::DailyQuestSheet()
    : QuestSheet({GroupQuestType::DailyQuest, ResourceType::DailyQuestExp, Constant::TIME_OF_A_DAY_IN_SECONDS,
                  TrackingKey::DAILY_QUEST})
{
}

WeeklyQuestSheet::WeeklyQuestSheet()
    : QuestSheet({GroupQuestType::WeeklyQuest, ResourceType::WeeklyQuestExp, Constant::TIME_OF_A_WEEK_IN_SECONDS,
                  TrackingKey::WEEKLY_QUEST})
{
}

void QuestSheet::OnCreated()
{
    // The handlers are added here and not in Init, which runs at each reset and would add them
    // again, so that one tap ran them several times.
    _claimAllButton->tapped.Add([this] { OnClaimAllQuestMilestone(); });
    _closePreviewButton->tapped.Add([this] { OnClickClosePreviewMilestone(); });
}

Task<> QuestSheet::Initialize(Arguments)
{
    // Generic because the daily and weekly tables differ in type. Unless both tables are loaded,
    // the lists stay as they are, which is empty at first, and the sheet shows no quests or boxes.
    auto take = [this](auto quests, auto milestones)
    {
        if (quests && milestones)
        {
            _questConfigItems = quests->items;
            _questMilestoneConfigItems = milestones->items;
        }
    };
    auto& config = DataManager::Config();
    if (_period.IsDay())
        take(config.Loaded<DailyQuestConfig>(), config.Loaded<DailyQuestMilestoneConfig>());
    else
        take(config.Loaded<WeeklyQuestConfig>(), config.Loaded<WeeklyQuestMilestoneConfig>());

    Listen<GameStateChangedMessage>(*this,
                                    [this](auto& message)
                                    {
                                        if (message.GameStateEventType == GameStateEventType::NewDayReset ||
                                            message.GameStateEventType == GameStateEventType::NewWeekReset)
                                            Init();
                                    });
    Init();
    return {};
}

// A reward claimed on the other sheet may have advanced quests of this one.
void QuestSheet::WillEnter()
{
    SortQuests();
}

void QuestSheet::Init()
{
    // A reset can lower the points. Without this, IncQuestExpVisual would take the old, higher
    // number as already shown and leave the bar as it was.
    _currentQuestPoint = -1;
    InitTimeRemain();
    InitMilestonesData();
    SortQuests();
    InitQuestMilestoneElements();
    IncQuestExpVisual(true).Forget();
}

void QuestSheet::InitTimeRemain()
{
    _timeRemainElement->SetTimeRemain(TimeManager::Instance().EndOfThis(_period.seconds));
}

// Each row of the table has its record at the same index.
void QuestSheet::InitMilestonesData()
{
    // Equal counts keep the records, and with them what was claimed. Any other count, such as 0
    // records for 5 rows, replaces the whole list.
    if (Milestones().size() == _questMilestoneConfigItems.size())
        return;
    SharedList<UserQuestMilestoneData> milestones;
    for (auto& row : _questMilestoneConfigItems)
        milestones.push_back(std::make_shared<UserQuestMilestoneData>(row.id));
    if (_period.IsDay())
        DataManager::Local<QuestsData>().SetDailyQuestMilestones(std::move(milestones));
    else
        DataManager::Local<QuestsData>().SetWeeklyQuestMilestones(std::move(milestones));
}

// Quests to claim come first, then those nearly done, then the claimed ones.
void QuestSheet::SortQuests()
{
    // The copy shares its records with the player's data, so sorting changes the order shown and
    // not the stored one.
    _quests = Quests();
    // The lower rank comes first, and Rate() decides within a rank. A claimed quest, two
    // unfinished ones at 0.3 and 0.8 and one ready to claim are shown as ready, 0.8, 0.3, claimed.
    auto rank = [](const UserQuestData& quest) { return quest.hasClaimed ? 2 : quest.hasCompleted ? 0 : 1; };
    std::ranges::stable_sort(_quests, [&](auto& a, auto& b)
                             { return rank(*a) != rank(*b) ? rank(*a) < rank(*b) : a->Rate() > b->Rate(); });
    InitQuestElements();
}

void QuestSheet::InitQuestElements()
{
    MakeElements(_questElements, _questConfigItems.size(), _questElement, *_questParent);
    for (size_t i = 0; i < _questElements.size(); i++)
    {
        // Elements follow the sorted quests and not the table, so the row is looked up by id. An
        // element without a quest, or whose quest has no row, is hidden.
        auto row = i < _quests.size() ? std::ranges::find(_questConfigItems, _quests[i]->id, &QuestConfigItem::id)
                                      : _questConfigItems.end();
        _questElements[i]->Object().SetActive(row != _questConfigItems.end());
        if (row != _questConfigItems.end())
            _questElements[i]->Init(*row, *_quests[i],
                                    [this](int32_t id, Vec2 position) { OnClickClaimQuest(id, position); });
    }
}

void QuestSheet::InitQuestMilestoneElements()
{
    OnClickClosePreviewMilestone();
    MakeElements(_questMilestoneElements, _questMilestoneConfigItems.size(), _questMilestoneElement, *_milestoneParent);
    // A claim on one box claims all completed ones, so the id that the box passes is ignored.
    for (size_t i = 0; i < _questMilestoneElements.size(); i++)
        _questMilestoneElements[i]->Init(
            _period.IsDay(), _questMilestoneConfigItems[i], *Milestones().at(i), *_previewParent,
            [this](int32_t) { OnClaimAllQuestMilestone(); },
            [this](std::function<void()> close) { OnClickPreviewMilestone(std::move(close)); });
    _claimAllButton->SetInteractable(
        std::ranges::any_of(Milestones(), [](auto& box) { return box->hasCompleted && !box->hasClaimed; }));
}

Task<> QuestSheet::IncQuestExpVisual(bool isFirstTime)
{
    // The total is read after the wait. Two quick claims are thus shown together by the first
    // call, and the second finds nothing new.
    if (!isFirstTime)
        co_await DelayUnscaled(POINTS_DELAY, Life());
    int64_t points = DataManager::Local<WalletData>().GetResource(_period.points);
    // The starting value -1 lets a total of 0 through, so an empty bar is drawn too. The test for
    // no rows guards back() below.
    if (_currentQuestPoint >= points || _questMilestoneConfigItems.empty())
        co_return;
    _pointsNumber->UpdateText(std::max<int64_t>(_currentQuestPoint, 0), points, "", "", true);
    // The last row stands for the full bar, so it must be the one that requires most: 60 points of
    // 100 fill 0.6, and 120 are capped at 1.
    Tweens::Fill(*_pointsBar, std::min(1.0f, float(points) / float(_questMilestoneConfigItems.back().required)),
                 POINTS_TIME);
    _currentQuestPoint = points;
    // With 60 points, boxes that require 20 and 40 are completed, and one that requires 80 is left
    // alone.
    for (size_t i = 0; i < _questMilestoneConfigItems.size(); i++)
        if (points >= _questMilestoneConfigItems[i].required)
            Milestones().at(i)->hasCompleted = true;
    PlayerData::Save();
    InitQuestMilestoneElements();
}

void QuestSheet::OnClickClaimQuest(int32_t questId, Vec2 position)
{
    auto& player = DataManager::Local<QuestsData>();
    auto row = std::ranges::find(_questConfigItems, questId, &QuestConfigItem::id);
    if (row == _questConfigItems.end() || !player.GetQuestHasCompleted(_period.group, questId) ||
        player.GetQuestHasClaimed(_period.group, questId))
        return;
    player.SetQuestHasClaimed(_period.group, questId);
    Earn(row->gainResourceData, position);
    SortQuests();
    IncQuestExpVisual(false).Forget();
}

void QuestSheet::OnClaimAllQuestMilestone()
{
    std::vector<ResourceData> collected;
    // The rewards of several boxes are gathered so that they are paid and shown together. The flag
    // is set on the way, so a repeated call passes these boxes over.
    for (auto& milestone : Milestones())
    {
        if (milestone->hasClaimed || !milestone->hasCompleted)
            continue;
        milestone->hasClaimed = true;
        auto row = std::ranges::find(_questMilestoneConfigItems, milestone->id, &QuestMilestoneConfigItem::id);
        if (row != _questMilestoneConfigItems.end())
            std::ranges::copy(QuestMilestoneElement::RewardsOf(*row, _period.IsDay()), std::back_inserter(collected));
    }
    if (!collected.empty())
    {
        Earn(collected, {});
        SortQuests();
    }
    InitQuestMilestoneElements();
}

void QuestSheet::Earn(const std::vector<ResourceData>& rewards, Vec2 position)
{
    auto arrived = DataManager::Local<WalletData>().AddResource(rewards, ResourceEarnSourceType::Quest, true,
                                                                _period.earnSourceId, true);
    ToastManager::Instance().ShowToastWithVisualResource(arrived, position, QUEST_SPREAD);
}

void QuestSheet::OnClickPreviewMilestone(std::function<void()> closePreview)
{
    // The earlier preview must go before its callback is overwritten, or nothing could close it.
    // This also hides the close button, which is therefore shown last.
    OnClickClosePreviewMilestone();
    _closePreview = std::move(closePreview);
    _closePreviewButton->Object().SetActive(true);
}

void QuestSheet::OnClickClosePreviewMilestone()
{
    // The callback is taken out before it runs, so a close that leads back here can't run it
    // twice. With no preview open, just the button is hidden.
    if (auto close = std::exchange(_closePreview, nullptr))
        close();
    _closePreviewButton->Object().SetActive(false);
}

SharedList<UserQuestData>& QuestSheet::Quests() const
{
    return _period.IsDay() ? DataManager::Local<QuestsData>().DailyQuests()
                           : DataManager::Local<QuestsData>().WeeklyQuests();
}

// Callers change the player's own records through this reference, as when they set hasClaimed.
SharedList<UserQuestMilestoneData>& QuestSheet::Milestones() const
{
    return _period.IsDay() ? DataManager::Local<QuestsData>().DailyQuestMilestones()
                           : DataManager::Local<QuestsData>().WeeklyQuestMilestones();
}
