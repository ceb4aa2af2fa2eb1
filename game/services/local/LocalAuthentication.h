#pragma once

#include "game/services/Providers.h"
#include "game/services/local/IServiceWindow.h"
#include "game/services/local/SecretFile.h"

class Device;

// Keeps the accounts of this device. Its tokens are what the local game server knows players by.
class LocalAuthentication : public IAuthentication {
public:
    explicit LocalAuthentication(Device& device);

    const AuthUser* User() const override { return Present(); }
    bool Remembers() override;
    Task<std::string> GetTokenAsync() override;
    Task<> SignInAnonymouslyAsync() override;
    Task<> CreateUserAsync(std::string email, std::string password) override;
    Task<> SignInAsync(std::string email, std::string password) override;
    Task<> SignInAsync(AuthCredential credential) override;
    Task<> LinkAsync(AuthCredential credential) override;
    Task<> UnlinkAsync(std::string provider) override;
    Task<> ReloadAsync() override { co_return; }  // nothing changes it elsewhere
    Task<> SetDisplayNameAsync(std::string name) override;
    Task<> DeleteUserAsync() override;
    void SignOut() override;

private:
    struct Account : AuthUser {
        std::string Token;
        std::string Salt, PasswordHash;
        FIELDS_OF(AuthUser, Token, Salt, PasswordHash)
    };
    struct Accounts {
        std::string Present;  // its id
        std::vector<Account> List;
        FIELDS(Present, List)
    };
    template <class Test>
    const Account* Find(Test test) const;
    const Account* Present() const;
    Account NewAccount() const;
    // Kept only once it is written.
    void Save(Accounts accounts);
    void Enter(Account account);
    void Enter(const std::string& id);

    const Device& _device;
    SecretFile _file;
    Accounts _accounts;
    bool _isRead = false;  // or written since
};

// Offers the one account that every provider has on this device.
class LocalAccountPicker : public IAccountPicker {
public:
    explicit LocalAccountPicker(IServiceWindow& window) : _window(window) {}

    Task<std::optional<AuthCredential>> PickAsync(std::string provider, std::string hashedNonce) override;
    void Forget(const std::string&) override {}  // asks each time

private:
    IServiceWindow& _window;
};
