#pragma once

#include "game/services/ITokenSource.h"
#include "game/services/Providers.h"

class ServiceCommon;

// Signs the player in, with the account of their choice or as a guest, and remembers it for the next start.
class AuthService : public ITokenSource {
public:
    AuthService(ServiceCommon& common, IAuthentication& authentication, IAccountPicker& picker);

    const ReactiveProperty<bool>& IsInitialize() const;

    // --- Who is signed in: nobody before the start ---
    const AuthUser* GetUserInfo() const;
    bool IsGuestUser() const { return GetUserInfo() && GetUserInfo()->IsAnonymous; }
    bool IsGoogleAccount() const;
    bool IsEMailAccount() const;
    int32_t GetAccountType() const;  // as the game server counts: 1 guest, 2 Google, 3 Apple, 4 e-mail
    Task<std::optional<std::string>> GetUserToken() override;

    // --- Signing in: false when it failed, nothing was heard, or the player thought better of it ---
    // Before it: looks once more who has played here, if that could not be read. Then somebody may be signed in.
    // False when it still can't be.
    bool Remembers() { return _authentication.Remembers(); }
    Task<bool> SignInAnonymouslyAsync();
    Task<bool> SignInWithGoogleAsync();
    Task<bool> SignInWithAppleAsync();
    Task<bool> SignInWithGooglePlayGameAsync();
    Task<bool> SignInWithGameCenterAsync();
    Task<bool> CreateUserWithEmailAsync(std::string email, std::string password);
    Task<bool> SignInWithEmailAsync(std::string email, std::string password);

    // --- A guest becomes somebody who can sign in elsewhere ---
    // Nothing when the player thinks better of it.
    Task<std::optional<AuthCredential>> GetCredentialGoogleTask();
    Task<std::optional<AuthCredential>> GetCredentialAppleTask();
    // Throws std::runtime_error with a text for the player.
    Task<> LinkAnonymously(AuthCredential credential);
    // False for whoever is no guest.
    Task<bool> LinkAnonymouslyWithPlayGames();
    Task<bool> LinkAnonymouslyWithGameCenter();
    Task<bool> Unlink();  // from the account that the player has signed in with

    Task<bool> ReloadUser();
    void SignOut();
    Task<bool> DeleteUserAsync();

private:
    bool HasProvider(std::string_view provider) const { return GetUserInfo() && GetUserInfo()->Has(provider); }
    Task<bool> Succeeds(std::function<Task<>()> ask);
    // The same, but a device that has no room for who signs in is told by its WriteError.
    Task<bool> EntersAsync(std::function<Task<>()> ask);
    Task<bool> SignInAsync(Task<std::optional<AuthCredential>> picking);
    Task<std::optional<AuthCredential>> PickAsync(const char* provider, std::string hashedNonce = "");
    Task<bool> LinkGuestAsync(const char* provider);
    Task<> NameAsync(std::string name, bool replaces);

    ServiceCommon& _common;
    IAuthentication& _authentication;
    IAccountPicker& _picker;
    Scope _life;
};
