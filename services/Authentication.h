#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/Task.h"

#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

// The player. The same object for as long as he is signed in.
struct OnlineUser
{
    std::string id;
    std::string displayName;  // may be empty
    std::vector<std::string> providerIds;

    bool IsLinkedTo(const std::string& providerId) const;
};

// An identity provider's word for the player, for the authentication to check.
struct Credential
{
    std::string providerId;
    std::string identityToken;
    std::string rawNonce;  // its hash went to the provider; empty when none did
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
    virtual Task<User> SignIn(Credential credential) = 0;  // the account of that credential, a new one the first time
    virtual Task<User> Link(Credential credential) = 0;    // the current user keeps his id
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

// Lets the player say who he is at another company.
class IdentityProvider
{
public:
    virtual ~IdentityProvider() = default;

    std::string ClientId;  // the game's, given before the first sign-in

    // None when the player gave no answer. Fails with an IdentityError.
    virtual Task<std::optional<Identity>> SignIn(std::string hashedNonce) = 0;
};
