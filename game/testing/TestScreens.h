#pragma once

#include "game/testing/TestGame.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UIView.h"

// For tests that open screens and use them.
struct ScreenTest : GameTest {
    UIController& Ui = Game->Ui();

    // Opened, with its pictures.
    template <class Model>
    auto Seen(auto... args) {
        const auto it = Ui.Open<Model>(args...);
        Game->Seen(*it);
        return it;
    }
    // Each waits for the screen first. Answer gives the text of the message box.
    void Dismiss() { Answer("Button2"); }
    void Dismiss(ScreenId screen) {
        ASSERT_TRUE(Game->WaitUntil([&] { return Ui.IsOpen(screen); }));
        Ui.Close(screen);
        GoOn();
    }
    std::string Answer(std::string_view button = "Button1") {
        if (!Game->WaitUntil([this] { return Ui.IsOpen("UIMessageBox"); }, 20)) {
            ADD_FAILURE() << "no box has come";
            return "";
        }
        const auto* box = Ui.Find<UIMessageBoxModel>();
        const std::string text = box->Box.Text;
        Game->Seen(*box).OnClickEvent(button);
        GoOn();
        return text;
    }
    // What follows a message may ask the server again.
    void GoOn() { Game->Run(0.2); }
    void WaitUntilFree(const CallUIEvent& it) {
        ASSERT_TRUE(Game->WaitUntil([&] { return !it.BlockReasons.Any(); }));
    }
};
