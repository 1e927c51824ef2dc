#pragma once

#include "game/core/ResourceData.h"

#include <map>
#include <string>
#include <vector>

// What a player's hours are made of: how he spends them, what he earns, what he goes for, and how long he waits for
// news. News are what opens something: fogs, houses, portals, captives, bosses, dungeons, heroes and player levels.
// Errands are hunts, chests and whatever else he brings home.
class TravelLog
{
public:
    enum class Doing {
        Walks,
        Fights,
        Gathers,
        Waits,
        Reads,  // windows and lessons
        Count
    };

    void Note(int frames, Doing doing, const std::string& wanted);
    void NoteDefeat() { _hour.defeats++, _defeats++; }
    void NoteErrand(float minutes);

    float Minutes() const { return ToMinutes(_frames); }
    float MinutesWithoutNews() const { return ToMinutes(_frames - _lastNews); }

    // TakeRow describes the time since the last row, as a row of a table.
    static std::string TableHead();
    std::string TakeRow();

    int Defeats() const { return _defeats; }
    int MostDefeats() const { return _mostDefeats; }  // in one row

    struct Stretch
    {
        float minutes = 0;
        int32_t quest = 0;
        std::string wanted = "";
        std::string ToText() const;
    };
    Stretch LongestWithoutNews() const { return Longest(_withoutNews); }
    Stretch LongestErrand() const { return Longest(_errands); }  // for the story
    float MeanErrand() const;
    std::string LongOnes() const;  // errands of five minutes or more, and waits of ten

private:
    struct Purse
    {
        int64_t earned = 0, spent = 0;
    };
    struct Hour
    {
        int defeats = 0, spent[size_t(Doing::Count)]{};
        float withoutNews = 0;
        std::map<std::string, int> wanted;
        std::map<ResourceType, Purse> purses;
    };

    static float ToMinutes(int frames) { return float(frames) / 3600; }
    static Stretch Longest(const std::vector<Stretch>& stretches);

    Hour _hour;
    int _frames = 0, _lastNews = 0;
    std::vector<Stretch> _withoutNews, _errands;  // the last without news goes on
    int64_t _news = 0;
    int _defeats = 0, _mostDefeats = 0;
    std::map<ResourceType, int64_t> _owned;
};
