/*
 * Turns text into glyphs and keeps a picture of each glyph that was asked for. Shape splits a line
 * into runs of one font and lets HarfBuzz place their glyphs. Get looks a picture up by a packed
 * key; on a miss, Make lets FreeType draw it and copies it into the newest page. Pages are
 * textures shared by many glyphs. When their number reaches its limit, the oldest goes with all
 * its pictures, and the generation grows so that callers know their pointers are stale. All state
 * is static and unlocked, so calls must not overlap.
 */
#include "engine/drawing/Glyphs.h"

#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <hb.h>

#include <deque>
#include <unordered_map>

namespace
{
constexpr int PAGE_SIZE = 1024, FIRST_PAGE = 256;  // pixels; each page is higher than the last, up to PAGE_SIZE
constexpr size_t MAX_PAGES = 12;                   // a 4K screen full of text takes about half of them
constexpr int RIM = 1;                             // transparent pixels around each picture

using Glyphs::Face;
using Glyphs::Image;

struct FontFile
{
    const char* name;
    const char* package;
};
// In the order of Face, which is the index. The assertion below checks only the number of entries,
// not their order.
constexpr FontFile FONT_FILES[] = {
    {"Quicksand-Bold.ttf", "fonts-quicksand"},    {"Andika-Regular.ttf", "fonts-sil-andika"},
    {"Andika-Bold.ttf", "fonts-sil-andika"},      {"DroidSansFallbackFull.ttf", "fonts-droid-fallback"},
    {"DejaVuSans-Bold.ttf", "fonts-dejavu-core"},
};
static_assert(std::size(FONT_FILES) == size_t(Face::COUNT));

struct Font
{
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    float unitsPerSize = 1000;

    bool Has(char32_t character) const { return face && FT_Get_Char_Index(face, character) != 0; }
};

FT_Library Library()
{
    static FT_Library library = []
    {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

// The game's own copy, else the system's.
std::string FindFontFile(const std::string& name)
{
    std::string own = Files::ContentFolder() + "/fonts/" + name;
    if (Files::Exists(own))
        return own;
    auto found = Files::List("/usr/share/fonts", "/" + name);
    return found.empty() ? "" : found[0];
}

// Opens a file twice, for FreeType to draw and for HarfBuzz to shape. `font` is usable only when
// the result is true.
bool Open(const std::string& path, Font& font)
{
    if (path.empty() || FT_New_Face(Library(), path.c_str(), 0, &font.face) != 0)
        return false;
    hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
    hb_face_t* face = hb_face_create(blob, 0);
    font.shaper = hb_font_create(face);
    font.unitsPerSize = float(hb_face_get_upem(face));
    // HarfBuzz counts references: the shaper holds the face and the face holds the blob, so only
    // our own references end here.
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    return true;
}

// Loads a font at its first use. If its file is missing, any font of the list stands in, then any
// .ttf of the system. If none opens, the font stays empty: Has is then false, ShapeRun adds
// nothing and Draw returns null.
const Font& FontOf(Face face)
{
    static Font fonts[size_t(Face::COUNT)];
    static bool tried[size_t(Face::COUNT)];
    Font& font = fonts[size_t(face)];
    // Marked before the attempt, so that a missing font is searched for and reported only once.
    if (std::exchange(tried[size_t(face)], true))
        return font;
    auto& file = FONT_FILES[size_t(face)];
    if (Open(FindFontFile(file.name), font))
        return font;

    Log::Error("The font {} is missing. It comes with the package {}.", file.name, file.package);
    for (auto& other : FONT_FILES)
        if (Open(FindFontFile(other.name), font))
            return font;
    for (auto& path : Files::List("/usr/share/fonts", ".ttf"))
        if (Open(path, font))
            break;
    return font;
}

// Control characters, spaces of several widths and invisible marks. Shape leaves them in the run
// where they stand.
bool IsBlank(char32_t c)
{
    return c <= ' ' || c == 0xA0 || (c >= 0x2000 && c <= 0x200F) || c == 0x202F || c == 0x3000;
}

// ASCII stays with the wanted face without a lookup. A character that no face has stays there too
// and gets that font's glyph for missing characters.
Face FaceWith(char32_t character, Face wanted)
{
    if (character < 0x80 || IsBlank(character) || FontOf(wanted).Has(character))
        return wanted;
    for (Face other : {Face::Body, Face::Fallback, Face::Symbols})
        if (FontOf(other).Has(character))
            return other;
    return wanted;
}

void ShapeRun(std::string_view line, size_t from, size_t to, Face face, std::vector<Glyphs::Shaped>& out)
{
    static hb_buffer_t* buffer = hb_buffer_create();
    const Font& font = FontOf(face);
    if (!font.shaper)
        return;
    hb_buffer_reset(buffer);
    // HarfBuzz gets the whole line but shapes only this part. So it knows the neighbouring
    // characters, and the clusters count bytes from the line's start, as Shaped::byte needs.
    hb_buffer_add_utf8(buffer, line.data(), int(line.size()), unsigned(from), int(to - from));
    hb_buffer_guess_segment_properties(buffer);
    // Overrides the guessed direction, so that the glyphs of each run come from left to right; the
    // guessed script and language stay.
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_shape(font.shaper, buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; i++)
        out.push_back({face, infos[i].codepoint, infos[i].cluster, float(places[i].x_advance) / font.unitsPerSize,
                       Vec2{float(places[i].x_offset), float(places[i].y_offset)} / font.unitsPerSize});
}

// A texture that is filled with glyphs, row by row from the top. Each row is as high as its highest glyph.
struct Page
{
    // Must stand before `texture`, whose initial value reads it.
    int height;
    std::shared_ptr<Texture> texture = Texture::Create(PAGE_SIZE, height);
    std::vector<uint64_t> keys = {};
    int x = 0, y = 0, rowHeight = 0;

    // Finds room for a picture at most PAGE_SIZE wide. With x at 1000, a picture 30 wide would end
    // at 1030, beyond 1024, so it starts a new row below the highest picture of this one. False
    // when the height is used up; PageFor then goes on to a new page.
    bool Place(int width, int high, int& atX, int& atY)
    {
        if (x + width > PAGE_SIZE)
            x = 0, y += rowHeight, rowHeight = 0;
        if (y + high > height)
            return false;
        atX = x, atY = y;
        x += width;
        rowHeight = std::max(rowHeight, high);
        return true;
    }
};

std::deque<Page> s_pages;  // the last one is being filled
std::unordered_map<uint64_t, Image> s_images;
std::vector<std::shared_ptr<Texture>> s_retired;  // the frame in drawing may still use them
int64_t s_retiredIn = 0;
int s_generation = 0;

// Textures dropped in one frame are kept together until a drop in a later frame, since recorded
// drawing may still point to them.
void DropOldestPage()
{
    if (s_retiredIn != Time::Frame())
        s_retired.clear();
    s_retiredIn = Time::Frame();
    s_retired.push_back(s_pages.front().texture);
    for (uint64_t key : s_pages.front().keys)
        s_images.erase(key);
    s_pages.pop_front();
    s_generation++;
}

// Only the last page is tried; gaps in earlier ones stay empty. Heights go 256, 512, 1024 and then
// stay, so little text needs little memory. A picture 300 high on the very first page makes it 512
// high at once.
Page& PageFor(int width, int height, int& x, int& y)
{
    if (!s_pages.empty() && s_pages.back().Place(width, height, x, y))
        return s_pages.back();
    if (s_pages.size() == MAX_PAGES)
        DropOldestPage();
    int high = s_pages.empty() ? FIRST_PAGE : std::min(s_pages.back().height * 2, PAGE_SIZE);
    while (high < height)
        high *= 2;
    s_pages.push_back({high});
    s_pages.back().Place(width, height, x, y);
    return s_pages.back();
}

// The glyph's coverage; its rim moved outwards by `stroke` pixels.
FT_Glyph Draw(const Font& font, uint32_t glyph, float size, float stroke, float shift)
{
    static FT_Stroker stroker = []
    {
        FT_Stroker made = nullptr;
        FT_Stroker_New(Library(), &made);
        return made;
    }();
    // FreeType counts in 64ths of a pixel: 1.5 becomes 96.
    auto fixed = [](float pixels) { return FT_F26Dot6(std::lround(pixels * 64)); };

    FT_Glyph drawn = nullptr;
    // At 72 dots per inch a point is a pixel. Without hinting the shapes keep to the unhinted
    // advances from ShapeRun, and without embedded bitmaps there is an outline to stroke.
    if (!font.face || FT_Set_Char_Size(font.face, 0, fixed(size), 72, 72) != 0 ||
        FT_Load_Glyph(font.face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 ||
        FT_Get_Glyph(font.face->glyph, &drawn) != 0)
        return nullptr;
    if (stroke > 0)
    {
        FT_Stroker_Set(stroker, fixed(stroke), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&drawn, stroker, false, true);
    }
    // Moves the outline by a part of a pixel before it is drawn, so that glyphs can stand between
    // whole pixels.
    FT_Vector origin{fixed(shift), 0};
    // On success the bitmap replaces the outline, which FreeType frees; on failure the outline is
    // still ours to free. The caller frees the result.
    if (FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, &origin, true) != 0)
    {
        FT_Done_Glyph(drawn);
        return nullptr;
    }
    return drawn;
}

Image Make(uint64_t key, const Font& font, uint32_t glyph, float size, float stroke, float shift)
{
    Image image{};
    FT_Glyph drawn = Draw(font, glyph, size, stroke, shift);
    if (!drawn)
        return image;
    auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(drawn);
    int inkWidth = int(bitmap->bitmap.width), inkHeight = int(bitmap->bitmap.rows);
    int width = inkWidth + 2 * RIM, height = inkHeight + 2 * RIM;
    // Blank glyphs, and those that don't fit a page with their rim, get an image without a
    // texture. Get keeps these too, so they aren't drawn again.
    if (inkWidth > 0 && inkHeight > 0 && width <= PAGE_SIZE && height <= PAGE_SIZE)
    {
        // White everywhere, so that smoothing finds no dark neighbours.
        std::vector<uint8_t> pixels(size_t(width) * size_t(height) * 4, 255);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                int inkX = x - RIM, inkY = y - RIM;
                bool isInk = inkX >= 0 && inkY >= 0 && inkX < inkWidth && inkY < inkHeight;
                pixels[size_t(y * width + x) * 4 + 3] =
                    isInk ? bitmap->bitmap.buffer[inkY * bitmap->bitmap.pitch + inkX] : 0;
            }
        int x = 0, y = 0;
        Page& page = PageFor(width, height, x, y);
        page.texture->Upload(x, y, width, height, pixels.data());
        // Lets DropOldestPage find the image that points to this page.
        page.keys.push_back(key);
        image.texture = page.texture.get();
        // The picture reaches from the middle of its rim to the other side's: smoothing never looks beyond the rim.
        Vec2 corner{float(x) + 0.5f, float(y) + 0.5f};
        // Ink 10 wide makes a picture 12 wide, of which 11 are shown, from 0.5 to 11.5. The ink
        // starts half a pixel inside, hence the half pixel taken off `min` below.
        image.size = {float(width - 1), float(height - 1)};
        Vec2 end = corner + image.size, whole{float(PAGE_SIZE), float(page.height)};
        image.uvMin = {corner.x / whole.x, corner.y / whole.y};
        image.uvMax = {end.x / whole.x, end.y / whole.y};
        image.min = Vec2{float(bitmap->left), float(-bitmap->top)} - Vec2{RIM - 0.5f, RIM - 0.5f};
    }
    FT_Done_Glyph(drawn);
    return image;
}
}

void Glyphs::Shape(std::string_view line, Face face, std::vector<Shaped>& to)
{
    size_t from = 0;
    Face current = face;
    for (size_t at = 0; at < line.size();)
    {
        size_t start = at;
        char32_t character = NextCharacter(line, at);
        // Each character is compared with the requested face, not the current one, so the text
        // returns to it as soon as possible. In "A", a character only Fallback has, a space and
        // "B", the space stays with Fallback and "B" starts a third run.
        Face next = IsBlank(character) ? current : FaceWith(character, face);
        if (next != current)
        {
            ShapeRun(line, from, start, current, to);
            from = start;
            current = next;
        }
    }
    ShapeRun(line, from, line.size(), current, to);
}

// The reference holds until the picture's page is dropped, which a later call can do; compare
// Generation.
const Image& Glyphs::Get(Face face, uint32_t glyph, float size, float stroke, float shift)
{
    auto part = [](float value, float steps) { return uint64_t(std::lround(value * steps)); };
    // From the lowest bit: 4 bits of face, 24 of glyph, 20 of size in 64ths, 10 of stroke in
    // thousandths and 6 of shift in 16ths. A size of 32.5 is stored as 2080. Sizes must stay below
    // 16384 and strokes below 1.024, or they spill into the next part. Values that round to the
    // same key share the first one's picture.
    uint64_t key =
        uint64_t(face) | uint64_t(glyph) << 4 | part(size, 64) << 28 | part(stroke, 1000) << 48 | part(shift, 16) << 58;
    auto found = s_images.find(key);
    if (found == s_images.end())
        found = s_images.emplace(key, Make(key, FontOf(face), glyph, size, stroke * size, shift)).first;
    return found->second;
}

int Glyphs::Generation()
{
    return s_generation;
}

void Glyphs::ReleaseTextures()
{
    s_pages.clear();
    s_images.clear();
    s_retired.clear();
    s_generation++;
}
