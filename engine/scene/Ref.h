#pragma once

#include <concepts>
#include <utility>

#include "engine/base/fields/Fields.h"

class SceneObject;
class Component;

// What a Ref can refer to: objects and components.
class Referable {
public:
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;

protected:
    Referable() = default;
    virtual ~Referable() { Forget(); }
    // From now on every Ref to it reads as empty, also one that is made later.
    void Forget();

private:
    friend class RefBase;
    friend class SceneObject;
    struct Mark {
        int Refs;
        bool Alive;
    };
    Mark* _mark = nullptr;       // made for the first Ref
    Referable* _twin = nullptr;  // its copy, while a tree is being copied
    static Mark _gone;
};

class RefBase {
public:
    explicit operator bool() const { return _mark && _mark->Alive; }

protected:
    RefBase() = default;
    explicit RefBase(Referable* target);
    RefBase(const RefBase& other) : _mark(other._mark) {
        if (_mark) _mark->Refs++;
    }
    RefBase(RefBase&& other) noexcept : _mark(std::exchange(other._mark, nullptr)) {}
    ~RefBase() { Drop(); }
    void Swap(RefBase& other) { std::swap(_mark, other._mark); }

    static Referable* Twin(Referable* original) { return original->_twin ? original->_twin : original; }
    [[noreturn]] static void ThrowEmpty(const char* use);

private:
    void Drop();
    Referable::Mark* _mark = nullptr;
};

// Refers to an object or a component and reads as empty once that is destroyed. Owns nothing. Reaching through
// an empty one throws, which ends that one callback or task with a line in the log.
template <class T>
class Ref : public RefBase {
public:
    Ref() = default;
    Ref(T* target) : RefBase(AsReferable(target)), _target(target) {}  // NOLINT: a pointer is a reference
    Ref(T& target) : Ref(&target) {}                                   // NOLINT
    Ref(const Ref&) = default;
    Ref(Ref&&) noexcept = default;
    Ref& operator=(Ref other) noexcept {
        Swap(other);
        std::swap(_target, other._target);
        return *this;
    }

    T* Get() const { return *this ? _target : nullptr; }
    T* operator->() const {
        if (!*this) ThrowEmpty(__PRETTY_FUNCTION__);
        return _target;
    }
    T& operator*() const { return *operator->(); }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }

    // For a copy of the tree that this one points into: the same place in the copy.
    Ref InCopy() const {
        T* target = Get();
        if (!target) return {};
        Referable* twin = Twin(AsReferable(target));
        if constexpr (requires { static_cast<T*>(twin); })
            return static_cast<T*>(twin);
        else
            return dynamic_cast<T*>(twin);
    }

private:
    static Referable* AsReferable(T* target) {
        if constexpr (std::derived_from<T, Referable>)
            return target;
        else
            return dynamic_cast<Referable*>(target);  // an interface that components fulfil
    }
    T* _target = nullptr;
};

// In templates: the name of an object of the same file, or a path that ends in it ("Header/ButtonClose"). What the
// file leaves out is found by the field's own name.
class RefField : public FieldType {
public:
    void Read(void* field, const Json& from, FieldReader& reader) const override;
    void Write(const void* field, Json& to) const override;
    // False when the object has nothing of the kind.
    virtual bool Set(void* field, SceneObject& target) const = 0;
    virtual bool IsSet(const void* field) const = 0;
    virtual SceneObject* ObjectOf(const void* field) const = 0;
};

template <class T>
struct TypeOfField<Ref<T>> {
    static const FieldType& Get();  // in SceneObject.h
};
