/*
 * Turns the graph of nodes into one Sequence and plays it, one play at a time. Each request goes
 * through Begin, which keeps its callback in _play until the end, a pause, a rebuild or the next
 * play takes it out. Taking it out before calling it is what makes each play end just once, even
 * if the callback plays again.
 */
#include "engine/animation/TweenMono.h"

void TweenMono::PlaySequence() { Begin({}); }

void TweenMono::PlaySequence(Done onClose) {
    Begin({.Ended = [done = std::make_shared<Done>(std::move(onClose))](bool) { (*done)(); },
           .RunsOnFinish = false});
}

Task<bool> TweenMono::PlayAsync(Scope& scope) {
    const auto end = std::make_shared<Signal<bool>>();
    Begin({.Ended = [end](bool finished) { end->Set(finished); }});
    co_return co_await end->Wait(scope);
}

void TweenMono::Complete() {
    // During DelayAtOnce there is a play but no running sequence, and Complete would do nothing
    // without this start.
    if (_play && !_sequence.Playing()) Run();
    _sequence.Complete();
}

void TweenMono::PauseSequence() {
    const auto play = std::exchange(_play, {});
    // Read before Rewind sets the time to 0. GoTo stores the time before it shows the value, so a
    // sequence with a length already has a share of 1 while its last step runs.
    const bool finished = _sequence.Share() >= 1;  // its last step may be what hides it
    _sequence.Rewind();
    _running.End();
    if (play) play->Ended(finished);
}

void TweenMono::Build() {
    const auto stopped = std::exchange(_play, {});
    _running.End();
    Sequence sequence;
    for (const auto& step : Node.Childs)
        if (step) step->AddTo(sequence);
    _sequence = sequence.After(Node.Delay)
                    .Loop(Node.LoopCount)
                    .WhenPlays([this] { RunBindings(Node.OnPlay, Object()); })
                    .WhenFinished([this] { Finish(); })
                    .WhenRewound([this] {
                        for (const auto& step : Node.Childs)
                            if (step) step->WhenRewound();
                    });
    if (stopped) stopped->Ended(false);
}

// The first play waits for the start: by then whoever made the copy has set it up, and may have asked for a play.
void TweenMono::WhenEnabled() {
    if (_hasStarted && Node.PlayOnEnable) PlaySequence();
}

void TweenMono::WhenStarted() {
    _hasStarted = true;
    if (!_play) WhenEnabled();
}

void TweenMono::Begin(Play play) {
    // Nothing was shown, yet it counts as finished; the OnFinish bindings are not run.
    if (!Active() || Node.Childs.empty()) return play.Ended(true);
    if (!_sequence) Build();
    const auto stopped = std::exchange(_play, std::move(play));
    // Rewinding here, not only in Run, keeps the targets at their start during DelayAtOnce.
    _sequence.Rewind();
    if (Node.DelayAtOnce > 0)
        After(Node.DelayAtOnce, Clock::Game, [this] { Run(); }, _running.Renew());
    else
        Run();
    if (stopped) stopped->Ended(false);  // last: it may play, hide or destroy this
}

void TweenMono::Run() { _sequence.Play(Node.IsIgnoreTimeScale ? Clock::Real : Clock::Game, _running.Renew()); }

void TweenMono::Finish() {
    const auto play = std::exchange(_play, {});
    if (!play) return;
    if (play->RunsOnFinish) RunBindings(Node.OnFinish, Object());
    play->Ended(true);
}
