#pragma once

#include "game/battle/launcher/shapes/UltimateLauncher.h"

// An ultimate that plays in the middle of the view and strikes when its clip is over, so the battle stands
// throughout. Its clip tells only sounds and zooms. Those selected lose the skill's lasting effects when a firing
// ends, and when the launcher does.
class LateUltimateLauncher : public UltimateLauncher {
protected:
    void Setup(const SkillContext&) override {
        Life().WhenEnds([this] { RemoveUpkeepEffectsOfTargets(Context); });
        RemoveUpkeepEffectsAtEnd();
    }
    Task<> PlayAsync(SkillContext it, Scope& firing) override {
        MoveToCamera(it);
        co_await UltimateLauncher::PlayAsync(it, firing);
        Strike(it);
    }
    void Hear(const SkillContext& it, const std::string& event) override { CutInLauncher::Hear(it, event); }
    void ReleaseFire(const SkillContext& it) override { RemoveUpkeepEffectsOfTargets(it); }
};
