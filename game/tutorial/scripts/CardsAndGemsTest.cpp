/*
 * Logs in with one account after another, each lacking something for the card or gem lesson or
 * already done with it, and visits the lobby. The tutorial that is due must then end by itself,
 * with the right last lines and a clear sent to the server.
 */
#include "game/net/PacketTypes.h"
#include "game/testing/TestPupil.h"

using CardsAndGems = TestPupil;

// Else the lobby would lead him through it again at every visit.
TEST_F(CardsAndGems, LetOffWhoIsDoneOrLacksSomething) {
    using enum eTutorialType;
    // Sets of bits. 4194304 is 1 << 22, a single bit in the first number; [0,1] has the lowest bit
    // of the second number, and [0,3] the two lowest, so one more link of the gem lesson is done.
    constexpr const char *cards = "[4194304]", *drill = "[0,1]",
                         *gem = "[0,3]";  // what is cleared, so what is due
    // clang-format off
    const std::string zozovu = R"("CharacterInfos":{"10001":{"DataIndex":10001,"Cards":)",
                      rezuzedor = R"("CharacterInfos":{"10501":{"DataIndex":10501,"EquipInfos":[1]}})",
                      imp = R"("CardInfos":{"53031":{"DataIndex":53031,"Level":1}})",
                      garnet = R"("GemInfos":{"60011":{"Level":1}})",
                      setGarnet = R"("GemInfos":{"60011":{"Level":1,"EquipUId":1}})",
                      drills = R"("ItemInfos":{"103":{"Count":1}})",
                      gun = R"("EquipInfos":{"2":{"DataIndex":28226,"Level":1,"Gems":)",
                      wornGun = R"("EquipInfos":{"1":{"DataIndex":28226,"Level":1,"EquipActorGroup":10501,"Gems":)";
    // Account holds pieces of JSON. Those that end in Cards or Gems are left open, and the case
    // adds the list and two braces: zozovu + "[1,2,3]}}". Among the sockets -1 is closed and 0 is
    // open and empty. Last holds the closing lines without their Tutorial_ prefix.
    const struct {
        const char* What;
        eTutorialType Clears;
        const char* Cleared;
        Lines Account, Last;
    } cases[] = {
        {"she has the card", CharacterCardNext, cards, {zozovu + "[53031,0,0]}}", imp}, {"Exception_Card"}},
        {"she has no room for it, and no stones", CharacterCardNext, cards, {zozovu + "[1,2,3]}}", imp}, {"Contents_Card_Ment_12", "Exception_LevelUp"}},
        {"there is no gunner", WeaponGemNext2, drill, {zozovu + "[]}}", garnet}, {"Contents_Orb_Ment_01", "Exception_Rezuzedor"}},
        {"there is no gem", WeaponGemNext2, drill, {rezuzedor, drills}, {"Contents_Orb_Ment_01", "Exception_Orb"}},
        {"there is no gun", WeaponGemNext2, drill, {rezuzedor, garnet, drills}, {"Exception_OrbOpen", "Exception_OrbSlot"}},
        {"its sockets are open", WeaponGemNext2, drill, {rezuzedor, garnet, drills, gun + "[0,0,0]}}"}, {"Exception_OrbOpen", "Exception_OrbSlot"}},
        {"there is no drill, and no open socket", WeaponGemNext2, drill, {rezuzedor, garnet, gun + "[-1,-1,-1]}}"}, {"Exception_OrbOpen", "Contents_Orb_Ment_18", "Exception_OrbSlot"}},
        {"the gem is set", WeaponGemNext2, gem, {rezuzedor, setGarnet}, {"Contents_Orb_Ment_Done_01", "Contents_Orb_Ment_Done_02"}},
        {"he wears the gun", WeaponGemNext2, gem, {rezuzedor, garnet, wornGun + "[-1,-1,-1]}}"}, {"Contents_Orb_Ment_15", "Contents_Orb_Ment_18", "Exception_OrbSlot"}},
    };
    // clang-format on
    Game->Server.Answer("Tutorial/Clear", "TutorialClear", R"({"Tutorial2":[0,3]})");
    // The cases share one server and one game, and each login replaces the account of the case
    // before.
    for (const auto& it : cases) {
        SCOPED_TRACE(it.What);
        std::string account = R"({"ServerTime":1717988400000,"Tutorial":3)";
        // Each piece brings its own comma, as the account already begins with two fields.
        for (const std::string& part : it.Account) account += "," + part;
        Game->Reply(ePacketType::Login, account + R"(,"Tutorial2":)" + it.Cleared + "}");
        // A fatal failure inside VisitLobby would leave only that function; the macro makes it end
        // this test too.
        ASSERT_NO_FATAL_FAILURE(VisitLobby());
        // A chain can send several clears, and the list may reach back to earlier cases, so only
        // the newest request is compared.
        const auto clears = Game->Server.Bodies("Tutorial/Clear");
        EXPECT_TRUE(!clears.empty() && clears.back().contains(std::to_string(int(it.Clears))));
        ExpectLastHeard(it.Last);
    }
}
