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
struct UserHeroFragmentData;
struct UserQuestData;

// Plays the valley as a sensible person does: with the stick, and by taps on what is visible. The traveller gets
// nothing for free. He follows one plan at a time, but reacts to whatever comes up meanwhile. He fights enemies whom he
// can beat, rests when his team is hurt, and spends what he has on his team.
//
//     Traveller traveller;
//     traveller.Open(WorldMapManager::Instance().GetFogGatePosition("1_2", "1"));  // gathers the price first
//     traveller.FollowStory(10);
//
// If the traveller gets stuck, or sees nothing new for half an hour, he throws an exception with his diary: what he
// did, and when. DIARY=1 prints the diary while he plays. A Watch goes with him: what it sees fails the test.
class Traveller : public OnlinePlay
{
public:
    explicit Traveller(uint64_t luck = 1, const std::string& progress = "");
    void KeepProgress(const std::string& folder);  // for another traveller who begins there
    void Restart();                                // closes the game and starts it again
    void BuyAComputer();                           // starts the game there, without any progress

    void FollowStory(int32_t untilQuest, float untilMinute = INFINITY);  // until that quest is the current one
    int32_t CurrentQuest() const;
    bool HasFinishedTheStory() const;

    void WalkTo(Vec2 place, float near = 1);
    void Gather(ResourceType type, int64_t amount);                 // until he owns that amount
    void Open(Vec2 gate);                                           // pays what the gate's sign asks for
    void Teleport(const std::string& from, const std::string& to);  // by the portals built there
    bool OpenChest();                                               // if one is near
    void Rest();                                                    // at the nearest place

    // Trials, from their windows until the traveller is back in the valley
    void GoDown();  // into a dungeon, with his first scroll
    void Climb();   // the next floor of the first tower
    void BeatTheMimic();

    // At home
    void GrowStronger();  // does all of these, as far as his resources go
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
    void Visit(const char* house, const char* window);  // until the window is open
    void Visit(Vec2 place, const char* window);

    Vec2 Team() const;                               // the leader's place
    float Minutes() const { return Log.Minutes(); }  // played so far
    std::string Diary() const { return _diary; }

    TravelLog Log;

private:
    using Foes = std::vector<std::shared_ptr<EnemyModel>>;
    struct Prey  // enemies, trees or crystals
    {
        std::vector<std::string> ids;
        std::string part = "";    // of the valley; anywhere if empty
        bool isElite = false;     // only those
        bool teachesHim = false;  // only enemies who do
    };
    static constexpr float NEAR = 6;     // units: enemies this near want to fight
    static constexpr float COMPANY = 7;  // units: enemies this near to a fight join it
    static constexpr float DARE = 1.6f;  // share of the team's health that a fight may cost for him to begin it

    void Enter();
    void Arrive();
    void LiveThroughTheNight();
    void SeeItThrough();
    void SignIn();
    void TakeOn(std::initializer_list<const char*> way);  // by tapping these buttons one after the other
    void Wait(float seconds, TravelLog::Doing quiet = TravelLog::Doing::Waits);  // noted if nothing happens
    bool Comes(const std::function<bool()>& event);                              // soon
    TravelLog::Doing WhatHeDoes(TravelLog::Doing quiet) const;
    void Write(const std::string& line);
    std::string Heroes() const;  // levels of all heroes
    [[noreturn]] void GetStuck(const std::string& why);
    void Complain(Vec2 place, const std::string& fault);  // and goes on

    // These come before any plan. Each returns whether it took time.
    bool Answer();  // lessons, defeats and windows
    bool AnswerOnce();
    void Listen();  // to a lesson; gets stuck if the same one never ends
    bool TakeDefeat();
    bool GetUp();
    bool Fight(float dare = INFINITY);  // enemies who have come close, if the expected loss is below `dare`
    bool Dodge(const Foes& foes);       // leads the team out of a boss's marks
    void TimeBoss(const Foes& foes);
    bool Attend() { return Answer() || Fight(); }
    bool AttendOnTheWay(Vec2 goal);

    Vec2 Front() const;
    Vec2 NextStep(Vec2 place);
    static Vec2 FindCorner(Vec2 front, Vec2 place);
    void Steer(Vec2 towards);
    void Release();
    void TakePortals(Vec2 goal);  // if they shorten the way
    void TakeOwnPortal(bool isAtHome, Vec2 exit);
    bool IsLetIn(Vec2 place, const char* window);
    bool PressSign(Vec2 place, std::string_view button);  // on the sign at that place

    static Foes FoesAround(Vec2 place, float distance);
    static float LossAgainst(Foes foes);    // expected loss, as a share of the team's health
    bool IsHurt(float least = 0.5f) const;  // the team has less than this share of its health
    bool IsNearlyAt(Vec2 place) const;
    std::shared_ptr<EntityModel> Nearest(const Prey& prey, float dare) const;
    Vec2 Haunt(const Prey& prey);                                 // where they live
    void Seek(const Prey& prey, std::function<bool()> isEnough);  // beats, chops or mines them
    void Hunt(const QuestConfigItem& quest, std::function<bool()> isEnough);
    void Practise();                            // on weaker ones, and uses what it brings
    void Roam(std::function<bool()> isEnough);  // and fight whoever teaches him something

    std::shared_ptr<UserQuestData> StoryRecord() const;  // of the current quest
    void Do(const QuestConfigItem& quest);
    int32_t NextLesson(SkillTreeBranchType branch) const;
    bool CanLearn(SkillTreeBranchType branch) const;  // and pay for it
    bool TakeLesson(SkillTreeBranchType branch);
    void SaveForTraining();
    void SaveForHeroes();
    void SpendTheDay();  // on the trials that are left today
    void TakeReward();
    bool IsWorthATripHome() const;
    void CloseWindows();
    void Tap(Vec2 at, float seconds = 0.7f);  // and reacts to what follows
    void Tap(std::string_view name, float seconds = 0.7f);
    bool IsShown(std::string_view name) const;
    bool HasNews(std::string_view button) const;  // a red mark
    int64_t Has(ResourceType type) const;
    int64_t SpareGold() const;
    bool IsTooDear(const UserHeroFragmentData& hero) const;

    LocalDataManager& _player = DataManager::Local();
    int _defeats = 0, _flights = 0;        // since the traveller last grew stronger
    int32_t _tooHard = 0;                  // the last quest for which he was too weak
    int64_t _items = 0;                    // how many he had when he last looked at them
    int _answers = 0;                      // in a row
    float _lastBlow = 0, _lastHealth = 0;  // when enemies nearby last lost health, and how much they had
    float _lastPeace = 0;                  // when no enemy was near
    std::shared_ptr<EnemyModel> _boss;     // whom he fights
    float _bossSince = 0;
    Attention _attention;
    int _approaches = 0;                  // since the last blow
    std::weak_ptr<EntityModel> _givenUp;  // beside which he has stood for nothing
    float _givenUpAt = 0;
    Vec2 _goal, _corner;  // his destination, and the next corner on the way there
    float _decided = 0;
    bool _isSteering = false;
    Vec2 _thumb;  // where he put it down: not on a sign, for that would open
    int _stepsInPlace = 0;
    bool _isPractising = false;
    bool _isGrowing = false;  // GrowStronger runs, and must not begin again
    bool _isTakingPortals = false;
    float _nextTrials = 0;
    std::string _wanted;                    // what he gathers now
    std::map<std::string, int> _lessons;    // taps on each of them
    bool _isInside = false;                 // he has opened a window himself
    float _nextLook = 0;                    // when he looks for a chest again
    std::map<const void*, float> _visited;  // when he was last in each zone
    std::map<const void*, std::vector<SpawnedMapZoneInfo>> _inhabitants;
    std::string _diary;
};
