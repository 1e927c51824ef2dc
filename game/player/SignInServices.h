#pragma once

#include "services/Authentication.h"

struct FirebaseSignInResult
{
    int32_t ResultCode = 0;  // a LogicCode
    std::string PlayerId;    // only after success, like the name
    std::string PlayerName;

    FirebaseSignInResult& WithCode(int32_t code);
    FirebaseSignInResult& SetUser(const OnlineUser& user);
};

// Three ways to sign in. Each returns a code for every outcome and never throws. The log never shows who the player is.

class FirebaseGuestService
{
public:
    // The user who is signed in, of whatever kind; else a new user without a name.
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
// 32 random characters. The provider only sees their hash, so its answer is valid for this one sign-in.
std::string GenerateRawNonce();
}
