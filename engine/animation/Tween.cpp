/*
 * Drives a tween from frame to frame. Play resets it and hooks Step to the frame loop; Step adds
 * the frame's time and calls GoTo, which a surrounding sequence calls directly. GoTo begins the
 * tween when the delay is over, ShowAt finds the loop pass, and the derived class shows the value
 * in ShowPass. Listeners may stop or replay the tween at any moment, so _plays changes with each
 * stop and reset, and code that has called out compares it before going on.
 */
#include "engine/animation/Tween.h"

#include <algorithm>

namespace {

void Tell(std::function<void()> call) {  // by value: the listener may be replaced meanwhile
    try {
        if (call) call();
    } catch (...) {
        ReportError(std::current_exception());
    }
}

Scope& EndedScope() {
    static Scope scope;
    scope.End();
    return scope;
}

}  // namespace

// A delay of 0.5 and three passes of 2 s give 6.5. Endless passes of no length count as the delay
// alone, so such a tween ends.
double TweenBody::Length() const {
    if (Loops > 0) return Delay + _pass * Loops;
    return _pass > 0 ? HUGE_VAL : Delay;
}

double TweenBody::Share() const {
    const double whole = Loops > 0 ? _pass * Loops : _pass;
    if (whole <= 0) return _over;
    const double time = std::max(_time - Delay, 0.0);
    return Loops > 0 ? std::min(time / whole, 1.0) : std::fmod(time, whole) / whole;
}

void TweenBody::Play(Clock clock, Scope& scope) {
    // End and Reset reach outside code that may drop the last Tween. Later the step callback holds
    // self, which keeps a playing tween alive.
    const auto self = shared_from_this();
    End(false);
    Reset();
    _clock = clock;
    _scope = &scope;
    _since = FrameLoop::Current().Number();
    _playing = Alive();
    if (_playing) ShowFrom();
    scope.Add(*this, ScopeOrder::Streams);
    if (!_playing) return;  // its target was gone, or the scope had ended
    EachFrame(Phase::Tweens, [self] { self->Step(); }, _steps.Renew());
    GoTo(0);
}

void TweenBody::Step() {
    const FrameLoop& loop = FrameLoop::Current();
    if (_since == loop.Number()) return;
    if (!Alive()) return Stop();
    GoTo(_time + loop.Delta(_clock));
}

void TweenBody::GoTo(double time) {
    const double length = Length();
    const bool over = time >= length - Slack;
    _time = over ? length : time;
    if ((over && _over) || !Alive()) return;
    // Only before the beginning: a sequence running backwards may bring a begun tween back into
    // its delay, and then it must show its start value.
    if (!_begun && time < Delay - Slack) return;

    const int play = _plays;
    if (!_begun) {
        _begun = true;
        Begin();
        Tell(WhenPlays);
        if (Overtaken(play)) return;
    }
    ShowAt(std::max(_time - Delay, 0.0));
    if (Overtaken(play)) return;
    // Also turns false again when a sequence goes back, so that the part can finish once more.
    _over = over;
    if (!over) return;
    End(true);
    Tell(WhenFinished);
}

void TweenBody::ShowAt(double time) {
    const int play = _plays;
    // At 1.5 s, three passes of 0.5 s would give pass 3; the cap makes it 2, and within becomes
    // 0.5, the end of the last pass.
    int pass = _pass > 0 ? int((time + Slack) / _pass) : 0;
    if (Loops > 0) pass = std::min(pass, Loops - 1);
    const auto backwards = [&](int number) { return How == eLoop::BackAndForth && number % 2 == 1; };
    // A long frame can jump over whole passes. Each is shown up to its end, so that the calls of a
    // sequence in it still fire.
    for (; _passes < pass; _passes++) {
        ShowPass(backwards(_passes) ? 0 : _pass);
        if (Overtaken(play)) return;
        if (How == eLoop::Restart) Return();
    }
    _passes = pass;  // smaller than before when a sequence around it runs backwards
    const double within = std::clamp(time - _pass * pass, 0.0, _pass);
    ShowPass(backwards(pass) ? _pass - within : within);
}

void TweenBody::Complete() {
    if (!_playing) return;
    if (Loops > 0) return GoTo(Length());
    // Without end: as if this pass were the last.
    const auto self = shared_from_this();
    // In its third pass _passes is 2, so Loops is 3 for the moment and Length becomes finite.
    const int loops = std::exchange(Loops, _passes + 1);
    GoTo(Length());
    Loops = loops;
}

void TweenBody::Reset() {
    if (_begun && Alive()) Return();
    _plays++;
    _time = 0;
    _passes = 0;
    _begun = _over = false;
}

void TweenBody::Rewind() {
    const auto self = shared_from_this();
    const bool moved = _begun;
    End(false);
    Reset();
    if (moved) Tell(WhenRewound);
}

void TweenBody::End(bool finished) {
    const auto self = shared_from_this();
    if (!finished) _plays++;
    if (!_playing) return;
    _playing = false;
    _steps.End();
    while (_waiting.Linked()) {
        auto& wait = static_cast<TweenWait&>(LinkOf<Wait>::In(_waiting.Next));
        wait._finished = finished;
        wait.Wake();
    }
}

void TweenBody::WhenScopeEnds() {
    _scope = nullptr;
    End(false);
}

TweenWait::TweenWait(std::shared_ptr<TweenBody> body)
    : Wait(body && body->_scope ? *body->_scope : EndedScope()),
      _body(std::move(body)) {}

bool TweenWait::Ready() {
    if (_body->_playing) return false;
    _finished = _body->_over;
    return true;
}

void TweenWait::Begin() { _body->_waiting.Append(_place); }
