/*
 * Answers missile events with hits, effects or sounds, and registers each kind of answer under a
 * string name. Most kinds are a small answer wrapped in Reactor; the collider area is a class of
 * its own because it has to remember who stands in it. Its contacts fill and empty a list of units
 * per area, and a list shared by all areas decides whether a unit that leaves one is still held by
 * another.
 */
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/missile/motion/Hits.h"
#include "game/battle/missile/motion/Parts.h"
#include "game/battle/missile/steps/MissileExpress.h"

namespace {

template <class Answer>
using Reactor = WithAnswer<MissileEventReactor, Answer>;

struct ExtraEffectsHere : EventAnswer {
    void Process(MissileBase& missile) const override {
        const SkillContext& it = missile.Context;
        if (!it.Owner->IsDisposed()) it.Battle->ApplyExtraEffects(it, BattleTarget::At(missile.Position()));
    }
};

// An area, of the collider beside it. Enemies have the skill's extra effects for as long as they stand in any area
// that its owner has laid with that skill.
class MERApplyExtraSkillEffectDependCollider final : public MissileEventReactor, public IContactListener {
public:
    void Listen(MissileBase& missile) override {
        _context = missile.Context;
        Areas.push_back(this);
        missile.Life().WhenEnds([this] {
            // The area leaves the shared list and empties _inside before it lets anyone go, so
            // TakeBack can't find it still holding them. _context goes last because TakeBack reads
            // it; once it is cleared, WhenContact ignores later contacts.
            std::erase(Areas, this);
            for (BattleUnitInfo* unit : std::exchange(_inside, {})) TakeBack(*unit);
            _context = {};
        });
    }

private:
    void WhenContact(const Contact& contact) override {
        BattleUnitInfo* unit = BattleUnitView::UnitOf(contact.Other);
        if (!unit || !_context.Battle) return;
        if (contact.Phase == eContact::End) {
            // An End for a unit that was never let in erases nothing, and so takes nothing back.
            if (std::erase(_inside, unit)) TakeBack(*unit);
        } else if (!Holds(*unit) && _context.Battle->IsValidBattleTarget(*_context.Owner, unit)) {
            _inside.push_back(unit);
            _context.Battle->ApplyExtraEffects(_context, unit);
        }
    }

    bool Holds(const BattleUnitInfo& unit) const { return std::ranges::count(_inside, &unit) > 0; }

    // Each level that is learned in battle is a copy of its own.
    bool IsOfOneSkillWith(const MERApplyExtraSkillEffectDependCollider& other) const {
        // Copies of one skill are matched by their Row; a skill without a Row stands for itself.
        const auto rowOf = [](const SkillData* skill) { return skill->Row ? skill->Row : skill; };
        return _context.Owner == other._context.Owner && rowOf(_context.Skill) == rowOf(other._context.Skill);
    }

    void TakeBack(BattleUnitInfo& unit) const {
        const SkillData& skill = *_context.Skill;
        const auto stillHolds = [&](const auto* area) {
            return area->IsOfOneSkillWith(*this) && area->Holds(unit);
        };
        // If a unit stands in two areas of one owner and skill, leaving the first changes nothing,
        // as the second still holds it. Leaving the second removes the effects.
        if (unit.IsDisposed() || std::ranges::any_of(Areas, stillHolds)) return;
        unit.RemoveUpkeepEffects([&](const UpkeepEffect& effect) {
            return effect.Context.Owner == _context.Owner &&
                   std::ranges::count(skill.ExtraEffects, effect.Data().Index) > 0;
        });
    }

    static inline std::vector<const MERApplyExtraSkillEffectDependCollider*> Areas;  // all that are out
    SkillContext _context;
    std::vector<BattleUnitInfo*> _inside;
};

}  // namespace

void AddMissileReactorKinds() {
    static constexpr ComponentKind kinds[] = {
        KindOf<Reactor<TargetHit>>("MERApply2MissileTarget"),
        KindOf<Reactor<ExtraEffectsHere>>("MERApplyExtraSkillEffect2MissilePosition"),
        KindOf<MERApplyExtraSkillEffectDependCollider>("MERApplyExtraSkillEffectDependCollider"),
        KindOf<Reactor<AreaHit>>("MERApplySkillEffectByCollider"),
        KindOf<Reactor<TouchHit>>("MERApplySkillEffectByTriggerEnter"),
        KindOf<Reactor<EventSound>>("MERPlaySFX"),
    };
    AddComponentKinds(kinds);
}
