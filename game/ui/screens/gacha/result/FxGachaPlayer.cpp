/*
 * Plays the effect of a reveal in the world. Setup comes first, then Play for the intro, then
 * SetupRewardInfo once for each reward.
 */
#include "game/ui/screens/gacha/result/FxGachaPlayer.h"

#include "engine/animation/ObjectTweens.h"
#include "game/ui/screens/gacha/result/DrawnReward.h"

void FxGachaPlayer::Setup() {
    Object().SetActive(true);
    ParticleDust->Clear();
}

Task<> FxGachaPlayer::Play(Scope& scope) {
    co_await MainAnimator->PlayAsync({.Clip = "PlayNormal", .UntilLeft = true}, scope);
    co_await NextFrame(scope);
}

void FxGachaPlayer::SetupRewardInfo(const IRewardInfo& reward) {
    MainAnimator->Play(IsSpecial(reward) ? "PlayLoop" : "PlayNormalLoop");
    GachaResultWorldUI->Setup(reward);
    ParticleDust->Play();
    // The shake doesn't fade out, so its end puts the object back at the origin.
    _shake = Shake(PositionOf(Object()), 0.3f, 0.3f, {.Swings = 30, .FadeOut = false})
                 .WhenFinished([this] { Object().SetPosition({}); })
                 .Play(Clock::Real, Life());
}

// Only What decides this, so a temporary prize without Info is enough.
bool FxGachaPlayer::IsSpecial(const IRewardInfo& reward) { return DrawnReward{.What = Thing(reward)}.IsSpecial(); }
