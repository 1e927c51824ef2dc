#pragma once

#include "game/config/PlayerTables.h"
#include "game/core/DateTime.h"
#include "game/entities/CharacterModel.h"
#include "game/gameplay/MapZone.h"
#include "game/player/DataManager.h"

#include "tests/game/Marks.h"
#include "tests/game/TravelLog.h"
#include "tests/game/player/Online.h"

enum class SkillTreeBranchType : int32_t;
struct UserQuestData;

// Plays the valley as a sensible person does: by the stick, and by taps on what shows. Nothing is given to him. He does
// one thing at a time, but answers whatever comes up meanwhile; he fights whom he can beat, rests when his team is
// hurt, and spends what he has on it.
//
//     Traveller traveller;
//     traveller.Open(WorldMapManager::Instance().GetFogGatePosition("1_2", "1"));  // gathers what it costs
//     traveller.FollowStory(10);
//
// Who can't go on, or has seen nothing new for half an hour, throws his diary: what he did, and when. DIARY=1 prints it
// as he goes.
class Traveller : public OnlinePlay
{
public:
    explicit Traveller(uint64_t luck = 1, const std::string& progress = "");
    void KeepProgress(const std::string& folder);  // for another one who begins there
    void Restart();                                // closes the game and comes back
    void BuyAComputer();                           // and begins there, without any of his progress

    void FollowStory(int32_t untilQuest, float untilMinute = INFINITY);  // until that one comes next
    int32_t CurrentQuest() const;
    bool HasFinishedTheStory() const;

    void WalkTo(Vec2 place, float near = 1);
    void Gather(ResourceType type, int64_t amount);                                  // until he has so much
    void Seek(const std::vector<std::string>& ids, std::function<bool()> isEnough);  // and beat, chop or mine
    void Open(Vec2 gate);                                                            // pays what its sign asks for
    void Teleport(const std::string& from, const std::string& to);                   // by the portals built there
    bool OpenChest();                                                                // if there is one near
    void Rest();                                                                     // where it is nearest

    // Trials, from their windows until he is back
    void GoDown();  // into a dungeon, with the first scroll he has
    void Climb();   // the next floor of the first tower
    void BeatTheMimic();

    // At home
    void GrowStronger();  // all of these, as far as his means go
    void Recruit();
    void RaiseHeroes();
    void Train();
    void LookAfterMines();
    void Dress();
    void ChooseTeam();
    void ClaimQuests();
    void TakePresents();
    void SaveToTheCloud();
    void LoadFromTheCloud();
    void Visit(const char* house, const char* window);  // until that is open
    void Visit(Vec2 place, const char* window);

    Vec2 Team() const;                               // where its leader is
    float Minutes() const { return Log.Minutes(); }  // played so far
    std::string Diary() const { return _diary; }

    TravelLog Log;

private:
    using Foes = std::vector<std::shared_ptr<EnemyModel>>;
    static constexpr float NEAR = 6;     // so close somebody wants to fight
    static constexpr float COMPANY = 7;  // who sees a friend fight comes along
    static constexpr float DARE = 1.6f;  // begins a fight that may cost so much of the team's health

    void Enter();
    void Arrive();
    void LiveThroughTheNight();
    void SeeItThrough();
    void SignIn();
    void TakeOn(std::initializer_list<const char*> way);                         // by what is to be tapped
    void Wait(float seconds, TravelLog::Doing quiet = TravelLog::Doing::Waits);  // what he does when nobody comes
    void SetTheClock();
    TravelLog::Doing WhatHeDoes(TravelLog::Doing quiet) const;
    void Write(const std::string& line);
    std::string Heroes() const;  // their levels
    [[noreturn]] void GetStuck(const std::string& why);

    // What comes before any plan. Each says whether it took time.
    bool Answer();  // what the game wants to be looked at first
    bool AnswerOnce();
    void Listen();  // to a lesson; the same one all over again is no lesson
    bool TakeDefeat();
    bool Fight(float dare = INFINITY);  // whoever has come close, if it costs no more of the team's health
    bool Dodge(const Foes& foes);       // a boss's blow
    void TimeBoss(const Foes& foes);
    bool Attend() { return Answer() || Fight(); }
    bool AttendOnTheWay(Vec2 goal);

    Vec2 Front() const;
    Vec2 NextStep(Vec2 place);
    static Vec2 FindCorner(Vec2 front, Vec2 place);
    void Steer(Vec2 towards);
    void Release();
    void TakePortals(Vec2 goal);  // if there are any on the way
    void TakeOwnPortal(bool isAtHome, Vec2 exit);
    bool IsLetIn(Vec2 place, const char* window);
    bool PressSign(Vec2 place, std::string_view button);  // that hangs there

    static Foes FoesAround(Vec2 place, float distance);
    static float LossAgainst(Foes foes);    // share of the team's health that they will cost
    bool IsHurt(float least = 0.5f) const;  // has less than this share of its health
    std::shared_ptr<EntityModel> Nearest(const std::vector<std::string>& ids, float dare) const;
    Vec2 Haunt(const std::vector<std::string>& ids);  // where they live
    void Practise();                                  // on weaker ones, and uses what it brings
    void Roam(std::function<bool()> isEnough);        // and fight whoever teaches him something
    void SeekElites(std::function<bool()> isEnough);  // of any kind

    std::shared_ptr<UserQuestData> StoryRecord() const;  // of the current quest
    void Do(const QuestConfigItem& quest);
    int32_t NextLesson(SkillTreeBranchType branch) const;
    bool CanLearn(SkillTreeBranchType branch) const;  // and pay it
    bool TakeLesson(SkillTreeBranchType branch);
    void SaveForTraining();
    void SaveForHeroes();
    void SpendTheDay();  // on trials: there are a few a day
    void TakeReward();
    bool IsWorthATripHome() const;
    void CloseWindows();
    void Tap(Vec2 at, float seconds = 0.7f);  // and look what comes of it
    void Tap(std::string_view name, float seconds = 0.7f);
    bool IsShown(std::string_view name) const;
    bool HasNews(std::string_view button) const;  // a red mark
    int64_t Has(ResourceType type) const;
    int64_t SpareGold() const;

    LocalDataManager& _player = DataManager::Local();
    DateTime _begun = DeviceNow();
    int _defeats = 0;  // since he last grew stronger
    int _flights = 0;
    int64_t _items = 0;                    // that he has looked at
    int _answers = 0;                      // one after the other
    float _lastBlow = 0, _lastHealth = 0;  // of his foes
    float _lastPeace = 0;                  // when nobody was near
    std::shared_ptr<EnemyModel> _boss;     // whom he fights
    float _bossSince = 0;
    Attention _attention;
    int _approaches = 0;  // since then
    Vec2 _goal, _corner;  // where he goes, and where he has to turn on the way
    float _decided = 0;
    bool _isSteering = false;
    Vec2 _thumb;  // where he put it down: not on a sign, for that would open
    int _stepsInPlace = 0;
    bool _isAfterElites = false;
    bool _isPractising = false;
    bool _isGrowing = false;  // one plan at a time: who is at it does not begin again
    bool _isTakingPortals = false;
    float _nextTrials = 0;
    std::string _wanted;                    // what he goes for
    std::map<std::string, int> _lessons;    // taps on each
    bool _isInside = false;                 // at a window that he opened himself
    float _nextLook = 0;                    // for a chest
    std::map<const void*, float> _visited;  // zones, and when
    std::map<const void*, std::vector<SpawnedMapZoneInfo>> _inhabitants;
    std::string _diary;
};
