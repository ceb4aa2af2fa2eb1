#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Scope.h"
#include "engine/base/fields/Enum.h"

ENUM(LogKind, int32_t, Error, Assert, Warning, Log, Exception)

// One line for people who look for a cause. Never a token, a receipt or a device id.
void Log(std::string_view message, LogKind kind = LogKind::Log);
inline void LogWarning(std::string_view message) { Log(message, LogKind::Warning); }
inline void LogError(std::string_view message) { Log(message, LogKind::Error); }

// Until the guard goes, hears every line of the main thread, except those that it causes itself. Errors come with
// the calls that led to them, one a line, as llvm-symbolizer reads them: "galvorne 0x2a41f0".
using LogSink = std::function<void(const std::string& message, const std::string& stack, LogKind kind)>;
Guard AddLogSink(LogSink sink);
