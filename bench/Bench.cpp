#include "bench/Bench.h"

#include "engine/Register.h"
#include "engine/app/Application.h"
#include "engine/physics/Physics2D.h"
#include "game/Register.h"

void Bench::Start()
{
    static bool isStarted = false;
    if (std::exchange(isStarted, true))
        return Physics2D::LoadLayers();  // clearing up after the one before forgot them
    RegisterEngine();
    RegisterGame();
    Application::Start({.headless = true, .width = 1280, .height = 720, .silent = true, .startScene = ""});
    std::atexit(Application::Shutdown);
}
