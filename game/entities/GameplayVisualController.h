#pragma once

#include "game/core/ResourceData.h"
#include "game/core/Singleton.h"
#include "game/entities/RewardVisuals.h"

struct EquipmentData;

// All that floats or drops in a play scene: numbers, rewards, the banner of a new level. The calls return at once. When
// too many numbers are shown, the oldest makes room.
class GameplayVisualController : public SceneSingleton<GameplayVisualController>
{
public:
    using Action = std::function<void()>;

    // Numbers. Negative amounts were lost, positive ones healed.
    void DisplayDamageVisual(std::string_view damageVisualKey, int32_t damageValue, bool isCrit, Vec2 spawnPosition);
    void DisplayDamageVisualMissed(std::string_view damageVisualKey, Vec2 spawnPosition);
    void DisplayExpVisual(const ResourceData& resourceData, Vec2 spawnPosition, Action onCollectResource);
    void DisplayKillStreakBonusVisual(std::string_view killStreakBonusVisualKey, Vec2 spawnPosition);

    // A reward that drops and is owned at once: `onCollectResource` runs when its number shows, and answers that
    // number.
    void DisplayRewardVisual(const ResourceData& resourceData, Vec2 spawnPosition,
                             std::function<int64_t()> onCollectResource, bool isDynamic = false);
    void DisplayRewardEquipmentVisual(const EquipmentData& equipmentData, Vec2 spawnPosition, Action onCollectResource,
                                      bool isDynamic = false);

    // A reward that lies on the ground until its OnCollect is called.
    RewardResourceHoldVisual& DisplayRewardHoldVisual(const ResourceData& resourceData, Vec2 spawnPosition,
                                                      Action onCollectResource, bool isDynamic = false);
    RewardResourceHoldVisual& DisplayGoldHoldVisual(Vec2 spawnPosition, Action onCollectResource,
                                                    bool isDynamic = false);
    RewardResourceHoldVisual& DisplayRewardEquipmentHoldVisual(const EquipmentData& equipmentData, Vec2 spawnPosition,
                                                               Action onCollectResource, bool isDynamic = false);

    Task<> DisplayLevelUp(int32_t level);
    Task<> PlayShakeScreenEffectAsync();  // stops the game and the player's input meanwhile

    FIELDS_OF(SceneSingleton, _maxExpVisualsNumber)

protected:
    void OnCreated() override;

private:
    bool IsNumberAt(Vec2 place) const;
    Vec2 FreePlace(Vec2 at) const;  // where a number can be read; the topmost line when all are taken

    int32_t _maxExpVisualsNumber = 50;
    std::vector<UseRef<DamageVisual>> _damageVisuals;  // the oldest first
    std::vector<UseRef<ExpVisual>> _expVisuals;
};
