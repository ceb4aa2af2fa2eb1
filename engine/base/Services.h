#pragma once

#include <functional>
#include <memory>
#include <typeinfo>
#include <utility>
#include <vector>

// Everything that lives as long as the application, one object a class. A class says what it needs in its
// constructor; the context makes that first, whatever the order of adding:
//
//     class SoundController { public: SoundController(AssetPool& assets, OptionController& options); };
//     services.Add<SoundController>();
//     Service<SoundController>().Play("SFX_Gacha1");
//
// Service<T>() is for tables, and for whoever is not made here: components, openings of screens, free functions.
class Services {
public:
    Services();
    ~Services();  // newest first
    Services(const Services&) = delete;
    static Services& Current();

    // Also found as each of the interfaces. Made when somebody needs it, at the latest by MakeAll.
    template <class T, class... Interfaces>
    void Add() {
        AddMaker<T, Interfaces...>([this] { return Make<T>(); });
    }
    template <class T, class... Interfaces>
    void Add(std::function<std::unique_ptr<T>()> make) {
        AddMaker<T, Interfaces...>(std::move(make));
    }
    // Somebody else's object.
    template <class T, class... Interfaces>
    void AddExisting(T& object) {
        Entry& entry = NewEntry(typeid(T));
        entry.Object = &object;
        Names<T, Interfaces...>(entry);
    }
    // For tests: who asks for the interface gets this object, whatever is added under that name later.
    template <class Interface>
    void StandIn(std::type_identity_t<Interface>& object) {
        AddExisting(object);
        _entries.back()->StandsIn = true;
    }

    template <class T>
    T& Get() {
        return *static_cast<T*>(Find(typeid(T), true));
    }
    // Nothing when it was never added.
    template <class T>
    T* Try() {
        return static_cast<T*>(Find(typeid(T), false));
    }
    void MakeAll();  // in the order of adding

    // Made from here without being kept: its constructor's parameters are found in this context.
    template <class T>
    std::unique_ptr<T> Make() {
        return MakeWith<T>(std::make_index_sequence<ParameterCount<T, 24>()>());
    }

private:
    // Becomes whatever service a constructor's parameter asks for.
    template <class Maker>
    struct Any {
        Services* From;
        template <class T>
            requires(!std::is_same_v<std::remove_cv_t<T>, Maker>)
        operator T&() const {  // NOLINT: the conversion is the point
            if constexpr (std::is_same_v<T, Services>)
                return *From;
            else
                return From->Get<T>();
        }
    };
    template <class T, size_t... I>
    static constexpr bool Takes(std::index_sequence<I...>) {
        return std::is_constructible_v<T, decltype((void)I, Any<T>{})...>;
    }
    template <class T, size_t Most>
    static constexpr size_t ParameterCount() {
        if constexpr (Takes<T>(std::make_index_sequence<Most>())) {
            return Most;
        } else {
            static_assert(Most > 0, "a constructor takes references to services only");
            return ParameterCount<T, Most - 1>();
        }
    }
    template <class T, size_t... I>
    std::unique_ptr<T> MakeWith(std::index_sequence<I...>) {
        return std::make_unique<T>(((void)I, Any<T>{this})...);
    }

    struct Entry {
        const std::type_info* Type;
        void* Object = nullptr;
        std::function<void*()> Make;
        std::function<void()> Delete;
        bool Making = false;
        bool StandsIn = false;
    };
    struct Name {
        const std::type_info* Type;
        Entry* Of;
        void* (*Cast)(void*);
    };

    template <class T, class... Interfaces, class Maker>
    void AddMaker(Maker make) {
        Entry& entry = NewEntry(typeid(T));
        entry.Make = [&entry, make = std::move(make)] {
            T* object = make().release();
            entry.Delete = [object] { delete object; };
            return static_cast<void*>(object);
        };
        Names<T, Interfaces...>(entry);
    }
    template <class T, class... Interfaces>
    void Names(Entry& entry) {
        AddName({&typeid(T), &entry, [](void* object) { return object; }});
        (AddName({&typeid(Interfaces), &entry,
                  [](void* object) -> void* { return static_cast<Interfaces*>(static_cast<T*>(object)); }}),
         ...);
    }
    Entry& NewEntry(const std::type_info& type);
    void AddName(Name name);
    void* Find(const std::type_info& type, bool must);
    void* Object(Entry& entry);

    std::vector<std::unique_ptr<Entry>> _entries;
    std::vector<Name> _names;  // sorted by type
    std::vector<Entry*> _made;
};

template <class T>
T& Service() {
    return Services::Current().Get<T>();
}
