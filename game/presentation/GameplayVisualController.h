#pragma once

#include "game/core/Singleton.h"

// What floats and drops in a play scene: numbers, rewards, the banner of a new level. None of it waits for anything.
class GameplayVisualController : public SceneSingleton<GameplayVisualController>
{
public:
    // Negative amounts were lost, positive ones healed.
    static void DisplayDamageVisual(const std::string& key, float value, bool isCrit, Vec2 position);
    static void DisplayDamageVisualMissed(const std::string& key, Vec2 position);

    void PlayShakeScreenEffect();
};
