/*
 * Builds animations from three sources and answers which frame is shown at a given time. Provide
 * registers a loader that looks for a key among the lines of the content files first, then takes
 * it as a picture if it ends in a bracket, or else as a motion of a figure. The lines are kept in
 * s_described and parsed when their animation is asked for; s_folder tells for which content
 * folder they were read. Whatever the source, the constructor evens out the durations, on which
 * the timing here and in SpriteAnimator relies.
 */
#include "game/presentation/SpriteAnimation.h"

#include "engine/base/Files.h"
#include "engine/content/Notation.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Figure.h"

SpriteAnimation::SpriteAnimation(std::string name, std::vector<SpriteRef> frames, std::vector<int32_t> framesDuration,
                                 int32_t fps, int32_t eventFrame, bool isCalm)
    : _name(std::move(name)), _frames(std::move(frames)), _framesDuration(std::move(framesDuration)),
      _fps(std::max(fps, 1)), _eventFrame(eventFrame), _isCalm(isCalm)
{
    // Afterwards there is one duration of at least 1 for each frame: three frames with ticks (2,
    // 0) get 2, 1, 1, a total of 4. A duration of 0 would keep the loop in SpriteAnimator::Advance
    // from ending.
    _framesDuration.resize(_frames.size(), 1);
    for (int32_t& ticks : _framesDuration)
        _totalDuration += ticks = std::max(ticks, 1);
}

const SpriteRef* SpriteAnimation::GetFrame(int32_t index) const
{
    return index >= 0 && index < FramesCount() ? &_frames[size_t(index)] : nullptr;
}

int32_t SpriteAnimation::GetFrameAtNormalizedTime(float share, float frameRate) const
{
    return GetFrameAtTime(Clamp01(share) * float(_totalDuration) / frameRate, frameRate);
}

// Walks tick by tick from the start. With durations 1 and 3 at 10 ticks a second, 0.25 seconds
// lead to frame 1, shown for one tick, with about 0.05 seconds left over.
SpriteAnimation::Moment SpriteAnimation::MomentAt(float time, float frameRate) const
{
    float tick = 1 / frameRate;
    if (time <= 0 || _frames.empty())
        return {};
    // The end is given as the last tick fully used up, so an animator set to this moment steps
    // past the last frame at its next advance.
    if (time >= tick * float(_totalDuration))
        return {FramesCount() - 1, _framesDuration.back() - 1, tick};
    Moment moment{.rest = time};
    for (; moment.rest >= tick; moment.rest -= tick)
        if (++moment.ticks >= GetFrameDuration(moment.frame))
        {
            // Repeated subtraction of floats may yield a tick too many; the limit keeps the frame
            // in range.
            moment.frame = std::min(moment.frame + 1, FramesCount() - 1);
            moment.ticks = 0;
        }
    return moment;
}

// Sources
namespace
{
struct Described
{
    int32_t fps = 30;
    std::vector<SpriteRef> frames;
    std::vector<int32_t> ticks;
    int32_t eventFrame = -1;
    bool useSpriteNamePostFixAsDuration = false;  // "coin_3" lasts three ticks
    FIELDS(fps, frames, ticks, eventFrame, useSpriteNamePostFixAsDuration)
};

struct Source
{
    std::string path;
    ContentLine line;
};
std::map<std::string, Source, std::less<>> s_described;
std::string s_folder;  // the content folder of s_described

// Reading stops at the first character that is no digit, so the closing bracket does no harm. Text
// after the underscore gives 0, which the constructor raises to 1.
int32_t DurationInName(const std::string& key)
{
    size_t digits = key.rfind('_');
    return digits == std::string::npos ? 1 : std::atoi(key.c_str() + digits + 1);  // "World[coin_2]"
}

using Report = std::function<void(const std::string& problem)>;

// The scope refers to its arguments instead of copying them, so path, line and report must outlive
// it.
ReportingScope ScopeOf(const std::string& path, const ContentLine& line, const Report& report)
{
    ReportingScope scope;
    scope.report = [&](const std::string& problem) { report(fmt::format("{}:{}: {}", path, line.number, problem)); };
    return scope;
}

Asset<SpriteAnimation> Read(const Source& source, const Report& report)
{
    auto scope = ScopeOf(source.path, source.line, report);
    Described from;
    ReadFields(source.line.fields, from, Fields::For::Content, &scope);
    if (from.useSpriteNamePostFixAsDuration)
        for (auto& frame : from.frames)
            from.ticks.push_back(DurationInName(frame.Key()));
    // The problem is reported, yet an animation without frames still results; SpriteAnimator
    // doesn't start such a one.
    if (from.frames.empty())
        scope.Report("an animation needs frames");
    return std::make_shared<SpriteAnimation>(source.line.Value(), from.frames, from.ticks, from.fps, from.eventFrame);
}

// Only the lines: their pictures may be those of all bosses.
void ReadLines(const Report& report)
{
    s_folder = Files::ContentFolder();
    s_described.clear();
    for (auto& path : Files::List(Files::ContentFolder() + "/animations", ".txt"))
    {
        try
        {
            for (auto& line : LoadContent(path))
            {
                auto scope = ScopeOf(path, line, report);
                // The first line with a name wins; a later one is reported and dropped.
                if (line.word != "animation" || line.Value().empty())
                    scope.Report("\"animation\" and its name expected");
                else if (!s_described.try_emplace(line.Value(), path, line).second)
                    scope.Report("a second animation \"" + line.Value() + "\"");
            }
        }
        catch (const ContentError& error)
        {
            report(error.what());
        }
    }
}

// All frames of one picture: the later ones are "World[fire/1]", "World[fire/2]".
Asset<SpriteAnimation> OfPicture(const std::string& key)
{
    constexpr int32_t FRAMES_PER_SECOND = 12;
    std::vector<SpriteRef> frames;
    std::string frame = key;
    // Ends at the first number without a picture, so the frames must be numbered without gaps.
    while (auto picture = Atlases::Find(frame))
    {
        frames.emplace_back(picture);
        frame = key;
        // Puts the number before the closing bracket of the key; the key must therefore end with
        // one, as Provide makes sure.
        frame.insert(key.size() - 1, fmt::format("/{}", frames.size()));
    }
    if (frames.empty())
        throw UnknownAsset(key);
    return std::make_shared<SpriteAnimation>(key, std::move(frames), std::vector<int32_t>(), FRAMES_PER_SECOND);
}

// Splits at the first underscore: "Move_1001" asks figure "1001" for "Move". The name of a motion
// can't contain an underscore, while that of a figure may.
Asset<SpriteAnimation> OfFigure(const std::string& key)
{
    size_t at = key.find('_');
    if (at == std::string::npos)
        throw UnknownAsset(key);
    auto figure = Assets::Get<Figure>(key.substr(at + 1));
    auto* motion = figure->Find(key.substr(0, at));
    if (!motion)
        throw UnknownAsset(key);
    std::vector<SpriteRef> frames;
    for (int i = 0; i < motion->length; i++)
        frames.emplace_back(figure->Pose(*motion, i));
    return std::make_shared<SpriteAnimation>(key, std::move(frames), std::vector<int32_t>(), Figure::FRAMES_PER_SECOND,
                                             motion->event, motion->isCalm);
}
}

void SpriteAnimation::Provide()
{
    // Forgetting the folder makes the next request read the lines afresh.
    s_folder.clear();
    Assets::Provide<SpriteAnimation>(
        [](const std::string& key)
        {
            auto report = [](const std::string& problem) { Log::Error("{}", problem); };
            if (s_folder != Files::ContentFolder())
                ReadLines(report);
            auto found = s_described.find(key);
            if (found != s_described.end())
                return Read(found->second, report);
            return key.ends_with(']') ? OfPicture(key) : OfFigure(key);
        });
}

// Parses all described animations, not just their lines, so that mistakes in fields come to light
// before anybody asks for the animation.
void SpriteAnimation::Check(std::vector<std::string>& problems)
{
    auto report = [&](const std::string& problem) { problems.push_back(problem); };
    ReadLines(report);
    for (auto& [name, source] : s_described)
        Read(source, report);
}

void FieldType<Asset<SpriteAnimation>>::Read(const Json& from, Asset<SpriteAnimation>& value, Fields&)
{
    if (!from.is_string())
        FieldText::Expected("the name of an animation", from);
    try
    {
        value = Assets::Get<SpriteAnimation>(from.get_ref<const std::string&>());
    }
    catch (const AssetError& error)
    {
        throw FieldError(error.what());
    }
}
