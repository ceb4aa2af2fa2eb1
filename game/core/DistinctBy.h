#pragma once

#include <functional>
#include <ranges>
#include <set>
#include <vector>

// The first of each key, in the order of the list: DistinctBy(cards, &CardData::Group).
template <std::ranges::input_range List, class KeyOf>
auto DistinctBy(const List& list, KeyOf keyOf) {
    using Item = std::ranges::range_value_t<List>;
    std::vector<Item> firsts;
    std::set<std::decay_t<std::invoke_result_t<KeyOf, const Item&>>> seen;
    for (const auto& item : list)
        if (seen.insert(std::invoke(keyOf, item)).second) firsts.push_back(item);
    return firsts;
}
