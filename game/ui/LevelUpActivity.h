#pragma once

#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"

// The banner for a new player level. Its template's animation tells it when to fade; it then goes back to the pool.
class LevelUpActivity : public Component
{
public:
    void Init(int32_t level);
    void FadeOut();

    void Describe(Fields& f) override;

protected:
    void OnEnabled() override;
    void OnUpdate() override;

private:
    Ref<Label> _levelNumber, _levelUpTitle, _levelUpDetail;
    bool _isAboveWindow = false;
};
