#pragma once

#include "game/player/AccountData.h"
#include "game/player/SignInServices.h"

struct LoginInbound
{
    int32_t AuthMethod = 0;
};

struct LoginOutbound
{
    int32_t ResultCode = 0;  // a LogicCode
    std::string PlayerId;    // only after success, like the name
    std::string PlayerName;
    int32_t AuthMethod = 0;  // the method that was used in the end
};

// All signing in goes through here. The caller decides what to do with the account. Singleton::Of<LoginService>().
class LoginService
{
public:
    static constexpr int32_t GetDefaultAuthMethod() { return int32_t(AuthMethod::LOGIN_GOOGLE); }

    // LOGIN_AUTO tries the default method, and then signs in as a guest.
    Task<LoginOutbound> Login(LoginInbound inbound);
    Task<LoginOutbound> Login(int32_t authMethod);
};
