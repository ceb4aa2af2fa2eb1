#include "engine/platform/Device.h"

#include <gtest/gtest.h>

#include "engine/base/TestFolder.h"
#include "engine/platform/Files.h"

// A server takes no other for one, and the player would be shut out at every start.
TEST(Device, DrawsANewIdInPlaceOfADamagedOneAndKeepsIt) {
    const std::filesystem::path folder = TestFolder();
    const std::string first = Device::Make(folder)->Id;
    EXPECT_EQ(Device::Make(folder)->Id, first);
    for (const std::string& damaged : {std::string(), first.substr(1), first + "\n", std::string(32, '\0'),
                                       "\r\n" + first.substr(2), std::string(64, 'a')}) {
        ReplaceFile(folder / "device", damaged);
        const std::string fresh = Device::Make(folder)->Id;
        EXPECT_EQ(fresh.size(), 32u);
        EXPECT_EQ(fresh.find_first_not_of("0123456789abcdef"), std::string::npos) << fresh;
        EXPECT_NE(fresh, first);
        EXPECT_EQ(Device::Make(folder)->Id, fresh);
    }
}
