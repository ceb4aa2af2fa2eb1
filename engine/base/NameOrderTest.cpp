/*
 * Sorts a reversed list of names back into the expected order, and checks that capitals alone do
 * not put a name first.
 */
#include "engine/base/NameOrder.h"

#include <algorithm>

#include <gtest/gtest.h>

TEST(NameOrder, GoesByCodePointWhateverTheCase) {
    const std::vector<std::string> inOrder = {"",       "10",   "adelia", "Bat", "bats", "Zozovu",
                                              "éclair", "Élan", "バビ",   "學",  "바비"};
    std::vector names(inOrder.rbegin(), inOrder.rend());
    std::ranges::sort(names, NameIsBefore);
    EXPECT_EQ(names, inOrder);
    EXPECT_FALSE(NameIsBefore("VAVI", "vavi"));
}
