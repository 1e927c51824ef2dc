#pragma once

#include "tests/Play.h"

#include "engine/base/Files.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Camera.h"

// A scene whose content is one atlas of plain pictures, 64 pixels or one unit wide, anchored at their foot's middle:
//     Test[red], Test[green], Test[blue], Test[white]
//     Test[panel]    96 wide: a green middle within a red frame 32 wide, with slices
struct AtlasPlay : Play
{
    AtlasPlay()
    {
        Files::SetFolders(Files::DataFolder(), Files::DataFolder() + "/content");
        Files::CreateFolder(Files::ContentFolder() + "/atlases");
        AtlasFile atlas{.hasWhite = true, .hasGrey = true, .width = 512, .height = 128};
        std::vector<uint8_t> rgba(512 * 128 * 4);
        auto fill = [&](int x, int y, int size, uint32_t color)
        {
            for (int i = 0; i < size * size; i++)
                for (int c = 0; c < 4; c++)
                    rgba[size_t(((y + i / size) * 512 + x + i % size) * 4 + c)] = uint8_t(color >> (24 - 8 * c));
        };
        int x = 2;
        for (auto& [name, color] :
             {std::pair("red", 0xff0000ffu), {"green", 0x00ff00ff}, {"blue", 0x0000ffff}, {"white", 0xffffffff}})
        {
            fill(x, 2, 64, color);
            atlas.pictures.push_back(
                {"Test[" + std::string(name) + "]", {64, 64}, {32, 0}, {}, {}, 1, {{x, 2, 64, 64, {}, {64, 64}}}});
            x += 68;
        }
        fill(x, 2, 96, 0xff0000ff);
        fill(x + 32, 34, 32, 0x00ff00ff);
        atlas.pictures.push_back(
            {"Test[panel]", {96, 96}, {48, 48}, {32, 32, 32, 32}, {}, 1, {{x, 2, 96, 96, {}, {96, 96}}}});
        EXPECT_TRUE(Files::Write(Files::ContentFolder() + "/atlases/Test.atlas", atlas.Pack(rgba)));
        Atlases::Reload();
    }

    // The picture's colour at a place of the world.
    Color At(const Screenshot& image, Vec2 world)
    {
        Vec2 pixel = Graphics::CanvasToPixels() * Camera::Main()->WorldToCanvas(world);
        return image.At(int(pixel.x), int(pixel.y));
    }
};

MATCHER_P(IsColor, color, "")
{
    return std::abs(arg.r - color.r) < 0.012f && std::abs(arg.g - color.g) < 0.012f &&
           std::abs(arg.b - color.b) < 0.012f;
}
inline void PrintTo(const Color& color, std::ostream* to)
{
    *to << fmt::format("({:.2f} {:.2f} {:.2f})", color.r, color.g, color.b);
}

constexpr Color RED{1, 0, 0, 1}, GREEN{0, 1, 0, 1}, BLUE{0, 0, 1, 1}, BLACK{0, 0, 0, 1}, WHITE{1, 1, 1, 1};
