#pragma once

#include <iterator>
#include <string>
#include <vector>

#include "engine/base/math/Math.h"
#include "engine/scene/Component.h"

class Stage;

// What keeps its place when an object gets another parent.
enum class KeepPlace { World, Local };

// A node of the tree: a placement, an active mark, a layer and components. x points right, y up, z away from the
// viewer. The scene owns it; everyone else holds a Ref.
class SceneObject final : public Referable {
public:
    ~SceneObject() override;
    SceneObject& AddChild(std::string_view name);  // last

    const std::string& Name() const { return *_name; }
    void SetName(std::string_view name);
    std::string Path() const;  // for messages

    // --- The tree ---
    SceneObject* Parent() const { return _parent; }
    // Without a parent it stands in the present scene.
    void SetParent(SceneObject* parent, KeepPlace keep = KeepPlace::Local);
    int Index() const;         // among its brothers and sisters
    void SetIndex(int index);  // beyond the end is last
    void SetFirst() { SetIndex(0); }
    void SetLast() { SetIndex(1 << 30); }

    class ChildIterator {
    public:
        using value_type = SceneObject;
        using difference_type = std::ptrdiff_t;
        explicit ChildIterator(SceneObject* at = nullptr) : _at(at) {}
        SceneObject& operator*() const { return *_at; }
        ChildIterator& operator++() {
            _at = _at->_next;
            return *this;
        }
        ChildIterator operator++(int) {
            const auto old = *this;
            ++*this;
            return old;
        }
        bool operator==(const ChildIterator&) const = default;

    private:
        SceneObject* _at;
    };
    struct ChildList {
        SceneObject* First;
        ChildIterator begin() const { return ChildIterator(First); }
        ChildIterator end() const { return ChildIterator(); }
        bool empty() const { return !First; }
    };
    // Who adds or removes during a walk walks ChildRefs instead.
    ChildList Children() const { return {_firstChild}; }
    std::vector<Ref<SceneObject>> ChildRefs() const;
    int ChildCount() const;
    SceneObject* Child(int index) const;

    // --- Active, layer ---
    bool ActiveSelf() const { return _activeSelf; }
    bool ActiveInTree() const { return _activeInTree; }
    void SetActive(bool active);
    int Layer = 0;
    void SetLayerBelow(int layer);  // its own and that of everything below

    // --- Placement ---
    Vec3 LocalPosition() const { return _position; }
    Quat LocalRotation() const { return _rotation; }
    Vec3 LocalScale() const { return _scale; }
    Vec3 LocalEuler() const { return _rotation.ToEuler(); }
    void SetLocalPosition(Vec3 position);
    void SetLocalRotation(Quat rotation);
    void SetLocalScale(Vec3 scale);
    void SetMirrored(bool mirrored);  // left and right change places, or are as they were made
    void SetLocalEuler(Vec3 degrees) { SetLocalRotation(Quat::Euler(degrees)); }

    const Matrix& World() const;
    Vec3 Position() const { return World().Offset; }
    Quat Rotation() const;
    Vec3 Scale() const;  // as far as turned parents leave one
    void SetPosition(Vec3 position);
    void SetRotation(Quat rotation);
    Vec3 ToWorld(Vec3 local) const { return World().Point(local); }
    Vec3 ToLocal(Vec3 world) const { return World().Inverse().Point(world); }

    // --- Components ---
    template <class T>
    T& Add();
    Component& Add(const ComponentKind& kind);
    template <class T>
    T* Get() const;  // by class, base or interface
    template <class T>
    std::vector<T*> GetAll() const;
    template <class T>
    T* GetBelow() const;  // itself first, inactive ones too, in tree order
    template <class T>
    std::vector<T*> GetAllBelow() const;
    template <class T>
    T* GetAbove() const;                             // itself first
    SceneObject* Find(std::string_view name) const;  // below it, a name or a path that ends in it

    template <class Visit>
    void EachComponent(Visit&& visit) const {
        for (Component* it = _components; it; it = it->_next) visit(*it);
    }

    // --- Life ---
    // A copy of it and everything below, with references inside the tree pointing into the copy. It lies under the
    // given parent (none: the present scene) with the same local placement, and is as active as its original.
    SceneObject& Copy(SceneObject* parent) const;
    // Gone at once for every search and Ref; the memory stays until its tasks are through.
    void Destroy();
    void DestroyChildren();
    bool Destroyed() const { return _destroyed; }
    Scope& Life();

private:
    friend class Stage;
    friend class TemplateReader;

    // Things of a template are no living ones: nothing of them is created, enabled or found.
    enum class Kind : uint8_t { Living, OfTemplate };
    SceneObject(std::string_view name, Kind kind);
    SceneObject(const SceneObject& original, Kind kind);  // without components and children
    void Attach(SceneObject* parent);
    void Detach();
    void Dirty();
    void SettleTree();
    void MarkActive(std::vector<Component*>& changed);
    SceneObject* Twin(Kind kind) const;
    SceneObject* CopyTree(Kind kind) const;
    void Enter(SceneObject& parent);
    template <class Visit>
    void EachBelow(Visit&& visit) const;  // itself first
    void Append(std::unique_ptr<Component> component, const ComponentKind& kind);
    bool Idle() const;

    const std::string* _name;
    SceneObject* _parent = nullptr;
    SceneObject* _firstChild = nullptr;
    SceneObject* _lastChild = nullptr;
    SceneObject* _next = nullptr;
    SceneObject* _previous = nullptr;
    Component* _components = nullptr;
    std::unique_ptr<Scope> _life;
    Vec3 _position, _scale{1, 1, 1};
    Quat _rotation;
    mutable Matrix _world;
    mutable bool _dirty = true;
    bool _activeSelf = true, _activeInTree = false, _destroyed = false;
    Kind _kind;
};

// --- Templates of the above ---

template <class T>
T& SceneObject::Add() {
    static const ComponentKind kind = KindOf<T>("");
    return static_cast<T&>(Add(kind));
}

template <class T>
T* SceneObject::Get() const {
    for (Component* it = _components; it; it = it->_next)
        if (auto* found = ComponentAs<T>(*it)) return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAll() const {
    std::vector<T*> all;
    for (Component* it = _components; it; it = it->_next)
        if (auto* found = ComponentAs<T>(*it)) all.push_back(found);
    return all;
}

template <class T>
T* SceneObject::GetBelow() const {
    if (T* found = Get<T>()) return found;
    for (const SceneObject& child : Children())
        if (T* found = child.GetBelow<T>()) return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAllBelow() const {
    auto all = GetAll<T>();
    for (const SceneObject& child : Children()) {
        const auto below = child.GetAllBelow<T>();
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

template <class T>
T* SceneObject::GetAbove() const {
    for (const SceneObject* at = this; at; at = at->_parent)
        if (T* found = at->Get<T>()) return found;
    return nullptr;
}

template <class T>
T* Component::Get() const {
    return _object->Get<T>();
}

template <class T>
class RefFieldOf final : public RefField {
public:
    bool Set(void* field, SceneObject& target) const override {
        if constexpr (std::is_same_v<T, SceneObject>)
            *static_cast<Ref<T>*>(field) = target;
        else if (T* found = target.Get<T>())
            *static_cast<Ref<T>*>(field) = found;
        else
            return false;
        return true;
    }
    bool IsSet(const void* field) const override { return bool(*static_cast<const Ref<T>*>(field)); }
    void Copy(void* to, const void* from) const override {
        *static_cast<Ref<T>*>(to) = static_cast<const Ref<T>*>(from)->InCopy();
    }
    SceneObject* ObjectOf(const void* field) const override {
        T* target = static_cast<const Ref<T>*>(field)->Get();
        if constexpr (std::is_same_v<T, SceneObject>)
            return target;
        else
            return target ? &dynamic_cast<Component*>(target)->Object() : nullptr;
    }
};

template <class T>
const FieldType& TypeOfField<Ref<T>>::Get() {
    static const RefFieldOf<T> type;
    return type;
}
