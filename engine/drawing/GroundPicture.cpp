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
constexpr int KEPT = 1;   // cells beyond the view, for who turns back and for who goes on
constexpr size_t MADE_A_FRAME = 1;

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
    auto paintAtOnce = [&](Cells cells)
    {
        cells.top = std::max(cells.top - 1, 0);  // edges reach into the cells below them
        _tiles.Paint(painter, toSpace, ground, cells, _pixelsPerUnit, Surf());
    };
    if (!IsAsBefore(ground, painter.PixelsPerUnit()))
    {
        _pieces.clear();
        return paintAtOnce(seen);  // while the view zooms, nothing would be kept for longer than a frame
    }
    auto isNear = [&](const Piece& piece, int beyond)
    {
        return piece.x < seen.right + beyond && piece.x + PIECE > seen.left - beyond &&
               piece.y < seen.bottom + beyond && piece.y + PIECE > seen.top - beyond;
    };
    std::erase_if(_pieces, [&](auto& piece) { return !piece.isWhole || !isNear(piece, KEPT); });

    // Making a piece takes a while: only so many a frame, and none while a tile is on its way. What is not made yet is
    // painted as it is.
    size_t most = _pieces.size() + (Atlases::AreComplete() ? MADE_A_FRAME : 0);
    Cells map = WholeMap(ground), unmade{map.right, map.bottom, 0, 0};
    for (int beyond : {0, KEPT})  // what is seen comes first
        for (int y = std::max(seen.top - beyond, 0) / PIECE * PIECE; y < std::min(seen.bottom + beyond, map.bottom);
             y += PIECE)
            for (int x = std::max(seen.left - beyond, 0) / PIECE * PIECE; x < std::min(seen.right + beyond, map.right);
                 x += PIECE)
                if (std::ranges::any_of(_pieces, [&](auto& piece) { return piece.x == x && piece.y == y; }))
                    continue;
                else if (_pieces.size() < most)
                    _pieces.push_back({x, y});
                else if (beyond == 0)
                    unmade = {std::min(unmade.left, std::max(x, seen.left)),
                              std::min(unmade.top, std::max(y, seen.top)),
                              std::max(unmade.right, std::min(x + PIECE, seen.right)),
                              std::max(unmade.bottom, std::min(y + PIECE, seen.bottom))};
    if (unmade.left < unmade.right)
        paintAtOnce(unmade);
    for (auto& piece : _pieces)
        if (!piece.texture || isNear(piece, 0))
            PaintPiece(painter, toSpace, ground, piece);
}

void GroundPicture::PaintPiece(Painter& painter, const Matrix& toSpace, const Ground& ground, Piece& piece)
{
    int x = piece.x, y = piece.y;
    Cells map = WholeMap(ground),
          cells{x, std::max(y - 1, 0), std::min(x + PIECE, map.right), std::min(y + PIECE, map.bottom)};
    Vec2 from{float(x), float(y)}, to{float(cells.right), float(cells.bottom)};
    float scale = CELL * _pixelsPerUnit, surf = HasShore(ground, cells) ? Surf() : 0;
    Vec2 size = (to - from) * scale;
    bool isNew = !piece.texture;
    if (isNew || piece.surf != surf)
    {
        piece.surf = surf;
        // The last pixels reach beyond the piece.
        cells.right = std::min(cells.right + 1, map.right);
        cells.bottom = std::min(cells.bottom + 1, map.bottom);
        Matrix toPixels{scale, 0, 0, scale, -from.x * scale, -from.y * scale};
        Graphics::DrawOn(piece.texture, {int(std::ceil(size.x)), int(std::ceil(size.y))}, [&](Painter& onTexture)
                         { _tiles.Paint(onTexture, toPixels, ground, cells, _pixelsPerUnit, surf); });
        if (isNew)
            piece.isWhole = Atlases::AreComplete();  // it may lack a tile that was never seen before
    }
    Vec2 share{size.x / float(piece.texture->Width()), size.y / float(piece.texture->Height())};
    painter.Quad(piece.texture.get(),
                 {toSpace * Vec2{from.x, to.y}, toSpace * to, toSpace * Vec2{to.x, from.y}, toSpace * from},
                 {{0, share.y}, share, {share.x, 0}, {0, 0}}, {});
}
