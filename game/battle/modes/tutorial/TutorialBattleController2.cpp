/*
 * Runs the second tutorial battle, in which the party grows from one hero to three and the player
 * learns to change the leader, use the special skill and answer calls. PlayScriptAsync awaits the
 * lessons in order, built from shared helpers that spawn rings, open the pick with the joining
 * hero and lead through a call. Step tells JoiningHero whom a pick brings in, so it has to be set
 * before that pick opens. A flag of its own keeps the main hero from being changed until the
 * script allows it.
 */
#include "game/battle/modes/tutorial/TutorialBattleController2.h"

#include <ranges>

#include "engine/base/Services.h"
#include "game/battle/view/stage/StageView.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

constexpr size_t SlotOfZozovu = 0, SlotOfRezuzedor = 1, SlotOfVavi = 2;
constexpr int32_t Squad[] = {10001, 10501, 12501}, StartSkills[] = {10051, 10551, 12551};  // by slot

constexpr int32_t RezuzedorJoins = 15, VaviJoins = 18;  // steps
constexpr int32_t RingGroup = 9910, BossGroup = 99111;  // of its spawners
constexpr float WideView = 12;
constexpr const char* Lines = "Tutorial_SecondBattle_Ment";

SceneObject* CardOfJoiningHero() {
    const UIView* pick = Service<UIController>().GetView<UIView>("UIBattleAttachSkill");
    // Goes through the rows until there is no further cell. A pick that isn't open gives no card
    // at all and ends in the exception as well.
    for (size_t row = 0; SceneObject* card = pick ? pick->Cell("Container", row) : nullptr; row++)
        if (const SceneObject* joins = card->Find("JoinRoot"); joins && joins->ActiveSelf()) return card;
    throw std::runtime_error("서포터 등장 슬롯이 없음");  // nobody joins
}

}  // namespace

void TutorialBattleController2::ReadyMode() {
    if (!dynamic_cast<const StageTutorial2View*>(&GetStageView()))
        throw std::runtime_error("튜토리얼 맵 스크립트가 잘못됨");  // the wrong script is on the map
}

std::vector<int32_t> TutorialBattleController2::SpawnerGroups() const { return {RingGroup, BossGroup}; }

int32_t TutorialBattleController2::StartSkillGroup(int32_t actorGroup) const {
    // Squad and StartSkills go by the same index: 10501 is found at 1 and gets 10551. An unknown
    // group gives 3, which is past the end, and so 0.
    const auto slot = size_t(std::ranges::find(Squad, actorGroup) - Squad);
    return slot < std::size(StartSkills) ? StartSkills[slot] : 0;
}

// Names a hero at exactly these two steps and 0 at others, so it holds for as long as Step stays
// there.
int32_t TutorialBattleController2::JoiningHero() const {
    return Step == RezuzedorJoins ? Squad[SlotOfRezuzedor] : Step == VaviJoins ? Squad[SlotOfVavi] : 0;
}

bool TutorialBattleController2::ChangeMainHero(BattleHeroInfo& next) {
    return _mayChangeMainHero && TutorialBattleController::ChangeMainHero(next);
}

bool TutorialBattleController2::IsValidQTE() const {
    return Step >= VaviJoins && TutorialBattleController::IsValidQTE();
}

// --- The script ---

Task<> TutorialBattleController2::PlayScriptAsync() {
    co_await BringInRezuzedorAsync();
    co_await LearnToLeadAsync();
    co_await LearnSpecialSkillAsync();
    co_await LearnToAnswerAsync();
    co_await BringInVaviAsync();
    co_await BeatTheBossAsync();
    // Left to the end of Life, so that the last step stays in place until the battle itself is
    // over.
    Life.WhenEnds([this] { Step = Over; });
}

Task<> TutorialBattleController2::BringInRezuzedorAsync() {
    // Set one by one, so that whoever watches Step sees each of them. The last one makes
    // JoiningHero name Rezuzedor for the pick below.
    for (const int32_t step : {10, 11, 12, 13, 14, RezuzedorJoins}) Step = step;  // the HUD is there at once
    Control.Begin();
    co_await PickHeroAsync(19);
    Camera.ChangeOrthoSize(WideView, 1, Clock::Game);
    Party.StartSkillLaunchers();
}

Task<> TutorialBattleController2::LearnToLeadAsync() {
    // Three rounds of four rings with 1.5 seconds after each, so time is stopped after about 4.5
    // seconds.
    co_await SpawnRingsAsync({99101, 99102, 99103, 99104}, 3, 1.5);
    const Guard stopped = co_await StopTimeAsync();
    co_await Guide.OpenMent(Lines, {20, 21});
    // Allowed just for this tap; without it ChangeMainHero would refuse the change that the circle
    // asks for.
    _mayChangeMainHero = true;
    co_await Guide.OpenCircle(HeroCell(SlotOfRezuzedor), 200);
    _mayChangeMainHero = false;  // until Zozovu calls: who leads already can't
    Guide.CloseMent();
}

Task<> TutorialBattleController2::LearnSpecialSkillAsync() {
    co_await SpawnRingsAsync({99103, 99104}, 5, 0.2);
    co_await Delay(1.5, Clock::Game, Life);
    Guard stopped = co_await StopTimeAsync();
    co_await Guide.OpenMent(Lines, {22, 23, 24, 25});
    co_await UseSpecialSkillAsync(std::move(stopped));
}

Task<> TutorialBattleController2::LearnToAnswerAsync() {
    co_await SpawnRingsAsync({99103, 99104}, 6, 0.2);
    co_await Delay(1.5, Clock::Real, Life);
    Guard stopped = co_await StopTimeAsync();
    co_await Guide.OpenMent(Lines, {26, 27, 28});
    co_await AnswerCallAsync(SlotOfZozovu);
    // Time has to run again before the wait below, which counts on the game clock.
    stopped.Drop();
    co_await Delay(2.5, Clock::Game, Life);

    stopped = co_await StopTimeAsync();
    co_await Guide.OpenMent(Lines, {29});
    Guide.CloseMent();
    stopped.Drop();
    co_await SpawnRingsAsync({99101, 99102, 99103, 99104}, 2, 1);
    // Clears the field before the next lesson opens its scene. With no enemies left this holds at
    // once.
    co_await Until([this] { return std::ranges::all_of(EnemyInfos, &BattleUnitInfo::IsDisposed); }, Life);
}

Task<> TutorialBattleController2::BringInVaviAsync() {
    const Guard resting = Party.PauseHeroesSkillLaunchers();
    Guard still = Control.BlockMove();
    // Taken before the wait, so that picks under way can finish and no new one opens over the
    // scene. It is dropped for the pick that brings in Vavi and taken again for the words after
    // it.
    Guard noPicks = BlockLevelUps();
    co_await Until([this] { return !LevelUps.IsRunning(); }, Life);
    co_await Screens.ShowSceneAsync(1801, Life);
    noPicks.Drop();
    // Has to come before PickHeroAsync, since JoiningHero goes by it.
    Step = VaviJoins;
    co_await PickHeroAsync(30);
    noPicks = BlockLevelUps();

    Guard stopped = co_await StopTimeAsync();
    still.Drop();  // the HUD takes no taps meanwhile
    co_await Guide.OpenMent(Lines, {31, 32, 33});
    co_await AnswerCallAsync(SlotOfVavi);
    stopped.Drop();
    co_await Delay(1, Clock::Real, Life);
}

Task<> TutorialBattleController2::BeatTheBossAsync() {
    Spawners.SpawnEnemys(BossGroup);
    co_await Until([this] { return !Bosses.BossInfos.empty(); }, Life);
    co_await Delay(4, Clock::Game, Life);
    Guard stopped = co_await StopTimeAsync();
    co_await Guide.OpenMent(Lines, {34, 35});
    // The player may have changed the leader since, and a hero who leads already can't be called.
    // If Vavi leads, the call is skipped and the lesson goes straight to the special skill.
    if (HeroInfo.Value()->Data->Group != Squad[SlotOfVavi]) {
        co_await Guide.OpenMent(Lines, {36});
        co_await AnswerCallAsync(SlotOfVavi);
        stopped.Drop();
        co_await Delay(1, Clock::Real, Life);
        stopped = co_await StopTimeAsync();
    }
    co_await UseSpecialSkillAsync(std::move(stopped));

    // A boss may have left the list and still be dying, so both are asked.
    co_await Until([this] { return Bosses.BossInfos.empty() && !Bosses.IsBossDying(); }, Life);
    // Given to Life instead of a local variable, because picks and launchers have to rest until
    // the battle ends, beyond the end of this coroutine.
    Life.Hold(BlockLevelUps());
    Life.Hold(Party.PauseHeroesSkillLaunchers());
}

// --- What it consists of ---

Task<> TutorialBattleController2::SpawnRingsAsync(std::vector<int32_t> enemyRegenIndices, int rings,
                                                  double seconds) {
    // The delay follows the last round too, so callers go on only after rings times seconds of
    // game time.
    for (int ring = 0; ring < rings; ring++) {
        for (const int32_t index : enemyRegenIndices) SpawnRing(index);
        co_await Delay(seconds, Clock::Game, Life);
    }
}

Task<> TutorialBattleController2::PickHeroAsync(int line) {
    // Fills up what the current level still lacks, so that a pick becomes due. If the level takes
    // 100, 40 becomes 100, while 130 stays as it is.
    LevelUps.Exp = std::max(LevelUps.Exp, LevelUps::GetMaxExpByLevel(LevelUps.ExpLevel));
    _isPickingHero = true;  // the card is the first, where the guide's words don't cover it
    co_await Guide.WaitForOpenUI("UIBattleAttachSkill");
    _isPickingHero = false;
    co_await Guide.OpenMent(Lines, {line});
    co_await Guide.OpenBox(CardOfJoiningHero(), GuideSteps::Click);
    Guide.CloseMent();
    co_await Until([this] { return !LevelUps.IsRunning(); }, Life);  // the arrival, and other picks that are due
}

Task<> TutorialBattleController2::AnswerCallAsync(size_t slot) {
    // Stays on afterwards: from the first answered call the player may change the leader at will.
    _mayChangeMainHero = true;
    Control.ActiveQTE(int32_t(slot));
    // Gives the HUD a frame to show the call before its cell is looked up.
    co_await NextFrame(Life);
    const UIView* hud = Service<UIController>().GetView<UIView>("UIBattleControl");
    const auto calls = [](const BattleUnitInfo* hero) { return hero->AsHero()->IsQTEOpen(); };
    // The container's cells are counted by open calls, not by slots. For slot 2, with a call open
    // at slot 0 but none at slot 1, the cell is number 1.
    const auto callsAbove = size_t(std::ranges::count_if(HeroInfos | std::views::take(slot), calls));
    co_await Guide.OpenCircle(hud ? hud->Cell("RectTQTEContainer", callsAbove) : nullptr, 200,
                              GuideSteps::NoClick);
    // The circle takes no click of its own, so the script itself presses the hero's button once
    // the circle is done.
    Guide.Press(HeroCell(slot));
    Guide.CloseMent();
}
