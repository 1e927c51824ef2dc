/*
 * Declares messages for the Messenger; only the cheat code one carries a value.
 */
#pragma once

#include "game/core/Messenger.h"

struct FetchRemoteConfigSuccess
{
};

struct FirebaseInitializedMessage
{
};

struct EnableCheatCodeMessage
{
    bool IsEnable;
};
