/*
 * Keeps a running tally, from step to step, of how many pixels upright things cover and whether
 * anything leans. Each step must therefore be asked about once, in order.
 */
#include "engine/drawing/Rounds.h"

namespace
{
using Corner = Recording::Corner;

float Overlap(float from, float to, int begin, int length)
{
    return std::max(std::min(std::max(from, to), float(begin + length)) - std::max(std::min(from, to), float(begin)),
                    0.0f);
}
}

bool Rounds::BeginWith(const Recording& recording, const Recording::Step& step)
{
    if (std::exchange(_sheet, step.sheet) != step.sheet)  // which begins one by itself
    {
        _upright = 0;
        _hasLeaning = false;
    }
    // Four corners to six indices means quads; any other shape counts as leaning.
    bool isUpright = step.indices * 4 == step.corners * 6;
    float covered = 0;
    const Corner* corners = recording.corners.data() + step.corner;
    for (size_t i = 0; i < step.corners && isUpright; i += 4)
    {
        const Corner &a = corners[i], &b = corners[i + 2];
        isUpright = Corner::AreUpright(corners + i);
        covered += Overlap(a.x, b.x, step.clip.x, step.clip.width) * Overlap(a.y, b.y, step.clip.y, step.clip.height);
    }
    // A wide upright step parts from leaning ones before it, and a first leaning step from wide
    // upright ones. At 1000 by 500, wide is above about 50,000 pixels.
    bool begins = isUpright ? _hasLeaning && covered > _wide : !_hasLeaning && _upright > _wide;
    if (begins)
    {
        _upright = 0;
        _hasLeaning = false;
    }
    _upright += isUpright ? covered : 0;
    _hasLeaning = _hasLeaning || !isUpright;
    return begins;
}
