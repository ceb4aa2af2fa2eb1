/*
 * Checks that the growth walks end as they should for accounts that have everything, too little or
 * nothing, and that an interrupted walk can be resumed. Own sets up the account and the server's
 * answers for one walk, and VisitLobby then plays it. The answers carry running PIDs, so a test
 * has to tell Own how many changes the walk makes before its clear. The account pieces are JSON
 * fragments that Own joins with commas.
 */
#include "game/net/PacketTypes.h"
#include "game/player/PlayerItems.h"
#include "game/testing/TestPupil.h"

namespace {

using enum eTutorialType;

// What the account has cleared when the walk of this type is due, and what when it is done.
std::string ClearedUpTo(eTutorialType type) { return Format("[{0}]", (1 << (int(type) - int(Gacha))) - 1); }

// A pupil whose account is put together from fragments, with the earlier tutorials already
// cleared.
struct HeroGrowth : TestPupil {
    // The walk makes so many changes before it is cleared.
    void Own(const Lines& account, eTutorialType due, int changes = 0) {
        // For a walk three places after Gacha, ClearedUpTo gives (1 << 3) - 1 = 7: the three
        // before it are done and it is not. The clear's answer uses the next type and gives 15,
        // which includes it.
        std::string all = R"({"ServerTime":1717988400000,"Tutorial":3,"Tutorial2":)" + ClearedUpTo(due);
        for (const std::string& part : account) all += "," + part;
        Game->Reply(ePacketType::Login, all + "}");
        Game->Server.Answer("Account/Get", "AccountGet", all + "}");
        // Numbers the answers after the walk's own changes. With one change, which takes PID 1,
        // the clear gets 2 and the package 3; with none they get 1 and 2.
        const auto numbered = [&](int change) { return R"({"PID":)" + std::to_string(change + changes); };
        Game->Server.Answer("Tutorial/Clear", "TutorialClear",
                            numbered(1) + R"(,"Tutorial2":)" + ClearedUpTo(eTutorialType(int(due) + 1)) + "}");
        Game->Server.Answer("IAPPurchase/ShowPackage", "IAPShowPackage", numbered(2) + "}");
    }
};

// clang-format off
const std::string Zozovu = R"("CharacterInfos":{"10001":{"DataIndex":10001}})",
                  Top = R"("CharacterInfos":{"10001":{"DataIndex":10001,"Exp":2000000000}})",
                  Gold = R"("ItemInfos":{"2":{"Count":50000}})",
                  BooksAndGold = R"("ItemInfos":{"2":{"Count":50000},"301":{"Count":10}})",
                  Staff = R"("EquipInfos":{"1":{"DataIndex":28026,"Level":1,"Gems":[0,-1,-1]}})";
// clang-format on

}  // namespace

// Else the lobby would lead him through it again at every visit, and the orientation wait for it for ever.
TEST_F(HeroGrowth, LetsOffWhoHasNothingToGrowWith) {
    const struct {
        const char* What;
        eTutorialType Walk;
        Lines Account, Last;
        int Changes = 0;
    } cases[] = {
        {"nobody is there", CharacterLevelUpNext, {}, {"Exception_Zozovu"}},
        {"she is at the top", CharacterLevelUpNext, {Top, BooksAndGold}, {"Contents_LevelUp_Ment_09"}},
        {"there are no books", CharacterLevelUpNext, {Zozovu, Gold}, {"Contents_LevelUp_Ment_09"}},
        {"the weapon is gone", CharacterWeaponNext, {Zozovu, Gold}, {"Exception_Weapon"}},
        {"there are no whetstones", CharacterWeaponNext, {Zozovu, Gold, Staff}, {"Exception_LevelUp"}, 1},
    };
    // Only the case with the staff gets as far as equipping. This answer takes PID 1, which is why
    // that case alone states one change.
    Game->Server.Answer("Equip/Equip", "Equip", R"({"PID":1,"ActorGroup":10001,"UId":1})");
    for (const auto& it : cases) {
        SCOPED_TRACE(it.What);
        Own(it.Account, it.Walk, it.Changes);
        ASSERT_NO_FATAL_FAILURE(VisitLobby());
        // Cleared although nothing was raised; the last line heard tells which way out the walk
        // took.
        EXPECT_TRUE(Tutorial.IsCleared(it.Walk));
        ExpectLastHeard(it.Last);
    }
}

TEST_F(HeroGrowth, IsNotBrokenOffByTheBackKey) {
    // The one change is the ExpUp answer with PID 1, so the clear follows as 2.
    Own({Zozovu, BooksAndGold}, CharacterLevelUpNext, 1);
    Game->Server.Answer("Character/ExpUp", "CharacterExpUp", R"({"PID":1,"Group":10001,"Exp":10})");
    IsImpatient = true;
    ASSERT_NO_FATAL_FAILURE(VisitLobby());
    EXPECT_TRUE(Tutorial.IsCleared(CharacterLevelUpNext));
}

// It closes the result of the level-up in the moment in which that appears.
TEST_F(HeroGrowth, CountsAResultThatWasOnlyGlancedAt) {
    // Two changes precede the clear, equipping with PID 1 and the level-up with PID 2, so it is
    // answered with 3.
    Own({Zozovu, Staff, R"("ItemInfos":{"2":{"Count":50000},"102":{"Count":100}})"}, CharacterWeaponNext, 2);
    Game->Server.Answer("Equip/Equip", "Equip", R"({"PID":1,"ActorGroup":10001,"UId":1})");
    Game->Server.Answer("Equip/LevelUp", "EquipLevelUp", R"({"PID":2,"UId":1,"Level":2})");
    int glances = 0;
    const auto pressBack = [&] {
        const auto* result = Game->Ui().Find("UIEquipItemLevelUpResult");
        // Waits until the screen is no longer on its way in, then presses back in the first frame
        // after that.
        if (!result || result->IsComing()) return;
        Game->Ui().Escape();
        glances++;
    };
    EachFrame(Phase::Input, pressBack, Game->Life);
    ASSERT_NO_FATAL_FAILURE(VisitLobby());
    // Makes sure that the back key really closed the result, and did so once; with 0 the test
    // would prove nothing.
    EXPECT_EQ(glances, 1);
    EXPECT_TRUE(Tutorial.IsCleared(CharacterWeaponNext));
}

TEST_F(HeroGrowth, IsTakenUpAgainWhereItBrokeOffAndLosesNothing) {
    Own({Zozovu, BooksAndGold, R"("EventOnBoarding":{"Season":1,"Params":[0,0]})"}, CharacterLevelUpNext, 1);
    // Two visits of limited length, 2 and 7 taps, so that the walk breaks off at different places
    // before the request is made.
    for (const int taps : {2, 7}) ASSERT_NO_FATAL_FAILURE(VisitLobby(taps));
    Game->Server.Answer("Character/ExpUp", "Error", R"({"Error":17})");
    ASSERT_NO_FATAL_FAILURE(EnterLobby());
    ASSERT_TRUE(Game->WaitUntil([&] {
        TapGuide();
        return Game->Ui().IsOpen("UIMessageBox");
    }));
    Game->Press(Game->Seen(*Game->Ui().Find("UIMessageBox")), "Button1");
    Follow();
    EXPECT_FALSE(Tutorial.IsCleared(CharacterLevelUpNext));
    // The refused request must not use up any books: the 10 from the login are all still there.
    EXPECT_EQ(Game->Player().Items->GetItemCount(301), 10);

    // Replaces the error answer from above, so the same request now succeeds.
    Game->Server.Answer("Character/ExpUp", "CharacterExpUp", R"({"PID":1,"Group":10001,"Exp":10})");
    // Its opener is cleared, yet the orientation's button leads on.
    Game->Press(Game->Seen(*Game->Ui().Open("UIEventOnBoarding")), "CurrentMissionTutorial");
    EXPECT_EQ(Tutorial.Current, CharacterLevelUpNext);
    Follow();
    EXPECT_TRUE(Tutorial.IsCleared(CharacterLevelUpNext));
}
