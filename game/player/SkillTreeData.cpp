/*
 * Ties the skill tree's fields to the names under which they are saved, and fetches the component
 * from the player's current progress.
 */
#include "game/player/SkillTreeData.h"

#include "game/player/Player.h"

void PlayerSkillTree::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(firstBranchSkillTreeHighestUnlocked, {"0", "first_line"});
    f.Add(secondBranchSkillTreeHighestUnlocked, {"1", "second_line"});
    f.Add(hasUnlockedPortal, {"2", "portal_unlock"});
    f.Add(numberAdsLevelUp, {"3", "ads_level_up"});
    f.Add(hasUnlockedCamp, {"4", "camp_unlock"});
}

PlayerSkillTree& SkillTreeData::SkillTree()
{
    return *Progress().SkillTree;
}
