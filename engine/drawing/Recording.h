#pragma once

#include "engine/drawing/Painter.h"

#include <array>

struct PixelBox
{
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const PixelBox&) const = default;
    bool IsEmpty() const { return width <= 0 || height <= 0; }
    PixelBox Common(const PixelBox& other) const;
};

// A picture as a list of steps for whoever draws it, with everything in pixels. Being data, it can be compared with
// the one before: a picture that did not change need not be drawn again.
struct Recording
{
    struct Corner
    {
        float x, y;
        std::array<uint8_t, 4> color;  // premultiplied by its opacity
        float u, v;

        static bool AreUpright(const Corner* four);  // whether the four corners form an upright rectangle
    };
    // Triangles of one texture, or the change to another sheet. Sheet 0 is the picture itself; a faded group is drawn
    // on a sheet of its own, which is then laid over the one below.
    struct Step
    {
        const Texture* texture = nullptr;
        int sheet = 0;
        int laidOver = 0;             // the sheet that serves as the texture
        bool clears = false;          // empties the sheet within the clip, and draws nothing
        Blend blend = Blend::Normal;  // Normal also stands for Add: see Pack
        PixelBox clip;
        size_t corner = 0, index = 0, corners = 0, indices = 0;
        bool operator==(const Step&) const = default;
    };
    std::vector<Step> steps;
    std::vector<Corner> corners;
    std::vector<int> indices;  // counted from the step's first corner

    void Clear();
    bool operator==(const Recording& other) const;
};

// The painter that writes such a list, joining what can be drawn in one call.
class RecordingPainter : public Painter
{
public:
    explicit RecordingPainter(Recording& recording) : _recording(recording) {}
    void Begin(Vec2Int size, const PixelBox& area);

    void SetSpace(const Matrix& toPixels) override;
    const Matrix& Space() const override { return _space; }
    float PixelsPerUnit() const override { return _pixelsPerUnit; }

    void Triangles(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices,
                   Blend blend) override;
    void PushClip(const Box& box) override;
    void PopClip() override;
    void BeginFaded(float alpha, const Box& area) override;
    void EndFaded() override;

private:
    PixelBox ToPixels(const Box& box) const;
    Recording::Step& StepFor(const Texture* texture, int laidOver, Blend blend, size_t corner, size_t corners);
    bool FadeAlone(uint8_t share);

    struct Fade
    {
        float alpha;
        bool isHidden, hasSheet;
    };
    Recording& _recording;
    Vec2Int _size;
    Matrix _space;
    float _pixelsPerUnit = 1;
    std::vector<PixelBox> _clips;
    std::vector<Fade> _fades;
    int _sheet = 0, _hidden = 0;
};
