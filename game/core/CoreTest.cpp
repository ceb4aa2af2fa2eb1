/*
 * Checks the keys and values of saved settings, the pace that several time requests agree on, and
 * the picking of firsts by key. The settings tests read and write the store directly beside the
 * controller, which pins down the stored form and not just the round trip.
 */
#include <gtest/gtest.h>

#include "engine/base/TestFolder.h"
#include "engine/platform/App.h"
#include "game/core/DistinctBy.h"
#include "game/core/LocalSettingsController.h"
#include "game/core/TimeController.h"

namespace {

struct Core : testing::Test {
    FrameLoop Loop;
    std::unique_ptr<Device> Phone = Device::Make(TestFolder());
    App Program{*Phone};
    SettingsStore Store{Phone->DataFolder / "settings-core-test.json", Program};
    LocalSettingsController Settings{Store};
    // The file may still hold what an earlier test saved.
    Core() { Store.DeleteAll(); }
};

}  // namespace

TEST_F(Core, SettingsHaveTheKeysThatAreStoredAlready) {
    using enum eLocalSettingType;
    EXPECT_EQ(Settings.GetKey(BgmVolumn), "BgmVolumn_1");
    EXPECT_EQ(Settings.GetKey({Talk, 1203}), "Talk_1_1203");
    Store.Set("LoginHandle", std::string("abc"));
    // Filters belong to an account, so the login handle goes in front; the notice view lies
    // outside that range.
    EXPECT_EQ(Settings.GetKey(CharacterFilterGet), "abcCharacterFilterGet_1");
    EXPECT_EQ(Settings.GetKey(Client_OnTimeOpenNoticeView), "Client_OnTimeOpenNoticeView_1");
    // Being a member is a flag of its own, so -1 is a number like others.
    EXPECT_EQ(Settings.GetKey({Talk, -1}), "Talk_1_-1");
    EXPECT_EQ(Settings.GetKey(LoginHandle), "LoginHandle");
}

TEST_F(Core, SettingsComeBackOrGiveTheDefault) {
    using enum eLocalSettingType;
    EXPECT_EQ(Settings.GetValue(CharacterSortOption, 1000), 1000);
    EXPECT_TRUE(Settings.GetValue(ShowBattleDamage, true));
    Settings.Save({Talk, 7}, true);
    EXPECT_EQ(Store.Get("Talk_1_7", 0), 1);
    // Only a stored number above 0 is true, and the default counts only when the key is missing.
    Store.Set("Talk_1_7", -1);
    EXPECT_FALSE(Settings.GetValue({Talk, 7}, true));
    // 2^40 does not fit into 32 bits, so it is stored as text.
    Settings.Save(LastOpenStage, int64_t(1) << 40);
    EXPECT_EQ(Settings.GetValue(LastOpenStage, int64_t(0)), int64_t(1) << 40);
    Store.Set("LastOpenStage_1", std::string("no number"));
    EXPECT_EQ(Settings.GetValue(LastOpenStage, int64_t(5)), 5);
}

static_assert(!SettingValue<double> && !SettingValue<size_t> && !SettingValue<const char*>);

TEST_F(Core, TheSlowestRequestSetsThePaceOfTheGame) {
    TimeController time;
    Guard stop = time.AddScale(0);
    Guard half = time.AddScale(0.5f);
    EXPECT_EQ(Loop.TimeScale, 0);
    stop.Drop();
    EXPECT_EQ(Loop.TimeScale, 0.5);
    half.Drop();
    EXPECT_EQ(Loop.TimeScale, 1);

    Guard ease = time.AddScale(1, 0, 0.3f);
    EXPECT_TRUE(time.HoldsPlay());  // as soon as it is about to
    // From 1 to 0 in 0.3 seconds: after 3 frames of 0.05 half the time is gone, after 7 all of it.
    for (int i = 0; i < 3; i++) Loop.Frame(0.05);
    EXPECT_NEAR(Loop.TimeScale, 0.5, 1e-5);
    for (int i = 0; i < 4; i++) Loop.Frame(0.05);
    EXPECT_EQ(Loop.TimeScale, 0);  // and stays
    time.Clear();
    Guard newer = time.AddScale(0.25f);
    ease.Drop();  // its request is long gone
    EXPECT_EQ(Loop.TimeScale, 0.25);

    // It starts and ends at 0, which is below the 0.25 still held.
    const Guard level = time.AddScale(0, 0, 1);
    Loop.Frame(0.05);
    EXPECT_EQ(Loop.TimeScale, 0);
}

TEST(DistinctBy, KeepsTheFirstOfEachKeyInOrder) {
    const std::vector words{"pear", "apple", "plum", "fig", "almond"};
    EXPECT_EQ(DistinctBy(words, [](const char* word) { return word[0]; }),
              (std::vector{words[0], words[1], words[3]}));
}
