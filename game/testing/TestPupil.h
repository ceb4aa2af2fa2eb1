#pragma once

#include "game/data/TextTable.h"
#include "game/testing/TestGame.h"
#include "game/testing/TestGuide.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

// A player who taps whatever the guide shows, and remembers what it has said.
struct TestPupil : GameTest {
    using Lines = std::vector<std::string>;

    ~TestPupil() { Visit.End(); }

    // False when it shows nothing that waits for one.
    bool TapGuide() {
        const auto step = GuideStep();
        const auto* line = step && !step->Ended.IsSet() ? std::get_if<GuideMent>(&step->Request) : nullptr;
        if (line) Heard.push_back(line->Ment);
        return ObeyGuide();
    }
    // As after a start of the program.
    void EnterLobby() {
        Heard.clear();
        Game->Ui().CloseAll();
        Service<TutorialController>().ResetCurrentTutorial();
        Game->Run();
        Game->Ui().Open("UILobbyHUD");
        Service<LobbyNavigation>().Enter(Visit.Renew());
        ASSERT_TRUE(Game->WaitUntil([this] { return Game->Ui().IsOpen("UILobby"); }));
    }
    // Does what the guide asks for, until it is over or has had so many taps. An impatient one presses the back
    // key all the time, also in the moments in which the guide is silent.
    void Follow(int taps = 1000) {
        ASSERT_TRUE(Game->WaitUntil(
            [&] {
                if (IsImpatient && Game->Ui().IsOpen("UIGuide")) Game->Ui().Escape();
                if (taps > 0 && TapGuide()) taps--;
                Game->Run(0.1, 0.05);
                return taps == 0 || !Tutorial.IsPlaying();
            },
            30));
    }
    // Finds there what is due, and does it.
    void VisitLobby(int taps = 1000) {
        ASSERT_NO_FATAL_FAILURE(EnterLobby());
        ASSERT_TRUE(Game->WaitUntil([this] { return Tutorial.IsPlaying(); }, 20));
        ASSERT_NO_FATAL_FAILURE(Follow(taps));
        Game->Run(0.3, 0.05);
    }
    // The keys of the texts, without their "Tutorial_".
    void ExpectLastHeard(const Lines& lines) {
        Lines expected;
        for (const std::string& line : lines) expected.push_back(TextTable::Get("Tutorial_" + line));
        EXPECT_EQ(Lines(Heard.end() - std::min(Heard.size(), expected.size()), Heard.end()), expected);
    }

    size_t Clears() { return Game->Server.Bodies("Tutorial/Clear").size(); }

    Lines Heard;
    bool IsImpatient = false;
    ScopeSlot Visit;
    ITutorial& Tutorial = Service<ITutorial>();
};
