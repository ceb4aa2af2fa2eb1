/*
 * Checks that a renamed key keeps its place and value, and that a key already in use is refused.
 */
#include "engine/base/OrderedMap.h"

#include <gtest/gtest.h>

TEST(OrderedMap, KeepsThePlacesOfItsKeys) {
    OrderedMap<char, int> map;
    map['z'] = 5;
    map['a'] = 2;
    map['m'] = 3;
    EXPECT_FALSE(map.Rekey('z', 'a'));
    EXPECT_TRUE(map.Rekey('z', 'b'));
    const std::vector<std::pair<char, int>> entries(map.begin(), map.end());
    EXPECT_EQ(entries, (std::vector<std::pair<char, int>>{{'b', 5}, {'a', 2}, {'m', 3}}));
}
