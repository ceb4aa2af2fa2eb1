/*
 * Gathers what the program needs to run the gear screens and hands it over as one ScreenFamily.
 * One function names the component classes, a second adds the models to the services, and the
 * third lists the samples. GearScreens calls none of them itself; it passes them on for the holder
 * of the family to call. A new gear screen therefore has to be entered here in both lists, its
 * view with the components and its model with the services.
 */
#include "game/ui/screens/gear/GearScreens.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ExplainGetter.h"
#include "game/player/EventOnBoardingObserver.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/screens/gear/GearDetails.h"
#include "game/ui/screens/gear/GearSamples.h"
#include "game/ui/screens/gear/cards/UICardItemConvertView.h"
#include "game/ui/screens/gear/cards/UICardItemExceedView.h"
#include "game/ui/screens/gear/cards/UICardItemGradeUpView.h"
#include "game/ui/screens/gear/cards/UICardItemLevelUpView.h"
#include "game/ui/screens/gear/cards/UICardItemView.h"
#include "game/ui/screens/gear/equip/UICharacterInfoEquipView.h"
#include "game/ui/screens/gear/gems/UIEquipItemSelectGemView.h"
#include "game/ui/screens/gear/gems/UIGemItemLevelUpModel.h"
#include "game/ui/screens/gear/gems/UIGemItemView.h"
#include "game/ui/screens/gear/gems/UIGemSlotOpenView.h"
#include "game/ui/screens/gear/items/UIConsumeItemView.h"
#include "game/ui/screens/gear/items/UIRandomCardSelectView.h"
#include "game/ui/screens/gear/shared/UIWorkshop.h"
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpSelectMaterialView.h"
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpView.h"
#include "game/ui/screens/gear/weapons/UIEquipItemLevelUpModel.h"
#include "game/ui/screens/gear/weapons/UIEquipItemView.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"

namespace {

// Pairs each class with a text name. The names are plain strings that the compiler does not
// compare with the classes, so after renaming a class or copying a line, check that both halves
// still agree.
void AddGearComponents() {
    // Static, so the table outlives the call instead of lying on the stack. The cells and parts
    // inside a view are entered next to the views themselves, as with UICharacterInfoEquipView and
    // the UICharacterInfoEquipSlotCell found in its scroll view.
    static constexpr ComponentKind kinds[] = {
        KindOf<UICardSlotCell>("UICardSlotCell"),
        KindOf<UIWorkshop>("UIWorkshop"),
        KindOf<UILevelUpView>("UILevelUpView"),
        KindOf<UILevelUpResultView>("UILevelUpResultView"),
        KindOf<UICharacterInfoEquipView>("UICharacterInfoEquipView"),
        KindOf<UICharacterInfoEquipSlotCell>("UICharacterInfoEquipSlotCell"),
        KindOf<UIEquipGemLayoutGroup>("UIEquipGemLayoutGroup"),
        KindOf<UIEquipGemSlotCell>("UIEquipGemSlotCell"),
        KindOf<UIWeaponSheet>("UIWeaponSheet"),
        KindOf<UIEquipItemView>("UIEquipItemView"),
        KindOf<UIEquipItemGemSlotCell>("UIEquipItemGemSlotCell"),
        KindOf<UIEquipItemGradeUpView>("UIEquipItemGradeUpView"),
        KindOf<UIEquipItemGradeUpSlotCell>("UIEquipItemGradeUpSlotCell"),
        KindOf<UIEquipItemGradeUpResultView>("UIEquipItemGradeUpResultView"),
        KindOf<UIEquipItemGradeUpSelectMaterialView>("UIEquipItemGradeUpSelectMaterialView"),
        KindOf<UIEquipItemGradeUpSelectMaterialSlotCell>("UIEquipItemGradeUpSelectMaterialSlotCell"),
        KindOf<UIGemLine>("UIGemLine"),
        KindOf<UIGemItemView>("UIGemItemView"),
        KindOf<UIGemSlotOpenView>("UIGemSlotOpenView"),
        KindOf<UIEquipItemSelectGemView>("UIEquipItemSelectGemView"),
        KindOf<UIEquipItemSelectGemSlotCell>("UIEquipItemSelectGemSlotCell"),
        KindOf<UIEquipItemSelectGemTabSlotCell>("UIEquipItemSelectGemTabSlotCell"),
        KindOf<UICountPicker>("UICountPicker"),
        KindOf<UIGradedCard>("UIGradedCard"),
        KindOf<UICardItemOptionSlotCell>("UICardItemOptionSlotCell"),
        KindOf<UICardItemView>("UICardItemView"),
        KindOf<UICardItemLevelUpView>("UICardItemLevelUpView"),
        KindOf<UICardItemLevelUpResultView>("UICardItemLevelUpResultView"),
        KindOf<UICardItemGradeUpView>("UICardItemGradeUpView"),
        KindOf<UICardItemGradeUpResultView>("UICardItemGradeUpResultView"),
        KindOf<UICardItemExceedView>("UICardItemExceedView"),
        KindOf<UICardItemConvertView>("UICardItemConvertView"),
        KindOf<UIRandomCardSelectView>("UIRandomCardSelectView"),
        KindOf<UIRandomCardSelectSlotCell>("UIRandomCardSelectSlotCell"),
        KindOf<UIRandomCardSelectFilterView>("UIRandomCardSelectFilterView"),
        KindOf<UIConsumeItemView>("UIConsumeItemView"),
    };
    // Passes the whole table in one call, so a new component needs just a line above.
    AddComponentKinds(kinds);
}

// Adds the models by type, with no name and no arguments. The samples open their screens by these
// same types, so a model that is opened with ui.Open belongs in this list.
void AddGearModels(Services& services) {
    // Not one of the models that the samples open, but a service of its own beside them.
    services.Add<GearDetails>();
    services.Add<UICharacterInfoEquipModel>();
    services.Add<UIEquipItemModel>();
    services.Add<UIEquipItemLevelUpModel>();
    // A result is a model apart from the screen that leads to it, and needs its own entry. The
    // samples open it directly with a made-up result.
    services.Add<UIEquipItemLevelUpResultModel>();
    services.Add<UIEquipItemGradeUpModel>();
    // The picker opens on top of the grade-up screen when a material slot is tapped, and is
    // therefore added as a model too.
    services.Add<UIEquipItemGradeUpSelectMaterialModel>();
    services.Add<UIEquipItemGradeUpResultModel>();
    services.Add<UIEquipItemSelectGemModel>();
    services.Add<UIGemItemModel>();
    services.Add<UIGemItemLevelUpModel>();
    services.Add<UIGemItemLevelUpResultModel>();
    services.Add<UIGemSlotOpenModel>();
    services.Add<UICardItemModel>();
    services.Add<UICardItemLevelUpModel>();
    services.Add<UICardItemLevelUpResultModel>();
    services.Add<UICardItemGradeUpModel>();
    services.Add<UICardItemGradeUpResultModel>();
    services.Add<UICardItemExceedModel>();
    services.Add<UICardItemConvertModel>();
    services.Add<UIRandomCardSelectModel>();
    services.Add<UIRandomCardSelectFilterModel>();
    services.Add<UIConsumeItemModel>();
}

}  // namespace

// Stores the addresses of the three functions. Designated initializers must follow the order in
// which ScreenFamily declares its members, so a new one cannot simply go at the end.
ScreenFamily GearScreens() {
    return {.AddComponents = AddGearComponents, .AddModels = AddGearModels, .Samples = GearSamples};
}
