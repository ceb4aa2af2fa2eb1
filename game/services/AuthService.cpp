/*
 * Signs players in and out, links guests to accounts and hands out ID tokens, on top of an
 * authentication service and an account picker. Sign-in with an outside account first gets a
 * credential from the picker, then passes it to the authentication service, then sets a display
 * name. Calls to that service mostly run through EntersAsync or Succeeds, which turn errors and
 * long silence into false but let cancellation through. Until the common services are initialized,
 * nobody counts as signed in.
 */
#include "game/services/AuthService.h"

#include "engine/base/Log.h"
#include "engine/platform/Codec.h"
#include "engine/platform/Files.h"
#include "game/data/TextTable.h"
#include "game/services/InTime.h"
#include "game/services/ServiceCommon.h"

namespace {

constexpr const char* Google = "google.com";
constexpr const char* Apple = "apple.com";
constexpr const char* EMail = "password";
constexpr const char* PlayGames = "playgames.google.com";
constexpr const char* GameCenter = "gc.apple.com";

std::string RandomText(size_t length) {
    constexpr std::string_view letters = "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";
    static_assert(letters.size() == 64);  // so that every letter is as likely
    std::string text = SecureRandomBytes(length);
    // Keeps the low six bits as the index: byte 200 & 63 = 8 gives '8'. As 256 is four times 64,
    // each letter stands for exactly four byte values.
    for (char& letter : text) letter = letters[size_t(letter) & 63];
    return text;
}

}  // namespace

AuthService::AuthService(ServiceCommon& common, IAuthentication& authentication, IAccountPicker& picker)
    : _common(common),
      _authentication(authentication),
      _picker(picker) {}

const ReactiveProperty<bool>& AuthService::IsInitialize() const { return _common.IsInitialized(); }

const AuthUser* AuthService::GetUserInfo() const {
    return _common.IsInitialized() ? _authentication.User() : nullptr;
}

bool AuthService::IsGoogleAccount() const { return HasProvider(Google); }
bool AuthService::IsEMailAccount() const { return HasProvider(EMail); }

int32_t AuthService::GetAccountType() const {
    // The order decides for accounts with several providers: one with both Google and e-mail
    // counts as 2. What none of the checks claims is 3.
    if (IsGuestUser()) return 1;
    if (IsGoogleAccount()) return 2;
    return IsEMailAccount() ? 4 : 3;
}

Task<std::optional<std::string>> AuthService::GetUserToken() {
    if (!GetUserInfo()) co_return std::nullopt;
    // Silence yields the empty string and an error yields no value; both reach the caller as
    // nothing. Cancellation is thrown on, so that it isn't mistaken for being signed out.
    auto token = co_await Settle(InTime(_authentication.GetTokenAsync(), std::string(), _life));
    if (token.WasCancelled) throw Cancelled();
    if (token.Value == "") co_return std::nullopt;
    co_return std::move(token.Value);
}

Task<bool> AuthService::Succeeds(std::function<Task<>()> ask) {
    // Settle also catches the WriteError that EntersAsync lets through, so here a full device is
    // just another false.
    const auto outcome = co_await Settle(EntersAsync(std::move(ask)));
    if (outcome.WasCancelled) throw Cancelled();
    co_return outcome.Value.value_or(false);
}

// Before the start nobody is asked.
Task<bool> AuthService::EntersAsync(std::function<Task<>()> ask) {
    if (!_common.IsInitialized()) co_return false;
    try {
        // Awaited inside the try: returning the task unawaited would let its exceptions slip past
        // the handlers below.
        co_return co_await InTime(ask(), _life);
    } catch (const Cancelled&) {
        throw;
    } catch (const WriteError&) {
        throw;
    } catch (...) {
        co_return false;
    }
}

Task<bool> AuthService::SignInAnonymouslyAsync() {
    return EntersAsync([this] { return _authentication.SignInAnonymouslyAsync(); });
}
Task<bool> AuthService::CreateUserWithEmailAsync(std::string email, std::string password) {
    // Copies the strings, because this is no coroutine: its parameters are gone once it has
    // returned the task, while the lambda may still be needed.
    return EntersAsync([=, this] { return _authentication.CreateUserAsync(email, password); });
}
Task<bool> AuthService::SignInWithEmailAsync(std::string email, std::string password) {
    return EntersAsync([=, this] { return _authentication.SignInAsync(email, password); });
}
Task<bool> AuthService::SignInWithGoogleAsync() { return SignInAsync(GetCredentialGoogleTask()); }
Task<bool> AuthService::SignInWithAppleAsync() { return SignInAsync(GetCredentialAppleTask()); }
Task<bool> AuthService::SignInWithGooglePlayGameAsync() { return SignInAsync(PickAsync(PlayGames)); }
Task<bool> AuthService::SignInWithGameCenterAsync() { return SignInAsync(PickAsync(GameCenter)); }

Task<bool> AuthService::SignInAsync(Task<std::optional<AuthCredential>> picking) {
    const auto credential = co_await std::move(picking);
    // Capturing by reference is fine here, as the credential lives in this coroutine's frame until
    // the await is over.
    if (!credential || !co_await EntersAsync([&] { return _authentication.SignInAsync(*credential); }))
        co_return false;
    // Apple gives a name only at the first consent, so one that does come replaces the present
    // name. Other providers only fill an empty one.
    co_await NameAsync(credential->Name, credential->Provider == Apple);
    co_return true;
}

// Who is signed in without a name is signed in all the same.
Task<> AuthService::NameAsync(std::string name, bool replaces) {
    if (name.empty() || !GetUserInfo() || (!replaces && !GetUserInfo()->DisplayName.empty())) co_return;
    // The result is dropped on purpose: a failed rename must not turn a finished sign-in into a
    // failure.
    co_await Succeeds([&] { return _authentication.SetDisplayNameAsync(name); });
}

Task<> AuthService::LinkAnonymously(AuthCredential credential) {
    try {
        // Silence becomes an exception too, so that it takes the same path as a refusal: logged,
        // the picked account forgotten, and thrown on to the caller.
        if (!co_await InTime(_authentication.LinkAsync(credential), _life))
            throw std::runtime_error(TextTable::Get("UI_NetworkError_Content"));
    } catch (const std::runtime_error& error) {
        LogError(std::string("LinkAnonymously failed: ") + error.what());
        _picker.Forget(credential.Provider);  // so that another account can be picked
        throw;
    }
    co_await NameAsync(credential.Name, false);
}

Task<bool> AuthService::LinkAnonymouslyWithPlayGames() { return LinkGuestAsync(PlayGames); }
Task<bool> AuthService::LinkAnonymouslyWithGameCenter() { return LinkGuestAsync(GameCenter); }

Task<bool> AuthService::LinkGuestAsync(const char* provider) {
    if (!IsGuestUser()) co_return false;
    const auto credential = co_await PickAsync(provider);
    if (!credential) co_return false;
    co_return co_await Succeeds([&] { return _authentication.LinkAsync(*credential); });
}

Task<bool> AuthService::Unlink() {
    // The check for an empty list has to come first, since front() below needs an entry. With
    // "google.com" and "password" linked, just "google.com" is removed.
    if (!GetUserInfo() || GetUserInfo()->Providers.empty()) co_return false;
    co_return co_await Succeeds([this] { return _authentication.UnlinkAsync(GetUserInfo()->Providers.front()); });
}

Task<bool> AuthService::ReloadUser() {
    if (!GetUserInfo()) co_return false;
    co_return co_await Succeeds([this] { return _authentication.ReloadAsync(); });
}

// Whatever goes wrong in the picker, the player has picked nothing.
Task<std::optional<AuthCredential>> AuthService::PickAsync(const char* provider, std::string hashedNonce) {
    // No time limit here, unlike the calls to the authentication service: the player may take as
    // long as they like to choose.
    auto picked = co_await Settle(_picker.PickAsync(provider, std::move(hashedNonce)));
    if (picked.WasCancelled) throw Cancelled();
    // Two layers are flattened: no outer value means that the picker threw, no inner one that
    // nothing was picked.
    co_return picked.Value.value_or(std::nullopt);
}

Task<std::optional<AuthCredential>> AuthService::GetCredentialGoogleTask() { return PickAsync(Google); }

Task<std::optional<AuthCredential>> AuthService::GetCredentialAppleTask() {
    const std::string nonce = RandomText(32);
    // Only the hash goes out with the request. The raw nonce joins the credential afterwards, so
    // that whoever checks the ID token can hash it and compare.
    auto credential = co_await PickAsync(Apple, Sha256::Of(nonce));
    if (credential) credential->RawNonce = nonce;
    co_return credential;
}

void AuthService::SignOut() {
    if (!GetUserInfo()) return;
    // Has to come before SignOut, as the provider is read from the signed-in user.
    if (IsGoogleAccount()) _picker.Forget(Google);
    _authentication.SignOut();
}

Task<bool> AuthService::DeleteUserAsync() {
    if (!GetUserInfo()) co_return false;
    // Read before the deletion, after which there may be no user left to ask.
    const bool isGoogle = IsGoogleAccount();
    const bool isDeleted = co_await Succeeds([this] { return _authentication.DeleteUserAsync(); });
    if (isGoogle) _picker.Forget(Google);
    co_return isDeleted;
}
