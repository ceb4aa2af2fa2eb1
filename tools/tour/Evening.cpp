/*
 * Plays a player's progress as one step of a tour: what was earned is spent, the battle asked for
 * next is started and fought on auto play, and that repeats until the wanted lesson is cleared and
 * the orientation asks for no battle. FightAsync expects a battle that has already begun and
 * leaves the game in the lobby, where the next round starts. Every battle prints a line with its
 * power, times and result. Too little power, or too many defeats in a row, ends the step with an
 * exception.
 */
#include "tools/tour/Evening.h"

#include <cstdio>

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/battle/flow/Battles.h"
#include "game/data/ProgressTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/screens/stages/squad/BattleEntry.h"
#include "tools/tour/Growth.h"
#include "tools/tour/Rewards.h"
#include "tools/tour/Screen.h"
#include "tools/tour/TourPlayer.h"

namespace {

// What is bought may end a mission, whose reward buys more.
Task<> GrowAsync() {
    // Both helpers live through all rounds. The loop ends after the first round in which neither
    // TakeAsync nor SpendAsync returns true; |= lets the spending run even when there was no
    // reward to take.
    Rewards rewards;
    Growth growth;
    bool goesOn = true;
    while (goesOn) {
        goesOn = co_await rewards.TakeAsync();
        goesOn |= co_await growth.SpendAsync();
    }
}

// The callback keeps this and the battle by reference, so both must outlive the scope given to
// Follow. FightAsync declares the scope last for that reason.
struct BattleTimes {
    double Seconds = 0, BossSeconds = 0;

    void Follow(const BattleController& battle, Scope& scope) {
        const auto count = [this, &battle] {
            const double delta = FrameLoop::Current().Delta(Clock::Game);
            Seconds += delta;
            // Time with a boss is part of Seconds, not added to it: 60 s of battle with a boss for
            // the last 20 count as 60 and 20.
            if (!battle.Bosses.BossInfos.empty()) BossSeconds += delta;
        };
        EachFrame(Phase::End, count, scope);
    }
};

int32_t RecommendedPower(const CommonStageData& stage) {
    const auto& account = Service<PlayerDataManager>();
    // This kind of stage has a recommendation for each grade, so the account's current grade picks
    // the number.
    if (const auto* room = dynamic_cast<const AbilityTestStageData*>(&stage))
        return room->RecommendBattlePointOf(int32_t(account.Data.AbilityTestInfo.CurrentGrade));
    return RecommendedPowerOf(stage, account);
}

// The battle that has just begun, on auto play, and back to the lobby. True for a win.
Task<bool> FightAsync(TourPlayer& player) {
    // The shared pointer keeps the battle for its results, which are read after it is over.
    const std::shared_ptr<BattleController> battle = Service<Battles>().Current();
    const CommonStageData& stage = *battle->GetStageData<CommonStageData>();
    // Taken before the battle, so that the comparison further down is about the power it was begun
    // with.
    const int32_t power = Growth().Power(), recommended = RecommendedPower(stage);
    BattleTimes times;
    Scope watching;
    times.Follow(*battle, watching);
    co_await player.PlayLineAsync("until over auto");
    // Counting stops here, or the way back to the lobby would be added to the times.
    watching.End();

    // The dressing room ends when its time is up: its waves are what counts.
    const bool isCounted = ContentOfStage(stage) == eContentsType::CoordiHouse && battle->Waves.ClearWave > 0;
    // A CoordiHouse battle with three cleared waves is won even if IsBattleResult is false; with
    // none, IsBattleResult decides.
    const bool isWon = battle->Result.IsBattleResult || isCounted;
    std::printf(
        "  %s %d %s: academy rank %d, power %d of %d, %.0f s, %.0f s with a boss, %d waves, %d picks, score %d, missions %d\n",
        EnumName(ContentOfStage(stage)).c_str(), stage.Index, isWon ? "won" : "lost",
        Service<PlayerDataManager>().Progress->GetAcademyRank(), power, recommended, times.Seconds,
        times.BossSeconds, battle->Waves.ClearWave, battle->LevelUps.ExpLevel, battle->CalcBattleScore(),
        std::popcount(uint32_t(battle->Missions.WonBits())));
    // Shows the line at once, and keeps it if the process dies before its buffer is written out.
    std::fflush(stdout);
    if (auto& seed = Service<Battles>().Seed) ++*seed;  // or the next try would be the same battle
    // Thrown after the line is printed, so its numbers can be read. It applies to a win as well.
    if (power < recommended) throw std::runtime_error("what was earned doesn't pay for this battle");

    co_await player.PlayLineAsync(
        "keep UIBattleFinishView ButtonClose UITalkView ButtonSkip UIMessageBoxView Button1 until UILobbyHUDView ButtonLobby");
    // The line before ends at a button of the HUD, which need not mean the lobby itself, so it
    // goes back step by step until IsInLobby agrees.
    while (!IsInLobby()) {
        co_await player.PlayLineAsync("back");
        co_await player.PlayLineAsync("wait 0.5");
    }
    co_return isWon;
}

// --- The battles that the orientation asks for beside the lessons ---

bool IsAskedToFight() {
    using enum eAchievementMissionType;
    constexpr std::array battles{ClearFarmingStage, ClearCostumeStage, ClearAbilityTest,
                                 Client_OnTimeClearOlympiadPhase};
    const auto steps = Service<PlayerDataManager>().GetEventOnBoardingInfo();
    // No orientation, or none of its missions active, counts as not being asked.
    const AchievementData* mission = steps ? steps->GetActiveMission() : nullptr;
    return mission && std::ranges::count(battles, mission->MissionType) > 0;
}

// Its own button leads there. Where it asks for three, each is another one, and trips are as far as they may be.
Task<> FollowOrientationAsync(TourPlayer& player) {
    const auto& account = Service<PlayerDataManager>();
    const auto steps = account.GetEventOnBoardingInfo();
    // Neither pointer is checked here: call this only right after IsAskedToFight has returned
    // true.
    const bool isTrip = steps->GetActiveMission()->MissionType == eAchievementMissionType::ClearFarmingStage;
    // Counts from one: with one of three battles done, place is 2, which selects TripSlotCell#2 or
    // Stage2 below.
    const uint32_t place = steps->GetMissionProcressCurrent() + 1;
    co_await player.PlayLineAsync("press UILobbyView QuestRoot");
    co_await player.PlayLineAsync("press UIEventOnBoardingView CurrentMissionGoto");
    if (isTrip)
        co_await player.PlayLineAsync(Format("press UIFarmingStageView TripSlotCell#{0}/ButtonLevel{1}", place,
                                             account.Progress->GetFarmingStageMaxLevel()));
    co_await player.PlayLineAsync(Format(
        "keep UIOlympiadOpenView Outside UIRollingOfferView ButtonClose "
        "UIFarmingStageView TripSlotCell#{0}/ButtonStart UICoordiHouseView ButtonGoto "
        "UIAbilityTestView Stage{0} UIOlympiadView ButtonBattleStart until UIDeckSelectView ButtonBattleStart",
        place));
    co_await player.PlayLineAsync("enter");
}

Task<> StudyAsync(TourPlayer& player, TourPlayer::Words words) {
    const auto last = int32_t(NumberOf(words[0])), tries = int32_t(NumberOf(words[1]));
    co_await GrowAsync();
    // Asked anew after each battle, so the orientation goes first even when the lesson is already
    // cleared. lost counts defeats in a row: after two defeats and a win it is 0 again. TRIES must
    // be at least 1, as a win leaves 0 too.
    for (int32_t lost = 0; IsAskedToFight() || !Service<PlayerDataManager>().Progress->IsClearStage(last);) {
        co_await (IsAskedToFight() ? FollowOrientationAsync(player) : player.PlayLineAsync("attend"));
        lost = co_await FightAsync(player) ? 0 : lost + 1;
        if (lost == tries) throw std::runtime_error(Format("a battle was lost {0} times", tries));
        co_await GrowAsync();
    }
}

}  // namespace

void TeachEvening(TourPlayer& player) {
    // std::ref is needed because bind_front would otherwise store a copy of the player.
    player.Teach({"study LESSON TRIES", 2, std::bind_front(StudyAsync, std::ref(player))});
}
