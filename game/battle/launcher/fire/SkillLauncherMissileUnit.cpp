/*
 * Gets missiles from templates and sends them out for launchers. Fire takes one from
 * TryGetMissile, gives it the shot's hook and then places it by its set type; FireOrApply lands
 * the hit directly when the unit has no template. Two coroutines let callers wait until a volley
 * is over or a thrown bag has opened.
 */
#include "game/battle/launcher/fire/SkillLauncherMissileUnit.h"

#include "game/battle/core/CommonBattleController.h"

namespace {

void Place(MissileBase& missile, const Shot& shot, eMissileSetType how) {
    const Vec2 target = shot.At.PositionCenter(), way = (target - shot.From).Normalized();
    switch (how) {
    case eMissileSetType::Normal: return missile.SetupStartInfo(shot.From);
    case eMissileSetType::Side2:
        return missile.SetupStartInfo2Side(shot.From, shot.IsLeft.value_or(target.X < shot.From.X));
    case eMissileSetType::Side2Direction: return missile.SetupStartInfo2SideDirection(target, way);
    case eMissileSetType::Direction: return missile.SetupStartInfoDirection(shot.From, way);
    }
}

}  // namespace

Task<> UntilOverAsync(Volley volley, Scope& scope) {
    // A Ref turns false once its missile is gone, so empty entries count as over. The volley is a
    // parameter by value because the predicate refers to it across the wait.
    co_await Until([&volley] { return std::ranges::none_of(volley, [](const auto& it) { return bool(it); }); },
                   scope);
}

Task<> ThrowBagAsync(Ref<MissileBase> bag, std::function<void(const SkillContext& it)> open, Scope& scope) {
    if (!bag) co_return;
    // Shared, since the hook belongs to the missile and may run after this coroutine has ended
    // with its scope.
    const auto isOpen = std::make_shared<bool>(false);
    bag->OnApplyTargetsHookingEvent = [isOpen, open = std::move(open)](const SkillContext& it, auto, auto) {
        *isOpen = true;
        // A hit without a launcher opens nothing, yet the flag set before it still ends the wait.
        if (it.Launcher) open(it);
    };
    bag->SetupStartInfo(bag->Context.Owner->Position());
    co_await Until([&] { return *isOpen || !bag; }, scope);
}

Ref<MissileBase> SkillLauncherMissileUnit::Fire(const SkillContext& it, const Shot& shot) const {
    const Ref<MissileBase> missile = shot.At ? TryGetMissile(it, shot.At) : nullptr;
    if (!missile) return {};
    missile->OnApplyTargetsHookingEvent = shot.Hook;
    Place(*missile, shot, shot.SetType.value_or(MissileSetType));
    return missile;
}

Ref<MissileBase> SkillLauncherMissileUnit::FireOrApply(const SkillContext& it, const Shot& shot) const {
    // A missing target also goes to Fire, which returns an empty Ref, so nothing is applied to
    // nobody.
    if (HasMissiles() || !shot.At) return Fire(it, shot);
    // The hook gets a null missile here and must cope with that.
    if (shot.Hook)
        shot.Hook(it, nullptr, {&shot.At, 1});
    else
        it.Battle->ApplySkillEffects(it, shot.At);
    return {};
}

MissileBase* SkillLauncherMissileUnit::TryGetMissile(const SkillContext& it, const BattleTarget& target) const {
    if (!HasMissiles()) return nullptr;
    Guard room;
    if (MissileAddress) {
        // Preparation happens once for this unit, at its first shot from the limited template.
        if (!std::exchange(_isPrepared, true)) it.Battle->PrepareMissiles(*MissileAddress, MissileAddressCount);
        room = it.Battle->ClaimMissile(*MissileAddress);
        if (!room) return nullptr;
    }
    auto* missile = it.Battle->Make<MissileBase>(MissileAddress ? *MissileAddress : *MissileTemplate);
    if (!missile) return nullptr;
    // The claimed place lasts as long as the missile. If Make failed, the local guard has already
    // given it back on return.
    if (room) missile->Life().Hold(std::move(room));
    missile->Setup(it, target);
    return missile;
}
