/*
 * Fills in the picture of the chosen banner. Setup remembers the menu's view and then calls the
 * virtual Show, in which each kind of picture takes its content from the showing or from the data
 * tables. The hero and weapon that a picture features are kept for a later tap, which opens a
 * preview only while the menu's view takes taps. Lists of heroes or weapons are handed to
 * ShowRows, and their cells draw themselves.
 */
#include "game/ui/screens/gacha/UIGachaSubView.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/TextTable.h"
#include "game/ui/screens/gear/weapons/UIEquipItemModel.h"

namespace {

// Actor groups, in the order in which their weapons are listed.
constexpr int32_t HeroesOfTheArmoury[] = {10001, 10501, 12501, 11501, 12001};

void PresentWeapon(const EquipData& weapon) { Service<UIController>().Open<UIEquipItemModel>(weapon); }

}  // namespace

void UIGachaSubView::Setup(UIGachaModel::Showing& it, bool isFirst) {
    // Until this is set TakesTaps answers no, so a picture that has not been set up ignores taps
    // on its heroes.
    _view = it.View;
    Show(it, isFirst);
}

void UIGachaSubView::OnClickHero(std::string_view group) {
    // The group arrives as text from the template; text that is no number becomes 0.
    if (TakesTaps()) Service<UIGachaModel>().OpenPreview(ParseNumber<int32_t>(group).value_or(0));
}

std::span<const Operation> UIGachaSubView::Operations() const {
    // Templates call these by the quoted names, so a renamed one no longer answers them.
    // OnClickPickUp is virtual, so its entry reaches the override of the actual picture.
    static constexpr Operation operations[] = {Do<&UIGachaSubView::OnClickHero>("OnClickHero"),
                                               Do<&UIGachaSubView::OnClickPickUp>("OnClickPickUp")};
    return operations;
}

// --- Heroes ---

void UIGachaSubActorView::Show(UIGachaModel::Showing& it, bool isFirst) {
    _hero = Service<GachaHelper>().GetPickupActorData(*it.Banner.Value());
    GachaActorNameView->Object().SetActive(_hero);
    // Without a featured hero the plate stays hidden, and the null _hero makes OnClickPickUp do
    // nothing.
    if (!_hero) return;
    Illustration->Show(_hero->GetIllustDataAddress());
    GachaActorNameView->Setup(_hero->Element, TextTable::Get(_hero->Name));
    MainAnimator->Play(isFirst ? StartAnmStateName : IdleAnmStateName);
}

void UIGachaSubActorView::OnClickPickUp() {
    if (_hero && TakesTaps()) Service<UIGachaModel>().OpenPreview(_hero->Group);
}

void UIGachaSubActorSpecialView::Show(UIGachaModel::Showing& it, bool) {
    ShowRows(it.SubCellInfos, *Container, Life(), {.Step = 0.1f});
    RectTExpireTimeRoot->Setup(it.TabCellInfos.Selected()->Expires.value_or(DateTime()));
}

void UIGachaSubActorSpecialSlotCell::Show(UIGachaModel::ActorSpecialSubCellInfo& cell) {
    // Neighbours stand at different heights: cells 0, 2 and 4 at 10, cells 1 and 3 at 0.
    Root->At = {0, Index() % 2 ? 0.f : 10.f};
    ImageIllust->ShowIcon("ActorSubIllustAtlas", cell.Data->GetSubIllustName());
    Select->SetActive(cell.IsSelect);
    // The exchange stores the new hero and returns the one before, so the plate is set up only
    // when the cell gets another hero.
    if (std::exchange(_named, cell.Data) != cell.Data)
        GachaActorNameView->Setup(cell.Data->Element, TextTable::Get(cell.Data->Name));
}

// --- Weapons ---

void UIGachaSubWeaponView::Show(UIGachaModel::Showing& it, bool) {
    const EquipData* weapon = Service<GachaHelper>().GetPickupEquipData(*it.Banner.Value());
    if (!weapon) return;
    ImageEquipIcon->ShowIcon("EquipIconAtlas", weapon->IconSprite);
    // The icon needs only the weapon, but the texts and the tap also need the hero it belongs to.
    const ActorData* hero = Service<ActorTable>().FirstOfGroup(weapon->SpecialActorGroup);
    if (!hero) return;
    _weapon = weapon;
    ImageActorIllust->ShowIcon("ActorDotIllustAtlas", hero->GetDotIllustName());
    TextName->Set(TextTable::Get(weapon->Name));
    TextExplain->Set(Format(TextTable::Get("Gatcha_ExclusiveWeapon"), TextTable::Get(hero->Name)));
}

void UIGachaSubWeaponView::OnClickPickUp() {
    if (_weapon && TakesTaps()) PresentWeapon(*_weapon);
}

void UIGachaSubWeaponNormalView::Show(UIGachaModel::Showing&, bool) {
    const EquipTable& weapons = Service<EquipTable>();
    std::vector<CellInfo> cells;
    for (const int32_t group : HeroesOfTheArmoury) {
        const ActorData* hero = Service<ActorTable>().FirstOfGroup(group);
        // The first weapon made for this group is taken. A group that lacks its hero or its weapon
        // is left out, so there may be fewer cells than groups.
        const auto weapon = std::ranges::find(weapons, group, &EquipData::SpecialActorGroup);
        if (hero && weapon != weapons.end()) cells.push_back({hero, &*weapon});
    }
    _cellInfos = std::move(cells);
    _cellInfos.WhenTapped = [](CellInfo& cell) { PresentWeapon(*cell.Weapon); };
    ShowRows(_cellInfos, *SlotCells, Life(), {.Step = 0.08f}, eCells::Fixed);
}

void UIGachaSubWeaponNormalSlotCell::Show(UIGachaSubWeaponNormalView::CellInfo& cell) {
    ImageActorPortrait->ShowIcon("ActorPortraitAtlas", cell.Hero->DefaultSkinData->PortraitData->IconSprite);
    ImageWeapon->ShowIcon("EquipIconAtlas", cell.Weapon->IconSprite);
    TextName->Set(TextTable::Get(cell.Weapon->Name));
}
