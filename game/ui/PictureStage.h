#pragma once

#include "engine/interface/Element.h"

// Holds things that stand in a picture which covers its parent. The stage's size is that in which the picture was
// drawn, and the stage grows with the picture:
//
//     object hill
//         Image sprite=Title[hill] aspect=Cover
//         object on_the_hill
//             Rect anchor=Bottom size=(2560, 1080)
//             PictureStage
class PictureStage : public Element
{
protected:
    void OnLateUpdate() override;
};
