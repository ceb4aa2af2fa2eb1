/*
 * Checks the tutorials that explain a screen, run on their own without the rest of the game's
 * scripts. Start launches NoteAsync on the game's lifetime, and that coroutine appends to Ends how
 * the run came out; the tests then compare Ends and the number of clear requests. Follow has to
 * come between a start and the checks, since it lets the run get as far as it can.
 */
#include "game/net/requests/ProgressRequests.h"
#include "game/testing/TestPupil.h"
#include "game/tutorial/scripts/ExplainedScreens.h"
#include "game/ui/screens/academy/AcademySamples.h"
#include "game/ui/screens/gear/GearSamples.h"

namespace {

using enum eTutorialType;
using End = eTutorialEnd;

struct ExplainedScreens : TestPupil {
    ExplainedScreens() { Service<TutorialController>().Scripts = ExplainedScreenScripts(); }

    Task<> NoteAsync(eTutorialType type, bool isForce) {
        const End end = co_await Tutorial.StartAsync(type, isForce);
        Ends.push_back(end);
    }
    void Start(eTutorialType type, bool isForce = false) {
        // Emptied before the new run begins, so an older run that this start cancels still reports
        // into the fresh list. That is why the second start of a pair finds Cancelled there.
        Ends.clear();
        SC_TutorialClear reply;
        reply.PID = int32_t(Clears()) + 1;
        // One bit per type, counted from Gacha: Gacha itself gives 1 << 0 = 1, the type after it
        // 2, the next 4. The PID is one above the clears sent so far, so the first answer carries
        // 1.
        reply.Tutorial2 = {1 << (int(type) - int(Gacha))};
        Game->Server.Answer("Tutorial/Clear", "TutorialClear", ToJson(reply).Write());
        Game->Life.Start(NoteAsync(type, isForce));
    }
    // Waits out a pending lobby link too, so that the next step doesn't start in the middle of a
    // navigation.
    void Follow() {
        TestPupil::Follow();
        ASSERT_TRUE(Game->WaitUntil([] { return !Service<LobbyNavigation>().HasLink(); }));
    }

    std::vector<End> Ends;
};

}  // namespace

TEST_F(ExplainedScreens, WaitForThePlayerAndKeepNobodyFromAskingAgain) {
    const struct {
        eTutorialType Type;
        std::string_view Group, Sample;
    } cases[] = {{CharacterWeaponGradeUp, "Weapon", "Last grade"},
                 {CharacterCardGradeUp, "Card", "Grade"},
                 {GemLevelUp, "Gem", "Craft"},
                 {ClassTeacher, "Classes", "Teacher"},
                 {Class, "Classes", "Next"}};
    Game->Reply(ePacketType::Login, R"({"CharacterInfos":{"10001":{"DataIndex":10001}},
        "EquipInfos":{"1":{"DataIndex":28106,"Level":1}},"CardInfos":{"53031":{"DataIndex":53031,"Level":1}},
        "GemInfos":{"1001":{}}})");
    std::vector<ScreenSample> samples = GearSamples(Game->Ui());
    std::ranges::move(AcademySamples(Game->Ui()), std::back_inserter(samples));
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Sample);
        EnterLobby();
        const size_t clears = Clears();
        Start(it.Type);
        Follow();
        EXPECT_EQ(Ends, std::vector<End>{}) << "it waits for the screen";
        EXPECT_FALSE(Game->Ui().IsOpen("UIGuide")) << "and leaves the lobby to itself";
        Start(it.Type);
        Follow();
        EXPECT_EQ(Ends, std::vector{End::Cancelled}) << "the new one takes over";

        // The result is used without a comparison with end(), so each Group and Sample above must
        // name a sample that exists.
        std::ranges::find_if(samples, [&it](const ScreenSample& sample) {
            return sample.Group == it.Group && sample.Name == it.Sample;
        })->Open();
        ASSERT_TRUE(Game->WaitUntil([this] { return Tutorial.IsPlaying(); }));
        Follow();
        EXPECT_EQ(Ends, (std::vector{End::Cancelled, End::Completed}));
        EXPECT_EQ(Clears(), clears + 1);

        Start(it.Type, true);
        Follow();
        EXPECT_EQ(Ends, std::vector{End::Completed});
        EXPECT_EQ(Clears(), clears + 1) << "a repetition grants nothing";
    }
}

TEST_F(ExplainedScreens, LetOffWhoHasNothingThatTheScreenIsFor) {
    Game->Reply(ePacketType::Login, "{}");
    // An empty account owns no weapon, card or gem, so these end as Completed and are cleared
    // without a screen being opened.
    for (const eTutorialType type : {CharacterWeaponGradeUp, CharacterCardGradeUp, GemLevelUp}) {
        const size_t clears = Clears();
        Start(type);
        Follow();
        EXPECT_EQ(Ends, std::vector{End::Completed}) << EnumName(type);
        EXPECT_EQ(Clears(), clears + 1);
    }
}
