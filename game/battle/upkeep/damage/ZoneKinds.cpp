#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/upkeep/KindRows.h"
#include "game/battle/upkeep/UpkeepKinds.h"

// Effects with a body on the field.
namespace {

// Lets the player see through a hero's zone, as through its missiles.
struct ZoneLook final : Component {
    SkillContext Context;
    bool Surround(DrawPass& pass) override { return Context.Battle->SurroundEffect(Context, Object(), pass); }
};

// A copy of the row's Address lies where the target stood, for as long as the effect lasts. The first collider in
// it is the area.
class ZoneUpkeepEffect : public UpkeepEffect {
protected:
    virtual void WhenLaid(Scope& application) = 0;

    Vec2 Center() const { return _center; }
    // The caster's enemies, followers too.
    UnitList UnitsInside() const {
        const eUnitType caster = Context.Owner->UnitType;
        UnitList units;
        if (!_area) return units;
        for (const Collider* body : _area->Overlapping(GetEnemyLayerMask(caster))) {
            BattleUnitInfo* unit = BattleUnitView::UnitOf(*body);
            if (unit && unit->IsAlive() && IsHostile(caster, unit->UnitType)) units.push_back(unit);
        }
        return units;
    }

private:
    void WhenApplied(const SkillContext& it, Scope& application) final {
        const Ref zone = it.Owner ? it.Battle->Make(Data().Address) : nullptr;
        application.WhenEnds([zone] {
            if (zone) zone->Destroy();
        });
        _area = zone ? zone->GetBelow<Collider>() : nullptr;
        if (!_area) return Dispose();
        _area->SetEnabled(false);  // it is only asked, and meets nothing
        _center = Target.Position();
        zone->Add<ZoneLook>().Context = it;
        zone->SetPosition(_center);
        zone->SetActive(true);
        WhenLaid(application);
    }

    Ref<Collider> _area;
    Vec2 _center;
};

// Pulls them to its centre with the power of the first factor, while its caster stands.
class GatherUpkeepEffect final : public ZoneUpkeepEffect {
    BattleUnitInfo* ChooseBearer() const override { return Context.Owner; }
    void WhenLaid(Scope& application) override {
        EachFrame(Phase::PhysicsStep, [this] { Pull(); }, application);
    }

    void Pull() {
        if (!Context.Battle->IsValidBattleTarget(Bearer())) return Dispose();
        const float power = Data().EffectFactor.ToFloat() * float(FrameLoop::Current().PhysicsStep);
        for (BattleUnitInfo* unit : UnitsInside())
            unit->WhenMovePositionOther((Center() - unit->Position()).Normalized(), power);
    }
};

// Hits them at each tick. Laid under a unit it ends with that unit; on a point it stays for its time.
class DarkBoltFloorUpkeepEffect final : public ZoneUpkeepEffect {
    BattleUnitInfo* ChooseBearer() const override {
        return Target.IsPoint() ? Context.Battle->FieldOwner : Target.Unit();
    }

    void WhenLaid(Scope& application) override {
        _hit = EffectData::ToNormalDamageData(Data());
        const auto hit = [this] {
            for (BattleUnitInfo* unit : UnitsInside()) Context.Battle->ApplySkillEffect(Context, unit, _hit);
        };
        Tick(Data(), hit, application);
    }

    EffectData _hit;
};

}  // namespace

void AddZoneKinds() {
    static constexpr UpkeepKind kinds[] = {
        {.Name = "GatherUpkeepEffect", .Make = New<GatherUpkeepEffect>},
        {.Name = "DarkBoltFloorUpkeepEffect", .Make = New<DarkBoltFloorUpkeepEffect>}};
    AddUpkeepKinds(kinds);
}
