#pragma once

#include <cstdint>

class LocalSettingsController;
struct CardData;
struct CardInfo;

// Which cards the choice for a folder lists. Each of the three lets all through while it is 0.
struct CardFilter {
    static constexpr int32_t Yes = 1, No = 2;
    int32_t CardType = 0;   // an eCardType
    int32_t Get = 0;        // the player owns it
    int32_t FullGrade = 0;  // it needs no more copies

    static CardFilter Read(const LocalSettingsController& settings);
    void Save(LocalSettingsController& settings) const;
    bool Keeps(const CardData& card, const CardInfo* owned) const;
    bool operator==(const CardFilter&) const = default;
};
