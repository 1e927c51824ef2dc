/*
 * Shows an amount as a floating number taken from the object pool.
 */
#include "game/presentation/GameplayVisualController.h"

#include "engine/drawing/WorldLabel.h"
#include "game/core/PoolManager.h"

void GameplayVisualController::DisplayDamageVisual(const std::string& key, float value, bool, Vec2 position)
{
    SceneObject& number = PoolManager::Take(key, position);
    // The sign is dropped and the amount rounded: -12.6 shows 13. Exactly zero shows no text.
    if (auto* label = number.GetInChildren<WorldLabel>())
        label->text = value == 0 ? "" : fmt::format("{}", std::lround(std::abs(value)));
}

void GameplayVisualController::DisplayDamageVisualMissed(const std::string&, Vec2) {}

void GameplayVisualController::PlayShakeScreenEffect() {}
