/*
 * Signs the player in by the requested method. The public entry turns LOGIN_AUTO into a concrete
 * method, and the overload taking a number calls FirebaseManager and packs its answer together
 * with the method used.
 */
#include "game/player/LoginService.h"

#include "game/core/GameConfig.h"
#include "game/core/LogicCode.h"
#include "game/player/FirebaseManager.h"

Task<LoginOutbound> LoginService::Login(LoginInbound inbound)
{
    bool isAutomatic = inbound.AuthMethod == int32_t(AuthMethod::LOGIN_AUTO);
    int32_t method = isAutomatic ? GetDefaultAuthMethod() : inbound.AuthMethod;
    LoginOutbound result = co_await Login(method);
    Log::Info("[LOGIN] Login authMethod: {}, result: {}", method, result.ResultCode);
    // Only an automatic login falls back to guest; a method the player chose returns its failure.
    if (isAutomatic && result.ResultCode != 0)
    {
        method = int32_t(AuthMethod::LOGIN_GUEST);
        result = co_await Login(method);
        Log::Info("[LOGIN] Login authMethod: {}, result: {}", method, result.ResultCode);
    }
    co_return result;
}

Task<LoginOutbound> LoginService::Login(int32_t authMethod)
{
    auto& online = FirebaseManager::Instance();
    FirebaseSignInResult result;
    switch (AuthMethod(authMethod))
    {
    case AuthMethod::LOGIN_GUEST:
        result = co_await online.LoginGuest();
        break;
    case AuthMethod::LOGIN_GOOGLE:
    // Binding shares the call with login; `authMethod` is passed on to tell them apart.
    case AuthMethod::BINDING_GOOGLE:
        result = co_await online.LoginGoogle(authMethod, GameConfig::Instance().googleWebClientId);
        break;
    case AuthMethod::LOGIN_APPLE:
    case AuthMethod::BINDING_APPLE:
        result = co_await online.LoginApple(authMethod);
        break;
    // LOGIN_AUTO would end here as well, so it has to be resolved before this overload is called.
    default:
        Log::Error("[LOGIN] Login {} is not implemented", authMethod);
        co_return LoginOutbound{.ResultCode = int32_t(LogicCode::FAILED)};
    }
    co_return LoginOutbound{result.ResultCode, result.PlayerId, result.PlayerName, authMethod};
}
