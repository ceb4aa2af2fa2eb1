/*
 * Carries the state of an open Showing into the widgets. Initialize ties the teacher, the time and
 * the major to one Show method apiece and the two row lists to their containers, all bounded by
 * it.Life. Teacher and major may be empty, as a null pointer or eWeaponType::None, and their
 * methods handle that themselves. The major also decides which face of the screen is seen: the
 * main slots or the page of one weapon.
 */
#include "game/ui/screens/collections/major/UIIntensiveMajorView.h"

#include "engine/base/Text.h"
#include "game/data/AcademyTables.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"

void UIIntensiveMajorMainSlotCell::Show(UIIntensiveMajorModel::MainSlotCellInfo& cell) {
    const bool isLocked = cell.WeaponType == eWeaponType::None;
    State->Setup(isLocked ? eUIStateType::Disable : eUIStateType::Active);
    MaxLevel->SetActive(cell.IsMaxLevel);
    RedDot->SetActive(cell.IsRedDot);
    // The state and both marks are set for a locked cell too. Its name, level and icon are not
    // touched, so they keep what they last held.
    if (isLocked) return;
    // The enumerator's name is part of the text key, so renaming a value of eWeaponType also
    // changes the key that is looked up.
    TextName->SetKey(Format("UI_Major_{0}Mastery_Index", EnumName(cell.WeaponType)));
    TextLevel->Set(Format("Lv.{0}", cell.TotalLevel));
    ImageWeapon->ShowIcon("EquipIconAtlas", GetIconAddress(cell.WeaponType));
}

void UIIntensiveMajorSlotCell::Show(UIIntensiveMajorModel::MajorSlotCellInfo& slot) {
    ImageLevel->Tint = slot.WeaponType == eWeaponType::None ? ColorDisable : GetColor(slot.WeaponType);
    TextLevel->Set(slot.TextLevel);
    TextExplain->Set(slot.TextExplain);
}

void UIIntensiveMajorView::Initialize(UIIntensiveMajorModel::Showing& it) {
    it.Teacher.Subscribe([this](const TeacherData* teacher) { ShowTeacher(teacher); }, it.Life);
    it.Time.Subscribe([this](const StudyTime& time) { ShowTime(time); }, it.Life);
    it.MajorCell.Subscribe([this](const auto& major) { ShowMajor(major); }, it.Life);
    ShowRows(it.MainSlotCellInfos, *Container_MainSlotCell, it.Life, Appearing());
    ShowRows(it.MajorSlotCellInfos, *Container_MajorSlotCell, it.Life, Appearing());
}

SceneObject* UIIntensiveMajorView::GetMainSlotCell(eWeaponType weapon) const {
    // The cast relies on this view being initialized with this Showing type. A null one means
    // nothing is shown yet.
    auto* it = static_cast<UIIntensiveMajorModel::Showing*>(Showing());
    if (!it) return nullptr;
    return Cell("Container_MainSlotCell", it->MainSlotCellInfos,
                [weapon](const auto& cell) { return cell.WeaponType == weapon; });
}

void UIIntensiveMajorView::ShowTeacher(const TeacherData* teacher) {
    ImageTeacher->ShowIcon("TeacherPortraitAtlas", teacher ? teacher->Portrait : "");
    TextTeacherName->Set(teacher ? TextTable::Get(teacher->Name) : "");
    TextMaxTime->Set(teacher ? MaxTimeText(*teacher) : "");
    TextRewardRate->Set(teacher ? RewardRateText(*teacher) : "");
    TextProgressMaxTime->Set(teacher ? Format("{0}H", teacher->MaxIntensiveMajorTime) : "");
    // Without a teacher the texts are emptied, but the board stays in the animation it played
    // last.
    if (teacher) BoardAnimator->Play(Format("Play{0}", teacher->Index));
}

void UIIntensiveMajorView::ShowTime(const StudyTime& time) {
    TextGetRewardTime->Set(time.Text);
    SliderGetRewardTime->Fill = time.Rate;
    UIState_RewardButton->Setup(time.IsCanGetReward ? eUIStateType::Active : eUIStateType::Disable);
}

void UIIntensiveMajorView::ShowMajor(const UIIntensiveMajorModel::MajorCellInfo& major) {
    const bool isShown = major.WeaponType != eWeaponType::None;
    // Exactly one of the two is active, so both are switched before the early return below.
    Container_MainSlotCell->SetActive(!isShown);
    PageMajor->SetActive(isShown);
    if (!isShown) return;
    ImageMajorWeapon->ShowIcon("EquipIconAtlas", GetIconAddress(major.WeaponType));
    TextMajor->SetKey(IntensiveMajorData::GetIntensiveMajorName(major.WeaponType));
    TextMajorTotalLevel->Set(Format("Lv.{0}", major.TotalLevel));

    // Cost, tries and affordability come from one calculation on the held amount, so the required
    // count, the button's text and its Off state agree.
    const Research research(major.Held);
    ReqItemSlotCell->Setup(major.Material, major.Held, research.Cost, UIReqItemSlotCell::eCount::Short);
    TextEnchantButton->Set(Format(TextTable::Get("UI_Major_Research"), research.Tries));
    // At the maximum level the button's whole object goes; short of material it stays visible and
    // is merely Off.
    ButtonEnchant->Object().SetActive(!major.IsMaxLevel);
    ButtonEnchant->Off = !research.IsAffordable;
}
