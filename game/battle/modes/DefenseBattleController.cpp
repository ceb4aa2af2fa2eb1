/*
 * Runs a battle around one object: it is lost when the object falls and won when the clock runs
 * out. ReadyMode builds the object, and PlayBattle starts the clock once the base has set the
 * battle going. Die sends the object's death to LoseObjectAsync and leaves other deaths to the
 * base, while the clock's end runs PlayStageSuccessFxAsync. Both endings set State, end Fight and
 * go on in Life until they call CallFinishUI. HealObject is the skill effect that mends the
 * object.
 */
#include "game/battle/modes/DefenseBattleController.h"

#include "engine/base/Services.h"
#include "game/battle/core/bases/InstantKind.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/flow/BattleNeeds.h"
#include "game/battle/view/stage/StageView.h"
#include "game/core/SoundController.h"
#include "game/data/ItemTable.h"
#include "game/data/TutorialType.h"

namespace {

constexpr const char *ClearFx = "FX_Defense_Clear", *HealFx = "FX_Defense_Heal";
constexpr int32_t WavesAtTheStart = 1, WavesOfAWin = 4;  // as the server is told

// Whichever hero it is aimed at, it is the object that heals.
void HealObject(const SkillContext& it, const BattleTarget& target, const EffectData& effect) {
    BattleUnitInfo* object = it.Battle->GetDefenseObject();
    // An object below 1 HP stays down: healing can't bring it back while its death is being shown.
    if (!target.Unit() || !target.Unit()->AsHero() || !object || object->Hp < 1) return;
    const int64_t most = object->MaxHp;
    // With 1000 MaxHp and a factor of 0.2 this heals 200. An object at 900 stops at 1000, yet the
    // number shown is still 200. A negative factor heals 0 and does no harm.
    const int64_t heal = std::max<int64_t>((Decimal(most) * effect.EffectFactor).To<int64_t>(), 0);
    object->Hp = std::min(object->Hp + heal, most);

    const Vec2 place = object->HitPosition();
    it.Battle->ShowRecoveryUI(place, heal);
    it.Battle->PlayFx(HealFx, place, Clock::Real);
}

}  // namespace

void AddDefenseModeKinds() {
    static constexpr InstantKind kinds[] = {{"DefenseBattleObjectRecoveryHPRate", HealObject}};
    AddInstantKinds(kinds);
}

const StageDefenseData& DefenseBattleController::DefenseData() const {
    if (!GetStageData()) throw std::runtime_error("stageData is null");
    return GetStageData()->DefenseData;
}

// --- Readying ---

void DefenseBattleController::NameNeeds(BattleNeeds& needs) const {
    if (DefenseData().ObjectIndex == 0) throw std::runtime_error("stageData.DefenseData.ObjectIndex == 0");
    BattleController::NameNeeds(needs);
    if (const ActorData* object = Game.Actors.Find(DefenseData().ObjectIndex)) needs.Actor(*object);
    needs.Address(ClearFx);
    needs.Address(HealFx);
    needs.Item(TutorialItem);
}

// It stands among the heroes' summons, so that enemies can hurt it: by touch alone, as it doesn't lead.
void DefenseBattleController::ReadyMode() {
    const ActorData* row = Game.Actors.Find(DefenseData().ObjectIndex);
    // Without a row _defenseObject stays null, so the healing and the success show both check for
    // it.
    if (!row) return;
    auto& object = NewUnit<BattleHeroInfo>(eUnitType::HeroSummon, row);
    object.SetupPosition = GetStageView().DefenseObjectPosition;
    object.FirstBuild();
    if (!object.CreateView()) throw std::runtime_error("'" + row->Address + "' is no figure");
    InsertUnitPool(object);
    _defenseObject = &object;
}

// --- In play ---

Task<> DefenseBattleController::PlayBattle() {
    co_await Screens.ShowDefenseStartAsync(*GetStageData(), Fight);
    co_await BattleController::PlayBattle();
    // The fight can be over by the time the base returns, and then no clock may start.
    if (Fight.Ended()) co_return;
    Waves.ClearWave = WavesAtTheStart;
    // The show runs in Life because it ends Fight itself.
    Waves.SetupWaveLimitTime(DefenseData().Time, [this] { Run(PlayStageSuccessFxAsync(), Life); }, Fight);
}

void DefenseBattleController::Die(BattleUnitInfo* attacker, BattleUnitInfo& unit, Death how) {
    if (unit.IsDisposed()) return;
    if (&unit == _defenseObject) {
        // LoseObjectAsync sets State to Defeat, so a second deadly hit doesn't start the loss
        // again. The object skips the base Die and is removed by LoseObjectAsync after its death
        // has been shown.
        if (State < eBattleState::Defeat) Run(LoseObjectAsync(attacker), Life);
        return;
    }
    BattleController::Die(attacker, unit, how);
    if (unit.UnitType != eUnitType::Enemy || !Seen().Contains(unit.Position())) return;
    // Stored before the tutorial is asked for, since DropTutorialItem drops its item here. Enemies
    // that fall out of view are passed over above, so the item lands where the player could see
    // it.
    _tutorialPosition = unit.Position();
    AskForTutorial(eTutorialType::BattleDefense, this);
}

BattleDropItemInfo* DefenseBattleController::DropTutorialItem() {
    const ItemData* item = Service<ItemTable>().Find(TutorialItem);
    return item ? Drops.DropItem(*item, _tutorialPosition) : nullptr;
}

// --- The end ---

// It falls as a boss does, but nobody scores.
Task<> DefenseBattleController::LoseObjectAsync(BattleUnitInfo* attacker) {
    State = eBattleState::Defeat;
    Fight.End();
    Bosses.StopForDeath(*_defenseObject, Life);
    co_await Bosses.ShowDeathAsync(*_defenseObject, Life);
    Deaths.Remove(attacker, *_defenseObject);
    CallFinishUI(false);
}

Task<> DefenseBattleController::PlayStageSuccessFxAsync() {
    State = eBattleState::Victory;
    Waves.ClearWave = WavesOfAWin;
    Fight.End();
    FreezeForShow(Life);
    Life.Hold(FieldOwner->PauseLaunchers());

    const Vec2 place = _defenseObject ? _defenseObject->Position() : Seen().Center();
    const Guard closeUp = Camera.CloseUp(place, 10);
    co_await Delay(0.1, Clock::Real, Life);
    Game.Sound.PlaySfx("SFX_DefenseSuccess");
    if (_defenseObject)
        co_await PlayFxAsync(ClearFx, place + Vec2{0, 0.5f * _defenseObject->Data->Height}, Clock::Real, Life);
    CallFinishUI(true);
}

int32_t DefenseBattleController::CalcBattleScore() const {
    return DefenseData().RewardPoint + BattleController::CalcBattleScore();
}
