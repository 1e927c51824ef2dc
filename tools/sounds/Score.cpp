#include "tools/sounds/Score.h"

#include "engine/base/Text.h"

#include <algorithm>
#include <span>
#include <stdexcept>

namespace
{
constexpr double CLOSE = 0.001;  // beats
constexpr size_t TAIL = 6 * RATE;
constexpr double ECHO_SECONDS = 1.9;

int Semitone(std::string_view note)
{
    return int(std::lround(12 * std::log2(PitchOf(note) / 440))) + 69;
}

std::vector<std::string_view> Words(std::string_view text)
{
    auto words = Split(text, ' ');
    std::erase(words, "");
    return words;
}

struct Word
{
    double start, length;  // beats
    std::string_view text;
};

// The words of a bar share its time evenly; those in ( ) share the time of one; marks like 60% take none.
void Spread(std::string_view bar, double start, double length, std::vector<Word>& to)
{
    std::vector<std::string_view> parts;
    for (auto word : Words(bar))
    {
        std::string_view open = parts.empty() ? "" : parts.back();
        if (std::count(open.begin(), open.end(), '(') > std::count(open.begin(), open.end(), ')'))
            parts.back() = {open.data(), size_t(word.data() + word.size() - open.data())};
        else
            parts.push_back(word);
    }
    auto isMark = [](std::string_view part) { return part.ends_with('%'); };
    double step = length / double(parts.size() - size_t(std::count_if(parts.begin(), parts.end(), isMark)));
    for (auto part : parts)
    {
        if (part.starts_with('('))
            Spread(part.substr(1, part.size() - 2), start, step, to);
        else
            to.push_back({start, step, part});
        start += isMark(part) ? 0 : step;
    }
}

// Loudness glides from mark to mark.
struct Mark
{
    double at, loud;
};
double LoudnessAt(const std::vector<Mark>& marks, double at)
{
    if (marks.empty())
        return 1;
    auto next = std::find_if(marks.begin(), marks.end(), [&](auto& mark) { return mark.at > at; });
    if (next == marks.begin() || next == marks.end())
        return next == marks.begin() ? marks.front().loud : marks.back().loud;
    auto last = next - 1;
    return last->loud + (next->loud - last->loud) * (at - last->at) / (next->at - last->at);
}
}

Score::Score(const Kit& kit, const std::string& name, const std::string& only) : _kit(kit)
{
    std::string text = kit.Score(name);
    Section* section = nullptr;
    int number = 0;
    for (auto row : Split(text, '\n'))
    {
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
    for (auto& part : _order)
        if (!_sections.contains(part) || _sections[part]["chords"].empty())
            throw std::runtime_error(name + ".txt: no section \"" + part + "\" with chords");
}

void Score::ReadLine(std::string_view row, Section*& section)
{
    auto words = Words(row);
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
        Bars& bars = (*section)[std::string(word)];
        for (auto bar : Split(row.substr(size_t(word.data() + word.size() - row.data())), '|'))
        {
            std::string written;
            for (auto part : Words(bar))
            {
                if (part != "%")
                    written += std::string(part) + " ";
                else if (!bars.empty())  // the bar before once more, without its marks
                    for (auto again : Words(bars.back()))
                        if (!again.ends_with('%'))
                            written += std::string(again) + " ";
            }
            bars.push_back(written);
        }
        if (size_t chords = (*section)["chords"].size(); chords % bars.size())
            throw std::invalid_argument(std::to_string(bars.size()) + " bars do not fit " + std::to_string(chords) +
                                        " chords");
    }
    else
        throw std::invalid_argument("no voice is called \"" + std::string(word) + "\"");
}

// All notes by their start, and the length of the piece in beats.
std::vector<Score::Note> Score::Notes(double& end) const
{
    std::vector<Note> notes;
    end = 0;
    struct Playing
    {
        std::vector<Mark> marks;
        int last = 60;
    };
    std::map<const Voice*, Playing> playing;
    for (auto& name : _order)
    {
        const Section& section = _sections.at(name);
        const Bars& chords = section.at("chords");
        std::vector<Word> harmony;
        for (size_t bar = 0; bar < chords.size(); bar++)
            Spread(chords[bar], end + double(bar) * _beats, _beats, harmony);

        for (auto& voice : _voices)
        {
            auto line = section.find(voice.name);
            if (line == section.end())
                continue;
            auto& [marks, last] = playing[&voice];
            if (!marks.empty())
                marks.push_back({end - CLOSE, marks.back().loud});
            std::vector<Word> words;
            for (size_t bar = 0; bar < chords.size(); bar++)  // a short line starts over
                Spread(line->second[bar % line->second.size()], end + double(bar) * _beats, _beats, words);

            size_t held = notes.size();
            for (auto [start, length, text] : words)
            {
                if (text.ends_with('%'))
                {
                    marks.push_back({start, std::stod(std::string(text)) / 100});
                    continue;
                }
                if (text == ".")
                {
                    for (size_t i = held; i < notes.size(); i++)
                        notes[i].length += length;
                    continue;
                }
                held = notes.size();
                double touch = text.find('!') != text.npos ? 1.25 : text.find('?') != text.npos ? 0.65 : 1;
                while (text.ends_with('!') || text.ends_with('?'))
                    text.remove_suffix(1);
                auto chord =
                    std::find_if(harmony.rbegin(), harmony.rend(), [&](auto& c) { return c.start < start + CLOSE; });
                for (auto tone : Split(text, '+'))
                {
                    if (tone == "-")
                        continue;
                    int pitch = 60;  // a drum's own
                    if (std::isdigit(tone[0]))
                        pitch = _chords.at(std::string(chord->text)).at(size_t(tone[0] - '1'));
                    else if (tone != "x")
                    {
                        if (std::isdigit(tone.back()))
                            pitch = Semitone(tone);
                        else  // the nearest to the note before
                        {
                            pitch = Semitone(std::string(tone) + "4");
                            pitch += 12 * int(std::nearbyint((last - pitch) / 12.0));
                        }
                        last = pitch;
                    }
                    notes.push_back({&voice, start, length, pitch, touch});
                }
            }
        }
        end += double(chords.size()) * _beats;
    }
    for (auto& note : notes)
        note.touch *= LoudnessAt(playing[note.voice].marks, note.start);
    std::ranges::stable_sort(notes, {},
                             [](auto& note) { return std::pair(note.start, std::string_view(note.voice->name)); });
    return notes;
}

Stereo Score::Render() const
{
    double beats = 0, beat = 60 / _tempo;
    auto notes = Notes(beats);
    auto total = size_t(beats * beat * RATE);
    Stereo dry{Wave(total + TAIL), Wave(total + TAIL)}, wet = dry;

    std::map<std::tuple<const Voice*, int, double, double, uint32_t>, Wave> made;  // notes come again and again
    std::map<std::pair<const Voice*, double>, int> struck;
    for (size_t index = 0; index < notes.size(); index++)
    {
        auto [voice, start, length, pitch, touch] = notes[index];
        const Layer& playing = voice->playing;
        double part = start - std::floor(start);

        // Players are late on the off-beat, breathe together, and are never quite exact.
        double late = _swing * (part < 0.5 ? part * 2 : 2 - part * 2);
        late += _sway * _beats * std::sin(std::numbers::pi / 2 * start / _beats);
        int strings = struck[{voice, start}]++;
        auto begin = size_t(
            ((start + late) * beat + 0.006 * (1 + Chance(uint32_t(index), 2)) + playing.Number("strum") * strings) *
            RATE);
        double pulse = std::fmod(start, _beats) < 0.01 ? 1 : part < 0.01 ? 0.95 : 0.9;
        double arch = 0.92 + 0.14 * std::sin(std::numbers::pi / 4 * std::fmod(start / _beats, 4));
        touch *= pulse * arch * (1 + 0.06 * Chance(uint32_t(index), 1));

        double about = std::max(0.1, std::nearbyint(touch * 10) / 10), hold = std::nearbyint(length * beat * 100) / 100;
        for (int side : {0, 1})
        {
            uint32_t seed = 1 + uint32_t(index % 3) + (playing.Has("wide") ? 3 * uint32_t(side) : 0);
            auto [found, isNew] = made.try_emplace({voice, pitch, hold, about, seed});
            if (isNew)
            {
                Layer layer(playing.source);
                for (auto* key : {"up", "g"})
                    if (playing.Has(key))
                        layer.words[key] = playing.Text(key);
                found->second = _kit.Play(
                    layer, {.seed = seed, .note = 440 * std::exp2((pitch - 69) / 12.0), .hold = hold, .touch = about});
            }
            const Wave& wave = found->second;
            double gain =
                std::cos((playing.Number("pan") + 1 - 2 * side) * std::numbers::pi / 4) * std::pow(touch / about, 1.3);
            double echo = gain * playing.Number("room", 0.25);
            for (size_t i = 0, count = std::min(wave.size(), total + TAIL - begin); i < count; i++)
            {
                dry[side][begin + i] += gain * wave[i];
                wet[side][begin + i] += echo * wave[i];
            }
        }
    }

    for (Stereo* bus : {&dry, &wet})
        for (int side : {0, 1})
        {
            Wave highs = (*bus)[side];
            Filter(highs, Pass::High, 2200, 0.6);
            for (size_t i = 0; i < highs.size(); i++)
                (*bus)[side][i] += 0.45 * highs[i];
            if (!_once)  // what rings beyond the end belongs to the start
            {
                Wave& wave = (*bus)[side];
                for (size_t i = 0; i < TAIL; i++)
                    wave[i % total] += wave[total + i];
                wave.resize(total);
            }
        }

    size_t before = _once ? 0 : std::min<size_t>(4 * RATE, total);  // the echo of the end, heard at the start
    for (int side : {0, 1})
    {
        Wave led(wet[side].end() - long(before), wet[side].end());
        led.insert(led.end(), wet[side].begin(), wet[side].end());
        wet[side] = std::move(led);
    }
    Stereo echo = Room(std::move(wet.left), std::move(wet.right), ECHO_SECONDS);
    for (int side : {0, 1})
        for (size_t i = 0; i < dry[side].size(); i++)
            dry[side][i] += echo[side][before + i];
    return dry;
}
