/*
 * Gives tests a folder, a frame loop and, once Install has written a package, the assets read from
 * it.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/assets/TestPackage.h"
#include "engine/base/TestAwait.h"
#include "engine/base/TestFolder.h"

// A frame loop and assets of the test's own making.
class TestCore : public testing::Test {
protected:
    Assets& Install(const std::vector<TestAsset>& package, const std::string& remote = "") {
        WriteTestPackage(Folder / "package", package);
        return Content.emplace(Folder / "package", Folder / "cache", remote);
    }

    const std::filesystem::path Folder = TestFolder();
    FrameLoop Loop;
    std::optional<Assets> Content;
    // Declared last, so it is destroyed before the assets and the loop.
    Scope Life;
};
