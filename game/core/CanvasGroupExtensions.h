#pragma once

#include "engine/interface/Canvas.h"

namespace CanvasGroupExtensions
{
// Within the player's reach or not, however it looks.
inline void SetActiveWithoutAlpha(CanvasGroup& group, bool active)
{
    group.interactable = group.blocksPresses = active;
}

// There, or not at all.
inline void SetActive(CanvasGroup& group, bool active)
{
    group.alpha = active ? 1 : 0;
    SetActiveWithoutAlpha(group, active);
}
}
