/*
 * Switches objects on and off so that a cell shows one element, one attack type, a row of stars or
 * the second skill of a weapon. The star overloads build on one another: the one for a hero picks
 * the numbers and the colour, the next one paints, and the plainest lights the stars. The weapon
 * cell also keeps its skill, so that a later tap can open the tooltip for it.
 */
#include "game/ui/framework/cells/SmallCells.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TextTable.h"
#include "game/player/records/ItemRecords.h"
#include "game/ui/framework/popups/UITooltipModel.h"

namespace {

// The count falls by one at each star and may pass zero, so zero or less hides the whole row and a
// count above the number of stars shows it whole.
void ShowFirst(SceneObject& stars, int count) {
    for (SceneObject& star : stars.Children()) star.SetActive(count-- > 0);
}
void Paint(SceneObject& stars, Color color) {
    for (SceneObject& star : stars.Children()) star.Get<UIImage>()->Tint = color;
}

}  // namespace

void UIElementSlotCell::Setup(eActorElement element) {
    Fire->SetActive(element == eActorElement::Fire);
    Water->SetActive(element == eActorElement::Water);
    Wind->SetActive(element == eActorElement::Wind);
    Earth->SetActive(element == eActorElement::Earth);
}

void UIAttackTypeSlotCell::Setup(eAttackType type) {
    Physics->SetActive(type == eAttackType::Physics);
    Magical->SetActive(type == eAttackType::Magical);
}

void UIGradeSlotCell::Setup(const ActorData& hero) {
    constexpr int stars = 5;
    const Color color = GetColor(hero.ActorRarity);
    // A hero of level 4 gets 3 full and 2 empty stars.
    Setup(stars, hero.Level - 1, color, color);
}

void UIGradeSlotCell::Setup(int max, int current) {
    ShowFirst(*Fills, current);
    ShowFirst(*Emptys, max - current);
}

void UIGradeSlotCell::Setup(int max, int current, Color emptyColor, Color fillColor) {
    Setup(max, current);
    Paint(*Emptys, emptyColor);
    Paint(*Fills, fillColor);
}

void UISpecialWeaponTemplateSlotCell::Setup(const EquipInfo* weapon) {
    // Kept before the early return below, so a cell filled again without a weapon forgets its old
    // skill and a tap on it opens nothing.
    _skill = weapon ? weapon->SpecialSkillData2 : nullptr;
    if (weapon) State->Setup(weapon->Data->Grade > eEquipGrade::Unique);
    Object().SetActive(weapon);
    if (!_skill) return;
    if (ImageSkill) ImageSkill->ShowIcon("SkillIconAtlas", _skill->IconSprite);
    if (TextSpecialSkillName)
        TextSpecialSkillName->Set(Format("Lv.{0} {1}", _skill->Level, TextTable::Get(_skill->Name)));
}

void UISpecialWeaponTemplateSlotCell::OnClickSlotCell() {
    if (_skill)
        Service<UIController>().Open<UITooltipModel>(Thing(SkillOfKind{_skill, eSkillType::WeaponSpecialSkill2}));
}

std::span<const Operation> UISpecialWeaponTemplateSlotCell::Operations() const {
    // Static, as the span handed out points into this array after the call has ended.
    static constexpr Operation operations[] = {
        Do<&UISpecialWeaponTemplateSlotCell::OnClickSlotCell>("OnClickSlotCell")};
    return operations;
}
