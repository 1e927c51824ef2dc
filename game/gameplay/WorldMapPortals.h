#pragma once

#include "engine/objects/SceneObject.h"
#include "game/entities/CharacterModel.h"

// The team's journeys across the valley: through the pair of portals between the team's place and the village, and
// between the portals that the player has built. Only the place of the pair's outer portal is saved.
class WorldMapPortals
{
public:
    // Puts one portal at that point, in place of an earlier one, and makes sure that the other stands in the village.
    void SpawnOutAndInBasePortalGates(Vec2 point);

    SceneObject* OutBasePortal() const { return _outBasePortalObject.Get(); }
    SceneObject* InBasePortal() const { return _inBasePortalObject.Get(); }

    // Whether the place is near the outer portal while the team is far away: no enemy respawns there, because the team
    // will come back that way.
    bool IsLeftInPeace(Vec2 place) const;

    Task<> RunTeleportToOutBaseAsync(bool isLastTime, CancelToken token);  // then the pair of portals disappears
    Task<> RunTeleportToPositionAsync(Vec2 position, CancelToken token);

private:
    void RemovePortals();

    UseRef<SceneObject> _outBasePortalObject, _inBasePortalObject;
};
