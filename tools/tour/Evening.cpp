#include "tools/tour/Evening.h"

#include <cstdio>

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/battle/flow/Battles.h"
#include "game/player/PlayerDataManager.h"
#include "tools/tour/Growth.h"
#include "tools/tour/Rewards.h"
#include "tools/tour/Screen.h"
#include "tools/tour/TourPlayer.h"

namespace {

// What is bought may end a mission, whose reward buys more.
Task<> GrowAsync() {
    Rewards rewards;
    Growth growth;
    bool goesOn = true;
    while (goesOn) {
        goesOn = co_await rewards.TakeAsync();
        goesOn |= co_await growth.SpendAsync();
    }
}

struct BattleTimes {
    double Seconds = 0, BossSeconds = 0;

    void Follow(const BattleController& battle, Scope& scope) {
        const auto count = [this, &battle] {
            const double delta = FrameLoop::Current().Delta(Clock::Game);
            Seconds += delta;
            if (!battle.Bosses.BossInfos.empty()) BossSeconds += delta;
        };
        EachFrame(Phase::End, count, scope);
    }
};

// The next lesson on auto play, from the lobby and back to it. True for a win.
Task<bool> AttendOnAutoAsync(TourPlayer& player) {
    co_await player.PlayLineAsync("attend");
    const std::shared_ptr<BattleController> battle = Service<Battles>().Current();
    const StageData& lesson = *battle->GetStageData();
    const int32_t power = Growth().Power();
    BattleTimes times;
    Scope watching;
    times.Follow(*battle, watching);
    co_await player.PlayLineAsync("until over auto");
    watching.End();

    const bool isWon = battle->Result.IsBattleResult;
    std::printf(
        "  Lesson %d %s: academy rank %d, power %d of %d, %.0f s, %.0f s with a boss, %d picks, score %d, missions %d\n",
        lesson.Index, isWon ? "won" : "lost", Service<PlayerDataManager>().GetAcademyRank(), power,
        lesson.RecommendBattlePoint, times.Seconds, times.BossSeconds, battle->LevelUps.ExpLevel,
        battle->CalcBattleScore(), std::popcount(uint32_t(battle->Missions.WonBits())));
    std::fflush(stdout);
    if (power < lesson.RecommendBattlePoint)
        throw std::runtime_error(Format("what was earned doesn't pay for lesson {0}", lesson.Index));

    co_await player.PlayLineAsync(
        "keep UIBattleFinishView ButtonClose UITalkView ButtonSkip UIMessageBoxView Button1 until UILobbyView ButtonAcademy");
    while (!IsInLobby()) {
        co_await player.PlayLineAsync("back");
        co_await player.PlayLineAsync("wait 0.5");
    }
    co_return isWon;
}

Task<> StudyAsync(TourPlayer& player, TourPlayer::Words words) {
    const auto last = int32_t(NumberOf(words[0])), tries = int32_t(NumberOf(words[1]));
    co_await GrowAsync();
    for (int32_t lost = 0; !Service<PlayerDataManager>().IsClearStage(last);) {
        lost = co_await AttendOnAutoAsync(player) ? 0 : lost + 1;
        if (auto& seed = Service<Battles>().Seed) ++*seed;  // or the next try would be the same battle
        if (lost == tries) throw std::runtime_error(Format("a lesson was lost {0} times", tries));
        co_await GrowAsync();
    }
}

}  // namespace

void TeachEvening(TourPlayer& player) {
    player.Teach({"study LESSON TRIES", 2, std::bind_front(StudyAsync, std::ref(player))});
}
