#pragma once

#include "game/core/GameStateMessages.h"
#include "game/gameplay/MapArea.h"
#include "game/gameplay/MapManager.h"

enum class ChallengeType : int32_t;
struct UserHeroFragmentData;

// Where a trial is fought: a floor of a dungeon, the top of a tower, the vault.
class ChallengeFloor : public MapArea
{
public:
    std::vector<Vec2> HeroFloorStandPositions() const { return TransformUtility::ToWorld(Object(), _heroPoints); }
    std::vector<Vec2> OpponentHeroFloorStandPositions() const
    {
        return TransformUtility::ToWorld(Object(), _opponentPoints);
    }

    using MapArea::SpawnEntitiesAsync;

    FIELDS_OF(MapArea, _heroPoints, _opponentPoints)

private:
    std::vector<Vec2> _heroPoints, _opponentPoints;  // from its lower left corner
};

// Base of all trials' maps: there is one floor at a time, and the team comes to its points. A trial that can't
// begin leads home.
class ChallengeMapManager : public MapManager
{
public:
    void HandleDataLoaded(CancelToken token) override;
    std::vector<std::string> GetActiveMapAreaIds() const override { return {_floor->Id()}; }

    // All who belong here have come: from now on it can be won.
    bool IsLoaded() const { return _isLoaded; }

protected:
    using Team = std::vector<std::shared_ptr<UserHeroFragmentData>>;

    virtual Task<> LoadAsync(CancelToken token) = 0;
    void SetLoaded(GameStateEventType message);

    ChallengeFloor& Floor() const { return *_floor; }
    void LoadFloor(const std::string& key, const std::string& id);  // in place of the last one
    static Task<> HoldWhileCovered(CancelToken token);              // nobody fights before the player sees it
    Task<> SpawnHeroesAsync(Team team, std::vector<Vec2> points, CancelToken token);

    // Of those chosen for this challenge; the first leads.
    static Team GetTeamOnChallenge(ChallengeType challengeType, int32_t challengeModeId);

    // The next of these points, beginning anywhere.
    class Places
    {
    public:
        explicit Places(std::vector<Vec2> points);
        Vec2 Next() { return _points[_next++ % _points.size()]; }

    private:
        std::vector<Vec2> _points;
        size_t _next = 0;
    };

private:
    Task<> Begin(CancelToken token);

    Ref<ChallengeFloor> _floor;
    bool _isLoaded = false;
};
