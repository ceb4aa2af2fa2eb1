/*
 * Keeps a tree of objects as linked lists of children and components, and leads each object from
 * its making to its burial. Twin makes a detached copy, Enter hangs it under a parent and creates
 * its components, SettleTree spreads a change of the active state, and Destroy marks, tells and
 * buries. Attach and Detach also mark placements dirty, and World works them out again when asked.
 * Since a component may change the tree when it is told something, the objects get their new state
 * first and the components are then told from a list.
 */
#include "engine/scene/SceneObject.h"

#include <cassert>
#include <cmath>
#include <unordered_set>

#include "engine/scene/Stage.h"

namespace {

// Thousands of copies share their names.
const std::string* SharedName(std::string_view name) {
    // Nothing is erased, and a set's elements keep their address when it grows, so the pointers
    // handed out stay good.
    static std::unordered_set<std::string> names;
    return &*names.emplace(name).first;
}

// A list of components that are about to be told something. Whoever is told may cause others, so the memory is
// handed from one list to the next and nothing is allocated once a scene runs.
struct ComponentList : std::vector<Component*> {
    ComponentList() {
        if (!Spare.empty()) {
            swap(Spare.back());
            Spare.pop_back();
        }
    }
    ~ComponentList() {
        // Clearing keeps the capacity, which is what the next list wants. Nested lists each take a
        // buffer of their own.
        clear();
        Spare.push_back(std::move(*this));
    }
    static inline std::vector<std::vector<Component*>> Spare;
};

Matrix PlacementOf(Vec3 position, Quat q, Vec3 scale) {
    if (q.X == 0 && q.Y == 0) {  // nearly everything turns only in the plane
        // Z and W are the sine and cosine of half the angle. A quarter turn has both near 0.707,
        // which gives cos 0 and sin 1.
        const float cos = 1 - 2 * q.Z * q.Z, sin = 2 * q.W * q.Z;
        return {{cos * scale.X, sin * scale.X, 0}, {-sin * scale.Y, cos * scale.Y, 0}, {0, 0, scale.Z}, position};
    }
    const float xx = 2 * q.X * q.X, yy = 2 * q.Y * q.Y, zz = 2 * q.Z * q.Z;
    const float xy = 2 * q.X * q.Y, xz = 2 * q.X * q.Z, yz = 2 * q.Y * q.Z;
    const float wx = 2 * q.W * q.X, wy = 2 * q.W * q.Y, wz = 2 * q.W * q.Z;
    return {Vec3{1 - yy - zz, xy + wz, xz - wy} * scale.X, Vec3{xy - wz, 1 - xx - zz, yz + wx} * scale.Y,
            Vec3{xz + wy, yz - wx, 1 - xx - yy} * scale.Z, position};
}

Vec3 Divide(Vec3 a, Vec3 b) {
    // A parent flattened to 0 on an axis has no inverse there; 0 keeps infinities out of the
    // placement.
    const auto one = [](float x, float y) { return y == 0 ? 0 : x / y; };
    return {one(a.X, b.X), one(a.Y, b.Y), one(a.Z, b.Z)};
}

}  // namespace

SceneObject::SceneObject(std::string_view name, Kind kind) : _name(SharedName(name)), _kind(kind) {}

SceneObject::SceneObject(const SceneObject& original, Kind kind)
    : Layer(original.Layer),
      _name(original._name),
      _position(original._position),
      _scale(original._scale),
      _rotation(original._rotation),
      _activeSelf(original._activeSelf),
      _kind(kind) {}

// Does not unlink the object from its parent, so it has to be detached before it is deleted, as
// Destroy does.
SceneObject::~SceneObject() {
    while (_firstChild) delete std::exchange(_firstChild, _firstChild->_next);
    while (_components) delete std::exchange(_components, _components->_next);
}

SceneObject& SceneObject::AddChild(std::string_view name) {
    // The child takes its parent's kind, so what is added to a template stays part of the
    // template.
    auto* child = new SceneObject(name, _kind);
    child->Layer = Layer;
    child->Enter(*this);
    return *child;
}

template <class Visit>
void SceneObject::EachBelow(Visit&& visit) const {
    // The walk follows the live links, so a visitor must not add, move or remove objects.
    visit(const_cast<SceneObject&>(*this));
    for (const SceneObject& child : Children()) child.EachBelow(visit);
}

void SceneObject::SetName(std::string_view name) { _name = SharedName(name); }

std::string SceneObject::Path() const { return _parent ? _parent->Path() + "/" + Name() : Name(); }

// --- The tree ---

void SceneObject::Attach(SceneObject* parent) {
    _parent = parent;
    _previous = parent->_lastChild;
    (_previous ? _previous->_next : parent->_firstChild) = this;
    parent->_lastChild = this;
    Dirty();
}

void SceneObject::Detach() {
    if (!_parent) return;
    (_previous ? _previous->_next : _parent->_firstChild) = _next;
    (_next ? _next->_previous : _parent->_lastChild) = _previous;
    // The active state is left as it was; callers that change the parent for good settle it
    // afterwards.
    _parent = _next = _previous = nullptr;
    Dirty();
}

void SceneObject::SetParent(SceneObject* parent, KeepPlace keep) {
    if (_destroyed) return;
    if (!parent) parent = &Stage::Current().Scene();
    // Nothing may live on below a destroyed parent, so the object is destroyed as well.
    if (parent->_destroyed) return Destroy();
    // Starts at the new parent itself, so hanging an object under itself is caught too. With
    // asserts off the call still returns, leaving the tree unchanged.
    for (const SceneObject* above = parent; above; above = above->_parent)
        if (above == this) return assert(!"an object cannot hang below itself");
    // Read before Detach, since the world values depend on the old parent.
    const Vec3 position = Position(), scale = Scale();
    const Quat rotation = Rotation();
    Detach();
    Attach(parent);
    if (keep == KeepPlace::World) {
        // A world scale of 6 under a parent of scale 3 becomes a local scale of 2.
        SetLocalScale(Divide(scale, parent->Scale()));
        SetRotation(rotation);
        SetPosition(position);
    }
    // Settled once, after both steps, so a move between two active parents tells no component
    // anything.
    SettleTree();
}

int SceneObject::Index() const {
    int index = 0;
    for (const SceneObject* before = _previous; before; before = before->_previous) index++;
    return index;
}

void SceneObject::SetIndex(int index) {
    if (!_parent) return;
    SceneObject* parent = _parent;
    // Taken out first, so the index counts only the others: in A B C, moving A to 1 finds C among
    // B C and gives B A C.
    Detach();
    SceneObject* after = parent->Child(index);
    if (!after) return Attach(parent);
    _parent = parent;
    _next = after;
    _previous = after->_previous;
    (_previous ? _previous->_next : parent->_firstChild) = this;
    after->_previous = this;
    Dirty();
}

std::vector<Ref<SceneObject>> SceneObject::ChildRefs() const {
    std::vector<Ref<SceneObject>> refs;
    for (SceneObject& child : Children()) refs.emplace_back(child);
    return refs;
}

int SceneObject::ChildCount() const {
    int count = 0;
    for (SceneObject* child = _firstChild; child; child = child->_next) count++;
    return count;
}

SceneObject* SceneObject::Child(int index) const {
    // An index of 0 or less gives the first child, one beyond the end gives null.
    SceneObject* child = _firstChild;
    while (child && index-- > 0) child = child->_next;
    return child;
}

SceneObject* SceneObject::Find(std::string_view path) const {
    const size_t slash = path.rfind('/');
    const auto name = slash == path.npos ? path : path.substr(slash + 1);
    // Depth first: everything below a child is searched before its next sibling.
    for (SceneObject& child : Children()) {
        if (child.Name() == name) {
            if (slash == path.npos) return &child;
            const std::string full = "/" + child.Path();
            // The slash on both sides makes whole names match: "Header/Close" fits
            // ".../Header/Close" but not ".../SubHeader/Close". The full path starts at the root,
            // so the given one may also name objects above this one.
            if (full.ends_with("/" + std::string(path))) return &child;
        }
        if (SceneObject* found = child.Find(path)) return found;
    }
    return nullptr;
}

// --- Active ---

void SceneObject::SetActive(bool active) {
    if (_activeSelf == active) return;
    _activeSelf = active;
    SettleTree();
}

void SceneObject::MarkActive(std::vector<Component*>& changed) {
    const bool active = _activeSelf && !_destroyed && _kind == Kind::Living && _parent && _parent->_activeInTree;
    // What lies below depends on this object's state alone, so an unchanged state ends the walk
    // here.
    if (active == _activeInTree) return;
    _activeInTree = active;
    EachComponent([&](Component& component) { changed.push_back(&component); });
    for (SceneObject& child : Children()) child.MarkActive(changed);
}

// First every object knows its new state, then components hear of it. What they destroy meanwhile stays in memory
// until the frame ends.
void SceneObject::SettleTree() {
    ComponentList changed;
    MarkActive(changed);
    for (Component* component : changed) component->Settle();
}

void SceneObject::SetLayerBelow(int layer) {
    Layer = layer;
    for (SceneObject& child : Children()) child.SetLayerBelow(layer);
}

// --- Placement ---

void SceneObject::Dirty() {
    if (_dirty) return;  // then everything below is, too
    _dirty = true;
    for (SceneObject& child : Children()) child.Dirty();
}

const Matrix& SceneObject::World() const {
    if (_dirty) {
        // Placing an object places its parents first, save for the scene. So below the scene no
        // clean object has a dirty parent, and Dirty may stop at the first dirty one.
        _world = PlacementOf(_position, _rotation, _scale);
        // Most things of a battle stand right in the scene, which is never placed.
        if (_parent && !(_parent->_activeInTree && !_parent->_parent)) _world = _parent->World() * _world;
        _dirty = false;
    }
    return _world;
}

void SceneObject::SetLocalPosition(Vec3 position) {
    if (_position == position) return;
    _position = position;
    Dirty();
}
void SceneObject::SetLocalRotation(Quat rotation) {
    if (_rotation == rotation) return;
    _rotation = rotation;
    Dirty();
}
void SceneObject::SetMirrored(bool mirrored) {
    // Sets the sign instead of flipping it, so a repeated call changes nothing: 2 becomes -2 and
    // stays -2 until false makes it 2 again.
    SetLocalScale({std::copysign(_scale.X, mirrored ? -1.f : 1.f), _scale.Y, _scale.Z});
}

void SceneObject::SetLocalScale(Vec3 scale) {
    if (_scale == scale) return;
    _scale = scale;
    Dirty();
}

Quat SceneObject::Rotation() const { return _parent ? _parent->Rotation() * _rotation : _rotation; }
Vec3 SceneObject::Scale() const { return _parent ? _parent->Scale() * _scale : _scale; }
void SceneObject::SetPosition(Vec3 position) { SetLocalPosition(_parent ? _parent->ToLocal(position) : position); }
void SceneObject::SetRotation(Quat rotation) {
    // Undoes the parent's turn, so that Rotation, which multiplies by it again, gives back the
    // asked value.
    SetLocalRotation(_parent ? _parent->Rotation().Inverse() * rotation : rotation);
}

// --- Components ---

void SceneObject::Append(std::unique_ptr<Component> component, const ComponentKind& kind) {
    // Owner and kind are set before the component is linked in or told anything. It goes to the
    // end, so components keep the order in which they were added.
    component->_object = this;
    component->_kind = &kind;
    Component** last = &_components;
    while (*last) last = &(*last)->_next;
    *last = component.release();
}

Component& SceneObject::Add(const ComponentKind& kind) {
    auto made = kind.Make();
    Component& component = *made;
    Append(std::move(made), kind);
    // The caller still gets a component to work with, but it is never created and every Ref to it
    // reads as empty.
    if (_destroyed) {
        component._destroyed = true;
        component.Forget();
    } else if (_kind == Kind::Living) {
        component.Create();
        component.Settle();
    }
    return component;
}

// --- Life ---

Scope& SceneObject::Life() {
    if (!_life) {
        _life = std::make_unique<Scope>();
        // A scope first asked for after Destroy starts out ended, since Destroy could end only
        // those that existed then.
        if (_destroyed) _life->End();
    }
    return *_life;
}

SceneObject& SceneObject::Copy(SceneObject* parent) const {
    if (!parent) parent = &Stage::Current().Scene();
    // The parent's kind decides whether the copy lives. Fields are all filled before Enter, so
    // Create already sees them.
    SceneObject* copy = Twin(parent->_kind);
    copy->Enter(*parent);
    return *copy;
}

// All objects and components are made before any field is copied, so that references find their place in the copy.
SceneObject* SceneObject::Twin(Kind kind) const {
    SceneObject* copy = CopyTree(kind);
    // Copying a Ref field looks up the twin of its target; a target outside this tree has none,
    // and the Ref keeps pointing to the original.
    EachBelow([](SceneObject& object) {
        object.EachComponent(
            [](Component& it) { it._kind->Class().Copy(static_cast<Component*>(it._twin)->Whole(), it.Whole()); });
    });
    // A twin left behind would draw Refs of a later copy of some other tree into this one.
    EachBelow([](SceneObject& object) {
        object._twin = nullptr;
        object.EachComponent([](Component& it) { it._twin = nullptr; });
    });
    return copy;
}

SceneObject* SceneObject::CopyTree(Kind kind) const {
    auto* copy = new SceneObject(*this, kind);
    const_cast<SceneObject*>(this)->_twin = copy;
    // Remembers where the next component goes, so the list isn't walked anew for each.
    Component** last = &copy->_components;
    for (Component* it = _components; it; it = it->_next) {
        Component* component = it->_kind->Make().release();
        component->_object = copy;
        component->_kind = it->_kind;
        component->_enabled = it->_enabled;
        it->_twin = component;
        *last = component;
        last = &component->_next;
    }
    // Attached in the original's order, and without settling, because nothing in the copy is alive
    // yet.
    for (const SceneObject& child : Children()) child.CopyTree(kind)->Attach(copy);
    return copy;
}

// A new tree comes to life. Its components are listed first, since each may change the tree when it is told.
void SceneObject::Enter(SceneObject& parent) {
    Attach(&parent);
    if (_kind != Kind::Living) return;
    // Comes before any Create, so the components of such a tree are never brought to life.
    if (parent._destroyed) return Destroy();
    ComponentList components;
    EachBelow(
        [&](SceneObject& object) { object.EachComponent([&](Component& it) { components.push_back(&it); }); });
    for (Component* it : components) it->Create();
    SettleTree();
    for (Component* it : components) it->Settle();  // those whose object was switched while others were created
}

void SceneObject::Destroy() {
    if (_destroyed) return;
    // Leaves the tree first, so no search or walk from above meets it while its components are
    // told.
    Detach();
    if (_kind == Kind::OfTemplate) {
        delete this;
        return;
    }
    ComponentList components;
    std::vector<Scope*> lives;
    // The whole tree is marked before anyone is told, so a callback finds each Ref into it empty,
    // whichever part it asks for.
    EachBelow([&](SceneObject& object) {
        object._destroyed = true;
        object._activeInTree = false;
        object.Forget();
        if (object._life) lives.push_back(object._life.get());
        object.EachComponent([&](Component& it) {
            it._destroyed = true;
            it.Forget();
            components.push_back(&it);
        });
    });
    // The order matters to components: they settle first, then the objects' scopes end, then each
    // component's own scope just before its WhenDestroyed.
    for (Component* it : components) it->Settle();
    for (Scope* life : lives) life->End();
    for (Component* it : components) {
        if (it->_life) it->_life->End();
        if (it->_created) it->Tell(&Component::WhenDestroyed);
    }
    // Not deleted here, since a callback or task of this very tree may be what called Destroy.
    Stage::Current().Bury(*this);
}

void SceneObject::DestroyChildren() {
    // Walks Refs because destroying one child may destroy its siblings, whose Refs then read as
    // empty and are skipped.
    for (const auto& child : ChildRefs())
        if (child) child->Destroy();
}

bool SceneObject::Idle() const {
    // A scope that was never made counts as idle; one busy scope anywhere below keeps the whole
    // tree from being so.
    if (_life && !_life->Idle()) return false;
    for (const Component* it = _components; it; it = it->_next)
        if (it->_life && !it->_life->Idle()) return false;
    for (const SceneObject& child : Children())
        if (!child.Idle()) return false;
    return true;
}
