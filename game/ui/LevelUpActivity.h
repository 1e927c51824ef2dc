#pragma once

#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"

// The banner for a new player level. The animation of its template says when it fades; then it returns to its pool.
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
    std::array<Ref<Label>, 3> Texts() const { return {_levelNumber, _levelUpTitle, _levelUpDetail}; }

    Ref<Label> _levelNumber, _levelUpTitle, _levelUpDetail;
    bool _isAboveWindow = false;
};
