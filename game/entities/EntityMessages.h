#pragma once

#include "engine/base/Math.h"
#include "game/core/Messenger.h"
#include "game/core/ResourceData.h"

class EnemyModel;
class HeroModel;
class ObjectModel;

// Sent while the body is still there. Handlers may keep the models.

struct HeroDiedMessage
{
    std::shared_ptr<::HeroModel> HeroModel;
};

struct EnemyDiedMessage
{
    std::shared_ptr<::EnemyModel> EnemyModel;
};

struct ObjectDestroyedMessage
{
    std::shared_ptr<::ObjectModel> ObjectModel;
};

struct ResourceDropHoldMessage
{
    ::ResourceData ResourceData;
    Vec2 InitPosition;
};
