#include "game/testing/TestGame.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/scripts/ExplainedScreens.h"
#include "game/ui/framework/guide/UIGuideModel.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/academy/AcademySamples.h"
#include "game/ui/screens/gear/GearSamples.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

namespace {

using enum eTutorialType;
using End = eTutorialEnd;

struct ExplainedScreens : GameTest {
    ExplainedScreens() { Service<TutorialController>().Scripts = ExplainedScreenScripts(); }
    ~ExplainedScreens() { Visit.End(); }

    void EnterLobby() {
        Game->Ui().CloseAll();
        Game->Ui().Open(ScreenId::UILobbyHUD);
        Service<LobbyNavigation>().Enter(Visit.Renew());
        ASSERT_TRUE(Game->WaitUntil([this] { return Game->Ui().IsOpen(ScreenId::UILobby); }));
    }

    Task<> NoteAsync(eTutorialType type, bool isForce) {
        const End end = co_await Tutorial.StartAsync(type, isForce);
        Ends.push_back(end);
    }
    void Start(eTutorialType type, bool isForce = false) {
        Ends.clear();
        SC_TutorialClear reply;
        reply.PID = int32_t(Clears()) + 1;
        reply.Tutorial2 = {1 << (int(type) - int(Gacha))};
        Game->Server.Answer("Tutorial/Clear", "TutorialClear", ToJson(reply).Write());
        Game->Life.Start(NoteAsync(type, isForce));
    }
    // Taps whatever the guide shows, until it asks for nothing more.
    void Follow() {
        const auto tap = [this] {
            const auto* guide = Game->Ui().Find<UIGuideModel>();
            const auto step = guide && guide->View ? guide->Current.Value() : nullptr;
            if (!step || step->IsEmpty()) return;
            for (const char* button : {"ButtonMent", "ButtonMaskBox", "ButtonMaskCircle"})
                guide->View->OnClickEvent(button);
        };
        ASSERT_TRUE(Game->WaitUntil([&] { return tap(), !Tutorial.IsPlaying(); }));
        ASSERT_TRUE(Game->WaitUntil([] { return !Service<LobbyNavigation>().HasLink(); }));
    }
    size_t Clears() { return Game->Server.Bodies("Tutorial/Clear").size(); }

    std::vector<End> Ends;
    ScopeSlot Visit;
    ITutorial& Tutorial = Service<ITutorial>();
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
    Game->Reply(ePacketType::Login, R"({"CharacterInfos":{"10001":{"DataIndex":10001}},"GemInfos":{"1001":{}}})");
    std::vector<ScreenSample> samples = GearSamples(Game->Ui());
    std::ranges::move(AcademySamples(Game->Ui()), std::back_inserter(samples));
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Sample);
        EnterLobby();
        const size_t clears = Clears();
        Start(it.Type);
        Follow();
        EXPECT_EQ(Ends, std::vector<End>{}) << "it waits for the screen";
        Start(it.Type);
        Follow();
        EXPECT_EQ(Ends, std::vector{End::Cancelled}) << "the new one takes over";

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

TEST_F(ExplainedScreens, LetOffWhoHasNoGemToCraft) {
    Game->Reply(ePacketType::Login, "{}");
    Start(GemLevelUp);
    Follow();
    EXPECT_EQ(Ends, std::vector{End::Completed});
    EXPECT_EQ(Clears(), 1u);
}
