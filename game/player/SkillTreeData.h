/*
 * Holds how far the player has come in the two branches of the skill tree, with two unlocks and a
 * daily counter. SkillTreeData is the way in for other code: its setters go through Store and
 * Change on the one component that SkillTree() returns.
 */
#pragma once

#include "game/player/PlayerData.h"

class PlayerSkillTree : public BasePlayerComponent
{
public:
    // Starts below 0, so that a step numbered 0 doesn't count as unlocked in a new game.
    int32_t firstBranchSkillTreeHighestUnlocked = -1;
    int32_t secondBranchSkillTreeHighestUnlocked = -1;
    bool hasUnlockedPortal = false;
    int32_t numberAdsLevelUp = 0;  // advertisements watched today to learn a step
    bool hasUnlockedCamp = false;

    // Only the counter ends with the day; the branches and unlocks stay.
    void ResetDaily(DateTime) override { numberAdsLevelUp = 0; }
    void Describe(Fields& f) override;
};

class SkillTreeData : public PlayerData
{
public:
    int32_t FirstBranchSkillTreeHighestUnlocked() const { return SkillTree().firstBranchSkillTreeHighestUnlocked; }
    int32_t SecondBranchSkillTreeHighestUnlocked() const { return SkillTree().secondBranchSkillTreeHighestUnlocked; }
    // Doesn't compare with the present value: the caller must pass the highest step, as a lower
    // one would replace it.
    void SetFirstBranchSkillTreeHighestUnlocked(int32_t value)
    {
        Store(SkillTree().firstBranchSkillTreeHighestUnlocked, value);
    }
    void SetSecondBranchSkillTreeHighestUnlocked(int32_t value)
    {
        Store(SkillTree().secondBranchSkillTreeHighestUnlocked, value);
    }
    bool HasUnlockedPortal() const { return SkillTree().hasUnlockedPortal; }
    bool HasUnlockedCamp() const { return SkillTree().hasUnlockedCamp; }
    // Works one way: SkillTreeData has no method that locks the portal or the camp again.
    void SetHasUnlockedPortal() { Store(SkillTree().hasUnlockedPortal, true); }
    void SetHasUnlockedCamp() { Store(SkillTree().hasUnlockedCamp, true); }
    int32_t NumberAdsLevelUp() const { return SkillTree().numberAdsLevelUp; }
    void CountAdsLevelUp() { Change(SkillTree().numberAdsLevelUp, 1); }

protected:
    static PlayerSkillTree& SkillTree();
};
