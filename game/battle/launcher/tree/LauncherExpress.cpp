/*
 * Runs a skill from its tree of nodes. Setup prepares all nodes before any begins, and
 * StartLauncher begins them in order, each with a record of its own. From then on they meet
 * through the flags, events and request held here. ManualUseAsync only places a request, which
 * LNTManualSkill has to take.
 */
#include "game/battle/launcher/tree/LauncherExpress.h"

#include "engine/base/Text.h"

void LauncherExpress::Setup(const SkillContext&) {
    EachReaction(Nodes, [this](LNReaction& node) { node.Setup(*this); });
    if (HasManualTrigger) Start();  // whoever uses it won't wait for the battle
}

void LauncherExpress::StartLauncher(const SkillContext& it) {
    MainCooltime.StartUnit();
    for (const SkillLauncherExtraWeaponUnit& weapon : ExtraWeapons) weapon.StartUnit(it);
    _records.resize(Nodes.size());
    // The records get their full number before the first node begins, since running nodes hold
    // references into the vector. A node may end the launcher as it begins, so Life is asked
    // before each one.
    for (size_t i = 0; i < Nodes.size() && !Life().Ended(); i++) Nodes[i]->Begin({*this, Context, _records[i]});
}

std::optional<float> LauncherExpress::Cooldown() const {
    if (MainCooltime.DueTime <= 0 && MainCooltime.PeriodTime <= 0) return {};
    return MainCooltime.CoolTime();
}

// The tree may have other things to ask first, or be in the middle of something: then it has said no.
Task<bool> LauncherExpress::ManualUseAsync(Scope& scope) {
    constexpr double patience = 1;
    if (!IsManualUsable()) co_return false;
    IsManualUseRequested = true;
    // The launcher can go while this waits, so after each wait the Ref is asked before anything is
    // read.
    const Ref tree(*this);
    const double deadline = FrameLoop::Current().Now(Clock::Game) + patience;
    co_await Until([&] { return !tree || !tree->IsManualUseRequested || HasCome(deadline, Clock::Game); }, scope);
    // A request still open after the wait has run out is withdrawn, so that no trigger takes it
    // later. Otherwise it was accepted, and the wait goes on until the launch is over.
    if (!tree || std::exchange(tree->IsManualUseRequested, false)) co_return false;
    co_await Until([&] { return !tree || !tree->IsLaunching(); }, scope);
    co_return true;
}

void LauncherExpress::ProcessEvent(const std::string& name, MissileBase& missile, std::span<const BattleTarget>) {
    WhenLauncherEvent.Execute(name, ToldMissile{missile, missile.Position()});
}

std::vector<std::string> LauncherExpress::Faults() const {
    std::vector<std::string> faults;
    EachReaction(Nodes, [&](const LNReaction& node) {
        if (const std::string fault = node.Fault(*this); !fault.empty())
            faults.push_back(Format("{0}: {1}", node.Kind->Name, fault));
    });
    return faults;
}

std::optional<int32_t> LauncherExpress::GetFlag(const std::string& key) const {
    const auto found = _flags.find(key);
    return found == _flags.end() ? std::nullopt : std::optional(found->second);
}

void LauncherExpress::SetFlag(const std::string& key, int32_t value) {
    // Stored first, so that whoever hears of the change reads the new value. It is told even if
    // the value is the same.
    _flags[key] = value;
    WhenChangeFlag.Execute(key);
}

void LauncherExpress::RemoveFlag(const std::string& key) {
    _flags.erase(key);
    WhenChangeFlag.Execute(key);
}
