#pragma once

#include "engine/drawing/Graphics.h"
#include "engine/drawing/Recording.h"

struct SDL_Window;

// Draws the recordings: a graphics card, or where there is none the processor.
class Drawer
{
public:
    static std::unique_ptr<Drawer> Processor(SDL_Window* window);  // without a window only for textures and screenshots
    // Null where OpenGL can't draw or the textures would be too large for it. Also null where the processor only
    // imitates a card, unless that is welcome.
    static std::unique_ptr<Drawer> Card(SDL_Window* window, bool isImitationWelcome);

    virtual ~Drawer() = default;
    virtual int LargestTexture() const = 0;  // how wide and high it can be, in pixels
    virtual std::shared_ptr<Texture> CreateTexture(Vec2Int size, bool isDrawnOn) = 0;
    virtual void DrawOn(Texture& texture, const Recording& recording) = 0;
    virtual Screenshot TakePicture(const Recording& recording, Vec2Int size) = 0;
    virtual void Show(const Recording& recording, Vec2Int size, bool isWindowStale) = 0;
};
