/*
 * Drives battles from their start to the lobby through the Battles service, with a hand on the
 * screens, the server's answers and the clock. A test starts a stage, brings the battle to some
 * point with calls such as KillAll, FinishWave or CallFinishUI, and deals with the boxes through
 * Answer. ComesToLobby checks the way out and then opens an empty battle scene, so that a further
 * start can follow. Reported errors gather in Errors, and tests that expect some take them out
 * again.
 */
#include "engine/base/math/Directions.h"
#include "engine/platform/App.h"
#include "engine/scene/Stage.h"
#include "game/core/TimeController.h"
#include "game/data/SpecialStageTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/testing/TestLesson.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/IScenes.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

struct BattlesTest : LessonTest {
    // Waits for the box, checks its title and presses the button. The short run at the end lets
    // what waited for the answer go on, so that a second Answer meets the next box.
    void Answer(std::string_view title, const char* button) {
        Game.WaitUntil([this] { return Game.Ui().IsOpen("UIMessageBox"); }, 20);
        const auto* box = Game.Ui().Find<UIMessageBoxModel>();
        ASSERT_TRUE(box) << title;
        EXPECT_EQ(box->Box.Title, title);
        Game.Seen(*box).OnClickEvent(button);
        Run(0.1);
    }

    bool ComesToLobby() {
        // The outcome is kept until the scene is replaced and the screens are closed, so even a
        // failed wait is cleaned up.
        const bool comes = Game.WaitUntil([] { return Stage::Current().Scene().Name() == "Lobby"; }, 20);
        Service<IScenes>().OpenBattle();  // an empty one: nobody has logged in to see the lobby
        Game.Ui().CloseAll();
        return comes && !Service<Battles>().Current();
    }

    // A hero who walks in circles through the season's first lesson.
    std::vector<std::string> PlayFirstLesson(uint64_t seed) {
        Service<Battles>().Seed = seed;
        Start(*Service<StageTable>().Find(1), {10001});
        std::vector<std::string> course;
        for (int second = 0; second < 20 && Battle().IsInPlay(); second++) {
            // The input depends on the second alone, so that each run gets the same: 0, 50, 100
            // and so on, up to 950 in the twentieth.
            Screens.Stick = DirectionOf(float(second) * 50);
            Run(1, 1.0 / 60);
            std::string& line = course.emplace_back(std::to_string(Events.size()));
            // Positions go in as their bits, since rounded text could hide a tiny drift. The line
            // begins with the count of events, which can differ even where all units stand alike.
            for (const BattleUnitInfo* unit : ListView(Battle().HeroInfos, Battle().EnemyInfos))
                line +=
                    Format(" {0}:{1},{2},{3}", unit->UniqueIndex, unit->Hp.Value(),
                           std::bit_cast<int32_t>(unit->Position().X), std::bit_cast<int32_t>(unit->Position().Y));
        }
        return course;
    }
};

}  // namespace

// Both runs with seed 7 have to agree although a battle with seed 8 and an uneven stretch of time
// lie between them. State that outlives a battle and touches the next one would show here.
TEST_F(BattlesTest, OneSeedAndOneInputGiveTheSameBattleAlsoLaterInARun) {
    const auto first = PlayFirstLesson(7);
    // Without this, two courses that broke off at once would pass as equal.
    ASSERT_GT(first.size(), 5u);
    EXPECT_NE(PlayFirstLesson(8), first);
    Run(123.457, 0.037);
    const auto again = PlayFirstLesson(7);
    ASSERT_EQ(again.size(), first.size());
    for (size_t second = 0; second < first.size(); second++) ASSERT_EQ(again[second], first[second]) << second;
}

// Each case spoils a good stage or squad in one way and gives words that the error has to contain.
// They fail at different steps: a stage without waves while the needs are named, a hero's address
// when the StageView is made, the HUD at the very end.
TEST_F(BattlesTest, WhatCannotBeReadiedIsToldAndLeadsToTheLobby) {
    const std::pair<const char*, std::function<void(StageData&, std::vector<int32_t>&)>> cases[] = {
        {"there is no wave 404", [](StageData& stage, auto&) { stage.BattleWaves.push_back(404); }},
        {"has no waves", [](StageData& stage, auto&) { stage.BattleWaves.clear(); }},
        {"Stage_Nowhere", [](StageData& stage, auto&) { stage.Address = "Stage_Nowhere"; }},
        {"is no stage", [](StageData& stage, auto&) { stage.Address = PlainHero; }},
        {"has no actor 404",
         [this](StageData& stage, auto&) {
             stage = StageOf({{{}, {Spawner(eEnemyRegenType::HeroCircle, {.ActorIndex = 404})}}});
         }},
        {"덱에 캐릭터 없음", [](StageData&, std::vector<int32_t>& heroes) { heroes.clear(); }},
        {"HUD", [this](StageData&, auto&) { Screens.HudComes = false; }},
    };
    // Stage and squad are made anew for each case, but HudComes stays false once it is set, so
    // that case has to stand last.
    for (const auto& [reason, spoil] : cases) {
        StageData stage = StageOf({Crowd(1)});
        std::vector<int32_t> heroes = Squad();
        spoil(stage, heroes);
        Start(Add(stage), heroes);
        ASSERT_EQ(Errors.size(), 1u) << reason;
        EXPECT_TRUE(Errors[0].contains(reason)) << Errors[0];
        Errors.clear();
        Answer("Lesson cancelled", "Button1");
        EXPECT_TRUE(ComesToLobby()) << reason;
    }

    // An order without stage and deck. StartAsync copes with both being null, and ReadyAsync
    // refuses them at its beginning, before it asks for a HUD.
    Start(Services::Current().Make<BattleController>(), {});
    Answer("Lesson cancelled", "Button1");
    EXPECT_TRUE(ComesToLobby());
    EXPECT_EQ(std::exchange(Errors, {}).size(), 1u);
}

// Subscribers that throw must not keep a kill from counting: the battle is still won. Two enemies
// with two kinds of event each come to the four errors.
TEST_F(BattlesTest, AnErrorOfASkillInTheMiddleOfAKillHoldsNothingUp) {
    Play({Crowd(2)});
    for (const eBattleEvent kind : {eBattleEvent::AttackStart, eBattleEvent::Kill})
        Battle().When(kind).Subscribe([](const BattleEvent&) { throw std::runtime_error("slipped"); },
                                      Battle().Life);
    ASSERT_TRUE(AwaitEnemies(2));
    KillAll();
    ASSERT_TRUE(AwaitResult());
    EXPECT_TRUE(Screens.Result->IsBattleResult);
    EXPECT_EQ(std::exchange(Errors, {}).size(), 4u);
}

// The battle is already in play when this throws, so StartAsync can't catch it any more. The
// player still has to get the same box and the lobby.
TEST_F(BattlesTest, AnErrorInItsCourseIsToldAndLeadsToTheLobby) {
    struct Stumbles : BattleController {
        using BattleController::BattleController;
        Task<> BetweenWavesAsync() override {
            // After a frame, so that the error comes out of a resumed coroutine and not straight
            // out of the call.
            co_await NextFrame(Fight);
            throw std::runtime_error("stumbled");
        }
    };
    Start<Stumbles>(Add(StageOf({Crowd(1), Crowd(1)})), Squad());
    Battle().Waves.FinishWave();
    Answer("Lesson cancelled", "Button1");
    EXPECT_TRUE(ComesToLobby());
    EXPECT_EQ(std::exchange(Errors, {}).size(), 1u);
}

TEST_F(BattlesTest, ARefusedResultCanBeSentAgain) {
    StageData stage = StageOf({Crowd(1)});
    stage.AfterTalk = 102;
    Start(Add(stage), Squad());
    Game.Server.Answer("Stage/StageFinish", "StageFinish", R"({"Error":181})");
    ASSERT_TRUE(AwaitEnemies(1));
    KillAll();
    Answer("Sorry!", "Button1");
    // Set before the button is pressed, since Button1 sends the result again and that needs an
    // answer.
    Game.Server.Answer("Stage/StageFinish", "StageFinish", R"({"PID":1})");
    Answer("Result not handed in", "Button1");
    ASSERT_TRUE(AwaitResult());
    const auto sent = Game.Server.Bodies("Stage/StageFinish");
    // The second request has to repeat the first one unchanged.
    EXPECT_EQ(sent, std::vector(2, sent.at(0)));
    EXPECT_EQ(Service<Battles>().StageAfterAction, eStageAfterAction::None);

    Screens.StaysAtResult = false;
    EXPECT_TRUE(ComesToLobby());
    EXPECT_EQ(Screens.Talks, std::vector{102});
}

// The stage has a talk for after the victory, but the battle is lost: the player reaches the lobby
// without seeing it.
TEST_F(BattlesTest, ADefeatDoesNotUseUpTheTalkOfTheVictory) {
    StageData stage = StageOf({Crowd(1)});
    stage.AfterTalk = 102;
    Start(Add(stage), Squad());
    Battle().CallFinishUI(false);
    ASSERT_TRUE(AwaitResult());
    Screens.StaysAtResult = false;
    EXPECT_TRUE(ComesToLobby());
    EXPECT_TRUE(Screens.Talks.empty());
}

// Button2 gives the result up instead of sending it again. The account is then fetched once on the
// way to the lobby.
TEST_F(BattlesTest, WhoGivesUpOnARefusedResultGetsTheAccountAnew) {
    Game.Server.Answer("Stage/StageFinish", "StageFinish", R"({"Error":181})");
    Game.Server.Answer("Account/Get", "AccountGet", R"({"PID":1})");
    Battle().CallFinishUI(true);
    Answer("Sorry!", "Button1");
    Answer("Result not handed in", "Button2");
    EXPECT_TRUE(ComesToLobby());
    EXPECT_EQ(Game.Server.Bodies("Account/Get").size(), 1u);
}

// The answer to the first one got lost, and the player has left without it.
TEST_F(BattlesTest, ASecondResultThatIsTheSameIsNotTakenForTheFirst) {
    constexpr auto finish = "Stage/StageFinish", account = "Account/Get";
    const StageData& stage = Add(StageOf({Crowd(1)}));
    const std::vector<int32_t> squad = Squad();
    // A win whose answer can't be read, as "<html>" is no JSON. The account can't be read either,
    // so the client doesn't learn whether the result arrived.
    const auto winUnheard = [&] {
        Start(stage, squad);
        Game.Server.Answer(finish, "StageFinish", "<html>");
        Game.Server.Answer(account, "AccountGet", "<html>");
        Battle().CallFinishUI(true);
        Answer("Sorry!", "Button1");
    };
    winUnheard();
    Answer("Result not handed in", "Button2");
    EXPECT_TRUE(ComesToLobby());
    const size_t sent = Game.Server.Bodies(finish).size();

    winUnheard();
    // The second win has sent no result yet: while the account is in doubt, that is asked for
    // first.
    EXPECT_EQ(Game.Server.Bodies(finish).size(), sent);
    // The account says 1, so the first result, which went out as 1, did arrive. The second goes
    // out as 2; as another 1 it could be taken for a repetition.
    Game.Server.Answer(account, "AccountGet", R"({"PID":1})");
    Game.Server.Answer(finish, "StageFinish", R"({"PID":2})");
    Answer("Result not handed in", "Button1");
    ASSERT_TRUE(AwaitResult());
    const auto bodies = Game.Server.Bodies(finish);
    EXPECT_EQ(bodies.size(), sent + 1);
    EXPECT_TRUE(bodies.front().starts_with(R"({"PID":1,)") && bodies.back().starts_with(R"({"PID":2,)"));
    Errors.clear();
}

// The rows share one player, so their order can matter. A lost battle is sent in one row alone,
// the extra one with index 0; the same loss with index 1 stays unsent.
TEST_F(BattlesTest, OnlyAWinEndsAStorysBattleAndOnlyTheLastOneGoesOnCounting) {
    constexpr auto Plain = eCharacterStoryStageNodeType::Battle, Extra = eCharacterStoryStageNodeType::ExBattle;
    struct Case {
        eCharacterStoryStageNodeType Type;
        int32_t Node;
        bool IsWon, IsSent;
    };
    const StageData& stage = Add(StageOf({Crowd(1)}));
    for (const auto [type, index, isWon, isSent] :
         {Case{Plain, 1, true, true}, Case{Plain, 0, true, false}, Case{Plain, 1, false, false},
          Case{Extra, 1, false, false}, Case{Extra, 1, true, true}, Case{Extra, 0, false, true}}) {
        const CharacterStoryStageData node{.NodeIndex = index, .NodeType = type};
        // The reply carries one more than the player's number, which is read anew for each row
        // because a result that was sent can move it on.
        Game.Server.Answer("Character/StoryFinish", "CharacterStoryFinish",
                           "{\"PID\":" + std::to_string(Game.Player().PID() + 1) + "}");
        Start(stage, Squad(), &node);
        Battle().CallFinishUI(isWon);
        ASSERT_TRUE(AwaitResult());
        EXPECT_EQ(Game.Server.Asked().size(), size_t(isSent));
        EXPECT_EQ(Screens.Result->IsBattleFinish, isSent);
    }
}

// The app's pause comes first, and PauseBattle asks for another on top. Ten seconds are twice the
// limit of 5, so a wave clock that ran on would have come to its end.
TEST_F(BattlesTest, InTheBackgroundItPausesUntilThePlayerGoesOn) {
    Play({{{.LimitTime = 5}}});
    Service<App>().Pause();
    Service<App>().Resume();
    Battle().PauseBattle();
    Run(10);
    EXPECT_EQ(Battle().Waves.BattleWaveLimitRemainTime.Value(), 5);
    Screens.StaysPaused = false;
    // One go-ahead has to be enough for both pauses. The clock shows whole seconds, so 1.1 seconds
    // take it from 5 to 4.
    Run(1.1);
    EXPECT_EQ(Battle().Waves.BattleWaveLimitRemainTime.Value(), 4);
}

// Frames go on there.
TEST_F(BattlesTest, BehindAnotherWindowItPausesOrStandsStillWhereItCannot) {
    struct Scripted : BattleController {
        using BattleController::BattleController;
        BattleHudProfile HudProfile() const override { return {.ScriptStep = &Step}; }
        ReactiveProperty<int32_t> Step{0};
    };
    auto& hasFocus = Service<App>().HasFocus;
    const StageData& stage = Add(StageOf({{{.LimitTime = 60}}}));
    const auto timeLeft = [this] { return Battle().Waves.BattleWaveLimitRemainTime.Value(); };
    for (const bool isScripted : {false, true}) {
        hasFocus = false;  // before it has even begun
        isScripted ? Start<Scripted>(stage, Squad()) : Start(stage, Squad());
        // The first round begins without focus, the second loses it in mid-battle, and both have
        // to go alike.
        for (int i = 0; i < 2; i++) {
            const float before = timeLeft();
            Run(3);
            EXPECT_EQ(timeLeft(), before);
            hasFocus = true;
            Run(1.1);
            // With the focus back, the scripted battle goes on by itself, while the plain one
            // stays in its pause until StaysPaused is off.
            EXPECT_EQ(timeLeft() == before, !isScripted) << "it waits for the player, not for the window";
            Screens.StaysPaused = false;
            Run(1.1);
            EXPECT_LT(timeLeft(), before);
            Screens.StaysPaused = true;
            hasFocus = false;
        }
        Close();
        hasFocus = true;
    }
}

// Each next battle begins by seeing that nothing of the last one is left.
TEST_F(BattlesTest, CanBeClosedInAnyPhase) {
    const std::function<void()> phases[] = {
        [this] { Run(0.6); },  // enemies on their way in
        [this] { Battle().Waves.FinishWave(); },
        [this] { Battle().PauseBattle(); },
        [this] { Kill(Leader()); },
        [this] { Battle().Defeat.Lose(); },
        [this] {
            // Slot 1 holds the second of the two heroes; the close comes 0.4 seconds after his
            // entrance has begun.
            const auto second = Battle().GetDeckInfo()->GetCharacterInfo(1);
            Battle().Run(Battle().Party.PlayJoinBattleHeroFxAsync(second, Battle().Fight), Battle().Fight);
            Run(0.4);
        },
        [this] {
            // The held answer keeps the request open, so the close falls between the result and
            // its reply.
            Game.Server.Holds = true;
            Battle().CallFinishUI(true);
        },
        [this] {
            Game.Server.Answer("Stage/StageFinish", "StageFinish", R"({"Error":181})");
            Game.Server.Holds = true;
            Battle().CallFinishUI(true);
        },
    };
    for (const auto& reach : phases) {
        Play({Crowd(3), Crowd(3)}, 2);
        reach();
        Close();
        EXPECT_FALSE(Screens.Result);
    }

    // The last phase is the loading: Current() is set before ReadyAsync begins, so the close comes
    // in the middle of StartAsync.
    Service<Battles>().Start({Service<StageTable>().Find(1), DeckOf({10001})});
    Game.WaitUntil([] { return bool(Service<Battles>().Current()); });
    const std::weak_ptr<BattleController> loading = Service<Battles>().Current();
    Service<Battles>().Close();
    // An expired pointer shows that no coroutine keeps the battle, and IsChanging that the start
    // has ended and isn't left hanging.
    EXPECT_TRUE(Game.WaitUntil([&] { return loading.expired() && !Service<Battles>().IsChanging(); }, 20));
    // ReadyAsync had stopped the game's time, and that hold has to be gone as well.
    EXPECT_EQ(Service<TimeController>().Count(), 0);
}
