/*
 * Carries what all kinds of units share through a battle, from the first build of their numbers to
 * their end. Effects drive it: when they change, RebuildAbility gathers them into a fresh build,
 * lets the kind take it, tells the reactive properties and brings the shown FX into line.
 * Movement, looks and animation go on to the view, and pauses to the launchers. Once _isDisposed
 * is set, rebuilds, new views and new weapons are turned away, so the last numbers and the last
 * place stay as they were.
 */
#include "game/battle/core/units/BattleUnitInfo.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/bases/UpkeepKind.h"
#include "game/battle/core/bases/WeaponView.h"

namespace {

// One row for the whole run, so Data is never null and a pointer to the row outlives every unit
// that holds it.
const ActorData& EmptyActorRow() {
    static const ActorData row;
    return row;
}

// Takes the whole scene object, not just the component. An empty ref is passed over, as for a unit
// that never got a view.
template <class T>
void DestroyObjectOf(const Ref<T>& component) {
    if (component) component->Object().Destroy();
}

}  // namespace

// Members are set in the order of their declaration, so Data already points to a row when
// _halfHeight reads it.
BattleUnitInfo::BattleUnitInfo(const Birth& birth)
    : Battle(birth.Battle),
      UniqueIndex(birth.UniqueIndex),
      UnitType(birth.UnitType),
      Data(birth.Data ? birth.Data : &EmptyActorRow()),
      _halfHeight(Data->Height / 2),
      Life(birth.Battle.Life) {}

BattleUnitInfo::~BattleUnitInfo() = default;

// --- Life ---

void BattleUnitInfo::FirstBuild() {
    // Must come first: MaxHp is 0 until a build has told it. Whoever hears of this build still
    // sees Hp at 0.
    RebuildAbility();
    Hp = MaxHp.Value();
}

bool BattleUnitInfo::CreateView() {
    if (_isDisposed) return false;
    View = MakeView();
    if (!View) return false;
    View->Setup(*this);
    // Effects that came before there was a view could show nothing then; their FX are made up for
    // here.
    UpdateUpkeepEffectFx();
    return true;
}

BattleUnitView* BattleUnitInfo::MakeView() { return Battle.Make<BattleUnitView>(Data->Address); }

void BattleUnitInfo::Dispose() {
    // The flag is set before anything ends, so a second call, also one from within this one, does
    // nothing.
    if (std::exchange(_isDisposed, true)) return;
    // Read while the view still stands; afterwards Position() has only this value to go by.
    _lastPosition = Position();
    Life.End();
    // Effects that report their end find the unit disposed, and RebuildAbility returns at once. So
    // _abilities keeps the numbers of the last build, and ForgetEffects clears the rest by hand.
    for (UpkeepEffect* effect : UpkeepEffects()) effect->Dispose();
    ForgetEffects();
    for (const ShownFx& fx : std::exchange(_fxs, {}))
        if (fx.Object) fx.Object->Destroy();
    for (const auto& [skill, launcher] : std::exchange(SkillLaunchers, {})) DestroyObjectOf(launcher);
    for (const auto& [key, weapon] : std::exchange(_weapons, {})) DestroyObjectOf(weapon);
    DestroyObjectOf(View);
}

// --- Numbers ---

int32_t BattleUnitInfo::GetBattlePoint() const {
    using enum eAbilityType;
    const auto of = [this](eAbilityType type) { return GetAbilityValue(type); };
    const Decimal half = 0.5, threeQuarters = 0.75;
    // Minimum and maximum of the one kind of attack that the row names. Their sum is halved
    // further down, which makes it the mean.
    const Decimal attack = Data->AttackType == eAttackType::Physics ? of(AttackPhysicsMin) + of(AttackPhysicsMax)
                                                                    : of(AttackMagicalMin) + of(AttackMagicalMax);
    // The mean gain over many hits: a chance of 0.5 with a damage of 1 gives 1.5.
    const Decimal critical = 1 + of(CriticalChance) * of(CriticalDamage);
    const Decimal element = 1 + (of(ElementLevel) + 3) / 72;
    // Runs from a quarter to the whole: a penetration of 0 gives 0.25, and 1 gives 1.
    const Decimal penetration = 1 - (threeQuarters - threeQuarters * of(Penetration));
    const Decimal defense = 1 + (of(DefensePhysicsRate) + of(DefenseMagicalRate)) * half;
    const Decimal offense = attack * half * critical * element * penetration * 100;
    return (offense + of(MaxHp) * 2 + of(MaxHp) * defense * 2 + of(MovePower) * 10).To();
}

// Listeners may apply and end effects, so all is taken before the first of them hears anything.
void BattleUnitInfo::RebuildAbility() {
    if (_isDisposed) return;
    // Each build begins anew, so an effect that has ended needs no undoing and none counts twice.
    AbilityBuild build(*this);
    GiveEffects(*this, build);
    TakeBuild(build);
    TellBuild();
    UpdateUpkeepEffectFx();
    // Comes last, when the properties and the FX already match the new build.
    WhenRebuilt.Execute();
}

// The bearer need not be the one that is built: effects of one unit can count for another.
// Kind().For decides for whom; without it the effect counts for whoever is built. This walks the
// list itself and no snapshot, so Give must not add or end effects of the bearer.
void BattleUnitInfo::GiveEffects(const BattleUnitInfo& bearer, AbilityBuild& to) {
    for (const auto& effect : bearer._effects) {
        const auto isFor = effect->Kind().For;
        if (!isFor || isFor(*effect, to.Unit)) effect->Give(to);
    }
}

// Each assignment may call listeners, and one of them may cause another rebuild. As every line
// reads the members afresh, the outer run then goes on with the newest state and not with its own
// old one. Hp is not touched here, even when MaxHp falls.
void BattleUnitInfo::TellBuild() {
    IsFreezing = _states.IsFreezing;
    IsSleeping = _states.Sleep;
    IsTransformation = _states.IsTransformation;
    IsSuperArmor = _states.IsSuperArmor;
    IsCantMove = _states.IsCantMove;
    IsPriorityElementType = _states.IsPriorityElementType;
    MaxHp = _abilities[eAbilityType::MaxHp].To<int64_t>();
}

// --- Effects ---

EffectList BattleUnitInfo::UpkeepEffects() const {
    EffectList effects;
    for (const auto& effect : _effects) effects.push_back(effect.get());
    return effects;
}

UpkeepEffect* BattleUnitInfo::FindUpkeepEffect(eSkillEffectType type) const {
    for (const auto& effect : _effects)
        if (effect->Data().EffectType == type) return effect.get();
    return nullptr;
}

bool BattleUnitInfo::RemoveUpkeepEffects(const std::function<bool(const UpkeepEffect&)>& test) {
    // Collected first, since an effect that ends leaves _effects and would upset the walk.
    EffectList ending;
    for (const auto& effect : _effects)
        if (test(*effect)) ending.push_back(effect.get());
    if (ending.empty()) return false;
    // Holds back the rebuild in WhenEffectsChanged: three effects that end cost one rebuild, not
    // three. The former value is put back, so a call nested in another does not lift the hold of
    // the outer one.
    const bool wasRemoving = std::exchange(_isRemovingEffects, true);
    for (UpkeepEffect* effect : ending) effect->Dispose();
    _isRemovingEffects = wasRemoving;
    RebuildAbility();
    return true;
}

bool BattleUnitInfo::RemoveUpkeepEffectsOfGroup(int32_t skillGroup) {
    return RemoveUpkeepEffects([skillGroup](const UpkeepEffect& effect) {
        // An effect may have come without a skill; such a one belongs to no group.
        return effect.Context.Skill && effect.Context.Skill->Group == skillGroup;
    });
}

int64_t BattleUnitInfo::Absorb(int64_t damage) {
    // Shields are asked in the order in which they came, each about what the former left: if the
    // first leaves 70 of 100, the second gets 70. At 0 the others are not asked.
    for (UpkeepEffect* effect : UpkeepEffects())
        if (damage > 0 && !effect->IsDisposed()) damage = effect->Absorb(damage);
    return damage;
}

// Only stores it; the numbers stay old until WhenEffectsChanged.
void BattleUnitInfo::AddEffect(std::shared_ptr<UpkeepEffect> effect) { _effects.push_back(std::move(effect)); }

// The effect must be one that this unit holds. It is handed out and not just erased, so it lives
// on while the caller still works with it.
std::shared_ptr<UpkeepEffect> BattleUnitInfo::TakeEffect(const UpkeepEffect& effect) {
    const auto place = std::ranges::find(_effects, &effect, &std::shared_ptr<UpkeepEffect>::get);
    auto taken = std::move(*place);
    _effects.erase(place);
    return taken;
}

void BattleUnitInfo::WhenEffectsChanged() {
    if (!_isRemovingEffects) RebuildAbility();
}

// The states and IsSleeping may point to effects, which must not be reached through a disposed
// unit. The abilities stay readable.
void BattleUnitInfo::ForgetEffects() {
    _factors = {};
    _states = {};
    IsSleeping = nullptr;
}

// Looping FX are shared: two effects with the same looping address show one object, whose Of is
// null. Any other FX belongs to its one effect.
bool BattleUnitInfo::ShownFx::Shows(const UpkeepEffect& effect) const {
    const EffectData& row = effect.Data();
    return (row.IsFXLoop ? !Of : Of == &effect) && row.FXAddress == Address;
}

void BattleUnitInfo::UpdateUpkeepEffectFx() {
    if (!View || _isDisposed) return;
    // What still has an effect is left running, so a rebuild does not start its FX again.
    std::erase_if(_fxs, [this](const ShownFx& fx) {
        if (std::ranges::any_of(_effects, [&](const auto& effect) { return fx.Shows(*effect); })) return false;
        if (fx.Object) fx.Object->Destroy();
        return true;
    });
    for (const auto& effect : _effects) {
        const EffectData& row = effect->Data();
        if (row.FXAddress.empty() || !ShowsFxOf(row)) continue;
        if (std::ranges::any_of(_fxs, [&](const ShownFx& fx) { return fx.Shows(*effect); })) continue;
        // The entry stays even when no object came of it, so the next rebuild does not ask again.
        _fxs.push_back({row.IsFXLoop ? nullptr : effect.get(), row.FXAddress, Battle.ShowUpkeepFx(*this, row)});
    }
}

// --- Skills ---

LauncherList BattleUnitInfo::Launchers() const {
    LauncherList launchers;
    for (const auto& [skill, launcher] : SkillLaunchers)
        if (launcher) launchers.push_back(launcher.Get());
    return launchers;
}

SkillLauncher* BattleUnitInfo::LauncherOfGroup(int32_t skillGroup) const {
    for (const auto& [skill, launcher] : SkillLaunchers)
        if (launcher && skill->Group == skillGroup) return launcher.Get();
    return nullptr;
}

void BattleUnitInfo::StartLaunchers() {
    for (SkillLauncher* launcher : Launchers()) launcher->Start();
}

Guard BattleUnitInfo::PauseLaunchers() {
    // Pauses are counted: with two guards out, the launchers go on only when both are gone. The
    // guard may outlive the unit, so it holds it weakly, and it leaves a disposed one alone.
    CountPause(1);
    return Guard([weak = weak_from_this()] {
        if (const auto unit = weak.lock(); unit && !unit->Life.Ended()) unit->CountPause(-1);
    });
}

void BattleUnitInfo::CountPause(int change) {
    _pauses += change;
    for (SkillLauncher* launcher : Launchers()) launcher->SetPaused(AreLaunchersPaused());
}

const SkillData& BattleUnitInfo::Keep(std::shared_ptr<const SkillData> skill) {
    // The reference points to the row and not into the vector, so it stays good when the vector
    // grows. The row must not be null.
    return *_keptSkills.emplace_back(std::move(skill));
}

// --- Place ---

Vec2 BattleUnitInfo::GetExtraPosition(std::string_view name) const {
    const SceneObject* point = View ? View->GetExtraObject(name) : nullptr;
    return point ? point->Position().XY() : Position();
}

Vec2 BattleUnitInfo::HitPosition() const { return GetExtraPosition("Attacked") + Vec2{0, 1}; }

float BattleUnitInfo::GetDistance(const BattleUnitInfo& other) const {
    const Collider* mine = GetMainCollider();
    const Collider* theirs = other.GetMainCollider();
    return mine && theirs ? mine->DistanceTo(*theirs) : (other.Position() - Position()).Length();
}

// --- View ---

void BattleUnitInfo::Face(Vec2 direction) {
    const Vec2 way = direction.Normalized();
    // Without a direction it keeps the old one, so Direction stays of length 1.
    if (way == Vec2{}) return;
    Direction = way;
    // Straight up or down says nothing about the side, so it goes on looking left or right as
    // before.
    if (way.X != 0) IsLeftDirection = way.X < 0;
}

void BattleUnitInfo::WhenMovePosition(Vec2 direction, float seconds) {
    Face(direction);
    if (View) View->MovePosition(direction, seconds);
}

// Being pushed does not turn it, unlike a move of its own.
void BattleUnitInfo::WhenMovePositionOther(Vec2 direction, float power) {
    if (View) View->MovePositionOther(direction, power);
}

void BattleUnitInfo::WhenMoveStop() {
    if (View) View->MoveStop();
}

void BattleUnitInfo::StopWhenHeld() {
    const auto stop = [this](bool isHeld) {
        if (isHeld) WhenMoveStop();
    };
    IsCantMove.Subscribe(stop, Life);
}

void BattleUnitInfo::WhenTeleport(Vec2 position) {
    if (View) View->WhenTeleport(position);
}

void BattleUnitInfo::LookAt(Vec2 target) {
    if (_isDisposed) return;
    // Measured from the centre, so a target level with the middle of the body gives a level
    // direction.
    Face(target - PositionCenter());
    if (View) View->LookAt(target);
}

void BattleUnitInfo::WhenAttacked() {
    if (View) View->Attacked();
}

void BattleUnitInfo::WhenShake(Clock clock) {
    if (View) View->Shake(clock);
}

void BattleUnitInfo::WhenHide(bool isHide) {
    if (View) View->Hide(isHide);
    for (const auto& [key, weapon] : _weapons)
        if (weapon) weapon->IsHidden = isHide;
    for (const ShownFx& fx : _fxs)
        if (fx.Object) fx.Object->SetActive(!isHide);
}

// The order is taken by value, as the coroutine needs it after the caller has gone on. The scope
// is only referred to and must outlast the wait.
Task<eClipEnd> BattleUnitInfo::PlayAnimationAsync(Animator::Order order, Scope& scope) {
    Animator* animator = View ? View->GetAnimator() : nullptr;
    if (!animator) co_return eClipEnd::Missing;
    co_return co_await animator->PlayAsync(std::move(order), scope);
}

// --- Weapons ---

WeaponView* BattleUnitInfo::AttachWeapon(const std::string& key, const Template& weapon, bool isMainWeapon) {
    WeaponView* view = GetWeapon(key);
    // A disposed unit has already given up its weapons, so nothing would destroy a new one.
    if (!view && !_isDisposed) {
        view = Battle.Make<WeaponView>(weapon);
        if (!view) return nullptr;
        _weapons[key] = view;
        view->Setup(*this);
    }
    // A template that gave no weapon has returned above, so the main weapon stays what it was.
    if (isMainWeapon) _mainWeapon = view;
    return view;
}

WeaponView* BattleUnitInfo::GetWeapon(const std::string& key) const {
    const Ref<WeaponView>* weapon = _weapons.Find(key);
    return weapon ? weapon->Get() : nullptr;
}

bool BattleUnitInfo::GetUseWeaponStatus() const { return _mainWeapon && _mainWeapon->IsUse; }

// One that found no hand to hold it is off, and stands nowhere.
Vec2 BattleUnitInfo::PointOf(const WeaponView* weapon, std::string_view name) const {
    if (!weapon || !weapon->Object().ActiveSelf()) return Position();
    // An empty name means the weapon's own place, even if it has a child without a name.
    const SceneObject* point = name.empty() ? nullptr : weapon->GetExtraObject(name);
    return (point ? *point : weapon->Object()).Position().XY();
}
