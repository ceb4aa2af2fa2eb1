#pragma once

#include <memory>
#include <optional>
#include <utility>

#include "engine/base/Reactive.h"

// What a property or a command tells, passed through steps. Every subscriber gets steps of its own, and all but
// FramesLate deliver inside the publisher's call:
//
//     Stream(hero.IsMainHero).FramesLate(1).Subscribe([this](bool main) { ... }, scope);
//     const BattleEvent hit = co_await Stream(battle.WhenEvent).Where(IsHit).FirstAsync(scope);
//
// The source has to be there when somebody subscribes. For every frame of a phase there is EachFrame.
template <class T>
class Stream {
public:
    using Call = std::function<void(const T&)>;
    using Test = std::function<bool(const T&)>;

    explicit Stream(std::function<void(Call, Scope&)> subscribe) : _subscribe(std::move(subscribe)) {}
    Stream(const ReactiveProperty<T>& source) : Stream(Of(source)) {}  // NOLINT: it is one
    Stream(const ReactiveCommand<T>& source) : Stream(Of(source)) {}   // NOLINT

    void Subscribe(Call call, Scope& scope) const { _subscribe(std::move(call), scope); }

    Stream Where(Test test) const {
        return Then([test](const T& value, const Call& next) {
            if (test(value)) next(value);
        });
    }
    Stream Skip(int count) const {
        return Then([count](const T& value, const Call& next) mutable {
            if (count == 0) return next(value);
            count--;
        });
    }
    // Each value, a property's first one too, in the update so many frames later.
    Stream FramesLate(int frames) const {
        return Stream([source = *this, frames](Call call, Scope& scope) {
            const auto shared = std::make_shared<Call>(std::move(call));
            source.Subscribe([=, &scope](const T& value) { scope.Start(TellLate(shared, value, frames, scope)); },
                             scope);
        });
    }
    // The first value from this call on; of a property that is the present one.
    Task<T> FirstAsync(Scope& scope) const { return detail::FirstOf<T>(*this, scope); }

private:
    template <class Source>
    static std::function<void(Call, Scope&)> Of(const Source& source) {
        return [&source](Call call, Scope& scope) { source.Subscribe(std::move(call), scope); };
    }
    // step(value, next) passes on what it likes.
    template <class Step>
    Stream Then(Step step) const {
        return Stream([source = *this, step](Call next, Scope& scope) {
            source.Subscribe([own = step, next](const T& value) mutable { own(value, next); }, scope);
        });
    }
    static Task<> TellLate(std::shared_ptr<Call> call, T value, int frames, Scope& scope) {
        co_await Frames(frames, scope);
        (*call)(value);
    }

    std::function<void(Call, Scope&)> _subscribe;
};

// The latest value of each, whenever one of them tells, as soon as all have told.
template <class A, class B>
Stream<std::pair<A, B>> CombineLatest(Stream<A> first, Stream<B> second) {
    using Both = Stream<std::pair<A, B>>;
    struct Latest {
        typename Both::Call Call;
        std::optional<A> First;
        std::optional<B> Second;
        void Tell() {
            if (First && Second) Call({*First, *Second});
        }
    };
    return Both([first, second](typename Both::Call call, Scope& scope) {
        const auto latest = std::make_shared<Latest>(std::move(call));
        first.Subscribe(
            [latest](const A& value) {
                latest->First = value;
                latest->Tell();
            },
            scope);
        second.Subscribe(
            [latest](const B& value) {
                latest->Second = value;
                latest->Tell();
            },
            scope);
    });
}
