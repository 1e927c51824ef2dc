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
// Everything is shown on one canvas, with its origin in the lower left corner and y up. The canvas is 1080 units high
// and at least 1920 wide; a wider window shows a wider canvas, a narrower one the same canvas between bars.
class Graphics
{
public:
    static constexpr float CANVAS_HEIGHT = 1080, LEAST_CANVAS_WIDTH = 1920;

    // A size of 0 fits the display. With OpenGL it draws as on a graphics card, even where there is none. Throws
    // std::runtime_error when nothing can be drawn.
    static void Start(const std::string& title, Vec2Int size, bool headless, bool openGl);
    static void Stop();
    static void Resize(Vec2Int size);
    // Returns memory that was used only once, as for loading, to the system. Takes a millisecond or two.
    static void ReturnMemory();
    static void SetIcon(Vec2Int size, std::vector<uint8_t> rgba);

    // Without a card the processor draws. Then textures are plain memory, which any thread may fill.
    static bool HasCard();
    static int LargestTexture();  // how wide and high a texture can be, in pixels

    static Vec2Int Size();  // in pixels
    static Vec2 CanvasSize();
    static Matrix CanvasToPixels();
    static Vec2 WindowToCanvas(Vec2 point);  // from the coordinates of the window's events

    using Paint = std::function<void(Painter&)>;
    // Shows a picture; its painter begins in canvas units. False when it is the same as before, and so was not drawn
    // again.
    static bool Show(const Paint& paint);
    static void ShowAnew() { s_isStale = true; }  // Show then draws in any case: the window was covered
    static Screenshot TakePicture(const Paint& paint);
    // Draws on a texture, from its upper left, in pixels; makes it when there is none. Nothing on it can fade as a
    // whole.
    static void DrawOn(std::shared_ptr<Texture>& texture, Vec2Int size, const Paint& paint);

private:
    static inline bool s_isStale = true;
};
