#pragma once

#include <optional>
#include <string>

#include "engine/base/Reactive.h"

class Device;
struct HttpReply;
struct HttpRequest;

enum class eSendError : int32_t;

// What the server said, or why there is nothing to read.
struct WebReply {
    std::optional<eSendError> Error;
    std::string Text;
    std::string Session = {};  // that requests have to bear from now on, when it tells a new one
};

// Carries requests to the game server, one at a time.
class WebServerHandler {
public:
    explicit WebServerHandler(Device& device) : _device(device) {}

    // True from the moment a request leaves until its reply has changed the account.
    ReactiveProperty<bool>& IsReq() { return _isReq; }

protected:
    // For who is about to send. It falls with the guard, whatever the request comes to.
    Guard Occupy();
    // Waits until nobody else is sending.
    Task<> WhenFreeAsync();
    Task<Guard> OccupyWhenFreeAsync();

    // The limit is in seconds. An empty token or session is not sent.
    Task<WebReply> PostAsync(std::string url, std::string json, std::string token, std::string session,
                             double limit);
    Task<WebReply> GetAsync(std::string url, double limit);

    Device& _device;

private:
    Task<WebReply> ReceiveAsync(HttpRequest request);
    ReactiveProperty<bool> _isReq{false};
    Scope _life;
};
