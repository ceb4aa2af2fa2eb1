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

// Stands for a task on its way, so that the scope knows of it.
class Running final : public ScopeItem {
public:
    explicit Running(Scope& scope) { scope.Add(*this, ScopeOrder::Tasks); }

private:
    void WhenScopeEnds() override {}
};

Task<> RunInside(Task<> task, Scope& scope) {
    Running running(scope);
    co_await std::move(task);
}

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

struct Scope::Child final : ScopeItem {
    Scope* Me = nullptr;
    std::unique_ptr<Child> Next;
    void WhenScopeEnds() override { Me->End(); }
};

Scope::Scope() = default;
Scope::Scope(Scope& parent) { EndWith(parent); }

Scope::~Scope() {
    const bool wasWaitedIn = _items[int(ScopeOrder::Waits)].Linked();
    End();
    // Whoever still waits leaves now, while the owner's memory is there. Owners keep their scope as the last
    // member.
    if ((wasWaitedIn || !Idle()) && FrameLoop::Exists()) FrameLoop::Current().RunTasks();
    for (auto& list : _items)
        while (list.Linked()) list.Next->Unlink();
}

void Scope::End() {
    if (_ended) return;
    _ended = true;
    for (const auto order : {ScopeOrder::Streams, ScopeOrder::Guards, ScopeOrder::Waits}) {
        Link& list = _items[int(order)];
        while (list.Linked()) {
            // Waits wake in the order in which they began; everything else is undone from the newest on.
            Link* next = order == ScopeOrder::Waits ? list.Next : list.Prev;
            next->Unlink();
            LinkOf<ScopeItem>::In(next).WhenScopeEnds();
        }
    }
    _parents.reset();
}

void Scope::EndWith(Scope& parent) {
    if (_ended) return;
    auto child = std::make_unique<Child>();
    child->Me = this;
    child->Next = std::move(_parents);
    _parents = std::move(child);
    parent.Add(*_parents, ScopeOrder::Guards);
}

void Scope::Hold(Guard guard) {
    if (!guard || _ended) return;  // an ended scope drops it here
    Add(*new HeldGuard(std::move(guard)), ScopeOrder::Guards);
}

void Scope::Start(Task<void> task) {
    if (task.Done()) return;  // an error is reported as the task goes
    RunInside(std::move(task), *this).Detach();
}

bool Scope::Idle() const {
    return !_items[int(ScopeOrder::Waits)].Linked() && !_items[int(ScopeOrder::Tasks)].Linked();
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
