/*
 * Runs a reveal that is paced by taps. RevealAsync rents the effect, sets up a camera for it,
 * lifts the cover and plays the intro, then shows one reward per touch and closes after the last.
 * The view follows through IsCovered and Name, and On feeds the touches in or closes early.
 */
#include "game/ui/screens/gacha/result/UIGachaResultModel.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/scene/Stage.h"
#include "engine/world/Camera.h"
#include "game/data/ExplainGetter.h"
#include "game/ui/screens/gacha/result/FxGachaPlayer.h"

namespace {

constexpr const char* RevealEffect = "FX_Gacha";
constexpr double LongestEffectLoad = 10;  // seconds

// Menus have no eye for the world.
Guard LookAtTheWorld() {
    const Ref<SceneObject> eye = &Stage::Current().Scene().AddChild("RevealCamera");
    eye->SetPosition({0, 0, -10});
    Camera& camera = eye->Add<Camera>();
    camera.Size = 7;
    camera.Background = Color::Hex(0x241633);
    // Whoever holds the guard keeps the camera alive. The check covers a camera that is already
    // gone by then.
    return Guard([eye] {
        if (eye) eye->Destroy();
    });
}

}  // namespace

Task<> UIGachaResultModel::RevealAsync(Showing& it) {
    _sound.StopBgm(1);
    // Held by the showing, like the camera below, so that both last as long as it does, however it
    // is closed.
    it.Life.Hold(_ui.HideBeneath(it));
    const Ref<FxGachaPlayer> player =
        co_await _pool.RentAsync<FxGachaPlayer>(RevealEffect, LongestEffectLoad, it.Life);
    // Without the effect there is nothing to show the rewards with, so the screen closes before a
    // camera is made.
    if (!player) co_return it.Close();

    it.Life.Hold(LookAtTheWorld());
    SFX::Play(SFX::Gacha1);
    player->Setup();
    it.IsCovered = false;
    co_await Delay(1, Clock::Game, it.Life);
    co_await player->Play(it.Life);
    co_await Delay(2, Clock::Game, it.Life);
    for (const auto& reward : it.Rewards) {
        player->SetupRewardInfo(*reward);
        it.Name = "";  // the same one is typed anew
        it.Name = ExplainGetter::GetName(*reward);
        SFX::Play(SFX::Gacha2);
        co_await Next(it.WhenTouched, it.Life);
    }
    it.Close();
}

void UIGachaResultModel::On(Showing& it, eEventType event) {
    // Only the loop in RevealAsync waits for touches, so one made during the intro does not skip a
    // reward.
    if (event == eEventType::ButtonTouch) it.WhenTouched.Execute();
    if (event == eEventType::ButtonSkip) it.Close();
}

void UIGachaResultModel::WhenCloseView(Showing&) {
    _pool.Release(RevealEffect);
    _sound.PlayBgm("BGM_Lobby", MusicTransition::LinearFade, 0.3f);
}

void UIGachaResultView::Initialize(UIGachaResultModel::Showing& it) {
    const auto uncover = [this, &it](bool isCovered) {
        // IsCovered starts as true, for which nothing happens. The cover fades over one second
        // once RevealAsync sets it to false.
        if (!isCovered) TweenTo(AlphaOf(*TransitionEffect), 0.f, 1).Play(Clock::Real, it.Life);
    };
    it.IsCovered.Subscribe(uncover, it.Life);
    it.Name.Subscribe([this](const std::string& name) { TextWriter->Reveal(name, 1.f / 3); }, it.Life);
}
