/*
 * Checks that App hands on input in order and cancels it with a pause, and that SettingsStore
 * keeps its values through restarts, damaged files and failed writes. The fixture writes what it
 * hears into one string, so that order and number are compared together. Frames run by hand, with
 * made-up lengths.
 */
#include "engine/platform/App.h"

#include <gtest/gtest.h>

#include "engine/base/Frame.h"
#include "engine/base/TestFolder.h"
#include "engine/platform/Files.h"
#include "engine/platform/SettingsStore.h"
#include "engine/platform/TestDevice.h"

namespace {

struct Apps : testing::Test {
    FrameLoop Loop;
    Scope Life;
    // Stands before Game, which keeps a reference to it.
    TestDevice Device;
    App Game{Device};
    std::string Log;

    void SetUp() override {
        Game.Input.WhenPointer.Subscribe(
            [this](const PointerEvent& event) {
                // The event's kind picks the letter, the pointer's number follows: d0 is pointer 0
                // going down.
                Log += "dmuc"[int(event.What)] + std::to_string(event.Pointer) + " ";
            },
            Life);
        Game.Input.WhenBack.Subscribe([this] { Log += "back "; }, Life);
        Game.WhenPaused.Subscribe([this] { Log += "pause "; }, Life);
        Game.WhenResumed.Subscribe(
            [this](double seconds) { Log += "resume" + std::to_string(int(seconds)) + " "; }, Life);
    }
};

}  // namespace

TEST_F(Apps, TellInputInOrderAndCancelItWithThePause) {
    // Leaves no m in the log, as the pointer isn't down.
    Game.Input.Feed(PointerEvent{ePointer::Move, 0});  // hovering
    Game.Input.Feed(PointerEvent{ePointer::Down, 0});
    Game.Input.PressBack();
    Game.Input.Feed(PointerEvent{ePointer::Down, 1});
    Game.Input.Feed(PointerEvent{ePointer::Up, 0});
    // Input waits for the next frame.
    EXPECT_EQ(Log, "");
    Loop.Frame(0.01);
    EXPECT_EQ(Log, "d0 back d1 u0 ");

    Log.clear();
    Game.Input.Feed(PointerEvent{ePointer::Down, 2});
    Game.Pause();
    Game.Pause();
    Device.Now += 50;
    Game.Resume();
    Game.Resume();
    Game.Input.Feed(PointerEvent{ePointer::Up, 1});
    Loop.Frame(0.01);
    // Pause and resume are told at once, pointers with the frame, so d2 comes after both. Pointer
    // 0 was already up and gets no cancel; the late up of pointer 1 is dropped, as its cancel has
    // ended it.
    EXPECT_EQ(Log, "pause resume50 d2 c1 c2 ");
}

TEST_F(Apps, KeepSettingsOverRestartsDamageAndWrongKinds) {
    const std::filesystem::path file = TestFolder() / "settings.json";
    {
        SettingsStore store(file, Game);
        store.Set("Volume", 1.0f);
        store.Set("Language", 23);
        store.Set("Name", std::string("\"a\"\n"));
        store.Set("Gone", 1);
        store.Delete("Gone");
        // Writing waits a while: no file after 0.1 seconds, but one by 1.2.
        Loop.Frame(0.1);
        EXPECT_FALSE(std::filesystem::exists(file));
        for (int i = 0; i < 11; i++) Loop.Frame(0.1);
        EXPECT_TRUE(std::filesystem::exists(file));
        store.Set("Language", 10);
        Game.Pause();
        // Copied while the store still lives, so the 10 can only come from the write at the pause.
        std::filesystem::copy_file(file, file.string() + ".copy");
    }
    SettingsStore store(file.string() + ".copy", Game);
    EXPECT_EQ(store.Get("Volume", 0.5f), 1.0f);
    // Kept as a float, asked for as an int: the fallback comes back.
    EXPECT_EQ(store.Get("Volume", 7), 7);
    EXPECT_EQ(store.Get("Language", 0), 10);
    EXPECT_EQ(store.Get("Name", std::string()), "\"a\"\n");
    EXPECT_FALSE(store.Has("Gone"));

    ReplaceFile(file, "{ half");
    // Asking alone leaves the damaged file as it is.
    EXPECT_EQ(SettingsStore(file, Game).Get("Language", 0), 0);
    EXPECT_EQ(ReadFile(file), "{ half");
}

// None of them may be lost, and none may hide the one before.
TEST_F(Apps, SettingsThatCannotBeReadAreKeptBesideTheNewOnes) {
    const std::filesystem::path file = TestFolder() / "settings.json";
    std::string kept = file.string() + ".damaged";
    // Both are valid JSON, but one holds an object as a value and the other is no object at all.
    for (const std::string text : {R"({"Language": 10, "Volume": {"Music": 1}})", "[10]"}) {
        ReplaceFile(file, text);
        // No frame runs here, so the store must have written by the time it is destroyed.
        SettingsStore(file, Game).Set("Language", 23);
        EXPECT_EQ(SettingsStore(file, Game).Get("Language", 0), 23);
        EXPECT_EQ(ReadFile(kept), text);
        kept = file.string() + ".damaged2";
    }

    // Where a read fails, as on a folder or a worn disk.
    std::filesystem::remove(file);
    ReplaceFile(file / "inside", "it is still there");
    EXPECT_THROW(ReadFile(file), std::runtime_error);
    SettingsStore(file, Game).Set("Language", 10);
    EXPECT_EQ(SettingsStore(file, Game).Get("Language", 0), 10);
    EXPECT_EQ(ReadFile(file.string() + ".damaged3/inside"), "it is still there");

    // It fails once, and is well at the next start.
    const std::filesystem::path away = file.string() + ".away";
    std::filesystem::rename(file, away);
    std::filesystem::create_directory(file);
    // Only asks and sets nothing: the failed read must leave nothing behind that hides the 10
    // later.
    EXPECT_EQ(SettingsStore(file, Game).Get("Language", 0), 0);
    std::filesystem::remove(file);
    std::filesystem::rename(away, file);
    EXPECT_EQ(SettingsStore(file, Game).Get("Language", 0), 10);
}

TEST_F(Apps, WriteSettingsAgainThatCouldNotBeWritten) {
    const std::filesystem::path blocked = TestFolder() / "folder";
    ReplaceFile(blocked, "a file is in the way");
    SettingsStore store(blocked / "settings.json", Game);
    store.Set("Language", 23);
    // Long enough for a write to be tried and to fail; the pause must try again.
    for (int i = 0; i < 11; i++) Loop.Frame(0.1);
    std::filesystem::remove(blocked);
    Game.Pause();
    EXPECT_EQ(SettingsStore(blocked / "settings.json", Game).Get("Language", 0), 23);
}
