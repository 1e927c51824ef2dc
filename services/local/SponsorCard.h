#pragma once

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"

// Stands where an advertisement would be: covers the screen until its time is up or the player closes it.
class SponsorCard : public Component
{
public:
    std::function<void(bool wasWatched)> Ended;  // called once, while the card closes

    FIELDS_OF(Component, _seconds, _countdown, _bar, _close)

protected:
    void OnCreated() override;
    void OnUpdate() override;
    void OnDestroyed() override;

private:
    void End(bool wasWatched);
    void Tell(bool wasWatched);

    float _seconds = 5;
    Ref<Label> _countdown;
    Ref<Image> _bar;
    Ref<Button> _close;
    double _passed = 0;
    bool _isBackKeyPressed = false;
};
