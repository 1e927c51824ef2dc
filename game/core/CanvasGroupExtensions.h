#pragma once

#include "engine/interface/Canvas.h"

namespace CanvasGroupExtensions
{
// Whether the player can press what is in the group. Its look stays.
inline void SetActiveWithoutAlpha(CanvasGroup& group, bool active)
{
    group.interactable = group.blocksPresses = active;
}

// Shows the group and lets it be pressed, or neither.
inline void SetActive(CanvasGroup& group, bool active)
{
    group.alpha = active ? 1 : 0;
    SetActiveWithoutAlpha(group, active);
}
}
