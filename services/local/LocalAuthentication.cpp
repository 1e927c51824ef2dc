#include "services/local/LocalServices.h"

#include "engine/base/Crypto.h"
#include "engine/base/Preferences.h"
#include "engine/base/Text.h"

namespace
{
constexpr const char* SIGNED_IN_USER = "signed_in_user";  // preferences of this device
constexpr const char* SIGNED_IN_WITH = "signed_in_with";
constexpr const char* PERSON = "player";  // this computer has one player

std::string NewSecret(size_t bytes)
{
    std::string text;
    for (unsigned char byte : Crypto::RandomBytes(bytes))
        text += fmt::format("{:02x}", byte);
    return text;
}

void MakeTables(Database& file)
{
    file.Run("CREATE TABLE IF NOT EXISTS accounts (id TEXT PRIMARY KEY)");
    file.Run("CREATE TABLE IF NOT EXISTS identities (provider TEXT, person TEXT, account TEXT,"
             " PRIMARY KEY (provider, person))");
    file.Run("CREATE TABLE IF NOT EXISTS identity_tokens (hash TEXT PRIMARY KEY, provider TEXT, person TEXT,"
             " nonce TEXT)");
}

class LocalAuthentication : public Authentication
{
public:
    explicit LocalAuthentication(LocalServices::File file) : _file(std::move(file))
    {
        MakeTables(*_file);
        std::string id = Preferences::GetText(SIGNED_IN_USER);
        if (id.empty())
            return;
        // After a damaged file was replaced, the account is missing in it, but the player's progress still has this id.
        _file->Run("INSERT OR IGNORE INTO accounts VALUES (?)", {id});
        std::string providers = Preferences::GetText(SIGNED_IN_WITH);
        for (auto provider : Split(providers, ' '))
            if (!provider.empty())
                _file->Run("INSERT OR IGNORE INTO identities VALUES (?, ?, ?)", {provider, PERSON, id});
        _user = Load(id);
        Remember();
    }

    User CurrentUser() override { return _user; }

    Task<User> SignInAnonymously() override { co_return Enter(NewAccount()); }

    Task<User> SignIn(Credential credential) override
    {
        std::string person = PersonOf(credential);
        std::string account = AccountOf(credential.providerId, person);
        if (account.empty())
        {
            account = NewAccount();
            AddIdentity(credential.providerId, person, account);
        }
        co_return Enter(account);
    }

    Task<User> Link(Credential credential) override
    {
        if (!_user)
            throw AuthenticationError(AuthenticationError::NoSignedInUser, "nobody is signed in");
        if (_user->IsLinkedTo(credential.providerId))
            throw AuthenticationError(AuthenticationError::ProviderAlreadyLinked, "the user has such an identity");
        std::string person = PersonOf(credential);
        if (!AccountOf(credential.providerId, person).empty())
            throw AuthenticationError(AuthenticationError::CredentialAlreadyInUse, "the identity has an account");
        AddIdentity(credential.providerId, person, _user->id);
        _user->providerIds.push_back(credential.providerId);
        Remember();
        co_return _user;
    }

private:
    // A token counts once, and only with the nonce that it was asked for.
    std::string PersonOf(const Credential& credential)
    {
        std::string hash = Crypto::Sha256(credential.identityToken);
        auto found = _file->Run("SELECT person, nonce FROM identity_tokens WHERE hash = ? AND provider = ?",
                                {hash, credential.providerId});
        _file->Run("DELETE FROM identity_tokens WHERE hash = ?", {hash});
        std::string nonce = credential.rawNonce.empty() ? "" : Crypto::Sha256(credential.rawNonce);
        if (found.empty() || found[0][1] != nonce)
            throw AuthenticationError(AuthenticationError::InvalidCredential, "the identity can't be confirmed");
        return found[0][0];
    }

    std::string AccountOf(const std::string& provider, const std::string& person)
    {
        auto found = _file->Run("SELECT account FROM identities WHERE provider = ? AND person = ?", {provider, person});
        return found.empty() ? "" : found[0][0];
    }

    void AddIdentity(const std::string& provider, const std::string& person, const std::string& account)
    {
        _file->Run("INSERT INTO identities VALUES (?, ?, ?)", {provider, person, account});
    }

    std::string NewAccount()
    {
        std::string id = NewSecret(8);  // players read it out to the support
        _file->Run("INSERT INTO accounts VALUES (?)", {id});
        return id;
    }

    std::shared_ptr<OnlineUser> Load(const std::string& id)
    {
        auto user = std::make_shared<OnlineUser>();
        user->id = id;
        for (auto& row : _file->Run("SELECT provider FROM identities WHERE account = ?", {id}))
            user->providerIds.push_back(row[0]);
        return user;
    }

    User Enter(const std::string& id)
    {
        if (!_user || _user->id != id)
            _user = Load(id);
        Remember();
        StateChanged.Raise();
        return _user;
    }

    void Remember() const
    {
        Preferences::SetText(SIGNED_IN_USER, _user->id);
        Preferences::SetText(SIGNED_IN_WITH, fmt::format("{}", fmt::join(_user->providerIds, " ")));
        Preferences::Save();
    }

    LocalServices::File _file;
    std::shared_ptr<OnlineUser> _user;
};

// Signs the player in at once, without asking.
class LocalIdentityProvider : public IdentityProvider
{
public:
    LocalIdentityProvider(LocalServices::File file, std::string id) : _file(std::move(file)), _id(std::move(id)) {}

    Task<std::optional<Identity>> SignIn(std::string hashedNonce) override
    {
        Identity identity{NewSecret(32), NewSecret(16)};
        _file->Run("INSERT INTO identity_tokens VALUES (?, ?, ?, ?)",
                   {Crypto::Sha256(identity.token), _id, PERSON, hashedNonce});
        co_return identity;
    }

private:
    LocalServices::File _file;
    std::string _id;
};
}

std::unique_ptr<Authentication> LocalServices::MakeAuthentication(File file)
{
    return std::make_unique<LocalAuthentication>(std::move(file));
}

std::unique_ptr<IdentityProvider> LocalServices::MakeIdentityProvider(File file, std::string providerId)
{
    return std::make_unique<LocalIdentityProvider>(std::move(file), std::move(providerId));
}
