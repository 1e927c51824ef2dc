#pragma once

#include "game/config/PlayerTables.h"
#include "game/entities/EntityModel.h"
#include "game/player/LocalDataManager.h"

#include "tests/Play.h"

// Plays the valley as a person does: by the stick, and by taps on what shows. Nothing is given to him, and he does one
// thing at a time; whatever the game shows him meanwhile, he answers.
//
//     Traveller traveller;
//     traveller.Open(WorldMapManager::Instance().GetFogGatePosition("1_2", "1"));  // gathers what it costs
//     traveller.FollowStory(10);
//
// Who can't go on throws his diary: what he did, and when.
class Traveller : public Play
{
public:
    Traveller() { Enter(); }
    void Restart();  // closes the game and comes back

    void FollowStory(int32_t untilQuest);  // until that one comes next
    int32_t CurrentQuest() const { return _player.CurrentStoryQuestId(); }

    void WalkTo(Vec2 place, float near = 1);
    void Gather(ResourceType type, int64_t amount);                                  // until he has so much
    void Seek(const std::vector<std::string>& ids, std::function<bool()> isEnough);  // and beat, chop or mine
    void Open(Vec2 gate);                                                            // pays what its sign asks for

    // At home
    void Recruit();                                     // as many as there is gold for
    void RaiseHeroes();                                 // as far as food and fragments go
    void Train();                                       // what the training ground has for him
    void Visit(const char* house, const char* window);  // until that is open

    float Minutes() const { return _frames / 3600.0f; }  // played so far
    std::string Diary() const { return _diary; }

private:
    void Enter();
    void Wait(float seconds);
    void Write(const std::string& line);
    [[noreturn]] void GetStuck(const std::string& why);

    void Do(const QuestConfigItem& quest);
    void TakeReward();
    bool Answer();  // what the game wants to be looked at first; false when there is nothing
    bool AnswerOnce();
    void CloseWindows();
    void RestWhenHurt();
    void GrowStronger();

    Vec2 Team() const;
    Vec2 NextStep(Vec2 place) const;
    void Steer(Vec2 towards);
    void Release();
    std::shared_ptr<EntityModel> Nearest(const std::vector<std::string>& ids) const;
    Vec2 Haunt(const std::vector<std::string>& ids);  // where they live
    bool IsShown(std::string_view name);
    int64_t Has(ResourceType type) const { return _player.GetResource(type); }

    LocalDataManager& _player = DataManager::Local();
    int _frames = 0;
    int _defeats = 0;
    int _answers = 0;  // one after the other
    bool _isSteering = false;
    bool _isAfterElites = false;
    bool _isInside = false;                 // at a window that he opened himself
    std::map<const void*, float> _visited;  // zones, and when
    std::string _diary;
};
