#pragma once

#include <string_view>

#include "engine/base/Scripts.h"
#include "engine/base/Text.h"
#include "engine/base/fields/Enum.h"

// The rules for a player's name. The server applies them; the game knows them in order to explain a refusal.

inline constexpr int LongestNickName = 12;  // signs, of whatever script

ENUM(eNickNameFault, int32_t, None, Empty, TooLong, OtherScript, Refused)

inline eNickNameFault FaultOfNickName(std::string_view name) {
    constexpr size_t mostBytesOfASign = 4;
    constexpr std::string_view wideSpace = "\u3000";
    if (Trim(ReplaceText(std::string(name), wideSpace, "")).empty()) return eNickNameFault::Empty;
    if (CountSigns(name) > LongestNickName || name.size() > LongestNickName * mostBytesOfASign)
        return eNickNameFault::TooLong;
    // It is chosen once, and nobody would see it.
    return IsInKnownScripts(name) ? eNickNameFault::None : eNickNameFault::OtherScript;
}
