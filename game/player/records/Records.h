#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <memory>
#include <vector>

// Records of one kind by their key. Open screens hold records while replies change the account: they are shared,
// and one that stays in the account stays the same object.
template <class Key, class Record>
using Records = std::map<Key, std::shared_ptr<Record>>;

// The value of a key; a new one (nothing, 0) when there is none.
template <class Map>
typename Map::mapped_type ValueOf(const Map& map, const typename Map::key_type& key) {
    const auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type() : found->second;
}

// The same for large values: a pointer to it, or nothing.
template <class Map>
const typename Map::mapped_type* FindIn(const Map& map, const typename Map::key_type& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

// Things that are only owned or not, such as titles, are lists of their rows' indexes.
inline bool IsListed(const std::vector<int32_t>& list, int32_t index) {
    return std::ranges::find(list, index) != list.end();
}
// False when it was there already.
inline bool ListOnce(std::vector<int32_t>& list, int32_t index) {
    if (IsListed(list, index)) return false;
    list.push_back(index);
    return true;
}
