/*
 * Feeds JSON texts to Take and checks what the player's data holds afterwards. The tests cover
 * which packet types are known, when a reply is refused or left unapplied, and which values stay
 * when a reply doesn't name them.
 */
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
        // The error keeps Take from applying anything, so each type can be tried without changing
        // the player.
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
    // Take returns the reply even when it isn't applied, so only the checks on levels and PID
    // below show that nothing happened.
    EXPECT_TRUE(take(R"({"PID":7,"SkillLevels":{"1":2}})"));  // not newer
    EXPECT_TRUE(take(R"({"PID":9,"Error":141,"SkillLevels":{"1":2}})"));
    // Key 1 is fine, but the "x" refuses the whole reply.
    EXPECT_FALSE(take(R"({"PID":9,"SkillLevels":{"1":2,"2":"x"}})"));
    EXPECT_FALSE(take("[]"));
    EXPECT_TRUE(levels.empty());
    EXPECT_EQ(Player.PID(), 7);
    // The unknown field Later is no fault.
    EXPECT_TRUE(take(R"({"PID":9,"SkillLevels":{"1":2},"Later":[1]})"));
    EXPECT_EQ(levels.at(1), 2);
    EXPECT_EQ(Player.PID(), 9);
}

// As from a server that tells less than this one.
TEST_F(ReplyHandlers, LeaveWhatAReplyDoesNotTell) {
    const auto told = [this] { return std::pair(Player.Data.Stamina, Player.Data.StaminaRecoveryStartTime); };
    Reply(ePacketType::AccountGet, R"({"Stamina":40,"StaminaRecoveryStartTime":5000,"MailInfos":{"1":{},"2":{}},
                                       "DormitoryMainInfos":{"StartTime":7000}})");
    // The reward raises the stamina from 40 to 45, while the start time stays.
    Reply(ePacketType::MailOpen, R"({"PID":1,"DeleteMailIndex":1,"RewardInfos":[{"DataIndex":2,"Count":5}]})");
    Reply(ePacketType::MailOpens, R"({"PID":2,"DeleteMailIndexs":[2]})");
    EXPECT_TRUE(Player.Data.MailInfos.empty());
    EXPECT_EQ(told(), std::pair(45, int64_t(5000)));
    Reply(ePacketType::MailOpen, R"({"PID":3,"Stamina":0,"StaminaRecoveryStartTime":6000})");
    EXPECT_EQ(told(), std::pair(0, int64_t(6000)));

    // Names no dormitory, so the 7000 from the first account must remain.
    Reply(ePacketType::AccountGet, R"({"PID":3,"Stamina":1})");
    EXPECT_EQ(Player.Data.DormitoryMainInfo.StartTime, 7000);
}
