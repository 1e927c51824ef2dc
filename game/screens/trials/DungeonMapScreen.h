/*
 * Declares the dungeon's variant of the trial screen. It overrides the hooks for victory, leaving
 * and state changes, and adds its own subscription to enemy deaths, from which the drops come.
 */
#pragma once

#include "game/core/Messenger.h"
#include "game/screens/trials/FloorShares.h"
#include "game/screens/trials/KillStreak.h"
#include "game/screens/trials/TrialScreen.h"

struct EnemyDiedMessage;

// The screen in a dungeon: the floor, the gold and the streak. It also drops the rewards for beaten enemies.
class DungeonMapScreen : public TrialScreen
{
public:
    Task<> Initialize(std::shared_ptr<ScreenData> screenData) override;
    Task<> Cleanup() override;
    // Empty unless the player came by a scroll.
    std::string QuitWarning() const override;

    FIELDS_OF(TrialScreen, _floorText, _collectedGoldText, _nextFloorBar, _nextFloorFillImage, _killStreak)

protected:
    GameStateEventType VictoryEvent() const override { return GameStateEventType::DungeonCompleted; }
    const char* LeaveWarning() const override;
    void OnGameStateChanged(const GameStateChangedMessage& message) override;

private:
    // Does nothing if the dungeon has no row.
    void OnEnemyDied(const EnemyDiedMessage& message);
    void DropByChance(Vec2 position);
    void DropBonus(const ResourceData& bonus, Vec2 position);
    void Drop(const ResourceData& reward, Vec2 position);
    void ShowFloor();
    void ShowNextFloorBar();

    Ref<Label> _floorText, _collectedGoldText;
    Ref<SceneObject> _nextFloorBar;
    Ref<Image> _nextFloorFillImage;
    Ref<KillStreak> _killStreak;

    RowRef<DungeonRewardConfigItem> _dungeon;  // none: the dungeon has no rewards
    // Replaced when a floor is loaded and drawn from with each kill.
    FloorShares _floorShares;
    // Starts at 0 with each screen and only feeds the gold label.
    int64_t _countNumberGoldForShowUI = 0;
    // Taken in Initialize and given back in Cleanup.
    MessageRegistry _enemyDiedMessageRegistry;
};
