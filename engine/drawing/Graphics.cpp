/*
 * Holds the one window, or a hidden or missing one when headless, and the drawer that fills it.
 * Start chooses between a graphics card and the processor; Stop returns to a processor drawer
 * without a window. A picture is first recorded through a Painter, then compared with the last one
 * shown, and drawn only if something changed. The view maps canvas units to pixels and is renewed
 * whenever the size in pixels changes.
 */
#include "engine/drawing/Graphics.h"

#include "engine/base/Files.h"
#include "engine/drawing/Drawer.h"
#include "engine/drawing/Glyphs.h"

#include <SDL.h>
#include <malloc.h>
#include <png.h>
#include <unistd.h>

#include <filesystem>
#include <stdexcept>

namespace
{
constexpr Vec2Int HEADLESS_SIZE{1280, 720}, SMALLEST_WINDOW{960, 540};
constexpr int TITLE_BAR = 40;  // the most that a window's title bar takes, in pixels

// How the canvas lies on a window of some size, in pixels.
struct View
{
    Vec2Int size;
    Vec2 canvas;
    PixelBox area;
    Matrix toPixels;

    // At 1024 x 768 the canvas would be 1440 wide, so it becomes 1920 x 1080. The smaller scale,
    // 1024 / 1920, makes the area 1024 x 576, with bars of 96 pixels above and below. The matrix
    // turns y around: canvas y 0 lands on pixel row 672, and 1080 on row 96.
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
// There is a drawer even before Start and after Stop, so its users need no check for null.
std::unique_ptr<Drawer> s_drawer = Drawer::Processor(nullptr);
bool s_isHeadless = true, s_hasCard = false;

Recording s_recording, s_shown;
RecordingPainter s_painter(s_recording);

[[noreturn]] void Fail(const std::string& what)
{
    // Read before Stop, whose calls to SDL can replace the message.
    std::string reason = SDL_GetError();
    Graphics::Stop();
    throw std::runtime_error(what + ": " + reason);
}

void SetSize(Vec2Int size)
{
    // Size comes here for every picture shown; without this check each one would count as stale
    // and be drawn again.
    if (size == s_view.size)
        return;
    s_view = View(size);
    Graphics::ShowAnew();
}

void Record(const Graphics::Paint& paint)
{
    s_painter.Begin(s_view.size, s_view.area);
    s_painter.SetSpace(s_view.toPixels);
    paint(s_painter);
}

// Looks for a real graphics card before OpenGL is loaded. A driver that draws with the processor would take longer to
// load, and more memory, than the rest of the start. Many virtual machines have a device that can't draw.
bool FindCard()
{
    std::error_code error;
    // If the folder is missing, `error` takes the failure and the loop has no rounds.
    for (auto& device : std::filesystem::directory_iterator("/dev/dri", error))
    {
        std::string name = device.path().filename();
        auto features = Files::Read("/sys/class/drm/" + name + "/device/features");  // begins with 0 if it can't draw
        // A device must be open to this user for reading and writing. One without a readable
        // features file counts as able to draw.
        if (name.starts_with("render") && access(device.path().c_str(), R_OK | W_OK) == 0 &&
            !(features && features->starts_with('0')))
            return true;
    }
    return std::filesystem::exists("/dev/nvidia0") || std::filesystem::exists("/dev/dxg");
}

// Opens the window in the middle of the space that the desktop's bars leave free. Without a size the window gets the
// largest 16:9 picture that fits.
void OpenWindow(const std::string& title, Vec2Int size)
{
    SDL_Rect free{0, 0, 1280, 720};
    SDL_GetDisplayUsableBounds(0, &free);
    free.h -= TITLE_BAR;
    if (size.x <= 0 || size.y <= 0)
    {
        // In a free space of 1280 x 800 the title bar leaves 760; the scale is min(80, 84.4, 120)
        // = 80, so the window gets 1280 x 720. The limit of 120 stands for 1920 x 1080.
        float scale = std::min({float(free.w) / 16, float(free.h) / 9, 120.0f});
        size = {int(scale * 16), int(scale * 9)};
    }
    // A window larger than the free space starts at its upper left instead of beyond it.
    s_window = SDL_CreateWindow(title.c_str(), free.x + std::max(free.w - size.x, 0) / 2,
                                free.y + std::max(free.h - size.y, 0) / 2, size.x, size.y,
                                SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!s_window)
        Fail("The window can't be opened");
    SDL_SetWindowMinimumSize(s_window, SMALLEST_WINDOW.x, SMALLEST_WINDOW.y);
}

// Without a usable card the present drawer stays, and s_hasCard tells Start to go on with the
// processor.
void UseCard(bool isImitationWelcome)
{
    if (auto card = Drawer::Card(s_window, isImitationWelcome))
    {
        s_drawer = std::move(card);
        s_hasCard = true;
    }
}
}

std::shared_ptr<Texture> Texture::Create(int width, int height)
{
    return s_drawer->CreateTexture({width, height}, false);
}

// The order matters: the video driver is chosen by SDL_InitSubSystem, so its hint comes first, and
// a drawer needs its window. Failures after that go through Stop, so that a half-finished start
// leaves no window behind.
void Graphics::Start(const std::string& title, Vec2Int size, bool headless, bool openGl)
{
    s_isHeadless = headless;
    s_isStale = true;
    if (headless)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        Fail("Nothing can be drawn");
    // The processor's pictures go to the window without OpenGL; only Wayland needs it for that.
    bool isWayland = SDL_GetCurrentVideoDriver() == std::string("wayland");
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, isWayland ? "1" : "0");
    // SDL can settle for its offscreen driver when it finds no display; a window there would be
    // seen by nobody.
    if (!headless && SDL_GetCurrentVideoDriver() == std::string("offscreen"))
    {
        Stop();
        throw std::runtime_error("There is no display to open a window on (--headless runs without one)");
    }

    if (!headless)
        OpenWindow(title, size);
    else if (openGl)
        s_window = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_HIDDEN);
    // With openGl the card isn't looked for, and a driver that imitates one is accepted.
    if (openGl || (!headless && FindCard()))
        UseCard(openGl);
    if (openGl && !s_hasCard)
        Fail("OpenGL can't draw here");
    if (headless)
        return SetSize(size.x > 0 && size.y > 0 ? size : HEADLESS_SIZE);
    if (!s_hasCard)
        s_drawer = Drawer::Processor(s_window);
    // Asked for already here, so that a window that can't take the processor's pictures fails at
    // the start and not at the first picture.
    if (!s_hasCard && !SDL_GetWindowSurface(s_window))
        Fail("Nothing can be drawn on the window");
    Size();
}

bool Graphics::HasCard()
{
    return s_hasCard;
}

int Graphics::LargestTexture()
{
    return s_drawer->LargestTexture();
}

void Graphics::SetIcon(Vec2Int size, std::vector<uint8_t> rgba)
{
    // The surface borrows the memory of `rgba`, which must hold 4 bytes for each pixel and outlive
    // it. SDL copies the icon, so both can go afterwards.
    auto* icon =
        SDL_CreateRGBSurfaceWithFormatFrom(rgba.data(), size.x, size.y, 32, size.x * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(s_window, icon);
    SDL_FreeSurface(icon);
}

// Glyph textures and the last recording go first, then the drawer that made the textures, then the
// window it draws on.
void Graphics::Stop()
{
    Glyphs::ReleaseTextures();
    s_shown.Clear();
    s_drawer = Drawer::Processor(nullptr);
    s_hasCard = false;
    if (s_window)
        SDL_DestroyWindow(std::exchange(s_window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// A real window is only asked to change; the view follows when Size next reads what it got.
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

// Reads the window's present size and renews the view if it changed. When the window reports no
// size, the last view stays.
Vec2Int Graphics::Size()
{
    Vec2Int size;
    if (s_window && !s_isHeadless)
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

// Events count in window units, which can be larger than pixels. In a window of 1280 x 720 with
// 2560 x 1440 pixels, (640, 360) is pixel (1280, 720) and canvas point (960, 540). Points on the
// bars give places outside the canvas.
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
    static uint64_t version = 0;  // the latest version of any texture when the last picture was shown
    // Equal recordings aren't enough: a texture they use may have new content, which raises the
    // latest version.
    if (!s_isStale && version == Texture::LatestVersion() && s_recording == s_shown)
        return false;
    s_drawer->Show(s_recording, s_view.size, std::exchange(s_isStale, false));
    version = Texture::LatestVersion();
    // Swapped, not copied: what was just shown is kept for the next comparison.
    std::swap(s_recording, s_shown);
    return true;
}

// Overwrites s_recording but not s_shown, so the next Show still compares with what is on the
// window.
Screenshot Graphics::TakePicture(const Paint& paint)
{
    Record(paint);
    return s_drawer->TakePicture(s_recording, s_view.size);
}

void Graphics::DrawOn(std::shared_ptr<Texture>& texture, Vec2Int size, const Paint& paint)
{
    // Separate from s_recording, so that a texture can be drawn while Show records. `paint` itself
    // must not call DrawOn, since it would share this recording.
    static Recording recording;
    static RecordingPainter painter(recording);
    if (!texture)
        texture = s_drawer->CreateTexture(size, true);
    painter.Begin(size, {0, 0, size.x, size.y});
    paint(painter);
    s_drawer->DrawOn(*texture, recording);
}

Color Screenshot::At(int x, int y) const
{
    if (x < 0 || y < 0 || x >= width || y >= height)
        return {0, 0, 0, 0};
    // Four bytes for each pixel: in a picture 1280 wide, (3, 2) starts at (2 * 1280 + 3) * 4 =
    // 10252.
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
    // The 0 before the last argument tells libpng that the rows follow each other without gaps. An
    // empty picture isn't written and gives false.
    return width > 0 && png_image_write_to_file(&png, path.c_str(), 0, rgba.data(), 0, nullptr) != 0;
}
