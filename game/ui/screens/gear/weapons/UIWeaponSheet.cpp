/*
 * Fills the sheet from two rows. Name, type, owner, level and power come from the weapon itself,
 * while grade and options come from the row on show, so browsing grades changes only the latter.
 */
#include "game/ui/screens/gear/weapons/UIWeaponSheet.h"

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/GearTables.h"
#include "game/ui/screens/gear/shared/GearRules.h"
#include "game/ui/screens/gear/shared/GearTexts.h"

void UIWeaponSheet::Setup(const EquipInfo& weapon, const EquipData& showGrade) {
    const EquipData& row = *weapon.Data;
    EquipSlotCell->Setup(Thing(&row));
    TextLevel->Set(LevelText(weapon.Level));
    TextName->SetKey(row.Name);
    TextType->SetKey(GetTextKey(row.WeaponType));
    ImageType->Tint = GetColor(row.WeaponType);
    TextBP->Set(PowerText(weapon.GetBattlePoint()));
    const ActorData* owner = OwnerOf(row);
    // A weapon without an owner hides this part, and its portrait is then left alone.
    RectTOwner->SetActive(owner);
    if (owner) ImageDotIlust->ShowIcon("ActorPortraitAtlas", owner->Portrait);

    TextGrade->SetKey(GetTextKey(showGrade.Grade));
    ImageGrade->Tint = GetColor(showGrade.Grade);
    // Uses the weapon's present level with the grade on show, so a weapon at level 20 is described
    // at level 20 in each grade.
    TextBaseOption->Set(Service<ExplainGetter>().Get(showGrade, weapon.Level));
    // An ordinary weapon draws its option when somebody gets it.
    if (weapon.GetEquipSkillEffectGroup() == 0)
        TextWeaponOption->SetKey("UI_Equip_Weapon_Common_RandomOption");
    else
        TextWeaponOption->Set(WeaponOptionText(weapon, showGrade));
}
