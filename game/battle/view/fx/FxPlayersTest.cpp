/*
 * Checks when effects end, on which clock, and who is told. Most tests place an effect, run the
 * game for some seconds and look whether the reference to it has become empty, which is how they
 * see that the object is gone. Time scale 0 separates the two clocks: real time goes on while game
 * time stands.
 */
#include "game/battle/view/fx/FxPlayers.h"

#include "engine/ui/UIRect.h"
#include "engine/world/SpriteRenderer.h"
#include "game/core/TimeController.h"
#include "game/testing/TestGame.h"

namespace {

struct FxTest : GameTest {
    template <class T = FXPlayer>
    Ref<T> Place(const std::string& address) {
        return Game->Place(address).Get<T>();
    }
};

TEST_F(FxTest, AnEffectEndsOnItsOwnClockAndTellsOnce) {
    const Ref onGameTime = Place("FX_Burst"), onRealTime = Place("FX_Burst");
    Guard frozen = Service<TimeController>().AddScale(0);
    int told = 0;
    onGameTime->Play(Clock::Game, Done([&] { told++; }));
    const Task<> play = onRealTime->PlayAsync(Clock::Real, Game->Life);
    // The clip ends between 0.5 and 0.7 seconds, so one look comes before its end and one after.
    // The copy on game time has not moved at all by then.
    Game->Run(0.5);
    EXPECT_FALSE(play.Done());
    Game->Run(0.2);
    EXPECT_TRUE(play.Done() && !onRealTime);
    EXPECT_TRUE(onGameTime && told == 0);
    frozen.Drop();
    Game->Run(0.7);
    EXPECT_TRUE(!onGameTime && told == 1);
}

TEST_F(FxTest, OneThatLoopsStaysAndOneThatCannotGoOnGoes) {
    const Ref aura = Place("FX_Aura"), cloud = Place("FX_Cloud"), cancelled = Place("FX_Burst");
    // Placed by its clip player's type, because the test has to change the name of the clip.
    const Ref clipless = Place<FxAnmPlayer>("FX_Burst");
    EXPECT_TRUE(aura->PlayAsync(Clock::Game, Game->Life).Done());
    EXPECT_TRUE(cloud->PlayAsync(Clock::Game, Game->Life).Done());
    clipless->AnimationName = "Unknown";
    EXPECT_TRUE(clipless->PlayAsync(Clock::Game, Game->Life).Done());
    Scope user;
    user.Start(cancelled->PlayAsync(Clock::Game, user));
    // Ending the scope cancels the play and must take the copy along. The look after 0.1 seconds
    // comes long before the clip would have ended by itself.
    user.End();
    Game->Run(0.1);
    EXPECT_FALSE(clipless || cancelled);
    Game->Run(5);
    EXPECT_TRUE(aura && cloud);
}

TEST_F(FxTest, ParticlesFadeBeforeTheirEffectGoes) {
    // The emitter loops, so only the effect can stop it. Emission for 0.5 seconds and a life of 1
    // make 1.5 in all, between the looks at 1.4 and 1.7.
    const char* json = R"({"FxParticlePlayer": {},
        "ParticlePlayer": {"Emitter": {"Duration": 0.5, "Loop": true, "Rate": 50, "Life": [1, 1]}}})";
    const Ref fx = Game->PlaceText(json).Get<FXPlayer>();
    fx->Play(Clock::Game);
    Game->Run(1.4);
    EXPECT_TRUE(fx);
    Game->Run(0.3);
    EXPECT_FALSE(fx);
}

TEST_F(FxTest, ShowsRaiseTheEventsThatTheirUsersWaitForWhileTimeStands) {
    const std::pair<const char*, std::set<std::string>> shows[] = {
        {"FX_Boss_Appearance", {"APPEAR", "CLEAR", "SFX", "SHAKE"}},
        {"FX_BossDie", {"Final", "Shake"}},
        {"FX_CodyHouse_Boss", {"CLEAR", "FINISHTASK", "SFX", "SHAKE"}}};
    const Guard frozen = Service<TimeController>().AddScale(0);
    for (const auto& [address, events] : shows) {
        const Ref fx = Place<FxAnmEventPlayerAsync>(address);
        // A set, so neither the order of the events nor how often each is raised matters.
        std::set<std::string> heard;
        const Task<> play =
            fx->PlayAsync(Clock::Real, [&](const std::string& it) { heard.insert(it); }, Game->Life);
        Game->Run(3);
        EXPECT_TRUE(play.Done() && !fx) << address;
        EXPECT_EQ(heard, events) << address;
    }
}

TEST_F(FxTest, AMoveThatIsCutShortAnswers) {
    const Ref fx = Game->PlaceText(R"({"Rect": {}, "FxAnmEventPlayerAsync": {}})").Get<FxAnmEventPlayerAsync>();
    const Task<> first = fx->TweenMoveAsync({}, {100, 0}, 5, Game->Life);
    // A move of no duration is done at once and stops the first, which had 5 seconds to go. Were
    // both still running, the last check would not find the place at exactly 0, 50.
    EXPECT_TRUE(fx->TweenMoveAsync({}, {0, 50}, 0, Game->Life).Done());
    Game->Run(0.1);
    EXPECT_TRUE(first.Done());
    EXPECT_EQ(fx->Get<UIRect>()->At, Vec2(0, 50));
}

TEST_F(FxTest, APaletteReachesWhatHasNoColourOfItsOwn) {
    const SceneObject& hit = Game->Place("FX_Hit_Water");
    EXPECT_EQ(hit.GetBelow<SpriteRenderer>()->Tint, *FindColor("Water"));
    EXPECT_EQ(hit.GetBelow<ParticlePlayer>()->Emitter.Sprites.at(0)->Name, "Flake");

    const ParticleData& puffs = Game->Place("FX_EnemyDie").GetBelow<ParticlePlayer>()->Emitter;
    EXPECT_EQ(puffs.Tint, *FindColor("LilacDeep"));
    EXPECT_EQ(puffs.Sprites.at(0)->Name, "Puff");
}

}  // namespace
