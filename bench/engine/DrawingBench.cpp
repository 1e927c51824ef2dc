/*
 * Times the drawing of a grid of moving sprites, once by the engine and once by hand. Both
 * benchmarks take the places from the same function, so they draw the same grid in the same steps.
 * The first moves scene objects and shows the world; the second reads the picture's pixels from
 * its atlas file, computes the corners itself and passes them to SDL in one call. Both finish the
 * atlas requests before their timed loop.
 */
#include "engine/app/Application.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Graphics.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/World.h"

#include "bench/Bench.h"

#include <SDL.h>

// 5,000 moving sprites of one atlas, painted through the scene, against the same corners given straight to SDL's own
// rasteriser.
namespace
{
constexpr int SPRITES = 5000;
constexpr const char* PICTURE = "World[flowers_white]";

// A grid of 100 columns and 50 rows that shifts sideways a little with each frame. Sprite 250 in
// frame 8 is in column 50 and row 2: x = 9.5 - 9.4 + 0.01 = 0.11, y = 0.4 - 5 = -4.6.
Vec2 PlaceOf(int sprite, int frame)
{
    return {float(sprite % 100) * 0.19f - 9.4f + float(frame % 7) * 0.01f, float(sprite / 100) * 0.2f - 5};
}

void SpritesOfAScene(benchmark::State& state)
{
    Bench::Start();
    SceneObject::Create("camera").Add<Camera>();
    std::vector<SceneObject*> objects;
    for (int i = 0; i < SPRITES; i++)
    {
        auto& object = SceneObject::Create("flower");
        object.Add<SpriteRenderer>().sprite = SpriteRef(PICTURE);
        objects.push_back(&object);
    }
    // Showing the world once and then finishing the requests keeps the loading of the atlas out of
    // the timed frames.
    Graphics::Show(PaintWorld);
    Atlases::FinishRequests();
    int frame = 0;
    for (auto _ : state)
    {
        frame++;
        for (int i = 0; i < SPRITES; i++)
            objects[size_t(i)]->SetPosition(PlaceOf(i, frame));
        Graphics::Show(PaintWorld);
    }
    Application::Clear();
}

void BareGeometry(benchmark::State& state)
{
    Bench::Start();
    auto* target = SDL_CreateRGBSurfaceWithFormat(0, 1280, 720, 32, SDL_PIXELFORMAT_RGB888);
    auto* renderer = SDL_CreateSoftwareRenderer(target);
    auto picture = Atlases::Find(PICTURE);
    // This first call only asks for the picture. Its result is dereferenced in the second call,
    // after the requests are finished.
    picture->Choose(1);
    Atlases::FinishRequests();
    auto& version = *picture->Choose(1);
    std::string path = Application::Options().contentFolder + "/atlases/" + version.file->key + ".atlas";
    AtlasFile atlas = AtlasFile::Read(path);
    int width = atlas.width, height = atlas.FullHeight();
    auto* texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, width, height);
    SDL_UpdateTexture(texture, nullptr, AtlasFile::ReadPixels(path).data(), width * 4);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);

    // One unit is 720 / 11 = 65.45 pixels, y is turned over because SDL counts downwards, and the
    // origin is the middle of the surface: (0, 1) lands at about (640, 294.5).
    Matrix toPixels = Matrix{720 / 11.0f, 0, 0, -720 / 11.0f, 640, 360};
    Vec2 min = (version.frame.offset - picture->anchor) / picture->pixelsPerUnit,
         size = version.frame.extent / picture->pixelsPerUnit;
    float left = float(version.frame.x) / float(width), right = left + float(version.frame.width) / float(width);
    float top = float(version.frame.y) / float(height), bottom = top + float(version.frame.height) / float(height);
    std::vector<SDL_Vertex> vertices(SPRITES * 4);
    std::vector<int> indices;
    // Two triangles share the corners 0 and 2 of a sprite: sprite 1 uses 4, 5, 6 and 4, 6, 7. This
    // never changes, so it is built once.
    for (int i = 0; i < SPRITES; i++)
        for (int corner : {0, 1, 2, 0, 2, 3})
            indices.push_back(i * 4 + corner);
    int frame = 0;
    for (auto _ : state)
    {
        frame++;
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderClear(renderer);
        SDL_Vertex* vertex = vertices.data();
        // SDL draws the triangles in the order of the indices, so sprite 0 comes last and lies on
        // top.
        for (int i = SPRITES; i-- > 0;)
        {
            // a is the lower left corner in the world and b the upper right one. As pixels count
            // downwards, a.y is the greater value and goes with the bottom edge of the texture.
            Vec2 a = toPixels * (PlaceOf(i, frame) + min), b = toPixels * (PlaceOf(i, frame) + min + size);
            SDL_Color white{255, 255, 255, 255};
            *vertex++ = {{a.x, a.y}, white, {left, bottom}};
            *vertex++ = {{b.x, a.y}, white, {right, bottom}};
            *vertex++ = {{b.x, b.y}, white, {right, top}};
            *vertex++ = {{a.x, b.y}, white, {left, top}};
        }
        SDL_RenderGeometry(renderer, texture, vertices.data(), int(vertices.size()), indices.data(),
                           int(indices.size()));
        // SDL may only queue the geometry; the flush makes it draw within the timed iteration.
        SDL_RenderFlush(renderer);
    }
    SDL_DestroyTexture(texture);
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(target);
}

BENCHMARK(SpritesOfAScene)->Unit(benchmark::kMicrosecond)->UseRealTime();
BENCHMARK(BareGeometry)->Unit(benchmark::kMicrosecond)->UseRealTime();
}
