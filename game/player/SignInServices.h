#pragma once

#include "engine/base/Enum.h"
#include "services/Authentication.h"

ENUM(AuthMethod, NOT_LOGIN = -2, LOGIN_AUTO = -1, LOGIN_GUEST = 0, LOGIN_GOOGLE = 10, BINDING_GOOGLE = 11,
     LOGIN_APPLE = 20, BINDING_APPLE = 21, LOGIN_FACEBOOK = 30, BINDING_FACEBOOK = 31)

struct FirebaseSignInResult
{
    int32_t ResultCode = 0;  // a LogicCode
    std::string PlayerId;    // only on success, like the name
    std::string PlayerName;

    FirebaseSignInResult& WithCode(int32_t code);
    FirebaseSignInResult& SetUser(const OnlineUser& user);
};

// Three ways to an account. Each answers every outcome with a code and never fails. Nothing that tells who the player
// is goes to the log.

class FirebaseGuestService
{
public:
    // The current user, whoever that is, else a new one without a name.
    Task<FirebaseSignInResult> LoginGuest();
};

class FirebaseGoogleService
{
public:
    Task<FirebaseSignInResult> LoginGoogle(int32_t authMethod, std::string googleWebClientId);
};

class FirebaseAppleService
{
public:
    Task<FirebaseSignInResult> LoginApple(int32_t authMethod);
};

namespace FirebaseAppleUtils
{
// 32 characters that can't be guessed. The company sees only their hash, so its answer is good for this one sign-in.
std::string GenerateRawNonce();
}
