#pragma once

#include "engine/base/ReactiveCollections.h"
#include "engine/scene/Template.h"
#include "game/battle/core/BattleEvent.h"
#include "game/battle/core/BattleServices.h"
#include "game/battle/core/SkillContext.h"
#include "game/battle/core/units/BattleHeroInfo.h"
#include "game/battle/core/units/BattleTarget.h"
#include "game/data/ActorTables.h"
#include "game/data/EffectTable.h"
#include "game/data/SkillTables.h"

class BattleFieldOwnerInfo;
class DeckInfo;
class Services;

// All that a skill sees of a battle. What needs a field, a camera or a player is virtual and does nothing here,
// which is the lobby's battle: it builds heroes to learn their numbers.
//
// Beside it stand the damage formula and the instant effects (hits/), and what a hero brings along (loadout/).
class CommonBattleController {
public:
    static constexpr int32_t MaxBattleSkillLevel = 3;
    static constexpr float QTEActiveTime = 3;  // seconds

    explicit CommonBattleController(Services& services);
    virtual ~CommonBattleController();

    const BattleServices Game;
    virtual bool IsReal() const { return false; }
    ReactiveProperty<bool> IsBattleReady{false};
    virtual const DeckInfo* GetDeckInfo() const { return nullptr; }

    // --- Units ---
    // One more of the battle's, in no list yet. Drops and the field owner have no row.
    template <std::derived_from<BattleUnitInfo> T>
    T& NewUnit(eUnitType type, const ActorData* row = nullptr) {
        _units.push_back(std::make_shared<T>(BattleUnitInfo::Birth{*this, ++_unitUniqueIndex, type, row}));
        return static_cast<T&>(*_units.back());
    }
    // Disposes it and gives up its memory, for a battle that never ends.
    void ReleaseUnit(BattleUnitInfo& unit);

    BattleFieldOwnerInfo* FieldOwner = nullptr;
    ReactiveProperty<BattleHeroInfo*> HeroInfo{nullptr};  // the main hero
    ReactiveList<BattleUnitInfo*> HeroInfos;              // the party, by slot
    ReactiveList<BattleUnitInfo*> HeroSummonInfos;
    ReactiveList<BattleUnitInfo*> EnemyInfos;
    ReactiveList<BattleHeroInfo*> TeacherInfos;
    ReactiveList<BattleDropItemInfo*> DropItemInfos;

    // --- Targets ---
    bool IsValidBattleTarget(const BattleTarget& target) const {
        const BattleUnitInfo* unit = target.Unit();
        return unit && (unit->IsAlive() || unit->IsFieldOwner() || !IsReal());
    }
    bool IsValidBattleTarget(const BattleUnitInfo& owner, const BattleTarget& target) const;  // and hostile
    // The enemies; for all who are not on the heroes' side, the party and then its summons.
    ListView<BattleUnitInfo*> GetEnemyContainer(const BattleUnitInfo& unit) const;
    // Of the owner's valid targets but followers, from centre to centre. The first of equally near ones.
    BattleUnitInfo* GetNearestTarget(const BattleUnitInfo& owner, float maxDistance) const;
    UnitList GetTargetsByDistance(const BattleUnitInfo& owner, float maxDistance) const;
    // The hostile ones but followers whose bodies overlap the area.
    UnitList GetTargetsInside(const BattleUnitInfo& owner, const Collider& area) const;
    virtual BattleUnitInfo* GetDefenseObject() const { return nullptr; }
    virtual void RequestReposition(BattleUnitInfo&) {}  // it has strayed far away

    // --- Events: told at once, in the order of subscription ---
    const ReactiveCommand<BattleEvent>& When(eBattleEvent kind) const { return _events[size_t(kind)]; }
    void PublishBattleEvent(const BattleEvent& event) { _events[size_t(event.Kind)].Execute(event); }
    ReactiveCommand<BattleUnitInfo*, BattleUnitInfo*> WhenDie;  // the attacker, if any, and who died
    ReactiveCommand<BattleUnitInfo*> WhenUseSpecialSkill;

    // --- Flags, which all skills share ---
    std::optional<int32_t> GetFlag(std::string_view key) const;
    void SetFlag(const BattleUnitInfo* setter, const std::string& key, int32_t value);  // by a hero's factor
    void SetFlagAdd(const std::string& key, int32_t value);
    void RemoveFlag(const std::string& key);
    ReactiveCommand<std::string> WhenChangeFlag;

    // --- Templates and their copies: nothing loads in play ---
    // Loads and holds it. False when there is none.
    Task<bool> HoldTemplateAsync(std::string address, Scope& scope);
    void HoldTemplate(const std::string& address, std::shared_ptr<const Template> original);
    const Template* FindTemplate(std::string_view address) const;  // of those that are held

    SceneObject& Root();  // what stands on the field hangs below this, and goes with the battle
    // A fresh copy, switched off: place it, then switch it on. Without a parent it hangs below the root. Nothing
    // when the address is not held, the template has no such component, or the battle is over.
    template <class T = SceneObject>
    T* Make(const Template& original, SceneObject* parent = nullptr);
    template <class T = SceneObject>
    T* Make(std::string_view address, SceneObject* parent = nullptr) {
        const Template* original = NeedTemplate(address);
        return original ? Make<T>(*original, parent) : nullptr;
    }

    // So many more of these may be under way at once, unless there is that much room already.
    void PrepareMissiles(const Template& missile, int32_t count);
    // Room for one, until the guard goes. An empty guard when all are under way.
    Guard ClaimMissile(const Template& missile);

    // --- Skills ---
    // The launcher of the row, set up but not started. Nothing when its type has no class, its template is not
    // held, or the unit has this row already.
    SkillLauncher* AttachSkill(BattleUnitInfo& unit, const SkillData& skill);
    bool DetachSkill(BattleUnitInfo& unit, const SkillData& skill);
    virtual void AttachStartSkill(BattleHeroInfo& hero);

    // --- Effects, from it.Owner on the target. These give what lasts of them ---
    EffectList ApplySkillEffects(const SkillContext& it, const BattleTarget& target);  // those of it.Skill
    EffectList ApplyExtraEffects(const SkillContext& it, const BattleTarget& target);
    UpkeepEffect* ApplySkillEffect(const SkillContext& it, const BattleTarget& target, int32_t effectIndex);
    UpkeepEffect* ApplySkillEffect(const SkillContext& it, const BattleTarget& target, const EffectData& row);
    // Only lasting ones, and without an event.
    UpkeepEffect* ApplyUpkeepEffect(const SkillContext& it, const BattleTarget& target, const EffectData& row);

    // --- Hits and deaths ---
    virtual void Attack(BattleUnitInfo* /*owner*/, BattleUnitInfo& /*target*/, DamageInfo) {}
    struct Death {
        bool IsOverKill = false;
        bool IsDropItem = true;
        bool IsGetMana = true;
    };
    virtual void Die(BattleUnitInfo* /*attacker*/, BattleUnitInfo& unit, Death) { unit.Dispose(); }
    // Sees every hit before the shields do, and gives the damage that it goes on with. Below 1 it is over.
    using ProcAttackDamage = std::function<int64_t(BattleUnitInfo* owner, BattleUnitInfo& target, DamageInfo)>;
    void AssignProcAttackDamage(ProcAttackDamage proc, Scope& scope);
    int64_t RunProcAttackDamages(BattleUnitInfo* owner, BattleUnitInfo& target, DamageInfo damage);

    // --- Drops ---
    ReactiveProperty<float> IncreaseItemReactorArea{0};  // heroes pick up from so much further away
    virtual void RemoveDropItem(BattleDropItemInfo& item);

    // --- The player's hand ---
    ReactiveProperty<bool> IsTouch{false};  // the stick is held
    ReactiveProperty<bool> IsActiveAuto{false};
    ReactiveProperty<bool> IsSemiStopAuto{false};  // auto play has made way for the player
    virtual bool IsMoveBlocked() const { return true; }
    virtual Guard HideControls() { return {}; }
    virtual bool ChangeMainHero(BattleHeroInfo&) { return false; }
    virtual bool IsValidQTE() const;  // whether a hero may offer to take the lead
    bool IsUsableSpecialSkill(const BattleHeroInfo& hero) const;
    virtual bool UseSpecialSkill(BattleHeroInfo&) { return false; }

    // --- Field and camera ---
    virtual std::optional<Rect> MapBounds() const { return {}; }  // nothing on an endless field
    bool IsMapInsidePos(Vec2 point) const;
    Vec2 NearestMapPos(Vec2 point) const;     // the point itself when it is inside
    virtual Rect Seen() const { return {}; }  // without the shake
    float GetCameraOrthoSize() const { return Seen().Height / 2; }
    virtual void ChangeCameraOrthoSize(float /*size*/, float /*seconds*/, Clock) {}
    virtual void ShakeCamera(float /*seconds*/, float /*amplitude*/, float /*frequency*/) {}
    // To a show: it runs on real time, and its size comes back.
    virtual Guard LendCamera() { return {}; }
    virtual Task<> ShowCutInAsync(SkillContext, Scope&) { co_return; }

    // --- What is only seen: nothing of it outside Seen ---
    ReactiveProperty<bool> IsShowDamage{false};
    float EffectAlpha = 1;  // of the party's launchers and missiles, which the player may want to see through
    virtual bool ShowsUltimates() const { return true; }
    virtual float EffectAlphaAt(Vec2) const { return 1; }  // of all that the heroes' side lays over this place
    // How strongly a launcher or a missile is drawn: from 0, not at all, to 1.
    float EffectAlphaOf(const SkillContext& it, Vec2 place) const;
    bool SurroundEffect(const SkillContext& it, const SceneObject& effect, DrawPass& pass) const;
    virtual void ShowDamageUI(Vec2, DamageInfo, bool /*isHeroAttacked*/) {}
    virtual void ShowRecoveryUI(Vec2, int64_t /*recovery*/) {}
    virtual void ShowManaUI(Vec2, int32_t /*percent*/) {}
    virtual void ReleaseAllDamageUI() {}
    // A speech bubble, with a text that is translated already.
    void ShowMentUI(BattleUnitInfo& unit, const std::string& ment, Clock clock) {
        ShowMentUI(unit, ment, 0.4f, clock);
    }
    virtual void ShowMentUI(BattleUnitInfo&, const std::string& /*ment*/, float /*seconds*/, Clock) {}
    // Plays an effect once. Gives its object, whose life ends with it; nothing when it is not shown.
    virtual SceneObject* PlayFx(std::string_view /*address*/, Vec2, Clock = Clock::Game) { return nullptr; }
    Task<> PlayFxAsync(std::string_view address, Vec2 position, Clock clock, Scope& scope);
    // The spark and the sound of a hit that has taken HP.
    virtual void ShowHitFx(const BattleUnitInfo& /*attacker*/, const BattleUnitInfo& /*target*/,
                           const EffectData&) {}
    // The visual of a lasting effect, which follows its unit until that destroys it.
    virtual SceneObject* ShowUpkeepFx(BattleUnitInfo&, const EffectData&) { return nullptr; }

private:
    struct MissileRoom {
        int32_t Prepared = 0, UnderWay = 0;
    };
    struct IncomingHit {
        BattleUnitInfo* Owner;
        BattleUnitInfo& Target;
        DamageInfo Damage;
    };
    const Template* NeedTemplate(std::string_view address);
    SceneObject* MakeObject(const Template& original, SceneObject* parent);
    SkillLauncher* MakeLauncher(BattleUnitInfo& unit, const SkillData& skill);
    EffectList ApplyEffects(const SkillContext& it, const BattleTarget& target, std::span<const int32_t> indexes);
    void Close();

    std::vector<std::shared_ptr<BattleUnitInfo>> _units;
    int32_t _unitUniqueIndex = 0;
    std::array<ReactiveCommand<BattleEvent>, EnumCount<eBattleEvent>> _events;
    ReactiveCommand<IncomingHit*> _procAttackDamages;
    std::map<std::string, int32_t, std::less<>> _flags;
    std::map<std::string, std::shared_ptr<const Template>, std::less<>> _templates;  // nothing: it was missed
    std::map<const Template*, std::shared_ptr<MissileRoom>> _missiles;
    Ref<SceneObject> _root, _workshop;

public:
    Scope Life;  // its end disposes all units and clears the field. The last member, as Scope.h asks
};

template <class T>
T* CommonBattleController::Make(const Template& original, SceneObject* parent) {
    SceneObject* copy = MakeObject(original, parent);
    if constexpr (std::is_same_v<T, SceneObject>) {
        return copy;
    } else {
        T* component = copy ? copy->Get<T>() : nullptr;
        if (copy && !component) copy->Destroy();
        return component;
    }
}
