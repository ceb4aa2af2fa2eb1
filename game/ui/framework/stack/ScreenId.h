#pragma once

#include <algorithm>
#include <compare>
#include <string>

// The name of a screen, made of a literal by the compiler: ui.Open("UIMail"). Its model brings it, its template is
// called UIMailView. Who has only this can open, close and ask for a screen without knowing its class. A test
// finds each name in code that no model brings.
struct ScreenId {
    constexpr ScreenId() = default;  // none
    template <size_t Size>
    consteval ScreenId(const char (&name)[Size]) {  // NOLINT: a literal is one
        static_assert(Size <= sizeof Text);
        std::copy_n(name, Size, Text);
    }
    constexpr auto operator<=>(const ScreenId&) const = default;
    std::string Name() const { return Text; }

    char Text[40] = {};  // public, so that a template can be made for a screen
};
