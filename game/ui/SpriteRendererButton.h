#pragma once

#include "engine/drawing/AutoTween.h"
#include "game/ui/Intent.h"

// A picture in the world that can be tapped, such as a building's or gate's sign. Its collider lies on the layer of
// such buttons. Pictures that the interface covers are not tapped, and of several at one place only one is.
class SpriteRendererButton : public Component
{
public:
    EventHandle AddListener(std::function<void()> onClickAction)
    {
        return _onButtonClicked.Add(std::move(onClickAction));
    }
    void RemoveAllListeners() { _onButtonClicked.Clear(); }

    FIELDS_OF(Component, _animation, _onButtonClicked)

protected:
    void OnUpdate() override;

private:
    static inline Ref<SpriteRendererButton> s_tapped;  // the picture that took the current tap

    Ref<AutoTween> _animation;  // may be absent; plays at each tap
    Event<> _onButtonClicked;
    Intent _intent;
};
