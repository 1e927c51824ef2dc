#pragma once

#include "engine/base/Enum.h"

// How the player signed in; 1 and above are accounts of an identity provider.
ENUM(AuthMethod, NOT_LOGIN = -2, LOGIN_AUTO = -1, LOGIN_GUEST = 0, LOGIN_GOOGLE = 10, BINDING_GOOGLE = 11,
     LOGIN_APPLE = 20, BINDING_APPLE = 21, LOGIN_FACEBOOK = 30, BINDING_FACEBOOK = 31)
