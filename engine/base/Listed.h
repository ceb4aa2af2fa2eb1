#pragma once

#include <functional>
#include <string>

// "A, B, C", for a message that says what there is.
template <class Things, class Name = std::identity>
std::string Listed(Things&& things, Name nameOf = {}) {
    std::string list;
    for (const auto& thing : things) {
        if (!list.empty()) list += ", ";
        list += std::invoke(nameOf, thing);
    }
    return list;
}
