/*
 * Loads and stores the roster filter under four local settings and tests a hero against it; a hero
 * is listed only if it meets each criterion that isn't 0.
 */
#include "game/player/HeroFilter.h"

#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"

HeroFilter HeroFilter::Read(const LocalSettingsController& settings) {
    return {.Property = settings.GetValue(eLocalSettingType::CharacterFilterProperty, 0),
            .AttackType = settings.GetValue(eLocalSettingType::CharacterFilterAttackType, 0),
            .Get = settings.GetValue(eLocalSettingType::CharacterFilterGet, 0),
            .Class = settings.GetValue(eLocalSettingType::CharacterFilterClass, 0)};
}

void HeroFilter::Save(LocalSettingsController& settings) const {
    settings.Save(eLocalSettingType::CharacterFilterProperty, Property);
    settings.Save(eLocalSettingType::CharacterFilterAttackType, AttackType);
    settings.Save(eLocalSettingType::CharacterFilterGet, Get);
    settings.Save(eLocalSettingType::CharacterFilterClass, Class);
}

bool HeroFilter::Passes(const ActorData& hero, bool isOwned) const {
    // An element numbered 0 matches a Property of 1, which leaves 0 free to mean no choice.
    if (Property && int32_t(hero.Element) + 1 != Property) return false;
    if (AttackType && int32_t(hero.AttackType) + 1 != AttackType) return false;
    // With Get at 2 an owned hero fails, since its true differs from the false of 2 == Owned.
    if (Get && isOwned != (Get == Owned)) return false;
    return !Class || hero.ClassIndex == Class;
}
