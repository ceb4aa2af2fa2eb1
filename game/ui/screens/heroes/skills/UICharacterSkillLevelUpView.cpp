/*
 * Fills the skill popup from one Showing. The title, the way elsewhere and the start-skill group
 * are set once, while the rest follows reactive values for as long as it.Life lasts. A new
 * MainCellInfo redraws the texts, the cost and the button, and a new count of levels redraws the
 * slider's label.
 */
#include "game/ui/screens/heroes/skills/UICharacterSkillLevelUpView.h"

#include "engine/base/Services.h"
#include "engine/ui/Slider.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillTables.h"

void UICharacterSkillLevelUpView::Initialize(UICharacterSkillLevelUpModel::Showing& it) {
    TextSkillTitle->Set(it.Skill.Header);
    Goto->SetActive(it.CanGoto);
    ShowSlider(it);
    it.MainCellInfo.Subscribe(
        [this, &it](const auto& choice) { ShowChoice(choice, it.Skill.DummyLevel.has_value()); }, it.Life);

    Group0Root->SetActive(it.CanBeStartSkill);
    it.IsStartSkill.Subscribe(
        [this](bool isStart) { StateStartSkill->Setup(isStart ? eUIStateType::Active : eUIStateType::Disable); },
        it.Life);
    it.WhenRefreshStartSkill.Subscribe(
        [this, &it] {
            // The command says only that something was refreshed, so a refresh that leaves
            // IsStartSkill false plays no effect.
            if (it.IsStartSkill) FxStartSkill->Play();
        },
        it.Life);
}

void UICharacterSkillLevelUpView::ShowSlider(UICharacterSkillLevelUpModel::Showing& it) {
    LevelUpSlider->Setup(it.Levels, it.Life);
    const auto show = [this, &it](int32_t levels) {
        TextSliderCount->Set(Format("{0}/{1}", levels, it.Levels.Max()));
        const bool isChoice = it.Levels.Max() > 1;
        LevelUpSlider->Get<Group>()->TakesTaps = isChoice;
        if (isChoice) return;
        // It stands full when the one level can be paid for.
        Slider& slider = *LevelUpSlider->MainSlider;
        // With at most one level to add there is nothing to drag, so a range of 0 to 1 replaces
        // the one from Levels and the bar is either empty or full.
        slider.SetRange(0, 1);
        slider.SetValue(it.MainCellInfo.Value().CanLevelUp ? 1 : 0);
    };
    it.Levels.Current.Subscribe(show, it.Life);
}

void UICharacterSkillLevelUpView::ShowChoice(const UICharacterSkillLevelUpModel::CellInfo& choice, bool isDummy) {
    const bool hasNext = choice.Data && !isDummy && !choice.IsMaxLevel;
    if (choice.Data) ImageIcon->ShowIcon("SkillIconAtlas", choice.Data->IconSprite);
    TextSkillName->Set(choice.SkillName);
    TextSkillExplain->Set(choice.SkillExplain);
    TextLevel->Set(Format("Lv.{0}", choice.Level));
    ImageLevelArrow->SetActive(hasNext);
    TextNextLevel->Object().SetActive(hasNext);

    GroupSlider->SetActive(hasNext);
    GroupConfirmMaxLevel->SetActive(choice.IsMaxLevel);
    GroupConfirm->SetActive(isDummy);
    // Past this point choice.Data is certain not to be null, and its level is the one aimed at:
    // from level 3 with two levels chosen, the texts read Lv.3 and Lv.5.
    if (!hasNext) return;
    TextNextLevel->Set(Format("Lv.{0}", choice.Data->Level));
    LevelUpMaterialSlotCell->Setup(Service<ItemTable>().Find(ItemTable::SKILLLEVELUP_INDEX),
                                   choice.CurrentMaterialCount, choice.ReqMaterialCount);
    ButtonLevelUp->Off = !choice.CanLevelUp;
}
