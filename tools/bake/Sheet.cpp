/*
 * Draws every picture of an atlas file onto one PNG, to look at by eye. The atlas pixels are
 * turned into a Cairo surface, from which each frame is cut, scaled and placed in rows. The layout
 * runs twice through the same code, first on a tiny surface to measure the height and then on one
 * of the right size.
 */
#include "tools/bake/Sheet.h"

#include "engine/drawing/AtlasFile.h"

#include <cairo.h>
#include <memory>
#include <stdexcept>

namespace
{
constexpr double WIDTH = 1900, GAP = 10, LABEL = 14;

struct Destroy
{
    void operator()(cairo_t* context) const { cairo_destroy(context); }
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
};
using Surface = std::unique_ptr<cairo_surface_t, Destroy>;

// Cairo wants blue, green, red, multiplied by their opacity.
Surface ToSurface(std::vector<uint8_t>& rgba, int width, int height)
{
    // The surface uses the vector's memory without copying it, so the vector must outlive it and
    // keep its size. A red of 200 at opacity 128 becomes 200 * 128 / 255 = 100.
    for (size_t i = 0; i < rgba.size(); i += 4)
    {
        for (size_t c = 0; c < 3; c++)
            rgba[i + c] = uint8_t(rgba[i + c] * rgba[i + 3] / 255);
        std::swap(rgba[i], rgba[i + 2]);
    }
    return Surface(cairo_image_surface_create_for_data(rgba.data(), CAIRO_FORMAT_ARGB32, width, height, width * 4));
}

void Mark(cairo_t* context, Vec2 at, bool isLight)
{
    cairo_set_source_rgb(context, 1, isLight ? 0.8 : 0, 0);
    cairo_set_line_width(context, 1.5);
    // An arc up to 7 radians is more than a full turn, so the circle closes.
    if (isLight)
        cairo_arc(context, at.x, at.y, 5, 0, 7);
    else
    {
        cairo_move_to(context, at.x - 4, at.y);
        cairo_line_to(context, at.x + 4, at.y);
        cairo_move_to(context, at.x, at.y - 4);
        cairo_line_to(context, at.x, at.y + 4);
    }
    cairo_stroke(context);
}
}

void DrawSheet(const std::string& path, const std::string& png, float zoom)
{
    AtlasFile atlas = AtlasFile::Read(path);
    auto rgba = AtlasFile::ReadPixels(path);
    Surface texture = ToSurface(rgba, atlas.width, atlas.FullHeight());

    // Once to learn the height, once to draw.
    Surface sheet(cairo_image_surface_create(CAIRO_FORMAT_RGB24, 1, 1));
    // The first pass leaves the loop with a height above 0, which makes the second pass the last.
    for (double height = 0; height >= 0;)
    {
        std::unique_ptr<cairo_t, Destroy> context(cairo_create(sheet.get()));
        cairo_set_source_rgb(context.get(), 0.5, 0.69, 0.41);
        cairo_paint(context.get());
        double x = GAP, y = GAP, row = 0;
        for (auto& picture : atlas.pictures)
        {
            Vec2 size = picture.size * zoom;
            // Leaves "button" of "Interface[button]"; pop_back takes the closing bracket.
            std::string name = picture.key.substr(picture.key.find('[') + 1);
            name.pop_back();
            // Wide enough for all frames side by side or for the name, reckoned at 7 pixels a
            // letter.
            double cell =
                std::max<double>(size.x * float(std::max<size_t>(1, picture.frames.size())), double(name.size()) * 7) +
                GAP;
            // The second condition keeps a picture wider than the sheet from leaving an empty row
            // before it.
            if (x + cell > WIDTH && x > GAP)
                x = GAP, y += row + LABEL + GAP, row = 0;
            row = std::max<double>(row, size.y);
            for (size_t i = 0; i < picture.frames.size(); i++)
            {
                auto& frame = picture.frames[i];
                // An empty frame keeps its place in the row, and would divide by zero below.
                if (frame.width == 0)
                    continue;
                cairo_save(context.get());
                // Offsets count from the bottom, the sheet from the top: at height 64, offset 10
                // and extent 20, the frame starts 34 below the top.
                cairo_translate(context.get(), x + double(size.x) * double(i) + double(frame.offset.x * zoom),
                                y + double((picture.size.y - frame.offset.y - frame.extent.y) * zoom));
                cairo_scale(context.get(), double(frame.extent.x * zoom) / frame.width,
                            double(frame.extent.y * zoom) / frame.height);
                // From here one unit is one atlas pixel. The clip keeps the frame's neighbours in
                // the atlas out.
                cairo_rectangle(context.get(), 0, 0, frame.width, frame.height);
                cairo_clip(context.get());
                cairo_set_source_surface(context.get(), texture.get(), -frame.x, -frame.y);
                cairo_paint(context.get());
                cairo_restore(context.get());
            }
            auto place = [&](Vec2 point)
            { return Vec2{float(x), float(y)} + Vec2{point.x, picture.size.y - point.y} * zoom; };
            Mark(context.get(), place(picture.anchor), false);
            for (auto light : picture.lights)
                Mark(context.get(), place(light), true);
            cairo_set_source_rgb(context.get(), 0.1, 0.05, 0.2);
            cairo_move_to(context.get(), x, y + double(size.y) + LABEL - 3);
            cairo_show_text(context.get(), name.c_str());
            x += cell;
        }
        if (height > 0)
            break;
        height = y + row + LABEL + GAP;
        // The context still holds a reference to the old surface, which is therefore freed only
        // when this pass ends.
        sheet.reset(cairo_image_surface_create(CAIRO_FORMAT_RGB24, int(WIDTH), int(height)));
    }
    if (cairo_surface_write_to_png(sheet.get(), png.c_str()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(png + " can't be written");
}
