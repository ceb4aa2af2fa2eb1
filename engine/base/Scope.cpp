#include "engine/base/Scope.h"

#include "engine/base/Frame.h"
#include "engine/base/Task.h"

namespace {

class HeldGuard final : public ScopeItem {
public:
    explicit HeldGuard(Guard guard) : _guard(std::move(guard)) {}

private:
    void WhenScopeEnds() override { delete this; }
    Guard _guard;
};

}  // namespace

void Guard::Drop() {
    const auto undo = std::exchange(_undo, nullptr);
    if (!undo) return;
    try {
        undo();
    } catch (...) {
        ReportError(std::current_exception());
    }
}

// What a scope leaves with each of its parents.
struct Scope::Child final : ScopeItem {
    explicit Child(Scope& me) : Place(me) {}
    void WhenScopeEnds() override { Place.Owner.End(); }
    LinkOf<Scope> Place;
    std::unique_ptr<Child> Next;
};

Scope::Scope() = default;
Scope::Scope(Scope& parent) { EndWith(parent); }

Scope::~Scope() {
    assert(!_ending && "a scope is destroyed by its own guard: give its owner to KeepUntilIdle");
    End();
    // Its waiters leave now, while the owner's memory is there. Nobody else runs: the caller may be in the middle
    // of anything.
    const auto hasCancelled = [](const Scope& it) { return it._ended && !it._ending && it.Waits().Linked(); };
    while (const Scope* scope = Find(hasCancelled))
        static_cast<Wait&>(LinkOf<ScopeItem>::In(scope->Waits().Next)).Resume();
    // Between frames the program is taken down, and leaves tasks behind that wait for what goes after this.
    assert((!_tasks.Linked() || !FrameLoop::Exists() || !FrameLoop::Current().Running()) &&
           "a scope is destroyed while its task runs or awaits another scope: give its owner to KeepUntilIdle");
}

void Scope::End() {
    if (_ended) return;
    _ended = _ending = true;
    for (const auto order : {ScopeOrder::Streams, ScopeOrder::Guards}) {
        Link& list = _items[int(order)];
        while (list.Linked()) {
            ScopeItem& newest = LinkOf<ScopeItem>::In(list.Prev);
            newest.Leave();
            newest.WhenScopeEnds();
        }
    }
    for (Link* wait = Waits().Next; wait != &Waits(); wait = wait->Next)
        LinkOf<ScopeItem>::In(wait).WhenScopeEnds();
    _ending = false;
}

void Scope::EndWith(Scope& parent) {
    if (_ended) return;
    auto child = std::make_unique<Child>(*this);
    child->Next = std::move(_parents);
    _parents = std::move(child);
    parent._children.Append(_parents->Place);
    parent.Add(*_parents, ScopeOrder::Guards);
}

void Scope::Hold(Guard guard) {
    if (!guard || _ended) return;  // an ended scope drops it here
    Add(*new HeldGuard(std::move(guard)), ScopeOrder::Guards);
}

bool Scope::Idle() const {
    return !Find([](const Scope& it) { return it.Waits().Linked() || it._tasks.Linked(); });
}

const Scope* Scope::Find(bool (*test)(const Scope&)) const {
    if (test(*this)) return this;
    if (std::exchange(_searching, true)) return nullptr;
    const Scope* found = nullptr;
    for (Link* child = _children.Next; child != &_children && !found; child = child->Next)
        found = LinkOf<Scope>::In(child).Find(test);
    _searching = false;
    return found;
}

Scope& ScopeSlot::Renew() {
    while (_scope) End();  // a guard of the old one may have opened another
    _scope = std::make_unique<Scope>();
    return *_scope;
}

Scope& ScopeSlot::Renew(Scope& parent) {
    Scope& scope = Renew();
    scope.EndWith(parent);
    return scope;
}

// The memory stays for the rest of the frame: the code that ends a life often still has its scope in hand.
void ScopeSlot::End() {
    if (!_scope) return;
    Scope& scope = *_scope;
    scope.End();
    if (_scope.get() != &scope) return;
    std::shared_ptr<void> ended = std::move(_scope);
    if (FrameLoop::Exists()) FrameLoop::Current().KeepUntilIdle(std::move(ended), scope);
}
