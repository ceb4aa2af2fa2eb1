/*
 * Runs the part of an ultimate during which the battle stands still: it freezes time, hides
 * controls and warnings, shows the cut-in and then lets the launcher's own animators and particles
 * run on real time. Guards hold each of these changes, and the end of the scope given to
 * CutInAsync undoes the freeze. Text events from clips are sorted by prefix into sounds and camera
 * zooms.
 */
#include "game/battle/launcher/shapes/CutInLauncher.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/world/ParticlePlayer.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/view/fx/Indicators.h"
#include "game/core/TimeController.h"

namespace {

std::optional<std::string_view> ArgumentOf(std::string_view event, std::string_view command) {
    // Having no argument differs from having an empty one: "SFX:a" gives "a", "SFX:" gives an
    // empty text that still counts as a match, and other events give nothing.
    if (!event.starts_with(command)) return {};
    return event.substr(command.size());
}

// They lie above all else on the field, and would cover the show.
Guard HideWarnings(const SkillContext& it) {
    // Held as Refs, since a mark may be destroyed while it is hidden.
    std::vector<Ref<IndicatorBase>> hidden;
    for (IndicatorBase* mark : it.Battle->Root().GetAllBelow<IndicatorBase>()) {
        mark->Object().SetActive(false);
        hidden.emplace_back(mark);
    }
    return Guard([hidden = std::move(hidden)] {
        for (const Ref<IndicatorBase>& mark : hidden)
            if (mark) mark->Object().SetActive(true);
    });
}

}  // namespace

void CutInLauncher::WhenCreated() {
    if (!MainAnimator) MainAnimator = Object().GetBelow<Animator>();
}

void CutInLauncher::StartLauncher(const SkillContext& it) {
    // The trigger can fire during a launch, which then goes to WhenAskedAgain instead of starting
    // a second one.
    TriggerSpecial.Start(it, [this] { IsLaunching() ? WhenAskedAgain() : Launch(); }, Life());
}

Task<> CutInLauncher::CutInAsync(SkillContext it, Scope& stop) {
    _frozen = it.Battle->Game.Time.AddScale(0);
    stop.Hold(it.Battle->HideControls());
    stop.WhenEnds([this] { Unfreeze(); });
    Task<> cutIn = it.Battle->ShowCutInAsync(it, stop);
    co_await NextFrame(stop);  // time still passes in this one, and a boss may begin to warn
    _warnings = HideWarnings(it);
    co_await std::move(cutIn);
    // The battle's time scale is still 0 here, so without real time the launcher's own clips would
    // stand still too.
    RunOnRealTime(true);
}

void CutInLauncher::Unfreeze() {
    _frozen.Drop();
    _warnings.Drop();
    RunOnRealTime(false);
}

void CutInLauncher::RunOnRealTime(bool isReal) {
    for (Animator* animator : Object().GetAllBelow<Animator>()) animator->RealTime = isReal;
    for (ParticlePlayer* particles : Object().GetAllBelow<ParticlePlayer>()) particles->RealTime = isReal;
}

void CutInLauncher::Hear(const SkillContext& it, const std::string& event) {
    if (const auto sound = ArgumentOf(event, "SFX:")) return PlaySfx(it, std::string(*sound));
    if (const auto size = ArgumentOf(event, "Orthosize:")) return Zoom(it, *size);
    if (event == "BaseOrthosize") ReturnCamera();
}

bool CutInLauncher::IsCue(std::string_view event) {
    return ArgumentOf(event, "SFX:") || ArgumentOf(event, "Orthosize:") || event == "BaseOrthosize";
}

void CutInLauncher::Zoom(const SkillContext& it, std::string_view size) {
    const auto whole = ParseNumber<int32_t>(size);
    // "7" zooms to 7, while "0" or "big" is logged and leaves the camera alone.
    if (!whole || *whole < 1) return LogError(Format("{0} can't zoom to '{1}'", Object().Name(), size));
    BorrowCamera(it);
    // On the real clock, as the battle's own may stand.
    it.Battle->ChangeCameraOrthoSize(float(*whole), 0.3f, Clock::Real);
}

void CutInLauncher::BorrowCamera(const SkillContext& it) {
    // Several zooms share one loan, so a single ReturnCamera ends it.
    if (!_camera) _camera = it.Battle->LendCamera();
}

void CutInLauncher::MoveToCamera(const SkillContext& it) { Object().SetPosition(it.Battle->Seen().Center()); }
