#pragma once

#include "engine/drawing/Painter.h"

#include <functional>

// A picture, row by row from the top, as opaque RGBA.
struct Screenshot
{
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;

    Color At(int x, int y) const;
    bool Save(const std::string& path) const;  // as a PNG
};

// The window, or without a display a picture in memory.
//
// All it shows lies on one canvas: 1080 units high, y up, from the lower left, and 1920 units wide or more as the
// window's shape gives. A narrower window shows the same canvas between bars.
class Graphics
{
public:
    static constexpr float CANVAS_HEIGHT = 1080, LEAST_CANVAS_WIDTH = 1920;

    // A size of 0 fits the display. With OpenGL it draws as on a graphics card, even where there is none. Throws
    // std::runtime_error when nothing can be drawn.
    static void Start(const std::string& title, Vec2Int size, bool headless, bool openGl);
    static void Stop();
    static void Resize(Vec2Int size);
    // Memory of small textures, and of drawing that happens once: takes a millisecond or two.
    static void ReturnMemory();
    static void SetIcon(Vec2Int size, std::vector<uint8_t> rgba);

    // Without one the processor draws: then textures are plain memory, which any thread may fill.
    static bool HasCard();

    static Vec2Int Size();  // in pixels
    static Vec2 CanvasSize();
    static Matrix CanvasToPixels();
    static Vec2 WindowToCanvas(Vec2 point);  // a place as the window's events give it

    using Paint = std::function<void(Painter&)>;
    // Shows a picture; its painter begins in canvas units. False when it is the same as before, and so was not drawn
    // again.
    static bool Show(const Paint& paint);
    static void ShowAnew() { s_isStale = true; }  // the next one in any case: the window was covered
    static Screenshot TakePicture(const Paint& paint);
    // Draws on a texture, from its upper left, in pixels; makes it when there is none. Nothing on it can fade as a
    // whole.
    static void DrawOn(std::shared_ptr<Texture>& texture, Vec2Int size, const Paint& paint);

private:
    static inline bool s_isStale = true;
};
