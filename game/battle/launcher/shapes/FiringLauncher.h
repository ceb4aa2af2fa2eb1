#pragma once

#include "game/battle/core/bases/SkillLauncher.h"

// A launcher whose firing may take a while. Its sisters in this folder say when it begins.
class FiringLauncher : public SkillLauncher {
protected:
    // One firing. Its scope ends with it, and with the launcher.
    virtual Task<> FireAsync(SkillContext it, Scope& firing) = 0;
    // After each firing, whichever way it ended, as long as the launcher is there.
    virtual void ReleaseFire(const SkillContext&) {}

    // Marks the launch and tells the battle. An error ends this one firing.
    void Launch() { Life().Start(LaunchAsync()); }
    Task<> LaunchAsync() {
        return LaunchAsync([this](SkillContext it, Scope& firing) { return FireAsync(it, firing); });
    }
    Task<> LaunchAsync(std::function<Task<>(SkillContext, Scope&)> fire);  // in another way than usual

private:
    ScopeSlot _firing;
};

// Fires when an AI asks it to.
class ManualLauncher : public FiringLauncher {
public:
    bool IsManualUsable() const override { return IsIdle(); }
    Task<bool> ManualUseAsync(Scope& scope) override;
};
