/*
 * Fills the filter popup as it opens. The saved filter is read into the Showing, and each of the
 * four groups of rows is then set up with its choices and the filter field that belongs to it.
 */
#include "game/ui/screens/heroes/roster/UICharacterFilterModel.h"

#include "engine/base/Services.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTypes.h"
#include "game/ui/framework/cells/FilterChoices.h"

namespace {

// Their pictures are named after what they choose.
template <class Enum>
FilterChoices ChoicesOf(std::string_view icons) {
    FilterChoices choices;
    // Keys are the enum's value plus one: value 0 gets key 1, and key 0 isn't used.
    for (int32_t value = 0; value < int32_t(EnumCount<Enum>); value++)
        choices[value + 1] = {GetTextKey(Enum(value)), "UI", Format("{0}{1}", icons, EnumName(Enum(value)))};
    return choices;
}

}  // namespace

void UICharacterFilterModel::WhenOpenView(Showing& it) {
    FilterChoices classes;
    // Classes are keyed by their table index as it is, without the shift that the enums get.
    for (const ClassData& attended : Service<ClassTable>())
        classes[attended.Index] = {attended.Name, "ClassIconAtlas", attended.IconSprite};

    // Has to come before the offers, which are handed the fields of this filter.
    it.Filter = HeroFilter::Read(_settings);
    OfferChoices(it.Property, it.Filter.Property, ChoicesOf<eActorElement>("Element"));
    OfferChoices(it.AttackType, it.Filter.AttackType, ChoicesOf<eAttackType>("Attack"));
    OfferChoices(it.Get, it.Filter.Get,
                 {{HeroFilter::Owned, {"UI_CharacterFilter_Owned", "UI", "MarkDone"}},
                  {HeroFilter::Owned + 1, {"UI_CharacterFilter_NotOwned", "UI", "Lock"}}});
    OfferChoices(it.Class, it.Filter.Class, std::move(classes));
}
