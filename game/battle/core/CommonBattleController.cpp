/*
 * Carries the rules that a battle's units, skills and effects share: who may be targeted, the
 * flags, the held templates and their copies, and the way from a skill to its effects. Templates
 * have to be held before objects can be copied from them. Attaching a skill finds its launcher
 * kind, makes the launcher, records it with the unit and then attaches it. Effects pass through
 * ApplySkillEffect, which sorts instant ones from lasting ones. All this hangs on Life, whose end
 * closes the battle.
 */
#include "game/battle/core/CommonBattleController.h"

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/Services.h"
#include "engine/base/math/Numbers.h"
#include "engine/scene/Stage.h"
#include "engine/world/DrawPass.h"
#include "game/battle/core/bases/InstantKind.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/core/hits/InstantEffects.h"
#include "game/battle/core/loadout/Loadout.h"
#include "game/battle/core/units/BattleDropItemInfo.h"
#include "game/core/AssetPool.h"
#include "game/core/SoundController.h"
#include "game/core/TimeController.h"
#include "game/data/ItemTable.h"
#include "game/data/LauncherTypes.h"
#include "game/player/PlayerDataManager.h"

CommonBattleController::CommonBattleController(Services& services) : Game(*services.Make<BattleServices>()) {
    Life.WhenEnds([this] { Close(); });
}

// Ends Life while the members still exist, because Close works on the units, the root and the
// flags.
CommonBattleController::~CommonBattleController() { Life.End(); }

void CommonBattleController::Close() {
    // Goes by index and asks the size each time, so the loop stays sound even if disposing of a
    // unit adds another to the list.
    for (size_t i = 0; i < _units.size(); i++) _units[i]->Dispose();
    if (_root) _root->Destroy();
    _flags.clear();
}

void CommonBattleController::ReleaseUnit(BattleUnitInfo& unit) {
    // Holds the unit through this function. Without it, erasing the list's pointer could destroy
    // the unit before Dispose.
    auto kept = unit.shared_from_this();
    std::erase(_units, kept);
    unit.Dispose();
    // Hands the hold on instead of dropping it, so that work still under way on the unit's Life
    // does not lose the unit.
    FrameLoop::Current().KeepUntilIdle(std::move(kept), unit.Life);
}

// --- Targets ---

bool CommonBattleController::IsValidBattleTarget(const BattleUnitInfo& owner, const BattleTarget& target) const {
    if (!IsValidBattleTarget(target)) return false;
    // A valid target need not be hostile if it is a field owner, and outside a real battle the
    // sides do not matter at all.
    return IsHostile(owner.UnitType, target.Unit()->UnitType) || target.Unit()->IsFieldOwner() || !IsReal();
}

ListView<BattleUnitInfo*> CommonBattleController::GetEnemyContainer(const BattleUnitInfo& unit) const {
    if (IsHeroSide(unit.UnitType)) return EnemyInfos;
    return {HeroInfos, HeroSummonInfos};
}

namespace {

// Measures from centre to centre and includes a unit exactly at maxDistance. The visitor runs
// while the list is being walked, so it must not add or remove units.
void EachTargetWithin(const BattleUnitInfo& owner, float maxDistance, auto visit) {
    const Vec2 from = owner.PositionCenter();
    for (BattleUnitInfo* unit : owner.Battle.GetEnemyContainer(owner)) {
        if (!owner.Battle.IsValidBattleTarget(owner, unit) || unit->IsFollower()) continue;
        const float distance = (unit->PositionCenter() - from).Length();
        if (distance <= maxDistance) visit(unit, distance);
    }
}

}  // namespace

BattleUnitInfo* CommonBattleController::GetNearestTarget(const BattleUnitInfo& owner, float maxDistance) const {
    BattleUnitInfo* nearest = nullptr;
    float least = 0;
    EachTargetWithin(owner, maxDistance, [&](BattleUnitInfo* unit, float distance) {
        // The first unit is taken whatever its distance, as least means nothing until then. On a
        // tie the earlier one stays: of distances 5, 3 and 3 the second wins.
        if (nearest && distance >= least) return;
        nearest = unit;
        least = distance;
    });
    return nearest;
}

// Goes by the bodies that overlap the area and not by the distance between centres, so a large
// unit can count while its centre is outside.
UnitList CommonBattleController::GetTargetsInside(const BattleUnitInfo& owner, const Collider& area) const {
    UnitList units;
    for (const Collider* body : area.Overlapping(GetEnemyLayerMask(owner.UnitType))) {
        BattleUnitInfo* unit = BattleUnitView::UnitOf(*body);
        if (unit && !unit->IsFollower() && IsHostile(owner.UnitType, unit->UnitType)) units.push_back(unit);
    }
    return units;
}

UnitList CommonBattleController::GetTargetsByDistance(const BattleUnitInfo& owner, float maxDistance) const {
    UnitList targets;
    EachTargetWithin(owner, maxDistance, [&](BattleUnitInfo* unit, float) { targets.push_back(unit); });
    return targets;
}

// --- Flags ---

std::optional<int32_t> CommonBattleController::GetFlag(std::string_view key) const {
    // An unset flag gives nullopt, which callers can tell from a flag set to 0.
    const auto found = _flags.find(key);
    return found == _flags.end() ? std::nullopt : std::optional(found->second);
}

void CommonBattleController::SetFlag(const BattleUnitInfo* setter, const std::string& key, int32_t value) {
    const BattleHeroInfo* hero = setter ? setter->AsHero() : nullptr;
    // Only a hero as setter scales the value, and fractions go up: a factor of 1.5 makes 3 into
    // 4.5 and stores 5. Without a setter, or with another unit, the value is stored as given.
    _flags[key] = hero ? ToWhole(std::ceil(hero->GetGlobalFlagFactor(key) * float(value))) : value;
    WhenChangeFlag.Execute(key);
}

void CommonBattleController::SetFlagAdd(const std::string& key, int32_t value) {
    // A flag not yet set starts from 0. No hero's factor applies here, unlike in SetFlag.
    _flags[key] += value;
    WhenChangeFlag.Execute(key);
}

void CommonBattleController::RemoveFlag(const std::string& key) {
    // Listeners are told afterwards even if the key was not set, so they must not take the call as
    // proof of a change.
    _flags.erase(key);
    WhenChangeFlag.Execute(key);
}

// --- Templates and their copies ---

Task<bool> CommonBattleController::HoldTemplateAsync(std::string address, Scope& scope) {
    // An address that NeedTemplate has marked as missing gives null here, so it can still be
    // loaded, and HoldTemplate then replaces the mark.
    if (FindTemplate(address)) co_return true;
    if (!Game.Content.Has(address)) co_return false;
    auto original = co_await Game.Content.LoadAsync<const Template>(address, scope);
    if (!original) co_return false;
    HoldTemplate(address, std::move(original));
    co_return true;
}

void CommonBattleController::HoldTemplate(const std::string& address, std::shared_ptr<const Template> original) {
    _templates[address] = std::move(original);
}

const Template* CommonBattleController::FindTemplate(std::string_view address) const {
    const auto found = _templates.find(address);
    return found == _templates.end() ? nullptr : found->second.get();
}

const Template* CommonBattleController::NeedTemplate(std::string_view address) {
    if (const auto found = _templates.find(address); found != _templates.end()) return found->second.get();
    if (address.empty() || !IsReal()) return nullptr;
    LogWarning("the battle does not hold the template '" + std::string(address) + "'");
    // The null entry marks the miss, so the warning comes once for each address: the next call
    // finds the entry and returns before it.
    _templates.emplace(address, nullptr);
    return nullptr;
}

namespace {

// Spares the pass for the screens a walk through the thousands of objects on the field.
struct OnlyThroughCameras final : Component {
    FIELDS()
    bool Surround(DrawPass& pass) override { return pass.Through != nullptr; }
};

}  // namespace

SceneObject& CommonBattleController::Root() {
    // Built at the first need. The workshop below it stays inactive for good, since MakeObject
    // relies on copies not starting there.
    if (!_root) {
        Stage& stage = Stage::Current();
        _root = (IsReal() ? stage.Scene() : stage.Lasting()).AddChild("Battle");
        _root->Add<OnlyThroughCameras>();
        _workshop = _root->AddChild("Workshop");
        _workshop->SetActive(false);
    }
    return *_root;
}

// Copied where nothing is active, so that no part of it begins before it stands in its place.
SceneObject* CommonBattleController::MakeObject(const Template& original, SceneObject* parent) {
    // Close has destroyed the root by the time Life is over, and Root() would build a new one that
    // no later Close removes.
    if (Life.Ended()) return nullptr;
    SceneObject& root = Root();
    SceneObject& copy = original.Root().Copy(_workshop.Get());
    // Made inactive in its own right before it leaves the workshop, or the move to an active
    // parent would start it. The caller switches it on once it is in place.
    copy.SetActive(false);
    copy.SetParent(parent ? parent : &root);
    return &copy;
}

void CommonBattleController::PrepareMissiles(const Template& missile, int32_t count) {
    auto& room = _missiles[&missile];
    if (!room) room = std::make_shared<MissileRoom>();
    // Repeated calls do not pile up. A first call with 5 prepares 5; a second with 5 changes
    // nothing while 2 are under way, but with all 5 under way it raises the number to 10.
    if (room->Prepared < count || room->UnderWay >= room->Prepared) room->Prepared += count;
}

Guard CommonBattleController::ClaimMissile(const Template& missile) {
    const auto found = _missiles.find(&missile);
    // A missile that was never prepared, or whose places are all taken, gets an empty guard, and
    // nothing is counted.
    if (found == _missiles.end() || found->second->UnderWay >= found->second->Prepared) return {};
    found->second->UnderWay++;
    // Ending the guard gives the place back. It shares the room, so this works even when the
    // battle and its map have gone first.
    return Guard([room = found->second] { room->UnderWay--; });
}

// An ultimate has its great moment, also over a boss.
float CommonBattleController::EffectAlphaOf(const SkillContext& it, Vec2 place) const {
    // Teachers are not; a summon still is when it bursts as it dies.
    const bool isOfParty = HeroInfos.Contains(it.Owner) || it.Owner->UnitType == eUnitType::HeroSummon;
    const float alpha = isOfParty ? EffectAlpha : 1;
    if (it.Skill && it.Skill->IsSpecialSkill) return ShowsUltimates() ? alpha : 0;
    // With an EffectAlpha of 0.5 and 0.4 for the place, a hero's common effect gets 0.2, a shown
    // ultimate 0.5, and an enemy's effect 1.
    return IsHeroSide(it.Owner->UnitType) ? alpha * EffectAlphaAt(place) : alpha;
}

bool CommonBattleController::SurroundEffect(const SkillContext& it, const SceneObject& effect,
                                            DrawPass& pass) const {
    const float alpha = EffectAlphaOf(it, effect.Position().XY());
    // The fade is held by the pass, and at full alpha none is made. At 0 the false below leaves
    // the effect out.
    if (alpha < 1) pass.Hold(pass.Draws.Fade(alpha));
    return alpha > 0;
}

// --- Skills ---

SkillLauncher* CommonBattleController::AttachSkill(BattleUnitInfo& unit, const SkillData& skill) {
    // Null also means that the skill was attached already, so it does not show that the unit lacks
    // it.
    if (unit.Life.Ended() || unit.SkillLaunchers.Find(&skill)) return nullptr;
    const Ref launcher = MakeLauncher(unit, skill);
    if (!launcher) return nullptr;
    // Recorded before Attach, so that code running inside it finds the launcher under its skill,
    // and DetachSkill can undo the entry if it throws.
    unit.SkillLaunchers[&skill] = launcher;
    try {
        launcher->Attach(unit, skill);
    } catch (...) {
        ReportError(std::current_exception());
        DetachSkill(unit, skill);
    }
    return launcher.Get();
}

SkillLauncher* CommonBattleController::MakeLauncher(BattleUnitInfo& unit, const SkillData& skill) {
    using enum LauncherKind::ePlace;
    const LauncherKind* kind = FindLauncherKind(skill.LauncherType);
    if (!kind) {
        // None is a legitimate choice and stays silent; any other type without a class is logged.
        if (skill.LauncherType != eSkillLauncherType::None)
            LogError(
                Format("skill {0}: the launcher {1} has no class", skill.Index, EnumName(skill.LauncherType)));
        return nullptr;
    }
    SceneObject* body = unit.View ? &unit.View->Object() : nullptr;
    // A bare launcher needs no template and can do without a view: it then hangs on the battle's
    // root. The other places need the unit's body.
    if (kind->Place == Bare) {
        SceneObject& object = (body ? *body : Root()).AddChild(kind->Component.Name);
        return &static_cast<SkillLauncher&>(object.Add(kind->Component));
    }
    if (!body) return nullptr;
    auto* launcher = Make<SkillLauncher>(skill.Address, kind->Place == OnBody ? body : nullptr);
    if (!launcher) return nullptr;
    if (kind->Place == OnBody) launcher->Object().SetLocalPosition({});
    launcher->Object().SetActive(true);
    return launcher;
}

bool CommonBattleController::DetachSkill(BattleUnitInfo& unit, const SkillData& skill) {
    const Ref<SkillLauncher>* held = unit.SkillLaunchers.Find(&skill);
    if (!held) return false;
    // A copy, because removing the entry leaves held pointing at nothing valid. The launcher
    // itself may be gone already, and the skill still counts as detached.
    const Ref<SkillLauncher> launcher = *held;
    unit.SkillLaunchers.Remove(&skill);
    if (launcher) launcher->Object().Destroy();
    return true;
}

void CommonBattleController::AttachStartSkill(BattleHeroInfo& hero) { AttachChosenStartSkill(hero); }

// --- Effects ---

EffectList CommonBattleController::ApplySkillEffects(const SkillContext& it, const BattleTarget& target) {
    // A grown skill brings one effect row of its own, which takes the place of the whole list of
    // indexes.
    if (!it.Skill->Grown) return ApplyEffects(it, target, it.Skill->Effects);
    EffectList lasting;
    if (UpkeepEffect* effect = ApplySkillEffect(it, target, *it.Skill->Grown)) lasting.push_back(effect);
    return lasting;
}

EffectList CommonBattleController::ApplyExtraEffects(const SkillContext& it, const BattleTarget& target) {
    return ApplyEffects(it, target, it.Skill->ExtraEffects);
}

EffectList CommonBattleController::ApplyEffects(const SkillContext& it, const BattleTarget& target,
                                                std::span<const int32_t> indexes) {
    EffectList lasting;
    for (const int32_t index : indexes)
        if (UpkeepEffect* effect = ApplySkillEffect(it, target, index)) lasting.push_back(effect);
    return lasting;
}

UpkeepEffect* CommonBattleController::ApplySkillEffect(const SkillContext& it, const BattleTarget& target,
                                                       int32_t effectIndex) {
    // An index without a row is passed over silently.
    const EffectData* row = Game.Effects.Find(effectIndex);
    return row ? ApplySkillEffect(it, target, *row) : nullptr;
}

UpkeepEffect* CommonBattleController::ApplySkillEffect(const SkillContext& it, const BattleTarget& target,
                                                       const EffectData& row) {
    if (Life.Ended()) return nullptr;
    // Instant effects return null even when they have worked, so null does not mean failure; the
    // lists above collect only lasting effects.
    if (const InstantKind* kind = FindInstantKind(row.EffectType)) {
        kind->Process(it, target, row);
        // Kinds that tell of themselves are left out, or listeners would hear of the same effect
        // twice.
        if (!kind->TellsItself) TellApplied(it, target);
        return nullptr;
    }
    UpkeepEffect* effect = ApplyUpkeepEffect(it, target, row);
    TellApplied(it, target);
    return effect;
}

UpkeepEffect* CommonBattleController::ApplyUpkeepEffect(const SkillContext& it, const BattleTarget& target,
                                                        const EffectData& row) {
    return UpkeepEffect::Apply(it, target, row);
}

// --- Hits, drops, the player's hand, the field ---

void CommonBattleController::AssignProcAttackDamage(ProcAttackDamage proc, Scope& scope) {
    const auto change = [proc = std::move(proc)](IncomingHit* hit) {
        // Each change works on what the one before has left, so two that halve turn 100 into 25.
        // Once the damage is 0 the rest are passed over, and none can raise it again.
        if (hit->Damage.Damage > 0) hit->Damage.Damage = proc(hit->Owner, hit->Target, hit->Damage);
    };
    _procAttackDamages.Subscribe(change, scope);
}

int64_t CommonBattleController::RunProcAttackDamages(BattleUnitInfo* owner, BattleUnitInfo& target,
                                                     DamageInfo damage) {
    // Works on a copy, so the caller's damage stays as it was and only the changed amount comes
    // back.
    IncomingHit hit{owner, target, damage};
    _procAttackDamages.Execute(&hit);
    return hit.Damage.Damage;
}

void CommonBattleController::RemoveDropItem(BattleDropItemInfo& item) {
    DropItemInfos.Remove(&item);
    item.Dispose();
}

bool CommonBattleController::IsValidQTE() const {
    // Relies on HeroInfos holding only heroes, since the result of AsHero is used unchecked.
    const auto offers = [](const BattleUnitInfo* unit) { return unit->AsHero()->IsQTEOpen(); };
    return HeroInfos.size() >= 2 && std::ranges::none_of(HeroInfos, offers);
}

bool CommonBattleController::IsUsableSpecialSkill(const BattleHeroInfo& hero) const {
    const SkillLauncher* launcher = hero.LauncherOfGroup(hero.Data->SpecialSkillGroup);
    // A hero without a launcher for the group has no usable special skill.
    return launcher && launcher->IsUsableSpecialSkill();
}

bool CommonBattleController::IsMapInsidePos(Vec2 point) const {
    const std::optional<Rect> bounds = MapBounds();
    // A map without bounds contains every point, and NearestMapPos then returns the point
    // unchanged.
    return !bounds || bounds->Contains(point);
}

Vec2 CommonBattleController::NearestMapPos(Vec2 point) const {
    const std::optional<Rect> bounds = MapBounds();
    if (!bounds) return point;
    const Vec2 low = bounds->Min(), high = bounds->Max();
    // Each axis is clamped by itself: with bounds from (0, 0) to (10, 5), the point (12, 3)
    // becomes (10, 3).
    return {std::clamp(point.X, low.X, high.X), std::clamp(point.Y, low.Y, high.Y)};
}

Task<> CommonBattleController::PlayFxAsync(std::string_view address, Vec2 position, Clock clock, Scope& scope) {
    const Ref<SceneObject> fx = PlayFx(address, position, clock);
    // The reference turns empty when the effect's object is gone. If none was made it is empty
    // from the start, and the wait is over at once.
    co_await Until([&fx] { return !fx; }, scope);
}
