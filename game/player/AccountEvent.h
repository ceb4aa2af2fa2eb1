#pragma once

#include <algorithm>
#include <functional>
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

// Subscribers hear which records have changed. Who only draws them anew follows the event instead:
//
//     player.WhenChangeItemInfo.Follow(ItemTable::GOLD_INDEX, [this] { ShowGold(); }, scope);
template <class Key>
class RecordEvent : public ReactiveCommand<ChangedKeys<Key>>, public AccountEventBase {
public:
    // Runs now, and again whenever any record of the kind, or the one with that key, has changed.
    void Follow(std::function<void()> show, Scope& scope) {
        this->Subscribe([show](const auto&) { show(); }, scope);
        if (!scope.Ended()) show();
    }
    void Follow(Key key, std::function<void()> show, Scope& scope) {
        const auto showIfChanged = [key, show](const ChangedKeys<Key>& keys) {
            if (keys.Has(key)) show();
        };
        this->Subscribe(showIfChanged, scope);
        if (!scope.Ended()) show();
    }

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
    // Runs now, and again after each change.
    void Follow(std::function<void()> show, Scope& scope) {
        Subscribe(show, scope);
        if (!scope.Ended()) show();
    }

    void Tell() override { Execute(); }
};
