#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <utility>

template <class T>
class Task;

// A place in a ring that costs no allocation: whoever is in the list brings it along.
struct Link {
    Link* Prev = this;
    Link* Next = this;

    Link() = default;
    Link(const Link&) = delete;
    Link& operator=(const Link&) = delete;
    ~Link() { Unlink(); }

    bool Linked() const { return Next != this; }
    void Unlink() {
        if (!Linked()) return;
        Prev->Next = Next;
        Next->Prev = Prev;
        Prev = Next = this;
    }
    // Seen from the ring's head: puts an element last.
    void Append(Link& element) {
        element.Unlink();
        element.Prev = Prev;
        element.Next = this;
        Prev->Next = &element;
        Prev = &element;
    }
    // Seen from the ring's head: puts all elements of another ring first, in their order.
    void Prepend(Link& ring) {
        if (!ring.Linked()) return;
        ring.Prev->Next = Next;
        Next->Prev = ring.Prev;
        Next = ring.Next;
        ring.Next->Prev = this;
        ring.Prev = ring.Next = &ring;
    }
};

// A place in a ring that knows whose it is.
template <class T>
struct LinkOf : Link {
    explicit LinkOf(T& owner) : Owner(owner) {}
    T& Owner;
    static T& In(Link* link) { return static_cast<LinkOf*>(link)->Owner; }
};

// The one place where errors end that nobody awaits. Cancellation is none.
void ReportError(std::exception_ptr error);
std::string MessageOf(const std::exception_ptr& error);

// What must be undone: runs its function once, when it is dropped or goes out of sight.
class [[nodiscard]] Guard {
public:
    Guard() = default;
    explicit Guard(std::function<void()> undo) : _undo(std::move(undo)) {}
    Guard(Guard&& other) noexcept : _undo(std::exchange(other._undo, nullptr)) {}
    Guard& operator=(Guard&& other) noexcept {
        if (this != &other) {
            Drop();
            _undo = std::exchange(other._undo, nullptr);
        }
        return *this;
    }
    ~Guard() { Drop(); }

    void Drop();
    explicit operator bool() const { return bool(_undo); }

private:
    std::function<void()> _undo;
};

// The order in which the end of a scope reaches what it holds.
enum class ScopeOrder { Streams, Guards, Waits };

// Something that a scope holds until one of the two ends.
class ScopeItem {
public:
    void Leave() { _held.Unlink(); }

protected:
    ScopeItem() = default;
    ~ScopeItem() = default;
    virtual void WhenScopeEnds() = 0;

private:
    friend class Scope;
    LinkOf<ScopeItem> _held{*this};
};

// One life: of a component, an opening of a screen, a use of a pooled object, a battle. Whatever belongs to it
// (tasks, subscriptions, timers, tweens, guards) is given this scope and ends with it.
//
// Ending happens once: streams fall silent, guards run, newest first, and waits wake up as cancelled at their next
// turn. The code that ended the scope runs on to its own next wait in it. Only waits are cancelled, not tasks: one
// that awaits something of another scope goes on afterwards, though its own has ended.
//
// An owner keeps its scope as the last member; whoever still waits in it leaves as it is destroyed. An owner that
// may be let go by its own guard, subscriber or task, or while a task of its own awaits another scope, is not
// destroyed but given to FrameLoop::KeepUntilIdle. Components and slots see to that themselves.
class Scope {
public:
    Scope();
    explicit Scope(Scope& parent);
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;
    ~Scope();

    void End();
    bool Ended() const { return _ended; }

    // Also ends when the other one does. There may be several.
    void EndWith(Scope& parent);

    // Undone at the end. When this has ended already: at once.
    void Hold(Guard guard);
    void WhenEnds(std::function<void()> call) { Hold(Guard(std::move(call))); }

    // Lets a task go its own way inside this life. Its cancellation is silent, any other error is reported once.
    template <class T>
    void Start(Task<T> task);  // nobody hears its result

    // True when no task of this life or of one below it is on its way any more, so that the memory around it may
    // go.
    bool Idle() const;

    // For those who build kinds of things to hold. An item that comes too late is told of the end at once.
    void Add(ScopeItem& item, ScopeOrder order) {
        if (_ended)
            item.WhenScopeEnds();
        else
            _items[int(order)].Append(item._held);
    }

private:
    struct Child;
    const Link& Waits() const { return _items[int(ScopeOrder::Waits)]; }
    // This one or the first below it that passes.
    const Scope* Find(bool (*test)(const Scope&)) const;

    Link _items[3];  // a wait stays until its task has gone on
    Link _tasks;
    Link _children;  // ended ones too
    std::unique_ptr<Child> _parents;
    bool _ended = false, _ending = false;
    mutable bool _searching = false;  // two scopes may end with each other
};

// Holds the scope of the present user; the next one gets a new scope and the old one ends. An old one can be
// used, as an ended scope, until its tasks are through and the frame is over.
class ScopeSlot {
public:
    ScopeSlot() = default;
    ~ScopeSlot() { End(); }

    Scope& Renew();
    Scope& Renew(Scope& parent);
    void End();
    bool Active() const { return _scope && !_scope->Ended(); }
    bool Busy() const { return Active() && !_scope->Idle(); }
    Scope& Current() { return _scope ? *_scope : Renew(); }

private:
    std::unique_ptr<Scope> _scope;
};
