/*
 * Reports errors and combines tasks. AllOf awaits one after the other and keeps the first error
 * until the rest are through, while the racers of AnyOf share one Race, whose Winner signal wakes
 * the caller. Errors travel as exception_ptr, and ReportError stays silent about cancellation.
 */
#include "engine/base/Task.h"

#include <string>

#include "engine/base/Frame.h"
#include "engine/base/Log.h"

const std::exception_ptr& detail::Cancellation() {
    static const std::exception_ptr cancellation = std::make_exception_ptr(Cancelled());
    return cancellation;
}

std::string MessageOf(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        return known.what();
    } catch (...) {
        return "something that is no exception was thrown";
    }
}

void ReportError(std::exception_ptr error) {
    // Spares the shared cancellation a rethrow; a Cancelled thrown separately is caught below.
    if (error == detail::Cancellation()) return;
    try {
        std::rethrow_exception(error);
    } catch (const Cancelled&) {
    } catch (...) {
        Log(MessageOf(error), LogKind::Exception);
    }
}

// Gives a void task a value, since Outcome keeps its result in an optional, which cannot hold
// void.
static Task<Nothing> ThenNothing(Task<> task) {
    co_await std::move(task);
    co_return Nothing();
}
Task<Outcome<Nothing>> Settle(Task<void> task) { return Settle(ThenNothing(std::move(task))); }

Task<> AllOf(std::vector<Task<>> tasks) {
    std::exception_ptr first;
    for (auto& task : tasks) {
        try {
            // The tasks are already under way, so awaiting them in order takes no longer than the
            // slowest.
            co_await std::move(task);
        } catch (...) {
            if (!first) first = std::current_exception();
        }
    }
    if (first) std::rethrow_exception(first);
}

namespace {

struct Race {
    Signal<int> Winner;
    std::exception_ptr Error;
};

Task<> RunInRace(std::function<Task<>(Scope&)> start, int number, std::shared_ptr<Race> race, Scope& life) {
    try {
        co_await start(life);
    } catch (const Cancelled&) {
        // A loser leaves without touching the race; a wait cancelled by some other scope still
        // counts as finishing.
        if (life.Ended()) co_return;
    } catch (...) {
        if (!race->Winner.IsSet()) race->Error = std::current_exception();
    }
    race->Winner.Set(number);
}

}  // namespace

Task<int> AnyOf(std::vector<std::function<Task<>(Scope&)>> starts, Scope& scope) {
    const auto race = std::make_shared<Race>();
    ScopeSlot life;  // its memory stays until the losers are through
    Scope& racers = life.Renew(scope);
    // A racer that finishes inside its start keeps the later ones from starting at all.
    for (int i = 0; i < int(starts.size()) && !race->Winner.IsSet(); i++)
        racers.Start(RunInRace(std::move(starts[size_t(i)]), i, race, racers));
    const int winner = co_await race->Winner.Wait(scope);
    if (race->Error) std::rethrow_exception(race->Error);
    co_return winner;
}
