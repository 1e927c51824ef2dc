#pragma once

#include "game/core/Messenger.h"

class EnemyModel;

// Sent while the body is still there. Handlers may keep the model.
struct EnemyDiedMessage
{
    std::shared_ptr<::EnemyModel> EnemyModel;
};
