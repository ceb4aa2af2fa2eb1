#include <set>

#include "game/app/Scenes.h"
#include "game/app/gallery/SampleAccount.h"
#include "game/core/TimeController.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/testing/TestGame.h"
#include "game/testing/TestGuide.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

namespace {

using enum eTutorialType;

// What a script waits for, as far as the guide shows it.
ENUM(eWait, int32_t, Line, Hole, Look, Moment, Silence)

eWait WaitNow() {
    const auto step = GuideStep();
    if (!step) return eWait::Silence;  // an answer of the server, a popup, a screen before the first line
    if (step->IsEmpty()) return eWait::Look;
    if (step->Ended.IsSet()) return eWait::Moment;
    return std::holds_alternative<GuideMent>(step->Request) ? eWait::Line : eWait::Hole;
}

// In the lobby of a player who has everything, and does what the guide asks.
struct InterruptedTutorial : GameTest, testing::WithParamInterface<eTutorialType> {
    InterruptedTutorial() {
        LogInSampleAccount();
        Game->Player().Data.Tutorial = 3;
        Game->Player().Data.Tutorial2 = {-1, -1};  // or the lobby would start some by itself
        for (TutorialScript& script : Tutor.Scripts) script.IsDue = nullptr;
    }

    void Pass() {
        constexpr double beat = 0.1;  // seconds
        Game->Run(beat, beat);
    }
    void GoWhereItBegins(eTutorialType type) {
        const auto isOpen = std::make_shared<bool>(false);
        Service<Scenes>().OpenLobby(Guard([isOpen] { *isOpen = true; }));
        for (int beats = 0; !*isOpen; beats++) {
            if (beats > 300) throw std::runtime_error("the lobby never came");
            Pass();
        }
        if (type == UnlockFarming || type == UnlockAbilityTest || type == UnlockOlympiad)
            Service<LobbyNavigation>().Open("UIStageMain");
    }

    void Start(eTutorialType type) {
        const std::string number = std::to_string(Game->Player().Data.PID + 1);
        Game->Server.Answer("Tutorial/Clear", "TutorialClear",
                            R"({"Tutorial":3,"Tutorial2":[-1,-1],"PID":)" + number + "}");
        Game->Life.Start(PlayAsync(type));
    }
    Task<> PlayAsync(eTutorialType type) {
        HasEnded = false;
        co_await Tutor.StartAsync(type, true);
        HasEnded = true;
    }
    bool IsPlaying() const { return Tutor.IsPlaying() || Tutor.IsPlayingClientTutorial(); }
    // Until it waits for something else than these. False when it never does.
    bool PlayUntilAnotherThan(const std::set<eWait>& known) {
        constexpr int steady = 3, patience = 200;  // beats
        std::pair<const void*, eWait> last{};
        for (int unchanged = 0; unchanged < patience && IsPlaying(); unchanged++) {
            const std::pair<const void*, eWait> now{GuideStep().get(), WaitNow()};
            if (std::exchange(last, now) != now) unchanged = 0;
            if (unchanged == steady) {
                if (!known.contains(now.second)) return true;
                ObeyGuide();
                for (const ScreenId popup : {ScreenId("UICommonReward"), ScreenId("UIMessageBox")})
                    Game->Ui().Close(popup);
            }
            Pass();
        }
        return false;
    }

    TutorialController& Tutor = Service<TutorialController>();
    bool HasEnded = true;
};

// Those in battles end at once here; they have a test beside their scripts.
TEST_P(InterruptedTutorial, LeavesNothingBehindWhateverItWaitsFor) {
    std::set<eWait> known;
    for (bool isAnother = true; isAnother;) {
        GoWhereItBegins(GetParam());
        Start(GetParam());
        isAnother = PlayUntilAnotherThan(known);
        const eWait wait = WaitNow();
        known.insert(wait);
        SCOPED_TRACE("ended at a " + EnumName(wait));

        const bool wasPlaying = IsPlaying();  // or its starter may wait for an offer that is shown
        Tutor.ResetCurrentTutorial();
        EXPECT_FALSE(IsPlaying() || Game->Ui().IsOpen("UIGuide"));
        EXPECT_TRUE(!wasPlaying || Game->WaitUntil([this] { return HasEnded; }, 5)) << "its starter still waits";
        EXPECT_EQ(Service<TimeController>().Count(), 0);
    }
}

std::vector<eTutorialType> AllButTheBattle() {
    std::vector<eTutorialType> types;
    for (const TutorialScript& script : TutorialScripts())
        if (script.Type != TutorialBattle) types.push_back(script.Type);
    return types;
}
INSTANTIATE_TEST_SUITE_P(Long, InterruptedTutorial, testing::ValuesIn(AllButTheBattle()),
                         [](const auto& type) { return EnumName(type.param); });

}  // namespace
