#include "engine/drawing/Graphics.h"

#include "engine/base/Log.h"
#include "engine/base/Scratch.h"
#include "engine/drawing/Glyphs.h"
#include "engine/drawing/Rasteriser.h"

#include <SDL.h>
#include <malloc.h>
#include <png.h>

#include <cstring>
#include <filesystem>
#include <stdexcept>

namespace
{
constexpr Vec2Int HEADLESS_SIZE{1280, 720}, SMALLEST_WINDOW{640, 360};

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
SDL_Renderer* s_renderer = nullptr;  // none where the processor draws: without a window, or without a graphics card
Rasteriser s_rasteriser, s_textureRasteriser;
std::unique_ptr<PixelTexture> s_picture;  // that it drew last
bool s_isHeadless = true;
// What fades as a whole is drawn on a sheet of its own.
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

SDL_Texture* CreateTexture(SDL_TextureAccess access, Vec2Int size)
{
    SDL_Texture* texture = SDL_CreateTexture(s_renderer, SDL_PIXELFORMAT_ARGB8888, access, size.x, size.y);
    if (!texture)
        Log::Error("No texture of {} x {} pixels: {}", size.x, size.y, SDL_GetError());
    else
        SDL_SetTextureBlendMode(texture, Premultiplied());
    return texture;
}

class SdlTexture : public Texture
{
public:
    SdlTexture(int width, int height, SDL_TextureAccess access = SDL_TEXTUREACCESS_STATIC)
        : _width(width), _height(height)
    {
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
            pixel = PixelTexture::Premultiply(pixel);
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
void Draw(const Recording& recording, SDL_Texture* into, uint8_t opacity = 255)
{
    auto target = [&](int sheet) { return sheet == 0 ? into : Sheet(size_t(sheet)); };
    int sheet = 0;
    PixelBox clip;
    SDL_SetRenderTarget(s_renderer, target(0));
    SDL_RenderSetClipRect(s_renderer, nullptr);
    SDL_SetRenderDrawColor(s_renderer, 0, 0, 0, opacity);
    SDL_RenderClear(s_renderer);
    for (auto& step : recording.steps)
    {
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

// To load a driver that draws with the processor takes longer, and more memory, than all the rest of the start.
bool HasGraphicsCard()
{
    return std::ranges::any_of(std::array{"/dev/dri", "/dev/nvidia0", "/dev/dxg"},
                               [](const char* path) { return std::filesystem::exists(path); });
}

void StartRenderer()
{
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    s_renderer = SDL_CreateRenderer(s_window, -1,
                                    SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE | SDL_RENDERER_PRESENTVSYNC);
    auto tell = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
    constexpr unsigned GL_RENDERER = 0x1F01;
    const char* name = s_renderer && tell ? tell(GL_RENDERER) : nullptr;
    if (s_renderer && (!name || std::string_view(name).starts_with("llvmpipe") ||
                       SDL_SetRenderDrawBlendMode(s_renderer, Premultiplied()) != 0))
        SDL_DestroyRenderer(std::exchange(s_renderer, nullptr));
}

PixelTexture& Picture(Vec2Int size)
{
    if (!s_picture || s_picture->Width() != size.x || s_picture->Height() != size.y)
    {
        s_picture = std::make_unique<PixelTexture>(size.x, size.y);
        s_rasteriser.Forget();
    }
    return *s_picture;
}

// What has changed goes to the window, or all of it.
void ShowPicture(const std::vector<PixelBox>& changed, bool isAll)
{
    SDL_Surface* surface = s_window ? SDL_GetWindowSurface(s_window) : nullptr;
    if (!surface || surface->w != s_picture->Width() || surface->h != s_picture->Height())
        return;
    static std::vector<SDL_Rect> parts;
    parts.clear();
    for (auto& box : changed)
        parts.push_back({box.x, box.y, box.width, box.height});
    if (isAll)
        parts.assign(1, {0, 0, surface->w, surface->h});
    for (auto& part : parts)
        for (int y = part.y; y < part.y + part.h; y++)
            std::memcpy(static_cast<uint8_t*>(surface->pixels) + y * surface->pitch + part.x * 4,
                        s_picture->Row(y) + part.x, size_t(part.w) * 4);
    if (!parts.empty())
        SDL_UpdateWindowSurfaceRects(s_window, parts.data(), int(parts.size()));
}
}

std::shared_ptr<Texture> Texture::Create(int width, int height)
{
    if (s_renderer)
        return std::make_shared<SdlTexture>(width, height);
    return std::make_shared<PixelTexture>(width, height);
}

void Graphics::Start(const std::string& title, Vec2Int size, bool headless)
{
    s_isHeadless = headless;
    if (headless)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        Fail("Nothing can be drawn");
    if (!headless && SDL_GetCurrentVideoDriver() == std::string("offscreen"))
    {
        Stop();
        throw std::runtime_error("There is no display to open a window on (--headless runs without one)");
    }

    s_isStale = true;
    if (headless)
        return SetSize(size.x > 0 && size.y > 0 ? size : HEADLESS_SIZE);
    if (size.x <= 0 || size.y <= 0)
    {
        // The largest picture of the usual shape that leaves the desktop's bars free.
        SDL_Rect free{0, 0, 1280, 720};
        SDL_GetDisplayUsableBounds(0, &free);
        float scale = std::min({float(free.w) / 16, float(free.h - 40) / 9, 120.0f});
        size = {int(scale * 16), int(scale * 9)};
    }
    s_window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                                SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!s_window)
        Fail("The window can't be opened");
    if (HasGraphicsCard())
        StartRenderer();
    if (!s_renderer && !SDL_GetWindowSurface(s_window))
        Fail("Nothing can be drawn on the window");
    SDL_SetWindowMinimumSize(s_window, SMALLEST_WINDOW.x, SMALLEST_WINDOW.y);
    Size();
}

bool Graphics::HasCard()
{
    return s_renderer;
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
    s_picture.reset();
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
}

Vec2Int Graphics::Size()
{
    Vec2Int size;
    if (s_renderer)
        SDL_GetRendererOutputSize(s_renderer, &size.x, &size.y);
    else if (s_window)
        SDL_GetWindowSizeInPixels(s_window, &size.x, &size.y);
    if (size.x > 0 && size.y > 0)
        SetSize(size);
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
    Size();
    Record(paint);
    static uint64_t version = 0;  // of the textures
    bool hasNewTextures = version != PixelTexture::LatestVersion();
    if (!s_isStale && !hasNewTextures && s_recording == s_shown)
        return false;
    bool wasStale = std::exchange(s_isStale, false);
    if (s_renderer)
    {
        Draw(s_recording, nullptr);
        DropSheets(KEPT_UNUSED);
        SDL_RenderPresent(s_renderer);
    }
    else
        ShowPicture(s_rasteriser.DrawChanges(s_recording, Picture(s_view.size)), wasStale);
    version = PixelTexture::LatestVersion();
    std::swap(s_recording, s_shown);
    return true;
}

Screenshot Graphics::TakePicture(const Paint& paint)
{
    Record(paint);
    int width = s_view.size.x, height = s_view.size.y;
    Screenshot image{width, height, std::vector<uint8_t>(size_t(width) * size_t(height) * 4)};
    if (s_renderer)
    {
        Draw(s_recording, Sheet(0));
        DropSheets(KEPT_UNUSED);
        if (SDL_RenderReadPixels(s_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, image.rgba.data(), width * 4) != 0)
            Log::Error("The picture can't be read back: {}", SDL_GetError());
        SDL_SetRenderTarget(s_renderer, nullptr);
        return image;
    }
    PixelTexture picture(width, height);
    s_rasteriser.DrawAll(s_recording, picture, true);
    SDL_ConvertPixels(width, height, SDL_PIXELFORMAT_ARGB8888, picture.Row(0), width * 4, SDL_PIXELFORMAT_RGBA32,
                      image.rgba.data(), width * 4);
    return image;
}

void Graphics::DrawOn(std::shared_ptr<Texture>& texture, Vec2Int size, const Paint& paint)
{
    static Recording recording;
    static RecordingPainter painter(recording);
    if (!texture)
        texture = s_renderer ? std::make_shared<SdlTexture>(size.x, size.y, SDL_TEXTUREACCESS_TARGET)
                             : Texture::Create(size.x, size.y);
    painter.Begin(size, {0, 0, size.x, size.y});
    paint(painter);
    if (!s_renderer)
        return s_textureRasteriser.DrawAll(recording, static_cast<PixelTexture&>(*texture), false);
    ShowAnew();
    auto* into = static_cast<SdlTexture&>(*texture).texture;
    if (!into)
        return;
    Draw(recording, into, 0);
    SDL_SetRenderTarget(s_renderer, nullptr);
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
