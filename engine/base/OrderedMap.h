#pragma once

#include <algorithm>
#include <utility>
#include <vector>

// A map that keeps the order in which its keys came, so that "the first" is the same in every run. For dozens of
// entries: it looks through them one by one.
template <class Key, class Value>
class OrderedMap {
public:
    using Entry = std::pair<Key, Value>;

    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }
    size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }

    // Pointers last until the next key comes or goes.
    const Value* Find(const Key& key) const {
        const auto entry = std::ranges::find(_entries, key, &Entry::first);
        return entry == _entries.end() ? nullptr : &entry->second;
    }
    Value* Find(const Key& key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }

    // A new key comes last.
    Value& operator[](const Key& key) {
        Value* found = Find(key);
        return found ? *found : _entries.emplace_back(key, Value()).second;
    }
    // The value keeps its place. False when the old key is missing or the new one belongs to another.
    bool Rekey(const Key& from, const Key& to) {
        const auto entry = std::ranges::find(_entries, from, &Entry::first);
        if (entry == _entries.end() || (to != from && Find(to))) return false;
        entry->first = to;
        return true;
    }
    bool Remove(const Key& key) {
        const auto entry = std::ranges::find(_entries, key, &Entry::first);
        if (entry == _entries.end()) return false;
        _entries.erase(entry);
        return true;
    }

private:
    std::vector<Entry> _entries;
};
