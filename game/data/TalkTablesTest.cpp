/*
 * Checks how talk rows are stored: a common part, then the parameters that belong to the row's
 * command. One test loads three rows from source text, compares their bytes and reads them back;
 * the other hands in bytes whose command is unknown.
 */
#include "game/data/TalkTables.h"

#include <gtest/gtest.h>

namespace {

std::vector<uint8_t> Stored(const Talk2Table& table) {
    auto bytes = table.SaveBinaryData();
    return {bytes.begin() + 4, bytes.end()};  // without the number of rows
}

TEST(TalkTables, TheParametersFollowTheCommand) {
    Talk2Table talk;
    const auto faults = talk.LoadSource("Talk2.tsv",
                                        "Index\tGroup\tTalkActionType\tIsWaitForFinish\tIsWaitForClick\tParam\n"
                                        "5\t100\tDelay\ttrue\tfalse\t{`Duration`: 1.5}\n"
                                        "6\t100\tNarrationClose\n"
                                        "7\t100\tSetBg\t\t\t{`Atlas`: `StoryBgAtlas`}\n");
    ASSERT_EQ(faults, std::vector<std::string>());
    // Little-endian: Index 5, Group 100, the command as 15, one byte for each of the two flags,
    // then 1.5 as the float 0x3FC00000. That makes 18 bytes, so the 6 of the next row follows at
    // once.
    const std::vector<uint8_t> start{5, 0, 0, 0, 100, 0, 0, 0, 15, 0, 0, 0, 1, 0, 0, 0, 0xC0, 0x3F, 6, 0, 0, 0};
    const auto stored = Stored(talk);
    EXPECT_EQ(std::vector(stored.begin(), stored.begin() + 22), start);
    EXPECT_EQ(stored.size(), 18 + 14 + 14 + 13 + 1 + 8u);

    Talk2Table again;
    ASSERT_TRUE(again.LoadDataFromByteArray(talk.SaveBinaryData()));
    const auto* background = dynamic_cast<const Talk2ExSetBg*>(again.Find(7)->ExtraData.get());
    ASSERT_TRUE(background);
    EXPECT_EQ(background->Atlas, "StoryBgAtlas");
    // The source gives no Width, so this is a default.
    EXPECT_EQ(background->Width, 720);
}

TEST(TalkTables, ACommandThatNobodyKnowsFailsTheTable) {
    ByteWriter bytes;
    // One row, with Index 5 and Group 100; its command 34 must fail.
    for (const int32_t value : {1, 5, 100, 34}) bytes.Write(value);
    bytes.Write(uint16_t(0));
    std::string reason;
    EXPECT_FALSE(Talk2Table().LoadDataFromByteArray(bytes.Bytes(), &reason));
    EXPECT_NE(reason.find("34"), reason.npos) << reason;
}

}  // namespace
