#pragma once

#include <vector>

#include "engine/base/Frame.h"

// How fast game time runs: as slow as the slowest request that anybody holds, else at its usual pace.
class TimeController {
public:
    TimeController();
    ~TimeController();
    TimeController(const TimeController&) = delete;

    // At once, until the guard goes.
    Guard AddScale(float to);
    // Within seconds of real time, from the next update on; it stays there until the guard goes.
    Guard AddScale(float from, float to, float seconds);
    // Forgets every request; their guards then do nothing.
    void Clear();

    int Count() const { return int(_requests.size()); }
    bool HoldsPlay() const;  // whether anybody asks for less than the usual pace, or is about to

private:
    struct Request {
        int Number;
        float From, To;
        double Since, Seconds;
        float Now = From;
        bool HasArrived = false;
    };
    void Ease();
    void Apply();

    std::vector<Request> _requests;
    int _lastNumber = 0;
    Scope _life;
};
