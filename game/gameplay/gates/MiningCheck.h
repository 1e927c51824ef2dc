#pragma once

#include "engine/drawing/WorldLabel.h"
#include "engine/objects/ObjectFields.h"
#include "game/config/MiningTables.h"

class SpriteAnimation;
class SpriteAnimator;

// The mine's yield, and its sign above the mine. It works in whole cycles by the server's clock, also while the player
// is away, until it can hold no more; while nobody knows the time, what it digs is shown but not yet the player's.
class MiningCheck : public Component
{
public:
    void Init(MiningResourceType miningResourceType);
    void StartMining();  // full; only once
    void Mining();
    void TriggerClaim();                                // as much as the player's stores can hold
    void UpdateTextMiningCheck(int64_t fakeValue = 0);  // with so much more that is not yet his

    void Describe(Fields& f) override;

private:
    // The numbers of the mine's level.
    struct Level
    {
        int64_t quantity = 0, capacity = 0;  // of a cycle, of the mine
        int64_t cycle = INT32_MAX;           // seconds
    };
    std::optional<Level> CurrentLevel() const;
    void PlayAnim(bool isFull);

    MiningResourceType _miningResourceType = MiningResourceType::Gold;
    Ref<SpriteRenderer> _miningCheckRender;
    Ref<WorldLabel> _miningCheckText;
    Ref<SpriteAnimator> _spriteAnimator;  // may be absent, as may be either animation
    Asset<SpriteAnimation> _defaultAnimtion, _fullAnimtion;
    int64_t _pending = 0;  // not yet the player's, as it shows
};
