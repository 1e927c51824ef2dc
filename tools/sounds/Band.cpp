#include "tools/sounds/Score.h"

#include <algorithm>

namespace
{
constexpr size_t TAIL = 6 * RATE;
constexpr double ECHO_SECONDS = 1.9;
}

// Plays on two channels: one as it is, one for the echo of the room.
class Score::Band
{
public:
    Stereo dry, wet;

    Band(const Score& score, size_t length) : dry{Wave(length), Wave(length)}, wet(dry), _score(score) {}

    // `number` is the note's place in the piece; it decides the random details.
    void Play(const Note& note, size_t number)
    {
        _played = number;
        const Layer& playing = note.voice->playing;
        double touch = note.touch * (Accent(note.start) * (1 + 0.06 * Chance(uint32_t(_played), 1)));
        double about = std::max(0.1, std::nearbyint(touch * 10) / 10);
        size_t begin = BeginOf(note);
        for (int side : {0, 1})
        {
            const Wave& wave = Sound(note, about, side);
            double gain =
                std::cos((playing.Number("pan") + 1 - 2 * side) * std::numbers::pi / 4) * std::pow(touch / about, 1.3);
            double echo = gain * playing.Number("room", 0.25);
            for (size_t i = 0, count = std::min(wave.size(), dry[side].size() - begin); i < count; i++)
            {
                dry[side][begin + i] += gain * wave[i];
                wet[side][begin + i] += echo * wave[i];
            }
        }
    }

    // Drops the kept notes: another voice can't use them.
    void Forget() { _made.clear(); }

private:
    double Beat() const { return 60 / _score._tempo; }

    // The first beat of a bar is the strongest, and loudness rises and falls over four bars.
    double Accent(double start) const
    {
        double pulse = std::fmod(start, _score._beats) < 0.01 ? 1 : start - std::floor(start) < 0.01 ? 0.95 : 0.9;
        return pulse * (0.92 + 0.14 * std::sin(std::numbers::pi / 4 * std::fmod(start / _score._beats, 4)));
    }

    // Notes between the beats come a little late (swing), the tempo sways over four bars, and no note is quite exact.
    size_t BeginOf(const Note& note)
    {
        double part = note.start - std::floor(note.start);
        double late = _score._swing * (part < 0.5 ? part * 2 : 2 - part * 2);
        late += _score._sway * _score._beats * std::sin(std::numbers::pi / 2 * note.start / _score._beats);
        int strings = _struck[{note.voice, note.start}]++;
        return size_t(((note.start + late) * Beat() + 0.006 * (1 + Chance(uint32_t(_played), 2)) +
                       note.voice->playing.Number("strum") * strings) *
                      RATE);
    }

    // Notes of the same kind use three different waves in turn, which are kept.
    const Wave& Sound(const Note& note, double touch, int side)
    {
        const Layer& playing = note.voice->playing;
        double hold = std::nearbyint(note.length * Beat() * 100) / 100;
        uint32_t seed = 1 + uint32_t(_played % 3) + (playing.Has("wide") ? 3 * uint32_t(side) : 0);
        auto [found, isNew] = _made.try_emplace({note.voice, note.pitch, hold, touch, seed});
        if (isNew)
        {
            Layer layer(playing.source);
            for (auto* key : {"up", "g"})
                if (playing.Has(key))
                    layer.words[key] = playing.Text(key);
            double pitch = 440 * std::exp2((note.pitch - 69) / 12.0);
            found->second = _score._kit.Play(layer, {.seed = seed, .note = pitch, .hold = hold, .touch = touch});
        }
        return found->second;
    }

    const Score& _score;
    size_t _played = 0;
    std::map<std::tuple<const Voice*, int, double, double, uint32_t>, Wave> _made;
    std::map<std::pair<const Voice*, double>, int> _struck;
};

namespace
{
void Brighten(Wave& wave)
{
    Wave highs = wave;
    Filter(highs, Pass::High, 2200, 0.6);
    for (size_t i = 0; i < highs.size(); i++)
        wave[i] += 0.45 * highs[i];
}

// Adds what rings on after the end of a loop to its start.
void Close(Wave& loop, size_t length)
{
    for (size_t i = 0; i < TAIL; i++)
        loop[i % length] += loop[length + i];
    loop.resize(length);
}

// The echo of the last `before` samples is heard at the start, as in a loop.
void AddEcho(Stereo& dry, Stereo wet, size_t before)
{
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
}
}

Stereo Score::Render() const
{
    double beats = 0, beat = 60 / _tempo;
    auto notes = Notes(beats);
    auto length = size_t(beats * beat * RATE);
    Band band(*this, length + TAIL);
    for (auto& voice : _voices)
    {
        for (size_t i = 0; i < notes.size(); i++)
            if (notes[i].voice == &voice)
                band.Play(notes[i], i);
        band.Forget();
    }
    for (Stereo* bus : {&band.dry, &band.wet})
        for (int side : {0, 1})
        {
            Brighten((*bus)[side]);
            if (!_once)
                Close((*bus)[side], length);
        }
    AddEcho(band.dry, std::move(band.wet), _once ? 0 : std::min<size_t>(4 * RATE, length));
    return std::move(band.dry);
}
