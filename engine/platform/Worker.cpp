/*
 * Runs work on a few shared threads and brings its end back to the frame loop that asked.
 * RunOnWorker queues a Job, a worker runs it and posts the outcome to the job's loop, and there
 * the waiting task goes on or rethrows the error. The job's mutex settles the race between work
 * that finishes and a scope that ends.
 */
#include "engine/platform/Worker.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/base/Frame.h"

namespace {

std::atomic<int> worksUnderWay = 0;

class Workers {
public:
    static Workers& Get() {
        static Workers workers;
        return workers;
    }
    void Add(std::function<void()> job) {
        {
            std::lock_guard lock(_mutex);
            _jobs.push_back(std::move(job));
        }
        _news.notify_one();
    }

private:
    Workers() {
        // Gives 1 to 4 threads: 8 cores make 4, and an unknown number, reported as 0, makes 1.
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1;
        for (unsigned i = 0; i < count; i++) _threads.emplace_back([this](std::stop_token stop) { Run(stop); });
    }
    void Run(std::stop_token stop) {
        while (true) {
            std::unique_lock lock(_mutex);
            // False comes only when a stop is asked for and the queue is empty, so jobs already
            // queued still run.
            if (!_news.wait(lock, stop, [this] { return !_jobs.empty(); })) return;
            const auto job = std::move(_jobs.front());
            _jobs.pop_front();
            lock.unlock();
            job();
        }
    }

    std::mutex _mutex;
    std::condition_variable_any _news;
    std::deque<std::function<void()>> _jobs;
    std::vector<std::jthread> _threads;  // last: they use all of the above
};

struct Job {
    std::function<void()> Work;
    // Filled in where the Job is made, on the asking thread, as the worker is not the one whose
    // frames are meant.
    FrameLoop& Loop = FrameLoop::Current();
    Signal<std::exception_ptr> Done;
    std::mutex Mutex;
    bool Unwanted = false;
};

void Run(const std::shared_ptr<Job>& job) {
    std::exception_ptr error;
    try {
        job->Work();
    } catch (...) {
        error = std::current_exception();
    }
    // Held while posting, so once Unwanted is set no post can follow.
    std::lock_guard lock(job->Mutex);
    if (!job->Unwanted) job->Loop.Post([job, error] { job->Done.Set(error); });
}

}  // namespace

int WorksUnderWay() { return worksUnderWay; }

Task<> detail::RunOnWorker(std::function<void()> work, Scope& scope) {
    const auto job = std::make_shared<Job>(std::move(work));
    Scope working(scope);
    working.WhenEnds([job] {
        std::lock_guard lock(job->Mutex);
        job->Unwanted = true;
    });
    worksUnderWay++;
    Workers::Get().Add([job] {
        Run(job);
        // Counted down only after Run has posted the result.
        worksUnderWay--;
    });
    if (const auto error = co_await job->Done.Wait(scope)) std::rethrow_exception(error);
}
