/*
 * Draws recordings with the processor and hands the pixels to SDL. Show keeps its picture from
 * frame to frame, so its rasteriser repaints only what changed and only those parts go to the
 * window. Drawing on textures has a rasteriser of its own, so it doesn't disturb what is
 * remembered about the window.
 */
#include "engine/drawing/Drawer.h"
#include "engine/drawing/Rasteriser.h"

#include <SDL.h>

namespace
{
class ProcessorDrawer : public Drawer
{
public:
    explicit ProcessorDrawer(SDL_Window* window) : _window(window) {}

    int LargestTexture() const override { return std::numeric_limits<int>::max(); }

    std::shared_ptr<Texture> CreateTexture(Vec2Int size, bool) override
    {
        return std::make_shared<PixelTexture>(size.x, size.y);
    }

    void DrawOn(Texture& texture, const Recording& recording) override
    {
        // The tiles remembered from the last call may belong to another texture, so none may count
        // as unchanged.
        _textures.Forget();
        _textures.Draw(recording, static_cast<PixelTexture&>(texture), Rasteriser::NOTHING);
    }

    Screenshot TakePicture(const Recording& recording, Vec2Int size) override
    {
        PixelTexture picture(size.x, size.y);
        // A new rasteriser remembers no tiles and therefore paints the whole picture.
        Rasteriser().Draw(recording, picture);
        Screenshot image{size.x, size.y, std::vector<uint8_t>(size_t(size.x) * size_t(size.y) * 4)};
        SDL_ConvertPixels(size.x, size.y, SDL_PIXELFORMAT_ARGB8888, picture.Row(0), size.x * 4, SDL_PIXELFORMAT_RGBA32,
                          image.rgba.data(), size.x * 4);
        return image;
    }

    void Show(const Recording& recording, Vec2Int size, bool isWindowStale) override
    {
        // A new picture is empty, so the tiles of the old one mustn't be taken as already painted.
        if (!_picture || _picture->Width() != size.x || _picture->Height() != size.y)
        {
            _picture = std::make_unique<PixelTexture>(size.x, size.y);
            _pictures.Forget();
        }
        auto& changed = _pictures.Draw(recording, *_picture);
        SDL_Surface* surface = _window ? SDL_GetWindowSurface(_window) : nullptr;
        if (!surface)
            return;
        _parts.clear();
        for (auto& box : changed)
            _parts.push_back({box.x, box.y, box.width, box.height});
        // The picture is complete even where nothing was repainted, so all of it can be copied.
        if (isWindowStale)
            _parts.assign(1, {0, 0, size.x, size.y});
        // SDL converts the pixels: old and remote screens may know fewer colours.
        SDL_Surface* ours = SDL_CreateRGBSurfaceWithFormatFrom(_picture->Row(0), size.x, size.y, 32, size.x * 4,
                                                               SDL_PIXELFORMAT_RGB888);
        for (auto& part : _parts)
        {
            // SDL writes the clipped rectangle back into `to`; the copy keeps `part` as it is for
            // the update below.
            SDL_Rect to = part;
            SDL_BlitSurface(ours, &part, surface, &to);
        }
        // Frees only SDL's wrapper; the pixels belong to `_picture`.
        SDL_FreeSurface(ours);
        if (!_parts.empty())
            SDL_UpdateWindowSurfaceRects(_window, _parts.data(), int(_parts.size()));
    }

private:
    SDL_Window* _window;
    std::unique_ptr<PixelTexture> _picture;  // the picture that the window shows
    Rasteriser _pictures, _textures;
    std::vector<SDL_Rect> _parts;
};
}

std::unique_ptr<Drawer> Drawer::Processor(SDL_Window* window)
{
    return std::make_unique<ProcessorDrawer>(window);
}
