#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/base/Reactive.h"

// The keys of all records of one kind that have changed, in order and each once.
template <class Key>
struct ChangedKeys : std::vector<Key> {
    bool Has(const Key& key) const { return std::ranges::binary_search(*this, key); }
};

// What a reply has changed is told when all of it is applied, each kind of record once.
class AccountEventBase {
public:
    virtual ~AccountEventBase() {}  // not defaulted, for the same reason as that of ITable
    virtual void Tell() = 0;
    bool IsDue = false;
};

// Subscribers hear which records have changed.
template <class Key>
class RecordEvent : public ReactiveCommand<ChangedKeys<Key>>, public AccountEventBase {
public:
    void Add(const Key& key) { _keys.push_back(key); }
    void Tell() override {
        auto keys = std::exchange(_keys, {});
        std::ranges::sort(keys);
        const auto twice = std::ranges::unique(keys);
        keys.erase(twice.begin(), twice.end());
        this->Execute(keys);
    }

private:
    ChangedKeys<Key> _keys;
};

// About things that have no key.
class AccountEvent : public ReactiveCommand<>, public AccountEventBase {
public:
    void Tell() override { Execute(); }
};
