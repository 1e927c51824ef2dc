#pragma once

#include "services/Authentication.h"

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
