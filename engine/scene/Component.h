#pragma once

#include <memory>
#include <span>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/Scope.h"
#include "engine/scene/Ref.h"

struct ComponentKind;
class DrawPass;
class Painter;

// Something that a template's binding can tell a component to do, by name.
struct Operation {
    std::string_view Name;
    void (*Call)(Component& component, std::string_view argument);
};

// What an object does. It hears, in this order: created (also in inactive copies), enabled, started (once, before
// the first frame that shows it), each frame while it is active, disabled, destroyed. Any of these may create,
// switch and destroy whatever it likes.
class Component : public Referable {
public:
    ~Component() override;

    SceneObject& Object() const { return *_object; }
    const ComponentKind& Kind() const { return *_kind; }
    // From creation to destruction.
    Scope& Life();

    bool Enabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    // Enabled, and the object active in the tree.
    bool Active() const { return _active; }

    template <class T>
    T* Get() const;  // beside it, on the same object

    // The object that its field of this name refers to, for tutorials and tours; nothing when there is none.
    SceneObject* ReferredBy(std::string_view field) const;

    // What it shows, in each pass that sees the object's layer, as long as it is active.
    virtual void Draw(Painter&);
    // Before its object and all below are drawn, also while it is switched off itself: sets what holds for them.
    // False: this pass shows none of them.
    virtual bool Surround(DrawPass&);

    // True: a template that leaves one of its references empty has a fault, unless that field is Optional.
    virtual bool NeedsItsParts() const { return false; }
    // What bindings of templates may call.
    virtual std::span<const Operation> Operations() const { return {}; }
    const Operation* FindOperation(std::string_view name) const;

protected:
    Component() = default;
    virtual void WhenCreated() {}
    virtual void WhenEnabled() {}
    virtual void WhenStarted() {}
    // These two are called in every frame only for classes that have them.
    virtual void Update();
    virtual void LateUpdate();
    virtual void WhenDisabled() {}
    virtual void WhenDestroyed() {}

private:
    friend class DrawPass;
    friend class SceneObject;
    friend class Stage;
    friend class TemplateReader;
    void Settle();  // brings _active in line with what it should be
    void Tell(void (Component::*hook)());
    void Create();
    // Fields are counted from the start of the whole object, which need not begin with this base.
    void* Whole() { return dynamic_cast<void*>(this); }

    SceneObject* _object = nullptr;
    const ComponentKind* _kind = nullptr;
    Component* _next = nullptr;
    std::unique_ptr<Scope> _life;
    bool _enabled = true, _active = false, _started = false, _created = false, _destroyed = false;
    bool _draws = true, _surrounds = true;  // until the first call shows that its class doesn't
    LinkOf<Component> _updates{*this}, _lateUpdates{*this}, _starts{*this};
};

// A dynamic_cast that asks each class once. Searches mostly miss, and a miss walks through all bases.
template <class T>
T* ComponentAs(Component& component) {
    struct Answer {
        const std::type_info* Class;
        int32_t Offset;
        bool Is;
    };
    static thread_local Answer answers[64];  // two classes that share a place take turns
    const std::type_info* type = &typeid(component);
    Answer& answer = answers[uint64_t(reinterpret_cast<uintptr_t>(type)) * 0x9E3779B97F4A7C15 >> 58];
    char* const start = reinterpret_cast<char*>(&component);
    if (answer.Class != type) {
        const auto* found = reinterpret_cast<const char*>(dynamic_cast<T*>(&component));
        answer = {type, found ? int32_t(found - start) : 0, found != nullptr};
    }
    return answer.Is ? reinterpret_cast<T*>(start + answer.Offset) : nullptr;
}

// One class of components, as templates name it.
struct ComponentKind {
    std::string_view Name;
    std::unique_ptr<Component> (*Make)();
    const ClassFields& (*Class)();
};

template <class T>
constexpr ComponentKind KindOf(std::string_view name) {
    return {name, []() -> std::unique_ptr<Component> { return std::make_unique<T>(); }, &ClassOf<T>};
}

// All classes that templates can name. Each folder adds its own table, called by the composition root.
void AddComponentKinds(std::span<const ComponentKind> kinds);
const ComponentKind* FindComponentKind(std::string_view name);
std::vector<std::string_view> ComponentKindNames();

namespace detail {
double NumberOf(std::string_view argument);  // "true" is 1; what is no number is 0

template <class T, class Result>
void CallWith(Result (T::*method)(), Component& target, std::string_view) {
    (void)(dynamic_cast<T&>(target).*method)();
}
template <class T, class Result, class Argument>
void CallWith(Result (T::*method)(Argument), Component& target, std::string_view argument) {
    using Value = std::remove_cvref_t<Argument>;
    if constexpr (std::is_arithmetic_v<Value>)
        (void)(dynamic_cast<T&>(target).*method)(Value(NumberOf(argument)));
    else
        (void)(dynamic_cast<T&>(target).*method)(Value(argument));
}
}  // namespace detail

// A line of an operation table: Do<&UIView::OnClickEvent>("OnClickEvent"). The method takes nothing, a text or a
// number.
template <auto Method>
constexpr Operation Do(std::string_view name) {
    return {name,
            [](Component& target, std::string_view argument) { detail::CallWith(Method, target, argument); }};
}
