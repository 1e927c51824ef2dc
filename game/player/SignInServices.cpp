/*
 * Signs the player in as a guest, with Google or with Apple, and turns each outcome into a
 * FirebaseSignInResult. The Google and Apple paths first make sure that there is a user if an
 * account is to be linked, then get an identity from the provider, and hand its token to Enter,
 * which signs in or links. Exceptions end in the catch block of each method, where ToLogicCode
 * logs them and picks a code. After success ResultCode keeps its initial 0.
 */
#include "game/player/SignInServices.h"

#include "game/core/HashService.h"
#include "game/core/LogicCode.h"
#include "game/player/AccountData.h"
#include "services/OnlineServices.h"

namespace
{
constexpr size_t APPLE_NONCE_LENGTH = 32;
// These are 64 different characters. One that stood here twice would turn up twice as often in a
// nonce.
constexpr std::string_view NONCE_ALPHABET = "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";

// The result code of the error that is being handled; call this only in a catch block. Also logs the error.
int32_t ToLogicCode(const char* provider)
{
    try
    {
        // Throws the current exception again, so that the clauses below can sort it by type.
        // Without a current exception this would end the program. The clause for std::exception
        // must stay last, since it also takes derived types.
        throw;
    }
    catch (const IdentityError& error)
    {
        Log::Error("{} sign-in failed with status {}: {}", provider, error.status, error.what());
        // The provider's status is added to the base code: status 5 gives LOGIN_GOOGLE_FAILED + 5.
        return int32_t(LogicCode::LOGIN_GOOGLE_FAILED) + error.status;
    }
    catch (const AuthenticationError& error)
    {
        Log::Error("{} sign-in failed with error {}: {}", provider, error.number, error.what());
        return int32_t(LogicCode::BINDING_FAILED) + error.number;
    }
    catch (const std::exception& error)
    {
        Log::Error("{} sign-in failed: {}", provider, error.what());
        return int32_t(LogicCode::FAILED);
    }
}

// Throws when there are no services, so call it inside the callers' try blocks, where this becomes
// the code FAILED.
Authentication& Accounts()
{
    auto& accounts = OnlineServices::Instance().authentication;
    return accounts ? *accounts : throw std::runtime_error("there are no online services");
}

// Signs in or links, depending on the method; none when the method belongs to another provider.
Task<Authentication::User> Enter(int32_t authMethod, AuthMethod login, AuthMethod binding, Credential credential)
{
    if (authMethod == int32_t(login))
        co_return co_await Accounts().SignIn(std::move(credential));
    if (authMethod == int32_t(binding))
        co_return co_await Accounts().Link(std::move(credential));
    // The callers turn this into BINDING_FAILED. The method is only compared here, after the
    // provider has already answered.
    co_return nullptr;
}
}

FirebaseSignInResult& FirebaseSignInResult::WithCode(int32_t code)
{
    ResultCode = code;
    return *this;
}

FirebaseSignInResult& FirebaseSignInResult::SetUser(const OnlineUser& user)
{
    PlayerId = user.id;
    PlayerName = user.displayName;
    return *this;
}

Task<FirebaseSignInResult> FirebaseGuestService::LoginGuest()
{
    FirebaseSignInResult result;
    try
    {
        auto user = Accounts().CurrentUser();
        if (!user)
            user = co_await Accounts().SignInAnonymously();
        result.SetUser(*user);
    }
    catch (const std::exception&)
    {
        result.WithCode(ToLogicCode("guest"));
    }
    co_return result;
}

Task<FirebaseSignInResult> FirebaseGoogleService::LoginGoogle(int32_t authMethod, std::string googleWebClientId)
{
    FirebaseSignInResult result;
    try
    {
        // Linking needs a user to link to, so this is settled before the provider is asked for
        // anything.
        if (!Accounts().CurrentUser() && authMethod == int32_t(AuthMethod::BINDING_GOOGLE))
            co_return result.WithCode(int32_t(LogicCode::PLAYER_NOT_LOGIN));
        auto& provider = OnlineServices::Instance().googleSignIn;
        // The catch block below logs this and returns FAILED, as for other errors without a
        // number.
        if (!provider)
            throw std::runtime_error("it is not offered here");
        if (provider->ClientId.empty())  // the first id stays for the whole run
            provider->ClientId = googleWebClientId;
        auto identity = co_await provider->SignIn("");
        if (!identity)
            co_return result.WithCode(int32_t(LogicCode::LOGIN_GOOGLE_FAILED));
        auto user = co_await Enter(authMethod, AuthMethod::LOGIN_GOOGLE, AuthMethod::BINDING_GOOGLE,
                                   {.providerId = Authentication::GOOGLE, .identityToken = identity->token});
        if (!user)
            co_return result.WithCode(int32_t(LogicCode::BINDING_FAILED));
        result.SetUser(*user);
    }
    catch (const std::exception&)
    {
        result.WithCode(ToLogicCode("Google"));
    }
    co_return result;
}

Task<FirebaseSignInResult> FirebaseAppleService::LoginApple(int32_t authMethod)
{
    FirebaseSignInResult result;
    try
    {
        if (!Accounts().CurrentUser() && authMethod == int32_t(AuthMethod::BINDING_APPLE))
            co_return result.WithCode(int32_t(LogicCode::PLAYER_NOT_LOGIN));
        auto& provider = OnlineServices::Instance().appleSignIn;
        if (!provider)
            throw std::runtime_error("it is not offered here");
        // Both forms are needed: the provider gets the hash, and the credential below carries the
        // raw text, so that the account service can hash it and compare it with the token.
        std::string nonce = FirebaseAppleUtils::GenerateRawNonce();
        auto identity = co_await provider->SignIn(Singleton::Of<HashService>().Hash(nonce));
        if (!identity)
            co_return result.WithCode(int32_t(LogicCode::FAILED));
        auto user = co_await Enter(authMethod, AuthMethod::LOGIN_APPLE, AuthMethod::BINDING_APPLE,
                                   {Authentication::APPLE, identity->token, nonce, identity->authorisationCode});
        if (!user)
            co_return result.WithCode(int32_t(LogicCode::BINDING_FAILED));
        result.SetUser(*user);
    }
    catch (const std::exception&)
    {
        // Called for its log line only; the code that it returns is dropped.
        ToLogicCode("Apple");
        result.WithCode(int32_t(LogicCode::FAILED));  // this provider's errors have no codes of their own
    }
    co_return result;
}

// Skips bytes beyond the alphabet, so that all characters are equally likely.
std::string FirebaseAppleUtils::GenerateRawNonce()
{
    std::string nonce;
    // A byte fits if it is below 64, which is one in four: 10 gives "A", 200 is skipped. A round
    // of 16 bytes thus adds about 4 characters, and some 8 rounds fill the nonce. The size is
    // checked for each byte too, because a round can overshoot the length.
    while (nonce.size() < APPLE_NONCE_LENGTH)
        for (unsigned char byte : Crypto::RandomBytes(16))
            if (byte < NONCE_ALPHABET.size() && nonce.size() < APPLE_NONCE_LENGTH)
                nonce += NONCE_ALPHABET[byte];
    return nonce;
}
