/*
 * Ties each component type of the trials to a text name in the registry. The entries don't depend
 * on each other and stand in alphabetical order, and each name repeats the type's or alias's own.
 * The name is a plain string that the compiler can't check against the type, so a typo still
 * compiles.
 */
#include "engine/objects/Registry.h"
#include "game/screens/trials/ChallengeAttempts.h"
#include "game/screens/trials/ChallengeModal.h"
#include "game/screens/trials/DungeonMapScreen.h"
#include "game/screens/trials/DungeonPortalModal.h"
#include "game/screens/trials/GoldenChallengeSelectModal.h"
#include "game/screens/trials/HeroSelectionChallengeModal.h"
#include "game/screens/trials/TowerTrialChallengeSelectFloorModal.h"
#include "game/screens/trials/TowerTrialChallengeSelectModeModal.h"
#include "game/screens/trials/TrialResultModal.h"
#include "game/screens/trials/TrialWindowNavigators.h"

void RegisterTrialScreens()
{
    Components::Register<ChallengeAttempts>("ChallengeAttempts");
    Components::Register<ChallengeItemElement>("ChallengeItemElement");
    Components::Register<ChallengeModal>("ChallengeModal");
    Components::Register<DungeonMapScreen>("DungeonMapScreen");
    Components::Register<DungeonPortalModal>("DungeonPortalModal");
    Components::Register<DungeonPortalSelectModal>("DungeonPortalSelectModal");
    Components::Register<DungeonScrollElementItem>("DungeonScrollElementItem");
    // The container and the row are aliases of shared list templates, filled in with
    // DungeonScrollData. They are registered under the alias's name, which keeps them apart from
    // the tower's lists, made from the same templates.
    Components::Register<DungeonScrollElementItemsContainer>("DungeonScrollElementItemsContainer");
    Components::Register<DungeonScrollElementItemsRow>("DungeonScrollElementItemsRow");
    Components::Register<DungeonWindowNavigator>("DungeonWindowNavigator");
    Components::Register<GoldenChallengeMapScreen>("GoldenChallengeMapScreen");
    Components::Register<GoldenChallengeSelectModal>("GoldenChallengeSelectModal");
    Components::Register<GoldenChallengeWindowNavigator>("GoldenChallengeWindowNavigator");
    // One entry serves both the tower and the golden challenge, as the modal data says which one
    // the team is for.
    Components::Register<HeroSelectionChallengeModal>("HeroSelectionChallengeModal");
    // KillStreak derives from Component and so has an entry, while FloorShares is a plain class
    // and has none.
    Components::Register<KillStreak>("KillStreak");
    Components::Register<RewardDungeonModal>("RewardDungeonModal");
    Components::Register<TowerTrialChallengeFloorElementItem>("TowerTrialChallengeFloorElementItem");
    Components::Register<TowerTrialChallengeFloorElementItemsContainer>(
        "TowerTrialChallengeFloorElementItemsContainer");
    Components::Register<TowerTrialChallengeFloorElementItemsRow>("TowerTrialChallengeFloorElementItemsRow");
    Components::Register<TowerTrialChallengeMapScreen>("TowerTrialChallengeMapScreen");
    Components::Register<TowerTrialChallengeModeItemElement>("TowerTrialChallengeModeItemElement");
    Components::Register<TowerTrialChallengeSelectFloorModal>("TowerTrialChallengeSelectFloorModal");
    Components::Register<TowerTrialChallengeSelectModeModal>("TowerTrialChallengeSelectModeModal");
    Components::Register<TowerTrialChallengeWindowNavigator>("TowerTrialChallengeWindowNavigator");
    Components::Register<TrialResultModal>("TrialResultModal");
}
