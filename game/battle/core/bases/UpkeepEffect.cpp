/*
 * Puts lasting effects on units, refreshes them and ends them. Apply either hands the new row to
 * an effect that the kind accepts as the only one, or creates another and adds it to its bearer;
 * both ways lead through Begin. That works out the value, has the bearer rebuilt and starts the
 * timer, which leads to Dispose.
 */
#include "game/battle/core/bases/UpkeepEffect.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/bases/UpkeepKind.h"

UpkeepEffect* UpkeepEffect::Apply(const SkillContext& it, const BattleTarget& target, const EffectData& row) {
    const UpkeepKind* kind = FindUpkeepKind(row.EffectType);
    if (!kind || !target) return nullptr;
    if (UpkeepEffect* old = FindOnlyOne(*kind, target, row)) {
        old->Take(it, target, row);
        return old->Begin();
    }

    const auto effect = kind->Make ? kind->Make() : New<UpkeepEffect>();
    effect->_kind = kind;
    effect->Take(it, target, row);
    BattleUnitInfo* bearer = effect->_bearer = effect->ChooseBearer();
    if (!bearer || bearer->Life.Ended()) return nullptr;
    if (kind->Admits && !kind->Admits(*effect, *bearer)) return nullptr;
    effect->_life.EndWith(bearer->Life);
    // Added before Begin, whose rebuild has to find it among the bearer's effects.
    bearer->AddEffect(effect);
    return effect->Begin();
}

UpkeepEffect* UpkeepEffect::FindOnlyOne(const UpkeepKind& kind, const BattleTarget& target,
                                        const EffectData& row) {
    if (!kind.OnlyOne || target.IsPoint()) return nullptr;
    for (const auto& effect : target.Unit()->_effects)
        if (effect->_kind == &kind && kind.OnlyOne(*effect, row)) return effect.get();
    return nullptr;
}

void UpkeepEffect::Take(const SkillContext& it, const BattleTarget& target, const EffectData& row) {
    Context = it;
    Target = target;
    // Compares addresses, not contents: the table's own row is kept by pointer, and one made
    // elsewhere is copied, as it may go before the effect does.
    const bool isOfTable = it.Battle->Game.Effects.Find(row.Index) == &row;
    _ownData = isOfTable ? nullptr : std::make_unique<const EffectData>(row);
    _data = isOfTable ? &row : _ownData.get();
}

// Whoever hears of the rebuild may end it, or apply it once more.
UpkeepEffect* UpkeepEffect::Begin() {
    // Ends the previous application and its timer: a 5 second effect applied again after 3 seconds
    // ends at 8, not at 5.
    Scope& application = _application.Renew(_life);
    if (_kind->Prepare) Value = _kind->Prepare(*this);
    _bearer->WhenEffectsChanged();

    const float seconds = UpkeepTime();
    if (seconds == 0) Dispose();
    if (seconds > 0) After(seconds, Clock::Game, [this] { Dispose(); }, application);
    if (!application.Ended()) WhenApplied(Context, application);
    return _isDisposed ? nullptr : this;
}

void UpkeepEffect::Give(AbilityBuild& to) {
    if (_kind->Gives) _kind->Gives(*this, to);
}

void UpkeepEffect::Dispose() {
    // Set first, so that a nested call does nothing.
    if (std::exchange(_isDisposed, true)) return;
    Forget();
    // Holds the effect while it is taken off, so the members used below still exist.
    auto self = _bearer->TakeEffect(*this);
    _life.End();
    FrameLoop::Current().KeepUntilIdle(std::move(self), _life);
    _bearer->WhenEffectsChanged();
}
