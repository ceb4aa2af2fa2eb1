/*
 * Turns the battle's state into the reactive values of a Showing, and input into steering, pauses
 * and commands to heroes. WhenOpenView sets up the subscriptions and frame callbacks and ties them
 * to the showing's Life. An ordinary battle gets its stick and heroes there at once, a scripted
 * one piece by piece as its steps arrive. Waves and time are followed by subscription, while the
 * bosses and the main hero's HP are looked at in every frame.
 */
#include "game/ui/screens/battle/hud/UIBattleControlModel.h"

#include "engine/base/Services.h"
#include "engine/base/Streams.h"
#include "engine/platform/App.h"
#include "game/core/TimeController.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerShop.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/battle/result/UIBattleOptionModel.h"

namespace {

using Hud = UIBattleControlModel;

constexpr double AlertBelow = 0.15;  // of the main hero's HP

void BusyWhile(const ReactiveProperty<bool>& condition, std::string reason, CallUIEvent& it) {
    // The guard sits behind a shared pointer, so copies of the callback share one. Assigning an
    // empty guard lets go of the busy state.
    const auto follow = [&it, reason, busy = std::make_shared<Guard>()](bool holds) {
        *busy = holds ? it.Busy(reason) : Guard();
    };
    condition.Subscribe(follow, it.Life);
}

// While they don't change they leave a finger on the stick alone, and take over when it lifts.
void SteerByArrows(Hud::Showing& it) {
    const auto follow = [&it, held = Vec2()]() mutable {
        const Vec2 arrows = Service<App>().Input.Arrows;
        // The exchange remembers the new arrows even when this returns. Unchanged arrows get past
        // it only if one is held and IsTouch is false, as after a finger has lifted. Letting go of
        // a key is a change, so it ends the touch below.
        if (arrows == std::exchange(held, arrows) && (it.IsTouch || arrows == Vec2())) return;
        it.DragDir = arrows.Normalized();
        it.IsTouch = arrows != Vec2();
    };
    EachFrame(Phase::Input, follow, it.Life);
}

// Renewing Steering lets a later call replace the earlier assignment instead of adding a second
// one.
void AssignStick(Hud::Showing& it) {
    it.IsShowStick = true;
    it.Battle->Control.AssignHeroController(it.DragDir, it.IsTouch, it.Steering.Renew(it.Life));
}

// For a current wave of 2 out of 5 the rows are named 1 to 5: the first two are clear, the third
// runs and the fifth is the boss's. A count of 0 gives no rows.
std::vector<Hud::WaveRow> WavesOf(int32_t current, int32_t count) {
    std::vector<Hud::WaveRow> rows;
    for (int32_t i = 0; i < count; i++)
        rows.push_back({.Name = Format(TextTable::Get("UI_Battle_Period"), i + 1),
                        .IsBoss = i == count - 1,
                        .IsClear = i < current,
                        .IsRun = i == current});
    return rows;
}

void FollowWaves(Hud::Showing& it) {
    const Waves& waves = it.Battle->Waves;
    // Comes before the return below, so the time is shown even in a battle without a wave track.
    waves.BattleWaveLimitRemainTime.Subscribe([&it](float seconds) { it.Timer = WaveTimerText(seconds); },
                                              it.Life);

    if (!it.Profile.HasWaveTrack || it.IsTutorial()) return;
    CombineLatest(Stream(waves.CurrentWaveRx), Stream(waves.MaxWave))
        .Subscribe([&it](const auto& wave) { it.Waves = WavesOf(wave.first, wave.second); }, it.Life);
}

void ShowBosses(Hud::Showing& it) {
    const Bosses& bosses = it.Battle->Bosses;
    int64_t hp = 0, maxHp = 0;
    for (const BattleUnitInfo* boss : bosses.BossInfos) {
        // A boss struck below 0 counts as 0, so it takes nothing from the others. Its MaxHp still
        // counts: with one of two equal bosses dead the bar stands at half.
        hp += std::max<int64_t>(boss->Hp, 0);
        maxHp += boss->MaxHp;
    }
    const auto& shown = it.Boss.Value();
    // An empty list sums to 0 and ends here too, so the first boss is read below only when there
    // is one.
    if (hp < 1 || bosses.IsLastBossDie) {
        // The row is replaced only when a sum has changed, which spares a text lookup and a
        // notification in every frame.
        it.Boss = std::nullopt;
    } else if (!shown || shown->CurrentHp != hp || shown->MaxHp != maxHp) {
        const ActorData& first = *(*bosses.BossInfos.begin())->Data;
        it.Boss = Hud::BossRow{TextTable::Get(first.Name), hp, maxHp, first.HpGrade.To<int64_t>()};
    }
}

void CheckMainHeroHPAlert(Hud::Showing& it) {
    const BattleHeroInfo* hero = it.Battle->HeroInfo;
    // Divides as double, since whole numbers would give 0 for any wounded hero. The limit itself
    // raises no alarm: 150 of 1000 is quiet, 149 is not. Without a living leader the last value
    // stays.
    if (hero && !hero->IsDisposed()) it.IsMainHeroHPAlert = double(hero->Hp) / double(hero->MaxHp) < AlertBelow;
}

// A hero who can't take the lead, the leader too, tries the ultimate.
void TapHero(Hud::Showing& it, BattleHeroInfo& hero) {
    if (!it.Battle->ChangeMainHero(hero) && !it.Battle->UseSpecialSkill(hero)) it.WhenShake.Execute(&hero);
}

}  // namespace

// Switches only the canvas, so the notice stays open and can come back. Without a HUD there is
// nothing to follow, and it stays visible.
void HideWithControls(CallUIEvent& notice) {
    const auto* hud = notice.Model().UI().Find<UIBattleControlModel>();
    if (!hud) return;
    const auto follow = [&notice](bool isHide) { notice.View->MainCanvas->SetEnabled(!isHide); };
    hud->Battle->Control.IsHideControls.Subscribe(follow, notice.Life);
}

std::string WaveTimerText(float seconds) {
    // Rounds to milliseconds before cutting to whole seconds, so 1.9996 counts as 2 and not as 1.
    // An hour or more wraps: 3725 seconds are 62 minutes, shown as 02:05.
    const int64_t whole = std::llround(seconds * 1000.0) / 1000;
    return seconds > 0 ? Format("{0:00}:{1:00}", whole / 60 % 60, whole % 60) : "";
}

void UIBattleControlModel::WhenOpenView(Showing& it) {
    BattleController& battle = *it.Battle;
    SteerByArrows(it);
    it.Life.WhenEnds([this] { _ui.Close("UIBattleOption"); });
    BusyWhile(battle.Control.IsBlockMoveController, "BlockMove", it);
    BusyWhile(it.IsApplyBlur, "Blur", it);

    if (it.IsTutorial()) {
        it.Profile.ScriptStep->Subscribe([this, &it](int32_t step) { WhenChangeBattleControlUIStep(it, step); },
                                         it.Life);
    } else {
        AssignStick(it);
        it.ExtraBuffs = ExtraBuffsOf(battle);
        it.Heroes = HeroesOf(battle);
    }
    FollowWaves(it);
    it.Heroes.WhenTapped = [&it](HeroRow& row) { TapHero(it, *row.Hero); };
    // A hero who joins later gets a cell because the whole list is built again.
    battle.Party.WhenAddHero.Subscribe([this, &it] { it.Heroes = HeroesOf(*it.Battle); }, it.Life);

    const auto look = [&it] {
        if (it.Profile.HasBossRow) ShowBosses(it);
        CheckMainHeroHPAlert(it);
    };
    EachFrame(Phase::End, look, it.Life);
}

// The first scripted battle counts from 1, the second from 11.
void UIBattleControlModel::WhenChangeBattleControlUIStep(Showing& it, int32_t step) {
    if (step == 0) {
        it.IsShowButtons = false;
        it.IsShowStick = false;
        it.Heroes = HeroesOf(*it.Battle, true);  // has its pictures when it's shown
    }
    // A step adds its piece and takes none back. Numbers that aren't named here, such as 10,
    // change nothing.
    if (step == 1 || step == 11) it.IsShowHeroes = true;
    if (step == 2 || step == 12) AssignStick(it);
    if (step == 3 || step == 13) it.IsShowLevel = true;
}

std::vector<Hud::HeroRow> UIBattleControlModel::HeroesOf(const BattleController& battle,
                                                         bool isOnlyMainHero) const {
    std::vector<HeroRow> rows;
    for (BattleUnitInfo* unit : battle.HeroInfos) {
        // Units that share their Data get one cell, and the first of them keeps it.
        if (std::ranges::any_of(rows, [unit](const HeroRow& row) { return row.Hero->Data == unit->Data; }))
            continue;
        BattleHeroInfo* hero = unit->AsHero();
        if (isOnlyMainHero && !hero->IsMainHero) continue;
        // A hero counts as lent when there is no record behind it, or one other than the account
        // holds for its group.
        rows.push_back(
            {hero, !hero->Info || hero->Info != _player.Heroes->GetCharacterInfoByGroup(hero->Data->Group)});
    }
    return rows;
}

// The student ID, then what makes the lesson harder, in the order of the table.
std::vector<Icon> UIBattleControlModel::ExtraBuffsOf(const BattleController& battle) const {
    constexpr std::string_view atlas = "ItemIconAtlas";
    std::vector<const StageLevelControlData*> controls;
    // Only controls with a rate above 0 are kept. They come in the order of the enum, so they are
    // sorted by Index afterwards.
    for (const auto& [name, value] : EnumOf<eStageLevelControlType>().Entries())
        if (const auto type = eStageLevelControlType(value); battle.LevelControl.Rate(type) > 0)
            controls.push_back(battle.LevelControl.Row(type));
    std::ranges::sort(controls, {}, &StageLevelControlData::Index);

    std::vector<Icon> icons;
    if (_player.Shop->IsActiveStudentIDPackage()) icons.push_back({atlas, "Icon_IDBuff"});
    for (const StageLevelControlData* control : controls) icons.push_back({atlas, control->IconSprite});
    return icons;
}

void UIBattleControlModel::On(Showing& it, eEventType event) {
    if (event == eEventType::ButtonPause) it.Battle->PauseBattle();
    if (event == eEventType::ButtonOption) _ui.Open<UIBattleOptionModel>(it.Battle);
    if (event == eEventType::ToggleAuto) it.Battle->Control.SetAutoMode(!it.Battle->IsActiveAuto);
}

// Returns true on every path, even where it does nothing: while the controls are hidden, or when a
// scripted battle is already paused.
bool UIBattleControlModel::OnEscape(Showing& it) {
    if (it.Battle->Control.IsHideControls) return true;
    if (!it.IsTutorial())
        it.Battle->PauseBattle();
    else if (!it.Battle->IsPauseBattle())
        it.Life.Start(AskToExitAsync(it));
    return true;
}

// A scripted battle can't be given up, only left with the game.
Task<> UIBattleControlModel::AskToExitAsync(Showing& it) {
    // The guard lives as long as this coroutine, so the game stands still while the question is
    // open and goes on after any answer but Ok.
    const Guard frozen = it.Battle->Game.Time.AddScale(0);
    const eAnswer answer = co_await _boxes.AskAsync("UI_GameExit_Title", "UI_GameExit_Guide", it.Life);
    if (answer == eAnswer::Ok) _app.Quit();
}
