#include "engine/drawing/GroundPicture.h"

#include "engine/app/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Graphics.h"
#include "engine/drawing/Ground.h"

namespace
{
using Cells = GroundTiles::Cells;
constexpr float CELL = GroundTiles::CELL;
constexpr int PIECE = 2;          // cells along each side
constexpr int KEPT = 1;           // cells beyond the view that stay drawn, in case the camera moves there
constexpr int LOADED = 4;         // cells beyond the view whose tiles are already loaded
constexpr int DRAWN_A_FRAME = 2;  // pieces, as each takes a while

// How far the sea is up the shore. It moves in steps of half a pixel, because each step draws the shores anew.
float Surf()
{
    return std::round(std::sin(Time::Now() * 0.9f) * 8) / 8;
}

Cells WholeMap(const Ground& ground)
{
    return {0, 0, int(ground.map.front().size()) - 1, int(ground.map.size()) - 1};
}

// The cells of a piece and those above it, whose edges reach into it.
Cells CellsOf(const Ground& ground, int x, int y)
{
    Cells map = WholeMap(ground);
    return {x, std::max(y - 1, 0), std::min(x + PIECE, map.right), std::min(y + PIECE, map.bottom)};
}

Cells Grown(const Cells& cells, int by)
{
    return {cells.left - by, cells.top - by, cells.right + by, cells.bottom + by};
}

Cells Common(const Cells& a, const Cells& b)
{
    return {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right), std::min(a.bottom, b.bottom)};
}

Cells Around(const Cells& a, const Cells& b)
{
    return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right), std::max(a.bottom, b.bottom)};
}

bool Meet(const Cells& a, const Cells& b)
{
    Cells both = Common(a, b);
    return both.left < both.right && both.top < both.bottom;
}

Cells PieceAt(int x, int y)
{
    return {x, y, x + PIECE, y + PIECE};
}

Cells SeenOf(const Ground& ground, const Matrix& toSpace)
{
    auto* camera = Camera::Main();
    if (!camera)
        return WholeMap(ground);
    Box view = toSpace.Inverse().Around(camera->VisibleArea());
    return Common(WholeMap(ground), {int(std::floor(view.min.x)), int(std::floor(view.min.y)),
                                     int(std::ceil(view.Max().x)), int(std::ceil(view.Max().y))});
}

template<class F> bool HasCorner(const Ground& ground, const Cells& cells, F is)
{
    for (int y = cells.top; y <= cells.bottom; y++)
        for (int x = cells.left; x <= cells.right; x++)
            if (is(ground.SignOf(x, y)))
                return true;
    return false;
}
}

bool GroundPicture::IsAsBefore(const Ground& ground, float pixelsPerUnit)
{
    if (pixelsPerUnit == _pixelsPerUnit && ground.color == _color && ground.map == _map)
        return true;
    _pixelsPerUnit = pixelsPerUnit;
    _color = ground.color;
    _map = ground.map;
    return false;
}

void GroundPicture::Paint(Painter& painter, const Ground& ground)
{
    if (ground.map.size() < 2)
        return;
    Matrix toSpace = ground.Object().World() * Matrix{CELL, 0, 0, -CELL, 0, float(ground.map.size() - 1) * CELL};
    Cells seen = SeenOf(ground, toSpace);
    auto paintAtOnce = [&](Cells cells)
    {
        cells.top = std::max(cells.top - 1, 0);  // edges reach into the cells below them
        _tiles.Paint(painter, toSpace, ground, cells, _pixelsPerUnit, Surf());
    };
    if (!IsAsBefore(ground, painter.PixelsPerUnit()))
    {
        _pieces.clear();
        _spare.clear();
        return paintAtOnce(seen);  // while the view zooms, a drawn piece would be of use for one frame only
    }
    ForgetBeyond(Grown(seen, KEPT));

    // Only so many pieces a frame are drawn, and none while a tile is on its way. Missing ones are painted directly.
    int left = _tiles.Fetch(ground, Grown(seen, LOADED), _pixelsPerUnit) ? DRAWN_A_FRAME : 0;
    Cells missing = DrawMissing(ground, seen, left);
    if (missing.left < missing.right)
        paintAtOnce(missing);
    DrawShores(ground, seen, left);
    for (auto& piece : _pieces)
        if (Meet(PieceAt(piece.x, piece.y), seen))
            Paint(painter, toSpace, ground, piece);
}

void GroundPicture::ForgetBeyond(const Cells& cells)
{
    auto gone = std::ranges::partition(_pieces, [&](auto& piece) { return Meet(PieceAt(piece.x, piece.y), cells); });
    for (auto& piece : gone)
        _spare.push_back(std::move(piece.texture));
    _pieces.erase(gone.begin(), gone.end());
}

std::vector<Cells> GroundPicture::MissingIn(const Ground& ground, const Cells& cells) const
{
    std::vector<Cells> missing;
    Cells inside = Common(cells, WholeMap(ground));
    for (int y = inside.top / PIECE * PIECE; y < inside.bottom; y += PIECE)
        for (int x = inside.left / PIECE * PIECE; x < inside.right; x += PIECE)
            if (std::ranges::none_of(_pieces, [&](auto& piece) { return piece.x == x && piece.y == y; }))
                missing.push_back(PieceAt(x, y));
    return missing;
}

Cells GroundPicture::DrawMissing(const Ground& ground, const Cells& seen, int& left)
{
    auto missing = MissingIn(ground, Grown(seen, KEPT));
    std::ranges::stable_partition(missing, [&](auto& piece) { return Meet(piece, seen); });
    Cells map = WholeMap(ground), late{map.right, map.bottom, 0, 0};
    for (auto& piece : missing)
        if (left > 0)
        {
            left--;
            Begin(ground, piece.left, piece.top);
        }
        else if (Meet(piece, seen))
            late = Around(late, Common(piece, seen));
    return late;
}

// Draws the shores one after the other. Those that wait differ by half a pixel only.
void GroundPicture::DrawShores(const Ground& ground, const Cells& seen, int left)
{
    for (; left > 0; left--)
    {
        auto late = std::ranges::find_if(
            _pieces, [&](auto& piece)
            { return piece.hasShore && piece.surf != Surf() && Meet(PieceAt(piece.x, piece.y), seen); });
        if (late == _pieces.end())
            break;
        Draw(ground, *late);
        std::rotate(late, late + 1, _pieces.end());
    }
}

void GroundPicture::Begin(const Ground& ground, int x, int y)
{
    Cells cells = CellsOf(ground, x, y);
    auto& piece = _pieces.emplace_back(Piece{x, y});
    piece.hasShore = HasCorner(ground, cells, GroundTiles::IsWater) &&
                     HasCorner(ground, cells, [](char sign) { return !GroundTiles::IsWater(sign); });
    piece.hasHoles = HasCorner(ground, cells, [](char sign) { return sign == GroundTiles::NOTHING; });
    if (!_spare.empty())
    {
        piece.texture = std::move(_spare.back());
        _spare.pop_back();
    }
    Draw(ground, piece);
}

void GroundPicture::Draw(const Ground& ground, Piece& piece)
{
    float scale = CELL * _pixelsPerUnit;
    int size = int(std::ceil(PIECE * scale));
    Cells cells = CellsOf(ground, piece.x, piece.y), map = WholeMap(ground);
    // The texture is rounded up to whole pixels, so the last ones show a bit of the next cells.
    cells.right = std::min(cells.right + 1, map.right);
    cells.bottom = std::min(cells.bottom + 1, map.bottom);
    piece.surf = piece.hasShore ? Surf() : 0;
    auto paint = [&](Painter& painter)
    {
        Matrix toPixels{scale, 0, 0, scale, -float(piece.x) * scale, -float(piece.y) * scale};
        _tiles.Paint(painter, toPixels, ground, cells, _pixelsPerUnit, piece.surf);
    };
    Graphics::DrawOn(piece.texture, {size, size}, std::ref(paint));  // std::ref spares a copy, and its memory
}

void GroundPicture::Paint(Painter& painter, const Matrix& toSpace, const Ground& ground, const Piece& piece) const
{
    Cells cells = CellsOf(ground, piece.x, piece.y);
    Vec2 from{float(piece.x), float(piece.y)}, to{float(cells.right), float(cells.bottom)};
    Vec2 size = (to - from) * (CELL * _pixelsPerUnit);
    size = {std::ceil(size.x), std::ceil(size.y)};
    Vec2 share{size.x / float(piece.texture->Width()), size.y / float(piece.texture->Height())};
    // On whole pixels the texture is only copied, which is sharper and cheaper.
    Matrix space = painter.Space();
    Vec2 corner = space * (toSpace * from);
    float left = std::round(corner.x), top = std::round(corner.y), right = left + size.x, bottom = top + size.y;
    painter.SetSpace({});
    painter.Quad(piece.texture.get(), {Vec2{left, bottom}, {right, bottom}, {right, top}, {left, top}},
                 {{0, share.y}, share, {share.x, 0}, {0, 0}}, {},
                 piece.hasHoles || _color.a < 1 ? Blend::Normal : Blend::Cover);
    painter.SetSpace(space);
}
