/*
 * Draws the course cells, the panel for the selected course and the view that joins them.
 * Initialize subscribes to track, rows and panel for the life of the Showing and gives the model a
 * PlayLevelUp callback, so that the model can wait for one cell's animation without knowing the
 * view. The panel is filled in stages: the texts, then a note if nothing can be done, then price
 * and button if there is something to buy.
 */
#include "game/ui/screens/academy/curriculum/CurriculumViews.h"

#include "engine/base/Text.h"
#include "game/core/SoundController.h"
#include "game/data/AcademyTables.h"
#include "game/data/SkillTables.h"

namespace {

std::string NumeralOf(int32_t number) {
    constexpr const char* numerals[] = {"I", "II", "III", "IV", "V", "VI", "VII", "VIII"};
    // Takes numbers from 1 up, as number - 1 is the index: 1 gives "I", 8 gives "VIII", and 9 is
    // written as "9".
    return number <= int32_t(std::size(numerals)) ? numerals[number - 1] : std::to_string(number);
}

// Why nothing can be done with a course, as a key of the text table.
const char* NoteOf(const UICurriculumModel::BottomCellInfo& panel) {
    // The order sets the priority: a course still to come gets only that note, even when its
    // previous course is closed too. Null means no note.
    if (panel.IsNotUpdated) return "UI_Rudevavev_Curriculum_Later";
    if (panel.IsMaxLevel) return "UI_Rudevavev_Curriculum_Max";
    return panel.IsPrevUnlocked ? nullptr : "UI_Rudevavev_Curriculum_Previous";
}

}  // namespace

void UICurriculumSlotCell::Show(UICurriculumModel::CellInfo& row) {
    // Level 0 stands for a course not opened yet.
    const bool isOpen = row.Level > 0;
    ImageSkillIcon->ShowIcon("SkillIconAtlas", row.Skill ? row.Skill->IconSprite : "");
    ImageSkillIcon->Grey = isOpen ? 0 : 1;
    RectTSelected->SetActive(row.IsSelect);
    ParticleOpenable->SetActive(row.IsOpenable);
    LevelRoot->SetActive(isOpen);
    TextLevel->Set(Format("Lv.{0}", row.Level));
    TextNumeral->Set(NumeralOf(row.Number));
    TextNumeral->Tint = isOpen ? ColorOpen : ColorClosed;
}

Task<> UICurriculumSlotCell::PlayLevelUpAsync(Scope& scope) {
    // Particles and sound aren't waited for; the tween alone decides when the task ends.
    ParticleLevelup->Play();
    SFX::Play(SFX::CardEnchant);
    co_await TweenerMono->PlayAsync(scope);
}

void UICurriculumBottomSlotCell::Setup(const UICurriculumModel::BottomCellInfo& panel) {
    TextCourse->Set(panel.CurriculumTitleText);
    TextExplain->Set(panel.CurriculumExplainText);
    for (UIText* text : {TextCourse.Get(), TextExplain.Get()})
        text->Tint = panel.IsOpened ? ColorNormal : ColorDisable;

    const char* note = NoteOf(panel);
    TextNote->Object().SetActive(note);
    if (note) TextNote->SetKey(note);

    const bool isForSale = panel.ReqItemData && !panel.IsNotUpdated && !panel.IsMaxLevel;
    ButtonStudy->Object().SetActive(isForSale);
    UIReqItem->Object().SetActive(isForSale);
    // Both widgets are hidden by now, and ReqItemData may be null, so the lines below must not
    // run.
    if (!isForSale) return;
    ButtonStudy->Off = !panel.IsButtonEnable;
    TextButton->Set(panel.ButtonText);
    UIReqItem->Setup(panel.ReqItemData, panel.CurrentItemCount, panel.ReqItemCount);
    // Grey here tells of a closed previous course, not of too few items.
    UIReqItem->ImageIcon->Grey = panel.IsPrevUnlocked ? 0 : 1;
}

void UICurriculumView::Initialize(UICurriculumModel::Showing& it) {
    it.CurriculumType.Subscribe(
        [this](eCurriculumType track) {
            TeacherBattle->SetActive(track == eCurriculumType::Battle);
            TeacherSupport->SetActive(track == eCurriculumType::Support);
        },
        it.Life);
    ShowRows(it.CellInfos, *SlotCells, it.Life, {.Step = 0}, eCells::Fixed);
    it.BottomInfo.Subscribe([this](const auto& panel) { BottomCell->Setup(panel); }, it.Life);
    // Holds the view and the Showing by reference, so it may be called only while both exist.
    it.PlayLevelUp = [this, &it](size_t index) -> Task<> {
        const auto cells = SlotCells->GetAllBelow<UICurriculumSlotCell>();
        // Takes the row's position for the cell's position among those found. An index beyond them
        // skips the animation.
        if (index < cells.size()) co_await cells[index]->PlayLevelUpAsync(it.Life);
    };
}
