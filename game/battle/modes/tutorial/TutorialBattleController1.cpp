/*
 * Runs the first battle as a chain of lessons: PlayScriptAsync awaits them one by one, while side
 * tasks on the Fight scope send rings of enemies, mend the hero and give her mana. The lessons
 * share Step, which also decides whether health bars may be attached and whether picks are guided,
 * so its changes have to come at the right moment. ReadyMode has to find the arrow, talk and goal
 * of the stage before the script starts, since the walk and the search for drops use them
 * unchecked. Time, movement and picks are held by local guards and run again when these go out of
 * scope.
 */
#include "game/battle/modes/tutorial/TutorialBattleController1.h"

#include "engine/base/Services.h"
#include "engine/world/Camera.h"
#include "game/battle/core/units/BattleDropItemInfo.h"
#include "game/battle/flow/BattleNeeds.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/view/stage/StageObjects.h"
#include "game/core/TimeController.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"
#include "game/data/TutorialType.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

constexpr const char* Ment = "Tutorial_FirstBattle_Ment";
constexpr int32_t Zozovu = 10001, ExpItem = 8001, Slimps = 99001, Boss = 99002;
constexpr int32_t OpeningScene = 1001, BossScene = 1201;

// As far as its script has come: see UIBattleControlModel.
enum eStep { Arrives, ShowsHero, ShowsStick, ShowsLevel, FightsFreely };

}  // namespace

void TutorialBattleController1::Start(::Battles& battles) {
    // Static, because the battle is handed its address and goes on after this call has returned.
    static const CommonStageData stage = [] {
        CommonStageData row;  // it has none in the tables
        row.BGM = "BGM_FrigidPalace";
        return row;
    }();
    const auto deck = Service<PlayerDataManager>().Heroes->CreateDummyDeckInfo();
    deck->ActorGroups = {Zozovu};
    battles.Start<TutorialBattleController1>({.Stage = &stage, .Deck = deck});
}

// --- Readying ---

std::vector<int32_t> TutorialBattleController1::SpawnerGroups() const { return {Slimps, Boss}; }

// DropItemByDie drops this item by the same constant, so the two have to change together.
void TutorialBattleController1::NameNeeds(BattleNeeds& needs) const {
    TutorialBattleController::NameNeeds(needs);
    needs.Item(ExpItem);
}

// Hero() dereferences HeroInfo without a check, so the base call that creates the characters comes
// first. She stays hidden until WalkToTheGateAsync shows her with the teleport effect.
void TutorialBattleController1::CreateDefaultCharacters() {
    TutorialBattleController::CreateDefaultCharacters();
    Hero().WhenHide(true);
}

// BeginReadying sets Step to 0, which is Arrives, so units made while readying get no bar.
// MeetEnemiesAsync therefore has to attach the hero's by hand.
void TutorialBattleController1::AttachHPView(BattleUnitInfo& unit) {
    if (Step != Arrives) TutorialBattleController::AttachHPView(unit);
}

void TutorialBattleController1::ReadyMode() {
    const SceneObject& stage = GetStageView().Object();
    _arrow = stage.GetBelow<StageLookAt>();
    _talk = stage.GetBelow<StageTalkTrigger>();
    _goal = stage.GetBelow<StageColliderTrigger>();
    // Fails before the script begins, rather than in the middle of a lesson that needs the missing
    // object.
    if (!_arrow || !_talk || !_goal) throw std::runtime_error("'" + GetAddress() + "' leads nowhere");
}

// --- Drops and picks ---

void TutorialBattleController1::DropItemByDie(BattleUnitInfo& unit) {
    const ItemData* exp = Service<ItemTable>().Find(ExpItem);
    // The count goes up before the item is checked, so each death counts: drops come at the 4th,
    // 8th, 12th and so on. The base class isn't called, so this alone decides what falls here.
    if (++_deaths % 4 == 0 && exp) Drops.DropItem(*exp, LevelUps.Exp > 0 ? unit.Position() : BeyondReach(unit));
}

// Until she has found one, she has to walk to them: that is the lesson.
Vec2 TutorialBattleController1::BeyondReach(const BattleUnitInfo& unit) const {
    // Keeps the direction from the hero to the dead enemy but stretches the distance to at least
    // 4. An enemy that died 1.5 away leaves its drop 4 away on the same line, one that died 6 away
    // leaves it where it fell. A place outside the map is given up for the enemy's own.
    constexpr float reach = 4;
    const Vec2 away = unit.Position() - Hero().Position();
    const Vec2 place = Hero().Position() + away.Normalized() * std::max(away.Length(), reach);
    return IsMapInsidePos(place) ? place : unit.Position();
}

bool TutorialBattleController1::IsPickGuided() const { return Step < FightsFreely; }

// While picks are guided, just the groups of the fixed list are offered, so that the cards fit the
// words of LearnSkillAsync. Afterwards the base class decides.
bool TutorialBattleController1::OffersSkill(const SkillData& skill) const {
    if (!IsPickGuided()) return TutorialBattleController::OffersSkill(skill);
    return std::ranges::count(Choices::GuidedGroups, skill.Group) > 0;
}

// --- The script ---

Task<> TutorialBattleController1::PlayScriptAsync() {
    // Held over the first three lessons, so that no level-up opens a pick in the middle of them.
    // It has to go before LearnSkillAsync, which waits for just that pick.
    Guard noPicks = BlockLevelUps();
    co_await WalkToTheGateAsync();
    co_await MeetEnemiesAsync();
    // Started, not awaited: it loops until Fight ends, and awaiting it would hold up the script
    // for good.
    Fight.Start(WatchHpAsync());
    co_await FindExpAsync();
    noPicks.Drop();
    co_await LearnSkillAsync();

    Step = FightsFreely;
    // Runs beside the script. The rings come at 0, 2 and 4 seconds of game time, so the three of
    // them are out when the strike begins after 5.
    Run(SurroundAsync(3), Fight);
    co_await Delay(5, Clock::Game, Life);
    co_await StrikeAsync();
    co_await BeatBossAsync();
    co_await ReportAsync();
}

Task<> TutorialBattleController1::WalkToTheGateAsync() {
    ChangeCameraOrthoSize(7, 0, Clock::Real);  // near her, until there is more to see
    PlayFx("FX_Teleport", Hero().Position());
    Hero().WhenHide(false);
    co_await Delay(2, Clock::Game, Life);
    co_await Screens.ShowSceneAsync(OpeningScene, Life);
    co_await Guide.OpenMent(Ment, {4, 5});

    // Bounds the listener and the talks to this walk. Both have to end with the coroutine, since
    // the listener writes to one of its local variables.
    ScopeSlot walk;
    Scope& way = walk.Renew(Life);
    bool hasArrived = false;
    const auto look = [&hasArrived](const StageEvent& event) {
        hasArrived = hasArrived || std::holds_alternative<StageColliderTriggerInfo>(event);
    };
    // Listens from before the stick is released. An arrival while the script still waits for the
    // first touch is kept in the flag, where a later wait for the next event would miss it.
    GetStageView().WhenEvent.Subscribe(look, way);
    way.Start(TalkOnTheWayAsync(way));

    Step = ShowsStick;
    Guide.OpenCircleNoRaycast({"UIBattleControl", "BeginObject"}, 250);
    Control.Begin();
    _arrow->Setup(Hero());
    co_await Until([this] { return IsTouch.Value(); }, Life);
    Guide.CloseMent();
    co_await Until([&hasArrived] { return hasArrived; }, Life);
    for (SceneObject* mark : {&_arrow->Object(), &_talk->Object(), &_goal->Object()}) mark->SetActive(false);
}

// Waits for events on the walk's scope, so the loop ends with the walk. The guards last for one
// turn of the loop: time and movement are free again before the next event is awaited.
Task<> TutorialBattleController1::TalkOnTheWayAsync(Scope& way) {
    while (true) {
        const StageEvent event = co_await Next(GetStageView().WhenEvent, way);
        const auto* talk = std::get_if<StageTalkInfo>(&event);
        if (!talk) continue;
        const Guard stopped = Game.Time.AddScale(1, 0, 0.3f), blocked = Control.BlockMove();
        co_await Screens.ShowTalkHalfAsync(talk->TalkGroup, Life);
    }
}

Task<> TutorialBattleController1::MeetEnemiesAsync() {
    const Guard blocked = Control.BlockMove();
    ShakeCamera(0.3f, 7, 5);
    co_await Delay(1, Clock::Game, Life);
    // Two rings, at 0 and 2 seconds, come before time is stopped after 3. The third counts on the
    // game clock and so waits until the guard has gone.
    Run(SurroundAsync(3), Fight);
    co_await Delay(3, Clock::Real, Life);
    const Guard stopped = co_await StopTimeAsync(0.3f);
    // Time stands here, so the wait has to use the real clock; on the game clock it wouldn't end.
    co_await Delay(0.5, Clock::Real, Life);
    ChangeCameraOrthoSize(12, 1, Clock::Game);
    co_await Guide.OpenMent(Ment, {8, 9});
    Guide.CloseMent();
    AttachHPView(Hero());
    Step = ShowsHero;
    Hero().StartLaunchers();
}

Task<> TutorialBattleController1::FindExpAsync() {
    co_await Until([this] { return !DropItemInfos.empty(); }, Life);
    co_await Delay(0.3, Clock::Game, Life);  // until it can be seen
    const auto isDue = [this] {              // it's nearly found, or nearly out of sight
        const SceneObject* drop = NearestDrop();
        // Without a drop the distance counts as 0, which is due at once, so the script isn't stuck
        // when it has been picked up already. A drop 4 away waits until she is nearer than 2.5 or
        // farther than 5.
        const float way = drop ? (drop->Position().XY() - Hero().Position()).Length() : 0;
        return way < 2.5f || way > 5;
    };
    co_await Until(isDue, 2, Life);  // she has only just begun to fight
    {
        // The block ends this guard before the search below, for which she has to be able to walk.
        const Guard stopped = co_await StopTimeAsync();
        ReleaseAllDamageUI();
        // Looked up again, since the wait for the stop may have let her take the drop or come
        // nearer to another. With none left, the circle is skipped and the words are still said.
        SceneObject* drop = NearestDrop();
        const Guard onTop = drop ? drop->Get<BattleUnitView>()->LiftToTop() : Guard();
        if (drop) {
            const Vec2 place = Camera::Find(eCameraLayers::World)->ToScreen(drop->Position());
            co_await Guide.OpenCircleFullScreenRaycast(place, 200);
        }
        co_await Guide.OpenMent(Ment, {13});
        Guide.CloseMent();
    }
    ScopeSlot search;
    LeadToDrops(search.Renew(Life));
    co_await Until([this] { return LevelUps.Exp > 0; }, Life);

    const Guard stopped = co_await StopTimeAsync();
    Step = ShowsLevel;
    co_await Guide.OpenCircleFullScreenRaycast({"UIBattleControl", "TextPlayerLevel"}, 250, GuideSteps::InBattle);
    co_await Guide.OpenMent(Ment, {15, 17});
    Guide.CloseMent();
}

Task<> TutorialBattleController1::LearnSkillAsync() {
    ScopeSlot search;
    LeadToDrops(search.Renew(Life));
    const Ref<UIView> pick = co_await Guide.WaitForPlayerToOpen("UIBattleAttachSkill");
    // Ended here and not at the end of the coroutine, so that the arrow is gone while the cards
    // are explained.
    search.End();
    co_await Guide.OpenMent(Ment, {20, 21, 22});
    if (const SceneObject* card = pick->Cell("Container", 0)) {
        co_await Guide.OpenBox(card->Find("ImageSkillIcon"));
        Guide.Press(card->Find("ButtonBaseSkillInfo"));
        co_await Guide.OpenBox({"UITooltip", "RectTTutorialFocusArea"});
        Service<UIController>().Close("UITooltip");
    }
    co_await Guide.OpenMent(Ment, {23, 24});
    // The first card served to explain, the third is the one to be tapped. If there is no third,
    // the script just waits for the pick to close.
    if (SceneObject* card = pick->Cell("Container", 2)) co_await Guide.OpenBox(card, GuideSteps::Click);
    co_await Guide.WaitForCloseUI("UIBattleAttachSkill");

    ShowMentUI(Hero(), TextTable::Get("Tutorial_Zozovu_Ment_extra"), 2, Clock::Game);
    co_await Delay(1, Clock::Real, Life);
    const Guard stopped = co_await StopTimeAsync(0.3f);
    co_await Delay(1, Clock::Real, Life);
    co_await Guide.OpenMent(Ment, {27});
    Guide.CloseMent();
}

Task<> TutorialBattleController1::StrikeAsync() {
    const Guard noPicks = BlockLevelUps();
    Guard stopped = co_await StopTimeAsync(0.5f);
    co_await Delay(0.5, Clock::Real, Life);
    ReleaseAllDamageUI();
    co_await Guide.OpenMent(Ment, {30, 31});
    Guide.CloseMent();
    co_await FillManaAsync(Hero());
    co_await Guide.OpenMent(Ment, {32});
    // The guard is handed over, so that the called method decides when time runs again, not the
    // end of this one.
    co_await UseSpecialSkillAsync(std::move(stopped));
    co_await Delay(0.5, Clock::Real, Life);
}

Task<> TutorialBattleController1::BeatBossAsync() {
    {
        const Guard noPicks = BlockLevelUps(), noSkills = Party.PauseHeroesSkillLaunchers();
        Spawners.SpawnEnemys(Boss);
        // Has to be seen first: the list is still empty right after the spawn, and the wait for
        // the boss's end below would be over at once.
        co_await Until([this] { return !Bosses.BossInfos.empty(); }, Life);
        co_await Delay(1, Clock::Game, Life);
        const Guard stopped = co_await StopTimeAsync(), blocked = Control.BlockMove();
        co_await Screens.ShowSceneAsync(BossScene, Life);
        co_await Guide.OpenMent(Ment, {34, 35});
        Guide.CloseMent();
    }
    Fight.Start(GiveManaAsync());
    co_await Until([this] { return Bosses.BossInfos.empty(); }, Life);
}

// Who leaves without is asked to play it again at the next start.
Task<> TutorialBattleController1::ReportAsync() {
    const Guard noPicks = BlockLevelUps();
    co_await Delay(1, Clock::Game, Life);
    const Guard stopped = co_await StopTimeAsync();
    co_await Guide.OpenMent(Ment, {36});
    Guide.CloseMent();
    // Sends at least once. The script ends when the reply is accepted or when the player doesn't
    // want to send again.
    do {
        const auto reply =
            co_await Result.Server.Send(CS_TutorialClear{.DataIndex = int32_t(eTutorialType::TutorialBattle)});
        if (co_await Result.AcceptAsync(reply, false)) co_return;
    } while (co_await Result.AskToSendAgainAsync());
}

// --- Beside it ---

Task<> TutorialBattleController1::SurroundAsync(int rings) {
    for (int ring = 0; ring < rings; ring++) {
        SpawnRing(Slimps);
        Hero().WhenShake();
        co_await Delay(2, Clock::Game, Fight);
    }
}

Task<> TutorialBattleController1::WatchHpAsync() {
    // Both are whole numbers, so without the conversion the division would give 0 for any loss of
    // health. With 1000 at most, 299 is low and 300 is not.
    const auto isLow = [this] { return double(Hero().Hp) / double(Hero().MaxHp) < 0.3; };
    while (true) {
        co_await Until(isLow, Fight);
        const Guard stopped = co_await StopTimeAsync();
        co_await Guide.OpenMent("Tutorial_SecondBattle_Recovery");
        // Mended while time stands, so nothing hits her in between. It also makes isLow false
        // again, without which the loop would stop time once more right away.
        Hero().Hp = Hero().MaxHp.Value();
        Guide.CloseMent();
    }
}

Task<> TutorialBattleController1::GiveManaAsync() {
    while (true) {
        // A twentieth at once and after each second of game time: an empty bar is full after about
        // 20 seconds, even without other gains.
        Hero().CorrectMana(Hero().MaxMana() / 20);
        co_await Delay(1, Clock::Game, Fight);
    }
}

// Null when nothing lies about. Callers ask again instead of keeping the result, as drops come and
// go.
SceneObject* TutorialBattleController1::NearestDrop() const {
    const auto distance = [this](const BattleDropItemInfo* drop) {
        return (drop->Position() - Hero().Position()).Length();
    };
    const auto nearest = std::ranges::min_element(DropItemInfos, {}, distance);
    return nearest == DropItemInfos.end() ? nullptr : &(*nearest)->View->Object();
}

void TutorialBattleController1::LeadToDrops(Scope& scope) {
    const auto lead = [this, goal = Ref<SceneObject>()]() mutable {
        SceneObject* next = NearestDrop();
        // Leaves the arrow alone while the target is the same and its visibility fits. The second
        // test matters on the first frame: with no drop, goal and next are both null, yet an arrow
        // left on has to be hidden.
        if (goal.Get() == next && _arrow->Active() == (next != nullptr)) return;
        goal = next;
        _arrow->Object().SetActive(false);
        if (next) _arrow->Setup(Hero(), *next);
    };
    EachFrame(Phase::Update, lead, scope);
    scope.WhenEnds([this] { _arrow->Object().SetActive(false); });
}
