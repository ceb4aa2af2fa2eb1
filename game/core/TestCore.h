#pragma once

#include <gtest/gtest.h>

#include <thread>

#include "engine/assets/Assets.h"
#include "engine/assets/TestPackage.h"
#include "engine/base/TestFolder.h"

// A frame loop and assets of the test's own making.
class TestCore : public testing::Test {
protected:
    Assets& Install(const std::vector<TestAsset>& package, const std::string& remote = "") {
        WriteTestPackage(Folder / "package", package);
        return Content.emplace(Folder / "package", Folder / "cache", remote);
    }

    // Plays frames until the task is through. Time stands still meanwhile, however slow the disk is.
    template <class T>
    auto Await(Task<T> task) {
        auto settled = Settle(std::move(task));
        while (!settled.Done()) {
            Loop.Frame(0);
            std::this_thread::yield();
        }
        return settled.await_resume();
    }

    const std::filesystem::path Folder = TestFolder();
    FrameLoop Loop;
    std::optional<Assets> Content;
    Scope Life;
};
