#include "tools/sounds/Kit.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "tools/sounds/Score.h"

#include <algorithm>
#include <numeric>
#include <set>
#include <stdexcept>

namespace
{
constexpr double LONGEST_SILENCE = 0.003;  // an effect ends where it stays below this share of its peak

double ToNumber(std::string_view text)
{
    if (auto value = ParseNumber<double>(text))
        return *value;
    throw std::invalid_argument("no number: \"" + std::string(text) + "\"");
}

std::vector<std::string_view> Words(std::string_view text)
{
    auto words = Split(text, ' ');
    std::erase(words, "");
    return words;
}

// Every word that a layer, an effect's head or a voice may use.
const std::set<std::string_view> WORDS{"f",   "up",  "rnd",   "vib",  "wob",   "uni",   "a",    "h",    "d",
                                       "key", "sus", "damp",  "trem", "flick", "len",   "loop", "hp",   "lp",
                                       "bp",  "q",   "drive", "g",    "at",    "n",     "gap",  "step", "fall",
                                       "w",   "v",   "score", "room", "pan",   "strum", "wide"};

// "value:time:value ..." glides evenly in pitch. Values below 20 are multiples of the note.
Curve Line(std::string_view text, size_t length, double scale, double note)
{
    auto parts = Split(text, ':');
    Wave values, times{0};
    for (size_t i = 0; i < parts.size(); i++)
        if (i % 2)
            times.push_back(times.back() + ToNumber(parts[i]) * scale * RATE);
        else
        {
            double value = PitchOf(parts[i]);
            values.push_back(value < 20 ? value * note : value);
        }
    Curve curve(values[0]);
    if (values.size() == 1)
        return curve;
    curve.moving.resize(length, values.back());
    for (size_t part = 0, i = 0; part + 1 < values.size(); part++)
        for (double rise = std::log(values[part + 1] / values[part]); i < length && double(i) < times[part + 1]; i++)
            curve.moving[i] =
                values[part] * std::exp(rise * (double(i) - times[part]) / (times[part + 1] - times[part]));
    return curve;
}
// How long one layer sounds, in seconds: it rises, stays, and falls by 60 dB.
struct Span
{
    double attack, stay, decay;
    size_t length;  // samples

    Span(const Layer& layer, const Playing& how)
    {
        attack = layer.Number("a", 0.002) * how.scale;
        decay = layer.Number("d", 0.2) * how.scale * std::pow(262 / how.note, layer.Number("key"));
        stay = layer.Number("h") * how.scale + (layer.Has("sus") ? std::max(0.0, how.hold - attack) : 0);
        length = size_t((attack + stay + decay) * RATE) + 1;
    }
};

// The pitch over time, with its vibrato (even) and wobble (random).
Curve Swing(const Layer& layer, const Playing& how, const Span& span, Curve frequency)
{
    frequency *= std::exp2(how.up / 12);
    auto [rate, depth] = layer.Pair("vib");
    auto [turns, wide] = layer.Pair("wob");
    if (!depth && !wide)
        return frequency;
    Drift wobble(how.seed, turns);
    Wave moving(span.length);
    for (size_t i = 0; i < span.length; i++)
    {
        double t = double(i) / RATE, swell = std::min(1.0, t / 0.45);
        double steps = depth * std::sin(PI_2 * rate * t) * swell * swell + (wide ? wide * wobble[i] : 0);
        moving[i] = frequency[i] * std::exp2(steps / 12);
    }
    frequency.moving = std::move(moving);
    return frequency;
}

// The modes of a string, plucked at a part of its length.
std::vector<Mode> StringModes(double place)
{
    std::vector<Mode> modes;
    for (int k = 1; k < 25; k++)
        modes.push_back({double(k), std::sin(std::numbers::pi * k * place) / k, 1 / (1 + 0.16 * (k - 1))});
    return modes;
}

// The source without filters. With several copies, the others are quieter and slightly out of tune.
Wave Tone(const Layer& layer, const Playing& how, const Span& span, const Curve& frequency,
          const std::vector<Mode>* modes)
{
    constexpr double BESIDE[]{0, 1, -0.77, 0.46, -1.31};
    static const std::map<std::string, Shape, std::less<>> SHAPES{
        {"sine", Shape::Sine}, {"tri", Shape::Triangle}, {"saw", Shape::Saw}, {"pulse", Shape::Pulse}};

    Wave wave(span.length);
    double width = layer.Number("w");
    bool isDust = layer.source == "dust";
    if (isDust || layer.source == "noise")
    {
        for (uint32_t i = 0; i < span.length; i++)
            if (!isDust)
                wave[i] = Chance(how.seed, i);
            else if (Chance(how.seed + 1, i) > 1 - 2 * width / RATE)
                wave[i] = 6 * Chance(how.seed, i);
        return wave;
    }

    auto shape = SHAPES.find(layer.source);
    if (!modes && shape == SHAPES.end())
        throw std::invalid_argument("no source \"" + layer.source + "\"");
    auto ownModes = modes && modes->empty() ? StringModes(width) : std::vector<Mode>();
    auto [copies, cents] = layer.Pair("uni");
    double all = 1 / std::sqrt(0.64 + 0.36 * std::max(1.0, copies));
    for (int i = 0; i < std::clamp(int(copies), 1, 5); i++)
    {
        Curve near = frequency;
        near *= std::exp2(cents / 1200 * BESIDE[i]);
        double gain = i ? 0.6 * all : all, start = i ? 0.5 + 0.5 * Chance(how.seed, 9 + uint32_t(i)) : 0;
        if (modes)
            AddRinging(wave, modes->empty() ? ownModes : *modes, near, span.decay, gain);
        else
            AddOscillator(wave, shape->second, near, start, width ? width : 0.5, gain);
    }
    return wave;
}

// The loudness over time. Materials that ring fade by themselves, but may be damped at the end of the note.
Wave Envelope(const Layer& layer, const Playing& how, const Span& span, bool rings)
{
    Wave shape(span.length, std::pow(how.touch, 1.3));
    double attack = std::max(span.attack, 1e-4) * RATE;
    for (size_t i = 0; i < span.length && double(i) < attack; i++)
        shape[i] *= double(i) / attack * double(i) / attack;

    double from = (rings ? how.hold : span.attack + span.stay) * RATE;
    double seconds = rings ? layer.Number("damp") : span.decay;
    if (seconds <= 0)
        return shape;
    double fall = std::log(1000) / (seconds * RATE), factor = std::exp(-fall);
    double level = std::exp(-fall * (std::ceil(from) - from));
    for (size_t i = size_t(std::ceil(from)); i < span.length; i++, level *= factor)
        shape[i] *= level;
    return shape;
}
}

Layer::Layer(std::string_view text, size_t variant)
{
    auto choose = [&](std::string_view value)
    {
        auto choices = Split(value, '/');
        return std::string(choices[std::min(variant, choices.size() - 1)]);
    };
    for (auto word : Words(text))
        if (size_t at = word.find('='); at == word.npos)
            source = choose(word);
        else if (WORDS.contains(word.substr(0, at)))
            words[std::string(word.substr(0, at))] = choose(word.substr(at + 1));
        else
            throw std::invalid_argument("no word \"" + std::string(word) + "\"");
}

std::string Layer::Text(std::string_view key, std::string_view otherwise) const
{
    auto found = words.find(key);
    return found == words.end() ? std::string(otherwise) : found->second;
}

double Layer::Number(std::string_view key, double otherwise) const
{
    auto found = words.find(key);
    return found == words.end() ? otherwise : ToNumber(found->second);
}

std::pair<double, double> Layer::Pair(std::string_view key) const
{
    auto found = words.find(key);
    if (found == words.end())
        return {0, 0};
    auto parts = Split(found->second, ':');
    if (parts.size() != 2)
        throw std::invalid_argument(std::string(key) + " takes two numbers");
    return {ToNumber(parts[0]), ToNumber(parts[1])};
}

double PitchOf(std::string_view text)
{
    if (text.empty() || text[0] < 'a' || text[0] > 'g')
        return ToNumber(text);
    constexpr int STEPS[]{9, 11, 0, 2, 4, 5, 7};  // a to g
    int step = STEPS[text[0] - 'a'];
    text.remove_prefix(1);
    if (text.starts_with('#') || text.starts_with('b'))
    {
        step += text[0] == '#' ? 1 : -1;
        text.remove_prefix(1);
    }
    return 440 * std::pow(2, (step + 12 * ToNumber(text) - 57) / 12);
}

Kit::Kit(const std::string& folder) : _folder(folder), _recipes(LoadJson(folder + "/effects.json"))
{
    for (auto* part : {"instruments", "blocks"})
        for (auto& [name, layers] : _recipes[part].items())
            for (auto& layer : layers)
                _blocks[name].emplace_back(layer.get_ref<const std::string&>());
    for (auto& [name, modes] : _recipes["materials"].items())
        for (auto mode : Words(modes.get_ref<const std::string&>()))
        {
            auto numbers = Split(mode, ':');
            _materials[name].push_back({ToNumber(numbers.at(0)), ToNumber(numbers.at(1)), ToNumber(numbers.at(2))});
        }
    _materials["pluck"];  // a plucked string has no fixed overtones: see StringModes
}

std::string Kit::Score(const std::string& name) const
{
    auto text = Files::Read(_folder + "/music/" + name + ".txt");
    if (!text)
        throw std::runtime_error("no score \"" + name + "\"");
    return *text;
}

// Layers on top of each other, each with its copies.
Wave Kit::Mix(const std::vector<Layer>& layers, const Playing& how) const
{
    Wave mix;
    for (size_t index = 0; index < layers.size(); index++)
    {
        Layer layer = layers[index];
        std::string text = layer.Text("f", "1");
        auto tones = Split(text, ',');
        int copies = int(layer.Number("n", double(tones.size())));
        for (int copy = 0; copy < copies; copy++)
        {
            layer.words["f"] = tones[size_t(copy) % tones.size()];
            Playing own = how;
            own.copy = copy;
            own.seed = MixSeed(how.seed, index * 64 + size_t(copy));
            double place = copy && layer.Has("rnd") ? copy + 0.3 * Chance(own.seed, 1) : copy;
            auto at = size_t(how.scale * (layer.Number("at") + place * layer.Number("gap", 0.1)) * RATE);
            double gain = FromDecibel(layer.Number("fall") * copy);
            Wave part = Play(layer, own);
            mix.resize(std::max(mix.size(), at + part.size()));
            for (size_t i = 0; i < part.size(); i++)
                mix[at + i] += gain * part[i];
        }
    }
    return mix;
}

// One copy of a layer: its source, then filters, shape, shaking and drive.
Wave Kit::Play(const Layer& layer, Playing how) const
{
    std::string pitch = layer.Text("f", "1");
    if (std::isalpha(pitch[0]))
        how.random = 0;  // written notes stay in tune
    how.up +=
        layer.Number("up") + layer.Number("step") * how.copy + layer.Number("rnd", how.random) * Chance(how.seed, 2);
    how.scale *= layer.Number("len", 1);

    Wave wave, shape;
    if (auto block = _blocks.find(layer.source); block != _blocks.end())
    {
        how.note = Line(pitch, 1, 1, how.note)[0];
        if (layer.Has("h"))
            how.hold = layer.Number("h") * how.scale;
        wave = Mix(block->second, how);
        shape.assign(wave.size(), 1);
        how.touch = 1;  // the block's own layers have already used it
    }
    else
    {
        Span span(layer, how);
        auto material = _materials.find(layer.source);
        auto* modes = material == _materials.end() ? nullptr : &material->second;
        wave = Tone(layer, how, span, Swing(layer, how, span, Line(pitch, span.length, how.scale, how.note)), modes);
        shape = Envelope(layer, how, span, modes != nullptr);
    }

    for (auto [key, pass] : {std::pair{"hp", Pass::High}, {"lp", Pass::Low}, {"bp", Pass::Band}})
        if (layer.Has(key))
        {
            Curve cut = Line(layer.Text(key), wave.size(), how.scale, how.note);
            cut *= std::exp2(how.up / 12);
            if (pass == Pass::Low)
                cut *= 0.45 + 0.55 * how.touch;  // soft notes sound darker
            Filter(wave, pass, cut, layer.Number("q", 0.7));
        }

    if (auto [rate, depth] = layer.Pair("trem"); depth)
        for (size_t i = 0; i < shape.size(); i++)
            shape[i] *= 1 - depth * (0.5 + 0.5 * std::sin(PI_2 * rate * double(i) / RATE));
    if (auto [rate, depth] = layer.Pair("flick"); depth)
    {
        Drift flicker(how.seed + 3, rate);
        for (size_t i = 0; i < shape.size(); i++)
            shape[i] *= 1 - depth * (0.5 + 0.5 * flicker[i]);
    }
    double drive = layer.Number("drive"), gain = FromDecibel(layer.Number("g")) / (drive ? std::sqrt(drive) : 1);
    for (size_t i = 0; i < wave.size(); i++)
        wave[i] = gain * (drive ? std::tanh(wave[i] * shape[i] * drive) : wave[i] * shape[i]);
    return wave;
}

namespace
{
void FadeOut(Wave& wave, size_t samples)
{
    for (size_t i = 0; i < samples; i++)
        wave[wave.size() - samples + i] *= 1 - double(i) / double(std::max<size_t>(samples, 2) - 1);
}

// Blends the end of the wave into its beginning, so that it can be played in a loop.
void Close(Wave& wave, size_t seam)
{
    size_t length = wave.size() - seam;
    for (size_t i = 0; i < seam; i++)
    {
        double way = PI_2 / 4 * double(i) / double(seam);
        wave[i] = wave[i] * std::sin(way) + wave[length + i] * std::cos(way);
    }
    wave.resize(length);
}
}

int Kit::Variants(const std::string& effect) const
{
    return int(Layer(_recipes["effects"].at(effect).at(0).get<std::string>()).Number("v", 1));
}

Wave Kit::Effect(const std::string& name, size_t variant) const
{
    auto& recipe = _recipes["effects"].at(name);
    Layer head(recipe.at(0).get<std::string>());
    Wave wave;
    if (head.Has("score"))
    {
        std::string score = head.Text("score");
        auto parts = Split(score, ':');
        Stereo both = ::Score(*this, std::string(parts.at(0)), std::string(parts.at(1))).Render();
        wave = std::move(both.left);
        for (size_t i = 0; i < wave.size(); i++)
            wave[i] = (wave[i] + both.right[i]) / 2;
    }
    else
    {
        std::vector<Layer> layers;
        for (size_t i = 1; i < recipe.size(); i++)
            layers.emplace_back(recipe[i].get_ref<const std::string&>(), variant);
        uint64_t sum = std::accumulate(name.begin(), name.end(), uint64_t(0));
        wave = Mix(layers, {.seed = MixSeed(sum, variant), .random = head.Number("rnd", 0.25)});
        wave.resize(wave.size() + RATE / 2);
        Wave echo = Room(wave, wave, 0.5).left;
        for (size_t i = 0; i < wave.size(); i++)
            wave[i] += head.Number("room", 0.05) * echo[i];
    }
    Filter(wave, Pass::High, 35, 0.7);

    double peak = 0;
    for (double x : wave)
        peak = std::max(peak, std::abs(x));
    while (!wave.empty() && std::abs(wave.back()) <= LONGEST_SILENCE * peak)
        wave.pop_back();
    if (auto seam = size_t(head.Number("loop") * RATE); seam > 0 && seam < wave.size() / 2)
        Close(wave, seam);
    else
        FadeOut(wave, wave.size() / 8);

    double gain = FromDecibel(Level(head.source) + head.Number("g") - Loudness(wave));
    for (float& x : wave)
        x *= gain;
    Tame(wave);
    return wave;
}

Stereo Kit::Music(const std::string& name) const
{
    Stereo music = ::Score(*this, name).Render();
    Wave both = music.left;
    for (size_t i = 0; i < both.size(); i++)
        both[i] = (both[i] + music.right[i]) / 2;
    double gain = FromDecibel(Level("music") - Loudness(both, 0));
    for (int side : {0, 1})
    {
        for (float& x : music[side])
            x *= gain;
        Tame(music[side]);
    }
    return music;
}
