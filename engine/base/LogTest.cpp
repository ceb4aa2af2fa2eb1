/*
 * Checks that a sink hears the main thread in order, with a stack for the error only, and misses
 * its own echo, the worker and whatever follows the drop.
 */
#include "engine/base/Log.h"

#include <gtest/gtest.h>

#include <thread>

TEST(Log, SinksHearTheMainThreadButNotThemselves) {
    std::string heard;
    Guard hears = AddLogSink([&](const std::string& message, const std::string& stack, LogKind) {
        heard += message + (stack.starts_with("engine_base_tests 0x") ? " with stack, " : ", ");
        Log("echo");
    });
    Log("plain");
    std::thread([] { LogError("worker"); }).join();
    LogError("error");
    hears.Drop();
    Log("late");
    EXPECT_EQ(heard, "plain, error with stack, ");
}
