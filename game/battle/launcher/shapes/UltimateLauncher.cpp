#include "game/battle/launcher/shapes/UltimateLauncher.h"

#include <charconv>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/battle/launcher/fire/RemoveEffects.h"
#include "game/core/TimeController.h"

namespace {

std::optional<std::string_view> ArgumentOf(std::string_view event, std::string_view command) {
    if (!event.starts_with(command)) return {};
    return event.substr(command.size());
}

}  // namespace

void UltimateLauncher::WhenCreated() {
    if (!MainAnimator) MainAnimator = Object().GetBelow<Animator>();
    if (ParticleAfterEffect) ParticleAfterEffect->PlaysWhenEnabled = false;
}

void UltimateLauncher::StartLauncher(const SkillContext& it) {
    const auto onTrigger = [this] {
        if (!IsLaunching()) Launch();
    };
    TriggerSpecial.Start(it, onTrigger, Life());
}

Task<> UltimateLauncher::FireAsync(SkillContext it, Scope& firing) {
    Scope show(firing);
    _frozen = it.Battle->Game.Time.AddScale(0);
    show.Hold(it.Battle->HideControls());
    show.WhenEnds([this] {
        Unfreeze();
        _camera.Drop();
    });
    co_await it.Battle->ShowCutInAsync(it, show);

    it.Battle->ReleaseAllDamageUI();
    RunOnRealTime(true);
    _camera = it.Battle->LendCamera();
    co_await NextFrame(show);  // for the camera to come to rest
    co_await PlayAsync(it, show);
}

Task<> UltimateLauncher::PlayAsync(SkillContext it, Scope& firing) {
    if (!MainAnimator) co_return;
    const auto hear = [this](const std::string& event) { Hear(Context, event); };
    co_await MainAnimator->PlayAsync({.Clip = "Play", .Layer = "Base Layer", .Hear = hear}, firing);
}

void UltimateLauncher::Hear(const SkillContext& it, const std::string& event) {
    if (const auto sound = ArgumentOf(event, "SFX:")) return PlaySfx(it, std::string(*sound));
    if (const auto size = ArgumentOf(event, "Orthosize:")) return Zoom(it, *size);
    if (event == "BaseOrthosize") return _camera.Drop();
    if (event == "SHAKE") return it.Battle->ShakeCamera(0.3f, 15, 21);
    if (event == "ATTACK") Strike(it);
}

void UltimateLauncher::Zoom(const SkillContext& it, std::string_view size) {
    int32_t whole = 0;
    const auto [end, error] = std::from_chars(size.data(), size.data() + size.size(), whole);
    if (error != std::errc() || end != size.data() + size.size() || whole < 1)
        return LogError(Format("{0} can't zoom to '{1}'", Object().Name(), size));
    if (!_camera) _camera = it.Battle->LendCamera();
    it.Battle->ChangeCameraOrthoSize(float(whole), 0.3f, Clock::Real);
}

void UltimateLauncher::Strike(const SkillContext& it) {
    Unfreeze();
    if (ParticleAfterEffect) {
        ParticleAfterEffect->Clear();
        ParticleAfterEffect->Object().SetActive(true);
        ParticleAfterEffect->Play();
    }
    FireUnit.ManualFire(it, MissileUnit, SelectTargetUnit.GetTargets(it));
}

void UltimateLauncher::Unfreeze() {
    _frozen.Drop();
    RunOnRealTime(false);
}

void UltimateLauncher::RunOnRealTime(bool isReal) {
    for (Animator* animator : Object().GetAllBelow<Animator>()) animator->RealTime = isReal;
    for (ParticlePlayer* particles : Object().GetAllBelow<ParticlePlayer>()) particles->RealTime = isReal;
}

void UltimateLauncher::MoveToCamera(const SkillContext& it) { Object().SetPosition(it.Battle->Seen().Center()); }

void UltimateLauncher::RemoveUpkeepEffectsOfTargets(const SkillContext& it) const {
    if (it.Battle->Life.Ended()) return;
    RemoveUpkeepEffects(it, SelectTargetUnit.GetTargets(it));
}
