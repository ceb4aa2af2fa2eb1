/*
 * Writes each message to stderr from whatever thread it comes, then passes those of the main
 * thread to the registered sinks, adding a stack for errors, asserts and exceptions.
 */
#include "engine/base/Log.h"

#include <dlfcn.h>
#include <unwind.h>

#include <cstdio>
#include <cstring>
#include <map>
#include <thread>

namespace {
// Set while statics are initialised, so the thread that does this counts as the main one.
const std::thread::id mainThread = std::this_thread::get_id();
std::map<int, LogSink> sinks;
int lastSink = 0;
bool telling = false;

_Unwind_Reason_Code AddCall(_Unwind_Context* call, void* lines) {
    constexpr size_t Enough = 1000;
    auto& stack = *static_cast<std::string*>(lines);
    const auto* place = reinterpret_cast<const char*>(_Unwind_GetIP(call));
    Dl_info program;
    if (!place || !dladdr(place, &program) || stack.size() > Enough) return _URC_END_OF_STACK;
    const char* slash = std::strrchr(program.dli_fname, '/');
    char line[128];
    // Cutting the name to 80 characters leaves room for the offset in the 128 bytes.
    std::snprintf(line, sizeof line, "%.80s 0x%tx\n", slash ? slash + 1 : program.dli_fname,
                  place - static_cast<const char*>(program.dli_fbase));
    stack += line;
    return _URC_NO_REASON;
}
}  // namespace

void Log(std::string_view message, LogKind kind) {
    static constexpr const char* heads[] = {"error: ", "assert: ", "warning: ", "", "exception: "};
    std::fprintf(stderr, "%s%.*s\n", heads[int(kind)], int(message.size()), message.data());
    if (std::this_thread::get_id() != mainThread || telling || sinks.empty()) return;
    std::string stack;
    if (kind != LogKind::Log && kind != LogKind::Warning) _Unwind_Backtrace(&AddCall, &stack);
    telling = true;
    // A copy, so that a sink may add or drop sinks during the walk; one dropped meanwhile still
    // hears this message.
    const auto walk = sinks;
    for (const auto& [number, sink] : walk) sink(std::string(message), stack, kind);
    telling = false;
}

Guard AddLogSink(LogSink sink) {
    sinks.emplace(++lastSink, std::move(sink));
    return Guard([number = lastSink] { sinks.erase(number); });
}
