/*
 * Draws the level-up screen from the model's showing. The hero card is set once; rows, slider,
 * texts and preview follow subscriptions bound to the showing's life. The effect of a tap comes
 * back from the model as a row number, by which the cell is found.
 */
#include "game/ui/screens/heroes/levels/UICharacterLevelUpView.h"

#include "engine/animation/Motions.h"
#include "engine/animation/ObjectTweens.h"
#include "engine/base/Services.h"
#include "game/data/ItemTable.h"

namespace {

// The cast drops the fraction: a rate of 0.456 shows as 45%, and 0.999 as 99%.
std::string ProgressText(const UICharacterLevelUpModel::Progress& progress) {
    return Format("Lv.{0}<size=20>({1}%)</size>", progress.Level, int(progress.ExpRate * 100));
}

}  // namespace

void UICharacterLevelUpSlotCell::Show(StudyMaterial& row) {
    ItemSlotCell->Setup(Thing(row.Data));
    // Of 12 owned with 5 chosen, 7 are shown.
    TextSelectCount->Set(Format("{0}", row.HaveCurrent - row.SelectCount));
    SelectObject->SetActive(row.IsSelect);
}

void UICharacterLevelUpSlotCell::PlaySelectFx() {
    SceneObject& item = ItemSlotCell->Object();
    const auto rest = [&item] { item.SetLocalScale({1, 1, 1}); };
    // Brings the scale back to 1 first, so that a shake cut short by another tap does not leave
    // its size as the new starting point.
    rest();
    _shakes = Shake(ScaleOf(item), 0.2f, 0.2f, {.Swings = 30}).WhenFinished(rest).Play(Clock::Real, Life());
}

void UICharacterLevelUpView::Initialize(UICharacterLevelUpModel::Showing& it) {
    Learner->Setup(*it.Portrayed);
    ShowRows(it.MaterialCellInfos, *SlotCells, it.Life);
    it.WhenPlaySelectFx.Subscribe(
        [this](size_t row) { Cell("SlotCells", row)->Get<UICharacterLevelUpSlotCell>()->PlaySelectFx(); },
        it.Life);

    SliderExp->Setup(it.Count, it.Life);
    it.Count.Current.Subscribe(
        [this, &it](int32_t count) {
            TextSliderL->SetKey(it.MaterialCellInfos.Selected()->Data->Name);
            TextSliderR->Set(Format("{0}/{1}", count, it.Count.Max()));
        },
        it.Life);
    it.Preview.Subscribe([this](const auto& preview) { ShowPreview(preview); }, it.Life);
}

void UICharacterLevelUpView::ShowPreview(const UICharacterLevelUpModel::CellInfo& preview) {
    TextCurrentLevel->Set(ProgressText(preview.Current));
    TextNextLevel->Set(ProgressText(preview.Result));
    // In a higher level the hero has no progress yet, so going from level 3 at 80% to level 4 at
    // 20% shows just the 20% of the result.
    FillCurrent->Fill = preview.Result.Level == preview.Current.Level ? preview.Current.ExpRate : 0;
    FillResult->Fill = preview.Result.ExpRate;
    ReqItemGold->SetupPrice(Service<ItemTable>().Find(ItemTable::GOLD_INDEX), preview.CurrentGoldCount,
                            preview.RequireGoldCount);
    ButtonLevelUp->Off = !preview.CanLevelUp;
}
