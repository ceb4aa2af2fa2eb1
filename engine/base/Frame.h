#pragma once

#include <algorithm>
#include <cassert>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/base/Task.h"

// Game time follows the time scale and may stand still; real time never does. Screens use real time.
enum class Clock { Game, Real };

// The points of one frame, in order. Streams hang on any of them; the engine's own systems come first at each.
enum class Phase {
    Input,         // results of workers have just been delivered
    PhysicsStep,   // before each step of the world: moves, pushes
    PhysicsWorld,  // the step itself, then its contacts
    Components,    // first starts, component updates
    Update,        // per-frame streams; then due timers, then tasks
    Animators,     // with their clip events
    Tweens,        // then the tasks that animators and tweens have woken
    LateUpdate,    // anchors, camera rig, followers; bodies now stand where they are drawn
    Last,          // the battle loop
    End,           // what looks at the finished frame: red dots, win tests
    Draw,
    Drawn,  // what was moved only for the picture goes back
    Count,
};

class Wait;

// Something that is due at a point in time.
class DueItem {
public:
    ~DueItem() { Remove(); }

protected:
    DueItem() = default;
    virtual void WhenDue() = 0;
    void Schedule(double due, Clock clock);
    void Remove();
    double _due = 0;
    Clock _clock = Clock::Real;

private:
    friend class FrameLoop;
    bool Before(const DueItem& other) const {
        return _due != other._due ? _due < other._due : _order < other._order;
    }
    uint64_t _order = 0;  // of creation, for equal times
    int _place = -1;      // in the heap of its clock, which it enters when the next frame begins
    LinkOf<DueItem> _new{*this};
};

// Runs the game, frame by frame, on one thread. Time and frames come from outside, so a test plays ten minutes in
// a moment and two runs are the same.
class FrameLoop {
public:
    FrameLoop();
    ~FrameLoop();
    static bool Exists() { return _current != nullptr; }
    static FrameLoop& Current() {
        assert(_current && "no frame loop");
        return *_current;
    }

    // One frame. A long one counts as 0.1 s, so that a return from the background skips no fade.
    void Frame(double seconds);

    double Now(Clock clock) const { return _now[int(clock)]; }
    double Delta(Clock clock) const { return _delta[int(clock)]; }
    uint64_t Number() const { return _number; }
    bool Running() const { return _running; }

    double TimeScale = 1;
    double PhysicsStep = 0.02;
    // How far game time has come from the last physics step to the next: 0 to 1.
    float ShareOfStep() const { return float(std::clamp(_unspent / PhysicsStep, 0.0, 1.0)); }
    // The next step is a whole one away, whatever earlier frames have left over.
    void RestartSteps() { _unspent = 0; }

    // From any thread: the call runs on the game's thread at the start of a frame, in order of arrival.
    void Post(std::function<void()> call);

    // The way to let go of an owner of a scope, from anywhere, also from its own callbacks: ends the life and
    // keeps the body until the last task is through, at least to the end of the frame. It takes a unique_ptr too.
    void KeepUntilIdle(std::shared_ptr<void> body, Scope& life);

    // Tasks that are ready run now, until nobody is.
    void RunTasks();

private:
    friend class Wait;
    friend class DueItem;
    friend class EachFrameItem;
    friend class FrameWait;
    friend class TestWait;
    struct Kept {
        std::shared_ptr<void> Body;
        Scope* Life;
    };

    void Run(Phase phase);
    void WakeAll(Link& waits);
    void RunTests();
    static void Sift(std::vector<DueItem*>& heap, int at);
    void EnterNewDue();
    void RunDue(Clock clock);
    void RunPhysics(double seconds);
    void FreeIdle();

    static inline FrameLoop* _current = nullptr;
    double _now[2] = {1, 1};  // so that 0 can mean "never"
    double _delta[2] = {0, 0};
    double _unspent = 0;
    uint64_t _number = 0, _lastOrder = 0;
    bool _running = false;
    Link _streams[int(Phase::Count)];
    Link _waits[int(Phase::Count)];  // for the next time that this phase comes
    Link _nextUpdate;                // began in this frame
    Link _tests;
    Link _ready;
    Link _newDue;
    std::vector<DueItem*> _due[2];
    std::vector<Kept> _kept;
    std::mutex _mutex;
    std::vector<std::function<void()>> _posted;
};

// For cooldowns and all other due times. Thirty frames of a sixtieth are half a second, whenever they began and
// however their sum was rounded.
inline bool HasCome(double time, Clock clock) { return time <= FrameLoop::Current().Now(clock) + 1e-6; }

// Base of everything that a task can wait for. It lives in the waiting task, so a frame of waiting allocates
// nothing.
class Wait : public ScopeItem {
public:
    explicit Wait(Scope& scope) : _scope(scope) {}
    Wait(const Wait&) = delete;
    virtual ~Wait() = default;

    bool await_ready() { return CancelledAlready() || Ready(); }
    void await_suspend(std::coroutine_handle<> task) {
        Enter(task);
        Begin();
    }
    void await_resume() {
        if (_cancelled) std::rethrow_exception(detail::Cancellation());
    }

protected:
    bool CancelledAlready() { return _cancelled = _scope.Ended(); }
    void Enter(std::coroutine_handle<> task) {
        _task = task;
        _scope.Add(*this, ScopeOrder::Waits);
    }
    virtual bool Ready() { return false; }
    virtual void Begin() = 0;
    virtual void Stop() {}  // cancelled: leave what Begin entered, but for the place in the queue
    // The task goes on in the next turn.
    void Wake();
    void WakeCancelled() {
        _cancelled = true;
        Wake();
    }

    // The place in the queue that the task waits in.
    LinkOf<Wait> _place{*this};

private:
    friend class FrameLoop;
    friend class Scope;
    void Resume() {
        _place.Unlink();
        Leave();
        _task.resume();
    }
    void WhenScopeEnds() final {
        _cancelled = true;
        Stop();
        Wake();
    }
    Scope& _scope;
    std::coroutine_handle<> _task;
    bool _cancelled = false;
};

// Resumes at the next coming of a phase; the update of this frame is none.
class [[nodiscard]] FrameWait final : public Wait {
public:
    FrameWait(Phase phase, Scope& scope) : Wait(scope), _phase(phase) {}
    // Thousands wait like this in every frame, so nothing here goes through a table.
    bool await_ready() { return CancelledAlready(); }
    void await_suspend(std::coroutine_handle<> task) {
        Enter(task);
        FrameWait::Begin();
    }

private:
    void Begin() override {
        FrameLoop& loop = FrameLoop::Current();
        (_phase == Phase::Update ? loop._nextUpdate : loop._waits[int(_phase)]).Append(_place);
    }
    Phase _phase;
};

inline FrameWait NextFrame(Scope& scope) { return {Phase::Update, scope}; }
inline FrameWait NextPhysicsStep(Scope& scope) { return {Phase::PhysicsStep, scope}; }
inline FrameWait LastPoint(Scope& scope) { return {Phase::Last, scope}; }
inline FrameWait EndOfFrame(Scope& scope) { return {Phase::End, scope}; }

// Never before the next frame, whatever the seconds; who wants "in this frame" does not call it.
class [[nodiscard]] Delay final : public Wait, DueItem {
public:
    Delay(double seconds, Clock clock, Scope& scope);

private:
    void Begin() override { Schedule(_due, _clock); }
    void Stop() override { Remove(); }
    void WhenDue() override { Wake(); }
};

// Tested at once, then in every update, also while game time stands still. What the test throws, the wait throws.
class [[nodiscard]] TestWait : public Wait {
public:
    TestWait(std::function<bool()> test, Scope& scope) : Wait(scope), _test(std::move(test)) {}
    void await_resume() {
        Wait::await_resume();
        if (_error) std::rethrow_exception(_error);
    }

private:
    friend class FrameLoop;
    bool Ready() override { return _test(); }
    void Begin() override;
    std::function<bool()> _test;
    std::exception_ptr _error;
};
inline TestWait Until(std::function<bool()> test, Scope& scope) { return {std::move(test), scope}; }
inline TestWait Frames(int count, Scope& scope) {
    const uint64_t end = FrameLoop::Current().Number() + uint64_t(std::max(count, 0));
    return {[end] { return FrameLoop::Current().Number() >= end; }, scope};
}
// False when the seconds (of real time) ran out first.
Task<bool> Until(std::function<bool()> test, double seconds, Scope& scope);

// A value that comes once: the first one counts. It may come before anyone waits; waiters go on in the next turn
// of tasks, never inside Set.
template <class T = Nothing>
class Signal {
public:
    Signal() = default;
    ~Signal() {
        while (_waiting.Linked()) First().WakeCancelled();
    }

    void Set(T value = {}) {
        if (_value) return;
        _value.emplace(std::move(value));
        while (_waiting.Linked()) First().Hand(*_value);
    }
    bool IsSet() const { return _value.has_value(); }

    class [[nodiscard]] Waiting final : public ::Wait {
    public:
        Waiting(Signal& signal, Scope& scope) : ::Wait(scope), _signal(signal) {}
        T await_resume() {
            ::Wait::await_resume();
            return std::move(*_value);
        }

    private:
        friend class Signal;
        bool Ready() override {
            if (_signal._value) _value.emplace(*_signal._value);
            return _value.has_value();
        }
        void Begin() override { _signal._waiting.Append(_place); }
        void Hand(const T& value) {
            _value.emplace(value);
            Wake();
        }
        Signal& _signal;
        std::optional<T> _value;  // its own: the signal may be gone before the task goes on
    };
    Waiting Wait(Scope& scope) { return {*this, scope}; }

private:
    Waiting& First() { return static_cast<Waiting&>(LinkOf<::Wait>::In(_waiting.Next)); }
    Link _waiting;
    std::optional<T> _value;
};

// Once, after the given time.
void After(double seconds, Clock clock, std::function<void()> call, Scope& scope);
// Each period, at most once a frame; hears the number of the tick, from 0. Period 0 is every frame. "At once"
// means inside this call.
enum class FirstTick { AtOnce, AfterOnePeriod };
void Every(double period, Clock clock, std::function<void(int tick)> call, Scope& scope,
           FirstTick first = FirstTick::AfterOnePeriod);
// In every frame until the scope ends.
void EachFrame(Phase phase, std::function<void()> call, Scope& scope);

// Tells the caller that something is over, exactly once: also when it was hidden, cancelled or dropped unused.
class Done {
public:
    Done() = default;
    Done(std::function<void()> call) : _guard(std::move(call)) {}  // NOLINT: any callable will do
    void operator()() { _guard.Drop(); }

private:
    Guard _guard;
};
