/*
 * Checks that a folder lock shuts out a second one, even within one process, until it is
 * destroyed.
 */
#include "engine/platform/FolderLock.h"

#include <gtest/gtest.h>

#include "engine/base/TestFolder.h"

TEST(FolderLock, LetsOneInAtATime) {
    const std::filesystem::path folder = TestFolder();
    {
        const FolderLock first(folder);
        EXPECT_THROW(FolderLock{folder}, std::runtime_error);
    }
    EXPECT_NO_THROW(FolderLock{folder});
}
