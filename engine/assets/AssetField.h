#pragma once

#include <memory>
#include <typeindex>

#include "engine/base/fields/Fields.h"

// Gives assets to the fields of templates and records that name them. What a file names is loaded before the file
// is read, so this never waits. The content builder puts its own in place, to check what files name.
class AssetFinder {
public:
    AssetFinder() : _outer(_current) { _current = this; }
    AssetFinder(const AssetFinder&) = delete;
    virtual ~AssetFinder() { _current = _outer; }

    // Nothing, and a fault, when there is no such asset.
    template <class T>
    static std::shared_ptr<T> Find(const std::string& address, FieldReader& reader) {
        if (!_current || address.empty()) return nullptr;
        return std::static_pointer_cast<T>(_current->FindNamed(typeid(T), address, reader));
    }

protected:
    virtual std::shared_ptr<void> FindNamed(std::type_index type, const std::string& address,
                                            FieldReader& reader) = 0;

private:
    static inline AssetFinder* _current = nullptr;
    AssetFinder* _outer;
};

// A field that holds a whole asset. Texts give its address.
template <class T>
class AssetField : public PlainField<std::shared_ptr<T>> {
public:
    static const FieldType& Get() {
        static const AssetField type;
        return type;
    }
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        *static_cast<std::shared_ptr<T>*>(field) = AssetFinder::Find<T>(from.Text(), reader);
    }
};
