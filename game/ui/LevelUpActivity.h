#pragma once

#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"

// The banner for a new player level: the old number turns into the new one, and a text says what the level opens. The
// animation of its template says when. Afterwards the banner returns to its pool.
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
    std::array<Ref<Label>, 4> Texts() const { return {_levelNumber, _levelUpTitle, _levelUpDetail, _opened}; }
    void TurnNumber();

    Ref<Label> _levelNumber, _levelUpTitle, _levelUpDetail, _opened;
    int32_t _level = 0;
    bool _isAboveWindow = false;
};
