#pragma once

#include <cmath>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/animation/Ease.h"
#include "engine/base/Frame.h"
#include "engine/base/math/Math.h"

// Moves values over time:
//
//     TweenTo(AlphaOf(panel), 1, 0.2f).From(0).Play(Clock::Real, life);
//     co_await TweenTo(PositionOf(hero), {0, 3}, 0.5f).Ease(eEase::OutBack).Play(Clock::Game, life);
//
// Motions.h adds shakes, jumps, paths and turns, Sequence.h puts several into one.

// A value that tweens can move, of something that may be gone one day.
template <class T>
struct Tweened {
    std::function<T()> Get;
    std::function<void(const T&)> Set;
    std::function<bool()> Alive = [] { return true; };
};

// One part of a value: Part(PositionOf(hero), &Vec3::Y).
template <class T, class P>
Tweened<P> Part(Tweened<T> whole, P T::* part) {
    return {[get = whole.Get, part] { return get().*part; },
            [get = whole.Get, set = whole.Set, part](const P& value) {
                T changed = get();
                changed.*part = value;
                set(changed);
            },
            whole.Alive};
}

enum class eLoop { Restart, BackAndForth };

class TweenWait;

// What stands behind a Tween: it lives as long as somebody plays or keeps it.
class TweenBody : public ScopeItem, public std::enable_shared_from_this<TweenBody> {
public:
    explicit TweenBody(double pass) : _pass(pass > 0 ? pass : 0) {}
    virtual ~TweenBody() = default;

    void Play(Clock clock, Scope& scope);
    void Stop() { End(false); }
    void Complete();
    void Rewind();

    // For sequences, which bring their parts along: to a time since the beginning, delay included.
    void GoTo(double time);
    // Back to the beginning; tells nobody.
    void Reset();

    double Length() const;  // delay and all passes; endless ones: infinite
    double Share() const;
    bool Playing() const { return _playing; }

    double Delay = 0;
    int Loops = 1;
    eLoop How = eLoop::Restart;
    std::function<void()> WhenPlays, WhenFinished, WhenRewound;

protected:
    virtual bool Alive() { return true; }
    virtual void ShowFrom() {}                 // a start value that is not the target's own
    virtual void Begin() {}                    // takes the start value
    virtual void ShowPass(double within) = 0;  // seconds into one pass
    virtual void Return() = 0;                 // to where Begin found it
    // True after a call to the outside that has stopped or replayed this one.
    bool Overtaken(int play) const { return play != _plays; }

    // Seconds in single precision and sums of frame times miss each other by a hair.
    static constexpr double Slack = 1e-6;

    double _pass;  // seconds
    int _plays = 0;

private:
    friend TweenWait;
    void WhenScopeEnds() final;
    void Step();
    void ShowAt(double time);
    void End(bool finished);

    ScopeSlot _steps;
    Scope* _scope = nullptr;  // none once it has ended
    Clock _clock = Clock::Real;
    Link _waiting;
    double _time = 0;
    uint64_t _since = 0;  // the frame that started it: time runs from the next one on
    int _passes = 0;      // gone through in this play
    bool _playing = false, _begun = false, _over = false;
};

// True when the tween came to its end, false when it was stopped, rewound or replaced.
class [[nodiscard]] TweenWait final : public Wait {
public:
    explicit TweenWait(std::shared_ptr<TweenBody> body);
    bool await_resume() {
        Wait::await_resume();
        return _finished;
    }

private:
    friend TweenBody;
    bool Ready() override;
    void Begin() override;
    std::shared_ptr<TweenBody> _body;
    bool _finished = false;
};

// A movement, to be played once, or kept and played again. Copies are the same tween; dropping them stops nothing.
class Tween {
public:
    Tween() = default;  // none: can be stopped, rewound and asked, like any other

    template <class Self>
    Self&& After(this Self&& self, float seconds) {
        self._body->Delay = seconds > 0 ? seconds : 0;
        return std::forward<Self>(self);
    }
    // A count of 0 or less: without end.
    template <class Self>
    Self&& Loop(this Self&& self, int count, eLoop how = eLoop::Restart) {
        self._body->Loops = count;
        self._body->How = how;
        return std::forward<Self>(self);
    }
    // Each has one listener; the next one takes its place.
    template <class Self>
    Self&& WhenPlays(this Self&& self, std::function<void()> call) {
        self._body->WhenPlays = std::move(call);
        return std::forward<Self>(self);
    }
    template <class Self>
    Self&& WhenFinished(this Self&& self, std::function<void()> call) {
        self._body->WhenFinished = std::move(call);
        return std::forward<Self>(self);
    }
    template <class Self>
    Self&& WhenRewound(this Self&& self, std::function<void()> call) {
        self._body->WhenRewound = std::move(call);
        return std::forward<Self>(self);
    }

    // From the beginning, delay included, whether or not it has run before. It stops with the scope and with its
    // target. A length of 0 ends inside this call.
    template <class Self>
    Self&& Play(this Self&& self, Clock clock, Scope& scope) {
        self._body->Play(clock, scope);
        return std::forward<Self>(self);
    }

    // Where it is; nobody hears of an end.
    void Stop() const {
        if (_body) _body->Stop();
    }
    // At the end value, with all that belongs to the end.
    void Complete() const {
        if (_body) _body->Complete();
    }
    // At the start value, where it stays.
    void Rewind() const {
        if (_body) _body->Rewind();
    }

    bool Playing() const { return _body && _body->Playing(); }
    float Share() const { return _body ? float(_body->Share()) : 0; }  // of its time, delay left out
    explicit operator bool() const { return bool(_body); }

    TweenWait operator co_await() const { return TweenWait(_body); }
    bool operator==(const Tween&) const = default;

protected:
    friend class Sequence;
    explicit Tween(std::shared_ptr<TweenBody> body) : _body(std::move(body)) {}
    std::shared_ptr<TweenBody> _body;
};

// Holds the one tween of its kind on an element: the next one stops it.
class TweenSlot {
public:
    TweenSlot() = default;
    TweenSlot(TweenSlot&&) = default;
    ~TweenSlot() { _tween.Stop(); }
    TweenSlot& operator=(Tween next) {
        if (next != _tween) _tween.Stop();
        _tween = std::move(next);
        return *this;
    }
    const Tween* operator->() const { return &_tween; }

private:
    Tween _tween;
};

template <class T>
T Mix(const T& from, const T& to, double way) {
    if (way == 1) return to;  // to the last digit
    if constexpr (std::is_same_v<T, Quat>)
        return Quat::Slerp(from, to, float(way));
    else if constexpr (std::is_integral_v<T>)
        return T(std::nearbyint(double(from) + (double(to) - double(from)) * way));
    else
        return Lerp(from, to, float(way));
}
inline float InWholeUnits(float v) { return std::nearbyint(v); }
inline Vec2 InWholeUnits(Vec2 v) { return {InWholeUnits(v.X), InWholeUnits(v.Y)}; }
inline Vec3 InWholeUnits(Vec3 v) { return {InWholeUnits(v.X), InWholeUnits(v.Y), InWholeUnits(v.Z)}; }

template <class T>
class ValueTween : public Tween {
public:
    // Where the value is after a share of the way, eased.
    using Course = std::function<T(const T& start, const T& end, double way)>;

    ValueTween(Tweened<T> target, T end, float seconds, Course course = Mix<T>)
        : Tween(std::make_shared<Body>(std::move(target), end, seconds, std::move(course))) {}

    ValueTween& Ease(eEase ease) {
        It().Ease = ease;
        return *this;
    }
    // Shown as soon as it plays, also during the delay. Without it: where the target is when its time first comes.
    ValueTween& From(T start) {
        It().Start = start;
        It().Own = It().Known = true;
        return *this;
    }
    // Another end; the next play starts from where the target is then.
    ValueTween& To(T end) {
        It().End = end;
        It().Known = It().Own;
        return *this;
    }
    ValueTween& WholeUnits() {
        It().Whole = true;
        return *this;
    }

private:
    struct Body final : TweenBody {
        Body(Tweened<T> target, T end, double seconds, Course course)
            : TweenBody(seconds),
              End(end),
              Target(std::move(target)),
              Way(std::move(course)) {}

        bool Alive() override { return Target.Alive(); }
        void ShowFrom() override {
            if (Own) Show(0);
        }
        void Begin() override {
            if (!Known) {
                Start = Target.Get();
                Known = true;
            }
        }
        void ShowPass(double within) override { Show(Eased(Ease, _pass > 0 ? within / _pass : 1)); }
        void Return() override {
            if (Known) Show(0);
        }
        void Show(double way) {
            T value = Way(Start, End, way);
            if constexpr (requires { InWholeUnits(value); })
                if (Whole) value = InWholeUnits(value);
            Target.Set(value);
        }

        T Start{}, End;
        Tweened<T> Target;
        Course Way;
        eEase Ease = eEase::Default;
        bool Own = false, Known = false;  // the start value: given by the caller; taken
        bool Whole = false;
    };
    Body& It() const { return static_cast<Body&>(*_body); }
};

template <class T>
ValueTween<T> TweenTo(Tweened<T> target, std::type_identity_t<T> end, float seconds) {
    return {std::move(target), end, seconds};
}

// A number of its own that is told at each step.
template <class T>
ValueTween<T> TweenValue(T from, std::type_identity_t<T> to, float seconds,
                         std::type_identity_t<std::function<void(const T&)>> step) {
    ValueTween<T> tween({[from] { return from; }, std::move(step)}, to, seconds);
    tween.From(from);
    return tween;
}
