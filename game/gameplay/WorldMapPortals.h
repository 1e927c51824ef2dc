#pragma once

#include "engine/objects/SceneObject.h"
#include "game/entities/CharacterModel.h"

// The team's journeys across the valley: through the two portals between its place on the map and the village, and
// between the portals it has built. The pair is saved by the place of the one outside.
class WorldMapPortals
{
public:
    // Puts one portal at that point, in place of an earlier one, and the other into the village unless it is there
    // already.
    void SpawnOutAndInBasePortalGates(Vec2 point);

    SceneObject* OutBasePortal() const { return _outBasePortalObject.Get(); }
    SceneObject* InBasePortal() const { return _inBasePortalObject.Get(); }

    // Whether the place is beside the portal by which the player will come back: nobody appears there meanwhile.
    bool IsLeftInPeace(Vec2 place) const;

    Task<> RunTeleportToInBaseAsync(CancelToken token);
    Task<> RunTeleportToOutBaseAsync(CancelToken token);  // the portals have served
    Task<> RunTeleportToPositionAsync(Vec2 position, CancelToken token);

private:
    void RemovePortals();

    UseRef<SceneObject> _outBasePortalObject, _inBasePortalObject;
    bool _isTravelling = false;
};
