#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Dates.h"
#include "engine/base/Reactive.h"
#include "engine/base/math/Decimal.h"

struct ShopData;

// What the game needs from services outside of it. The classes in services/local/ stand in for them on a desktop.
// A build for phones brings its own; each interface says what they have to be given.
//
// Answers come on the game's thread. Tokens, receipts and device ids never go into a log.

enum class eSdk { Hosted, Gaming, Social };

// Given: the project files of the hosted services, the gaming services in the environment "production".
class ISdks {
public:
    virtual ~ISdks() = default;
    virtual Task<bool> StartAsync(eSdk sdk) = 0;  // false: not in this run
    ReactiveProperty<bool> CoversGame{false};     // with a screen of its own
};

// --- Events ---

enum class eEventsTo { Analytics, Attribution, SecondAttribution, AdMediation };

// Given: the keys of analytics and of both attribution services.
class IEvents {
public:
    virtual ~IEvents() = default;
    virtual void Send(eEventsTo to, const std::string& event, const Json& values) = 0;
    virtual void SetUserId(eEventsTo to, const std::string& userId) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;  // analytics
};

// --- Sign-in ---

struct AuthUser {
    std::string Id;
    std::string DisplayName, EMail;
    int64_t CreateTime = 0;  // milliseconds since 1970
    bool IsAnonymous = false;
    std::vector<std::string> Providers;  // "google.com", "apple.com", "password"
    bool Has(std::string_view provider) const { return std::ranges::find(Providers, provider) != Providers.end(); }
    FIELDS(Id, DisplayName, EMail, CreateTime, IsAnonymous, Providers)
};

// Proof of who somebody is elsewhere. Secret but for the name.
struct AuthCredential {
    std::string Provider;
    std::string IdToken, AccessToken;
    std::string RawNonce;  // the ID token holds its hash, so that nobody can use the token a second time
    std::string Name;      // of the person, or the e-mail address
};

// Given: a project that allows anonymous players, Google, Apple and e-mail.
//
// The tasks that return nothing throw std::runtime_error with a text for the player.
class IAuthentication {
public:
    virtual ~IAuthentication() = default;
    virtual const AuthUser* User() const = 0;  // remembered between starts; nothing when nobody is signed in
    // Looks once more when it could not read who has played here. False when it still can't: whoever signs in now
    // may begin anew without need.
    virtual bool Remembers() { return true; }
    virtual Task<std::string> GetTokenAsync() = 0;
    virtual Task<> SignInAnonymouslyAsync() = 0;
    virtual Task<> CreateUserAsync(std::string email, std::string password) = 0;
    virtual Task<> SignInAsync(std::string email, std::string password) = 0;
    // Where the service answers that the identity has an account already and hands out a newer credential for it,
    // the provider signs in with that one.
    virtual Task<> SignInAsync(AuthCredential credential) = 0;
    virtual Task<> LinkAsync(AuthCredential credential) = 0;
    virtual Task<> UnlinkAsync(std::string provider) = 0;
    virtual Task<> ReloadAsync() = 0;
    virtual Task<> SetDisplayNameAsync(std::string name) = 0;
    virtual Task<> DeleteUserAsync() = 0;
    virtual void SignOut() = 0;
};

// Lets the player choose one of the accounts that the device knows. Given: the web client id for Google; on
// Apple's devices the right to offer their sign-in; elsewhere that one goes through the browser, with the scopes
// "email" and "name" and the parameter "language" = "kr".
class IAccountPicker {
public:
    virtual ~IAccountPicker() = default;
    // Nothing when the player thinks better of it.
    virtual Task<std::optional<AuthCredential>> PickAsync(std::string provider, std::string hashedNonce) = 0;
    virtual void Forget(const std::string& provider) = 0;  // asks again next time
};

// --- Configuration ---

// Given: AOS_Version, IOS_Version ("1.2.3") and Live ("true"), brought up to date with every release.
class IRemoteConfig {
public:
    virtual ~IRemoteConfig() = default;
    virtual Task<bool> FetchAsync() = 0;  // true: the newest values are here
    virtual std::optional<std::string> Get(const std::string& key) const = 0;
    ReactiveCommand<> WhenUpdated;  // newer values came by themselves
};

// --- Store ---

// Why a purchase came to nothing. Those below 100 are the store's own; players read the numbers in messages.
ENUM(eCustomPurchaseFailureReason, int32_t, PurchasingUnavailable = 0, ExistingPurchasePending, ProductUnavailable,
     SignatureInvalid, UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown, CustonUnknown = 100,
     AlreadyExistsBuyItem, ServerError, AlreadyExistsReceipts, OverPurchaseMonth, FailAdRewarded,
     Deferred)  // paid for later, outside the game; it then comes by itself

struct StoreProduct {
    std::string Id;
    Decimal Price;
    std::string CurrencyCode;
};

// What the player has paid for.
struct StorePurchase {
    std::string ProductId;
    std::string Receipt;  // secret
};

// Given: the products of the shop table, under their ProductId.
class IStore {
public:
    virtual ~IStore() = default;
    // Empty, or why there is no store in this run. May come again, with other products.
    virtual Task<std::string> StartAsync(std::vector<const ShopData*> products) = 0;
    virtual const std::vector<StoreProduct>& Products() const = 0;  // none before the start

    struct Order {
        std::optional<StorePurchase> Purchase;
        eCustomPurchaseFailureReason Failure = eCustomPurchaseFailureReason::Unknown;  // without a purchase
    };
    virtual Task<Order> BuyAsync(std::string productId) = 0;
    // What was paid for and never confirmed: after a crash, or because the payment took its time.
    virtual std::vector<StorePurchase> Unconfirmed() = 0;
    virtual void Confirm(const StorePurchase& purchase) = 0;
};

// --- Ads ---

struct AdRevenue {
    std::string Platform;  // the mediation service
    std::string Network, Unit, Format;
    double Dollars = 0;
};

// Given: the id of the ad unit and the key of the mediation service.
class IAds {
public:
    virtual ~IAds() = default;
    virtual void Load() = 0;  // the next one, unless it is there
    virtual bool IsReady() const = 0;
    virtual Task<bool> ShowAsync() = 0;  // until it is closed: whether the player has earned the reward
    ReactiveCommand<AdRevenue> WhenPaid;
};

// --- Reminders ---

struct Reminder {
    int32_t Id = 0;  // a new one takes the place of the old
    DateTime Time;   // by the device's clock
    std::string Title, Text;
};

// Given: the permission to notify, a channel and an icon. Messages that the operators push need nothing of the
// game; the token by which they find the device is a secret.
class IReminders {
public:
    virtual ~IReminders() = default;
    virtual void Schedule(Reminder reminder) = 0;
    virtual void Cancel(int32_t id) = 0;
    virtual void CancelAll() = 0;
};
