/*
 * Finds what lies at a canvas place, among the interface's elements or, through the main camera,
 * among the world's colliders.
 */
#include "game/core/InputUtility.h"

#include "engine/app/Input.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Interface.h"
#include "engine/physics/Physics2D.h"
#include "game/core/Layer.h"

bool InputUtility::IsUIObjectAt(Vec2 place)
{
    auto elements = Interface::ElementsAt(place);
    // Two elements count even if one of them ignores the pointer; a lone one counts only if it
    // doesn't.
    return elements.size() > 1 || (elements.size() == 1 && !elements[0]->Get<IIgnorePointer>());
}

bool InputUtility::IsPointerOverUIObject()
{
    return IsUIObjectAt(Input::Pointer());
}

bool InputUtility::IsSignAt(Vec2 place, float distance)
{
    auto* camera = Camera::Main();
    if (!camera)
        return false;
    Vec2 point = camera->CanvasToWorld(place);
    // Converting a second point `distance` further right turns canvas units into a world length; a
    // distance of 0 gives radius 0.
    float radius = (camera->CanvasToWorld(place + Vec2{distance, 0}) - point).Length();
    return !Physics2D::OverlapCircle(point, radius, Layer::SPRITE_RENDERER_BUTTON_LAYER_MASK).empty();
}
