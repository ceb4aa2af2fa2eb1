/*
 * Runs the pick of one level-up from the draw of its cards until one is taken. Taps and auto play
 * both end in PickAsync, which alone gives a card to the battle, tells the view and closes the
 * popup. Guards in BlockReasons keep picks out during the opening and while another is under way.
 * A reroll replaces the cards in place, so the index of a card holds only until the next draw.
 */
#include "game/ui/screens/battle/picks/UIBattleAttachSkillModel.h"

#include "game/battle/flow/BattleController.h"
#include "game/data/TeacherTables.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"

size_t UIBattleAttachSkillModel::Showing::BestCard() {
    SkillChoices choices;
    // Copied in the order of Cards, so the index that comes back fits them.
    for (const SkillCard& card : Cards) choices.push_back(card.Choice);
    return Battle->Choices.BestOf(choices);
}

Task<> UIBattleAttachSkillModel::WhenOpenView(Showing& it) {
    BattleController& battle = *it.Battle;
    // Held until this coroutine ends, after the 0.5 at its bottom.
    const Guard opening = it.Busy("InitDelay");  // the thumb may still be steering
    it.Life.Hold(battle.Game.Sound.Duck());
    it.Party.List(battle, _ui);
    DrawCards(it);
    // Without a card there would be nothing to tap, and the back key is ignored.
    if (it.Cards.empty()) co_return it.Close();

    it.Cards.WhenTapped = [this, &it](SkillCard& card) { it.Life.Start(PickAsync(it, it.Cards.IndexOf(card))); };
    it.Cards.WhenPressed = [this](SkillCard& card, std::string_view) {
        if (!card.Choice.Joining) OpenSkillTooltip(_ui, *card.Choice.Data);
    };
    it.Life.Start(_tutorial.StartAsync(eTutorialType::BattleTeacherCombineStack, false, &it));
    it.IsActiveAuto = IsPlayingByItself(battle);
    // Its quiet second is longer than the opening delay, so the guard above is gone when it picks.
    if (it.IsActiveAuto) it.Life.Start(PickTheBestAsync(it));
    co_await Delay(0.5, Clock::Real, it.Life);
}

void UIBattleAttachSkillModel::DrawCards(Showing& it) {
    std::vector<SkillCard> cards;
    for (const SkillChoice& choice : it.Battle->LevelUps.DrawCards()) {
        SkillCard& card = cards.emplace_back(choice);
        if (choice.Teacher) card.TeacherGage = it.Battle->CombineTeachers.GaugeAfter(choice);
    }
    it.Cards = std::move(cards);
}

void UIBattleAttachSkillModel::On(Showing& it, eEventType event) {
    ReactiveProperty<int32_t>& rerolls = it.Battle->LevelUps.SkillAttachRerollCount;
    if (event != eEventType::ButtonReroll || rerolls < 1) return;
    rerolls = rerolls - 1;
    DrawCards(it);
}

Task<> UIBattleAttachSkillModel::PickTheBestAsync(Showing& it) {
    co_await QuietAsync(it, 1);
    // The best card is looked for after the wait, so cards from a reroll in the meantime count.
    co_await PickAsync(it, it.BestCard());
}

// When it fails, the player is told and may take another one.
Task<> UIBattleAttachSkillModel::PickAsync(Showing& it, size_t index) {
    if (it.BlockReasons.Any()) co_return;
    // Lasts through every wait below; after a failure it is dropped once the message box is
    // answered.
    const Guard picked = it.Busy("ClickSlotCell");
    const SkillChoice choice = it.Cards[index].Choice;
    if (!it.Battle->LevelUps.Take(choice)) {
        const SkillData& skill = *choice.Data;
        const SkillData* launched = it.Battle->Game.SkillWraps.OfLevel(skill.Group, skill.BattleLevel);
        const MessageBox box{
            "ERROR", Format("{0} {1} {2}", skill.Row->Index, launched ? launched->Index : 0, skill.BattleLevel)};
        co_await _boxes.AskAsync(box, it.Life);
        co_return;
    }
    // The teacher joins after another pick or two. The figure is loaded now, while the fight stands still.
    if (choice.Teacher) {
        Scope& battle = it.Battle->Life;
        // Belongs to the battle and not to the popup, which closes before the load need be done.
        battle.Start(it.Battle->HoldTemplateAsync("UIHero_" + choice.Teacher->Portrait, battle));
    }
    it.WhenSelect.Execute(index);
    // Leaves the view time for its selection effect of 0.2.
    co_await Delay(0.4, Clock::Real, it.Life);
    it.Battle->CombineTeachers.WhenChangeCombineTeacherInfos.Execute();
    it.Close();
}
