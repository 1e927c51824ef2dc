/*
 * Scales the stage by the larger of the two size ratios, so that it covers its parent: 2560x1080
 * in 1280x1080 gives max(0.5, 1) = 1.
 */
#include "game/ui/PictureStage.h"

void PictureStage::OnLateUpdate()
{
    Vec2 drawn = Rect().Size(), covered = Rect().Parent()->Size();
    float scale = std::max(covered.x / drawn.x, covered.y / drawn.y);
    if (Object().LocalScale() != Vec2{scale, scale})
        Object().SetLocalScale({scale, scale});
}
