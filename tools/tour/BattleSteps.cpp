/*
 * Gives a tour the steps that start a battle, wait for a point in it, change it and end it.
 * TeachBattleSteps registers them, and the player hands each one the words that followed its name.
 * Steps that need a running battle fetch it through PresentBattle, and a step that can't do its
 * work throws a runtime_error with the reason. Steps such as "battle" and "until" wait over
 * frames, while "decide" and "clear" act at once and leave the waiting to a later step. Helpers
 * that act on each frame are tied to a Scope and stop with it.
 */
#include "tools/tour/BattleSteps.h"

#include "engine/base/math/Directions.h"
#include "engine/platform/App.h"
#include "game/battle/core/bases/MissileBase.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/bases/UpkeepEffect.h"
#include "game/battle/core/loadout/SkillChoice.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/flow/BattleNeeds.h"
#include "game/battle/flow/Battles.h"
#include "game/battle/modes/BattleModes.h"
#include "game/battle/view/stage/StageObjects.h"
#include "game/data/ItemTable.h"
#include "game/data/LauncherTypes.h"
#include "game/data/TeacherTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/battle/picks/UIBattleAttachSkillModel.h"
#include "tools/tour/TourPlayer.h"

namespace {

using StepWords = TourPlayer::Words;

// Throws for a missing word instead of reading past the end, so steps can ask for their numbers
// without counting words first.
int32_t WholeOf(const StepWords& words, size_t at) {
    if (at >= words.size()) throw std::runtime_error("a number is missing");
    return int32_t(NumberOf(words[at]));
}

// Gives a reference that the caller doesn't own. It is fetched anew in each step, as the battle
// may have changed between two of them.
BattleController& PresentBattle() {
    if (const auto& battle = Service<Battles>().Current()) return *battle;
    throw std::runtime_error("there is no battle");
}

// Presses what comes between the squad and the battle: a warning, or a talk.
Task<> EnterAsync(TourPlayer& player, StepWords) {
    const auto& ui = Service<UIController>();
    const auto& battles = Service<Battles>();
    // Checks given to HoldsAsync return an empty text once they hold, and until then the complaint
    // to report.
    const auto isAsked = [&ui] { return ui.IsOpen("UITalk") || ui.IsOpen("UIMessageBox"); };
    co_await player.PlayLineAsync("press UIDeckSelectView ButtonBattleStart");
    co_await player.HoldsAsync([&] { return isAsked() || battles.IsChanging() ? "" : "no battle starts"; });
    // Without a question the battle is already on its way and there is nothing to press. A talk is
    // skipped first, and both ways end at the first button of the message box.
    if (isAsked()) {
        if (ui.IsOpen("UITalk")) co_await player.PlayLineAsync("press UITalkView ButtonSkip");
        co_await player.PlayLineAsync("press UIMessageBoxView Button1");
    }
    co_await player.PlayLineAsync("gone UIDeckSelectView");
    // IsChanging was the sign that a battle is coming; when it turns false, the battle stands. The
    // longer limit leaves time for loading.
    co_await player.HoldsAsync([&] { return battles.IsChanging() ? "the battle doesn't begin" : ""; }, 30);
}

Task<> AttendAsync(TourPlayer& player, StepWords) {
    const auto& ui = Service<UIController>();
    co_await player.PlayLineAsync("press UILobbyView ButtonAcademy");
    co_await player.PlayLineAsync("wait UIStoryStageView");
    // The lesson can be started only when nothing blocks the stage screen any more.
    const auto isComing = [&ui] { return ui.Find("UIStageMain")->BlockReasons.Any(); };
    co_await player.HoldsAsync([&] { return isComing() ? "the hub still shows no lesson" : ""; });
    co_await player.PlayLineAsync("wait 0.5");  // then it tells its news
    // The news may or may not come. If it is open it is closed first, so that it doesn't lie over
    // the start button.
    if (ui.IsOpen("UIStoryStageOpen")) co_await player.PlayLineAsync("back");
    co_await player.PlayLineAsync("press UIStoryStageView ButtonBattleStart");
    co_await EnterAsync(player, {});
}

Task<> SeedAsync(StepWords words) {
    // Stays set for later battles, so this step belongs before the one that starts the battle.
    Service<Battles>().Seed = uint64_t(WholeOf(words, 0));
    co_return;
}

// Heroes that the account lacks come as previews.
std::shared_ptr<DeckInfo> DeckOfStep(const StepWords& words) {
    // words[0] is the stage. Alone, it means the account's own first deck; otherwise the heroes
    // fill places from 0 on. "battle 5 11 12" puts hero 11 at place 0 and hero 12 at place 1.
    auto& player = Service<PlayerDataManager>();
    if (words.size() == 1) return player.Heroes->GetDeckInfo(0);
    const auto deck = player.Heroes->CreateDummyDeckInfo();
    for (size_t at = 1; at < words.size(); at++) {
        auto hero = player.Heroes->GetCharacterInfoByGroup(WholeOf(words, at));
        deck->AddDummyCharacterInfo(int32_t(at - 1),
                                    hero ? hero : player.Heroes->CreateDummyCharacterInfo(WholeOf(words, at)));
    }
    return deck;
}

Task<> BattleAsync(TourPlayer& player, StepWords words) {
    const BattleOrder order{Service<StageTable>().Find(WholeOf(words, 0)), DeckOfStep(words)};
    // Both may be null: the stage for an unknown number, the deck when the account has none to
    // give.
    if (!order.Stage || !order.Deck) throw std::runtime_error("there is no such stage, or no account yet");
    auto& battles = Service<Battles>();
    // A battle that is still coming or going has to finish that before the next one is ordered.
    co_await player.HoldsAsync([&] { return battles.IsChanging() ? "another battle comes or goes" : ""; });
    StartBattle(battles, order);
    co_await player.HoldsAsync([&] { return battles.IsChanging() ? "the battle has not begun" : ""; });
    // Called only for its exception: the change may have ended without a battle.
    PresentBattle();
}

// Compares the exact index, not the group, and holds only while the launcher is at work, so it has
// to be asked on each frame.
bool IsEnemyUsing(const BattleController& battle, int32_t skill) {
    for (const BattleUnitInfo* enemy : battle.EnemyInfos)
        for (const SkillLauncher* launcher : enemy->Launchers())
            if (launcher->Context.Skill->Index == skill && launcher->IsLaunching()) return true;
    return false;
}

// Tells whether the battle is at the named point now. A wave counts once it is reached or passed:
// "wave 3" also holds in wave 4. The points "heroes" and "fight" wait until no level-up is
// running. An unknown name throws, with the list of those that exist.
bool HasReached(const BattleController& battle, const std::string& point, int32_t number) {
    const bool isOver = battle.State == eBattleState::Finished;
    if (point == "wave") return battle.Waves.CurrentBattleWaveData && battle.Waves.CurrentWave() >= number;
    if (point == "attack") return IsEnemyUsing(battle, number);
    if (point == "boss") return !battle.Bosses.BossInfos.empty();
    if (point == "heroes") return std::ssize(battle.HeroInfos) >= number && !battle.LevelUps.IsRunning();
    if (point == "fight") return battle.IsInPlay() && !battle.LevelUps.IsRunning();
    if (point == "pick") return Service<UIController>().IsOpen("UIBattleAttachSkill");
    if (point == "over") return isOver;
    if (point == "won") return isOver && battle.Result.IsBattleResult;
    if (point == "lost") return isOver && !battle.Result.IsBattleResult;
    throw std::runtime_error("there is no '" + point +
                             "'; there are: wave, attack, heroes, boss, pick, fight, won, lost, over");
}

// By the arrow keys, round and round.
void WalkInCircles(Scope& scope) {
    // A full circle takes 7.2 seconds of game time; after 1.8 seconds the direction has turned by
    // 90 degrees.
    constexpr double degreesASecond = 50;
    Input& input = Service<App>().Input;
    const auto turn = [&input, start = FrameLoop::Current().Now(Clock::Game)] {
        input.Arrows = DirectionOf(float((FrameLoop::Current().Now(Clock::Game) - start) * degreesASecond));
    };
    EachFrame(Phase::End, turn, scope);
    // Without this the last direction would stay pressed after the step.
    scope.WhenEnds([&input] { input.Arrows = {}; });
}

Task<> FollowAsync(TourPlayer& player, StepWords words) {
    Scope walk;
    // Asked anew on each frame, as the arrow turns while the hero walks. Without an arrow the
    // direction is zero and the hero stands.
    EachFrame(Phase::End, [] { Service<App>().Input.Arrows = WayOfArrow(); }, walk);
    walk.WhenEnds([] { Service<App>().Input.Arrows = {}; });
    co_await player.PlayLineAsync("wait " + words[0] + " 60");
}

// Also in the lessons before a player has it. Contests bring it with their field.
void LetAutoPlay(BattleController& battle) {
    const SkillData* skill = battle.Game.Skills.Find(BattleController::AutoPlaySkill);
    // Where the battle doesn't offer the mode, its skill is attached and started first, and only
    // then is the mode switched on.
    if (!battle.OffersAutoMode())
        if (SkillLauncher* launcher = battle.AttachSkill(*battle.FieldOwner, *skill)) launcher->Start();
    battle.Control.SetAutoMode(true);
}

// As a player would who takes the best card, reads nothing and wants no second chance.
void TapThroughPicks() {
    const auto& ui = Service<UIController>();
    // Runs on each frame, so each screen may be closed, or open without a view yet. A card is
    // tapped only when the view takes taps.
    if (auto* pick = ui.Find<UIBattleAttachSkillModel>(); pick && pick->View && pick->View->TakesTaps())
        pick->Cards.Tap(pick->Cards[pick->BestCard()]);
    for (const ScreenId result :
         {ScreenId("UIBattleBonusSkillResult"), ScreenId("UIBattleCombineTeacherSkillResult")})
        if (const CallUIEvent* it = ui.Find(result); it && it->View) it->View->Press("ButtonClose");
    if (const CallUIEvent* it = ui.Find("UIBattleRebirth"); it && it->View) it->View->Press("Button2");
}

// However strong the squad is, those who have the skill live to use it.
void SpareUsersOf(int32_t skill, Scope& scope) {
    const auto spare = [skill](BattleUnitInfo*, BattleUnitInfo& target, DamageInfo hit) {
        const bool hasIt = std::ranges::count(target.Data->Skills, skill) > 0;
        // Lets a hit take a target down to half its health and no further. With 600 of 1000 left,
        // a hit of 300 does 100, and the next one does 0. Others take the full damage.
        return hasIt ? std::min(hit.Damage, target.Hp - target.MaxHp / 2) : hit.Damage;
    };
    PresentBattle().AssignProcAttackDamage(spare, scope);
}

// Waits until the battle reaches a point, or fails as soon as it is over without having reached
// it. Walking, auto play, sparing and tapping are set up before the wait.
Task<> UntilStepAsync(TourPlayer& player, StepWords words) {
    constexpr double longestBattle = 600;  // seconds
    // The second word may be a mode instead of a number: "wave 3 auto" gives 3, "fight walking"
    // gives 0. The cast is there because isdigit takes no negative values.
    const int32_t number = words.size() > 1 && std::isdigit(uint8_t(words[1][0])) ? WholeOf(words, 1) : 0;
    const auto& battle = Service<Battles>().Current();
    // Ends with the step, also when it throws, and takes the walking, the sparing and the tapping
    // with it.
    Scope meanwhile;
    if (words.back() == "walking") WalkInCircles(meanwhile);
    if (words.back() == "auto") LetAutoPlay(PresentBattle());
    if (words[0] == "attack") SpareUsersOf(number, meanwhile);
    // For "pick" the cards must stay open, as their screen is what the step waits for.
    if (words[0] != "pick") EachFrame(Phase::End, TapThroughPicks, meanwhile);
    const auto hasReached = [&] { return battle && HasReached(*battle, words[0], number); };
    // A finished battle also ends the wait; otherwise a wave that can't come any more would cost
    // the full ten minutes.
    const auto isSettled = [&] { return hasReached() || (battle && battle->State >= eBattleState::Finished); };
    co_await player.HoldsAsync([&] { return isSettled() ? "" : "no battle comes to that"; }, longestBattle);
    if (!hasReached()) throw std::runtime_error(battle->Result.IsBattleResult ? "it was won" : "it was lost");
}

// For what the battle was not readied with.
Task<> HoldAsync(BattleController& battle, const BattleNeeds& needs) {
    // Loads one after the other and ties each to the life of the battle, not to that of the step.
    for (const auto& [address, need] : needs.Templates()) co_await battle.HoldTemplateAsync(address, battle.Life);
}

// A skill of the hero's own comes at this battle level, in place of the one that it has.
Task<> GiveSkillAsync(BattleController& battle, BattleHeroInfo& hero, int32_t index, int32_t level) {
    // The number may be a skill or a group; the skill is tried first. "give set" relies on this,
    // as it passes groups.
    const SkillData* skill = battle.Game.Skills.Find(index);
    if (!skill) skill = battle.Game.Skills.FirstOfGroup(index);
    BattleNeeds needs;
    if (skill) needs.SkillGroup(skill->Group);
    // Loading comes before the old skill is detached, so the hero keeps that one while the step
    // waits.
    co_await HoldAsync(battle, needs);
    if (const auto picked = ChooseSkill(battle.Game, skill, level)) {
        if (const SkillLauncher* old = hero.LauncherOfGroup(skill->Group))
            battle.DetachSkill(hero, *old->Context.Skill);
        // The hero keeps the row, because picked ends with this block while the launcher goes on
        // using the skill.
        skill = &hero.Keep(picked->Data);
    }
    SkillLauncher* launcher = skill ? battle.AttachSkill(hero, *skill) : nullptr;
    if (!launcher) throw std::runtime_error("the main hero can't have that skill");
    launcher->Start();
}

// Slimps too tough to fall and too weak to hurt, for skills to be seen on. Dummies don't walk either.
Task<> GiveSlimpsAsync(BattleController& battle, std::vector<Vec2> places, bool areDummies) {
    // Static, since the enemies use their row long after the step. There is one for the crowd and
    // one for dummies, so that taking away the dummies' movement leaves the crowd walking. Each
    // call fills its row anew from a copy, and the game's table stays as it is.
    static ActorData rows[2];
    ActorData& slimp = rows[areDummies] = *battle.Game.Actors.Find(20001);
    slimp.MaxHp = 10'000'000;
    slimp.Skills.clear();
    if (areDummies) slimp.MovePower = 0;
    BattleNeeds needs;
    needs.Actor(slimp);
    co_await HoldAsync(battle, needs);
    for (const Vec2 place : places) battle.Spawners.BringIn(battle.Spawners.CreateEnemy(slimp, place));
}

// Spreads places in a spiral, from 2 away up to just under 5. For a count of 4 the distances are
// 2, 2.75, 3.5 and 4.25, at 0, 137.5, 275 and 52.5 degrees. The golden angle keeps neighbours in
// the list far apart.
std::vector<Vec2> PlacesAround(Vec2 center, int32_t count) {
    constexpr float goldenAngle = 137.5f;
    std::vector<Vec2> places;
    for (int32_t i = 0; i < count; i++)
        places.push_back(center + DirectionOf(goldenAngle * float(i)) * (2 + 3 * float(i) / float(count)));
    return places;
}

// Fills the stack of one who has not joined yet.
void GiveTeacher(CombineTeachers& teachers, int32_t index) {
    for (const TeacherData& row : Service<TeacherTable>()) {
        if (index != 0 && row.Index != index) continue;
        // One is added first so that the teacher has an entry, which is then found by the address
        // of the row. An index of 0 accepts any teacher; one who is active already is passed over
        // and the search goes on.
        teachers.AddCombineTeacherStack(row, 1);
        auto& teacher = *std::ranges::find(teachers.CombineTeacherCurrent, &row, &CombineTeacherSkillInfo::Data);
        teacher.Stack = teacher.MaxStack;
        if (!teacher.IsActive) return;
    }
    throw std::runtime_error("there is no such teacher who has yet to join");
}

// The first word chooses what is given, the rest are its numbers. Those who load something wait
// here until it is in the battle; the others take effect at once.
Task<> GiveAsync(StepWords words) {
    BattleController& battle = PresentBattle();
    BattleHeroInfo& hero = *battle.HeroInfo.Value();
    if (words[0] == "skill") {
        co_await GiveSkillAsync(battle, hero, WholeOf(words, 1), words.size() > 2 ? WholeOf(words, 2) : 1);
    } else if (words[0] == "set") {
        for (const int32_t group : hero.Data->AllSkillGroups)
            co_await GiveSkillAsync(battle, hero, group, WholeOf(words, 1));
    } else if (words[0] == "crowd") {
        // The places are worked out before the loading starts, around where the hero stands at
        // that moment.
        co_await GiveSlimpsAsync(battle, PlacesAround(hero.Position(), WholeOf(words, 1)), false);
    } else if (words[0] == "dummies") {
        co_await GiveSlimpsAsync(battle, PlacesAround(hero.Position(), WholeOf(words, 1)), true);
    } else if (words[0] == "dummy") {
        // An offset from the hero, not a place on the field. A missing coordinate throws.
        const Vec2 way{float(NumberOf(words.at(1))), float(NumberOf(words.at(2)))};
        co_await GiveSlimpsAsync(battle, {hero.Position() + way}, true);
    } else if (words[0] == "mana") {
        hero.CorrectMana(words.size() > 1 ? WholeOf(words, 1) : hero.MaxMana());
    } else if (words[0] == "exp") {
        battle.LevelUps.GainExp(WholeOf(words, 1));
    } else if (words[0] == "drop") {
        const ItemData* item = battle.Game.Items.Find(WholeOf(words, 1));
        const Vec2 place = hero.Position() + Vec2{words.size() > 2 ? float(NumberOf(words[2])) : 0, 0};
        if (!item || !battle.Drops.DropItem(*item, place))
            throw std::runtime_error("this battle has no such drop");
    } else if (words[0] == "hit") {
        // The nearest enemy within 100 counts as the attacker, and the number is the damage.
        battle.Attack(battle.GetNearestTarget(hero, 100), hero, {WholeOf(words, 1)});
    } else if (words[0] == "teacher") {
        GiveTeacher(battle.CombineTeachers, words.size() > 1 ? WholeOf(words, 1) : 0);
    } else if (words[0] == "time") {
        battle.Waves.BattleWaveLimitRemainTime = float(NumberOf(words.at(1)));
    } else if (words[0] == "health") {
        // Goes on after the step, for as long as the hero lives: health is filled up again at the
        // end of each frame. "hp" sets it just once.
        EachFrame(Phase::End, [&hero] { hero.Hp = hero.MaxHp.Value(); }, hero.Life);
    } else if (words[0] == "hp") {
        hero.Hp = words.size() > 1 ? WholeOf(words, 1) : hero.MaxHp.Value();
    } else {
        throw std::runtime_error(
            "there is no '" + words[0] +
            "'; there are: skill, set, crowd, dummies, dummy, mana, exp, drop, hit, teacher, time, health, hp");
    }
    co_return;
}

Task<> CastAsync(StepWords words) {
    BattleController& battle = PresentBattle();
    const EffectData* row = battle.Game.Effects.Find(WholeOf(words, 0));
    if (!row) throw std::runtime_error("there is no such effect");
    BattleNeeds needs;
    needs.Effect(*row);
    // What the effect needs has to be loaded before it is applied below.
    co_await HoldAsync(battle, needs);

    BattleHeroInfo* hero = battle.HeroInfo.Value();
    // Without a count the effect goes to the hero; with one, to that many enemies.
    UnitList targets = words.size() > 1 ? UnitList::Of(battle.EnemyInfos) : UnitList{hero};
    const auto distance = [hero](const BattleUnitInfo* it) {
        return (it->Position() - hero->Position()).Length();
    };
    // Sorting comes before the cut, so that those who remain are the nearest.
    std::ranges::sort(targets, {}, distance);
    if (words.size() > 1) targets.KeepFirst(size_t(WholeOf(words, 1)));
    if (targets.empty()) throw std::runtime_error("there is no enemy");
    for (BattleUnitInfo* target : targets) battle.ApplySkillEffect({&battle, hero}, target, *row);
}

// From here on nothing happens but what the tour does.
Task<> ClearAsync(StepWords) {
    BattleController& battle = PresentBattle();
    // New enemies are stopped first. Those already there stay on the field, but lose their skills
    // and lasting effects.
    battle.Spawners.SpawnEnemys(0);  // a group without rows, in place of the wave's
    const auto strip = [&battle](BattleUnitInfo& unit) {
        for (const SkillLauncher* launcher : unit.Launchers()) battle.DetachSkill(unit, *launcher->Context.Skill);
        unit.RemoveUpkeepEffects([](const UpkeepEffect&) { return true; });
    };
    for (BattleUnitInfo* hero : battle.HeroInfos) strip(*hero);
    for (BattleUnitInfo* enemy : battle.EnemyInfos) strip(*enemy);
    // Missiles already in flight are objects of their own below the battle's root, so they are
    // released one by one.
    for (MissileBase* missile : battle.Root().GetAllBelow<MissileBase>()) missile->Release();
    co_return;
}

Task<> FireAsync(StepWords words) {
    constexpr int32_t plainBlow = 100011;
    BattleController& battle = PresentBattle();
    co_await battle.HoldTemplateAsync(words[0], battle.Life);
    BattleUnitInfo* owner = battle.HeroInfo.Value();
    BattleUnitInfo* target = battle.GetNearestTarget(*owner, 100);
    if (!target) throw std::runtime_error("there is no enemy");
    // Turns the shot round: the enemy fires and the hero is the target.
    if (words.back() == "back") std::swap(owner, target);

    // Static because the launcher is found again by the address of this row: a second "fire" from
    // the same unit uses the launcher that is there.
    static SkillData idle;  // an orbit shrinks away without a launcher
    idle.LauncherType = eSkillLauncherType::PassiveSkillLauncer;
    if (!owner->SkillLaunchers.Find(&idle)) battle.AttachSkill(*owner, idle);
    // A copy, so that putting in the plain blow changes only what the missiles carry and not the
    // launcher itself.
    SkillContext it = (*owner->SkillLaunchers.Find(&idle))->Context;
    it.Skill = battle.Game.Skills.Find(plainBlow);
    for (int32_t i = 0; i < WholeOf(words, 1); i++) {
        // The pause lies between missiles: three of them at 0.5 seconds take one second. SECONDS
        // is read only from the second missile on.
        if (i > 0) co_await Delay(NumberOf(words.at(2)), Clock::Game, battle.Life);
        auto* missile = battle.Make<MissileBase>(words[0]);
        // Empty when the template has no missile on it.
        if (!missile) throw std::runtime_error("that is no missile");
        missile->Setup(it, target);
        missile->SetupStartInfo(owner->PositionCenter());
    }
}

// Brings about an end without playing for it, and doesn't wait for what follows. "until over" or a
// like step can do that.
Task<> DecideAsync(StepWords words) {
    BattleController& battle = PresentBattle();
    if (words[0] == "won" || words[0] == "lost") {
        battle.CallFinishUI(words[0] == "won");
    } else if (words[0] == "wave") {
        battle.Spawners.KillAllNormalEnemys();
        battle.Waves.FinishWave();
    } else if (words[0] == "boss") {
        // Goes through a copy, as a boss who falls may leave the list during the loop. The damage
        // is just the health that the boss has left.
        for (BattleUnitInfo* boss : battle.Bosses.BossInfos.Copy())
            battle.Attack(battle.HeroInfo.Value(), *boss, {boss->Hp});
    } else {
        throw std::runtime_error("there is no '" + words[0] + "'; there are: won, lost, wave, boss");
    }
    co_return;
}

}  // namespace

// Zero unless a battle is being played and its arrow is showing. The arrow's turn about Z, in
// degrees, gives the direction.
Vec2 WayOfArrow() {
    const auto battle = Service<Battles>().Current();
    if (!battle || battle->State != eBattleState::Playing) return {};
    const auto* arrow = battle->GetStageView().Object().GetBelow<StageLookAt>();
    return arrow && arrow->Active() ? DirectionOf(arrow->Object().LocalEuler().Z) : Vec2();
}

// Each step has its usage line, the number of words it can't do without, and its function. The
// player is bound by reference, so the steps act on the very one that runs them, and it has to
// outlive them.
void TeachBattleSteps(TourPlayer& player) {
    player.Teach({"seed NUMBER, of the battles from here on", 1, SeedAsync});
    player.Teach({"battle STAGE [HERO ...]", 1, std::bind_front(BattleAsync, std::ref(player))});
    player.Teach({"attend", 0, std::bind_front(AttendAsync, std::ref(player))});
    player.Teach({"enter", 0, std::bind_front(EnterAsync, std::ref(player))});
    player.Teach({"until wave N|attack SKILL|heroes N|boss|pick|fight|won|lost|over [walking|auto]", 1,
                  std::bind_front(UntilStepAsync, std::ref(player))});
    player.Teach({"follow VIEW, the arrow on the ground until that opens", 1,
                  std::bind_front(FollowAsync, std::ref(player))});
    player.Teach(
        {"give skill INDEX [LEVEL]|set LEVEL|crowd N|dummies N|dummy X Y|mana [N]|exp N|drop ITEM [X]|hit N|teacher [N]|time N|health|hp [N]",
         1, GiveAsync});
    player.Teach({"cast EFFECT [ENEMIES], on the main hero or on so many of the nearest", 1, CastAsync});
    player.Teach({"fire MISSILE COUNT [SECONDS] [back]", 2, FireAsync});
    player.Teach({"clear", 0, ClearAsync});
    player.Teach({"decide won|lost|wave|boss", 1, DecideAsync});
}
