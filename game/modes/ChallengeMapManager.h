#pragma once

#include "game/core/GameStateMessages.h"
#include "game/gameplay/MapArea.h"
#include "game/gameplay/MapManager.h"

enum class ChallengeType : int32_t;
struct UserHeroFragmentData;

// The place of a trial: a floor of a dungeon, the top of a tower, the vault.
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
    std::vector<Vec2> _heroPoints, _opponentPoints;  // from the floor's lower left corner
};

// Base of all trials' maps. There is one floor at a time, and the team starts at the floor's points. If a trial can't
// begin, the player returns to the world map.
class ChallengeMapManager : public MapManager
{
public:
    void HandleDataLoaded() override;
    std::vector<std::string> GetActiveMapAreaIds() const override { return {_floor->Id()}; }

    // Whether all enemies have appeared, so that the trial can be won.
    bool IsLoaded() const { return _isLoaded; }

protected:
    using Team = std::vector<std::shared_ptr<UserHeroFragmentData>>;

    virtual Task<> LoadAsync() = 0;
    void SetLoaded(GameStateEventType message);

    ChallengeFloor& Floor() const { return *_floor; }
    void LoadFloor(const std::string& key, const std::string& id);  // replaces the present floor
    Task<> SpawnHeroesAsync(Team team, std::vector<Vec2> points);

    // The heroes chosen for this challenge; the first one leads.
    static Team GetTeamOnChallenge(ChallengeType challengeType, int32_t challengeModeId);

    // Gives the points one after the other, from a random one on.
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
    Task<> Begin();

    Ref<ChallengeFloor> _floor;
    bool _isLoaded = false;
};
