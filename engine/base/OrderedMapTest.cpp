#include "engine/base/OrderedMap.h"

#include <gtest/gtest.h>

TEST(OrderedMap, KeepsThePlacesOfItsKeys) {
    OrderedMap<char, int> map;
    map['z'] = 5;
    map['a'] = 2;
    map['m'] = 3;
    EXPECT_FALSE(map.Rekey('z', 'a'));
    EXPECT_TRUE(map.Rekey('z', 'b'));
    EXPECT_EQ(map.First([](char, int value) { return value % 2 == 1; })->first, 'b');
    EXPECT_EQ(map.Values(), (std::vector{5, 2, 3}));
}
