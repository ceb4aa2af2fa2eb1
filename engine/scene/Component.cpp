/*
 * Takes components through their states and keeps the table of kinds that templates name. Settle
 * compares what _active should be with what it is, links the component into the current Stage's
 * lists or takes it out of them, and then calls the hook. Hooks run through Tell, which hands
 * their exceptions to ReportError.
 */
#include "engine/scene/Component.h"

#include <map>
#include <ranges>

#include "engine/base/Text.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Stage.h"

namespace {
std::map<std::string_view, const ComponentKind*>& Kinds() {
    static std::map<std::string_view, const ComponentKind*> kinds;
    return kinds;
}
}  // namespace

Component::~Component() = default;

Scope& Component::Life() {
    if (!_life) {
        _life = std::make_unique<Scope>();
        // Asked for only after destruction, the scope is handed out already ended.
        if (_destroyed) _life->End();
    }
    return *_life;
}

void Component::SetEnabled(bool enabled) {
    _enabled = enabled;
    Settle();
}

void Component::Settle() {
    const bool should = _enabled && _created && !_destroyed && _object->ActiveInTree();
    if (should == _active) return;
    // Set before the hook runs, as the hook may switch the component again and come back here.
    // That inner call then compares with the new state.
    _active = should;
    if (!_active) {
        _starts.Unlink();
        _updates.Unlink();
        _lateUpdates.Unlink();
        Tell(&Component::WhenDisabled);
        return;
    }
    Stage& stage = Stage::Current();
    // One that has not started yet waits in _starts and is not linked for updates here.
    if (_started) {
        stage._updates.Append(_updates);
        stage._lateUpdates.Append(_lateUpdates);
    } else {
        stage._starts.Append(_starts);
    }
    Tell(&Component::WhenEnabled);
}

void Component::Create() {
    if (_created || _destroyed) return;
    _created = true;
    Tell(&Component::WhenCreated);
}

SceneObject* Component::ReferredBy(std::string_view field) const {
    const FieldInfo* info = _kind->Class().Find(field);
    // An unknown name and a field that is no reference both end in nullptr.
    const auto* type = info ? dynamic_cast<const RefField*>(info->Type) : nullptr;
    return type ? type->ObjectOf(info->In(dynamic_cast<const void*>(this))) : nullptr;
}

const Operation* Component::FindOperation(std::string_view name) const {
    for (const Operation& operation : Operations())
        if (operation.Name == name) return &operation;
    return nullptr;
}

void Component::Tell(void (Component::*hook)()) {
    try {
        (this->*hook)();
    } catch (...) {
        ReportError(std::current_exception());
    }
}

// Whoever arrives here has no update of its own and is not asked again.
void Component::Update() { _updates.Unlink(); }
void Component::LateUpdate() { _lateUpdates.Unlink(); }
// Drawing has no link to take off, so a flag notes that this class has nothing to draw.
void Component::Draw(Painter&) { _draws = false; }
bool Component::Surround(DrawPass&) {
    _surrounds = false;
    return true;
}

void AddComponentKinds(std::span<const ComponentKind> kinds) {
    // The map keeps the address of the kind and a view of its name, so the table must outlive all
    // lookups. A later kind of the same name replaces the earlier one.
    for (const ComponentKind& kind : kinds) Kinds()[kind.Name] = &kind;
}

const ComponentKind* FindComponentKind(std::string_view name) {
    const auto it = Kinds().find(name);
    return it == Kinds().end() ? nullptr : it->second;
}

std::vector<std::string_view> ComponentKindNames() {
    const auto names = Kinds() | std::views::keys;
    return {names.begin(), names.end()};
}

double detail::NumberOf(std::string_view argument) {
    return argument == "true" ? 1 : ParseNumber<double>(argument).value_or(0);
}
