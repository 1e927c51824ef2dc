/*
 * Drives sign-in through LoginService and the online services of the Online fixture, waiting for
 * each task with Await. The tests go from result codes and linking, over failing providers and
 * single-use credentials, to progress that returns to an emptied device. Providers sit in
 * replaceable slots of OnlineServices, so a test can put a failing one in place. The last test
 * depends on its order: the player is loaded, signed in and given the account's id before saving.
 */
#include "engine/base/Crypto.h"
#include "game/player/LoginService.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/PlayerService.h"
#include "game/player/SettingsData.h"

#include "tests/game/player/Online.h"

namespace
{
// Fails with the given status; for status 0 it returns no identity instead.
struct BrokenProvider : IdentityProvider
{
    int32_t status;
    explicit BrokenProvider(int32_t status) : status(status) {}
    Task<std::optional<Identity>> SignIn(std::string) override
    {
        // The co_return below makes this a coroutine on both paths, so the exception goes to the
        // task's promise instead of straight out of the call.
        if (status != 0)
            throw IdentityError(status, "no luck");
        co_return std::nullopt;
    }
};

struct SignInTest : testing::Test, Online
{
    LoginOutbound Login(AuthMethod method)
    {
        return Await(Singleton::Of<LoginService>().Login(LoginInbound{int32_t(method)}));
    }
};
}

TEST_F(SignInTest, SignsInAndLinksAndSaysWhatWentWrong)
{
    EXPECT_EQ(Login(AuthMethod::BINDING_GOOGLE).ResultCode, 11) << "nobody is signed in yet";
    auto guest = Login(AuthMethod::LOGIN_GUEST);
    EXPECT_EQ(guest.ResultCode, 0);
    EXPECT_FALSE(guest.PlayerId.empty());
    // Linking keeps the account: the guest's id stays and Google becomes a second way into it.
    EXPECT_EQ(Login(AuthMethod::BINDING_GOOGLE).PlayerId, guest.PlayerId);
    EXPECT_TRUE(FirebaseManager::Instance().IsGoogleBound());
    EXPECT_FALSE(FirebaseManager::Instance().IsAppleBound());
    // Linking the same provider a second time is refused with a code of its own.
    EXPECT_EQ(Login(AuthMethod::BINDING_GOOGLE).ResultCode, 1115);
    EXPECT_EQ(Login(AuthMethod::LOGIN_GUEST).PlayerId, guest.PlayerId) << "the current user, whoever that is";

    auto other = Login(AuthMethod::LOGIN_APPLE);
    EXPECT_EQ(other.ResultCode, 0);
    EXPECT_NE(other.PlayerId, guest.PlayerId);
    // This Google identity already belongs to the guest's account, so it can't be linked to the
    // Apple one, and no player id is returned.
    auto taken = Login(AuthMethod::BINDING_GOOGLE);
    EXPECT_EQ(taken.ResultCode, 1110);
    EXPECT_EQ(taken.PlayerId, "");
    // The refused link has moved nothing: Google still leads to the first account.
    EXPECT_EQ(Login(AuthMethod::LOGIN_GOOGLE).PlayerId, guest.PlayerId);
    EXPECT_EQ(Login(AuthMethod::LOGIN_FACEBOOK).ResultCode, 1);
    // Four logins above fail but three errors are expected, so not every refusal is logged.
    EXPECT_EQ(TakeErrors().size(), 3u);
}

TEST_F(SignInTest, AFailingProviderHasItsCodeAndTheAutomaticWayEndsAsGuest)
{
    auto& services = OnlineServices::Instance();
    // A provider's status s comes out as 1000 + s, so 2 gives 1002; a missing identity gives plain
    // 1000.
    for (auto [status, code] : {std::pair(2, 1002), {9, 1009}, {0, 1000}})
    {
        services.googleSignIn = std::make_unique<BrokenProvider>(status);
        auto result = Login(AuthMethod::LOGIN_GOOGLE);
        EXPECT_EQ(result.ResultCode, code);
        EXPECT_EQ(result.AuthMethod, 10);
    }
    // Google is still the provider that returns no identity, left from the last round of the loop.
    auto result = Login(AuthMethod::LOGIN_AUTO);
    EXPECT_EQ(result.ResultCode, 0);
    EXPECT_EQ(result.AuthMethod, 0);

    for (int status : {0, 2})
    {
        // Unlike Google's, both kinds of Apple failure end in the same code 1.
        services.appleSignIn = std::make_unique<BrokenProvider>(status);
        EXPECT_EQ(Login(AuthMethod::LOGIN_APPLE).ResultCode, 1);
    }
    TakeErrors();
}

TEST_F(SignInTest, AnIdentityCountsOnceAndOnlyForWhoAskedForIt)
{
    auto& services = OnlineServices::Instance();
    auto code = [&](Credential credential)
    {
        try
        {
            Await(services.authentication->SignIn(credential));
            return 0;
        }
        catch (const AuthenticationError& error)
        {
            return error.number;
        }
    };
    auto identity = *Await(services.googleSignIn->SignIn(""));
    EXPECT_EQ(code({Authentication::GOOGLE, identity.token}), 0);
    EXPECT_EQ(code({Authentication::GOOGLE, identity.token}), AuthenticationError::InvalidCredential);
    // A fresh token, so that the refusal can only come from naming the wrong provider and not from
    // using a token twice.
    identity = *Await(services.googleSignIn->SignIn(""));
    EXPECT_EQ(code({Authentication::APPLE, identity.token}), AuthenticationError::InvalidCredential);
    // The provider gets the hash of the nonce and the credential carries the raw value;
    // "another's" doesn't hash to what was asked for.
    identity = *Await(services.appleSignIn->SignIn(Crypto::Sha256("mine")));
    EXPECT_EQ(code({Authentication::APPLE, identity.token, "another's"}), AuthenticationError::InvalidCredential);

    // The pattern leaves out the capital W, which a single draw could easily miss; fifty draws of
    // 32 characters make it show.
    for (int i = 0; i < 50; i++)
        EXPECT_THAT(FirebaseAppleUtils::GenerateRawNonce(), testing::MatchesRegex("[-._a-zA-VX-Z0-9]{32}"));
}

TEST_F(SignInTest, TheAccountBringsProgressBackToAnEmptyDevice)
{
    auto& service = Singleton::Of<PlayerService>();
    auto begin = [&]
    {
        service.Init();
        service.LoadPlayerFromLocal();
    };
    begin();
    auto account = Login(AuthMethod::LOGIN_GOOGLE);
    service.FillPlayerId(account.PlayerId, account.AuthMethod);
    // More than 32 bits can hold, so a narrowing anywhere on the way to the account and back would
    // show.
    service.Player.BasicInfo->resourcesDictionary[0] = 5'000'000'000;
    service.Player.Setting->hasEnableMusic = false;
    Await(service.Save(true, true));

    Json setting = *Await(FirebaseManager::Instance().GetDocument("player_setting", account.PlayerId));
    EXPECT_EQ(setting, Json({{"_id", account.PlayerId}, {"music", false}, {"sfx", true}, {"language", ""}}));

    StartServices();
    EXPECT_EQ(FirebaseManager::Instance().GetPlayerId(), account.PlayerId) << "stays signed in from run to run";

    // The sign-in is lost with the folder, so the progress below can only come from the account.
    LoseDataFolder();
    begin();
    EXPECT_FALSE(FirebaseManager::Instance().IsSignedIn());
    EXPECT_NE(Login(AuthMethod::LOGIN_GUEST).PlayerId, account.PlayerId);
    EXPECT_EQ(Login(AuthMethod::LOGIN_GOOGLE).PlayerId, account.PlayerId);
    Await(service.LoadFromFirestore(account.PlayerId));
    EXPECT_EQ(service.Player.BasicInfo->resourcesDictionary[0], 5'000'000'000);
    EXPECT_FALSE(service.Player.Setting->hasEnableMusic);
}
