/*
 * Plays story scenes and talks in a test game, and checks that they reach their end, can be
 * skipped, and give back the cover and the music. The fixture holds the game, the running scene
 * and the messages logged. Tests take the groups from the loaded tables or write a few rows of
 * their own. Waiting goes through Hurry, which runs frames until a condition holds; a scene is
 * tapped only after WaitsForTap has seen it listen, unless the test is about an early tap.
 */
#include <set>

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "game/core/SoundController.h"
#include "game/core/TimeController.h"
#include "game/data/TalkTables.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/talk/UITalk2View.h"
#include "game/ui/screens/talk/UITalkView.h"

namespace {

// The set gives each group once and in rising order, however many rows it has.
template <class Table>
std::set<int32_t> GroupsOf() {
    std::set<int32_t> groups;
    for (const auto& row : Service<Table>()) groups.insert(row.Group);
    return groups;
}

struct Stories : testing::Test {
    Stories() {
        // Keeps whatever is more than a plain log message, for the destructor to check.
        Game.Life.Hold(AddLogSink([this](const std::string& message, const std::string&, LogKind kind) {
            if (kind != LogKind::Log) Logged.push_back(message);
        }));
    }
    // Any message left over fails the test, so a test that expects some must empty the list
    // itself. This runs before the members go, so it doesn't see what their own destruction logs.
    ~Stories() { EXPECT_EQ(Logged, std::vector<std::string>()); }

    // In long frames, as scenes take their time.
    bool Hurry(const std::function<bool()>& test) {
        return Game.WaitUntil([&] {
            // The condition is asked before each step, so one that already holds costs no frame
            // here.
            for (int frame = 0; frame < 20 && !test(); frame++) Game.Run(0.1, 0.1);
            return test();
        });
    }
    // As scene 1. A row: command, waits for its finish, waits for a tap, parameters.
    std::vector<std::string> Write(std::vector<std::string> rows) {
        // Rows are numbered from 1 and all belong to group 1: the first one becomes "1, 1, command
        // and so on". The result is the list of faults found while loading.
        std::string text = "Index\tGroup\tTalkActionType\tIsWaitForFinish\tIsWaitForClick\tParam\n";
        for (size_t i = 0; i < rows.size(); i++) text += std::to_string(i + 1) + "\t1\t" + rows[i] + "\n";
        return Service<Talk2Table>().LoadSource("Talk2.tsv", text);
    }
    // A failed ASSERT leaves only this helper, not the test that called it. The wait is needed
    // because the screen is covered before the scene opens, so the stage comes some frames later.
    void Open(int32_t scene, Scope& scope) {
        Playing = UITalk2Model::OpenAsync(scene, scope);
        ASSERT_TRUE(Hurry([this] { return Stage() != nullptr; }));
    }
    UITalk2View* Stage() { return Game.Ui().GetView<UITalk2View>("UITalk2"); }
    // Stops at a tap or at the end of the scene, and the last check tells them apart: false means
    // that the stage is gone or the wait failed. The stage is asked first because Scene has
    // nothing to refer to once the scene has closed.
    bool WaitsForTap() {
        return Hurry([this] { return !Stage() || Scene().OnClickScreen.HasListeners(); }) && Stage();
    }
    UITalk2Model::Showing& Scene() { return *Game.Ui().Find<UITalk2Model>(); }
    // Button1 says yes to the skip, Button2 lets the scene go on.
    void Answer(const char* button) { Game.Press(Game.Seen(*Game.Ui().Find("UIMessageBox")), button); }
    // Needs an earlier Open, which sets Playing. The cover is waited for as well, since the task
    // can be done while it is still lifting.
    void ExpectAllGivenBack(const std::string& music) {
        EXPECT_TRUE(Hurry([this] { return Playing->Done() && !Service<UITransitionModel>().IsCovered(); }));
        EXPECT_TRUE(Game.Ui().AllEvents().empty());
        ExpectMusic(music);
    }
    void ExpectMusic(const std::string& music) {
        EXPECT_TRUE(Hurry([&music] { return Service<SoundController>().GetCurrentBgm() == music; })) << music;
    }
    // Returns once the track is the current one, because a scene notes the current track when it
    // opens and later goes back to it.
    void PlayMusic(const std::string& music) {
        Service<SoundController>().StopBgm();
        Service<SoundController>().PlayBgm(music, MusicTransition::Swift);
        ExpectMusic(music);
    }
    // The talk is ready for a tap before its text is read, so the text belongs to the line that is
    // waiting.
    const std::string& Line(UITalkView& view) {
        const auto& it = static_cast<TalkShowing&>(*view.Showing());
        EXPECT_TRUE(Hurry([&it] { return it.WhenNext.HasListeners(); }));
        return view.TextMent->Shown();
    }
    UITalkView& Box(ScreenId id) { return static_cast<UITalkView&>(Game.Seen(*Game.Ui().Find(id))); }

    // Declared before Game and so destroyed after it: the log sink writes here for as long as
    // Game.Life holds it.
    std::vector<std::string> Logged;
    TestGame Game;
    // Held, or each scene would load them anew.
    Task<std::shared_ptr<const Atlas>> Places =
        Service<Assets>().LoadAsync<const Atlas>("StoryBgAtlas", Game.Life);
    // Declared after Game, so that the task goes before the game it runs in.
    std::optional<Task<>> Playing;
};

struct StoriesIn : Stories, testing::WithParamInterface<eSystemLanguage> {};

}  // namespace

TEST_P(StoriesIn, AllPlayToTheirEndAndCanBeRead) {
    Game.Speak(GetParam());
    Service<Assets>().KeepFor(Game.Life);  // the next story needs most of it again
    for (const int32_t scene : GroupsOf<Talk2Table>()) {
        SCOPED_TRACE(scene);
        Open(scene, Game.Life);
        // Ends when the scene has closed itself. The frame after each press lets the script move
        // on before the next look.
        while (WaitsForTap()) {
            Game.ExpectReadable(*Stage());
            Game.Press(*Stage(), "ButtonNext");
            Game.Run();
        }
    }
    for (const int32_t talk : GroupsOf<TalkTable>()) {
        SCOPED_TRACE(talk);
        const auto it = Game.Ui().Open<UITalkModel>(talk);
        // The handle is kept across the close, so that Closed can still be asked. It decides which
        // of the two conditions ended the wait.
        while (Hurry([&it] { return it->Closed() || it->WhenNext.HasListeners(); }) && !it->Closed()) {
            Game.ExpectReadable(*it->View);
            Game.Press(*it->View, "ButtonNext");
            Game.Run();
        }
    }
}
INSTANTIATE_TEST_SUITE_P(EachLanguage, StoriesIn,
                         testing::Values(eSystemLanguage::English, eSystemLanguage::Japanese,
                                         eSystemLanguage::Korean, eSystemLanguage::ChineseTraditional));

// Scene 5003 is the showcase: a command added to the enum needs a row there, or this fails.
TEST_F(Stories, OneSceneUsesEveryCommand) {
    std::set<eTalk2ActionType> used;
    for (const Talk2Data* row : Service<Talk2Table>().OfGroup(5003)) used.insert(row->TalkActionType);
    for (const auto& command : EnumOf<eTalk2ActionType>().Entries())
        if (command.Name != "None") EXPECT_TRUE(used.contains(eTalk2ActionType(command.Value))) << command.Name;
}

TEST_F(Stories, EverySceneCanBeSkippedAtItsFirstLine) {
    for (const int32_t scene : GroupsOf<Talk2Table>()) {
        PlayMusic("BGM_Lobby");
        Open(scene, Game.Life);
        ASSERT_TRUE(WaitsForTap());
        // Read before the skip, as the showing is gone afterwards. Waiting for the first tap has
        // let the rows before it run, the one that starts the music among them.
        const bool keepsItsMusic = Scene().IsBGMKeepClosed;
        Game.Ui().Escape();
        Answer("Button1");
        // A scene that keeps its music is expected to have BGM_FrigidPalace on by its first line.
        ExpectAllGivenBack(keepsItsMusic ? "BGM_FrigidPalace" : "BGM_Lobby");
    }
}

// Its figures too, and they go on with what they do.
TEST_F(Stories, ASkippedSceneStaysUntilTheCoverHidesIt) {
    // The move doesn't wait, so it is under way when the next row stops for a tap. Its 9 seconds
    // outlast the closing of the cover.
    Write({"SetActor\ttrue\t\t{`ID`: 1, `Address`: `UIHero_Vavi`}", "OpenTransition\ttrue",
           "TweenMoveActor\t\t\t{`ID`: 1, `ToX`: 300, `Duration`: 9}", "NarrationClose\t\ttrue", "Delay"});
    Open(1, Game.Life);
    ASSERT_TRUE(WaitsForTap());
    auto& actor = *Stage()->ContainerActor->Child(1)->Get<UITalk2ActorSlotCell>();
    Game.Ui().Escape();
    Answer("Button1");

    // A reference, so the loop sees the value change from frame to frame.
    const auto& cover = Service<UITransitionModel>().Alpha;
    const float start = actor.Get<UIRect>()->At.X;
    int frames = 0;
    // The limit of 60 frames keeps a cover that never closes from hanging the test.
    for (; cover < 1 && frames < 60; frames++) {
        ASSERT_TRUE(Stage() && actor.Figure->Figure()) << "the cover is at " << cover;
        Game.Run();
    }
    // Shows that the cover took its time, so the checks in the loop had something to watch.
    EXPECT_GT(frames, 10);
    // The script has ended by now, but stage work runs on the showing's Life, so the actor must
    // have kept moving.
    EXPECT_GT(actor.Get<UIRect>()->At.X, start + 5);
    ExpectAllGivenBack("");
}

TEST_F(Stories, EveryWayOutLiftsTheCoverAndGivesTheMusicBack) {
    Write({"PlayBGM\t\t\t{`Address`: `BGM_SunnyCourt`}", "Delay\ttrue\t\t{`Duration`: 3}"});
    // The scene runs out by itself, its caller's scope ends, or all screens are closed from
    // outside.
    const std::function<void(Scope&)> ways[] = {
        [](Scope&) {},
        [](Scope& caller) { caller.End(); },
        [this](Scope&) { Game.Ui().CloseAll(); },
    };
    // Silence is a case of its own: the scene's track must stop, as there is none to go back to.
    for (const std::string music : {"", "BGM_Lobby"})
        for (const auto& leave : ways) {
            PlayMusic(music);
            Scope caller;
            Open(1, caller);
            ExpectMusic("BGM_SunnyCourt");
            // No row has lifted the cover or waited for a tap, so it still lies over the scene
            // during the Delay.
            EXPECT_TRUE(Service<UITransitionModel>().IsCovered());
            leave(caller);
            ExpectAllGivenBack(music);
        }
    // A group without rows ends at once, before any cover is asked for.
    EXPECT_TRUE(UITalk2Model::OpenAsync(404, Game.Life).Done());
    EXPECT_FALSE(Service<UITransitionModel>().IsCovered());
}

TEST_F(Stories, RowsOverlapUnlessTheyWaitAndAnEarlyTapIsLost) {
    // The fade and the shake don't wait, so they run together with the move. The move waits for a
    // tap, and therefore first for its own finish.
    Write({"OpenTransition\ttrue", "SetActor\ttrue\t\t{`ID`: 1, `Address`: `UIHero_Vavi`}",
           "NarrationClose\t\ttrue", "TweenAlphaActor\t\t\t{`ID`: 1, `To`: 1, `Duration`: 1}",
           "ShakeCamera\t\t\t{`Strength`: 9, `Duration`: 1}",
           "TweenMoveActor\t\ttrue\t{`ID`: 1, `ToX`: 100, `Duration`: 1}", "Delay\ttrue\t\t{`Duration`: 1}"});
    Open(1, Game.Life);
    ASSERT_TRUE(WaitsForTap());
    const auto& actor = *Stage()->ContainerActor->Child(1)->Get<UITalk2ActorSlotCell>();
    EXPECT_EQ(actor.CanvasGroupRoot->Alpha, 0);

    // Stops game time to the end of the test. Actors move on real time and must go on.
    const Guard stopped = Service<TimeController>().AddScale(0);
    Game.Press(*Stage(), "ButtonNext");
    Game.Run(0.5);
    // Halfway through its second an ease-out tween is past the middle: 1 - 0.5 * 0.5 = 0.75, and
    // likewise 75 of the 100 units for the move.
    EXPECT_NEAR(actor.CanvasGroupRoot->Alpha, 0.75, 0.05);
    EXPECT_NEAR(actor.Get<UIRect>()->At.X, 75, 5);
    EXPECT_EQ(Stage()->ShakeRoot->At, Vec2()) << "the camera follows the time scale";
    // Too early: the move has half a second left and nobody listens yet. Had this tap been kept,
    // the last Delay would be over after about 1.5 more seconds and the stage gone within the 3
    // that follow.
    Game.Press(*Stage(), "ButtonNext");
    Game.Run(3);
    ASSERT_TRUE(Stage());

    // A question that is still open at the last row is taken back.
    Game.Press(*Stage(), "ButtonSkip");
    EXPECT_TRUE(Game.Ui().IsOpen("UIMessageBox"));
    // Moves the script to its last row, which ends the scope of the question.
    Scene().OnClickScreen.Execute();
    Game.Run(0.1);
    EXPECT_FALSE(Game.Ui().IsOpen("UIMessageBox"));
    ExpectAllGivenBack("");
}

TEST_F(Stories, BrokenRowsAreNamedAndDoNotStopTheScene) {
    const auto faults = Write({"SetActor\ttrue\t\t{`ID`: 1, `Address`: `UIHero_Vavi`}",
                               "StopFx\ttrue\t\t{`ID`: 1}", "AnmActor\ttrue\t\t{`ID`: 1, `Anm`: `Dance`}",
                               "TweenRotateActor\ttrue\t\t{`ID`: 1, `To`: 360, `Duration`: 1, `Loop`: -1}",
                               "EmoticonActor\ttrue\t\t{`ID`: 1}", "SetBg\ttrue\ttrue"});
    // Faults found at loading are only reported; the rows still play.
    ASSERT_EQ(faults.size(), 3u);
    EXPECT_EQ(faults[0], "Talk2.tsv: row 2, StopFx: no earlier row of the scene sets the ID 1");
    Open(1, Game.Life);
    // The rotation with Loop -1 asks to be waited for, yet the scene must get past it to the last
    // row.
    ASSERT_TRUE(WaitsForTap());
    Game.Run(1);
    // No row opens the transition here: the wait for the tap itself has dropped the cover.
    EXPECT_FALSE(Service<UITransitionModel>().IsCovered()) << "it waits for a tap";
    Game.Press(*Stage(), "ButtonNext");
    ExpectAllGivenBack("");
    ASSERT_EQ(Logged.size(), 2u);
    // Taking the list out leaves it empty for the check in the destructor.
    EXPECT_EQ(std::exchange(Logged, {})[0], "Row 2 of scene 1 is skipped: FlipActor ID is wrong 1");
}

TEST_F(Stories, ATalkIsSeenOnceItHasEndedOrWasSkipped) {
    // A task that is done at once has opened nothing, because the talk was seen or doesn't exist.
    // Asking therefore opens a talk that is new.
    const auto isNew = [this](int32_t talk) { return !UITalkModel::OpenNewTalkAsync(talk, Game.Life).Done(); };
    ASSERT_TRUE(isNew(102));
    // Closing the box from outside doesn't count as seen, so the same talk opens again.
    Box("UITalk").OnClickEvent("Close");
    ASSERT_TRUE(isNew(102));
    UITalkView& view = Box("UITalk");
    EXPECT_EQ(Line(view), "There. Swept.");
    Game.Ui().Escape();
    // Declined, so the talk goes on and can be read to its end.
    Answer("Button2");
    Game.Run();
    for (int line = 0; line < 2; line++) {
        Line(view);
        // Two presses fall into one frame, yet the talk must last through the first round and
        // close in the second.
        view.Press("ButtonNext");
        view.Press("ButtonNext");
        Game.Run();
        EXPECT_EQ(Game.Ui().IsOpen("UITalk"), line == 0);
    }
    EXPECT_FALSE(isNew(102));
    EXPECT_FALSE(isNew(404));

    Game.Life.Start(UITalkHalfModel::OpenNewTalkAsync(101, false, Game.Life));
    EXPECT_FALSE(Box("UITalkHalf").ButtonSkip->ActiveSelf());
    Game.Ui().Escape();
    EXPECT_TRUE(Game.Ui().AllEvents().empty());
    // Escape needed no answer here, and the talk is no longer new.
    EXPECT_FALSE(isNew(101));
}

TEST_F(Stories, ATalkShakesItsSpeakerAndGoesOnWithoutOne) {
    Service<TalkTable>().LoadSource("Talk.tsv",
                                    "Index\tGroup\tTalkActionType\tTParam1\tTParam2\tFParam1\tFParam2\n"
                                    "1\t1\tMent\tActor_Vavi\tActor_Vavi\t12501\n2\t1\tShake\t\t\t5\t20\n"
                                    "3\t1\tShakeRelease\n4\t1\tNone\n5\t1\tMent\t\tActor_Slimp\t404\n");
    Game.Ui().Open<UITalkHalfModel>(1);
    UITalkView& view = Box("UITalkHalf");
    Line(view);
    EXPECT_TRUE(view.Illust->Enabled());
    view.Press("ButtonNext");
    Game.Run(0.3);
    EXPECT_NE(view.RectTIllust->At, Vec2());
    EXPECT_EQ(Line(view), "Vavi");
    view.Press("ButtonNext");
    Game.Run();
    EXPECT_EQ(Line(view), "Slimp");
    // By now the shake has been released and the picture is back in its place. The last row leaves
    // TParam1 empty, and the picture is off.
    EXPECT_EQ(view.RectTIllust->At, Vec2());
    EXPECT_FALSE(view.Illust->Enabled());
}
