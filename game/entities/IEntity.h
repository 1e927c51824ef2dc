#pragma once

#include "engine/base/Math.h"

// Anything that stands on the battlefield: heroes, enemies, bosses, trees and crystals. Keep others in a UseRef.
class IEntity
{
public:
    virtual ~IEntity() = default;

    virtual Vec2 Position() const = 0;
    virtual bool IsActive() const = 0;
    virtual void SetActive(bool isActive) = 0;
    virtual void SetAnimationUnscaled(bool isUnscaled) = 0;  // so that it moves while the game is paused
};
