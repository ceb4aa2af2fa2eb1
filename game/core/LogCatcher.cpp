#include "game/core/LogCatcher.h"

namespace {

constexpr size_t MaxLogs = 100;
constexpr const char* KindNames[] = {"Error", "Assert", "Warning", "Log", "Exception"};

}  // namespace

LogCatcher::~LogCatcher() {
    if (_sink) RemoveLogSink(_sink);
}

void LogCatcher::Initialize() {
    if (_sink) return;
    _sink = AddLogSink([this](const std::string& message, const std::string& stack, LogKind kind) {
        HandleLog(message, stack, kind);
    });
}

void LogCatcher::HandleLog(const std::string& message, const std::string& stack, LogKind kind) {
    if (_logs.size() >= MaxLogs) _logs.pop_front();
    _logs.push_back(std::string(KindNames[int(kind)]) + ": " + message + "\n" + stack);
    if (kind == LogKind::Error) WhenError.Execute(message, stack);
}
