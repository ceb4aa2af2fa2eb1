/*
 * Moves the clocks forward, delivers posted calls and then runs the phases in a fixed order,
 * resuming woken tasks in between. Waking a wait only moves it into _ready, from where RunTasks
 * resumes it. Due items gather in _newDue and enter the heap of their clock when the next frame
 * begins. Timers and streams delete themselves when their scope ends, or, if it ends inside their
 * own call, once that call has returned.
 */
#include "engine/base/Frame.h"

#include <algorithm>
#include <cassert>
#include <cmath>

#include "engine/base/Log.h"

namespace {
constexpr double LongestFrame = 0.1;

// A time that is no number would be neither before nor after the others, and hold up all timers of its clock.
double SecondsToWait(double seconds) {
    if (std::isnan(seconds)) LogError("the seconds of a wait are no number");
    // NaN fails this comparison as well, so it becomes 0 like a negative time.
    return seconds > 0 ? seconds : 0;
}
}  // namespace

// A per-frame stream.
class EachFrameItem final : public ScopeItem {
public:
    EachFrameItem(Phase phase, std::function<void()> call) : _call(std::move(call)) {
        FrameLoop::Current()._streams[int(phase)].Append(Place);
    }
    void Call() {
        _calling = true;
        try {
            _call();
        } catch (...) {
            ReportError(std::current_exception());
        }
        _calling = false;
        if (_ended) delete this;
    }
    LinkOf<EachFrameItem> Place{*this};

private:
    void WhenScopeEnds() override {
        Place.Unlink();
        _ended = true;
        // While the call runs, Call does the deleting afterwards; deleting here would destroy the
        // function that is being executed.
        if (!_calling) delete this;
    }
    std::function<void()> _call;
    bool _calling = false, _ended = false;
};

FrameLoop::FrameLoop() {
    assert(!_current && "one frame loop at a time");
    _current = this;
}

FrameLoop::~FrameLoop() {
    RunTasks();
    FreeIdle();
    while (_newDue.Linked()) _newDue.Next->Unlink();
    // Remove finds the heaps through Current(), so _current has to stay set until they are empty.
    for (auto& heap : _due)
        while (!heap.empty()) heap.back()->Remove();
    _current = nullptr;
}

void FrameLoop::Post(std::function<void()> call) {
    std::lock_guard lock(_mutex);
    _posted.push_back(std::move(call));
}

void FrameLoop::KeepUntilIdle(std::shared_ptr<void> body, Scope& life) {
    // Stored before the life ends, so that the body is held while End runs.
    _kept.push_back({std::move(body), &life});
    life.End();
}

void FrameLoop::FreeIdle() {
    // By number: a body that goes may let others go, which then come behind it.
    for (size_t i = 0; i < _kept.size(); i++)
        if (_kept[i].Life->Idle()) std::exchange(_kept[i], {});
    std::erase_if(_kept, [](const Kept& it) { return !it.Life; });
}

void FrameLoop::Frame(double seconds) {
    _running = true;
    _number++;
    const double real = std::clamp(seconds, 0.0, LongestFrame);
    _delta[int(Clock::Real)] = real;
    // A frame of 0.5 s counts as 0.1 s of real time; with a TimeScale of 0.5, game time then moves
    // by 0.05 s.
    _delta[int(Clock::Game)] = real * TimeScale;
    for (const int clock : {0, 1}) _now[clock] += _delta[clock];

    // Waits for an update that began since the last frame started join only now, so a task that
    // waits again during an update goes on in the next frame, not in this one.
    _waits[int(Phase::Update)].Prepend(_nextUpdate);
    EnterNewDue();

    std::vector<std::function<void()>> posted;
    {
        // The calls are taken out under the lock but run without it, so that a call may itself
        // Post; what it posts runs in the next frame.
        std::lock_guard lock(_mutex);
        posted.swap(_posted);
    }
    for (auto& call : posted) {
        try {
            call();
        } catch (...) {
            ReportError(std::current_exception());
        }
    }
    Run(Phase::Input);
    RunPhysics(_delta[int(Clock::Game)]);

    Run(Phase::Components);
    Run(Phase::Update);
    RunDue(Clock::Game);
    RunDue(Clock::Real);
    RunTests();
    WakeAll(_waits[int(Phase::Update)]);
    RunTasks();

    Run(Phase::Animators);
    Run(Phase::Tweens);
    RunTasks();

    for (const Phase phase : {Phase::LateUpdate, Phase::Last, Phase::End}) {
        Run(phase);
        WakeAll(_waits[int(phase)]);
        RunTasks();
    }
    FreeIdle();
    Run(Phase::Draw);
    Run(Phase::Drawn);
    _running = false;
}

void FrameLoop::RunPhysics(double seconds) {
    // With a step of 0.02, a frame of 0.05 s runs two steps and leaves 0.01 for the next frame.
    _unspent += seconds;
    // A little slack: sixty frames of a sixtieth are one second, also when their sum is not.
    while (_unspent >= PhysicsStep - 1e-9) {
        _unspent -= PhysicsStep;
        Run(Phase::PhysicsStep);
        WakeAll(_waits[int(Phase::PhysicsStep)]);
        RunTasks();
        Run(Phase::PhysicsWorld);
    }
}

void FrameLoop::Run(Phase phase) {
    // Streams may come and go meanwhile; new ones wait for the next frame.
    Link& streams = _streams[int(phase)];
    Link coming, called;
    coming.Prepend(streams);
    while (coming.Linked()) {
        EachFrameItem& stream = LinkOf<EachFrameItem>::In(coming.Next);
        // Moved before the call, because the stream may delete itself in it and must not be
        // touched afterwards.
        called.Append(stream.Place);
        stream.Call();
    }
    // Streams that joined meanwhile stand in the emptied list; the called ones go back in front of
    // them, which keeps the order of joining.
    streams.Prepend(called);
}

void FrameLoop::RunTasks() {
    while (_ready.Linked()) LinkOf<Wait>::In(_ready.Next).Resume();
}

void FrameLoop::WakeAll(Link& waits) {
    // Tasks that are already ready go ahead of these waits; the second line hands the joined list
    // back to _ready.
    waits.Prepend(_ready);
    _ready.Prepend(waits);
}

void FrameLoop::RunTests() {
    Link coming, tested;
    coming.Prepend(_tests);
    while (coming.Linked()) {
        auto& wait = static_cast<TestWait&>(LinkOf<Wait>::In(coming.Next));
        tested.Append(wait._place);
        // Stays true when the test throws, so that the task wakes and await_resume can rethrow the
        // stored error.
        bool ready = true;
        try {
            ready = wait._test();
        } catch (...) {
            wait._error = std::current_exception();
        }
        if (ready) wait.Wake();
    }
    _tests.Prepend(tested);
}

// Nothing is due in the frame that scheduled it.
void FrameLoop::EnterNewDue() {
    while (_newDue.Linked()) {
        DueItem& item = LinkOf<DueItem>::In(_newDue.Next);
        item._new.Unlink();
        auto& heap = _due[int(item._clock)];
        heap.push_back(&item);
        Sift(heap, int(heap.size()) - 1);
    }
}

void FrameLoop::RunDue(Clock clock) {
    auto& heap = _due[int(clock)];
    while (!heap.empty() && HasCome(heap.front()->_due, clock)) {
        DueItem& item = *heap.front();
        // Taken out first, since WhenDue may delete the item or schedule it again. A new schedule
        // goes to _newDue and not to this heap, so even a period of 0 cannot keep this loop going.
        item.Remove();
        item.WhenDue();
    }
}

void DueItem::Schedule(double due, Clock clock) {
    FrameLoop& loop = FrameLoop::Current();
    // Has to come before _clock changes, because the old clock tells which heap the item is in.
    Remove();
    _due = due;
    _clock = clock;
    // Given once and kept when the item is scheduled again, so items with equal times stay in the
    // order in which they were first scheduled.
    if (!_order) _order = ++loop._lastOrder;
    loop._newDue.Append(_new);
}

void DueItem::Remove() {
    _new.Unlink();
    if (_place < 0) return;
    FrameLoop& loop = FrameLoop::Current();
    auto& heap = loop._due[int(_clock)];
    const int hole = std::exchange(_place, -1);
    DueItem* last = heap.back();
    // The last element fills the hole. It may come from another branch of the heap, so Sift has to
    // be able to move it either way.
    heap.pop_back();
    if (last == this) return;
    heap[size_t(hole)] = last;
    loop.Sift(heap, hole);
}

// Moves an element of the heap up or down to where it belongs.
void FrameLoop::Sift(std::vector<DueItem*>& heap, int at) {
    DueItem* item = heap[size_t(at)];
    const auto put = [&](DueItem* it, int place) {
        heap[size_t(place)] = it;
        it->_place = place;
    };
    // From place 5 the parent is at (5 - 1) / 2 = 2 and the children are at 11 and 12. Others
    // shift into the gap, and the item itself is put down once, at the end.
    for (int parent; at > 0 && item->Before(*heap[size_t(parent = (at - 1) / 2)]); at = parent)
        put(heap[size_t(parent)], at);
    while (true) {
        int child = 2 * at + 1;
        if (child >= int(heap.size())) break;
        // The earlier child has to move up, or it would end up below its later sibling.
        if (child + 1 < int(heap.size()) && heap[size_t(child) + 1]->Before(*heap[size_t(child)])) child++;
        if (!heap[size_t(child)]->Before(*item)) break;
        put(heap[size_t(child)], at);
        at = child;
    }
    put(item, at);
}

void Wait::Wake() { FrameLoop::Current()._ready.Append(_place); }

void TestWait::Begin() { FrameLoop::Current()._tests.Append(_place); }

Delay::Delay(double seconds, Clock clock, Scope& scope) : Wait(scope) {
    _clock = clock;
    // The seconds count from here, where the Delay is made, not from the moment the task begins to
    // wait.
    _due = FrameLoop::Current().Now(clock) + SecondsToWait(seconds);
}

Task<bool> Until(std::function<bool()> test, double seconds, Scope& scope) {
    const double end = FrameLoop::Current().Now(Clock::Real) + SecondsToWait(seconds);
    bool passed = false;
    // The test runs before the clock is looked at, so a test that passes just as the time runs out
    // still gives true.
    co_await Until([&] { return (passed = test()) || HasCome(end, Clock::Real); }, scope);
    co_return passed;
}

namespace {

class Timer final : public ScopeItem, DueItem {
public:
    // Cannot be mistaken for a period, since Every passes its own through SecondsToWait, which
    // gives nothing below 0.
    static constexpr double Once = -1;

    Timer(double first, double period, Clock clock, std::function<void(int)> call, int tick)
        : _call(std::move(call)),
          _period(period),
          _tick(tick) {
        Schedule(FrameLoop::Current().Now(clock) + first, clock);
    }

private:
    void WhenScopeEnds() override {
        _ended = true;
        if (!_ticking) delete this;
    }
    void WhenDue() override {
        _ticking = true;
        try {
            _call(_tick++);
        } catch (...) {
            ReportError(std::current_exception());
        }
        _ticking = false;
        if (_ended || _period == Once)
            delete this;
        else
            Schedule(std::max(_due + _period, FrameLoop::Current().Now(_clock)), _clock);
    }

    std::function<void(int)> _call;
    double _period;
    int _tick;
    bool _ticking = false, _ended = false;
};

}  // namespace

void After(double seconds, Clock clock, std::function<void()> call, Scope& scope) {
    auto tick = [call = std::move(call)](int) { call(); };
    scope.Add(*new Timer(SecondsToWait(seconds), Timer::Once, clock, std::move(tick), 0), ScopeOrder::Streams);
}

void Every(double period, Clock clock, std::function<void(int tick)> call, Scope& scope, FirstTick first) {
    const bool atOnce = first == FirstTick::AtOnce && !scope.Ended();
    // What this first call throws reaches the caller of Every; errors of later ticks are reported
    // by the timer instead.
    if (atOnce) call(0);
    period = SecondsToWait(period);
    scope.Add(*new Timer(period, period, clock, std::move(call), atOnce ? 1 : 0), ScopeOrder::Streams);
}

void EachFrame(Phase phase, std::function<void()> call, Scope& scope) {
    scope.Add(*new EachFrameItem(phase, std::move(call)), ScopeOrder::Streams);
}
