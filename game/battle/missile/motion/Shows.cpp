/*
 * Holds what parts need besides motion: switching colliders and objects, playing clips and sounds,
 * and telling an event at intervals. Events in a clip are passed on to the missile while it plays,
 * so that its other parts can answer them.
 */
#include "game/battle/missile/motion/Shows.h"

#include "engine/base/Text.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/missile/motion/Parts.h"
#include "game/core/CRandom.h"
#include "game/core/SoundController.h"

namespace {

// One of several names with commas between them, by chance.
std::string DrawClipName(std::string_view names) {
    if (!names.contains(',')) return std::string(names);
    std::vector<std::string> clips;
    for (const std::string_view name : SplitText(names, ","))
        if (!name.empty()) clips.emplace_back(name);
    return CRandom.GetRandom(clips);
}

}  // namespace

// Empty references in the list are passed over, here and for objects.
void SwitchAll(std::span<const Ref<Collider>> colliders, bool isOn) {
    for (const auto& collider : colliders)
        if (collider) collider->SetEnabled(isOn);
}

void SwitchAll(std::span<const Ref<SceneObject>> objects, bool isOn) {
    for (const auto& object : objects)
        if (object) object->SetActive(isOn);
}

Task<> PlayMissileClipAsync(MissileBase& missile, Animator& animator, std::string_view names, bool isLoop,
                            Scope& step) {
    // Drawn once for each call, so a looping clip does not change to another name on the way.
    const std::string clip = DrawClipName(names);
    if (!animator.Has(clip)) co_return;
    animator.Object().SetActive(true);
    const auto hear = [&missile](const std::string& event) { missile.ProcessEvent(event); };
    co_await animator.PlayAsync({.Clip = clip, .Hear = hear, .UntilLeft = isLoop}, step);
    // A loop that is left does not end the step; only its scope does.
    if (isLoop) co_await Forever(step);
}

void PlayLimitedSfx(const SkillContext& it, const std::string& address, int32_t limit) {
    // With a limit of 2 the sound plays while one is heard, but not while two are. A limit of 0
    // keeps it silent.
    if (limit < 0 || it.Battle->Game.Sound.GetPlayingSfxCount(address) < limit) PlaySfx(it, address);
}

Task<> EventTimer::RunAsync(MissileBase& missile, Scope& step) const {
    if (EventName.empty()) co_return;
    const FrameLoop& frames = FrameLoop::Current();
    const double finish = frames.Now(Clock::Game) + UpkeepTime;
    double next = frames.Now(Clock::Game) + DueTime;
    // Ends by count or by time, not by both. The end is tested before the event, so one that falls
    // due in the frame of the finish is not told.
    for (int32_t told = 0; IsControlByCount ? told < Count : !HasCome(finish, Clock::Game);) {
        if (HasCome(next, Clock::Game)) {
            Publish(missile);
            told++;
            // Counted from the frame in which the event was told, so lost time is not caught up
            // and no two events fall into one pass. A DueTime of 1 and a PeriodTime of 2 tell it
            // at about 1, 3 and 5 seconds.
            next = frames.Now(Clock::Game) + PeriodTime;
        }
        co_await Delay(0, Clock::Game, step);
    }
}
