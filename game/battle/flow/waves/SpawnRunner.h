#pragma once

#include <functional>

#include "engine/base/Scope.h"

struct EnemyRegenData;

// The timer of one spawn row: it waits for its start, fires after its due time and then every period, until enough
// enemies have come in or the wave is over. All on game time.
class SpawnRunner {
public:
    using Action = std::function<void(SpawnRunner&)>;
    SpawnRunner(const EnemyRegenData& data, Action fire, Scope& wave);

    const EnemyRegenData& Data;
    const int32_t TotalRegenCount;
    int32_t CurrentRegenCount = 0;

    void AddRegenCount(int32_t count) { CurrentRegenCount += count; }
    double RemainTime() const { return _time; }  // until its start, or its next firing
    bool HasFired() const { return _hasFired; }
    void Dispose() { _life.End(); }
    bool IsDisposed() const { return _life.Ended(); }

private:
    enum class ePhase { Waiting, Due, Period };
    void Step();

    Action _fire;
    ePhase _phase = ePhase::Waiting;
    double _time;
    bool _hasFired = false;
    Scope _life;
};
