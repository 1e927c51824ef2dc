#pragma once

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/TickManager.h"

// Stands where a hero died, and shows the time until his return.
class HeroTomb : public Component
{
public:
    void Init(std::shared_ptr<TickTimer> timer)
    {
        _timer = std::move(timer);
        _timerVisual->SetActive(true);
    }

    FIELDS_OF(Component, _spriteRenderer, _timerVisual)

protected:
    void OnEnabled() override { Hide(); }
    void OnUpdate() override
    {
        if (!_timer)
            return;
        _spriteRenderer->look.sector = (1 - _timer->GetCurrentPercent()) * 360;
        if (_timer->IsOver())
            Hide();
    }

private:
    void Hide()
    {
        _timer = nullptr;
        _timerVisual->SetActive(false);
    }

    std::shared_ptr<TickTimer> _timer;
    Ref<SpriteRenderer> _spriteRenderer;  // the circle that counts down
    Ref<SceneObject> _timerVisual;
};
