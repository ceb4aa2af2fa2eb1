#pragma once

#include <deque>
#include <string>

#include "engine/base/Log.h"
#include "engine/base/Reactive.h"

class Assets;

// Keeps the latest lines of the log for those who test the game on a device. Until Initialize it does nothing.
class LogCatcher {
public:
    explicit LogCatcher(Assets& assets) : _assets(assets) {}

    void Initialize();
    bool IsInitialized() const { return bool(_hears); }

    // The oldest first; at most 100.
    const std::deque<std::string>& Logs() const { return _logs; }
    // Over everything, until it is closed.
    void Show();
    ReactiveProperty<bool> IsShown{false};  // what lies beneath has no back key meanwhile

    // The message and where it came from. Warnings and the like are none.
    ReactiveCommand<std::string, std::string> WhenError;

private:
    void HandleLog(const std::string& message, const std::string& stack, LogKind kind);
    Task<> ShowAsync(Scope& open);

    Assets& _assets;
    std::deque<std::string> _logs;
    Guard _hears;
    ScopeSlot _open;
};
