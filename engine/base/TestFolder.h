#pragma once

#include <filesystem>
#include <string>

#include <gtest/gtest.h>

#include "engine/base/TestPaths.h"

// An empty folder of the running test's own: tests run side by side.
inline std::filesystem::path TestFolder() {
    const auto* test = testing::UnitTest::GetInstance()->current_test_info();
    const auto folder = BuildDir() / "test" / (std::string(test->test_suite_name()) + "." + test->name());
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    return folder;
}
