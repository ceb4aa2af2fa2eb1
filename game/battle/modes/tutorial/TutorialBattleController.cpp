/*
 * Runs a battle along a script instead of the usual course. PlayBattle sets the stage, awaits
 * PlayScriptAsync and leaves when it is over; meanwhile CheckTaskWork lets level-ups through only
 * where the script allows them. The picks are narrowed to what the script wants to show. The last
 * methods are building blocks for scripts, which stop time, spawn enemies, fill mana and guide the
 * player's finger.
 */
#include "game/battle/modes/tutorial/TutorialBattleController.h"

#include "engine/animation/Tween.h"
#include "engine/base/Services.h"
#include "engine/base/math/Numbers.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/loadout/Loadout.h"
#include "game/battle/flow/BattleNeeds.h"
#include "game/battle/flow/Battles.h"
#include "game/core/TimeController.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/UIView.h"

TutorialBattleController::TutorialBattleController(Services& services)
    : BattleController(services),
      Step(services.Get<ITutorial>().BattleControlUIStep) {}

void TutorialBattleController::NameOthers(BattleNeeds& needs) const {
    for (const int32_t group : SpawnerGroups()) needs.Spawners(group);
}

// --- Its course ---

Task<> TutorialBattleController::PlayBattle() {
    Camera.SetVCamBodyDamping({1, 1});
    BattleStartTime = FrameLoop::Current().Now(Clock::Game);
    Party.BuildFollowRing();
    // Before the script, which is awaited to its end: placed after it, level-ups would go
    // unwatched for the whole battle.
    WatchTaskWork();
    co_await PlayScriptAsync();
    Battles.Leave();
}

void TutorialBattleController::CheckTaskWork() {
    // Either one is enough to hold a level-up back: a block set by the script, or time that is
    // being held.
    if (!_levelUpBlocks.Any() && !Game.Time.HoldsPlay()) LevelUps.Check();
}

int64_t TutorialBattleController::LeastHp(const BattleUnitInfo& unit) const {
    // A hero keeps at least 1 Hp, so that no blow can end the script halfway. Others follow the
    // usual rule.
    return unit.AsHero() ? 1 : BattleController::LeastHp(unit);
}

Task<std::optional<BattleResult>> TutorialBattleController::SendResultAsync() {
    // Made from the local result alone; nothing is sent or awaited.
    co_return BattleResult{.IsBattleResult = Result.IsBattleResult, .BattleScore = Result.BattleScore};
}

// --- Skills and picks ---

void TutorialBattleController::AttachStartSkill(BattleHeroInfo& hero) {
    ::AttachStartSkill(hero, Game.Skills.FirstOfGroup(StartSkillGroup(hero.Data->Group)));
}

bool TutorialBattleController::OffersSkill(const SkillData& skill) const { return skill.IsAttackSkill; }

SkillChoices TutorialBattleController::GetNewAbilitys() {
    SkillChoices offered;
    for (BattleUnitInfo* hero : HeroInfos) {
        if (hero != HeroInfo.Value() && !OffersSkillsOfAll()) continue;
        for (SkillChoice& choice : Choices.GetNewAbilitys(*hero->AsHero()))
            if (OffersSkill(*choice.Data)) offered.push_back(std::move(choice));
    }
    // The filters may leave nothing, and then the main hero's default choices are offered, so that
    // the pick isn't empty for their sake.
    return offered.empty() ? Choices.GetDefaultAbilitys(*HeroInfo.Value()) : offered;
}

SkillChoices TutorialBattleController::GetAddHeroAbilitys() {
    const auto joins = [this](const BattleUnitInfo* hero) { return hero->Data->Group == JoiningHero(); };
    // Once the hero has joined, there is nothing more to offer. Otherwise the first deck slot that
    // holds it gives the only choice; empty slots are passed over.
    if (std::ranges::any_of(HeroInfos, joins)) return {};
    for (int32_t slot = 0; slot < DeckInfo::MAX_ACTOR; slot++)
        if (const auto hero = GetDeckInfo()->GetCharacterInfo(slot); hero && hero->Data->Group == JoiningHero())
            return {{.Joining = hero}};
    return {};
}

// --- What scripts are made of ---

Task<Guard> TutorialBattleController::StopTimeAsync(float seconds) {
    while (Game.Time.HoldsPlay())  // two may have waited: the first one takes it
        co_await Until([this] { return !Game.Time.HoldsPlay(); }, Life);
    // Time stays held as long as the caller keeps the guard, so it must not be thrown away.
    co_return seconds > 0 ? Game.Time.AddScale(1, 0, seconds) : Game.Time.AddScale(0);
}

void TutorialBattleController::SpawnRing(int32_t enemyRegenIndex) {
    // Started in the scope of the fight and not awaited, so the script goes on while the ring
    // appears. An unknown index spawns nothing.
    if (const EnemyRegenData* row = Service<EnemyRegenTable>().Find(enemyRegenIndex))
        Run(Spawners.SpawnRingAsync(*row), Fight);
}

Task<> TutorialBattleController::FillManaAsync(BattleHeroInfo& hero) {
    if (hero.Mana >= hero.MaxMana()) co_return;
    const auto fill = [&hero](float mana) { hero.Mana = ToWhole(mana); };
    // On the real clock, since scripts call this while game time stands still.
    co_await TweenValue(float(hero.Mana), float(hero.MaxMana()), 1, fill).Play(Clock::Real, Life);
}

GuideTarget TutorialBattleController::HeroCell(size_t slot) const {
    const UIView* hud = Service<UIController>().GetView<UIView>("UIBattleControl");
    SceneObject* cell = hud ? hud->Cell("RectTSlotCellContainer", slot) : nullptr;
    return cell ? cell->Find("ButtonMain") : nullptr;
}

Task<> TutorialBattleController::UseSpecialSkillAsync(Guard stopped) {
    BattleHeroInfo& hero = *HeroInfo.Value();
    const GuideTarget cell = HeroCell(size_t(std::ranges::find(HeroInfos, &hero) - HeroInfos.begin()));
    Guide.CloseMent();
    co_await FillManaAsync(hero);
    co_await Guide.OpenCircle(cell, 200, GuideSteps::NoClick);
    Guide.CloseMent();
    // Time has to run again before the press, or the skill would be launched into a standstill.
    stopped.Drop();
    Guide.Press(cell);
    // Gives the launcher time to begin. Asked at once, it might not be launching yet, and the wait
    // below would end before the skill was seen.
    co_await Delay(1, Clock::Real, Life);
    const Ref<SkillLauncher> launcher = hero.LauncherOfGroup(hero.Data->SpecialSkillGroup);
    // The launcher may vanish during the wait, which counts as finished too.
    co_await Until([&launcher] { return !launcher || !launcher->IsLaunching(); }, Life);
}
