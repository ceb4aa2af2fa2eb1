#include "game/ui/screens/heroes/roster/UICharacterFilterModel.h"

#include "engine/base/Services.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTypes.h"
#include "game/ui/framework/cells/FilterChoices.h"

namespace {

template <class Enum>
FilterChoices ChoicesUpTo(Enum last) {
    FilterChoices choices;
    for (int32_t value = 0; value <= int32_t(last); value++) choices[value + 1] = GetTextKey(Enum(value));
    return choices;
}

}  // namespace

void UICharacterFilterModel::WhenOpenView(Showing& it) {
    FilterChoices classes;
    for (const ClassData& attended : Service<ClassTable>()) classes[attended.Index] = attended.Name;

    it.Filter = HeroFilter::Read(_settings);
    OfferChoices(it.Property, it.Filter.Property, ChoicesUpTo(eActorElement::Earth));
    OfferChoices(it.AttackType, it.Filter.AttackType, ChoicesUpTo(eAttackType::Magical));
    OfferChoices(
        it.Get, it.Filter.Get,
        {{HeroFilter::Owned, "UI_CharacterFilter_Owned"}, {HeroFilter::Owned + 1, "UI_CharacterFilter_NotOwned"}});
    OfferChoices(it.Class, it.Filter.Class, std::move(classes));
}
