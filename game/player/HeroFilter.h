#pragma once

#include <cstdint>

class LocalSettingsController;
struct ActorData;

// Which heroes the roster lists. 0 lets all pass; the numbers are those that the device keeps.
struct HeroFilter {
    static constexpr int32_t Owned = 1;

    int32_t Property = 0;    // one more than the element
    int32_t AttackType = 0;  // one more than the type
    int32_t Get = 0;         // `Owned`; any other number: those that aren't
    int32_t Class = 0;       // the row of the class

    static HeroFilter Read(const LocalSettingsController& settings);
    void Save(LocalSettingsController& settings) const;

    bool Passes(const ActorData& hero, bool isOwned) const;
    bool operator==(const HeroFilter&) const = default;
};
