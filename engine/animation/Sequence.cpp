/*
 * Lays tweens and calls on one time line and plays them as a single tween. The building methods
 * all place their parts through Add, which keeps them sorted by start. While playing, ShowPass
 * compares the new time with the last one and walks the parts forward or back. Child tweens are
 * moved by GoTo and never played themselves, so they need no clock or scope.
 */
#include "engine/animation/Sequence.h"

#include <algorithm>
#include <ranges>
#include <vector>

class Sequence::Body final : public TweenBody {
public:
    Body() : TweenBody(0) {}

    void Add(double at, std::shared_ptr<TweenBody> tween, std::function<void()> call) {
        // The length is read now: a delay or loop count given to the part later does not move the
        // end. A part of 0.3 s at 0.5 s makes the end at least 0.8.
        if (tween) _pass = std::max(_pass, at + tween->Length());
        _last = at;
        const auto place = std::ranges::upper_bound(_parts, at, {}, &Part::Start);
        _parts.insert(place, {at, std::move(tween), std::move(call)});
    }
    void MoveBack(double seconds) {
        for (Part& part : _parts) part.Start += seconds;
        _pass += seconds;
    }
    void Lengthen(double seconds) { _pass += std::max(seconds, 0.0); }
    double End() const { return _pass; }
    double Last() const { return _last; }

private:
    struct Part {
        double Start;
        std::shared_ptr<TweenBody> Tween;
        std::function<void()> Call;
    };

    void ShowPass(double within) override {
        const double before = std::exchange(_within, within);
        within >= before ? Forward(before, within) : Back(before, within);
    }
    void Forward(double before, double now) {
        const int play = _plays;
        for (Part& part : _parts) {
            if (part.Start > now + Slack) break;
            // A tween gets each step, and its GoTo returns early once it is over. A call fires
            // only if its start lies after before and not after now; as _within begins at -1, a
            // call at 0 fires too.
            if (part.Tween)
                part.Tween->GoTo(now - part.Start);
            else if (part.Start > before + Slack)
                part.Call();
            if (Overtaken(play)) return;
        }
    }
    void Back(double before, double now) {
        const int play = _plays;
        for (Part& part : std::views::reverse(_parts)) {
            // A call exactly at the turning point has just fired on the way forward, so it is
            // skipped here and does not fire twice.
            if (part.Start >= before - Slack) continue;
            if (part.Tween)
                part.Tween->GoTo(std::max(now - part.Start, 0.0));
            else if (part.Start >= now - Slack)
                part.Call();
            if (Overtaken(play)) return;
        }
    }
    void Return() override {
        // Backwards, so that of several tweens on one target the earliest writes last and leaves
        // the value from before them all.
        for (Part& part : std::views::reverse(_parts))
            if (part.Tween) part.Tween->Reset();
        _within = BeforeAll;
    }

    static constexpr double BeforeAll = -1;
    std::vector<Part> _parts;  // by their start, then in order of adding
    double _last = 0;
    double _within = BeforeAll;
};

Sequence::Sequence() : Tween(std::make_shared<Body>()) {}

Sequence::Body& Sequence::It() { return static_cast<Body&>(*_body); }

Sequence& Sequence::Append(const Tween& part) { return Insert(float(It().End()), part); }
Sequence& Sequence::Join(const Tween& part) { return Insert(float(It().Last()), part); }

Sequence& Sequence::Insert(float at, const Tween& part) {
    if (part) It().Add(std::max(at, 0.f), part._body, nullptr);
    return *this;
}

Sequence& Sequence::Prepend(const Tween& part) {
    if (!part) return *this;
    // Must come before the insert, or the new part would be moved as well.
    It().MoveBack(part._body->Length());
    return Insert(0, part);
}

Sequence& Sequence::Interval(float seconds) {
    It().Lengthen(seconds);
    return *this;
}

Sequence& Sequence::Call(std::function<void()> call) {
    It().Add(It().End(), nullptr, std::move(call));
    return *this;
}
