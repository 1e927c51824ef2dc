#pragma once

#include "engine/drawing/Sprite.h"

ENUM(LoopType, Repeat = 0, Yoyo)

// The frames of one animation, each shown for one or more ticks. Assets of this kind come from three places:
//
//   - figures: "Move_1001" is what figure 1001 does as Move;
//   - pictures that were drawn in several frames: "Effect[flame]";
//   - the files in animations/, a line for each:
//
//         animation coin_flip fps=12 frames=(World[coin_1], World[coin_2]) ticks=(1, 3)
class SpriteAnimation
{
public:
    // Frames without a duration last one tick.
    SpriteAnimation(std::string name, std::vector<SpriteRef> frames, std::vector<int32_t> framesDuration = {},
                    int32_t fps = 30, int32_t eventFrame = -1, bool isCalm = false);

    const std::string& Name() const { return _name; }
    int32_t FPS() const { return _fps; }  // ticks a second at speed 1
    int32_t FramesCount() const { return int32_t(_frames.size()); }
    std::span<const SpriteRef> Frames() const { return _frames; }
    std::span<const int32_t> FramesDuration() const { return _framesDuration; }
    int32_t AnimationDuration() const { return _totalDuration; }  // in ticks
    float GetAnimationDurationInSeconds() const { return float(_totalDuration) / float(_fps); }
    bool IsCalm() const { return _isCalm; }             // see Motion
    int32_t EventFrame() const { return _eventFrame; }  // on which a blow lands or a shot leaves; -1: none

    const SpriteRef* GetFrame(int32_t index) const;  // none beyond the frames
    int32_t GetFrameDuration(int32_t index) const { return _framesDuration[size_t(index)]; }

    // The frame shown after so many seconds. Before the start it is the first one, after the end the last one.
    int32_t GetFrameAtTime(float time) const { return GetFrameAtTime(time, float(_fps)); }
    int32_t GetFrameAtTime(float time, float frameRate) const { return MomentAt(time, frameRate).frame; }
    int32_t GetFrameAtNormalizedTime(float share) const { return GetFrameAtNormalizedTime(share, float(_fps)); }
    int32_t GetFrameAtNormalizedTime(float share, float frameRate) const;

    struct Moment
    {
        int32_t frame = 0, ticks = 0;  // ticks that the frame has been shown
        float rest = 0;                // seconds since the last tick
    };
    Moment MomentAt(float time, float frameRate) const;

    static void Provide();
    static void Check(std::vector<std::string>& problems);

private:
    std::string _name;
    std::vector<SpriteRef> _frames;
    std::vector<int32_t> _framesDuration;
    int32_t _fps, _totalDuration = 0, _eventFrame;
    bool _isCalm;
};

// Content names animations by key.
template<> struct FieldType<Asset<SpriteAnimation>>
{
    static void Read(const Json& from, Asset<SpriteAnimation>& value, Fields& f);
    static void Write(std::string& to, const Asset<SpriteAnimation>& value, Fields::For)
    {
        FieldText::Write(to, std::string_view(value ? value->Name() : ""));
    }
};
