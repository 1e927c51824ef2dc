/*
 * Keeps the books of a journey, counted in frames and turned into minutes for the reports. Note is
 * fed with frames and what they were used for; it adds to the totals since the last row and to the
 * list of stretches without news. NoteErrand collects how long errands took. TakeRow prints the
 * totals as a table row and starts them afresh, while stretches, errands and owned amounts are
 * kept.
 */
#include "tests/game/TravelLog.h"

#include "game/config/PlayerTables.h"
#include "game/player/LocalDataManager.h"

#include <fmt/format.h>

namespace
{
constexpr float WORTH_A_WORD = 3;  // minutes; the table leaves out what was wanted for a shorter time
constexpr ResourceType PURSES[] = {ResourceType::Gold,         ResourceType::Food,         ResourceType::Wood,
                                   ResourceType::GreenCrystal, ResourceType::PieceOfLight, ResourceType::RedCrystal};

bool OpensSomething(const QuestConfigItem& quest)
{
    using enum GameActionType;
    constexpr GameActionType NEWS[] = {UnlockMapFog, ConstructBuilding, ConstructTeleportation, SaveHero,
                                       ChallengeDungeon};
    return std::ranges::find(NEWS, quest.questType) != std::end(NEWS) || quest.targetId.starts_with("3");  // a boss
}

// Each of these numbers only ever grows, so their sum changes with any news.
int64_t CountNews()
{
    auto& player = DataManager::Local();
    int64_t news = player.PlayerLevel() + int64_t(player.HeroFragments().size());
    // Adds one for each story quest before the current one, by id, that opens something. Without
    // the loaded table the quests add nothing.
    if (auto story = DataManager::Config().GetData<StoryQuestConfig>())
        for (auto& quest : story->items)
            news += quest.id < player.CurrentStoryQuestId() && OpensSomething(quest);
    return news;
}
}

void TravelLog::Note(int frames, Doing doing, const std::string& wanted)
{
    _frames += frames;
    _hour.spent[size_t(doing)] += frames;
    if (!wanted.empty())
        _hour.wanted[wanted] += frames;
    // News must be looked for before the stretch below is updated: a changed sum begins a new
    // stretch, and the old one keeps its last length.
    if (int64_t news = CountNews(); std::exchange(_news, news) != news)
        _lastNews = _frames, _withoutNews.emplace_back();
    _withoutNews.back() = {MinutesWithoutNews(), DataManager::Local().CurrentStoryQuestId(), wanted};
    _hour.withoutNews = std::max(_hour.withoutNews, MinutesWithoutNews());
    for (auto type : PURSES)
    {
        // Only the difference since the last note is seen: gaining 50 and paying 30 in between
        // counts as 20 earned. A fall from 100 to 70 adds 30 to what was spent.
        int64_t owned = DataManager::Local().GetResource(type), before = std::exchange(_owned[type], owned);
        (owned > before ? _hour.purses[type].earned : _hour.purses[type].spent) += std::abs(owned - before);
    }
}

void TravelLog::NoteErrand(float minutes)
{
    _errands.push_back({minutes, DataManager::Local().CurrentStoryQuestId()});
}

TravelLog::Stretch TravelLog::Longest(const std::vector<Stretch>& stretches)
{
    return stretches.empty() ? Stretch{} : std::ranges::max(stretches, {}, &Stretch::minutes);
}

float TravelLog::MeanErrand() const
{
    float sum = 0;
    for (auto& errand : _errands)
        sum += errand.minutes;
    return _errands.empty() ? 0 : sum / float(_errands.size());
}

std::string TravelLog::LongOnes() const
{
    std::string text;
    for (auto& [kind, stretches, least] :
         {std::tuple("errand", &_errands, 5.0f), std::tuple("nothing new", &_withoutNews, 10.0f)})
        for (auto& stretch : *stretches)
            if (stretch.minutes >= least)
                text += fmt::format("{}: {}\n", kind, stretch.ToText());
    return text;
}

std::string TravelLog::Stretch::ToText() const
{
    return fmt::format("{:.1f} min (quest {}{}{})", minutes, quest, wanted.empty() ? "" : ", for ", wanted);
}

std::string TravelLog::TableHead()
{
    // The columns must stay in the order in which TakeRow fills them, with one column for each of
    // PURSES.
    std::string head =
        "| h | Quest, level | Falls | Nothing new | Walking / fighting / gathering / waiting / windows | "
        "Wanted |";
    for (auto type : PURSES)
        head += fmt::format(" {} + / - / left |", ToText(type));
    return head + " Pieces of heroes left |";
}

std::string TravelLog::TakeRow()
{
    // Takes the totals and leaves empty ones, so each row covers the time since the previous call.
    auto hour = std::exchange(_hour, {});
    _mostDefeats = std::max(_mostDefeats, hour.defeats);
    auto row =
        fmt::format("| {:.1f} | {}, {} | {} | {:.0f} |", Minutes() / 60, DataManager::Local().CurrentStoryQuestId(),
                    DataManager::Local().PlayerLevel(), hour.defeats, hour.withoutNews);
    for (const char* between = " "; int frames : hour.spent)
        row += fmt::format("{}{:.0f}", std::exchange(between, " / "), ToMinutes(frames));
    row += " |";
    // The first entry gets the space and later ones the comma, because exchange returns the old
    // separator and stores the next. Entries that are too short are skipped before that, so they
    // leave no stray comma.
    for (const char* between = " "; auto& [what, frames] : hour.wanted)
        if (float minutes = ToMinutes(frames); minutes >= WORTH_A_WORD)
            row += fmt::format("{}{} {:.0f}", std::exchange(between, ", "), what, minutes);
    row += " |";
    for (auto type : PURSES)
        row += fmt::format(" {} / {} / {} |", hour.purses[type].earned, hour.purses[type].spent, _owned[type]);
    int64_t pieces = 0;
    for (auto& hero : DataManager::Local().HeroFragments())
        pieces += hero->fragmentsCount;
    return row + fmt::format(" {} |", pieces);
}
