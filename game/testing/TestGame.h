#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <memory>

#include "engine/base/Frame.h"
#include "engine/base/Services.h"
#include "game/core/Language.h"
#include "game/testing/TestServer.h"

class CallUIEvent;
class Fingers;
class PlayerDataManager;
class SceneObject;
class Template;
class UIController;
class UIView;
enum class ePacketType : int32_t;

// The whole game as the program composes it, on a hidden screen, with the season's content as `check` builds it.
// No scene is open and nobody has logged in; every part of it is a `Service<T>()`.
//
//     TestGame game;
//     game.Reply(ePacketType::Login, "{}");  // numbered replies go on from 1; a gap fetches the account
//     game.Server.Answer("Mail/GetList", "MailGetList", "{}");
//     const UIView& view = game.Seen(*game.Ui().Open<UIMailModel>());
//     game.Press(view, "ButtonTakeAll");
//
// With PICTURES=1 in the environment it draws at full size and leaves pictures in build/dev/pictures.
class TestGame {
public:
    struct Options {
        int Width = 720, Height = 1280;
        // Comes before the game adds its services: [&](Services& it) { it.StandIn<IStore>(store); }
        std::function<void(Services&)> Replace;
        bool HasTables = true;  // false: as before the touch on the login screen
    };
    TestGame();
    explicit TestGame(const Options& options);  // throws when the content has not been built
    ~TestGame();

    UIController& Ui();
    PlayerDataManager& Player();
    const Fingers& Hand();
    // As if the server had answered.
    void Reply(ePacketType type, std::string_view text);
    // With the fonts of that language.
    void Speak(eSystemLanguage language);

    // --- Time: it stands still while workers load or the server answers, so a slow machine plays the same test as
    // a quick one. To see what the game does meanwhile, let the server hold its answers back. ---

    void Run(double seconds = 0.02, double frameSeconds = 0.02);
    bool WaitUntil(const std::function<bool()>& test, double seconds = 180);
    void Wait(Task<> task);

    // --- What is seen ---

    // Its view is there, and so are its pictures.
    UIView& Seen(const CallUIEvent& it);
    void Press(const UIView& view, std::string_view button);
    void Confirm();  // presses the first button of the newest message box
    // It keeps the rules that every picture of a tour is checked by.
    void ExpectReadable(const UIView& view);
    // A copy of a template in the middle of an empty sheet.
    SceneObject& Place(const std::string& address);
    SceneObject& Place(const Template& original);
    // The same for one that the test writes. It may use the sprites of the kit.
    SceneObject& PlaceText(std::string_view json);
    // A picture ("Title/Splash") in place of the screens that lie below.
    void ShowBehind(std::string_view sprite);
    void Picture(const std::string& name);
    int DrawCalls();  // that the stage takes as it is now

    TestServer Server;

private:
    void WaitForOtherThreads() const;

    struct Parts;
    std::unique_ptr<Parts> _parts;

public:
    Scope Life;  // ends before the game does
};

// For tests that need nothing but such a game.
struct GameTest : testing::Test {
    std::unique_ptr<TestGame> Game = std::make_unique<TestGame>();
};
