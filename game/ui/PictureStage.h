#pragma once

#include "engine/interface/Element.h"

// For things that stand in a picture which covers its parent. As large as that picture was drawn, it grows with it:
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
