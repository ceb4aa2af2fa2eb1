/*
 * Tries the skills of the real tables in small test battles: that they act, pause, scale with
 * their level and leave nothing behind. SkillTrial holds the battle; Enter brings in a hero with
 * chosen skills, PlayRoundsUntil stages the situations that skills wait for, and
 * ExpectNothingOutlivesTheHero removes the hero again. After that removal Enter must come before
 * the hero is used once more. The SeasonSkills tests run once for each group in SeasonHeroes,
 * while others build their own battles, read the tables only or let AutoPlay fight a whole lesson.
 */
#include <cmath>
#include <map>
#include <set>

#include "engine/world/SceneView.h"
#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/core/bases/MissileBase.h"
#include "game/battle/core/hits/Damage.h"
#include "game/battle/flow/Battles.h"
#include "game/core/CRandom.h"
#include "game/core/TimeController.h"
#include "game/data/EffectTypes.h"
#include "game/data/LauncherTypes.h"
#include "game/data/StageTables.h"
#include "game/data/TeacherTables.h"
#include "game/testing/AutoPlay.h"
#include "game/testing/TestBattleRows.h"
#include "game/testing/TestSeasonHeroes.h"

// What must hold for every skill that a hero or a teacher of the season has.
namespace {

// One hero or teacher with a set of skills, a companion, and a crowd that stands still. A round lets all happen
// to them that a skill may wait for.
class SkillTrial : public testing::Test {
public:
    TestBattle Test;
    BattleHeroInfo *Hero = nullptr, *Mate;

    SkillTrial() {
        SceneView::Current().FeedsDriver = false;
        // Some make their offers to Zozovu alone.
        Mate = &Test.Hero(PlainActor([](ActorData& it) { it.Group = 10001; }), {-1, 0});
        // Enough health to outlast the blows of a whole test, since the same crowd serves every
        // hero that enters.
        const ActorData dummy = PlainActor([](ActorData& it) { it.MaxHp = 100'000'000; });
        // A grid of 25, from 1.6 to 6 in x and from -2.2 to 2.2 in y.
        for (int x = 0; x < 5; x++)
            for (int y = -2; y <= 2; y++)
                _crowd.push_back(&Test.Enemy(dummy, {1.6f + 1.1f * float(x), 1.1f * float(y)}));
    }

    // In place of the one before, and leading.
    void Enter(const ActorData& row, const std::vector<SkillData>& skills = {}, int32_t battleLevel = 1) {
        Test.Events.clear();
        // HasActed remembers groups, so without this a skill could pass on what an earlier hero or
        // level did.
        _acted.clear();
        Hero = &UntaughtHero(Test, row);
        Lead(*Hero);
        for (const SkillData& skill : skills) Learn(skill, battleLevel);
    }

    SkillLauncher& Learn(const SkillData& skill, int32_t battleLevel) {
        SkillLauncher* launcher = Teach(Test, *Hero, skill, battleLevel);
        // Throws instead of noting a failure, because the callers need a launcher to refer to.
        if (!launcher) throw std::runtime_error(skill.Name + " can't be attached");
        return *launcher;
    }

    // Until it holds, which is asked in every frame. False when it never did.
    bool PlayRoundsUntil(const std::function<bool()>& isDone, int rounds = 3) {
        // The hero leads, uses its ultimate and steps back, then both change places again by way
        // of an offer. With 8 seconds a turn, a round takes about 40 seconds, and the usual three
        // about two minutes.
        const std::function<void()> turns[] = {
            [this] { Lead(*Hero); },        [this] { UseUltimate(); },      [this] { Lead(*Mate); },
            [this] { LeadByOffer(*Hero); }, [this] { LeadByOffer(*Mate); },
        };
        for (int round = 0; round < rounds; round++)
            for (const auto& turn : turns) {
                turn();
                GatherCrowd();
                for (int second = 0; second < 8; second++) {
                    Stir(second);
                    // Returns in the very frame in which the condition holds, so a caller can
                    // catch a skill in the middle of its firing.
                    if (Test.RunUntil(isDone, 1)) return true;
                }
            }
        return false;
    }

    // Some skills draw it off.
    void GatherCrowd() {
        for (BattleUnitInfo* enemy : _crowd) enemy->WhenTeleport(enemy->SetupPosition);
    }

    // Takes all events out of the battle and notes every group among them, not just the one asked
    // for. So asking for one skill loses nothing about the others, but whoever wants to count
    // events must do it before calling this.
    bool HasActed(const SkillData& skill) {
        for (const BattleEvent& event : std::exchange(Test.Events, {}))
            if (event.Kind == eBattleEvent::ApplyUpkeepEffect && event.Skill) _acted.insert(event.Skill->Group);
        return _acted.contains(skill.Group);
    }

    // Behind a leader who hits, kills and is nearly down.
    bool OffersToTakeOver() {
        Lead(*Mate);
        for (int second = 0; second < 60; second++) {
            // Set anew in each second, so that healing can't lift the leader out of danger.
            Mate->Hp = Mate->MaxHp.Value() / 5;
            // A new enemy each time, as the blow of a million is meant to kill it.
            Test->Attack(Mate, Test.Enemy({-2, 2}), {1'000'000});
            if (Test.RunUntil([this] { return Hero->IsQTEOpen(); }, 1)) return true;
        }
        return false;
    }

    // No attack begins while its hero is paused, and they go on afterwards.
    void ExpectAPauseHolds() {
        Lead(*Hero);
        // The pause lasts as long as this guard, until Drop below.
        Guard pause = Hero->PauseLaunchers();
        // Cleared once the pause holds, so an attack from just before it isn't blamed on it.
        Test.Events.clear();
        Test.Run(10);
        const auto isItsAttack = [this](const BattleEvent& event) {
            return event.Kind == eBattleEvent::AttackSkillFire && event.Owner == Hero;
        };
        EXPECT_TRUE(std::ranges::none_of(Test.Events, isItsAttack)) << "it has fired in a pause";
        pause.Drop();
        // Only what is applied after the pause may prove that the skills go on.
        Test.Events.clear();
        EXPECT_TRUE(Test.RunUntil([this] { return Test.Count(eBattleEvent::ApplyUpkeepEffect) > 0; }, 30));
    }

    // Hands the lead to the companion and takes the hero off the list before disposing of it. Hero
    // still points at the disposed one afterwards.
    void ExpectNothingOutlivesTheHero() {
        Test->HeroInfo = Mate;  // or the battle would be lost
        Mate->IsMainHero = true;
        Test->HeroInfos.Remove(Hero);
        Hero->Dispose();
        Test.Run(0.1);
        // A launcher that stops time while it fires must release it when its owner goes.
        EXPECT_EQ(Service<TimeController>().Count(), 0) << "the battle still stands";

        // Missiles and summons may finish what they are doing, for which they get 20 seconds.
        // Launchers must be gone by then as well.
        const auto isClear = [this] {
            return !Test->Root().GetBelow<MissileBase>() && Test->HeroSummonInfos.empty();
        };
        EXPECT_TRUE(Test.RunUntil(isClear, 20)) << "a missile or a summon has stayed";
        for (const SkillLauncher* launcher : Test->Root().GetAllBelow<SkillLauncher>())
            EXPECT_NE(launcher->Context.Owner, Hero) << launcher->Object().Name() << " has stayed";
    }

    void Lead(BattleHeroInfo& hero) {
        // Both are cleared so that neither a recent change nor an open offer affects this one,
        // which makes it the plain counterpart of LeadByOffer.
        hero.ChangeOnOffCoolTime = 0;
        hero.QTEActiveTime = 0;
        Test->ChangeMainHero(hero);
    }

private:
    void LeadByOffer(BattleHeroInfo& hero) {
        hero.OpenQTE();
        Test->ChangeMainHero(hero);
    }

    void UseUltimate() {
        // Filled up first, then asked for in each frame, as the battle may refuse at first. The
        // outcome is ignored: a hero that can't use one merely spends the 2 seconds.
        Hero->Mana = Hero->MaxMana();
        Test.RunUntil([this] { return Test->UseSpecialSkill(*Hero); }, 2);
    }

    // The leader is hit, at times when it is nearly down, and the hero kills somebody.
    void Stir(int second) {
        BattleHeroInfo& leader = *Test->HeroInfo.Value();
        // In seconds 3 and 7 of a turn the leader is down to a fifth; in the others it is restored
        // to full health.
        leader.Hp = leader.MaxHp.Value() / (second % 4 == 3 ? 5 : 1);
        // Raises the mana to half at least, but never takes away what the hero has beyond that.
        Hero->Mana = std::max(Hero->Mana.Value(), Hero->MaxMana() / 2);
        // Ten points are a mere scratch, but they get past a shield, so skills that wait for a
        // wound see one.
        Test->Attack(_crowd.front(), leader, {.Damage = 10, .IsIgnoreShield = true});
        Test->Attack(Hero, Test.Enemy({-2, 2}), {1'000'000});
        // These two events come once in every turn, in its first and second second, so each way of
        // taking the lead is tried with them.
        if (second == 0) Test->PublishBattleEvent({.Kind = eBattleEvent::NextWave, .CurrentWave = 1});
        if (second == 1) Test->PublishBattleEvent({.Kind = eBattleEvent::UseSpecialSkill, .Owner = Mate});
    }

    std::vector<BattleUnitInfo*> _crowd;
    // Groups, not single rows, that have applied an effect since the last Enter.
    std::set<int32_t> _acted;
};

// Only the parameter interface is added, because SkillTrial already is a testing::Test and a
// second one would be ambiguous.
struct SeasonSkills : SkillTrial, testing::WithParamInterface<int32_t> {
    const ActorData& Row = HighestGradeOf(GetParam());
};

TEST_P(SeasonSkills, AllActAtEachLevelAndPause) {
    const std::vector<SkillData> skills = WholeSetOf(Row);
    for (int32_t level = 1; level <= CommonBattleController::MaxBattleSkillLevel; level++) {
        SCOPED_TRACE(Format("at level {0}", level));
        Enter(Row, skills, level);
        size_t missiles = 0;
        PlayRoundsUntil([&] {
            // Noted in every frame before the question is answered, so this keeps the largest
            // number under way at one time.
            missiles = std::max(missiles, Test->Root().GetAllBelow<MissileBase>().size());
            return std::ranges::all_of(skills, [&](const auto& it) { return HasActed(it); });
        });
        EXPECT_LE(missiles, 100u) << "a battle is built for 300, and has three heroes";
        // The outcome of the rounds was ignored, as this names each skill that has failed.
        for (const SkillData& skill : skills) EXPECT_TRUE(HasActed(skill)) << skill.Name << " acts on nobody";
        ExpectAPauseHolds();
        ExpectNothingOutlivesTheHero();
    }
}

// They come only where the launcher or its template asks for them.
TEST_P(SeasonSkills, EachExtraEffectComes) {
    for (const SkillData& skill : WholeSetOf(Row))
        for (const int32_t extra : skill.ExtraEffects) {
            SkillData alone = skill;  // so only this one can act
            alone.Effects.clear();
            // The others become 0 rather than being erased, so the one on trial keeps its
            // position: of {7, 8, 9}, 8 is tried as {0, 8, 0}.
            std::ranges::replace_if(alone.ExtraEffects, [&](int32_t it) { return it != extra; }, 0);
            Enter(Row, {alone});
            EXPECT_TRUE(PlayRoundsUntil([&] { return HasActed(alone); }))
                << skill.Name << " never applies " << extra;
        }
}

// Of a firing that is over at once, its missiles are under way then.
TEST_P(SeasonSkills, EachMayLoseItsOwnerWhileItFires) {
    for (const SkillData& skill : WholeSetOf(Row)) {
        if (skill.Address.empty()) continue;
        // Skills outside AllSkillGroups, such as entrances, are tried at level 1 alone.
        const bool hasLevels = std::ranges::count(Row.AllSkillGroups, skill.Group) > 0;
        for (int32_t level = 1; level <= (hasLevels ? CommonBattleController::MaxBattleSkillLevel : 1); level++) {
            SCOPED_TRACE(Format("{0} at level {1}", skill.Name, level));
            Enter(Row);
            const SkillLauncher& launcher = Learn(skill, level);
            // Stops as soon as a launch or a missile is seen, so the hero is removed in the middle
            // of it. If neither comes within the round, the removal is checked all the same.
            PlayRoundsUntil([&] { return launcher.IsLaunching() || Test->Root().GetBelow<MissileBase>(); }, 1);
            Test.Run(0.1);
            ExpectNothingOutlivesTheHero();
        }
    }
}

TEST_P(SeasonSkills, TheSecondEntranceIsOfferedByItself) {
    // Nothing else is learnt, so an offer can only come from this skill.
    Enter(Row, {*Service<SkillTable>().FirstOfGroup(Row.OnFieldSkillGroup2)});
    EXPECT_TRUE(OffersToTakeOver());
}

TEST_P(SeasonSkills, AttacksHitMoreAtEachLevel) {
    for (const int32_t group : Row.AllSkillGroups) {
        const SkillData& skill = *Service<SkillTable>().FirstOfGroup(group);
        if (!skill.IsAttackSkill) continue;
        // Zero makes the first level prove that it hits at all. Later ones must rise strictly: 10,
        // 14, 14 would fail at the third.
        int before = 0;
        for (int32_t level = 1; level <= CommonBattleController::MaxBattleSkillLevel; level++) {
            SCOPED_TRACE(Format("{0} at level {1}", skill.Name, level));
            CRandom.Seed(1);  // the same luck for each
            Enter(Row);
            // The launcher's own row at this level, which is the one that DetachSkill below has to
            // be given.
            const SkillData& learnt = *Learn(skill, level).Context.Skill;
            Test.Run(15);
            // Counted before the skill is detached, so that hits which come later don't add to it.
            const int hits = Test.Count(eBattleEvent::Damaged);
            EXPECT_GT(hits, before);
            before = hits;

            Test->DetachSkill(*Hero, learnt);
            Test.Run(0.1);
            EXPECT_FALSE(Hero->GetUseWeaponStatus()) << "a launcher that goes lets the weapon go";
            ExpectNothingOutlivesTheHero();
        }
    }
}

// They have their master's numbers, but a type of attack of their own.
TEST_P(SeasonSkills, SummonsHitAsHardAsTheirMaster) {
    Enter(Row, WholeSetOf(Row));
    // Half of the master's roll leaves room for the other type of attack, yet shows a summon that
    // has no such attack at all.
    const Decimal least = RollAttack(*Hero, 0) / 2;
    const auto look = [&] {
        for (const BattleUnitInfo* summon : Test->HeroSummonInfos)
            EXPECT_GE(RollAttack(*summon, 0), least) << summon->Data->Name;
        // Ends the round at the first failure, which would otherwise be repeated in every frame.
        return HasFailure();
    };
    PlayRoundsUntil(look, 1);
}

TEST_P(SeasonSkills, NoChangeOfSpeedAddsToItself) {
    // Goes by the name of the effect's type, so any type with this prefix is covered as long as it
    // changes MovePower.
    const auto changesSpeed = [](const UpkeepEffect* effect) {
        return EnumName(effect->Data().EffectType).starts_with("CorrectAbilityRate") &&
               effect->Ability() == eAbilityType::MovePower;
    };
    std::set<std::string> doubled;
    const auto look = [&] {
        for (const auto* side : {&Test->HeroInfos, &Test->EnemyInfos})
            for (const BattleUnitInfo* unit : *side) {
                // Compares the address of the effect's row: the same row twice on one unit is a
                // doubling, while two different rows may both change its speed.
                std::set<const EffectData*> borne;
                for (const UpkeepEffect* effect : unit->UpkeepEffects())
                    if (changesSpeed(effect) && !borne.insert(&effect->Data()).second)
                        doubled.insert(effect->Context.Skill->Name);
            }
        // Never done, so the whole round is watched; the set names each skill once, however many
        // frames show it.
        return false;
    };
    Enter(Row, WholeSetOf(Row));
    PlayRoundsUntil(look, 1);
    // Changes the lead every half second, so that effects of the previous change may still last
    // when the next one comes.
    for (BattleHeroInfo* leader : {Hero, Mate, Hero, Mate}) {
        Lead(*leader);
        Test.RunUntil(look, 0.5);
    }
    EXPECT_EQ(doubled, std::set<std::string>());
}

// Wider loops and fans must not leave out the one in their middle. Some reach three units, some only half of that.
TEST(SeasonAttacks, HitALoneEnemyAtEachLevel) {
    for (const int32_t group : SeasonHeroes) {
        TestBattle test;
        ActorData slimp = *Service<ActorTable>().Find(20001);
        // Without skills or speed it stays where it is put, so the distance alone decides what
        // reaches it.
        slimp.Skills.clear();
        slimp.MaxHp = 100'000'000;
        slimp.MovePower = 0;
        BattleHeroInfo& hero = UntaughtHero(test, HighestGradeOf(group));
        BattleUnitInfo& enemy = test.Enemy(slimp, {3, 0});
        const auto hitsOf = [&](const SkillData& skill, int32_t level, float distance) {
            enemy.WhenTeleport({distance, 0});
            test.Events.clear();
            const SkillData& learnt = *Teach(test, hero, skill, level)->Context.Skill;
            test.Run(8);
            // Detached before the next measurement, or the earlier level would go on hitting
            // beside the new one.
            test->DetachSkill(hero, learnt);
            return test.Count(eBattleEvent::Damaged);
        };
        for (const SkillData* skill : AttacksOf(group)) {
            const int far = hitsOf(*skill, 1, 3), near = hitsOf(*skill, 1, 1.5f);
            // One of the two distances is enough, as some attacks don't reach three units.
            EXPECT_GT(far + near, 0) << skill->Name;
            for (const int32_t level : {2, 3}) {
                // A higher level may lose up to half of the hits on a lone enemy. The division
                // rounds down: 7 hits at level 1 ask for 3.
                EXPECT_GE(hitsOf(*skill, level, 3), far / 2) << skill->Name << " at level " << level;
                EXPECT_GE(hitsOf(*skill, level, 1.5f), near / 2) << skill->Name << " at level " << level;
            }
        }
    }
}

// As a boss mostly is one.
TEST(SeasonAttacks, OpenAsManyPoolsAndDreamsUnderALoneEnemyAsTheirCardsSay) {
    struct Case {
        int32_t Hero, Skill, Level;
        size_t Count;
    };
    for (const Case& it :
         {Case{15001, 15251, 2, 2}, {15001, 15251, 3, 3}, {14001, 14151, 2, 1}, {14001, 14151, 3, 2}}) {
        TestBattle test;
        test.Enemy(PlainActor([](ActorData& row) { row.MaxHp = 100'000'000; }), {3, 0});
        BattleHeroInfo& hero = UntaughtHero(test, HighestGradeOf(it.Hero));
        Teach(test, hero, *Service<SkillTable>().FirstOfGroup(it.Skill), it.Level);
        // Every shot in this time counts, so a longer run could add those of a second firing.
        test.Run(2.5);
        EXPECT_EQ(test.Shots.size(), it.Count) << it.Skill << " at level " << it.Level;
    }
}

// What waited for its own missiles, or had too many under way, would gain nothing from gems and courses.
TEST_P(SeasonSkills, AttacksFireMoreWithShorterCooldowns) {
    // A rate of -0.3 takes three tenths off each cooldown.
    const EffectData shorter{.EffectType = eSkillEffectType::CorrectAllSkillPeriodTimeRateUpkeepEffect,
                             .EffectFactor = Decimal(-0.3f),
                             .UpkeepTime = -1};
    const auto missilesOf = [&](const SkillData& skill, int32_t level, bool isHastened) {
        // The same seed and a regathered crowd, so that the two runs differ in the cooldown alone.
        CRandom.Seed(1);
        GatherCrowd();
        Enter(Row);
        if (isHastened) Test.Apply(*Hero, *Hero, shorter);
        const SkillLauncher& launcher = Learn(skill, level);
        // Read now, because the launcher is gone with its hero by the time of the return.
        const bool hasCooldown = launcher.Cooldown().has_value();
        Test.Shots.clear();
        Test.Run(10);
        ExpectNothingOutlivesTheHero();
        return hasCooldown ? std::optional(Test.Shots.size()) : std::nullopt;
    };
    for (const int32_t group : Row.AllSkillGroups) {
        const SkillData& skill = *Service<SkillTable>().FirstOfGroup(group);
        if (!skill.IsAttackSkill) continue;
        // Skills without a cooldown give no number and are passed over. The hastened run can be
        // read unchecked, since it has the same skill and level as the usual one.
        for (int32_t level = 1; level <= CommonBattleController::MaxBattleSkillLevel; level++)
            if (const auto usual = missilesOf(skill, level, false))
                EXPECT_GT(*missilesOf(skill, level, true), *usual) << skill.Name << " at level " << level;
    }
}

// A group added to SeasonHeroes gets all the tests above, named after its number.
INSTANTIATE_TEST_SUITE_P(Heroes, SeasonSkills, testing::ValuesIn(SeasonHeroes), testing::PrintToStringParamName());

// That rows name every kind is for the tests of reach to see.
TEST(SeasonKinds, EveryRowHasAClassAndEveryHeroIsTried) {
    // Not named again, but it must stay alive while the tables and kinds are read.
    const TestBattle test;
    const auto expectAClass = [](const SkillData& skill) {
        const bool runsNothing = skill.LauncherType == eSkillLauncherType::None;
        EXPECT_TRUE(runsNothing || FindLauncherKind(skill.LauncherType)) << EnumName(skill.LauncherType);
    };
    for (const SkillData& skill : Service<SkillTable>()) expectAClass(skill);
    for (const SkillData& level : Service<SkillWrapTable>()) expectAClass(level);

    for (const ActorData& actor : Service<ActorTable>())
        if (actor.SpecialSkillGroup != 0)
            EXPECT_EQ(std::ranges::count(SeasonHeroes, actor.Group), 1) << actor.Name;
}

TEST(SeasonGrades, EachTellsWhatItAddsForItsHero) {
    const TestGame game;
    std::set<std::string> told;
    for (const int32_t hero : SeasonHeroes)
        for (const ActorData* grade : Service<ActorTable>().OfGroup(hero))
            if (grade->Level > 1) EXPECT_TRUE(told.insert(grade->LevelExplain).second) << grade->Index;
}

// By auto play, with two of the first heroes behind the leader, as strong as the lesson recommends. Endless for a
// defeat.
double SecondsToWinTheFifthLesson(AutoPlay& test, int32_t leader, uint64_t seed) {
    std::vector<int32_t> squad{10001, 10501, 12501};
    // Keeps the leader from standing in the squad twice. 10501 gives {10501, 10001, 12501}, while
    // 15001 goes before all three and the resize drops 12501.
    std::erase(squad, leader);
    squad.insert(squad.begin(), leader);
    squad.resize(3);
    const StageData& lesson = *Service<StageTable>().Find(5);
    test.Begin({&lesson, test.SquadOfPower(lesson.RecommendBattlePoint, squad)}, seed);
    const double start = FrameLoop::Current().Now(Clock::Game);
    // Infinity sorts a defeat behind every win, so it never sets the pace and always earns another
    // try.
    return test.PlayOut() ? FrameLoop::Current().Now(Clock::Game) - start : INFINITY;
}

// The cards of one battle may be bad ones, so who loses or falls behind gets four more tries.
TEST(SeasonLeaders, EachWinsTheFifthLessonAndNoneTwiceAsFastAsAnother) {
    AutoPlay test;
    std::map<int32_t, double> times;
    for (const int32_t leader : SeasonHeroes) times[leader] = SecondsToWinTheFifthLesson(test, leader, 1);

    // Twice the quickest time with the first seed: 60 seconds would allow just under 120. It stays
    // fixed, so a lucky retry doesn't tighten it for the others. Should all lose, it is infinite
    // and every comparison below fails.
    const double limit = 2 * std::ranges::min_element(times, {}, [](const auto& it) { return it.second; })->second;
    for (auto [leader, seconds] : times) {
        // Tries seeds 2 to 5 and stops at the first that is quick enough.
        for (uint64_t seed = 2; seed <= 5 && seconds >= limit; seed++)
            seconds = SecondsToWinTheFifthLesson(test, leader, seed);
        EXPECT_LT(seconds, limit) << "with " << leader << " leading";
    }
}

using SeasonTeachers = SkillTrial;

TEST_F(SeasonTeachers, EachSkillActsAtEachLevelPausesAndMayLoseItsOwnerWhileItFires) {
    for (const TeacherData& teacher : Service<TeacherTable>())
        for (const SkillData* skill : Service<SkillTable>().OfGroup(teacher.CombineSkillGroup)) {
            SCOPED_TRACE(Format("{0} at level {1}", skill->Name, skill->Level));
            Enter(*Service<ActorTable>().FirstOfGroup(teacher.ActorGroup), {*skill});
            // A teacher whose skill uses another type of attack than its row provides would roll
            // next to nothing.
            EXPECT_GE(RollAttack(*Hero, 0), 100) << "its attack is not of the type that it uses";
            EXPECT_TRUE(PlayRoundsUntil([&] { return HasActed(*skill); })) << "it acts on nobody";
            ExpectAPauseHolds();
            // Fetched while the hero still stands; the pointer must not be used after the removal
            // below.
            const SkillLauncher* launcher = Hero->LauncherOfGroup(skill->Group);
            PlayRoundsUntil([&] { return launcher->IsLaunching() || Test->Root().GetBelow<MissileBase>(); }, 1);
            ExpectNothingOutlivesTheHero();
        }
}

}  // namespace
