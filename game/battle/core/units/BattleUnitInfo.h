#pragma once

#include "engine/animation/Animator.h"
#include "engine/base/OrderedMap.h"
#include "game/battle/core/abilities/AbilityBuild.h"
#include "game/battle/core/bases/BattleUnitView.h"
#include "game/battle/core/units/UnitType.h"
#include "game/data/SkillKinds.h"

class BattleDropItemInfo;
class BattleHeroInfo;
class BattleHeroSummonInfo;
class BattleSubUnitInfo;
class CommonBattleController;
class SkillLauncher;
class Template;
class WeaponView;
struct ActorData;
struct EffectData;

// Snapshots: whoever calls out during a walk may kill, spawn, attach and end what it likes.
using UnitList = SmallList<BattleUnitInfo*, 32>;
using LauncherList = SmallList<SkillLauncher*, 32>;
using EffectList = SmallList<UpkeepEffect*, 32>;

// Anything that takes part in a battle. The battle makes it (NewUnit) and keeps it to its own end, so a plain
// pointer stays good; once it is disposed, its row, its numbers and its last place can still be read.
class BattleUnitInfo : public std::enable_shared_from_this<BattleUnitInfo> {
public:
    // What NewUnit hands to every kind.
    struct Birth {
        CommonBattleController& Battle;
        int32_t UniqueIndex;
        eUnitType UnitType;
        const ActorData* Data;
    };
    explicit BattleUnitInfo(const Birth& birth);
    virtual ~BattleUnitInfo();

    CommonBattleController& Battle;
    const int32_t UniqueIndex;  // from 1, in the order of making
    const eUnitType UnitType;
    const ActorData* const Data;  // an empty row for drops and the field owner

    // Nothing when it is of another kind.
    virtual BattleHeroInfo* AsHero() { return nullptr; }
    virtual BattleSubUnitInfo* AsEnemy() { return nullptr; }
    virtual BattleHeroSummonInfo* AsSummon() { return nullptr; }
    virtual BattleDropItemInfo* AsDropItem() { return nullptr; }
    const BattleHeroInfo* AsHero() const { return const_cast<BattleUnitInfo*>(this)->AsHero(); }
    const BattleSubUnitInfo* AsEnemy() const { return const_cast<BattleUnitInfo*>(this)->AsEnemy(); }
    bool IsFieldOwner() const { return UnitType == eUnitType::FieldOwner; }
    // A hero who is not the main one: nothing aims at it, and missiles pass through.
    virtual bool IsFollower() const { return false; }

    // --- Life: its maker sets what its kind needs, then calls FirstBuild and CreateView ---
    virtual void FirstBuild();  // its numbers, and full HP
    bool CreateView();          // at SetupPosition; false when the template is not held
    void Dispose();             // with its effects, launchers, weapons and view
    bool IsReady() const { return bool(View); }
    bool IsDisposed() const { return _isDisposed; }
    bool IsAlive() const { return !_isDisposed && IsReady() && Hp.Value() > 0; }

    // --- Numbers ---
    ReactiveProperty<int64_t> Hp{0}, MaxHp{0};
    virtual Decimal GetAbilityValue(eAbilityType type) const { return _abilities[type]; }
    virtual int32_t GetBattlePoint() const;
    const HitFactors& GetHitFactors() const { return _factors; }

    ReactiveProperty<bool> IsFreezing{false};
    ReactiveProperty<bool> IsCantMove{false};
    ReactiveProperty<bool> IsSuperArmor{false};  // no hit reaches it
    ReactiveProperty<bool> IsTransformation{false};
    ReactiveProperty<bool> IsPriorityElementType{false};
    ReactiveProperty<UpkeepEffect*> IsSleeping{nullptr};
    UpkeepEffect* DelayDie() const { return _states.DelayDie; }

    // All numbers anew, from its row and its effects. Effects see to this themselves as they come and go.
    void RebuildAbility();
    ReactiveCommand<> WhenRebuilt;

    // --- Effects, in the order in which they came ---
    EffectList UpkeepEffects() const;
    UpkeepEffect* FindUpkeepEffect(eSkillEffectType type) const;  // the first
    // Ends those that pass, with one rebuild. False when there was none.
    bool RemoveUpkeepEffects(const std::function<bool(const UpkeepEffect&)>& test);
    bool RemoveUpkeepEffectsOfGroup(int32_t skillGroup);  // whoever cast them
    int64_t Absorb(int64_t damage);                       // what its shields leave of a hit

    // --- Skills, in the order in which they were attached ---
    OrderedMap<const SkillData*, Ref<SkillLauncher>> SkillLaunchers;
    LauncherList Launchers() const;
    SkillLauncher* LauncherOfGroup(int32_t skillGroup) const;  // the first
    void StartLaunchers();
    Guard PauseLaunchers();  // also those that are attached meanwhile
    bool AreLaunchersPaused() const { return _pauses > 0; }
    // A row that was made while playing lasts as long as the unit.
    const SkillData& Keep(std::shared_ptr<const SkillData> skill);

    // --- Place ---
    Vec2 SetupPosition;
    Vec2 Direction{1, 0};  // of length 1
    bool IsLeftDirection = false;
    double LastRepositionTime = 0;

    Vec2 Position() const { return View ? View->Object().Position().XY() : _lastPosition.value_or(SetupPosition); }
    Vec2 PositionCenter() const { return Position() + Vec2{0, _halfHeight}; }
    Vec2 GetExtraPosition(std::string_view name) const;  // its own place when the view has no such point
    Vec2 HitPosition() const;                            // where numbers appear
    Collider* GetMainCollider() const { return View ? View->GetMainCollider() : nullptr; }
    float GetDistance(const BattleUnitInfo& other) const;  // between their colliders, where both have one

    // --- View: without one these do nothing ---
    Ref<BattleUnitView> View;
    virtual void WhenMovePosition(Vec2 direction, float seconds);  // by its own power
    void WhenMovePositionOther(Vec2 direction, float power);       // pushed or pulled
    void WhenMoveStop();
    void WhenTeleport(Vec2 position);
    void LookAt(Vec2 target);
    void WhenAttacked();
    void WhenShake(Clock clock = Clock::Game);
    void WhenHide(bool isHide);
    Task<eClipEnd> PlayAnimationAsync(Animator::Order order, Scope& scope);
    template <class T>
    T* GetExtraControlView() const {
        return View ? View->GetExtraControlView<T>() : nullptr;
    }

    // --- Weapons, by their address; without one it is the main weapon ---
    // A copy in its hand, or the one that it has under this key. Nothing when the template is no weapon.
    WeaponView* AttachWeapon(const std::string& key, const Template& weapon, bool isMainWeapon = false);
    WeaponView* GetWeapon() const { return _mainWeapon.Get(); }
    WeaponView* GetWeapon(const std::string& key) const;
    bool GetUseWeaponStatus() const;
    // The weapon's own place when it has no such point, the unit's when there is no weapon.
    Vec2 GetWeaponExtraPosition(std::string_view name) const { return PointOf(GetWeapon(), name); }
    Vec2 GetWeaponExtraPosition(const std::string& key, std::string_view name) const {
        return PointOf(GetWeapon(key), name);
    }

protected:
    // Takes what this kind knows, and tells nobody yet.
    virtual void TakeBuild(AbilityBuild&) {}
    virtual void TellBuild();
    virtual BattleUnitView* MakeView();
    virtual void ForgetEffects();  // they have ended with it
    virtual bool ShowsFxOf(const EffectData&) const { return false; }
    static void GiveEffects(const BattleUnitInfo& bearer, AbilityBuild& to);
    void StopWhenHeld();

    Abilities _abilities;
    UnitStates _states;
    HitFactors _factors;

private:
    friend class UpkeepEffect;
    struct ShownFx {
        const UpkeepEffect* Of;  // nothing when all effects with this address share it
        std::string Address;
        Ref<SceneObject> Object;
        bool Shows(const UpkeepEffect& effect) const;
    };
    void AddEffect(std::shared_ptr<UpkeepEffect> effect);
    std::shared_ptr<UpkeepEffect> TakeEffect(const UpkeepEffect& effect);
    void WhenEffectsChanged();
    void UpdateUpkeepEffectFx();
    void Face(Vec2 direction);
    void CountPause(int change);
    Vec2 PointOf(const WeaponView* weapon, std::string_view name) const;

    const float _halfHeight;
    std::optional<Vec2> _lastPosition;
    std::vector<std::shared_ptr<UpkeepEffect>> _effects;
    std::vector<ShownFx> _fxs;
    std::vector<std::shared_ptr<const SkillData>> _keptSkills;
    OrderedMap<std::string, Ref<WeaponView>> _weapons;
    Ref<WeaponView> _mainWeapon;
    int _pauses = 0;
    bool _isDisposed = false;
    bool _isRemovingEffects = false;

public:
    Scope Life;  // until it is disposed. The last member, as Scope.h asks
};
