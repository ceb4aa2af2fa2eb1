/*
 * Checks a list with room for two against std::vector through growth, copying and removal.
 */
#include "engine/base/SmallList.h"

#include <gtest/gtest.h>

namespace {

TEST(SmallList, KeepsItsItemsWhenItOutgrowsItsRoomAndWhenItIsCopied) {
    SmallList<int, 2> list;
    std::vector<int> expected;
    for (int i = 0; i < 20; i++) {
        list.push_back(i);
        expected.push_back(i);
        SmallList<int, 2> copy = list;
        EXPECT_TRUE(std::ranges::equal(copy, expected));
        // Changing the copy must leave list alone; the next round's comparison would show shared
        // storage.
        copy[0] = -1;
    }
    list.RemoveIf([](int item) { return item % 2 == 1; });
    list.KeepFirst(3);
    EXPECT_TRUE(std::ranges::equal(list, std::vector{0, 2, 4}));
}

}  // namespace
