/*
 * Carries out recorded drawing steps on the graphics card through SDL's renderer. A recording goes
 * to the window, to a texture or to a sheet that is read back as a screenshot; groups that fade as
 * a whole are first drawn on sheets of their own and then laid over their target. Textures hold
 * premultiplied colours, and blending relies on that. The renderer owns the SDL textures, so its
 * end must be made known to texture objects that live longer.
 */
#include "engine/base/Log.h"
#include "engine/base/Scratch.h"
#include "engine/drawing/AtlasFile.h"
#include "engine/drawing/Drawer.h"
#include "engine/drawing/PixelTexture.h"

#include <SDL.h>

#include <cstring>

namespace
{
// The result is source + target * (1 - source alpha), for colour and alpha alike. A source with
// alpha 0 therefore adds its light and covers nothing, so one mode can serve normal and additive
// steps.
SDL_BlendMode Premultiplied()
{
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                      SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

SDL_BlendMode ModeFor(Blend blend)
{
    return blend == Blend::Multiply ? SDL_BLENDMODE_MUL : blend == Blend::Cover ? SDL_BLENDMODE_NONE : Premultiplied();
}

// Returns null after logging if SDL can't make the texture, so users have to check for it.
SDL_Texture* MakeTexture(SDL_Renderer* renderer, SDL_TextureAccess access, Vec2Int size)
{
    SDL_Texture* texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, access, size.x, size.y);
    if (!texture)
        Log::Error("No texture of {} x {} pixels: {}", size.x, size.y, SDL_GetError());
    else
        SDL_SetTextureBlendMode(texture, Premultiplied());
    return texture;
}

class CardTexture : public Texture
{
public:
    CardTexture(SDL_Renderer* renderer, SDL_TextureAccess access, Vec2Int size)
        : texture(MakeTexture(renderer, access, size)), _size(size)
    {
        SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
        s_all.push_back(this);
    }
    ~CardTexture() override
    {
        std::erase(s_all, this);
        if (texture)
            SDL_DestroyTexture(texture);
    }

    int Width() const override { return _size.x; }
    int Height() const override { return _size.y; }
    void Upload(int x, int y, int width, int height, const uint8_t* rgba) override
    {
        if (!texture || width <= 0 || height <= 0)
            return;
        Scratch<uint32_t> pixels;
        pixels.resize(size_t(width) * size_t(height));
        // The input is const and tightly packed, four bytes a pixel, so it is copied before it is
        // changed. What Premultiply returns has to be in the texture's own ARGB8888 layout.
        std::memcpy(pixels.data(), rgba, pixels.size() * 4);
        for (uint32_t& pixel : pixels)
            pixel = PixelTexture::Premultiply(pixel);
        SDL_Rect part{x, y, width, height};
        if (SDL_UpdateTexture(texture, &part, pixels.data(), width * 4) != 0)
            Log::Error("A texture can't be filled: {}", SDL_GetError());
        HasChanged();
    }
    using Texture::HasChanged;

    // The renderer destroys its textures, but their owners may still exist.
    static void ForgetAll()
    {
        for (auto* one : s_all)
            one->texture = nullptr;
        s_all.clear();
    }

    // Null if it could not be made or if the renderer is gone. Upload and the destructor then
    // leave SDL alone.
    SDL_Texture* texture;

private:
    static inline std::vector<CardTexture*> s_all;
    Vec2Int _size;
};

class CardDrawer : public Drawer
{
public:
    explicit CardDrawer(SDL_Renderer* renderer) : _renderer(renderer)
    {
        SDL_RendererInfo card{};
        SDL_GetRendererInfo(_renderer, &card);
        _largestTexture = std::min(card.max_texture_width, card.max_texture_height);
    }
    ~CardDrawer() override
    {
        // The order matters: sheets are destroyed while the renderer exists, then the textures
        // forget their handles, and only then does the renderer destroy what is left. Otherwise a
        // texture released later would be destroyed twice.
        DropSheets(0);
        CardTexture::ForgetAll();
        SDL_DestroyRenderer(_renderer);
    }

    int LargestTexture() const override { return _largestTexture; }

    std::shared_ptr<Texture> CreateTexture(Vec2Int size, bool isDrawnOn) override
    {
        return std::make_shared<CardTexture>(_renderer, isDrawnOn ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC,
                                             size);
    }

    void DrawOn(Texture& texture, const Recording& recording) override
    {
        auto& into = static_cast<CardTexture&>(texture);
        // Opacity 0 clears the texture to transparent, while windows and screenshots start from
        // opaque black.
        if (into.texture)
            Draw(recording, into.texture, 0);
        SDL_SetRenderTarget(_renderer, nullptr);
        into.HasChanged();
    }

    Screenshot TakePicture(const Recording& recording, Vec2Int size) override
    {
        // Before any drawing, since Sheet makes textures of the size that is set here.
        FitSheets(size);
        Draw(recording, Sheet(0), 255);
        Screenshot image{size.x, size.y, std::vector<uint8_t>(size_t(size.x) * size_t(size.y) * 4)};
        // Reads from the current target, which Draw has set back to sheet 0.
        if (SDL_RenderReadPixels(_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, image.rgba.data(), size.x * 4) != 0)
            Log::Error("The picture can't be read back: {}", SDL_GetError());
        SDL_SetRenderTarget(_renderer, nullptr);
        return image;
    }

    void Show(const Recording& recording, Vec2Int size, bool) override
    {
        FitSheets(size);
        Draw(recording, nullptr, 255);
        // After drawing, so that the sheets of this picture stand at 0 and are kept. Only shown
        // pictures count towards the age.
        DropSheets(KEPT_UNUSED);
        SDL_RenderPresent(_renderer);
    }

private:
    // Each group that fades as a whole is drawn on a sheet of its own. Sheet 0 is only used for screenshots.
    struct DrawnSheet
    {
        SDL_Texture* texture = nullptr;
        int unusedFor = 0;  // pictures since its last use
    };
    static constexpr int KEPT_UNUSED = 300;

    SDL_Texture* Sheet(size_t n)
    {
        if (_sheets.size() <= n)
            _sheets.resize(n + 1);
        auto& [texture, unusedFor] = _sheets[n];
        unusedFor = 0;
        if (!texture)
            texture = MakeTexture(_renderer, SDL_TEXTUREACCESS_TARGET, _size);
        return texture;
    }

    // Releases the sheets that the last so many pictures did not use.
    void DropSheets(int unusedFor)
    {
        for (auto& sheet : _sheets)
            if (sheet.texture && sheet.unusedFor++ >= unusedFor)
                SDL_DestroyTexture(std::exchange(sheet.texture, nullptr));
    }

    void FitSheets(Vec2Int size)
    {
        // Sheets have the size of the picture, so none can be kept when that changes.
        if (std::exchange(_size, size) != size)
            DropSheets(0);
    }

    // Draws on the window when `into` is null.
    void Draw(const Recording& recording, SDL_Texture* into, uint8_t opacity);

    SDL_Renderer* _renderer;
    int _largestTexture;
    Vec2Int _size;
    std::vector<DrawnSheet> _sheets;
};

void CardDrawer::Draw(const Recording& recording, SDL_Texture* into, uint8_t opacity)
{
    // Sheet 0 of a recording means the target itself; higher numbers are sheets made on demand.
    auto target = [&](int sheet) { return sheet == 0 ? into : Sheet(size_t(sheet)); };
    int sheet = 0;
    PixelBox clip;
    SDL_SetRenderTarget(_renderer, target(0));
    // The window keeps the clip of the picture before, so it is lifted first.
    SDL_RenderSetClipRect(_renderer, nullptr);
    SDL_SetRenderDrawColor(_renderer, 0, 0, 0, opacity);
    SDL_RenderClear(_renderer);
    for (auto& step : recording.steps)
    {
        if (step.sheet != sheet)
        {
            SDL_SetRenderTarget(_renderer, target(sheet = step.sheet));
            // The clip does not carry over to another target, so the remembered one is dropped and
            // the step's own is set again.
            clip = {};
        }
        if (!(step.clip == clip))
        {
            clip = step.clip;
            SDL_Rect rectangle{clip.x, clip.y, clip.width, clip.height};
            SDL_RenderSetClipRect(_renderer, &rectangle);
        }
        if (step.clears)
        {
            // Without blending, the transparent colour replaces what a sheet held before. The fill
            // has no rectangle of its own but stays within the clip.
            SDL_SetRenderDrawBlendMode(_renderer, SDL_BLENDMODE_NONE);
            SDL_SetRenderDrawColor(_renderer, 0, 0, 0, 0);
            SDL_RenderFillRect(_renderer, nullptr);
            continue;
        }
        SDL_BlendMode blend = ModeFor(step.blend);
        SDL_Texture* texture = step.laidOver > 0 ? Sheet(size_t(step.laidOver))
                               : step.texture    ? static_cast<const CardTexture*>(step.texture)->texture
                                                 : nullptr;
        // A texture without a handle skips its step; drawn without it, the step would show as a
        // plain coloured shape.
        if (step.texture && !texture)
            continue;
        if (texture)
            SDL_SetTextureBlendMode(texture, blend);
        else
            SDL_SetRenderDrawBlendMode(_renderer, blend);
        // Place, colour and texture coordinates lie side by side in each corner, hence the common
        // stride. As the pointer starts at the step's first corner, the step's indices count from
        // there.
        const auto* corners = recording.corners.data() + step.corner;
        if (SDL_RenderGeometryRaw(_renderer, texture, &corners->x, sizeof(*corners),
                                  reinterpret_cast<const SDL_Color*>(corners->color.data()), sizeof(*corners),
                                  &corners->u, sizeof(*corners), int(step.corners),
                                  recording.indices.data() + step.index, int(step.indices), sizeof(int)) != 0)
            Log::Error("A part of the picture can't be drawn: {}", SDL_GetError());
    }
    // The last step may have been on another sheet, and both reading back and presenting need the
    // proper target.
    SDL_SetRenderTarget(_renderer, into);
}

// Tells whether OpenGL is drawn by the processor, going by the names of Mesa's software renderers.
// It needs the current context that creating the renderer has set up. If no name can be had, the
// answer is yes.
bool IsImitation()
{
    constexpr unsigned RENDERER = 0x1F01;
    auto tell = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    const char* name = tell ? tell(RENDERER) : nullptr;
    return !name || std::string_view(name).starts_with("llvmpipe") || std::string_view(name).starts_with("softpipe");
}
}

std::unique_ptr<Drawer> Drawer::Card(SDL_Window* window, bool isImitationWelcome)
{
    // Hints count when the renderer is created, so they come before it.
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    auto* renderer = SDL_CreateRenderer(
        window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE | SDL_RENDERER_PRESENTVSYNC);
    if (!renderer)
        return nullptr;
    auto card = std::make_unique<CardDrawer>(renderer);
    // Refuses a renderer that lacks the premultiplied blend mode, imitates a card where that is
    // unwelcome, or can't hold a plain atlas texture. On refusal `card` goes out of scope and
    // destroys the renderer, so the window is free for another drawer.
    if (SDL_SetRenderDrawBlendMode(renderer, Premultiplied()) == 0 && (isImitationWelcome || !IsImitation()) &&
        card->LargestTexture() >= AtlasFile::PLAIN_TEXTURE)
        return card;
    return nullptr;
}
