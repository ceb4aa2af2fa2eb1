/*
 * Draws the grade tab from the rows and the offer of its Showing. One subscription to the rows
 * redraws the stars, the texts and the offer together, so a new selection and a new account take
 * the same path. The model calls back into the view in one place, PlayUnlock, to run the effect on
 * a single cell.
 */
#include "game/ui/screens/heroes/grades/UICharacterInfoGradeUpView.h"

#include "game/data/ActorTables.h"
#include "game/data/base/EntryOf.h"
#include "game/ui/framework/widgets/Lines.h"

void UICharacterInfoGradeUpSlotCell::Show(ActorGradeCellInfo& row) {
    ImageIcon->ShowIcon("ActorLevelPortrait", row.Data->LevelPortrait);
    ImageIcon->Grey = !row.IsActive;
    RectTLock->SetActive(row.IsLock);
    RectTSelect->SetActive(row.IsSelect);
}

// The task lasts as long as the tween; the particles are started and not waited for. The model
// opens the result screen once it ends.
Task<> UICharacterInfoGradeUpSlotCell::PlayUnlockAsync(Scope& scope) {
    ImageIcon->Grey = false;
    ParticleUnlock->Play();
    co_await TweenerMono->PlayAsync(scope);
}

void UICharacterInfoGradeUpStarSlotCell::Setup(const ActorGradeCellInfo& grade, const ActorGradeCellInfo* next) {
    const auto placeOf = [](const ActorData& row) { return Vec2{float(row.GradeUpPosX), float(row.GradeUpPosY)}; };
    Get<UIRect>()->At = placeOf(*grade.Data);
    Normal->SetActive(!grade.IsActive);
    Active->SetActive(grade.IsActive);
    // The last star has no next one and hides its line.
    Line->Object().SetActive(next);
    // The line starts at the star itself, so its end is the difference of the two places: from a
    // star at (10, 20) to one at (40, 60) it runs by (30, 40).
    if (next) StretchLine(*Line, {}, placeOf(*next->Data) - placeOf(*grade.Data));

    // The colours are looked up by element, so their order here has to follow that of
    // eActorElement.
    const Color colors[] = {ColorFire, ColorWater, ColorWind, ColorEarth};
    for (const auto& image : ImageColors) image->Tint = EntryOf(colors, grade.Data->Element, image->Tint);
}

void UICharacterInfoGradeUpView::Initialize(UICharacterInfoGradeUpModel::Showing& it) {
    ShowRows(it.GradeCellInfos, *GradeSlotCells, it.Life);
    it.GradeCellInfos.Subscribe(
        [this, &it](eRows) {
            const ActorGradeCellInfo* selected = it.GradeCellInfos.Selected();
            // Nothing is selected when the hero has no grades above the first; the widgets then
            // stay as they are.
            if (!selected) return;
            ShowStars(it.GradeCellInfos);
            ShowGrade(*selected->Data);
            ShowOffer(*selected, it.Offer);
        },
        it.Life);
    // Set here and called by the model after a successful request. The cell is looked up at the
    // time of the call, by the row's index.
    it.PlayUnlock = [this, &it](size_t row) {
        return Cell("GradeSlotCells", row)->Get<UICharacterInfoGradeUpSlotCell>()->PlayUnlockAsync(it.Life);
    };
}

void UICharacterInfoGradeUpView::ShowStars(Rows<ActorGradeCellInfo>& grades) {
    const auto show = [&grades](auto& star, size_t row) {
        star.Setup(grades[row], row + 1 < grades.size() ? &grades[row + 1] : nullptr);
    };
    // The cells are bound to indices instead of rows, because a star also needs the row after its
    // own. Of four grades, row 3 gets null for its next.
    BindCells<UICharacterInfoGradeUpStarSlotCell>(std::views::iota(size_t(0), grades.size()), *ContainerStar,
                                                  show);
}

void UICharacterInfoGradeUpView::ShowGrade(const ActorData& grade) {
    // Without a sprite the image is hidden and no icon is asked for.
    ImageGradeIcon->Object().SetActive(!grade.GradeUpSprite.empty());
    if (!grade.GradeUpSprite.empty()) ImageGradeIcon->ShowIcon("ActorGradeUpBgAtlas", grade.GradeUpSprite);
    BgFire->SetActive(grade.Element == eActorElement::Fire);
    BgWater->SetActive(grade.Element == eActorElement::Water);
    BgWind->SetActive(grade.Element == eActorElement::Wind);
    BgEarth->SetActive(grade.Element == eActorElement::Earth);
    TextHero->SetKey(grade.Name);
    TextName->SetKey(grade.LevelName);
    TextExplain->SetKey(grade.LevelExplain);
}

void UICharacterInfoGradeUpView::ShowOffer(const ActorGradeCellInfo& selected,
                                           const UICharacterInfoGradeUpModel::GradeOffer& offer) {
    // Reached grades have nothing to buy, so a preview, where all are active, shows no price and
    // no button.
    const bool isOffered = offer.Material && !selected.IsActive;
    ReqItemSlotCell->Object().SetActive(isOffered);
    if (isOffered) ReqItemSlotCell->Setup(offer.Material, offer.MaterialCount, CopiesOfAGrade);
    ButtonGradeUp->Object().SetActive(isOffered && !selected.IsLock);
    // For the next grade of an owned hero the button is visible even without a copy, but off, and
    // NoMaterial appears with it. A locked grade shows LockGuide in place of both.
    ButtonGradeUp->Off = !offer.IsGradeUpAble;
    LockGuide->SetActive(isOffered && selected.IsLock);
    NoMaterial->Object().SetActive(isOffered && !selected.IsLock && !offer.IsGradeUpAble);
    NoMaterial->SetKey(offer.IsInTrade ? "UI_CharacterView_Advance_NoMaterial_Trade"
                                       : "UI_CharacterView_Advance_NoMaterial");
    Complete->SetActive(selected.IsActive);
    // This depends on the hero alone, whichever grade is selected.
    Convert->SetActive(offer.IsMaxGrade);
    RedDotConvert->SetActive(offer.MaterialCount > 0);
}
