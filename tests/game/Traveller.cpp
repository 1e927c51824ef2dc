/*
 * Plays the game from outside, by clicks, key presses and waiting, and steers the journey along
 * the story. FollowStory is the outer loop: in each round it picks one plan, such as a reward, a
 * trip home, the day's trials or the current quest, and looks at the state again afterwards.
 * Played time is counted in Wait, which notes the frames in the log before it runs them. Taps end
 * with Answer, which clears away lessons, defeats and uninvited windows, and `_isInside` tells it
 * which window is his own. Where a limit is passed, GetStuck throws with the diary.
 */
#include "tests/game/Traveller.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Random.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/RectTransform.h"
#include "game/config/MiningTables.h"
#include "game/config/ModeTables.h"
#include "game/core/TimeManager.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/CameraManager.h"
#include "game/gameplay/QuestPointer.h"
#include "game/gameplay/WorldMapManager.h"
#include "game/player/LocalDataManager.h"
#include "game/player/PlayerService.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/SpriteRendererButton.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Beginning.h"
#include "tests/game/Roads.h"
#include "tests/game/Watch.h"

#include <filesystem>

namespace
{
constexpr Vec2 MIDDLE{960, 540};
constexpr float PATIENCE = 30;         // minutes without anything new
constexpr int MOST_TAPS = 20;          // on one lesson, before the traveller counts as stuck
constexpr float SOON = 0.5f;           // minutes that he waits for what must come
constexpr float BETWEEN_TRIALS = 150;  // minutes

// Decides which quests FollowStory times as errands. A hunt for five enemies counts; the same hunt
// for a single one doesn't, nor does a quest of another kind.
bool IsErrand(const QuestConfigItem& quest)
{
    using enum GameActionType;
    constexpr GameActionType ERRANDS[] = {KillEnemy, Hunt, HuntElite, GatherResource, EarnResource, OpenTreasureChest};
    return quest.required > 1 && std::ranges::find(ERRANDS, quest.questType) != std::end(ERRANDS);  // a boss is none
}
}

// The game

Traveller::Traveller(uint64_t luck, const std::string& progress)
{
    // Comes before Enter, so that what is drawn at random from the start on follows from `luck`.
    Random::Seed(luck);
    if (!progress.empty())
        TakeProgress(progress);
    Enter();
    auto& clock = TimeManager::Instance();
    // Where a mine's check point lies after the present time, the clock is set to it, so that the
    // stored progress doesn't lie in the future. Each further mine is compared with the clock
    // anew.
    for (auto mine : AllOf<MiningResourceType>())  // progress may have been stored after a long day
        if (auto last = TimeManager::ConvertToDateTime(_player.GetMiningCheckPointTime(mine)); last > clock.Time())
        {
            Clock::CountFrom(last);
            clock.TakeServerTime(0);
        }
}

void Traveller::KeepProgress(const std::string& folder)
{
    // Saving comes first, because the copy is taken from the data folder on the device. GetStuck
    // throws, so a failed save leaves the target folder as it was.
    if (!Singleton::Of<PlayerService>().SaveToDevice())
        GetStuck("nothing can be saved");
    // Deletes whatever the folder held, so that no file of earlier progress mixes with the new
    // one.
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    std::filesystem::copy(Application::Options().dataFolder, folder, std::filesystem::copy_options::recursive);
}

// Begins at the title. A new player lives through the first night.
void Traveller::Enter()
{
    // The callback holds `this`, so the traveller has to stay in place and outlive its last call.
    auto& watch = SceneObject::Create("watch").Add<Watch>();
    watch.Object().Survive();
    watch.complain = [this](Vec2 place, const std::string& fault) { Complain(place, fault); };
    LoadScene("Start");
    if (!Until([this] { return IsShown("tap_to_start"); }))
        GetStuck("the title does not let him in");
    Click("tap_to_start");
    if (!_player.HasPassedTutorialMap())
        LiveThroughTheNight();
    Arrive();
}

// Needed after each load of the map. Both maps of zones are keyed by address, and an address from
// the former scene means nothing in the new one. He has arrived when the map is active, has
// heroes, and neither cover is shown.
void Traveller::Arrive()
{
    _visited.clear();
    _inhabitants.clear();
    _isInside = false;
    auto isThere = [this]
    {
        return World::Active().name == "WorldMap" && !EntitiesManager::Instance().Heroes().empty() &&
               !IsShown("loading_cover") && !IsShown("fade");
    };
    if (!WaitFor(isThere))
        GetStuck("the team does not come");
    Wait(1);
}

// The diary, the log and his counters go on, since it is the same traveller who enters again.
void Traveller::Restart()
{
    Write("leaves the game and comes back");
    Release();
    Quit();
    Enter();
}

// The data folder goes between Quit and Enter: the running game can no longer write to it, and the
// next start finds nothing there.
void Traveller::BuyAComputer()
{
    Write("sits down at a new computer");
    Release();
    Quit();
    LoseDataFolder();
    Enter();
}

// Counts 60 frames to a second and cuts off fractions, so 0.25 seconds are 15 frames. The whole
// span is noted as what he does at its beginning. This may throw, as any wait can be the one that
// exceeds his patience.
void Traveller::Wait(float seconds, TravelLog::Doing quiet)
{
    int frames = int(seconds * 60);
    Log.Note(frames, WhatHeDoes(quiet), _wanted);
    Frames(frames);
    if (Log.MinutesWithoutNews() > PATIENCE)
        GetStuck("nothing new has happened for too long");
}

// Asks before it waits, so an event that is already there costs no time. Otherwise it asks every
// quarter of a second, for half a minute of play. The loop ends because Wait moves Minutes on.
bool Traveller::Comes(const std::function<bool()>& event)
{
    for (float late = Minutes() + SOON; !event() && Minutes() < late;)
        Wait(0.25f);
    return event();
}

// The order decides where several hold: a window or halted time hides everything else, and walking
// past enemies who are near counts as fighting. `quiet` is for when none of these holds. The
// singletons are asked for with Existing, as this also runs at the title, before there is a map.
TravelLog::Doing Traveller::WhatHeDoes(TravelLog::Doing quiet) const
{
    auto* windows = WindowNavigator::Existing();
    if (Time::Scale() == 0 || (windows && windows->IsOpenAWindowAbove()))
        return TravelLog::Doing::Reads;
    if (EntitiesManager::Existing() && !FoesAround(Team(), NEAR).empty())
        return TravelLog::Doing::Fights;
    return _isSteering ? TravelLog::Doing::Walks : quiet;
}

// The variable only has to be set to print the diary; its value doesn't matter.
void Traveller::Write(const std::string& line)
{
    auto now = fmt::format("{:5.1f} min, level {}: {}\n", Minutes(), _player.PlayerLevel(), line);
    _diary += now;
    if (getenv("DIARY"))
        fmt::print(stderr, "{}", now);
}

// For example "(team 3 of 12 5 of 10, others 1 4)": heroes 3 and 5 go along at levels 12 and 10,
// and of the others only the levels are told.
std::string Traveller::Heroes() const
{
    std::string team, others;
    for (auto& hero : _player.HeroFragments())
        if (hero->isSelected)
            team += fmt::format(" {} of {}", hero->id, hero->level);
        else
            others += fmt::format(" {}", hero->level);
    return fmt::format("(team{}, others{})", team, others);
}

void Traveller::GetStuck(const std::string& why)
{
    // Written first, so that the diary in the exception ends with the reason.
    Write(why);
    Files::CreateFolder(SourcePath("/build/failures"));
    SavePicture(SourcePath("/build/failures/Traveller.png"));
    Vec2 at = Team();
    throw std::runtime_error(fmt::format("he is stuck at ({:.1f}, {:.1f}):\n{}", at.x, at.y, _diary));
}

// The first picture that is drawn takes some 20 MB, so the journey's check of its memory may fail as well.
void Traveller::Complain(Vec2 place, const std::string& fault)
{
    Files::CreateFolder(SourcePath("/build/failures"));
    SavePicture(SourcePath(fmt::format("/build/failures/Traveller, quest {}.png", CurrentQuest())));
    // Marks the test as failed but lets the journey go on. The picture is named after the quest,
    // so a later fault in the same quest replaces it.
    ADD_FAILURE() << fmt::format("{:.1f} min, quest {}, {} ({:.1f}, {:.1f}): {}", Minutes(), CurrentQuest(),
                                 World::Active().name, place.x, place.y, fault);
}

// What shows

bool Traveller::IsShown(std::string_view name) const
{
    auto* found = World::FindObject(name);
    return found && found->IsActiveInHierarchy();
}

// The button needs a child called "news"; whether that is active is the answer.
bool Traveller::HasNews(std::string_view button) const
{
    auto* found = World::FindObject(button);
    return found && found->IsActiveInHierarchy() && found->Find("news")->IsActive();
}

// Returns only when nothing is left to answer. If the tap opens a window that he wants,
// `_isInside` must be set before, or Answer closes it with Escape.
void Traveller::Tap(Vec2 at, float seconds)
{
    Click(at);
    Wait(seconds);
    while (Answer())
        ;
}

// Does nothing and takes no time if the button isn't shown. Callers use that for buttons that are
// there only sometimes, so a loop around it needs an end of its own.
void Traveller::Tap(std::string_view name, float seconds)
{
    if (!IsShown(name))
        return;
    Click(name);
    Wait(seconds);
    while (Answer())
        ;
}

// Counts answers in a row; the first call that finds nothing sets the count back to 0. The 61st in
// a row throws, which ends loops such as `while (Answer())`.
bool Traveller::Answer()
{
    bool isAsked = AnswerOnce();
    _answers = isAsked ? _answers + 1 : 0;
    if (_answers > 60)
        GetStuck("the game does not let him go on");
    return isAsked;
}

// Handles one thing a call, lessons before defeats and defeats before windows.
bool Traveller::AnswerOnce()
{
    auto* teacher = HardTutorialPanel::Existing();
    if (teacher && teacher->IsShowing())
    {
        Listen();
        return true;
    }
    if (TakeDefeat())
        return true;
    bool isWindowOpen = WindowNavigator::Instance().IsOpenAWindowAbove();
    // With a window open, he leaves it alone if he opened it himself. With none, there is nothing
    // to do while time runs and the camera is free. Otherwise he acts below, or just waits half a
    // second if nothing can be clicked.
    if (isWindowOpen ? _isInside : Time::Scale() > 0 && !CameraManager::Instance().IsCameraViewLocked())
        return false;
    Release();
    if (isWindowOpen)  // an offer, or news
        Press(Key::Escape);
    else if (IsShown("arrow_down"))  // the view shows where the quest leads
        Click(MIDDLE);
    Wait(0.5f);
    return true;
}

void Traveller::Listen()
{
    Release();
    Wait(0.7f);
    if (IsShown("dialog"))
    {
        std::string words;
        // The joined text of all labels identifies the lesson, so each text has its own count. The
        // 21st tap on the same words throws.
        for (auto* label : Find("dialog").GetAllInChildren<Label>())
            words += label->Text() + " ";
        if (++_lessons[words] > MOST_TAPS)
            GetStuck("he is told again and again: " + words);
        Click(MIDDLE);
    }
    else if (IsShown("spot"))
        Click("spot");
    Wait(0.5f);
}

// Answer goes first, so that a lesson on top is heard before Escape is pressed. Both kinds of
// round count towards the limit.
void Traveller::CloseWindows()
{
    for (int i = 0; WindowNavigator::Instance().IsOpenAWindowAbove(); i++)
    {
        if (i > 20)
            GetStuck("a window does not close");
        if (Answer())
            continue;
        Press(Key::Escape);
        Wait(0.7f);
    }
    // From here on, a window that opens is an uninvited one again, and Answer may close it.
    _isInside = false;
}

int64_t Traveller::Has(ResourceType type) const
{
    return _player.GetResource(type);
}

// The story

int32_t Traveller::CurrentQuest() const
{
    return _player.CurrentStoryQuestId();
}

// The current quest must be among the story quests, as the result of the search is used directly.
// The shared pointer still shows this quest's state after the story has moved on, which TakeReward
// and Do rely on.
std::shared_ptr<UserQuestData> Traveller::StoryRecord() const
{
    return *std::ranges::find(_player.StoryQuests(), CurrentQuest(), [](auto& one) { return one->id; });
}

// An empty list counts as finished.
bool Traveller::HasFinishedTheStory() const
{
    return std::ranges::all_of(_player.StoryQuests(), [](auto& quest) { return quest->hasClaimed; });
}

void Traveller::TakeReward()
{
    CloseWindows();
    // Kept from before the click, because the current quest may be another one once this is
    // claimed.
    auto record = StoryRecord();
    for (float late = Minutes() + SOON; !record->hasClaimed;)
    {
        if (Minutes() > late)
            GetStuck("the story does not pay");
        if (Answer())
            continue;
        if (Find("story_quest").Find("hand")->IsActive())
            Click("story_quest");
        Wait(0.5f);
    }
}

// Near the village a little gold is enough to visit the pub. From afar, the gold has to pay for several guests.
bool Traveller::IsWorthATripHome() const
{
    // With 300 spare gold he goes home from 15 units away, but not from 25.
    return _player.IsBuildingUnlocked(BuildingType::Pub) &&
           SpareGold() >= (Roads::Length(Team(), Roads::HOME) < 20 ? 100 : 400);
}

// Both limits are checked between plans only, so a long plan may run past `untilMinute`.
void Traveller::FollowStory(int32_t untilQuest, float untilMinute)
{
    int32_t last = 0;
    while (CurrentQuest() < untilQuest && Minutes() < untilMinute && !HasFinishedTheStory())
    {
        int32_t id = CurrentQuest();
        auto quest = DataManager::Config().Find<StoryQuestConfig>(id);
        // `last` takes the new id at once, so this happens once for each quest that becomes
        // current.
        if (std::exchange(last, id) != id)
        {
            Write(fmt::format("quest {}: {} {} {}", id, ToText(quest->questType), quest->targetId, Heroes()));
            RaiseHeroes();
        }
        // The order matters: a finished quest is claimed before anything else. A defeat has to
        // lead to GrowStronger, which clears `_defeats`, because with a defeat on record Do would
        // give up at once.
        if (StoryRecord()->hasCompleted)
            TakeReward();
        else if (_defeats > 0 || IsWorthATripHome())
            GrowStronger();
        else if (id > QuestFor(GameActionType::ChallengeDungeon) && Minutes() > _nextTrials)
            SpendTheDay();
        else
        {
            // Times one attempt. One that ends in a defeat is noted too, and a quest taken up
            // several times gives several errands.
            float begun = Minutes();
            Do(*quest);
            if (IsErrand(*quest))
                Log.NoteErrand(Minutes() - begun);
        }
    }
}

void Traveller::SpendTheDay()
{
    // Set before the trials, so that the 150 minutes run from their beginning and a failed trial
    // isn't tried again sooner. Each kind is tried once a call.
    _nextTrials = Minutes() + BETWEEN_TRIALS;
    auto isLeft = [&](ChallengeType trial)
    {
        return _player.GetChallengeCountUsedTimes(trial) <
               DataManager::Config().Find<ChallengeInfoConfig>(trial)->dailyLimits;
    };
    if (isLeft(ChallengeType::Golden))
        BeatTheMimic();
    if (isLeft(ChallengeType::TowerTrial))
        Climb();
}

// Makes one attempt and may return with the quest unfinished; FollowStory then decides anew.
void Traveller::Do(const QuestConfigItem& quest)
{
    // The record is captured once and stays with this quest, while `_defeats` is read afresh at
    // each call. So a defeat also ends a hunt or a walk.
    auto isDone = [this, record = StoryRecord()] { return record->hasCompleted || _defeats > 0; };
    switch (quest.questType)
    {
    case GameActionType::KillEnemy:
    case GameActionType::Hunt:
    case GameActionType::HuntElite:
        return Hunt(quest, isDone);
    case GameActionType::GatherResource:
        return Gather(ParseEnum<ResourceType>(quest.targetId).value(), quest.required);
    case GameActionType::Recruit:
    case GameActionType::RefreshPub:
        return Recruit();
    case GameActionType::ChallengeDungeon:
        return GoDown();
    case GameActionType::ChallengeTower:
        return Climb();
    case GameActionType::OpenTreasureChest:  // a chest appears sooner or later
    case GameActionType::EarnResource:
        return Roam(isDone);
    case GameActionType::UpgradeHero:
        RaiseHeroes();
        // Raising heroes may already have fulfilled the quest; only otherwise does he gather for
        // the next level.
        if (!isDone())
            SaveForHeroes();
        return;
    case GameActionType::LevelUpTrainingGround:
        Train();
        if (!isDone())
            SaveForTraining();
        return;
    default:
        // Other quests are done where the quest pointer leads. The wait lets played time pass in
        // each round, so that the limits in FollowStory are reached even if nothing happens there.
        Open(QuestPointer::GetQuestPosition(quest));
        Wait(1);
    }
}
