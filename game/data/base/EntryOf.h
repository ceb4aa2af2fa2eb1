#pragma once

#include <cstddef>

// What stands in a list for a value of an enumeration that counts from 0.
template <class T, size_t Count, class Enum>
T EntryOf(const T (&list)[Count], Enum value, T otherwise = {}) {
    const auto index = size_t(value);
    return index < Count ? list[index] : otherwise;
}
