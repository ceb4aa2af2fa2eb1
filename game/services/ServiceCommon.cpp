/*
 * Starts the outside services and passes on what the game reports to them. Reports go through
 * OnceStarted, which sends them, keeps them until the start is done, or drops them when the start
 * has failed. Send also leaves out a developer's run, so a report that must go out even then calls
 * OnceStarted directly.
 */
#include "game/services/ServiceCommon.h"

#include "engine/platform/Device.h"
#include "game/core/LogCatcher.h"
#include "game/core/TimeController.h"
#include "game/services/InTime.h"

namespace {

template <class... Values>
Json Fields(std::pair<const char*, Values>... fields) {
    // The members are added in the order of the arguments.
    Json object(Json::Kind::Object);
    (object.Add(fields.first, ToJson(fields.second)), ...);
    return object;
}
// A plain literal would arrive here as a pointer, which is why callers wrap fixed texts in
// std::string.
template <class T>
std::pair<const char*, T> Is(const char* name, T value) {
    return {name, std::move(value)};
}

}  // namespace

ServiceCommon::ServiceCommon(ISdks& sdks, IEvents& events, Device& device, TimeController& time, LogCatcher& log)
    : _sdks(sdks),
      _events(events),
      _isDeveloperRun(device.DeveloperRun) {
    log.WhenError.Subscribe(
        [this](const std::string& message, const std::string& stack) {
            // Attribution gets message and stack as two fields, analytics gets both in one text.
            Send(eEventsTo::Attribution, "game_error", Fields(Is("log", message), Is("stack", stack)));
            LogError(message + "\n" + stack);
        },
        _life);
    // The guard holds the time at 0 for as long as it is kept; an empty one in its place lets go.
    // When covered twice, the new guard exists before the old one goes, so time does not run in
    // between.
    sdks.CoversGame.Subscribe([this, &time](bool covers) { _timeStop = covers ? time.AddScale(0) : Guard(); },
                              _life);
    // Comes last, so that even a start that finishes at once finds the subscriptions in place.
    _life.Start(InitializeAsync());
}

Task<> ServiceCommon::InitializeAsync() {
    _isAvailable = co_await _sdks.StartAsync(eSdk::Hosted);
    // From now on OnceStarted drops what it is given, as nothing would ever send it.
    if (!_isAvailable) co_return _waiting.clear();
    // Each round takes the whole list away first, because a call may add to it while the loop
    // runs. The flag follows when nothing is left, so whatever is added meanwhile queues behind
    // the older calls.
    while (!_waiting.empty())
        for (const auto& send : std::exchange(_waiting, {})) send();
    _isInitialized = true;
}

Task<bool> ServiceCommon::InitializeGamingServicesAsync() {
    return InTime(_sdks.StartAsync(eSdk::Gaming), false, _life);
}
Task<bool> ServiceCommon::InitializeSocialSdkAsync() {
    return InTime(_sdks.StartAsync(eSdk::Social), false, _life);
}

void ServiceCommon::SetUserId(const std::string& userId, const std::string& signUpMethod) {
    // Copies both texts, since the call may run long after the caller's are gone. Ad mediation
    // learns the id in a developer's run too.
    OnceStarted([=, this] { _events.SetUserId(eEventsTo::AdMediation, userId); });
    if (_isDeveloperRun) return;
    OnceStarted([=, this] {
        _events.SetUserId(eEventsTo::Analytics, userId);
        _events.SetUserId(eEventsTo::Attribution, userId);
        _events.SetUserProperty("sign_up_method", signUpMethod);
    });
}

void ServiceCommon::SetupUserProperties(const std::string& name, bool value) {
    if (_isDeveloperRun) return;
    OnceStarted([=, this] { _events.SetUserProperty(name, value ? "true" : "false"); });
}

// The event's name is kept as a pointer while it waits, so it must be a literal or live as long.
void ServiceCommon::Send(eEventsTo to, const char* event, Json values) {
    if (_isDeveloperRun) return;
    OnceStarted([this, to, event, values = std::move(values)] { _events.Send(to, event, values); });
}

void ServiceCommon::OnceStarted(std::function<void()> send) {
    if (_isInitialized)
        send();
    else if (_isAvailable)
        _waiting.push_back(std::move(send));
}

void ServiceCommon::SendPurchaseEvent(const StorePurchase& purchase, const StoreProduct* product) {
    // An unknown product is still reported, with 0.00 in USD.
    const std::string currency = product && !product->CurrencyCode.empty() ? product->CurrencyCode : "USD";
    Json values = Fields(Is("currency", currency), Is("revenue", product ? product->Price.Text() : "0.00"),
                         Is("quantity", std::string("1")), Is("content_id", purchase.ProductId),
                         Is("content_type", std::string("in_app_purchase")));
    // Copies the values before the receipt is added, so this service does not get it.
    OnceStarted([this, values] { _events.Send(eEventsTo::SecondAttribution, "purchase", values); });
    // Only this one checks purchases with the store, and needs the receipt for it.
    if (!purchase.Receipt.empty()) values.Add("receipt_data", ToJson(purchase.Receipt));
    Send(eEventsTo::Attribution, "purchase", std::move(values));
}

// Also in a developer's run: ads that were shown are paid for.
void ServiceCommon::SendAdEvent(const AdRevenue& revenue) {
    const Json values = Fields(Is("ad_platform", revenue.Platform), Is("ad_source", revenue.Network),
                               Is("ad_unit_name", revenue.Unit), Is("ad_format", revenue.Format),
                               Is("value", revenue.Dollars), Is("currency", std::string("USD")));
    OnceStarted([this, values] {
        _events.Send(eEventsTo::SecondAttribution, "ad_impression", values);
        _events.Send(eEventsTo::Analytics, "ad_impression", values);
    });
}
