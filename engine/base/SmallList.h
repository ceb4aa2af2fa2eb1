/*
 * Keeps its elements in an array inside the object until that is full, then in heap memory, four
 * times as large at each step. _items points to whichever is in use, and all access goes through
 * it. Removing shifts the rest down and lowers the size; heap memory is given back when the list
 * grows again or is destroyed.
 */
#pragma once

#include <algorithm>
#include <cassert>
#include <initializer_list>
#include <memory>
#include <type_traits>
#include <utility>

// A list of plain values with room for so many inside: it allocates only when it grows beyond that. For snapshots
// and for what is made anew many times a frame.
template <class T, size_t Room>
class SmallList {
    // This also means a destructor that does nothing, so elements can be dropped by lowering
    // _size.
    static_assert(std::is_trivially_copyable_v<T>);

public:
    using value_type = T;

    SmallList() {}  // not defaulted, so that the room is never filled with zeros
    SmallList(std::initializer_list<T> items) { Append(items); }
    // Element by element into its own room: a copied _items could point into the other list.
    SmallList(const SmallList& other) { Append(other); }
    SmallList& operator=(const SmallList& other) {
        // Otherwise clear would empty the source as well.
        if (this == &other) return *this;
        clear();
        Append(other);
        return *this;
    }
    ~SmallList() { Free(); }

    template <class List>
    static SmallList Of(const List& items) {
        SmallList list;
        list.Append(items);
        return list;
    }

    T* data() { return _items; }
    const T* data() const { return _items; }
    T* begin() { return _items; }
    const T* begin() const { return _items; }
    T* end() { return _items + _size; }
    const T* end() const { return _items + _size; }
    size_t size() const { return _size; }
    bool empty() const { return _size == 0; }

    T& operator[](size_t index) { return const_cast<T&>(std::as_const(*this)[index]); }
    const T& operator[](size_t index) const {
        assert(index < _size);
        return _items[index];
    }
    const T& front() const { return (*this)[0]; }
    const T& back() const { return (*this)[_size - 1]; }

    // By value, so that an element of this same list survives the move to larger memory.
    void push_back(T item) {
        if (_size == _capacity) Grow();
        std::construct_at(_items + _size++, item);
    }
    template <class List>
    void Append(const List& items) {
        for (const auto& item : items) push_back(item);
    }
    T* erase(T* first, T* last) {
        // The copy ends at the new end: erasing places 1 and 2 of five moves two elements down and
        // leaves a size of 3.
        _size = size_t(std::copy(last, end(), first) - _items);
        return first;
    }
    T* erase(T* place) { return erase(place, place + 1); }
    template <class Test>
    void RemoveIf(Test test) {
        erase(std::remove_if(begin(), end(), test), end());
    }
    void KeepFirst(size_t count) { _size = std::min(_size, count); }
    void clear() { _size = 0; }  // keeps its memory

private:
    void Grow() {
        T* larger = std::allocator<T>().allocate(_capacity * 4);
        std::uninitialized_copy(begin(), end(), larger);
        // Before _capacity changes, since deallocate must be given the count that was allocated.
        Free();
        _items = larger;
        _capacity *= 4;
    }
    void Free() {
        if (_items != _inside) std::allocator<T>().deallocate(_items, _capacity);
    }

    T* _items = _inside;
    size_t _size = 0, _capacity = Room;
    // In a union the array is not constructed along with the list; push_back begins the life of
    // each element.
    union {
        T _inside[Room];
    };
};
