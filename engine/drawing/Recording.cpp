/*
 * Turns draw calls into one flat list of steps, corners and indices in pixels. Begin must come
 * first, as it lays down the outermost clip that the other calls read. Triangles go through the
 * current space and clip into the last step if that matches, otherwise into a new one. A group
 * that fades is recorded on a sheet of its own between BeginFaded and EndFaded, then laid over the
 * sheet below, or folded into it if it is one picture.
 */
#include "engine/drawing/Recording.h"

#include <cstring>

namespace
{
constexpr float FULL = 0.998f, NOTHING = 0.002f;  // opacities that no screen tells from 1 and 0
constexpr size_t MOST_CORNERS = 60000;            // of one step

uint8_t ToByte(float share)  // NaN becomes 0
{
    // The order of the arguments matters: std::max returns its first one when the comparison with
    // NaN fails. A share of 0.5 gives 128.
    return uint8_t(std::min(std::max(0.0f, share), 1.0f) * 255 + 0.5f);
}

// The colour is multiplied by its opacity, as the textures' pixels are. Without an opacity of its own it then adds to
// what lies below, so that glowing and plain things are drawn in one call.
std::array<uint8_t, 4> Pack(const Color& color, Blend blend)
{
    return {ToByte(color.r * color.a), ToByte(color.g * color.a), ToByte(color.b * color.a),
            blend == Blend::Add ? uint8_t(0) : ToByte(color.a)};
}

template<class T> bool AreSame(const std::vector<T>& a, const std::vector<T>& b)
{
    // Compares bytes, so a corner holding NaN still equals its copy. Empty lists are settled
    // first, as their data may be null, which memcmp does not allow.
    return a.size() == b.size() && (a.empty() || std::memcmp(a.data(), b.data(), a.size() * sizeof(T)) == 0);
}
}

PixelBox PixelBox::Common(const PixelBox& other) const
{
    // Boxes that lie apart give a width or height of 0, not a negative one: from 0 to 10 and from
    // 20 to 25 gives 20 - 20 at most, held at 0.
    int left = std::max(x, other.x), top = std::max(y, other.y);
    return {left, top, std::max(std::min(x + width, other.x + other.width) - left, 0),
            std::max(std::min(y + height, other.y + other.height) - top, 0)};
}

bool Recording::Corner::AreUpright(const Corner* four)
{
    // Expects the corners in order around the shape, and compares exactly, so the slightest turn
    // makes it false.
    return four[0].y == four[1].y && four[1].x == four[2].x && four[2].y == four[3].y && four[3].x == four[0].x;
}

void Recording::Clear()
{
    steps.clear();
    corners.clear();
    indices.clear();
}

bool Recording::operator==(const Recording& other) const
{
    return steps == other.steps && AreSame(corners, other.corners) && AreSame(indices, other.indices);
}

void RecordingPainter::Begin(Vec2Int size, const PixelBox& area)
{
    _recording.Clear();
    _size = size;
    SetSpace({});
    _clips = {area};
    _fades.clear();
    _sheet = _hidden = 0;
}

void RecordingPainter::SetSpace(const Matrix& toPixels)
{
    _space = toPixels;
    // The determinant is the factor for areas, so its root is the one for lengths: 2 by 8 gives 4.
    // A mirrored space has a negative one, hence the abs.
    _pixelsPerUnit = std::sqrt(std::abs(toPixels.Determinant()));
}

PixelBox RecordingPainter::ToPixels(const Box& box) const
{
    constexpr float FAR = 1e6f;  // any box that is larger covers everything
    // The limit keeps the result within the range of int. Edges are rounded rather than sizes, so
    // boxes that share an edge still meet without a gap.
    auto round = [=](float at) { return int(std::lround(std::max(std::min(FAR, at), -FAR))); };
    Vec2 a = _space * box.min, b = _space * box.Max();
    int left = round(std::min(a.x, b.x)), top = round(std::min(a.y, b.y));
    return {left, top, round(std::max(a.x, b.x)) - left, round(std::max(a.y, b.y)) - top};
}

// The step that the next corners belong to.
Recording::Step& RecordingPainter::StepFor(const Texture* texture, int laidOver, Blend blend, size_t corner,
                                           size_t corners)
{
    auto& steps = _recording.steps;
    // Only the last step can be joined, since an earlier one would change the order of drawing.
    // The caller must add its corners and indices to the counts afterwards. A single call with
    // more than MOST_CORNERS still gets one step.
    if (!steps.empty())
    {
        auto& last = steps.back();
        if (last.texture == texture && last.sheet == _sheet && last.laidOver == laidOver && last.blend == blend &&
            !last.clears && last.clip == _clips.back() && last.corners + corners <= MOST_CORNERS)
            return last;
    }
    steps.push_back({.texture = texture,
                     .sheet = _sheet,
                     .laidOver = laidOver,
                     .blend = blend,
                     .clip = _clips.back(),
                     .corner = corner,
                     .index = _recording.indices.size()});
    return steps.back();
}

void RecordingPainter::Triangles(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices,
                                 Blend blend)
{
    const PixelBox& clip = _clips.back();
    if (_hidden > 0 || vertices.empty() || clip.IsEmpty())
        return;
    auto& corners = _recording.corners;
    size_t first = corners.size();
    corners.resize(first + vertices.size());
    Recording::Corner* corner = corners.data() + first;
    Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
    std::array<uint8_t, 4> color{};
    const Color* packed = nullptr;
    for (const Vertex& vertex : vertices)
    {
        Vec2 at = _space * vertex.position;
        min = {std::min(min.x, at.x), std::min(min.y, at.y)};
        max = {std::max(max.x, at.x), std::max(max.y, at.y)};
        if (!packed || !(*packed == vertex.color))
            color = Pack(*(packed = &vertex.color), blend);
        *corner++ = {at.x, at.y, color, vertex.uv.x, vertex.uv.y};
    }
    float left = float(clip.x), top = float(clip.y), right = left + float(clip.width),
          bottom = top + float(clip.height);
    // Shapes that merely touch the clip's edge count as outside; their corners, already written,
    // are taken off again.
    bool isOutside = !(max.x > left && max.y > top && min.x < right && min.y < bottom);
    if (isOutside)
        return corners.resize(first);

    // Add passes as Normal because Pack has already put it into the colours, which lets both share
    // a step.
    auto& step = StepFor(texture, 0, blend == Blend::Add ? Blend::Normal : blend, first, vertices.size());
    size_t end = _recording.indices.size();
    _recording.indices.resize(end + indices.size());
    // Indices count from the step's first corner: if the step already holds 4 corners, 0 1 2
    // become 4 5 6. The shift must be read before the count grows.
    int *to = _recording.indices.data() + end, shift = int(step.corners);
    for (int index : indices)
        *to++ = index + shift;
    step.corners += vertices.size();
    step.indices += indices.size();
}

void RecordingPainter::PushClip(const Box& box)
{
    _clips.push_back(ToPixels(box).Common(_clips.back()));
}

void RecordingPainter::PopClip()
{
    if (_clips.size() > 1)
        _clips.pop_back();
}

void RecordingPainter::BeginFaded(float alpha, const Box& area)
{
    // Adds a hundredth of the size on each side: 0 to 100 becomes -1 to 101.
    PixelBox rectangle = ToPixels({area.min - area.size * 0.01f, area.size * 1.02f}).Common(_clips.back());
    Fade fade{alpha, alpha <= NOTHING || rectangle.IsEmpty(), false};
    // A count rather than a flag, so that groups inside a hidden one stay hidden until the outer
    // one ends.
    _hidden += fade.isHidden;
    if (_hidden == 0 && alpha < FULL)
    {
        fade.hasSheet = true;
        _sheet++;
        _clips.push_back(rectangle);
        _recording.steps.push_back({.sheet = _sheet, .clears = true, .clip = rectangle});
    }
    _fades.push_back(fade);
}

// A single picture needs no sheet, which would take longer than the picture itself: covers of the whole window, icons.
bool RecordingPainter::FadeAlone(uint8_t share)
{
    auto& steps = _recording.steps;
    auto& last = steps.back();
    // The first test also guards the second: a last step that draws has the group's clearing step
    // somewhere before it.
    if (last.clears || !steps[steps.size() - 2].clears || last.corners != 4 || last.laidOver > 0 ||
        last.blend == Blend::Multiply)
        return false;
    // All four parts shrink alike, as the colour is premultiplied: 200 at a share of 128 becomes
    // 100.
    for (auto& corner : std::span(_recording.corners).subspan(last.corner, 4))
        for (uint8_t& part : corner.color)
            part = uint8_t((part * share + 127) / 255);
    last.sheet = _sheet;
    last.blend = Blend::Normal;
    // Comes last, because erasing moves the final step and leaves the reference to it invalid.
    steps.erase(steps.end() - 2);
    return true;
}

void RecordingPainter::EndFaded()
{
    if (_fades.empty())
        return;
    Fade fade = _fades.back();
    _fades.pop_back();
    _hidden -= fade.isHidden;
    if (!fade.hasSheet)
        return;
    PixelBox area = _clips.back();
    _clips.pop_back();
    // The sheet number drops before FadeAlone and StepFor, which both write to the sheet below.
    int from = _sheet--;
    uint8_t share = ToByte(fade.alpha);
    if (FadeAlone(share))
        return;
    auto& step = StepFor(nullptr, from, Blend::Normal, _recording.corners.size(), 4);
    float left = float(area.x), top = float(area.y), right = left + float(area.width),
          bottom = top + float(area.height);
    float width = float(_size.x), height = float(_size.y);
    // The sheet is read at the same place it is drawn to: x 320 in a width of 1280 gives u 0.25.
    for (Vec2 at : {Vec2{left, top}, {right, top}, {right, bottom}, {left, bottom}})
        _recording.corners.push_back({at.x, at.y, {share, share, share, share}, at.x / width, at.y / height});
    for (int index : {0, 1, 2, 0, 2, 3})
        _recording.indices.push_back(index + int(step.corners));
    step.corners += 4;
    step.indices += 6;
}
