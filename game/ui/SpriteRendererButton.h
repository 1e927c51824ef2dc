#pragma once

#include "engine/drawing/AutoTween.h"
#include "engine/interface/PointerEvents.h"

// A picture in the world that can be tapped, such as a building's or gate's sign. Its collider lies on the layer of
// such buttons. Pictures that the interface covers are not tapped, and of several at one place only one is.
class SpriteRendererButton : public Component
{
public:
    EventHandle AddListener(std::function<void()> onClickAction)
    {
        return _onButtonClicked.Add(std::move(onClickAction));
    }
    void RemoveListener(EventHandle listener) { listener.Stop(); }
    void RemoveAllListeners() { _onButtonClicked.Clear(); }

    FIELDS_OF(Component, _animation, _onButtonClicked)

protected:
    void OnUpdate() override;

private:
    static inline Ref<SpriteRendererButton> s_tapped;        // the picture that took the current tap
    static inline double s_coveredAt = PointerEvent::NEVER;  // the last press that the interface took, in unscaled time

    Ref<AutoTween> _animation;  // may be absent; plays at each tap
    Event<> _onButtonClicked;
};
