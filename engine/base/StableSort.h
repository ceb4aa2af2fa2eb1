#pragma once

#include <algorithm>
#include <functional>
#include <numeric>
#include <vector>

// Sorts by a key and keeps equal ones in their order. (That of the standard library warns with our compiler.)
//
//     StableSort(rows, &Row::Score, std::greater());
template <class T, class Before = std::less<>>
void StableSort(std::vector<T>& values, auto key, Before before = {}) {
    std::vector<size_t> order(values.size());
    std::iota(order.begin(), order.end(), size_t(0));
    std::ranges::sort(order, [&](size_t left, size_t right) {
        const auto& one = std::invoke(key, values[left]);
        const auto& other = std::invoke(key, values[right]);
        return before(one, other) || (!before(other, one) && left < right);
    });
    std::vector<T> sorted;
    sorted.reserve(values.size());
    for (const size_t index : order) sorted.push_back(std::move(values[index]));
    values = std::move(sorted);
}
