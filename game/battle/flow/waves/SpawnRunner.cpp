#include "game/battle/flow/waves/SpawnRunner.h"

#include <limits>

#include "engine/base/Frame.h"
#include "game/data/StageTables.h"

SpawnRunner::SpawnRunner(const EnemyRegenData& data, Action fire, Scope& wave)
    : Data(data),
      TotalRegenCount(data.TotalRegenCount < 1 ? std::numeric_limits<int32_t>::max() : data.TotalRegenCount),
      _fire(std::move(fire)),
      _time(data.StartTime),
      _life(wave) {
    EachFrame(Phase::Update, [this] { Step(); }, _life);
}

// It counts down by itself, so that it fires in the same frames however long the game has run before.
void SpawnRunner::Step() {
    constexpr double hair = 1e-6;  // by which sums of frames miss a time
    if (CurrentRegenCount >= TotalRegenCount) return Dispose();
    const double seconds = FrameLoop::Current().Delta(Clock::Game);
    _time -= seconds;
    if (seconds == 0 || _time > hair) return;

    if (_phase == ePhase::Waiting) {
        _phase = Data.DueTime > 0 ? ePhase::Due : ePhase::Period;
        _time = _phase == ePhase::Due ? Data.DueTime : Data.PeriodTime;
        return;
    }
    _time = (_phase == ePhase::Due ? 0 : _time) + Data.PeriodTime;
    _phase = ePhase::Period;
    _hasFired = true;
    _fire(*this);
}
