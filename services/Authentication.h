#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/Task.h"

#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

// The signed-in player. It stays the same object until another user signs in.
struct OnlineUser
{
    std::string id;
    std::string displayName;  // may be empty
    std::vector<std::string> providerIds;

    bool IsLinkedTo(const std::string& providerId) const;
};

// An identity provider's proof of who the player is, which Authentication checks.
struct Credential
{
    std::string providerId;
    std::string identityToken;
    std::string rawNonce;  // the provider got its hash; empty if it got none
    std::string authorisationCode;
};

struct AuthenticationError : std::runtime_error
{
    enum Number {
        Failure = 1,
        InvalidCredential = 4,
        CredentialAlreadyInUse = 10,
        ProviderAlreadyLinked = 15,
        NetworkRequestFailed = 19,
        NoSignedInUser = 24
    };
    int32_t number;

    AuthenticationError(int32_t number, const std::string& reason) : std::runtime_error(reason), number(number) {}
};

// The accounts of the game. The signed-in user stays signed in on this device from run to run.
class Authentication
{
public:
    using User = std::shared_ptr<const OnlineUser>;

    static constexpr const char* GUEST = "anonymous";
    static constexpr const char* GOOGLE = "google.com";
    static constexpr const char* APPLE = "apple.com";
    static constexpr const char* FACEBOOK = "facebook.com";

    virtual ~Authentication() = default;

    Event<> StateChanged;

    virtual User CurrentUser() = 0;  // empty when nobody is signed in

    // All fail with an AuthenticationError.
    virtual Task<User> SignInAnonymously() = 0;
    virtual Task<User> SignIn(Credential credential) = 0;  // to the credential's account, which is new the first time
    virtual Task<User> Link(Credential credential) = 0;    // adds the credential to the current account
};

struct Identity
{
    std::string token;
    std::string authorisationCode;
};

struct IdentityError : std::runtime_error
{
    enum Status {
        NotConnected = 1,
        Cancelled,
        Interrupted,
        InvalidAccount,
        Timeout,
        DeveloperError,
        InternalError,
        NetworkError,
        OtherError
    };
    int32_t status;

    IdentityError(int32_t status, const std::string& reason) : std::runtime_error(reason), status(status) {}
};

// Lets the player sign in with another company's account.
class IdentityProvider
{
public:
    virtual ~IdentityProvider() = default;

    std::string ClientId;  // the game's id at the provider; must be set before the first sign-in

    // None when the player gave no answer. Fails with an IdentityError.
    virtual Task<std::optional<Identity>> SignIn(std::string hashedNonce) = 0;
};
