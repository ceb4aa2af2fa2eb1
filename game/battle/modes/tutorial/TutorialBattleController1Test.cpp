/*
 * Plays the tutorial battle in the whole game with a simulated player and checks how it ends, how
 * it is reported and how it protects the hero. The fixture logs in, starts the battle and waits
 * until it is being played. PlayUntil then steers, taps and lets time run in small steps until a
 * condition holds. One test goes through to the lobby with a refused report on the way, the other
 * looks at turns in stopping time and at the mending.
 */
#include "game/battle/modes/tutorial/TutorialBattleController1.h"

#include "engine/base/math/Directions.h"
#include "engine/platform/App.h"
#include "engine/scene/Stage.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/view/stage/StageObjects.h"
#include "game/core/TimeController.h"
#include "game/net/PacketTypes.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/guide/UIGuideModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/IScenes.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

// In the whole game, with a player who taps whatever the guide or a popup wants, and walks only after an arrow.
struct FirstBattle : GameTest {
    FirstBattle() {
        Game->Reply(ePacketType::Login, R"({"CharacterInfos":{"10001":{"DataIndex":10001}}})");
        // Set before the start, so that the battle runs with the same seed each time.
        Service<Battles>().Seed = 3;
        TutorialBattleController1::Start(Service<Battles>());
        Game->WaitUntil([] { return IsPlaying(); });
    }
    static bool IsPlaying() {
        const auto& battle = Service<Battles>().Current();
        return battle && battle->State == eBattleState::Playing;
    }
    static BattleController& Battle() { return *Service<Battles>().Current(); }

    void Walk() {
        const auto* arrow = Battle().GetStageView().Object().GetBelow<StageLookAt>();
        const bool leads = arrow->Active() && !Battle().IsMoveBlocked();
        // Without an arrow, or while movement is blocked, the zero vector lets go of the stick.
        Service<App>().Input.Arrows = leads ? DirectionOf(arrow->Object().LocalEuler().Z) : Vec2();
    }
    void Tap() {
        UIController& ui = Game->Ui();
        // The guide comes first: while it shows something, talks and picks are left alone.
        if (auto* guide = ui.Find<UIGuideModel>(); guide && !guide->Current.Value()->IsEmpty()) {
            for (const char* what : {"ButtonMent", "ButtonMaskBox", "ButtonMaskCircle"})
                if (guide->View) guide->View->OnClickEvent(what);
            return;
        }
        for (const ScreenId talk : {ScreenId("UITalk2"), ScreenId("UITalkHalf")})
            if (const CallUIEvent* it = ui.Find(talk); it && it->View) it->View->OnClickEvent("Next");
        const CallUIEvent* pick = ui.Find("UIBattleAttachSkill");
        if (pick && pick->View && pick->View->TakesTaps() && Battle().LevelUps.ExpLevel > 0)
            pick->View->Cell("Container", 0)->Get<SlotCellBase>()->OnClickSlotCell();
    }
    // False when it hasn't come to that within ten minutes.
    bool PlayUntil(const std::function<bool()>& test) {
        // 6000 turns of 0.1 seconds are 600 seconds. The condition is tested before each turn and
        // once more at the end, so the last turn counts too.
        for (int i = 0; i < 6000 && !test(); i++) {
            // Walk and Tap dereference the current battle, which is gone once the lobby is
            // reached.
            if (IsPlaying()) {
                Walk();
                Tap();
            }
            Game->Run(0.1, 0.05);
        }
        return test();
    }
};

}  // namespace

TEST_F(FirstBattle, IsWonByWhoeverFollowsTheArrowsAndIsReportedOnceMoreWhenRefused) {
    float least = 1;
    // Declared after the variable that the listener writes to, so it is destroyed first and the
    // subscription ends in time.
    Scope watching;
    const auto watch = [&least](int64_t hp) {
        least = std::min(least, float(hp) / float(Battle().HeroInfo.Value()->MaxHp));
    };
    Battle().HeroInfo.Value()->Hp.Subscribe(watch, watching);

    Game->Server.Answer("Tutorial/Clear", "Error", R"({"Error":461})");
    ASSERT_TRUE(PlayUntil([this] { return Game->Ui().IsOpen("UIMessageBox"); }));
    EXPECT_GT(least, 0);
    EXPECT_TRUE(Battle().Bosses.BossInfos.empty());

    // Has to be in place before the boxes are answered, because the second answer sends the report
    // again.
    Game->Server.Answer("Tutorial/Clear", "TutorialClear", R"({"PID":1,"Tutorial":1})");
    for (int box = 0; box < 2; box++) {  // why, and whether to send it again
        ASSERT_TRUE(PlayUntil([this] { return Game->Ui().IsOpen("UIMessageBox"); })) << box;
        Game->Seen(*Game->Ui().Find("UIMessageBox")).OnClickEvent("Button1");
        Game->Run(0.1);
    }
    EXPECT_TRUE(Game->WaitUntil([] { return Stage::Current().Scene().Name() == "Lobby"; }, 20));
    // The refused report and the one that was sent again.
    EXPECT_EQ(Game->Server.Bodies("Tutorial/Clear").size(), 2u);
    Service<IScenes>().OpenBattle();  // an empty one: the lobby would ask for more
    Game->Ui().CloseAll();
}

TEST_F(FirstBattle, OneSpeaksAtATimeNobodyFallsAndWhoIsWeakIsMended) {
    auto& battle = dynamic_cast<TutorialBattleController&>(Battle());
    int speaking = 0;
    const auto speak = [&battle, &speaking]() -> Task<> {
        const Guard stopped = co_await battle.StopTimeAsync(0.3f);
        speaking++;
        co_await Delay(0.5, Clock::Real, battle.Life);
        speaking--;
    };
    // Stands for a pick that already holds time, so both speakers have to wait for it to go.
    Guard pick = battle.Game.Time.AddScale(0);
    for (int i = 0; i < 2; i++) battle.Life.Start(speak());
    pick.Drop();
    // The speakers take 0.5 seconds each, one after the other. Looks after 0.4, 0.8 and 1.2
    // seconds find the first, the second and nobody; a 2 would mean that they overlap.
    for (const int expected : {1, 1, 0}) {
        Game->Run(0.4, 0.05);
        EXPECT_EQ(speaking, expected);
    }

    auto& hero = *Battle().HeroInfo.Value();
    // Once she has found experience, the script has passed the point where WatchHpAsync is
    // started.
    ASSERT_TRUE(PlayUntil([] { return Battle().LevelUps.Exp > 0; }));
    // About the border below which she is mended. No frame runs before the attack, so the blow
    // lands first and has to leave her 1.
    hero.Hp = hero.MaxHp * 3 / 10;
    Battle().Attack(nullptr, hero, {.Damage = 1'000'000});
    EXPECT_EQ(hero.Hp.Value(), 1);
    EXPECT_TRUE(PlayUntil([&hero] { return hero.Hp > hero.MaxHp / 2; }));
}
