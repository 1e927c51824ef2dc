/*
 * Draws SVG documents with librsvg and Cairo and packs the results into one texture with a table
 * of pictures. Bake leads the way: DrawFrames makes pieces from each distinct document, Pack
 * chooses where they go, Place copies their pixels, and then the pictures are listed in the plan's
 * order with copies of the frames. Pack must run before both Place and that listing, because it
 * writes the positions that they read. Documents count y downwards from the upper left, while
 * offsets, anchors and lights in the atlas count upwards from the lower left, so several steps
 * turn y round.
 */
#include "tools/bake/Atlas.h"

#include "engine/drawing/AtlasFile.h"

#include <cairo.h>
#include <fmt/format.h>
#include <librsvg/rsvg.h>
#include <map>
#include <stdexcept>

#define STBRP_STATIC
#define STB_RECT_PACK_IMPLEMENTATION
#include <stb/stb_rect_pack.h>

namespace
{
constexpr int LARGEST_TEXTURE = 8192;  // most graphics cards take it
constexpr int GAP = 1;                 // around each frame, so that two stand 2 pixels apart
constexpr uint8_t FAINTEST = 2;        // less opacity than this can't be seen

// A picture as straight (not premultiplied) RGBA.
struct Image
{
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;

    Image() = default;
    // The pixels start as zeros, thus fully transparent; Drawer::Draw paints onto them without
    // clearing first.
    Image(int width, int height) : width(width), height(height), pixels(size_t(width) * size_t(height) * 4) {}
    // Rows follow each other without padding. The position isn't checked, so callers must stay
    // inside the image.
    uint8_t* At(int x, int y) { return pixels.data() + (size_t(y) * size_t(width) + size_t(x)) * 4; }
};

struct Pixels  // a rectangle; `right` and `bottom` are the first pixels outside
{
    int left, top, right, bottom;
};

// A document, ready to be drawn.
class Drawer
{
public:
    explicit Drawer(const std::string& svg)
    {
        // The stream only borrows the text, which is enough because the document is read in full
        // before the constructor ends. The flag lifts the XML parser's limits on large documents.
        // If reading fails there is no handle, so the throw leaves none behind.
        GError* error = nullptr;
        GInputStream* stream = g_memory_input_stream_new_from_data(svg.data(), gssize(svg.size()), nullptr);
        _handle = rsvg_handle_new_from_stream_sync(stream, nullptr, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error);
        g_object_unref(stream);
        Check(error);
    }
    ~Drawer() { g_object_unref(_handle); }
    // A copy would release the same handle a second time.
    Drawer(const Drawer&) = delete;

    // The part of the picture on which something is drawn, in pixels. `size` is that of the unscaled document.
    Pixels Extent(Vec2 size, float scale) const
    {
        // The viewport is the unscaled document, so the result is in its units and is scaled
        // afterwards. It is rounded outwards with one more pixel on each side: ink from 2.3 to 5.6
        // at scale 2 gives 3 to 13. That may reach beyond the picture, so DrawFrames cuts it to
        // the frame.
        GError* error = nullptr;
        RsvgRectangle viewport{0, 0, size.x, size.y}, ink{};  // the library ignores any other size here
        rsvg_handle_get_geometry_for_layer(_handle, nullptr, &viewport, &ink, nullptr, &error);
        Check(error);
        auto low = [&](double v) { return int(std::floor(v * double(scale))) - 1; };
        auto high = [&](double v) { return int(std::ceil(v * double(scale))) + 1; };
        return {low(ink.x), low(ink.y), high(ink.x + ink.width), high(ink.y + ink.height)};
    }

    // Draws one part. `size` is that of the whole picture in pixels; `stretch` moves its edges to the edges of pixels.
    Image Draw(Vec2 size, Vec2 stretch, Pixels part) const
    {
        Image image(part.right - part.left, part.bottom - part.top);
        // Cairo paints straight into the image's own memory, so the image must not be resized
        // while the surface exists.
        cairo_surface_t* surface = cairo_image_surface_create_for_data(image.pixels.data(), CAIRO_FORMAT_ARGB32,
                                                                       image.width, image.height, image.width * 4);
        cairo_t* context = cairo_create(surface);
        // The shift comes before the scaling, so it counts whole pixels of the result and isn't
        // stretched itself.
        cairo_translate(context, -part.left, -part.top);
        cairo_scale(context, stretch.x, stretch.y);
        GError* error = nullptr;
        RsvgRectangle viewport{0, 0, size.x, size.y};
        rsvg_handle_render_document(_handle, context, &viewport, &error);
        // Everything of Cairo's is released before the error is looked at, since Check may throw.
        // The surface must also be finished before MakeStraight changes the pixels.
        cairo_destroy(context);
        cairo_surface_flush(surface);
        cairo_surface_destroy(surface);
        Check(error);
        MakeStraight(image);
        return image;
    }

private:
    static void Check(GError* error)
    {
        if (!error)
            return;
        std::string text = error->message;
        g_error_free(error);
        throw std::runtime_error(text);
    }

    // Turns Cairo's pixels (blue, green, red, multiplied by their opacity) into straight RGBA.
    static void MakeStraight(Image& image)
    {
        for (size_t i = 0; i < image.pixels.size(); i += 4)
        {
            uint8_t* p = &image.pixels[i];
            int alpha = p[3];
            // Clearing these pixels lets FindDrawn trim them away, and it keeps an opacity of 0
            // out of the division below.
            if (alpha < FAINTEST)
            {
                p[0] = p[1] = p[2] = p[3] = 0;
                continue;
            }
            std::swap(p[0], p[2]);
            if (alpha < 255)
                for (int c = 0; c < 3; c++)
                    p[c] = uint8_t(std::min(255, (p[c] * 255 + alpha / 2) / alpha));
        }
    }

    RsvgHandle* _handle = nullptr;
};

// The rectangle outside of which nothing is drawn; empty when nothing is.
Pixels FindDrawn(Image& image, Pixels within)
{
    // Looks at `count` pixels from (x, y) on, in steps of (dx, dy). With a count of 0 the answer
    // is true.
    auto isEmpty = [&](int x, int y, int dx, int dy, int count)
    {
        for (; count > 0; count--, x += dx, y += dy)
            if (image.At(x, y)[3])
                return false;
        return true;
    };
    // Rows go first, then columns within the rows that are left. If nothing is drawn, `top` meets
    // `bottom`, each column then counts as empty, and `left` runs up to `right`; DrawFrames
    // recognises an empty frame by that.
    Pixels box = within;
    while (box.top < box.bottom && isEmpty(box.left, box.top, 1, 0, box.right - box.left))
        box.top++;
    while (box.top < box.bottom && isEmpty(box.left, box.bottom - 1, 1, 0, box.right - box.left))
        box.bottom--;
    while (box.left < box.right && isEmpty(box.left, box.top, 0, 1, box.bottom - box.top))
        box.left++;
    while (box.left < box.right && isEmpty(box.right - 1, box.top, 0, 1, box.bottom - box.top))
        box.right--;
    return box;
}

// Gives transparent pixels the colour of drawn neighbours; otherwise smoothing would add dark rims.
void BleedColours(Image& image)
{
    // Reading from a copy keeps the colour from spreading further than one pixel, whatever the
    // order of the loop.
    Image before = image;
    for (int y = 0; y < image.height; y++)
        for (int x = 0; x < image.width; x++)
        {
            if (before.At(x, y)[3])
                continue;
            int sum[3] = {}, weight = 0;
            for (int v = std::max(0, y - 1); v <= std::min(image.height - 1, y + 1); v++)
                for (int u = std::max(0, x - 1); u <= std::min(image.width - 1, x + 1); u++)
                    if (const uint8_t* p = before.At(u, v); p[3])
                    {
                        // Neighbours count by their opacity: 200 at opacity 255 and 100 at opacity
                        // 85 give 59500 / 340 = 175. The pixel's own opacity stays 0, and without
                        // drawn neighbours it isn't changed.
                        for (int c = 0; c < 3; c++)
                            sum[c] += p[c] * p[3];
                        weight += p[3];
                    }
            for (int c = 0; c < 3 && weight; c++)
                image.At(x, y)[c] = uint8_t(sum[c] / weight);
        }
}

// Rounds pixels that differ from all their neighbours. Nobody sees that, and the files become a third smaller.
void RoundBusyPixels(Image& image)
{
    constexpr int STEP = 16, CONTRAST = 24;
    Image before = image;
    // The outermost pixels are left out because they lack a neighbour on some side.
    for (int y = 1; y < image.height - 1; y++)
        for (int x = 1; x < image.width - 1; x++)
        {
            const uint8_t* pixel = before.At(x, y);
            int strongest = 0, like = 0;
            for (const uint8_t* other :
                 {before.At(x - 1, y), before.At(x + 1, y), before.At(x, y - 1), before.At(x, y + 1)})
            {
                int difference = 0;
                for (int c = 0; c < 4; c++)
                    difference = std::max(difference, std::abs(pixel[c] - other[c]));
                strongest = std::max(strongest, difference);
                like += difference == 0;
            }
            // One equal neighbour is enough to spare a pixel, so flat areas and straight edges
            // stay exact. Others go to the nearest multiple of 16, opacity included: 100 becomes
            // 96, and 250 would become 256 and is held at 255.
            if (strongest >= CONTRAST && !like)
                for (int c = 0; c < 4; c++)
                    image.At(x, y)[c] = uint8_t(std::min(255, (pixel[c] + STEP / 2) / STEP * STEP));
        }
}

// One frame's pixels and its entry in the atlas. An empty frame has no pixels and a width of 0,
// and Bake doesn't pack it.
struct Piece
{
    Image image;
    AtlasFile::Frame frame;
};

// Draws the frames of a drawing, without empty surroundings.
std::vector<Piece> DrawFrames(const Drawing& drawing, float scale)
{
    Drawer drawer(drawing.svg);
    Vec2 each{drawing.size.x / float(drawing.frames), drawing.size.y};
    // A picture's edges are moved to the edges of pixels, so that walls and fences join without a seam.
    int width = std::max(1, int(std::lrint(each.x * scale))), height = std::max(1, int(std::lrint(each.y * scale)));
    // For example, 35 art pixels at scale 1.25 would be 43.75 pixels wide and become 44. `stretch`
    // is then 44 / 43.75, and `perPixel` is 35 / 44, which leads back to art pixels without an
    // error from the rounding.
    Vec2 stretch{float(width) / (each.x * scale), float(height) / (each.y * scale)};
    Vec2 perPixel{each.x / float(width), each.y / float(height)};

    std::vector<Piece> pieces;
    for (int i = 0; i < drawing.frames; i++)
    {
        // After stretching, the frames of a strip lie side by side, each exactly `width` pixels
        // wide.
        Pixels area{i * width, 0, (i + 1) * width, height};
        if (drawing.isCut)
        {
            // Only the part with something on it is drawn, which saves memory when the document is
            // much larger than its content. If nothing is left, the drawing gets no frames at all.
            Pixels drawn = drawer.Extent(drawing.size, scale);
            area = {std::max(area.left, drawn.left), std::max(area.top, drawn.top), std::min(area.right, drawn.right),
                    std::min(area.bottom, drawn.bottom)};
            if (area.left >= area.right || area.top >= area.bottom)
                return {};
        }
        Image image = drawer.Draw(drawing.size * scale, stretch, area);
        Pixels whole{0, 0, image.width, image.height}, box = whole;
        // Pictures with slices keep their whole box; others are trimmed.
        if (drawing.slices.empty())
        {
            box = FindDrawn(image, whole);
            // An empty frame still takes its place in the list, so that the frames after it keep
            // their numbers.
            if (box.left == box.right)
            {
                pieces.emplace_back();
                continue;
            }
            // One transparent pixel around keeps edges smooth when the picture is turned.
            box = {std::max(0, box.left - 1), std::max(0, box.top - 1), std::min(image.width, box.right + 1),
                   std::min(image.height, box.bottom + 1)};
        }
        // Rounding must come first: it can turn a faint opacity below 8 into 0, and such a pixel
        // then needs a colour from its neighbours too. Both run before the cut, while all
        // neighbours are still there.
        RoundBusyPixels(image);
        BleedColours(image);
        Piece piece{.image = Image(box.right - box.left, box.bottom - box.top)};
        for (int y = 0; y < piece.image.height; y++)
            std::copy_n(image.At(box.left, box.top + y), piece.image.width * 4, piece.image.At(0, y));
        piece.frame.width = piece.image.width;
        piece.frame.height = piece.image.height;
        piece.frame.extent = Vec2{float(piece.image.width), float(piece.image.height)} * perPixel;
        // The distance from the frame's lower left corner to that of the trimmed piece. In a frame
        // 100 pixels high, with `area.top` at 20 and `box.bottom` at 70, the piece begins 10
        // pixels above the lower edge.
        piece.frame.offset =
            Vec2{float(area.left - i * width + box.left), float(height - area.top - box.bottom)} * perPixel;
        pieces.push_back(std::move(piece));
    }
    return pieces;
}

// See AtlasFile::Picture. `size` is that of the picture in art pixels.
std::vector<std::string> ShapeOf(Piece& piece, Vec2 size)
{
    constexpr float CELL = AtlasFile::Picture::CELL;
    constexpr int LOOKS = 4;  // across a cell, and down
    auto& frame = piece.frame;
    // The piece's upper left corner with y down again: a height of 100, an offset of 10 and an
    // extent of 60 put it at 30.
    Vec2 corner{frame.offset.x, size.y - frame.offset.y - frame.extent.y};
    auto isDrawn = [&](Vec2 at)
    {
        Vec2 way = at - corner;
        // Rounding down matters left of and above the piece: -0.5 must become -1, which is
        // outside, and not 0.
        int x = int(std::floor(way.x * float(frame.width) / frame.extent.x));
        int y = int(std::floor(way.y * float(frame.height) / frame.extent.y));
        return x >= 0 && y >= 0 && x < frame.width && y < frame.height && piece.image.At(x, y)[3] > 127;
    };
    // Sizes are rounded up, so a cell may stick out at the right or lower edge. Points beyond the
    // piece count as not drawn.
    std::vector<std::string> rows(size_t(std::ceil(size.y / CELL)), std::string(size_t(std::ceil(size.x / CELL)), '.'));
    for (size_t row = 0; row < rows.size(); row++)
        for (size_t column = 0; column < rows[row].size(); column++)
        {
            // Sixteen points are tested, at 0.125, 0.375, 0.625 and 0.875 of the cell in both
            // directions. At least 9 of them must be drawn for the cell to count.
            int drawn = 0;
            for (int i = 0; i < LOOKS * LOOKS; i++)
                drawn += isDrawn(Vec2{float(column) + (float(i % LOOKS) + 0.5f) / LOOKS,
                                      float(row) + (float(i / LOOKS) + 0.5f) / LOOKS} *
                                 CELL);
            if (drawn > LOOKS * LOOKS / 2)
                rows[row][column] = '#';
        }
    return rows;
}

// Places all frames on the smallest texture that it finds.
Vec2Int Pack(std::vector<Piece*>& pieces, int copies, int largest)
{
    // Without pieces there is still a texture of one pixel.
    if (pieces.empty())
        return {1, 1};
    std::vector<stbrp_rect> rects, best;
    int64_t area = 0, smallest = 0;
    int widest = 1;
    for (auto* piece : pieces)
    {
        // `id` is the index in `pieces`, taken before the rectangle is added, and leads back to
        // the piece at the end.
        rects.push_back(
            {.id = int(rects.size()), .w = piece->frame.width + 2 * GAP, .h = piece->frame.height + 2 * GAP});
        area += int64_t(rects.back().w) * rects.back().h;
        widest = std::max(widest, rects.back().w);
    }
    Vec2Int size;
    // The texture should be about square, including its recoloured copies, which lie below each other.
    int from = std::max(widest, int(std::sqrt(double(area * copies)) * 0.9));
    // Tries widths from a little below the side of a square up to three times that. An area of
    // 500000 with 2 copies starts at 900 and goes on in steps of 38. If the widest piece exceeds
    // `largest`, no width is tried and the throw below follows.
    for (int width = from; width <= std::min(largest, 3 * from); width += from / 24 + 1)
    {
        // With one node for each column the packer needn't round widths to save nodes.
        std::vector<stbrp_node> nodes(static_cast<size_t>(width));
        stbrp_context context;
        // The copies share the height: 8192 with 3 copies leaves 2730 for each. The size returned
        // is that of a single copy.
        stbrp_init_target(&context, width, largest / copies, nodes.data(), width);
        auto placed = rects;
        if (!stbrp_pack_rects(&context, placed.data(), int(placed.size())))
            continue;
        int height = 0;
        for (auto& rect : placed)
            height = std::max(height, rect.y + rect.h);
        // Only a smaller area replaces the best so far, so the narrower texture wins when two are
        // equal.
        if (best.empty() || int64_t(width) * height < smallest)
        {
            smallest = int64_t(width) * height;
            best = std::move(placed);
            size = {width, height};
        }
    }
    if (best.empty())
        throw std::runtime_error("too much for one texture: split the atlas");
    for (auto& rect : best)
    {
        // The rectangle includes the gap, while the frame's position is that of its first real
        // pixel.
        pieces[size_t(rect.id)]->frame.x = rect.x + GAP;
        pieces[size_t(rect.id)]->frame.y = rect.y + GAP;
    }
    return size;
}

// Copies a frame to its place, and repeats its outermost pixels in the gap around it.
void Place(Image& texture, Piece& piece)
{
    auto& frame = piece.frame;
    // Smoothing at the frame's edge then finds the frame's own colours. The frame needs a position
    // from Pack, which leaves this room, and a width above 0, as the clamping has no valid range
    // otherwise.
    for (int y = -GAP; y < frame.height + GAP; y++)
        for (int x = -GAP; x < frame.width + GAP; x++)
            std::copy_n(piece.image.At(std::clamp(x, 0, frame.width - 1), std::clamp(y, 0, frame.height - 1)), 4,
                        texture.At(frame.x + x, frame.y + y));
}
}

Drawing Draw(std::string key, const Svg& picture, const std::string& body)
{
    Drawing drawing{.key = std::move(key),
                    .svg = Document(picture.origin, picture.size, fmt::format("<g{}>{}</g>", picture.style, body)),
                    .origin = picture.origin,
                    .size = picture.size,
                    .slices = picture.slices,
                    .frames = picture.frames,
                    .detail = picture.detail};
    // Without an anchor of its own, a picture is held at the centre of its first frame: a strip of
    // 200 by 50 with 4 frames at origin 0,0 gets 25,25.
    drawing.anchor = picture.anchor.empty()
                         ? picture.origin + Vec2{picture.size.x / float(picture.frames), picture.size.y} * 0.5f
                         : Vec2{picture.anchor[0], picture.anchor[1]};
    // The numbers are pairs of x and y; a single one left at the end is ignored.
    for (size_t i = 0; i + 1 < picture.lights.size(); i += 2)
        drawing.lights.push_back({picture.lights[i], picture.lights[i + 1]});
    return drawing;
}

std::string Summary(const AtlasPlan& plan)
{
    std::string text = fmt::format("{} {} {} {}", plan.name, plan.pixelsPerUnit, plan.hasWhite, plan.hasGrey);
    for (auto& size : plan.sizes)
        text += fmt::format(" {}={}", size.suffix, size.scale);
    for (auto& drawing : plan.drawings)
    {
        text += fmt::format("\n{} {} {} {} {} {} {} {} {} ", drawing.key, drawing.origin.x, drawing.origin.y,
                            drawing.anchor.x, drawing.anchor.y, drawing.frames, drawing.detail, drawing.isCut,
                            fmt::join(drawing.slices, " "));
        for (auto& light : drawing.lights)
            text += fmt::format("{} {} ", light.x, light.y);
        text += drawing.svg;
    }
    return text;
}

std::string Bake(const AtlasPlan& plan, const AtlasPlan::Size& size)
{
    AtlasFile atlas{.hasWhite = plan.hasWhite, .hasGrey = plan.hasGrey, .pixelsPerUnit = plan.pixelsPerUnit};
    // The keys point into the plan's own strings, so the plan must stay as it is until the end.
    std::map<std::string_view, std::vector<Piece>> drawn;  // drawings that look the same share one place on the texture
    for (auto& drawing : plan.drawings)
        if (!drawn.contains(drawing.svg))
        {
            try
            {
                drawn[drawing.svg] = DrawFrames(drawing, size.scale * drawing.detail);
            }
            catch (const std::exception& error)
            {
                // The key tells which of many drawings failed.
                throw std::runtime_error(fmt::format("{}: {}", drawing.key, error.what()));
            }
        }

    // These pointers lead into `drawn`, so its lists must not grow or shrink from here on. What
    // Pack writes through them reaches the pictures below.
    std::vector<Piece*> pieces;
    for (auto& [svg, frames] : drawn)
        for (auto& piece : frames)
            if (piece.frame.width)
                pieces.push_back(&piece);
    // The first size in the plan is the plain one; only sizes with a larger scale may use the
    // larger texture.
    int largest = size.scale > plan.sizes[0].scale ? LARGEST_TEXTURE : AtlasFile::PLAIN_TEXTURE;
    Vec2Int extent = Pack(pieces, 1 + plan.hasWhite + plan.hasGrey, largest);
    Image texture(extent.x, extent.y);
    for (auto* piece : pieces)
        Place(texture, *piece);
    atlas.width = extent.x;
    atlas.height = extent.y;

    for (auto& drawing : plan.drawings)
    {
        // Turns a point of the document into one from the picture's lower left, y up. With origin
        // 10,20 and a height of 50, the point 30,30 becomes 20,40.
        auto place = [&](Vec2 point)
        { return Vec2{point.x - drawing.origin.x, drawing.origin.y + drawing.size.y - point.y}; };
        AtlasFile::Picture picture{.key = drawing.key,
                                   .size = {drawing.size.x / float(drawing.frames), drawing.size.y},
                                   .anchor = place(drawing.anchor),
                                   .slices = drawing.slices,
                                   .scale = size.scale};
        for (auto& light : drawing.lights)
            picture.lights.push_back(place(light));
        for (auto& piece : drawn[drawing.svg])
            picture.frames.push_back(piece.frame);
        // Must come before the cut below, as ShapeOf needs the full size that belongs to the
        // piece's offset.
        if (plan.hasShapes && !picture.frames.empty() && picture.frames[0].width)
            picture.shape = ShapeOf(drawn[drawing.svg][0], picture.size);
        // The picture shrinks to its first frame. The anchor moves along to stay on the same spot
        // of the drawing: 20,30 with an offset of 12,8 becomes 8,22. Only the picture's copy of
        // the frame changes, so other drawings with the same document still find the offset.
        if (drawing.isCut && !picture.frames.empty())
        {
            auto& frame = picture.frames[0];
            picture.size = frame.extent;
            picture.anchor = picture.anchor - frame.offset;
            frame.offset = {};
        }
        atlas.pictures.push_back(std::move(picture));
    }
    return atlas.Pack(std::move(texture.pixels));
}
