#include "engine/base/Log.h"

#include <cstdio>
#include <map>
#include <thread>

namespace {
const std::thread::id mainThread = std::this_thread::get_id();
std::map<int, LogSink> sinks;
int lastSink = 0;
bool telling = false;
}  // namespace

void Log(std::string_view message, LogKind kind) {
    static constexpr const char* heads[] = {"error: ", "assert: ", "warning: ", "", "exception: "};
    std::fprintf(stderr, "%s%.*s\n", heads[int(kind)], int(message.size()), message.data());
    if (telling || std::this_thread::get_id() != mainThread) return;
    telling = true;
    const auto walk = sinks;
    for (const auto& [number, sink] : walk) sink(std::string(message), "", kind);
    telling = false;
}

int AddLogSink(LogSink sink) {
    sinks.emplace(++lastSink, std::move(sink));
    return lastSink;
}

void RemoveLogSink(int number) { sinks.erase(number); }
