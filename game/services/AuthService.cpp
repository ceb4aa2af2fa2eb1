#include "game/services/AuthService.h"

#include "engine/platform/Codec.h"
#include "game/services/ServiceCommon.h"

namespace {

constexpr const char* Google = "google.com";
constexpr const char* Apple = "apple.com";
constexpr const char* EMail = "password";

std::string RandomText(size_t length) {
    constexpr std::string_view letters = "0123456789ABCDEFGHIJKLMNOPQRSTUVXYZabcdefghijklmnopqrstuvwxyz-._";
    static_assert(letters.size() == 64);  // so that every letter is as likely
    std::string text = SecureRandomBytes(length);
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

int32_t AuthService::GetAccountType() const {
    if (IsGuestUser()) return 1;
    if (HasProvider(Google)) return 2;
    return HasProvider(EMail) ? 4 : 3;
}

Task<std::optional<std::string>> AuthService::GetUserToken() {
    if (!GetUserInfo()) co_return std::nullopt;
    const auto token = co_await Settle(_authentication.GetTokenAsync());
    if (token.WasCancelled) throw Cancelled();
    co_return token.Value;
}

Task<bool> AuthService::Succeeds(Task<> task) {
    const auto outcome = co_await Settle(std::move(task));
    if (outcome.WasCancelled) throw Cancelled();
    co_return bool(outcome);
}

Task<bool> AuthService::SignInAnonymouslyAsync() { return Succeeds(_authentication.SignInAnonymouslyAsync()); }
Task<bool> AuthService::CreateUserWithEmailAsync(std::string email, std::string password) {
    return Succeeds(_authentication.CreateUserAsync(std::move(email), std::move(password)));
}
Task<bool> AuthService::SignInWithEmailAsync(std::string email, std::string password) {
    return Succeeds(_authentication.SignInAsync(std::move(email), std::move(password)));
}

Task<bool> AuthService::SignInWithGoogleAsync() {
    auto credential = co_await GetCredentialGoogleTask();
    co_return credential&& co_await SignInAsync(std::move(*credential), false);
}
Task<bool> AuthService::SignInWithAppleAsync() {
    auto credential = co_await GetCredentialAppleTask();
    co_return credential&& co_await SignInAsync(std::move(*credential), true);
}

Task<bool> AuthService::SignInAsync(AuthCredential credential, bool alwaysNames) {
    const std::string name = credential.Name;
    if (!co_await Succeeds(_authentication.SignInAsync(std::move(credential)))) co_return false;
    // Who is signed in without a name is signed in all the same.
    if (!name.empty() && (alwaysNames || _authentication.User()->DisplayName.empty()))
        co_await Succeeds(_authentication.SetDisplayNameAsync(name));
    co_return true;
}

Task<std::optional<AuthCredential>> AuthService::GetCredentialGoogleTask() {
    return _picker.PickAsync(Google, "");
}

Task<std::optional<AuthCredential>> AuthService::GetCredentialAppleTask() {
    const std::string nonce = RandomText(32);
    auto credential = co_await _picker.PickAsync(Apple, Sha256::Of(nonce));
    if (credential) credential->RawNonce = nonce;
    co_return credential;
}

void AuthService::SignOut() {
    if (HasProvider(Google)) _picker.Forget(Google);
    _authentication.SignOut();
}

Task<bool> AuthService::DeleteUserAsync() {
    if (!GetUserInfo()) co_return false;
    const bool isGoogle = HasProvider(Google);
    const bool isDeleted = co_await Succeeds(_authentication.DeleteUserAsync());
    if (isGoogle) _picker.Forget(Google);
    co_return isDeleted;
}
