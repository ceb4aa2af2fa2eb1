#include "game/net/PacketTypes.h"
#include "game/net/Packets.h"
#include "game/player/PlayerData.h"
#include "game/player/TestPlayer.h"

namespace {

class ReplyHandlers : public TestPlayer {};

}  // namespace

TEST_F(ReplyHandlers, KnowEveryReplyButTheOnesNobodySends) {
    const uint64_t before = Player.Revision();
    for (const auto& [name, value] : EnumOf<ePacketType>().Entries()) {
        std::string fault;
        const auto reply = Player.Take(ePacketType(value), R"({"Error":5,"result":5})", 0, fault);
        const bool isKnown = name != "None" && name != "EquipForgeNormal" && name != "EquipForgeAdvanced";
        EXPECT_EQ(reply != nullptr, isKnown) << name << fault;
    }
    EXPECT_EQ(Player.Revision(), before);
}

TEST_F(ReplyHandlers, ApplyAReplyOnceAndWhole) {
    Player.Data.PID = 7;
    std::string fault;
    const auto take = [&](const char* text) {
        return Player.Take(ePacketType::SkillLevelUp, text, 0, fault) != nullptr;
    };
    const auto& levels = Player.Data.SkillLevels;
    EXPECT_TRUE(take(R"({"PID":7,"SkillLevels":{"1":2}})"));  // not newer
    EXPECT_TRUE(take(R"({"PID":9,"Error":141,"SkillLevels":{"1":2}})"));
    EXPECT_FALSE(take(R"({"PID":9,"SkillLevels":{"1":2,"2":"x"}})"));
    EXPECT_FALSE(take("[]"));
    EXPECT_TRUE(levels.empty());
    EXPECT_EQ(Player.PID(), 7);
    EXPECT_TRUE(take(R"({"PID":9,"SkillLevels":{"1":2},"Later":[1]})"));
    EXPECT_EQ(levels.at(1), 2);
    EXPECT_EQ(Player.PID(), 9);
}
