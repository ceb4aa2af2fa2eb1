/*
 * Decides what a hero's fall leads to and plays the party's last scene. WhenHeroDies tries the
 * leader's own Relife, then an offer on screen, and turns to Lose when there is no offer left or
 * it is declined. The battle's State keeps the paths apart: Playing lets a fall open an offer,
 * Rebirth holds further falls back, and Defeat keeps the scene from starting twice. Offers run in
 * the Fight scope, but the last scene runs in Life, because its first step ends Fight.
 */
#include "game/battle/flow/end/Defeat.h"

#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/flow/BattleController.h"
#include "game/core/TimeController.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerShop.h"

// Runs in the Fight scope, which StopTheFight ends, so the leader's disposal in the last scene
// doesn't call the finish a second time.
void Defeat::Watch() {
    const auto watch = [this] {
        if (const BattleHeroInfo* hero = _battle.HeroInfo; hero && hero->IsDisposed()) _battle.CallFinishUI(false);
    };
    EachFrame(Phase::Update, watch, _battle.Fight);
}

// Who falls while an offer is open shares the answer to that one.
void Defeat::WhenHeroDies(BattleHeroInfo& hero) {
    DieCount++;
    if (_battle.State != eBattleState::Playing) return;
    const BattleHeroInfo* leader = _battle.HeroInfo;
    if (leader && leader->Relife && leader->Relife->Relife(hero)) return;

    if (const auto offer = NextOffer())
        _battle.Run(OfferRebirthAsync(*offer, hero), _battle.Fight);
    else
        Lose(&hero);
}

// --- Another chance ---

// One for free with the student card, and one for an item or an ad.
std::optional<eBattleRebirthType> Defeat::NextOffer() {
    // With the card, the first offer is StudentID, the next an item or an ad, and then there are
    // none; without it, the second fall already gets nothing. Both flags are set as the offer is
    // made, whatever the answer.
    const PlayerDataManager& player = _battle.Game.Player;
    if (_wasOfferedPaid) return {};
    if (player.Shop->IsActiveStudentIDPackage() && !std::exchange(_wasOfferedFree, true))
        return eBattleRebirthType::StudentID;
    _wasOfferedPaid = true;
    const bool hasItem = player.Items->GetItemCount(ItemTable::BATTLEREBIRTH_INDEX) > 0;
    return hasItem ? eBattleRebirthType::BattleRebirthItem : eBattleRebirthType::Ad;
}

Task<> Defeat::OfferRebirthAsync(eBattleRebirthType type, BattleHeroInfo& fallen) {
    _battle.State = eBattleState::Rebirth;
    const Guard blocked = _battle.Control.BlockMove();
    const Guard frozen = _battle.Game.Time.AddScale(0);
    if (co_await _battle.Screens.OfferRebirthAsync(type, _battle.Fight))
        Revive();
    else
        Lose(&fallen);
}

void Defeat::Revive() {
    _battle.State = eBattleState::Playing;
    for (BattleUnitInfo* hero : _battle.HeroInfos.Copy()) {
        // The main hero is refilled even if it still stands, the others only if they fell.
        if (hero != _battle.HeroInfo.Value() && hero->Hp > 0) continue;
        _battle.ApplyUpkeepEffect({&_battle, hero}, hero, EffectData::GetSuperArmorData(3));
        hero->Hp = hero->MaxHp.Value();
        hero->WhenHide(false);
        _battle.PlayFx("FX_Lord_Revival", hero->Position());
    }
}

// --- The last scene ---

void Defeat::Lose(BattleHeroInfo* fallen) {
    // Relies on the order of the states: from Defeat on, the outcome is settled.
    if (_battle.State >= eBattleState::Defeat) return;
    _battle.State = eBattleState::Defeat;
    _battle.Run(PlayerDieAsync(fallen ? *fallen : *_battle.HeroInfo.Value()), _battle.Life);
}

void Defeat::StopTheFight() {
    _battle.Fight.End();
    // Handed to Life, as holds kept in this function would be released when it returns.
    _battle.Life.Hold(_battle.Party.PauseHeroesSkillLaunchers());
    _battle.Life.Hold(_battle.FieldOwner->PauseLaunchers());
    _battle.Life.Hold(_battle.Control.BlockMove());
    _battle.Camera.DetachVCam();
    for (BattleUnitInfo* enemy : _battle.EnemyInfos.Copy()) {
        for (const SkillLauncher* launcher : enemy->Launchers())
            _battle.DetachSkill(*enemy, *launcher->Context.Skill);
        enemy->WhenMoveStop();
    }
    _battle.ClearTheAir();
    _battle.Party.StopMoving();
}

// With whom they have called, their teachers, and all that they have begun. The HUD goes on to name their skills.
void Defeat::LeaveField() {
    std::vector<BattleUnitInfo*> squad = ListView(_battle.HeroInfos, _battle.HeroSummonInfos).Copy();
    squad.insert(squad.end(), _battle.TeacherInfos.begin(), _battle.TeacherInfos.end());
    for (BattleUnitInfo* unit : squad) {
        if (unit == _battle.GetDefenseObject()) continue;
        _battle.PlayFx(BattleController::DeathFx, unit->Position());
        unit->WhenHide(true);
        for (SkillLauncher* launcher : unit->Launchers()) launcher->Object().Destroy();
    }
    if (const SkillData* hallMonitor = _battle.Game.Skills.Find(MonsterLimiter::PenaltySkill))
        _battle.DetachSkill(*_battle.FieldOwner, *hallMonitor);
}

Task<> Defeat::PlayerDieAsync(BattleHeroInfo& fallen) {
    Scope& life = _battle.Life;
    Guard frozen = _battle.Game.Time.AddScale(0);
    StopTheFight();
    // Play time stands still, so the pauses run on the real clock: a party of three takes 0.2 + 3
    // * 1 + 1 = 4.2 seconds.
    co_await Delay(0.2, Clock::Real, life);

    const std::vector<BattleUnitInfo*> heroes = _battle.HeroInfos.Copy();
    // The first turn shakes the one who fell, whoever heads the list; the words shown are still
    // those of the list's hero.
    for (BattleUnitInfo* hero : heroes) {
        (hero == heroes.front() ? &fallen : hero)->WhenShake(Clock::Real);
        _battle.ShowMentUI(*hero, TextTable::Get(hero->Data->DieMent), Clock::Real);
        co_await Delay(1, Clock::Real, life);
    }
    // Time has to run again before LeaveField, whose death effects aren't put on the real clock.
    frozen.Drop();
    LeaveField();
    co_await Delay(1, Clock::Real, life);

    fallen.Dispose();
    if (BattleHeroInfo* leader = _battle.HeroInfo) leader->Dispose();
    _battle.CallFinishUI(false);
}
