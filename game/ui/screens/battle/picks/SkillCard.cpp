/*
 * Turns a choice into the words of a card, draws that card as a cell, and times the popups that go
 * on by themselves. The constructor settles the texts once; Show then picks the look for a joining
 * hero or for a skill and leaves the headers to ShowKind and the teacher to ShowTeacher. The
 * animations run on the real clock and belong to what is shown at the moment. The fade of a card
 * and its selection effect share one slot.
 */
#include "game/ui/screens/battle/picks/SkillCard.h"

#include "engine/animation/Motions.h"
#include "engine/animation/ObjectTweens.h"
#include "engine/animation/Sequence.h"
#include "engine/base/Services.h"
#include "game/battle/flow/BattleController.h"
#include "game/data/ExplainGetter.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/battle/HeroPictures.h"

SkillCard::SkillCard(SkillChoice choice) : Choice(std::move(choice)) {
    // A joining hero may come without skill data, so this branch returns before Data is read.
    if (Choice.Joining) {
        const std::string hero = TextTable::Get(Choice.Joining->Data->Name);
        Name = Format(TextTable::Get("UI_Battle_Join_Hero"), hero);
        Explain = Format(TextTable::Get("UI_Battle_Join_Hero_Explain"), hero);
        return;
    }
    const SkillData& skill = *Choice.Data;
    Name = TextTable::Get(skill.Name);
    // A default choice has no level worth telling and keeps its bare name.
    if (!Choice.IsDefault()) Name = Format("Lv. {0} {1}", skill.BattleLevel, Name);
    Explain = Service<ExplainGetter>().Get(skill);
}

bool IsPlayingByItself(const BattleController& battle) { return battle.IsActiveAuto && !battle.IsSemiStopAuto; }

// Counts down frame by frame, and a single frame that is not quiet sets the count back to the
// start: of 1 second with 0.1 left, the whole second is due again. The wait is bound to the life
// of the popup.
Task<> QuietAsync(CallUIEvent& it, double seconds) {
    const auto isQuiet = [&it, &ui = Service<UIController>(), &tutorial = Service<ITutorial>()] {
        return !tutorial.IsPlayingClientTutorial() && !ui.IsCovered(it);
    };
    for (double left = seconds; left > 0;) {
        co_await NextFrame(it.Life);
        left = isQuiet() ? left - FrameLoop::Current().Delta(Clock::Real) : seconds;
    }
}

void UIBattleAttachSkillSlotCell::Show(SkillCard& card) {
    const CharacterInfo* joining = card.Choice.Joining.get();
    // Both looks are set every time, so a cell that held the other kind before keeps nothing of
    // it.
    for (const auto& part : {SkillRoot, SkillBack, ButtonBaseSkillInfo}) part->SetActive(!joining);
    for (const auto& part : {JoinRoot, JoinBack, RecommendObject}) part->SetActive(joining);
    TextName->Set(card.Name);
    TextExplain->Set(card.Explain);
    TextName->Tint = TextExplain->Tint = joining ? JoinTextColor : SkillTextColor;
    ShowKind(card.Choice);
    ShowTeacher(card);

    if (joining) {
        Figure->Clear();
        ImageDotIllust->Object().SetActive(false);
        FigureJoining->SetRun();
        ShowFigure(*FigureJoining, *ImageDotIllust2, *joining, Shown());
    } else {
        ImageSkillIcon->ShowIcon("SkillIconAtlas", card.Choice.Data->IconSprite);
        ShowFigure(*Figure, *ImageDotIllust, *card.Choice.Target, Shown());
    }
    // The cards appear from first to last: index 0 at once, index 3 after 0.3.
    const float delay = float(Index()) * 0.1f;
    _fades = TweenTo(AlphaOf(*CanvasGroupRoot), 1, 0.3f).From(0).After(delay).Play(Clock::Real, Shown());
}

void UIBattleAttachSkillSlotCell::ShowKind(const SkillChoice& choice) {
    // Level 0 stands for no data. It empties the grade and, being tested first below, keeps Data
    // from being read when it is null.
    const int32_t level = choice.Data ? choice.Data->BattleLevel : 0;
    GradeSlotCell->Setup(level > 0 ? BattleController::MaxBattleSkillLevel : 0, level);
    RectTHeaderActive->SetActive(level > 0 && choice.Data->IsAttackSkill);
    RectTHeaderSupport->SetActive(level > 0 && choice.Data->IsSupportSkill);
    RectTHeaderBonus->SetActive(choice.IsDefault());
    RectTNewSkill->SetActive(level == 1);
    RectTSkillUp->SetActive(level > 1);
}

// The portrait bounces in when the card is there.
void UIBattleAttachSkillSlotCell::ShowTeacher(const SkillCard& card) {
    const TeacherData* teacher = card.Choice.Teacher;
    TeacherRoot->SetActive(teacher);
    if (!teacher) return;
    ImageTeacherPortrait->ShowIcon("TeacherPortraitAtlas", teacher->GetPortrait(0));
    TextTeacher->Set(Format(TextTable::Get("UI_Battle_Card_Teacher"), TextTable::Get(teacher->Name)));
    TeacherGauge->SetActive(card.TeacherGage.has_value());
    ImageActiveGage->Fill = card.TeacherGage.value_or(0);
    // Cut and not rounded: a fill of 0.666 reads 66%.
    TextActiveGage->Set(Format("{0}%", int(ImageActiveGage->Fill * 100)));

    const auto scaleTo = [this](float scale) {
        return TweenTo(ScaleOf(ImageTeacherPortrait->Object()), {scale, scale, 1}, 0.2f).Ease(eEase::OutBounce);
    };
    // Starts from nothing and waits until the card has faded in, which takes 0.3 after the card's
    // own delay.
    ImageTeacherPortrait->Object().SetLocalScale({0, 0, 1});
    Sequence bounce;
    bounce.Interval(float(Index()) * 0.1f + 0.3f).Append(scaleTo(1.5f)).Interval(0.5f).Append(scaleTo(1));
    bounce.Play(Clock::Real, Shown());
}

void UIBattleAttachSkillSlotCell::PlaySelectFx(bool isSelect) {
    if (!isSelect) {
        _fades = TweenTo(AlphaOf(*CanvasGroupRoot), 0, 0.2f).Play(Clock::Real, Shown());
        return;
    }
    // The shake takes the slot of the opening fade, which may not have finished, so the card is
    // made fully visible here.
    CanvasGroupRoot->Alpha = 1;
    _fades = Shake(ScaleOf(CanvasGroupRoot->Object()), 0.12f, 0.2f, {.Swings = 6}).Play(Clock::Real, Shown());
}
