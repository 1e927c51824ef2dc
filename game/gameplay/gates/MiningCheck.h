#pragma once

#include "engine/drawing/WorldLabel.h"
#include "engine/objects/ObjectFields.h"
#include "game/config/MiningTables.h"

class SpriteAnimation;
class SpriteAnimator;

// A mine's yield, and the sign that shows it above the mine. The mine works in whole cycles by the server's clock, also
// while the player is away, until it is full. While the server's time is unknown, the sign shows a yield that the
// player does not have yet.
class MiningCheck : public Component
{
public:
    void Init(MiningResourceType miningResourceType);
    void StartMining();  // starts with a full mine; later calls do nothing
    void Mining();
    void TriggerClaim();                                // collects as much as the player's stores can hold
    void UpdateTextMiningCheck(int64_t fakeValue = 0);  // plus an amount not yet the player's

    void Describe(Fields& f) override;

private:
    // A mine's numbers at its present level.
    struct Level
    {
        int64_t quantity = 0, capacity = 0;  // the yield of a cycle, and the most that the mine holds
        int64_t cycle = INT32_MAX;           // seconds
    };
    std::optional<Level> CurrentLevel() const;
    void PlayAnim(bool isFull);

    MiningResourceType _miningResourceType = MiningResourceType::Gold;
    Ref<SpriteRenderer> _miningCheckRender;
    Ref<WorldLabel> _miningCheckText;
    Ref<SpriteAnimator> _spriteAnimator;  // may be absent, and so may each animation
    Asset<SpriteAnimation> _defaultAnimtion, _fullAnimtion;
    int64_t _pending = 0;  // the extra amount on display, which the player does not have yet
};
