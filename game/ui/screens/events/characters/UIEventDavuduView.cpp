/*
 * Shows the teachers, the open basket and the result of the event. Initialize binds the shared
 * frame first, then the rows and the teacher's page. The page is drawn anew whenever its info
 * changes, but its curtain plays only when the percent differs from the last one shown.
 */
#include "game/ui/screens/events/characters/UIEventDavuduView.h"

#include "engine/base/Text.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"

namespace {

constexpr auto BasketPortraits = "TeacherPortraitAtlas";

// Gets the names of the events in the curtain's clip. Other names make no sound.
void PlayCurtainSound(const std::string& event) {
    if (event == "SFX1") SFX::Play("SFX_EventDavudu_Curtain");
    if (event == "SFX2") SFX::Play("SFX_EventDavudu_Action");
}

}  // namespace

void UIEventDavuduMainSlotCell::Show(UIEventDavuduModel::MainCellInfo& row) {
    ImageTeacher->ShowIcon(BasketPortraits, row.Teacher->Portrait);
    // Set in both cases, so that a cell shown again after its teacher has opened loses the dark
    // tint.
    ImageTeacher->Tint = row.IsOpen ? Color() : Color::Hex(0x241848);
    TextName->Set(row.IsOpen ? TextTable::Get(row.Teacher->Name) : "???");
    CompleteObject->SetActive(row.IsComplete);
    RedDotObject->SetActive(row.IsRedDot);
}

void UIEventDavuduTeacherMissionSlotCell::Show(UIEventDavuduModel::TeacherMissionCellInfo& row) {
    RewardSlotCell->Setup(row.Reward, row.Claim);
    TextStep->Set(Format("{0}%", row.Percent));
}

void UIEventDavuduView::Initialize(UIEventDavuduModel::Showing& it) {
    using eViewType = CharacterEventShowing::eViewType;
    Get<UICharacterEventFrame>()->Show(it);
    ShowRows(it.MainInfos, *ContainerMainSlotCell, it.Life);
    ShowRows(it.TeacherMissionCellInfos, *ContainerTeacherMission, it.Life);
    // The frame switches the main and the mission page, and this adds the third.
    it.ViewType.Subscribe(
        [this](eViewType page) { TeacherMissionRootObject->SetActive(page == eViewType::TeacherMission); },
        it.Life);
    it.MaterialCount.Subscribe(
        [this, &it](int32_t count) {
            // The teacher's page has a material cell of its own; the frame fills the one that it
            // holds.
            if (it.MaterialItemData) ReqMaterialSlotCell2->Setup(it.MaterialItemData, GetCommaText(count));
        },
        it.Life);
    it.TeacherMissionWrapInfo.Subscribe(
        [this, &it](const UIEventDavuduModel::TeacherMissionWrapCellInfo& page) {
            // The property starts without a teacher, and there is nothing to draw until one has
            // been tapped.
            if (page.Teacher) ShowTeacher(page, it.Life);
        },
        it.Life);
}

void UIEventDavuduView::ShowTeacher(const UIEventDavuduModel::TeacherMissionWrapCellInfo& page, Scope& scope) {
    const TeacherData& teacher = *page.Teacher;
    const int32_t percent = page.ProgessValue;
    ImageTeacherIcon->ShowIcon(BasketPortraits, teacher.Portrait);
    TextTeacherName->Set(TextTable::Get(teacher.Name));
    // The model gives 100 only for a full basket, as it rounds down, so the closing words can't
    // come early.
    TextTeacherMent->Set(TextTable::Get(percent == 100 ? teacher.BattleWaveEndMent : teacher.BattleWaveStartMent));
    TextTeacherProgress->Set(Format(TextTable::Get("Acheivment_Event_Davudu_Complete_Rate"), percent));
    ButtonInsertMaterial->Setup(page.IsEnableInsertMaterial ? eUIStateType::Active : eUIStateType::Disable);
    // The button can look disabled and still be pressed: a full basket shows the disabled look,
    // but the press counts while the material can go on to a later one.
    ButtonInsertMaterial->Disable->Get<Button>()->Off = !page.IsSaveable;
    // Shows one card, the one for the fifths reached: 0 percent gives card 0, 59 gives 295 / 100 =
    // 2, and 100 gives card 5.
    for (SceneObject& card : AnmCards->Children())
        card.SetActive(card.Index() == percent * EventDavuduInfo::RewardsOfTeacher / 100);

    // Stores the new percent and compares the old one in a single step. On the first call the old
    // one is empty, which equals no number, so the curtain plays even at 0 percent.
    if (std::exchange(_oldProgessValue, percent) == percent) return;
    Scope& curtain = _curtain.Renew(scope);
    curtain.Start(AnimatorTeacherMission->PlayAsync({.Clip = "Show", .Hear = PlayCurtainSound}, curtain));
}

void UIEventDavuduResultView::Initialize(UIEventDavuduResultModel::Showing& it) {
    // Without a subject the portrait stays as the scene has it.
    if (it.Subject) ImageTeacherPortrait->ShowIcon(BasketPortraits, it.Subject->PortraitEnd);
}
