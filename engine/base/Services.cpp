/*
 * Turns a type into its one object, made on demand. Find looks the type up in the sorted names,
 * Object makes what is not there yet, and the constructor's parameters come back through Find, so
 * what a constructor asks for is listed in _made before its own object. The destructor takes _made
 * from the back; objects added as existing are not in it and stay their owner's.
 */
#include "engine/base/Services.h"

#include <algorithm>
#include <cassert>
#include <stdexcept>
#include <string>

namespace {
Services* current = nullptr;
}

Services::Services() {
    assert(!current && "one service context at a time");
    current = this;
}

Services::~Services() {
    // Current() works until the loop is through, so a destructor can still ask for services made
    // earlier.
    while (!_made.empty()) {
        Entry* entry = _made.back();
        _made.pop_back();
        entry->Delete();
        entry->Object = nullptr;
    }
    current = nullptr;
}

Services& Services::Current() {
    assert(current && "no service context");
    return *current;
}

Services::Entry& Services::NewEntry(const std::type_info& type) {
    // Each entry has its own allocation, as names, _made and the makers keep its address while the
    // vector grows.
    _entries.push_back(std::make_unique<Entry>(Entry{&type}));
    return *_entries.back();
}

void Services::AddName(Name name) {
    const auto place = std::ranges::lower_bound(
        _names, *name.Type, [](auto& a, auto& b) { return a.before(b); },
        [](const Name& it) -> const std::type_info& { return *it.Type; });
    if (place == _names.end() || *place->Type != *name.Type)
        _names.insert(place, name);
    else if (!place->Of->StandsIn)
        throw std::logic_error(std::string("added twice: ") + name.Type->name());
}

void* Services::Find(const std::type_info& type, bool must) {
    const auto place = std::ranges::lower_bound(
        _names, type, [](auto& a, auto& b) { return a.before(b); },
        [](const Name& it) -> const std::type_info& { return *it.Type; });
    if (place != _names.end() && *place->Type == type) {
        const Name name = *place;  // making it may add others
        return name.Cast(Object(*name.Of));
    }
    if (must) throw std::logic_error(std::string("nobody added the service ") + type.name());
    return nullptr;
}

void* Services::Object(Entry& entry) {
    if (entry.Object) return entry.Object;
    if (entry.Making) throw std::logic_error(std::string("needs itself to be made: ") + entry.Type->name());
    entry.Making = true;
    entry.Object = entry.Make();
    entry.Making = false;
    _made.push_back(&entry);
    return entry.Object;
}

void Services::MakeAll() {
    // By index, as a constructor may add entries and so move the vector's storage.
    for (size_t i = 0; i < _entries.size(); i++) Object(*_entries[i]);
}
