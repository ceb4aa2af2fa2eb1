#pragma once

#include <algorithm>
#include <vector>

#include "engine/base/Reactive.h"

// A list that tells who comes, and then how many there are, after it has changed. Who has a const one can read and
// listen. Who calls out during a walk walks a Copy().
template <class T>
class ReactiveList {
public:
    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }
    size_t size() const { return _items.size(); }
    bool empty() const { return _items.empty(); }
    const T& operator[](size_t index) const { return _items[index]; }
    bool Contains(const T& item) const { return std::ranges::find(_items, item) != _items.end(); }
    std::vector<T> Copy() const { return _items; }

    const ReactiveCommand<T>& WhenAdded() const { return _added; }
    const ReactiveProperty<int>& Count() const { return _count; }

    void Add(T item) {
        _items.push_back(item);
        _added.Execute(item);
        _count = int(size());
    }
    // The first one that is equal.
    bool Remove(const T& item) {
        const auto place = std::ranges::find(_items, item);
        if (place == _items.end()) return false;
        _items.erase(place);
        _count = int(size());
        return true;
    }

private:
    std::vector<T> _items;
    ReactiveCommand<T> _added;
    ReactiveProperty<int> _count{0};
};

// One list, or one followed by another, as they are whenever it is read. It copies nothing.
template <class T>
class ListView {
public:
    ListView(const ReactiveList<T>& only) : _first(&only) {}  // NOLINT: it is one
    ListView(const ReactiveList<T>& first, const ReactiveList<T>& second) : _first(&first), _second(&second) {}

    struct Iterator {
        using value_type = T;
        using difference_type = std::ptrdiff_t;
        const ListView* Of = nullptr;
        size_t At = 0;
        const T& operator*() const { return (*Of)[At]; }
        Iterator& operator++() {
            At++;
            return *this;
        }
        Iterator operator++(int) { return {Of, At++}; }
        bool operator==(const Iterator&) const = default;
        bool operator==(std::default_sentinel_t) const { return At >= Of->size(); }
    };
    Iterator begin() const { return {this}; }
    std::default_sentinel_t end() const { return {}; }
    size_t size() const { return _first->size() + (_second ? _second->size() : 0); }
    bool empty() const { return size() == 0; }
    const T& operator[](size_t index) const {
        return index < _first->size() ? (*_first)[index] : (*_second)[index - _first->size()];
    }
    std::vector<T> Copy() const {
        std::vector<T> items = _first->Copy();
        if (_second) items.insert(items.end(), _second->begin(), _second->end());
        return items;
    }

private:
    const ReactiveList<T>*_first, *_second = nullptr;
};
