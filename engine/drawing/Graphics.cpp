#include "engine/drawing/Graphics.h"

#include "engine/base/Log.h"
#include "engine/base/Scratch.h"
#include "engine/drawing/Glyphs.h"
#include "engine/drawing/Rounds.h"
#include "engine/drawing/SoftwareDriver.h"

#include <SDL.h>
#include <SDL_opengl.h>
#include <malloc.h>
#include <png.h>

#include <cstring>
#include <stdexcept>

namespace
{
constexpr Vec2Int HEADLESS_SIZE{1280, 720}, SMALLEST_WINDOW{640, 360};
constexpr int MEMORY_AT_HAND = 16 << 20;  // bytes

// How the canvas lies on a window of some size, in pixels.
struct View
{
    Vec2Int size;
    Vec2 canvas;
    PixelBox area;
    Matrix toPixels;

    explicit View(Vec2Int pixels) : size(pixels)
    {
        float width = float(size.x), height = float(size.y);
        canvas = {std::max(Graphics::CANVAS_HEIGHT * width / height, Graphics::LEAST_CANVAS_WIDTH),
                  Graphics::CANVAS_HEIGHT};
        Vec2 covered = canvas * std::min(width / canvas.x, height / canvas.y);
        area.width = std::min(int(std::lround(covered.x)), size.x);
        area.height = std::min(int(std::lround(covered.y)), size.y);
        area.x = (size.x - area.width) / 2;
        area.y = (size.y - area.height) / 2;
        float scale = float(area.height) / canvas.y;
        toPixels = {scale, 0, 0, -scale, float(area.x), float(area.y + area.height)};
    }
};
View s_view{HEADLESS_SIZE};

SDL_Window* s_window = nullptr;
SDL_Renderer* s_renderer = nullptr;
bool s_isHeadless = true;
// What fades as a whole is drawn on a sheet of its own; the first one is the picture itself without a window.
struct DrawingSheet
{
    SDL_Texture* texture = nullptr;
    int unusedFor = 0;  // pictures
};
std::vector<DrawingSheet> s_sheets;
constexpr int KEPT_UNUSED = 300;

Recording s_recording, s_shown;
RecordingPainter s_painter(s_recording);

SDL_BlendMode Premultiplied()
{
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                      SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

SDL_BlendMode ModeFor(Blend blend)
{
    return blend == Blend::Multiply ? SDL_BLENDMODE_MUL : blend == Blend::Cover ? SDL_BLENDMODE_NONE : Premultiplied();
}

[[noreturn]] void Fail(const std::string& what)
{
    std::string reason = SDL_GetError();
    Graphics::Stop();
    throw std::runtime_error(what + ": " + reason);
}

// Where the processor draws, it does so at twice the speed on textures that keep their colours in the window's order.
// The driver chooses that order only when it is asked for "RGBA" and not, as SDL does, for "RGBA of 8 bits each".
SDL_Texture* CreateTexture(SDL_TextureAccess access, Vec2Int size)
{
    SDL_Texture* texture = SDL_CreateTexture(s_renderer, SDL_PIXELFORMAT_ARGB8888, access, size.x, size.y);
    if (!texture)
    {
        Log::Error("No texture of {} x {} pixels: {}", size.x, size.y, SDL_GetError());
        return nullptr;
    }
    SDL_SetTextureBlendMode(texture, Premultiplied());
    float width = 0, height = 0;
    if (SDL_GL_BindTexture(texture, &width, &height) != 0)
        return texture;
    auto define = reinterpret_cast<decltype(&glTexImage2D)>(SDL_GL_GetProcAddress("glTexImage2D"));
    if (define && width == 1 && height == 1)  // old drivers know only some sizes
        define(GL_TEXTURE_2D, 0, GL_RGBA, size.x, size.y, 0, GL_BGRA, GL_UNSIGNED_INT_8_8_8_8_REV, nullptr);
    SDL_GL_UnbindTexture(texture);
    return texture;
}

// From RGBA to BGRA. Red and blue at once, then green; x / 255 is rounded as (x + 128 + (x + 128) / 256) / 256.
uint32_t Premultiply(uint32_t pixel)
{
    uint32_t alpha = pixel >> 24;
    uint32_t outer = (pixel & 0xff00ff) * alpha + 0x800080, green = (pixel >> 8 & 0xff) * alpha + 0x80;
    outer = (outer + (outer >> 8 & 0xff00ff)) >> 8 & 0xff00ff;
    green = (green + (green >> 8)) >> 8;
    return alpha << 24 | outer << 16 | green << 8 | outer >> 16;
}

class SdlTexture : public Texture
{
public:
    SdlTexture(int width, int height, SDL_TextureAccess access = SDL_TEXTUREACCESS_STATIC)
        : _width(width), _height(height)
    {
        if (!s_renderer)
            return;  // without graphics only its size counts
        texture = CreateTexture(access, {width, height});
        SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
        s_all.push_back(this);
    }
    ~SdlTexture() override
    {
        std::erase(s_all, this);
        Graphics::ShowAnew();
        if (texture)
            SDL_DestroyTexture(texture);
    }

    int Width() const override { return _width; }
    int Height() const override { return _height; }

    void Upload(int x, int y, int width, int height, const uint8_t* rgba) override
    {
        if (!texture || width <= 0 || height <= 0)
            return;
        Scratch<uint32_t> pixels;
        pixels.resize(size_t(width) * size_t(height));
        std::memcpy(pixels.data(), rgba, pixels.size() * 4);
        for (uint32_t& pixel : pixels)
            pixel = Premultiply(pixel);
        SDL_Rect part{x, y, width, height};
        if (SDL_UpdateTexture(texture, &part, pixels.data(), width * 4) != 0)
            Log::Error("A texture can't be filled: {}", SDL_GetError());
        Graphics::ShowAnew();
    }

    // The renderer takes its textures along; their owners may live on.
    static void ForgetAll()
    {
        for (auto* one : s_all)
            one->texture = nullptr;
        s_all.clear();
    }

    SDL_Texture* texture = nullptr;

private:
    static inline std::vector<SdlTexture*> s_all;
    int _width, _height;
};

SDL_Texture* Sheet(size_t n)
{
    if (s_sheets.size() <= n)
        s_sheets.resize(n + 1);
    auto& [texture, unusedFor] = s_sheets[n];
    unusedFor = 0;
    if (!texture)
        texture = CreateTexture(SDL_TEXTUREACCESS_TARGET, s_view.size);
    return texture;
}

// Those that were not drawn on for so many pictures.
void DropSheets(int unusedFor)
{
    for (auto& sheet : s_sheets)
        if (sheet.texture && sheet.unusedFor++ >= unusedFor)
            SDL_DestroyTexture(std::exchange(sheet.texture, nullptr));
}

void SetSize(Vec2Int size)
{
    if (size == s_view.size)
        return;
    s_view = View(size);
    DropSheets(0);
    Graphics::ShowAnew();
}

void Record(const Graphics::Paint& paint)
{
    s_painter.Begin(s_view.size, s_view.area);
    s_painter.SetSpace(s_view.toPixels);
    paint(s_painter);
}

// None as the texture means the window.
void Draw(const Recording& recording, SDL_Texture* into, Vec2Int size, uint8_t opacity = 255)
{
    auto target = [&](int sheet) { return sheet == 0 ? into : Sheet(size_t(sheet)); };
    int sheet = 0;
    PixelBox clip;
    Rounds rounds(size);
    SDL_SetRenderTarget(s_renderer, target(0));
    SDL_RenderSetClipRect(s_renderer, nullptr);
    SDL_SetRenderDrawColor(s_renderer, 0, 0, 0, opacity);
    SDL_RenderClear(s_renderer);
    for (auto& step : recording.steps)
    {
        if (SoftwareDriver::IsThere() && rounds.BeginWith(recording, step))
        {
            SDL_RenderFlush(s_renderer);
            SoftwareDriver::EndRound();
        }
        if (step.sheet != sheet)
        {
            SDL_SetRenderTarget(s_renderer, target(sheet = step.sheet));
            clip = {};
        }
        if (!(step.clip == clip))
        {
            clip = step.clip;
            SDL_Rect rectangle{clip.x, clip.y, clip.width, clip.height};
            SDL_RenderSetClipRect(s_renderer, &rectangle);
        }
        if (step.clears)
        {
            SDL_SetRenderDrawBlendMode(s_renderer, SDL_BLENDMODE_NONE);
            SDL_SetRenderDrawColor(s_renderer, 0, 0, 0, 0);
            SDL_RenderFillRect(s_renderer, nullptr);
            continue;
        }
        SDL_BlendMode blend = ModeFor(step.blend);
        SDL_Texture* texture = step.laidOver > 0 ? Sheet(size_t(step.laidOver))
                               : step.texture    ? static_cast<const SdlTexture*>(step.texture)->texture
                                                 : nullptr;
        if (step.texture && !texture)
            continue;
        if (texture)
            SDL_SetTextureBlendMode(texture, blend);
        else
            SDL_SetRenderDrawBlendMode(s_renderer, blend);
        const auto* corners = recording.corners.data() + step.corner;
        if (SDL_RenderGeometryRaw(s_renderer, texture, &corners->x, sizeof(*corners),
                                  reinterpret_cast<const SDL_Color*>(corners->color.data()), sizeof(*corners),
                                  &corners->u, sizeof(*corners), int(step.corners),
                                  recording.indices.data() + step.index, int(step.indices), sizeof(int)) != 0)
            Log::Error("A part of the picture can't be drawn: {}", SDL_GetError());
    }
    SDL_SetRenderTarget(s_renderer, into);
}
}

std::shared_ptr<Texture> Texture::Create(int width, int height)
{
    return std::make_shared<SdlTexture>(width, height);
}

void Graphics::Start(const std::string& title, Vec2Int size, bool headless)
{
    // Without a graphics card the driver takes and returns memory for every step of the picture. Kept at hand, it need
    // not go to the system and back each time, which took ten times as long as all the rest.
    mallopt(M_TOP_PAD, MEMORY_AT_HAND);
    s_isHeadless = headless;
    if (headless)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        Fail("Nothing can be drawn");
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // which would slow down a processor that draws
    if (!headless && SDL_GetCurrentVideoDriver() == std::string("offscreen"))
    {
        Stop();
        throw std::runtime_error("There is no display to open a window on (--headless runs without one)");
    }

    if (headless)
        SetSize(size.x > 0 && size.y > 0 ? size : HEADLESS_SIZE);
    else if (size.x <= 0 || size.y <= 0)
    {
        // The largest picture of the usual shape that leaves the desktop's bars free.
        SDL_Rect free{0, 0, 1280, 720};
        SDL_GetDisplayUsableBounds(0, &free);
        float scale = std::min({float(free.w) / 16, float(free.h - 40) / 9, 120.0f});
        size = {int(scale * 16), int(scale * 9)};
    }
    SDL_Rect display{0, 0, s_view.size.x, s_view.size.y};
    if (!headless)
        SDL_GetDisplayBounds(0, &display);
    SoftwareDriver::ChooseThreads({display.w, display.h});
    s_window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, headless ? 16 : size.x,
                                headless ? 16 : size.y,
                                headless ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!s_window)
        Fail("The window can't be opened");
    s_renderer = SDL_CreateRenderer(s_window, -1,
                                    SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE |
                                        (headless ? 0 : SDL_RENDERER_PRESENTVSYNC));
    if (!s_renderer || SDL_SetRenderDrawBlendMode(s_renderer, Premultiplied()) != 0)
        Fail("OpenGL can't draw here (the package libgl1-mesa-dri holds a driver for every machine)");
    SoftwareDriver::Find();
    if (!headless)
    {
        SDL_SetWindowMinimumSize(s_window, SMALLEST_WINDOW.x, SMALLEST_WINDOW.y);
        Size();
    }
    s_isStale = true;
}

void Graphics::SetIcon(Vec2Int size, std::vector<uint8_t> rgba)
{
    auto* icon =
        SDL_CreateRGBSurfaceWithFormatFrom(rgba.data(), size.x, size.y, 32, size.x * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(s_window, icon);
    SDL_FreeSurface(icon);
}

void Graphics::Stop()
{
    DropSheets(0);
    Glyphs::ReleaseTextures();
    SdlTexture::ForgetAll();
    s_shown.Clear();
    if (s_renderer)
        SDL_DestroyRenderer(std::exchange(s_renderer, nullptr));
    if (s_window)
        SDL_DestroyWindow(std::exchange(s_window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Graphics::Resize(Vec2Int size)
{
    if (s_window && !s_isHeadless)
        SDL_SetWindowSize(s_window, size.x, size.y);
    else
        SetSize(size);
}

void Graphics::ReturnMemory()
{
    malloc_trim(0);
    SoftwareDriver::ForgetCompiler();
}

Vec2Int Graphics::Size()
{
    if (!s_isHeadless && s_renderer)
    {
        Vec2Int size;
        if (SDL_GetRendererOutputSize(s_renderer, &size.x, &size.y) == 0 && size.x > 0 && size.y > 0)
            SetSize(size);
    }
    return s_view.size;
}

Vec2 Graphics::CanvasSize()
{
    return s_view.canvas;
}

Matrix Graphics::CanvasToPixels()
{
    return s_view.toPixels;
}

Vec2 Graphics::WindowToCanvas(Vec2 point)
{
    int width = s_view.size.x, height = s_view.size.y;
    if (s_window && !s_isHeadless)
        SDL_GetWindowSize(s_window, &width, &height);
    return CanvasToPixels().Inverse() *
           Vec2{point.x * float(s_view.size.x) / float(width), point.y * float(s_view.size.y) / float(height)};
}

bool Graphics::Show(const Paint& paint)
{
    if (!s_renderer)
        return false;
    Size();
    Record(paint);
    if (!s_isStale && s_recording == s_shown)
        return false;
    s_isStale = false;
    Draw(s_recording, s_isHeadless ? Sheet(0) : nullptr, s_view.size);
    DropSheets(KEPT_UNUSED);
    if (s_isHeadless)
        SDL_RenderFlush(s_renderer);
    else
        SDL_RenderPresent(s_renderer);
    std::swap(s_recording, s_shown);
    return true;
}

Screenshot Graphics::TakePicture(const Paint& paint)
{
    if (!s_renderer)
        return {};
    Record(paint);
    Draw(s_recording, Sheet(0), s_view.size);
    DropSheets(KEPT_UNUSED);
    Screenshot image{s_view.size.x, s_view.size.y,
                     std::vector<uint8_t>(size_t(s_view.size.x) * size_t(s_view.size.y) * 4)};
    if (SDL_RenderReadPixels(s_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, image.rgba.data(), image.width * 4) != 0)
        Log::Error("The picture can't be read back: {}", SDL_GetError());
    SDL_SetRenderTarget(s_renderer, nullptr);
    return image;
}

void Graphics::DrawOn(std::shared_ptr<Texture>& texture, Vec2Int size, const Paint& paint)
{
    static Recording recording;
    static RecordingPainter painter(recording);
    if (!texture)
        texture = std::make_shared<SdlTexture>(size.x, size.y, SDL_TEXTUREACCESS_TARGET);
    painter.Begin(size, {0, 0, size.x, size.y});
    paint(painter);
    auto* into = static_cast<SdlTexture&>(*texture).texture;
    if (!into)
        return;
    Draw(recording, into, size, 0);
    SDL_SetRenderTarget(s_renderer, nullptr);
    ShowAnew();
}

Color Screenshot::At(int x, int y) const
{
    if (x < 0 || y < 0 || x >= width || y >= height)
        return {0, 0, 0, 0};
    const uint8_t* pixel = rgba.data() + (size_t(y) * size_t(width) + size_t(x)) * 4;
    return {float(pixel[0]) / 255, float(pixel[1]) / 255, float(pixel[2]) / 255, float(pixel[3]) / 255};
}

bool Screenshot::Save(const std::string& path) const
{
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = png_uint_32(width);
    png.height = png_uint_32(height);
    png.format = PNG_FORMAT_RGBA;
    return width > 0 && png_image_write_to_file(&png, path.c_str(), 0, rgba.data(), 0, nullptr) != 0;
}
