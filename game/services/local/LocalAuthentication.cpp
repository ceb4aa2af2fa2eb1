/*
 * Keeps player accounts in one JSON file in the data folder and remembers which of them is signed
 * in. Reading goes through Find on the list in memory. Each change copies the whole set, alters
 * the copy and hands it to Save, directly or through Enter, which writes the file before the
 * memory follows. The picker at the end asks the player and returns a credential, which signing in
 * or linking then checks and turns into an account or a new provider of one.
 */
#include "game/services/local/LocalAuthentication.h"

#include <stdexcept>

#include <openssl/evp.h>

#include "engine/base/Text.h"
#include "engine/platform/Codec.h"
#include "engine/platform/Device.h"
#include "game/services/local/LocalText.h"
#include "game/services/local/LocalUserId.h"

namespace {

constexpr LocalText TakenText{"This account already belongs to another player.",
                              "このアカウントはすでに他のプレイヤーが使用しています。",
                              "이미 다른 플레이어가 사용 중인 계정입니다.", "此帳號已由其他玩家使用。"};

// 32 random bytes, hashed into text that can stand in the file. Tokens and salts both come from
// here.
std::string Unguessable() { return Sha256::Of(SecureRandomBytes(32)); }

// Slow on purpose: people use one password in many places.
std::string HashPassword(const std::string& password, const std::string& salt) {
    // Stored hashes depend on this number: with another one, passwords saved before would no
    // longer match.
    constexpr int rounds = 200'000;
    unsigned char hash[32];
    PKCS5_PBKDF2_HMAC(password.data(), int(password.size()), reinterpret_cast<const unsigned char*>(salt.data()),
                      int(salt.size()), rounds, EVP_sha256(), sizeof hash, hash);
    // The derived key is raw bytes, so it is hashed once more into the text that PasswordHash
    // keeps and compares.
    return Sha256::Of({reinterpret_cast<const char*>(hash), sizeof hash});
}

// The identity token must be the hash of the raw nonce, which ties a credential to the request it
// was picked for. Without a raw nonce there is nothing to compare.
void Check(const AuthCredential& credential) {
    if (!credential.RawNonce.empty() && credential.IdToken != Sha256::Of(credential.RawNonce))
        throw std::runtime_error("This sign-in was meant for something else.");
}

}  // namespace

LocalAuthentication::LocalAuthentication(Device& device)
    : _device(device),
      _file(device.DataFolder / "sign-in" / "accounts.json") {
    // Named with its class because a virtual call in a constructor doesn't reach overrides anyway.
    // If reading fails here, the next call to Remembers tries again.
    LocalAuthentication::Remembers();
}

bool LocalAuthentication::Remembers() {
    if (!_isRead) _isRead = _file.Read(_accounts);
    return _isRead;
}

// The pointer leads into the list in memory, or is null when nothing fits. Save replaces that
// list, so don't use the pointer afterwards; the same goes for what Present and User return.
template <class Test>
const LocalAuthentication::Account* LocalAuthentication::Find(Test test) const {
    const auto found = std::ranges::find_if(_accounts.List, test);
    return found == _accounts.List.end() ? nullptr : &*found;
}

const LocalAuthentication::Account* LocalAuthentication::Present() const {
    return Find([this](const Account& account) { return account.Id == _accounts.Present; });
}

LocalAuthentication::Account LocalAuthentication::NewAccount() const {
    Account account;
    account.CreateTime = _device.UtcNow().Milliseconds;
    account.Token = Unguessable();
    // The id follows from the token by hashing, so the same token gives the same id again.
    account.Id = UserIdOfHash(Sha256::Of(account.Token));
    return account;
}

// If writing throws, the memory still holds the former accounts and agrees with the last good
// state. What was written also counts as read, so Remembers won't load the file over it.
void LocalAuthentication::Save(Accounts accounts) {
    _file.Write(accounts);
    _accounts = std::move(accounts);
    _isRead = true;
}

void LocalAuthentication::Enter(Account account) {
    Accounts accounts = _accounts;
    // Take the id before the account is moved into the list below.
    accounts.Present = account.Id;
    accounts.List.push_back(std::move(account));
    Save(std::move(accounts));
}

// Switches to an account already in the list; the list itself stays as it is.
void LocalAuthentication::Enter(const std::string& id) {
    Accounts accounts = _accounts;
    accounts.Present = id;
    Save(std::move(accounts));
}

Task<std::string> LocalAuthentication::GetTokenAsync() {
    const Account* account = Present();
    if (!account) throw std::runtime_error("Nobody is signed in.");
    co_return account->Token;
}

Task<> LocalAuthentication::SignInAnonymouslyAsync() {
    // A present guest stays the same guest, with the same id and token. Anybody else who is signed
    // in is replaced by a new guest, but remains in the list.
    if (Present() && Present()->IsAnonymous) co_return;
    Account guest = NewAccount();
    guest.IsAnonymous = true;
    Enter(std::move(guest));
}

Task<> LocalAuthentication::CreateUserAsync(std::string email, std::string password) {
    if (email.find('@') == std::string::npos) throw std::runtime_error("This is no e-mail address.");
    if (password.size() < 6) throw std::runtime_error("The password needs at least 6 characters.");
    // Only accounts with a password count. Those made from a credential carry an e-mail as well,
    // but don't block the address here.
    if (Find([&](const Account& it) { return !it.PasswordHash.empty() && it.EMail == email; }))
        throw std::runtime_error("This e-mail address has an account already.");
    Account account = NewAccount();
    account.EMail = email;
    account.Providers = {"password"};
    account.Salt = Unguessable();
    account.PasswordHash = HashPassword(password, account.Salt);
    co_return Enter(std::move(account));
}

Task<> LocalAuthentication::SignInAsync(std::string email, std::string password) {
    const Account* account =
        Find([&](const Account& it) { return !it.PasswordHash.empty() && it.EMail == email; });
    // An unknown address and a wrong password give the same message. The test for null comes first
    // because the salt is read from the account.
    if (!account || account->PasswordHash != HashPassword(password, account->Salt))
        throw std::runtime_error("The e-mail address or the password is wrong.");
    co_return Enter(std::string(account->Id));
}

Task<> LocalAuthentication::SignInAsync(AuthCredential credential) {
    Check(credential);
    // The provider alone decides, since the picker offers one account for each. The first sign-in
    // with a provider makes an account, later ones return to it.
    if (const Account* known = Find([&](const Account& it) { return it.Has(credential.Provider); }))
        co_return Enter(std::string(known->Id));
    Account account = NewAccount();
    account.EMail = credential.Name;
    account.Providers = {credential.Provider};
    Enter(std::move(account));
}

Task<> LocalAuthentication::LinkAsync(AuthCredential credential) {
    Check(credential);
    if (!Present()) throw std::runtime_error("Nobody is signed in.");
    // Also refuses a provider that the present account has already, so none is listed twice.
    if (Find([&](const Account& it) { return it.Has(credential.Provider); }))
        throw std::runtime_error(TakenText.Get());
    Accounts accounts = _accounts;
    for (Account& account : accounts.List) {
        if (account.Id != accounts.Present) continue;
        // Id and token stay, so a guest who links goes on as the same player.
        account.IsAnonymous = false;
        account.EMail = credential.Name;
        account.Providers.push_back(credential.Provider);
    }
    co_return Save(std::move(accounts));
}

Task<> LocalAuthentication::UnlinkAsync(std::string provider) {
    Accounts accounts = _accounts;
    for (Account& account : accounts.List) {
        if (account.Id != accounts.Present) continue;
        std::erase(account.Providers, provider);
        // With two providers, removing one leaves a normal account; removing the last makes it a
        // guest again, which SignInAnonymouslyAsync then keeps.
        account.IsAnonymous = account.Providers.empty();
    }
    co_return Save(std::move(accounts));
}

Task<> LocalAuthentication::SetDisplayNameAsync(std::string name) {
    Accounts accounts = _accounts;
    for (Account& account : accounts.List)
        if (account.Id == accounts.Present) account.DisplayName = name;
    co_return Save(std::move(accounts));
}

Task<> LocalAuthentication::DeleteUserAsync() {
    Accounts accounts = _accounts;
    // The test reads Present, so it must be cleared only after this.
    std::erase_if(accounts.List, [&](const Account& account) { return account.Id == accounts.Present; });
    accounts.Present.clear();
    co_return Save(std::move(accounts));
}

// An empty id fits no account, so Present finds nobody, while the accounts stay for the next
// sign-in.
void LocalAuthentication::SignOut() { Enter(std::string()); }

Task<std::optional<AuthCredential>> LocalAccountPicker::PickAsync(std::string provider, std::string hashedNonce) {
    static constexpr LocalText title{"Sign in", "ログイン", "로그인", "登入"};
    static constexpr LocalText text{"Continue with this account?", "このアカウントで続けますか？",
                                    "이 계정으로 계속할까요?", "要使用此帳號繼續嗎？"};
    static constexpr LocalText goOn{"Continue", "続ける", "계속", "繼續"};
    const std::string account = "player@" + provider;
    if (!co_await _window.AskAsync({title.Get(), text.Get() + "\n" + account, goOn.Get(), CancelText.Get()}))
        co_return std::nullopt;
    // The hashed nonce goes back as the identity token, which is what Check compares with the hash
    // of the raw one.
    co_return AuthCredential{.Provider = provider, .IdToken = hashedNonce, .Name = account};
}
