#pragma once

#include "engine/scene/IChecked.h"
#include "game/battle/core/BattleEvent.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/launcher/fire/ExtraUnits.h"
#include "game/battle/launcher/fire/SkillLauncherMissileUnit.h"
#include "game/battle/launcher/tree/LNReaction.h"
#include "game/battle/launcher/triggers/SkillLauncherCooltimeUnit.h"

// A skill without a class of its own: its template is a tree of triggers and reactions.
// content/templates/SKILLS.md says how to write one.
class LauncherExpress final : public SkillLauncher, public IChecked {
public:
    SkillLauncherCooltimeUnit MainCooltime;
    std::vector<SkillLauncherMissileUnit> MissileSet;  // reactions name them by their index
    std::vector<SkillLauncherExtraWeaponUnit> ExtraWeapons;
    ReactionList Nodes;  // action sets, mostly. They begin together, in this order
    FIELDS(MainCooltime, MissileSet, ExtraWeapons, Nodes)

    std::optional<float> Cooldown() const override;
    void CorrectCooltime(float seconds) override { MainCooltime.CorrectCooltime(seconds); }
    bool IsManualUsable() const override { return HasManualTrigger && IsIdle(); }
    Task<bool> ManualUseAsync(Scope& scope) override;
    void ProcessEvent(const std::string& name, MissileBase& missile, std::span<const BattleTarget>) override;
    std::vector<std::string> Faults() const override;

    // --- What its nodes share ---

    std::optional<int32_t> GetFlag(const std::string& key) const;
    void SetFlag(const std::string& key, int32_t value);
    void RemoveFlag(const std::string& key);
    ReactiveCommand<std::string> WhenChangeFlag;

    // What triggers have found, until they find something else: the targets of events by the kind of these, and
    // missiles by the event that they told.
    struct ToldMissile {
        Ref<MissileBase> Missile;
        Vec2 ToldAt;
        Vec2 Position() const { return Missile ? Missile->Position() : ToldAt; }
    };
    std::map<eBattleEvent, std::vector<BattleUnitInfo*>> EventTargets;
    std::map<std::string, std::vector<ToldMissile>> EventMissiles;
    ReactiveCommand<std::string, ToldMissile> WhenLauncherEvent;

    bool HasManualTrigger = false, IsManualUseRequested = false;

private:
    void Setup(const SkillContext& it) override;
    void StartLauncher(const SkillContext& it) override;

    std::map<std::string, int32_t> _flags;
    std::vector<FiringRecord> _records;  // one for each of its nodes
};
