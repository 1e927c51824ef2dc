/*
 * Parses the text of a piece into settings, voices, chords and sections, then turns the sections
 * into a flat list of notes timed in beats. The constructor reads row by row and makes sure that
 * the played sections exist and have chords, which Notes relies on. Notes follows the play order:
 * Words and Spread divide bars into timed words, and Read makes notes of them, asking PitchOf for
 * pitches. What a voice carries from section to section, its marks and last pitch, is kept in a
 * Line. Words are views into the stored bars, which must stay unchanged meanwhile.
 */
#include "tools/sounds/Score.h"

#include "engine/base/Text.h"

#include <algorithm>
#include <span>
#include <stdexcept>

namespace
{
constexpr double CLOSE = 0.001;  // beats; a smaller difference doesn't count
constexpr int DRUM = 60;         // the pitch of a drum, which is played as it is

int Semitone(std::string_view note)
{
    // Rounds to the nearest semitone: 220 hertz gives 12 * -1 + 69 = 57.
    return int(std::lround(12 * std::log2(::PitchOf(note) / 440))) + 69;
}

std::vector<std::string_view> WordsOf(std::string_view text)
{
    // The words must stay views into `text`, not copies, because ReadLine and Spread measure
    // positions by their addresses.
    auto words = Split(text, ' ');
    std::erase(words, "");
    return words;
}

// A mark like "60%" gives the loudness from there on.
bool IsMark(std::string_view word)
{
    return word.ends_with('%');
}

// Between two marks, the loudness changes evenly.
struct Mark
{
    double at, loud;
};
double LoudnessAt(const std::vector<Mark>& marks, double at)
{
    if (marks.empty())
        return 1;
    auto next = std::find_if(marks.begin(), marks.end(), [&](auto& mark) { return mark.at > at; });
    // Before the first mark its loudness already holds, and after the last mark that one stays.
    if (next == marks.begin() || next == marks.end())
        return next == marks.begin() ? marks.front().loud : marks.back().loud;
    // `next` lies after `at` and `last` doesn't, so the divisor is never zero. With 60% at beat 0
    // and 100% at beat 4, beat 1 gets 0.6 + 0.4 * 1 / 4 = 0.7.
    auto last = next - 1;
    return last->loud + (next->loud - last->loud) * (at - last->at) / (next->at - last->at);
}
}

struct Score::Word
{
    double start, length;  // beats
    std::string_view text;
};

struct Score::Line
{
    std::vector<Mark> marks;
    int last = DRUM;  // a note without an octave is the one nearest to the last note
};

Score::Score(const Kit& kit, const std::string& name, const std::string& only) : _kit(kit)
{
    std::string text = kit.Score(name);
    // Kept from row to row, so voices go to the section opened last. The pointer stays valid
    // because a map doesn't move its elements when others are added.
    Section* section = nullptr;
    int number = 0;
    for (auto row : Split(text, '\n'))
    {
        // Counted before blank rows and remarks are skipped, so that errors name the true row.
        number++;
        try
        {
            if (!Trim(row).empty() && !row.starts_with('#'))
                ReadLine(row, section);
        }
        catch (const std::exception& error)
        {
            throw std::runtime_error(name + ".txt:" + std::to_string(number) + ": " + error.what());
        }
    }
    if (!only.empty())
        _order = {only};
    // Notes looks sections up with at() and takes their chords for granted, so a missing one has
    // to fail here.
    for (auto& part : _order)
        if (!_sections.contains(part) || _sections[part]["chords"].empty())
            throw std::runtime_error(name + ".txt: no section \"" + part + "\" with chords");
}

void Score::ReadLine(std::string_view row, Section*& section)
{
    auto words = WordsOf(row);
    std::string_view word = words[0];
    auto number = [&] { return std::stod(std::string(words.at(1))); };
    auto isVoice = [&] { return std::any_of(_voices.begin(), _voices.end(), [&](auto& v) { return v.name == word; }); };
    if (word == "tempo")
        _tempo = number();
    else if (word == "beats")
        _beats = number();
    else if (word == "swing")
        _swing = number();
    else if (word == "sway")
        _sway = number();
    else if (word == "once")
        _once = true;
    else if (word == "play")
        _order.assign(words.begin() + 1, words.end());
    else if (word == "voice")
        _voices.push_back({std::string(words.at(1)), Layer(row.substr(size_t(words.at(2).data() - row.data())))});
    else if (word == "chord")
        for (auto note : std::span(words).subspan(2))
            _chords[std::string(words[1])].push_back(Semitone(note));
    else if (word == "section")
        section = &_sections[std::string(words.at(1))];
    else if (section && (word == "chords" || isVoice()))
    {
        // A further row for the same voice in a section adds bars to those it has.
        Bars& bars = (*section)[std::string(word)];
        ReadBars(row.substr(size_t(word.data() + word.size() - row.data())), bars);
        // The bars must repeat evenly under the chords read so far: 8 chords take 1, 2, 4 or 8
        // bars, but not 3. The row of chords itself passes, being compared with its own length.
        if (size_t chords = (*section)["chords"].size(); chords % bars.size())
            throw std::invalid_argument(std::to_string(bars.size()) + " bars do not fit " + std::to_string(chords) +
                                        " chords");
    }
    else
        throw std::invalid_argument("no voice is called \"" + std::string(word) + "\"");
}

void Score::ReadBars(std::string_view text, Bars& bars)
{
    for (auto bar : Split(text, '|'))
    {
        std::string written;
        // In "60% c d | 80% %", the second bar becomes "80% c d": the notes return, the old mark
        // doesn't. Since "%" is replaced here, Read never takes it for a mark without a number.
        for (auto part : WordsOf(bar))
            if (part != "%")
                written += std::string(part) + " ";
            else if (!bars.empty())  // the bar before once more, without its marks
                for (auto again : WordsOf(bars.back()))
                    if (!IsMark(again))
                        written += std::string(again) + " ";
        bars.push_back(written);
    }
}

// Notes

// The words of a bar share its time evenly; those in ( ) share the time of one; marks like 60% take none.
void Score::Spread(std::string_view bar, double start, double length, std::vector<Word>& to)
{
    std::vector<std::string_view> parts;
    for (auto word : WordsOf(bar))
    {
        std::string_view open = parts.empty() ? "" : parts.back();
        // Splitting at spaces has torn groups apart. While a bracket is open, the last part is
        // stretched to the end of this word, which works because both are views into the same bar.
        if (std::count(open.begin(), open.end(), '(') > std::count(open.begin(), open.end(), ')'))
            parts.back() = {open.data(), size_t(word.data() + word.size() - open.data())};
        else
            parts.push_back(word);
    }
    // With 4 beats, "a (b c)" has two parts of 2 beats; the group is spread again, so b and c get
    // 1 beat each.
    double step = length / double(parts.size() - size_t(std::count_if(parts.begin(), parts.end(), IsMark)));
    for (auto part : parts)
    {
        if (part.starts_with('('))
            Spread(part.substr(1, part.size() - 2), start, step, to);
        else
            to.push_back({start, step, part});
        start += IsMark(part) ? 0 : step;
    }
}

// The words of `count` bars; if fewer are written, they are repeated.
std::vector<Score::Word> Score::Words(const Bars& bars, size_t count, double start) const
{
    std::vector<Word> words;
    // With 4 chords and 2 written bars, the bars are taken in the order 0, 1, 0, 1.
    for (size_t bar = 0; bar < count; bar++)
        Spread(bars[bar % bars.size()], start + double(bar) * _beats, _beats, words);
    return words;
}

int Score::PitchOf(std::string_view tone, std::string_view chord, Line& line) const
{
    if (std::isdigit(tone[0]))
    {
        auto known = _chords.find(std::string(chord));
        if (known == _chords.end())
            throw std::invalid_argument("no chord is called \"" + std::string(chord) + "\"");
        // Notes of a chord count from 1. A "0" wraps around to a huge number and so fails the
        // check below.
        size_t number = size_t(tone[0] - '1');
        if (number >= known->second.size())
            throw std::invalid_argument("chord \"" + std::string(chord) + "\" has no note " + std::string(tone));
        return known->second[number];
    }
    if (tone == "x")
        return DRUM;
    if (std::isdigit(tone.back()))
        return line.last = Semitone(tone);
    // Tried in octave 4 first, then moved by whole octaves towards the last note. After 60, a "b"
    // is 71; (60 - 71) / 12 rounds to -1, which gives 59. The result becomes the new last note, so
    // a melody can wander through the octaves.
    int pitch = Semitone(std::string(tone) + "4");
    return line.last = pitch + 12 * int(std::nearbyint((line.last - pitch) / 12.0));
}

void Score::Read(const Voice& voice, const std::vector<Word>& words, const std::vector<Word>& harmony, Line& line,
                 std::vector<Note>& notes) const
{
    // Index of the first note of the latest word, so that "." lengthens a whole chord. Starting at
    // the end of the list keeps a "." at the start of a section from lengthening notes of other
    // voices.
    size_t held = notes.size();
    for (auto word : words)
    {
        auto& text = word.text;
        if (IsMark(text))
            line.marks.push_back({word.start, std::stod(std::string(text)) / 100});
        else if (text == ".")
            for (size_t i = held; i < notes.size(); i++)
                notes[i].length += word.length;
        else
        {
            // Also moved for a rest, which adds no notes; a "." after "-" thus prolongs the
            // silence.
            held = notes.size();
            double touch = text.find('!') != text.npos ? 1.25 : text.find('?') != text.npos ? 0.65 : 1;
            while (text.ends_with('!') || text.ends_with('?'))
                text.remove_suffix(1);
            // The latest chord that has begun by now. The tolerance is for starts that were added
            // up from fractions such as 1/3 and may fall a hair before the chord they belong to.
            auto chord =
                std::find_if(harmony.rbegin(), harmony.rend(), [&](auto& c) { return c.start < word.start + CLOSE; });
            for (auto tone : Split(text, '+'))
                if (tone != "-")
                    notes.push_back({&voice, word.start, word.length, PitchOf(tone, chord->text, line), touch});
        }
    }
}

// All notes in the order in which they begin. `end` is the length of the piece in beats.
std::vector<Score::Note> Score::Notes(double& end) const
{
    std::vector<Note> notes;
    end = 0;
    // Outlives the sections, so that loudness and the nearest octave carry on from one to the
    // next.
    std::map<const Voice*, Line> lines;
    for (auto& name : _order)
    {
        const Section& section = _sections.at(name);
        size_t bars = section.at("chords").size();
        auto harmony = Words(section.at("chords"), bars, end);
        for (auto& voice : _voices)
        {
            auto written = section.find(voice.name);
            if (written == section.end())
                continue;
            Line& line = lines[&voice];
            // Holds the old loudness until just before this section. Otherwise 60% at beat 0 and
            // 100% at beat 16, where the section starts, would already give 80% at beat 8.
            if (!line.marks.empty())
                line.marks.push_back({end - CLOSE, line.marks.back().loud});
            Read(voice, Words(written->second, bars, end), harmony, line, notes);
        }
        end += double(bars) * _beats;
    }
    // Has to wait until all sections are read, since the loudness of a note also depends on the
    // mark after it.
    for (auto& note : notes)
        note.touch *= LoudnessAt(lines[note.voice].marks, note.start);
    // Notes of one voice that start together keep their written order, as the sort is stable.
    std::ranges::stable_sort(notes, {},
                             [](auto& note) { return std::pair(note.start, std::string_view(note.voice->name)); });
    return notes;
}
