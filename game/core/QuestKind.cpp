/*
 * Holds one row for each deed a quest may ask for and finds it by using the deed's number as
 * index. That works only while the rows stand in the order of GameActionType, which is checked
 * during compilation.
 */
#include "game/core/QuestKind.h"

#include "engine/base/EnumArray.h"

namespace
{
using enum GameActionType;
using T = QuestTarget;
using P = QuestPlace;
using W = QuestWords;

// Rows with three entries take QuestWords::Number from the default in QuestKind.
constexpr QuestKind KINDS[] = {
    {None, T::Nothing, P::Nowhere, W::Target},
    {KillEnemy, T::Enemy, P::Target, W::Target},
    {GatherResource, T::Resource, P::Target, W::Target},
    {SaveHero, T::Captive, P::Target, W::Target},
    {ConstructBuilding, T::Building, P::Target, W::Target},
    {Recruit, T::Nothing, P::Building},
    {Login, T::Nothing, P::Nowhere},
    {OpenTreasureChest, T::Nothing, P::Chest},
    {Hunt, T::Enemy, P::Target, W::NumberOfEnemies},
    {SetupCamp, T::Nothing, P::Nowhere},
    {UpgradeHero, T::Nothing, P::Building},
    {LevelUpTrainingGround, T::Nothing, P::Building},
    {RefreshPub, T::Nothing, P::Building},
    {ChallengeDungeon, T::Nothing, P::Building},
    {ChallengeTower, T::Nothing, P::Nowhere},
    {ClearRift, T::Nothing, P::Nowhere},
    {ActiveCamp, T::Nothing, P::Nowhere},
    {UnlockMapFog, T::Fog, P::Target},
    {ConstructTeleportation, T::Portal, P::Target, W::Target},
    {HuntElite, T::Enemy, P::Target},
    {Equip, T::Nothing, P::Nowhere, W::Target},
    {UpdatePlayerPowerUI, T::Nothing, P::Nowhere, W::Target},
    {EarnResource, T::Resource, P::Nowhere},
};

// With Recruit and Login swapped, row 5 would hold Login while GameActionType(5) is Recruit, and
// the build stops.
consteval bool HasEachDeed()
{
    for (size_t i = 0; i < std::size(KINDS); i++)
        if (KINDS[i].deed != GameActionType(i))
            return false;
    // The loop sees only rows that exist; this catches a deed added at the end of the enumeration
    // without one.
    return std::size(KINDS) == PlacesFor<GameActionType>();
}
static_assert(HasEachDeed(), "each deed has its row, in the order of GameActionType");
}

const QuestKind& QuestKind::Of(GameActionType deed)
{
    // The index is not checked, so `deed` must be a declared enumerator.
    return KINDS[size_t(deed)];
}
