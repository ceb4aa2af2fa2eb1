/*
 * Feeds the tutorial loader a sheet of two marks, 23 and 24, and expects one entry back.
 */
#include "game/data/ProgressTables.h"

#include <gtest/gtest.h>

namespace {

TEST(ProgressTables, ATutorialsMarkFitsItsSlot) {
    TutorialTable tutorials;
    EXPECT_EQ(tutorials.LoadSource("Tutorial.tsv", "Index\tSaveIndex\n1\t23\n2\t24\n").size(), 1u);
}

}  // namespace
