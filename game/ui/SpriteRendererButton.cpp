/*
 * On a frame with a press, each button looks for its own collider under the pointer, and the
 * shared s_tapped lets only the first one that finds it take the tap.
 */
#include "game/ui/SpriteRendererButton.h"

#include "engine/app/Input.h"
#include "engine/app/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/PointerEvents.h"
#include "engine/physics/Physics2D.h"
#include "game/core/InputUtility.h"
#include "game/core/Layer.h"

void SpriteRendererButton::OnUpdate()
{
    if (!Input::PointerWentDown())
    {
        s_tapped = {};
        return;
    }
    Camera* camera = Camera::Main();
    if (s_tapped || !camera || InputUtility::IsPointerOverUIObject())
        return;
    Vec2 point = camera->CanvasToWorld(Input::Pointer());
    for (Collider2D* hit : Physics2D::OverlapPoint(point, Layer::SPRITE_RENDERER_BUTTON_LAYER_MASK))
        if (&hit->Object() == &Object())
        {
            // The animation plays and the tap is taken even if the intent then keeps the listeners
            // from being called.
            if (_animation)
                _animation->Play();
            s_tapped = Ref(this);
            _intent.Press(Time::UnscaledNow(), Pointer::PressedBefore());
            if (!_intent.IsMeant())
                return;
            return _onButtonClicked.RaiseToAll();
        }
}
