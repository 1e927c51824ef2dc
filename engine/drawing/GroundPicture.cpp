#include "engine/drawing/GroundPicture.h"

#include "engine/app/Time.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Graphics.h"
#include "engine/drawing/Ground.h"

namespace
{
using Cells = GroundTiles::Cells;
constexpr float CELL = GroundTiles::CELL;
constexpr int PIECE = 4;  // cells along each side
constexpr int KEPT = 2;   // cells beyond the view, for who turns back

// In steps of half a pixel, as each draws the shores anew.
float Surf()
{
    return std::round(std::sin(Time::Now() * 0.9f) * 8) / 8;
}

Cells WholeMap(const Ground& ground)
{
    return {0, 0, int(ground.map.front().size()) - 1, int(ground.map.size()) - 1};
}

bool HasShore(const Ground& ground, const Cells& cells)
{
    bool hasWater = false, hasLand = false;
    for (int y = cells.top; y <= cells.bottom; y++)
        for (int x = cells.left; x <= cells.right; x++)
            (GroundTiles::IsWater(ground.SignOf(x, y)) ? hasWater : hasLand) = true;
    return hasWater && hasLand;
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
    Cells seen = WholeMap(ground);
    if (auto* camera = Camera::Main())
    {
        Box view = toSpace.Inverse().Around(camera->VisibleArea());
        seen = {std::max(seen.left, int(std::floor(view.min.x))), std::max(seen.top, int(std::floor(view.min.y))),
                std::min(seen.right, int(std::ceil(view.Max().x))),
                std::min(seen.bottom, int(std::ceil(view.Max().y)))};
    }
    _tiles.KeepLoaded(painter.PixelsPerUnit());
    // While the view zooms or a tile is on its way, nothing would be kept for longer than a frame.
    if (!IsAsBefore(ground, painter.PixelsPerUnit()) || !Atlases::AreComplete())
    {
        _pieces.clear();
        seen.top = std::max(seen.top - 1, 0);  // edges reach into the cells below them
        return _tiles.Paint(painter, toSpace, ground, seen, _pixelsPerUnit, Surf());
    }
    std::erase_if(_pieces,
                  [&](auto& piece)
                  {
                      return piece.x > seen.right + KEPT || piece.x + PIECE + KEPT < seen.left ||
                             piece.y > seen.bottom + KEPT || piece.y + PIECE + KEPT < seen.top;
                  });
    for (int y = seen.top / PIECE * PIECE; y < seen.bottom; y += PIECE)
        for (int x = seen.left / PIECE * PIECE; x < seen.right; x += PIECE)
            PaintPiece(painter, toSpace, ground, x, y);
}

void GroundPicture::PaintPiece(Painter& painter, const Matrix& toSpace, const Ground& ground, int x, int y)
{
    Cells map = WholeMap(ground),
          cells{x, std::max(y - 1, 0), std::min(x + PIECE, map.right), std::min(y + PIECE, map.bottom)};
    Vec2 from{float(x), float(y)}, to{float(cells.right), float(cells.bottom)};
    float scale = CELL * _pixelsPerUnit, surf = HasShore(ground, cells) ? Surf() : 0;
    Vec2 size = (to - from) * scale;
    auto piece = std::ranges::find_if(_pieces, [&](auto& one) { return one.x == x && one.y == y; });
    if (piece == _pieces.end())
        piece = _pieces.insert(piece, {x, y});
    if (!piece->texture || piece->surf != surf)
    {
        piece->surf = surf;
        // The last pixels reach beyond the piece.
        cells.right = std::min(cells.right + 1, map.right);
        cells.bottom = std::min(cells.bottom + 1, map.bottom);
        Matrix toPixels{scale, 0, 0, scale, -from.x * scale, -from.y * scale};
        Graphics::DrawOn(piece->texture, {int(std::ceil(size.x)), int(std::ceil(size.y))}, [&](Painter& onTexture)
                         { _tiles.Paint(onTexture, toPixels, ground, cells, _pixelsPerUnit, surf); });
    }
    Vec2 share{size.x / float(piece->texture->Width()), size.y / float(piece->texture->Height())};
    painter.Quad(piece->texture.get(),
                 {toSpace * Vec2{from.x, to.y}, toSpace * to, toSpace * Vec2{to.x, from.y}, toSpace * from},
                 {{0, share.y}, share, {share.x, 0}, {0, 0}}, {});
}
