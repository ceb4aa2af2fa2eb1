#include "game/battle/launcher/shapes/FiringLauncher.h"

Task<> FiringLauncher::LaunchAsync(std::function<Task<>(SkillContext, Scope&)> fire) {
    Scope& firing = _firing.Renew(Life());
    const Guard launch = BeginLaunch();
    if (firing.Ended()) co_return;  // who heard of the launch has ended the launcher
    const Guard over([this, &firing] {
        firing.End();
        if (!Life().Ended()) ReleaseFire(Context);
    });
    co_await fire(Context, firing);
}

// The firing is the launcher's own: it goes on when the one who asked stops waiting.
Task<bool> ManualLauncher::ManualUseAsync(Scope& scope) {
    if (!IsManualUsable()) co_return false;
    const Ref<SkillLauncher> launcher = *this;
    Launch();
    co_await Until([launcher] { return !launcher || !launcher->IsLaunching(); }, scope);
    co_return true;
}
