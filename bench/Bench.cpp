/*
 * Gives the benchmarks one shared game that is started once per process, paints whole frames on
 * request and reads how long the calling thread has worked. Start has to come before ShowFrame,
 * which reads from the renderer of the window with the id 1.
 */
#include "bench/Bench.h"

#include "engine/Register.h"
#include "engine/app/Application.h"
#include "engine/drawing/Graphics.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/interface/Interface.h"
#include "engine/physics/Physics2D.h"
#include "game/Register.h"

#include <SDL.h>
#include <ctime>

void Bench::Start()
{
    static bool isStarted = false;
    // std::exchange returns the old value, so the first call gets false and goes on to the
    // registrations.
    if (std::exchange(isStarted, true))
        return Physics2D::LoadLayers();  // Application::Clear has forgotten them after the last benchmark
    RegisterEngine();
    RegisterGame();
    Application::Start({.headless = true, .width = 1280, .height = 720, .silent = true, .startScene = ""});
    std::atexit(Application::Shutdown);
}

void Bench::ShowFrame()
{
    Graphics::Show(
        [](Painter& painter)
        {
            PaintWorld(painter);
            Interface::Paint(painter);
        });
    uint32_t pixel;
    SDL_Rect corner{0, 0, 1, 1};
    // SDL has to carry out all queued drawing before it can hand out a pixel. The pixel's value
    // isn't used.
    SDL_RenderReadPixels(SDL_GetRenderer(SDL_GetWindowFromID(1)), &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
}

double Bench::MillisecondsOfWork()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) * 1e-6;
}
