#include "engine/drawing/Atlas.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/drawing/Graphics.h"

#include <array>
#include <map>

struct AtlasPicture::File
{
    std::string key;
    AtlasFile about;
    Asset<Atlas> atlas;
    bool isAskedFor = false;
};

namespace
{
using File = AtlasPicture::File;
using Look = Sprite::Look;

constexpr float RIM = 3;              // of an outline, in art pixels
constexpr float SHINE_WIDTH = 0.35f;  // of the band of light, as a share of the picture
constexpr float SHINE_SLANT = 0.35f;
constexpr float LARGE_WINDOW = 1.05f;  // pixels per canvas unit
constexpr float ENLARGED = 1.6f;       // how far a version may be stretched
constexpr int UPLOAD_ROWS = 256;

std::map<std::string, std::shared_ptr<AtlasPicture>, std::less<>> s_pictures;
std::string s_folder;  // the content they are from
std::function<void(std::string, Atlases::Answer)> s_handler;
std::vector<std::shared_ptr<File>> s_requests;  // not answered yet

// Files and requests

std::string PathOf(const std::string& key)
{
    return Files::ContentFolder() + "/atlases/" + key + ".atlas";
}

void HandOver(const std::shared_ptr<File>& file)
{
    s_handler(file->key,
              [file](Asset<Atlas> atlas)
              {
                  file->atlas = std::move(atlas);
                  std::erase(s_requests, file);
                  Graphics::ShowAnew();
              });
}

void AskFor(const std::shared_ptr<File>& file)
{
    if (std::exchange(file->isAskedFor, true))
        return;
    s_requests.push_back(file);
    if (s_handler)
        HandOver(file);
}

const auto& Pictures()
{
    if (s_folder != Files::ContentFolder())
        Atlases::Reload();
    return s_pictures;
}

// Pieces: rectangles of a texture, as they lie in the whole picture

struct Corner
{
    Vec2 at, uv;
};
struct Piece
{
    const File* file;
    std::array<Corner, 4> corners;  // from the lower left, counter-clockwise
};

Piece MakePiece(const AtlasPicture::Version& version, Vec2 uvFrom, Vec2 uvTo, const std::array<Vec2, 4>& corners)
{
    // Shares of the frame from its lower left; the texture counts from the top.
    auto& frame = version.frame;
    Vec2 texture{float(version.file->about.width), float(version.file->about.FullHeight())};
    Vec2 from =
        Vec2{float(frame.x) + uvFrom.x * float(frame.width), float(frame.y) + (1 - uvFrom.y) * float(frame.height)};
    Vec2 to = Vec2{float(frame.x) + uvTo.x * float(frame.width), float(frame.y) + (1 - uvTo.y) * float(frame.height)};
    from = {from.x / texture.x, from.y / texture.y};
    to = {to.x / texture.x, to.y / texture.y};
    return {version.file.get(),
            {{{corners[0], from}, {corners[1], {to.x, from.y}}, {corners[2], to}, {corners[3], {from.x, to.y}}}}};
}

// A convex outline that straight cuts make smaller.
struct Outline
{
    std::array<Corner, 10> corners;
    size_t count = 0;

    explicit Outline(const std::array<Corner, 4>& from) : count(4)
    {
        std::copy(from.begin(), from.end(), corners.begin());
    }

    // Keeps what lies on the normal's side.
    void Cut(Vec2 through, Vec2 normal)
    {
        Outline whole = *this;
        count = 0;
        for (size_t i = 0; i < whole.count; i++)
        {
            const Corner &a = whole.corners[i], &b = whole.corners[(i + 1) % whole.count];
            float da = Dot(a.at - through, normal), db = Dot(b.at - through, normal);
            if (da >= 0)
                corners[count++] = a;
            if ((da < 0) != (db < 0))
                corners[count++] = {Lerp(a.at, b.at, da / (da - db)), Lerp(a.uv, b.uv, da / (da - db))};
        }
    }
};

class PiecePainter
{
public:
    PiecePainter(Painter& painter, const Matrix& toSpace, const Box& area, Vec2 pivot, float rim, const Look& look)
        : _painter(painter), _toSpace(toSpace), _area(area), _pivot(pivot), _rim(rim), _look(look)
    {
    }

    void Paint(std::span<const Piece> pieces)
    {
        if (_look.color.a <= 0 || _look.sector <= 0 || pieces.empty())
            return;
        bool fades = _look.color.a < 1 && _look.outline.a > 0;  // or the rim would shine through
        if (fades)
        {
            Vec2 rim{_rim, _rim};
            _painter.BeginFaded(_look.color.a, _toSpace.Around({_area.min - rim, _area.size + rim * 2}));
        }
        if (_look.outline.a > 0)
            for (auto& piece : pieces)
                for (int direction = 0; direction < 8; direction++)
                    Draw(piece, WHITE, _look.outline, Blend::Normal, Rotate({_rim, 0}, float(direction) * 45));
        Color tint = fades ? _look.color.WithAlpha(1) : _look.color;
        for (auto& piece : pieces)
            PaintOne(piece, tint);
        if (fades)
            _painter.EndFaded();
    }

private:
    enum Twin
    {
        PLAIN,
        WHITE,
        GREY
    };

    // The fill takes its share of the light: both passes together are as opaque as the picture itself.
    void PaintOne(const Piece& piece, Color color)
    {
        float share = _look.blend == Blend::Normal ? Clamp01(_look.fill.a) : 0;
        bool hasWhite = piece.file->about.hasWhite;
        if (share == 1 && hasWhite)
            return Draw(piece, WHITE, _look.fill.WithAlpha(color.a), Blend::Normal, {});
        Color rest = hasWhite ? Color{color.r * (1 - share), color.g * (1 - share), color.b * (1 - share), color.a}
                              : Lerp(color, _look.fill.WithAlpha(color.a), share);
        Draw(piece, _look.grey ? GREY : PLAIN, rest, _look.blend, {});
        if (share > 0 && hasWhite)
            Draw(piece, WHITE, _look.fill.WithAlpha(share * color.a), Blend::Add, {});
        if (_look.shine > 0 && _look.shine < 1 && hasWhite)
            Shine(piece, color.a);
    }

    void Draw(const Piece& piece, Twin twin, Color color, Blend blend, Vec2 shift)
    {
        Vec2 down{0, DownTo(piece, twin)};
        auto& from = piece.corners;
        if (_look.sector >= 360)
            return _painter.Quad(piece.file->atlas->texture.get(),
                                 {_toSpace * (from[0].at + shift), _toSpace * (from[1].at + shift),
                                  _toSpace * (from[2].at + shift), _toSpace * (from[3].at + shift)},
                                 {from[0].uv + down, from[1].uv + down, from[2].uv + down, from[3].uv + down}, color,
                                 blend);
        std::array<Corner, 4> corners = from;
        for (auto& corner : corners)
            corner = {corner.at + shift, corner.uv + down};
        // Cuts leave at most half a circle: more of it comes in two parts.
        for (float begin = 0; begin < _look.sector; begin += 180)
        {
            float end = std::min(begin + 180, _look.sector);
            Outline outline(corners);
            outline.Cut(_pivot, Rotate({0, -1}, _look.sectorFrom - begin));
            outline.Cut(_pivot, Rotate({0, 1}, _look.sectorFrom - end));
            Fan(piece, outline, [&](Vec2) { return color; }, blend);
        }
    }

    // A slanted band of light, strongest in its middle.
    void Shine(const Piece& piece, float alpha)
    {
        float width = _area.size.x * SHINE_WIDTH, reach = width + _area.size.y * SHINE_SLANT;
        Vec2 middle{Lerp(_area.min.x - reach, _area.Max().x + reach, _look.shine), _area.Centre().y};
        Vec2 across = Vec2{1, -SHINE_SLANT}.Normalized();
        std::array<Corner, 4> corners = piece.corners;
        for (auto& corner : corners)
            corner.uv.y += DownTo(piece, WHITE);
        for (float side : {-1.0f, 1.0f})
        {
            Outline outline(corners);
            outline.Cut(middle, across * side);
            outline.Cut(middle + across * (side * width), across * -side);
            Fan(
                piece, outline, [&](Vec2 at)
                { return Color{1, 1, 1, alpha * 0.7f * (1 - std::abs(Dot(at - middle, across)) / width)}; },
                Blend::Add);
        }
    }

    static float DownTo(const Piece& piece, Twin twin)
    {
        auto& about = piece.file->about;
        if ((twin == WHITE && !about.hasWhite) || (twin == GREY && !about.hasGrey) || twin == PLAIN)
            return 0;
        return float(twin == WHITE ? about.WhiteOffset() : about.GreyOffset()) / float(about.FullHeight());
    }

    template<class F> void Fan(const Piece& piece, const Outline& outline, F colorAt, Blend blend)
    {
        static constexpr int INDICES[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6, 0, 6, 7, 0, 7, 8, 0, 8, 9};
        if (outline.count < 3)
            return;
        std::array<Vertex, 10> vertices;
        for (size_t i = 0; i < outline.count; i++)
            vertices[i] = {_toSpace * outline.corners[i].at, colorAt(outline.corners[i].at), outline.corners[i].uv};
        _painter.Triangles(piece.file->atlas->texture.get(), std::span(vertices).first(outline.count),
                           std::span(INDICES).first((outline.count - 2) * 3), blend);
    }

    Painter& _painter;
    const Matrix& _toSpace;
    Box _area;
    Vec2 _pivot;
    float _rim;
    const Look& _look;
};

std::array<Vec2, 4> CornersOf(Vec2 min, Vec2 max)
{
    return {{min, {max.x, min.y}, max, {min.x, max.y}}};
}

// Where a length of the art comes to lie in a stretched picture: its ends keep their size.
struct Stretch
{
    float art, before, after;  // the whole and its ends, in art pixels
    float from, length, scale;

    float operator()(float at) const
    {
        float ends = before + after, size = ends * scale > length ? length / ends : scale;
        if (at <= before)
            return from + at * size;
        if (at >= art - after)
            return from + length - (art - at) * size;
        return from + before * size + (at - before) * (length - ends * size) / (art - ends);
    }
};
}

void AtlasPicture::Paint(Painter& painter, const Matrix& toSpace, const Look& look) const
{
    auto* version = Choose(painter.PixelsPerUnit() * std::sqrt(std::abs(toSpace.Determinant())));
    if (!version)
        return;
    Vec2 corner = version->frame.offset - anchor, extent = version->frame.extent;
    Piece piece = MakePiece(*version, {0, 0}, {1, 1}, CornersOf(corner, corner + extent));
    PiecePainter(painter, toSpace, {corner, extent}, {}, RIM, look).Paint({&piece, 1});
}

void AtlasPicture::PaintInto(Painter& painter, const Box& box, float scale, const Look& look) const
{
    bool isSliced = slices.left + slices.right + slices.top + slices.bottom > 0;
    Vec2 stretched{box.size.x / size.x, box.size.y / size.y};
    auto* version = Choose(painter.PixelsPerUnit() * (isSliced ? scale : std::max(stretched.x, stretched.y)));
    if (!version)
        return;
    auto& frame = version->frame;
    Vec2 first = frame.offset, last = frame.offset + frame.extent;
    Stretch x{size.x, slices.left, slices.right, box.min.x, box.size.x, scale};
    Stretch y{size.y, slices.bottom, slices.top, box.min.y, box.size.y, scale};
    if (!isSliced)
        x.scale = stretched.x, y.scale = stretched.y;
    const float xs[] = {first.x, std::clamp(x.before, first.x, last.x), std::clamp(size.x - x.after, first.x, last.x),
                        last.x};
    const float ys[] = {first.y, std::clamp(y.before, first.y, last.y), std::clamp(size.y - y.after, first.y, last.y),
                        last.y};

    std::array<Piece, 9> pieces;
    size_t count = 0;
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++)
        {
            Vec2 from{xs[column], ys[row]}, to{xs[column + 1], ys[row + 1]};
            if (to.x <= from.x || to.y <= from.y)
                continue;
            auto share = [&](Vec2 at)
            { return Vec2{(at.x - first.x) / frame.extent.x, (at.y - first.y) / frame.extent.y}; };
            pieces[count++] =
                MakePiece(*version, share(from), share(to), CornersOf({x(from.x), y(from.y)}, {x(to.x), y(to.y)}));
        }
    PiecePainter(painter, {}, box, box.Centre(), RIM * scale, look).Paint(std::span(pieces).first(count));
}

Sprite::Patch AtlasPicture::FindPatch(float pixelsPerArtPixel) const
{
    auto* version = Choose(pixelsPerArtPixel);
    if (!version)
        return {};
    auto& frame = version->frame;
    Vec2 pixels{float(frame.width) / frame.extent.x, float(frame.height) / frame.extent.y};
    Vec2 whole = size * pixels, trimmed = frame.offset * pixels;
    Vec2 texture{float(version->file->about.width), float(version->file->about.FullHeight())};
    Vec2 left{float(frame.x) - trimmed.x, float(frame.y) + float(frame.height) + trimmed.y - whole.y};
    return {version->file->atlas->texture.get(),
            {left.x / texture.x, left.y / texture.y},
            {(left.x + whole.x) / texture.x, (left.y + whole.y) / texture.y}};
}

const AtlasPicture::Version* AtlasPicture::Choose(float pixels) const
{
    // What the view comes near to for a moment need not load anew; a large window shows all one size larger.
    float window = Graphics::CanvasToPixels().a;
    size_t level = 0;
    while (level + 1 < versions.size() && versions[level].scale * ENLARGED < pixels / window)
        level++;
    if (window > LARGE_WINDOW && level + 1 < versions.size())
        level++;
    const Version& wanted = versions[level];
    if (wanted.frame.width == 0)
        return nullptr;
    if (!wanted.file->atlas)
        AskFor(wanted.file);
    if (wanted.file->atlas)
        return &wanted;
    for (auto& other : versions)
        if (other.file->atlas)
            return &other;
    return nullptr;
}

std::shared_ptr<const AtlasPicture> Atlases::Find(std::string_view key)
{
    auto found = Pictures().find(key);
    return found == Pictures().end() ? nullptr : found->second;
}

void Atlases::SetRequestHandler(std::function<void(std::string, Answer)> handler)
{
    s_handler = std::move(handler);
    if (s_handler)
        for (auto& file : std::vector(s_requests))
            HandOver(file);
}

Task<> Atlases::Bring(std::string key, Answer answer)
{
    answer(co_await Assets::Load<Atlas>(key));
}

bool Atlases::FinishRequests()
{
    auto requests = std::exchange(s_requests, {});
    for (auto& file : requests)
        try
        {
            file->atlas = Assets::Get<Atlas>(file->key);
        }
        catch (const AssetError& error)
        {
            Log::Error("{}", error.what());
        }
    return !requests.empty();
}

Asset<Atlas> Atlases::Load(const std::string& key)
{
    if (!Files::Exists(PathOf(key)))
        throw UnknownAsset(key);
    AtlasFile about = AtlasFile::Read(PathOf(key));
    std::vector<uint8_t> pixels = AtlasFile::ReadPixels(PathOf(key));
    auto texture = Texture::Create(about.width, about.FullHeight());
    for (int y = 0; y < about.FullHeight(); y += UPLOAD_ROWS)
        texture->Upload(0, y, about.width, std::min(UPLOAD_ROWS, about.FullHeight() - y),
                        pixels.data() + size_t(y) * size_t(about.width) * 4);
    return std::make_shared<Atlas>(Atlas{key, std::move(texture)});
}

void Atlases::Reload()
{
    s_folder = Files::ContentFolder();
    s_pictures.clear();
    s_requests.clear();
    for (auto& path : Files::List(Files::ContentFolder() + "/atlases", ".atlas"))
        try
        {
            auto file = std::make_shared<File>();
            file->key = path.substr(path.rfind('/') + 1);
            file->key.resize(file->key.size() - std::string_view(".atlas").size());
            file->about = AtlasFile::Read(path);
            for (auto& about : file->about.pictures)
                for (size_t i = 0; i < std::max<size_t>(about.frames.size(), 1); i++)
                {
                    std::string name = about.key;
                    if (i > 0)
                        name.insert(name.size() - 1, "/" + std::to_string(i));
                    auto& picture = s_pictures[name];
                    if (!picture)
                        picture = std::make_shared<AtlasPicture>();
                    picture->name = name;
                    picture->size = about.size;
                    picture->anchor = about.anchor;
                    picture->pixelsPerUnit = file->about.pixelsPerUnit;
                    picture->lights = about.lights;
                    if (about.slices.size() == 4)
                        picture->slices = {about.slices[0], about.slices[1], about.slices[2], about.slices[3]};
                    auto later = std::find_if(picture->versions.begin(), picture->versions.end(),
                                              [&](auto& other) { return other.scale > about.scale; });
                    picture->versions.insert(
                        later, {file, i < about.frames.size() ? about.frames[i] : AtlasFile::Frame(), about.scale});
                }
        }
        catch (const AssetError& error)
        {
            Log::Error("{}", error.what());
        }
}
