#include "game/ui/screens/heroes/roster/UICharacterFilterModel.h"

#include "engine/base/Services.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTypes.h"

namespace {

// The keys of their names, by the numbers that the filter keeps.
using FilterChoices = std::map<int32_t, std::string>;

template <class Enum>
FilterChoices ChoicesUpTo(Enum last) {
    FilterChoices choices;
    for (int32_t value = 0; value <= int32_t(last); value++) choices[value + 1] = GetTextKey(Enum(value));
    return choices;
}

void OfferChoices(Rows<TabRow>& rows, int32_t& chosen, FilterChoices choices) {
    choices[0] = "UI_CharacterFilter_All";
    std::vector<TabRow> buttons;
    for (const auto& [value, name] : choices) buttons.push_back({.Name = name, .IsSelect = value == chosen});
    rows = std::move(buttons);
    rows.WhenTapped = [&rows, &chosen, choices](const TabRow& row) {
        chosen = std::next(choices.begin(), &row - &rows[0])->first;
        rows.Select(row);
    };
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
