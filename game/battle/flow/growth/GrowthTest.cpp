/*
 * Checks how a party grows during a battle: experience and picks, the offered skills, joining
 * heroes and teachers, the bonus board, the monster limiter and the missions. The fixture starts a
 * stage whose enemies stay away, so that only the test changes the state. Some tests go through
 * the run of picks with its screens, while Learn and Offers reach Choices directly. Several change
 * table rows or counters by hand to bring about a case that play would reach slowly.
 */
#include "game/core/TimeController.h"
#include "game/data/AcademyTables.h"
#include "game/data/CommonTable.h"
#include "game/data/LauncherTypes.h"
#include "game/data/TeacherTables.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/testing/TestLesson.h"

namespace {

// A lesson that does not end, with the season's starters.
struct GrowthTest : LessonTest {
    static constexpr int32_t Zozovu = 10001, Rezuzedor = 10501, Vavi = 12501;
    // Heroes and skill groups are numbered separately: 10001 is Zozovu above and IceLance here.
    static constexpr int32_t IceLance = 10001, SnowRing = 10051, FrostSlash = 10101, Crevice = 10201;
    static constexpr int32_t DeepBreath = 60001;

    // With both chances at 0 no hero card or teacher gets into a draw by luck; a test that wants
    // them sets 1.
    GrowthTest() {
        Rules().BattleExtraHeroChance = 0;
        Rules().BattleCombineTeacherChance = 0;
    }
    // Writes into the very table that the battle reads, so a change also takes hold in mid-battle.
    static CommonData& Rules() { return const_cast<CommonData&>(CommonTable::Data()); }
    StageData Endless() {
        Wave wave = Crowd(1);
        // Far beyond the time that any test here runs, so this spawner never gets its turn.
        wave.Spawners[0].StartTime = 999;
        return StageOf({wave});
    }
    void Begin(std::vector<int32_t> heroes = {Zozovu}) { Start(Add(Endless()), heroes); }
    // A second call replaces the class entry, so a test can raise the level while a battle goes
    // on.
    void Attend(int32_t level) {
        Game.Reply(ePacketType::Login, "{}");
        const auto moon = std::make_shared<ClassInfo>();
        moon->Data = Service<ClassTable>().Find(1);
        moon->Level = level;
        Game.Player().Data.ClassInfos[1] = moon;
    }
    LevelUps& Levels() { return Battle().LevelUps; }
    bool IsTimeStopped() { return Service<TimeController>().Count() > 0; }
    bool AwaitRun() {
        // Gives the run time to begin; otherwise the check below could succeed before anything has
        // started.
        Run(0.02);
        return RunUntil([this] { return !Levels().IsRunning(); }, 20);
    }

    // Skips cards and screens. The choice names level 1 each time; that a repeated group moves on
    // to its next level is the work of AttachNewAbility.
    bool Learn(int32_t group, const TeacherData* teacher = nullptr, int32_t maxStack = 1) {
        auto choice = ChooseSkill(Battle().Game, Battle().Game.Skills.OfLevel(group, 1), 1);
        choice->Target = &Leader();
        choice->Teacher = teacher;
        choice->TeacherStack = maxStack;
        return Battle().Choices.AttachNewAbility(*choice);
    }
    // Takes away the first skill too, so that a test can count places and levels from nothing.
    void Forget() {
        for (const SkillData* skill : LevelUpSkillsOf(Leader())) Battle().DetachSkill(Leader(), *skill);
    }
    // Counts entries in the list, not cards: an attack skill of the hero's own gives 2, a support
    // skill 1.
    int Offers(int32_t group) {
        const auto isOfGroup = [group](const SkillChoice& it) { return it.Data->Group == group; };
        return int(std::ranges::count_if(Battle().Choices.GetNewAbilitys(), isOfGroup));
    }
};

TEST_F(GrowthTest, ExperiencePaysForOnePickAfterTheOtherWhileTimeStands) {
    Begin();
    // One short of the first step, which takes 175.
    Levels().GainExp(174);
    Run(0.1);
    EXPECT_TRUE(Screens.Picks.empty());

    Screens.StaysAtPick = true;
    // The total is now 475, exactly the steps of 175 and 300, so two picks are due at once.
    Levels().GainExp(1 + 300);
    Levels().SkillBonusAttach = {1};
    Run(1);
    EXPECT_EQ(Screens.Picks.size(), 1u);
    // Both levels are already earned while the first pick is still open; ExpLevel below follows
    // the picks made.
    EXPECT_EQ(Levels().ExpCurrentLevel, 2);
    EXPECT_TRUE(Screens.Bonuses.empty());
    EXPECT_TRUE(IsTimeStopped());

    // Gained during a pick, it is kept for the third step: 170 of 425 is the 0.4 below.
    Levels().GainExp(170);
    Screens.StaysAtPick = false;
    ASSERT_TRUE(AwaitRun());
    EXPECT_EQ(Screens.Picks.size(), 2u);
    EXPECT_EQ(Screens.Bonuses.size(), 1u);
    EXPECT_EQ(Levels().ExpLevel, 2);
    EXPECT_FLOAT_EQ(Levels().GetBattleLevelExpRate(), 0.4f);
    EXPECT_FALSE(IsTimeStopped());

    // Levels are added up because a pick may raise a known skill instead of bringing a new one.
    int32_t levels = 0;
    for (const SkillData* skill : LevelUpSkillsOf(Leader())) levels += skill->BattleLevel;
    EXPECT_EQ(levels, 1 + 3) << "the first skill, two picks and the bonus";
}

TEST_F(GrowthTest, TimeComesBackWhateverHappensDuringAPick) {
    // Leaves a new battle in the middle of its first pick with a second one due. Each part of the
    // test starts from there.
    const auto beginPick = [this] {
        Begin();
        // The record outlives a battle, so it is emptied for the counts below.
        Screens.Picks.clear();
        Screens.StaysAtPick = true;
        Levels().GainExp(175 + 300);
        Run(0.1);
    };
    beginPick();
    Screens.TakesRebirth = true;
    // The leader falls while the pick is open but is revived, so the second pick must still come.
    Kill(Leader());
    Screens.StaysAtPick = false;
    Run(1);
    EXPECT_EQ(Screens.Picks.size(), 2u) << "revived, with nothing lost";
    EXPECT_FALSE(IsTimeStopped());

    beginPick();
    // With a maximum of 1 the teacher is complete at once, so its arrival is due as soon as the
    // pick closes.
    Battle().CombineTeachers.AddCombineTeacherStack(*Service<TeacherTable>().Find(1), 1);
    Battle().PauseBattle();
    // The pick closes under the pause; the teacher and the second pick have to wait until the
    // pause ends.
    Screens.StaysAtPick = false;
    Run(1);
    EXPECT_TRUE(Screens.Picks.size() == 1 && Screens.Teachers.empty()) << "nothing opens over the pause";
    Screens.StaysPaused = false;
    ASSERT_TRUE(AwaitRun());
    EXPECT_EQ(Screens.Teachers.size(), 1u);
    EXPECT_EQ(Screens.Picks.size(), 2u);
    EXPECT_FALSE(IsTimeStopped());

    beginPick();
    Screens.TakesRebirth = false;
    Kill(Leader());
    EXPECT_TRUE(AwaitResult());
    EXPECT_FALSE(Levels().IsRunning());
    // The defeat drops the second pick, which never opens.
    EXPECT_EQ(Screens.Picks.size(), 1u);

    beginPick();
    Close();  // sees to it that time runs
}

TEST_F(GrowthTest, AHeroIsOfferedThreeAttacksAndThreeSupportsUpToTheirThirdLevel) {
    Attend(1);
    Begin();
    Forget();
    EXPECT_EQ(Offers(Crevice), 2);
    EXPECT_EQ(Offers(DeepBreath), 1);

    // Fills all six places: three attacks, with FrostSlash at its third level, and three supports.
    for (const int32_t group : {IceLance, FrostSlash, FrostSlash, FrostSlash, Crevice, 60002, 60003, 60005})
        ASSERT_TRUE(Learn(group)) << group;
    // New groups are shut out on both sides and FrostSlash is finished, but skills held below
    // level 3 are still offered.
    EXPECT_EQ(Offers(SnowRing), 0);
    EXPECT_EQ(Offers(DeepBreath), 0);
    EXPECT_EQ(Offers(FrostSlash), 0);
    EXPECT_EQ(Offers(IceLance), 2);
    EXPECT_EQ(Offers(60002), 1);
    EXPECT_FALSE(Learn(FrostSlash));
    EXPECT_TRUE(Leader().LauncherOfGroup(FrostSlash)) << "a pick that fails takes nothing away";

    // Ten picks are just what is left: two levels each for IceLance, Crevice and the three
    // supports.
    for (int pick = 0; pick < 10; pick++) ASSERT_TRUE(Levels().Take(Levels().DrawCards().front()));
    const SkillChoices left = Levels().DrawCards();
    EXPECT_EQ(left.size(), 3u);
    EXPECT_TRUE(std::ranges::all_of(left, &SkillChoice::IsDefault));
}

TEST_F(GrowthTest, AClassOpensItsSkillsByItsLevel) {
    Begin();
    // The sixth skill opens at class level 5 and the seventh at 10; levels 4 and 9 are the last
    // ones before.
    for (const auto [level, sixth, seventh] : {std::array{4, 0, 0}, {5, 1, 0}, {9, 1, 0}, {10, 1, 1}}) {
        Attend(level);
        EXPECT_EQ(Offers(60004), sixth) << level;
        EXPECT_EQ(Offers(60007), seventh) << level;
    }
}

TEST_F(GrowthTest, WhatAWeaponTeachesIsNotOfferedAsACardAndTakesNoPlace) {
    Attend(1);
    Begin();
    ASSERT_EQ(Offers(DeepBreath), 1);
    // Attached directly, not by a pick, so it does not count among the skills from level-ups.
    ASSERT_TRUE(Attach(Leader(), *Battle().Game.Skills.OfLevel(DeepBreath, 1)));
    EXPECT_EQ(Offers(DeepBreath), 0);

    for (const int32_t group : {60002, 60003}) ASSERT_TRUE(Learn(group));
    // Had the weapon's skill taken a place, these two would have filled the three and nothing new
    // would be open.
    EXPECT_EQ(Offers(60005), 1) << "the third of its own";
    ASSERT_TRUE(Learn(60005));
    EXPECT_EQ(Offers(60006), 0);
}

TEST_F(GrowthTest, TheNextLevelOfAPassiveSkillTakesThePlaceOfTheLast) {
    Attend(1);
    Begin();
    // The base for the count below: whatever the level, the passive skill may add just one effect
    // to it.
    const size_t effects = Leader().UpkeepEffects().size();
    for (int level = 1; level <= 3; level++) {
        const int64_t before = Leader().MaxHp;
        const SkillChoices choices = Battle().Choices.GetNewAbilitys();
        ASSERT_TRUE(
            Levels().Take(*std::ranges::find(choices, DeepBreath, [](auto& it) { return it.Data->Group; })));
        EXPECT_GT(Leader().MaxHp.Value(), before);
        // Were the last level left in place, this would grow by one with each pick.
        EXPECT_EQ(Leader().UpkeepEffects().size(), effects + 1);
    }
}

TEST_F(GrowthTest, ALauncherWhoseTemplateStaysGoesOnWithTheNextLevel) {
    Begin();
    Forget();
    const SkillWrapTable& wraps = Battle().Game.SkillWraps;
    // Level 2 gets the template of level 1, so the running launcher can be kept. Level 3 has its
    // own and needs a new launcher.
    const_cast<SkillData*>(wraps.OfLevel(IceLance, 2))->Address = wraps.OfLevel(IceLance, 1)->Address;
    Learn(IceLance);
    const Ref first = Leader().LauncherOfGroup(IceLance);
    Learn(IceLance);
    ASSERT_TRUE(first);
    // The same launcher now carries the data of the next level.
    EXPECT_EQ(first->Context.Skill->Level, 2);
    Learn(IceLance);
    // The reference turns empty once the old launcher is gone.
    EXPECT_FALSE(first);
    EXPECT_TRUE(Leader().LauncherOfGroup(IceLance)->IsStartLauncher());
}

TEST_F(GrowthTest, CardsDifferAndOfferOnlyWhatCanBeLaunched) {
    Attend(1);
    Begin();
    Forget();
    // Without a launcher type the skill cannot be launched, so it must vanish from the offers.
    const_cast<SkillData*>(Battle().Game.SkillWraps.OfLevel(Crevice, 1))->LauncherType = eSkillLauncherType::None;
    EXPECT_EQ(Offers(Crevice), 0);

    // Two more than the usual three cards make five.
    Levels().SkillAttachExtra = 2;
    for (int draw = 0; draw < 20; draw++) {
        // A set, so two cards of one group would show up as fewer than five. Twenty draws make a
        // lucky pass unlikely.
        std::set<int32_t> groups;
        for (const SkillChoice& card : Levels().DrawCards()) groups.insert(card.Data->Group);
        EXPECT_EQ(groups.size(), 5u);
    }
}

TEST_F(GrowthTest, AGuidedPickShowsItsCardsInTheOrderOfTheScript) {
    struct Guided : BattleController {
        using BattleController::BattleController;
        bool IsPickGuided() const override { return true; }
    };
    Start<Guided>(Add(Endless()), {Zozovu});
    // Asks for more than the script names: its three groups must still come first, in the order of
    // GuidedGroups.
    const SkillChoices cards = Battle().Choices.DrawCards(9);
    ASSERT_GE(cards.size(), 3u);
    EXPECT_EQ(cards[0].Data->Group, FrostSlash);
    EXPECT_EQ(cards[1].Data->Group, IceLance);
    EXPECT_EQ(cards[2].Data->Group, Crevice);
}

TEST_F(GrowthTest, TheDecksHeroesJoinByPicksAsFarAsTheLevelControlAllows) {
    // At 1 the hero card is certain, so a single pick is enough to bring somebody in.
    Rules().BattleExtraHeroChance = 1;
    Begin({Zozovu, Rezuzedor, Vavi});
    Levels().GainExp(175);
    ASSERT_TRUE(AwaitRun());
    // Of the three in the deck one fights from the start, one has joined and one is left to offer.
    EXPECT_EQ(Battle().HeroInfos.size(), 2u);
    EXPECT_EQ(Battle().Choices.GetAddHeroAbilitys().size(), 1u);

    StageData stage;
    const auto& controls = Service<StageLevelControlTable>();
    const auto limit = std::ranges::find(controls, eStageLevelControlType::LimitSupporter,
                                         &StageLevelControlData::LevelControlType);
    stage.LevelControls = {limit->Index};
    // Replaces the control of the running battle; the hero who is left may then no longer be
    // offered.
    Battle().LevelControl = {stage, std::array{0}, controls};
    EXPECT_TRUE(Battle().Choices.GetAddHeroAbilitys().empty());
}

TEST_F(GrowthTest, ATeacherJoinsWhenTheStackOfTheFirstPickIsFull) {
    Begin();
    Forget();
    CombineTeachers& teachers = Battle().CombineTeachers;
    const TeacherData *first = Service<TeacherTable>().Find(1), *second = Service<TeacherTable>().Find(2);
    Learn(IceLance, first, 2);
    EXPECT_FLOAT_EQ(teachers.CombineTeacherCurrent[0].Gauge(), 0.5f);
    // The 3 is ignored because the first pick has set 2, so this teacher is now complete.
    Learn(IceLance, first, 3);
    Learn(Crevice, second, 1);
    Rules().BattleCombineTeacherChance = 1;
    for (int draw = 0; draw < 20; draw++) {
        // Two are complete, so at least one of the battle's three is still open and somebody must
        // be drawn.
        const TeacherData* drawn = teachers.Draw();
        EXPECT_TRUE(drawn && drawn != first && drawn != second);
    }

    Rules().BattleCombineTeacherChance = 0;
    // Learn only fills the stacks. The teachers join in a run of picks, so each bonus here brings
    // in one of them.
    for (const size_t joined : {1u, 2u}) {
        Levels().SkillBonusAttach = {1};
        ASSERT_TRUE(AwaitRun());
        ASSERT_EQ(Battle().TeacherInfos.size(), joined) << "one after each pick";
    }
    EXPECT_EQ(Screens.Teachers, (std::vector{first, second}));
    EXPECT_EQ(Battle().TeacherInfos[0]->FollowHeroInfo, &Leader());
    // They walk in a chain: the second follows the first, not the leader.
    EXPECT_EQ(Battle().TeacherInfos[1]->FollowHeroInfo, Battle().TeacherInfos[0]);
    EXPECT_EQ(teachers.CombineTeacherCurrent[0].CombineSkillData->Level, 1);
}

TEST_F(GrowthTest, ATeachersSkillGrowsWithThoseOfTheParty) {
    Begin();
    const CombineTeachers& teachers = Battle().CombineTeachers;
    EXPECT_EQ(teachers.GetTeacherCombineSkillLevel(), 1);
    // With all levels trained, the share is whole and gives the highest level, 5.
    for (const int32_t group : Leader().Data->AllSkillGroups)
        Game.Player().Data.SkillLevels[group] = Battle().Game.Skills.OfGroup(group).back()->Level;
    EXPECT_EQ(teachers.GetTeacherCombineSkillLevel(), 5);
}

TEST_F(GrowthTest, TheBonusBoardSharesItsSixteenCells) {
    Begin();
    Hero({2, 0});
    Hero({-2, 0});
    // Asked for 0, the board serves all three heroes, and 16 cells split into 6, 5 and 5, the odd
    // one going to the first.
    for (const auto& [asked, shares] :
         std::map<int32_t, std::vector<int>>{{0, {6, 5, 5}}, {1, {16}}, {2, {8, 8}}}) {
        const BonusBoard board = BonusBoard::Grant(Battle(), asked);
        std::vector<int> cells;
        for (const SkillChoice& prize : board.Prizes()) {
            cells.push_back(int(std::ranges::count(board.Cells, prize.Target, &SkillChoice::Target)));
            // Only the leader has something to learn; the two heroes added by hand get defaults.
            EXPECT_EQ(prize.IsDefault(), prize.Target != &Leader());
        }
        EXPECT_EQ(cells, shares);
    }
}

TEST_F(GrowthTest, ACrowdedFieldIsPunishedUntilItIsThinned) {
    Rules().BattleMonsterLimiterMax = 3;
    Rules().BattleMonsterLimiterMin = 1;
    // Three enemies reach the maximum set above and so bring on the penalty.
    Play({{{.BattleWaveWinCondition = eBattleWaveWinCondition::Time, .BattleWaveWinConditionValue1 = 99},
           {Ring(3)}}});
    ASSERT_TRUE(RunUntil([this] { return Battle().MonsterLimiter.IsActive(); }, 5));
    KillAll();
    // The penalty outlasts the crowd by about 5 seconds: still there after 4.9, gone after 5.1.
    Run(4.9);
    EXPECT_TRUE(Battle().MonsterLimiter.IsActive());
    Run(0.2);
    EXPECT_FALSE(Battle().MonsterLimiter.IsActive());
    EXPECT_EQ(Screens.LimiterNotices,
              (std::vector<std::string>{"UI_Battle_Penalty_Start_01", "UI_Battle_Penalty_Start_02",
                                        "UI_Battle_Penalty_End"}));
}

TEST_F(GrowthTest, AMissionThatWasWonBeforeIsNotCountedAgain) {
    StageData stage = Endless();
    // Two equal missions, both reached at once, so only the earlier win can tell them apart.
    stage.MissionDatas = {{eStageMissionType::SquadLevel, 1}, {eStageMissionType::SquadLevel, 1}};
    stage.Index = 1;
    // The key is the stage's index, and Mission 1 sets bit 0: the first mission was won before.
    Game.Reply(ePacketType::Login, R"({"StageInfos": {"1": {"Mission": 1}}})");
    Start(Add(stage), {Zozovu});
    Run(0.1);
    EXPECT_TRUE(Battle().Missions.StageMissionInfos[0].IsGeted);
    // Only bit 1 is reported, since the first was already won.
    EXPECT_EQ(Battle().Missions.WonBits(), 0b10);
}

TEST_F(GrowthTest, MissionsCountWhatTheyAskFor) {
    using enum eStageMissionType;
    // InPlay is read while the battle runs, AtTheEnd after a victory, because some missions are
    // settled only then.
    struct Case {
        StageMissionData Row;
        int32_t Goal, InPlay, AtTheEnd;
        bool IsMissed = false;  // known in play
    };
    // The order matters: the check for a knocked out hero below finds NoDie by its place, 7.
    const Case cases[] = {{{UseSpecialSkillCount, 2}, 2, 1, 1},
                          {{CombineTeacherCount, 1}, 1, 0, 0},
                          {{FillAllSkillSlot}, 18, 2, 2},
                          {{SquadLevel, 3}, 3, 3, 3},
                          {{ChangeMainHeroCount, 3}, 3, 3, 3},
                          {{ChangeMainHeroQTECount, 3}, 3, 1, 1},
                          {{MaxLvSkillSlotCount, 1}, 1, 1, 1},
                          {{NoDie}, 1, 0, 1},
                          {{BossKillTime, 3}, 1, 0, 1},
                          {{BossKillTime, 1}, 1, 0, 0, true},
                          {{JoinBattleHero, Zozovu}, 1, 1, 1},
                          {{JoinBattleHero, Vavi}, 1, 0, 0},
                          {{SoloBattle}, 1, 0, 1},
                          {{JoinBattleHeroElementCount, int32_t(eActorElement::Water), 2}, 2, 1, 1},
                          {{JoinBattleHeroWeaponTypeCount, int32_t(eWeaponType::Gun), 1}, 1, 0, 0},
                          {{JoinBattleHeroClassCount, 1, 1}, 1, 1, 1}};
    StageData stage = Endless();
    // A row of type None yields no mission, so the list must match the cases without it.
    stage.MissionDatas = {{None}};
    for (const Case& it : cases) stage.MissionDatas.push_back(it.Row);
    Start(Add(stage), {Zozovu, Vavi});
    Forget();
    // Two places are filled, and IceLance stands at its highest level.
    for (const int32_t group : {IceLance, IceLance, IceLance, Crevice}) Learn(group);
    Levels().ExpCurrentLevel = 2;
    Battle().Control.UseSpecialSkillCount = Battle().Control.ChangeMainHeroQTECount = 1;
    // Changes of both kinds add up for ChangeMainHeroCount: 2 here and 1 from above make 3.
    Battle().Control.ChangeMainHeroCount = 2;
    // Past the limit of 1 but within that of 3, so just one of the two BossKillTime missions is
    // missed.
    Run(2);

    const auto& missions = Battle().Missions.StageMissionInfos;
    ASSERT_EQ(missions.size(), std::size(cases));
    for (size_t i = 0; i < missions.size(); i++) {
        EXPECT_EQ(missions[i].ProgressCurrent, cases[i].InPlay) << i;
        EXPECT_EQ(missions[i].IsMissed, cases[i].IsMissed) << i;
    }
    Battle().Defeat.DieCount = 1;
    Run(0.1);
    EXPECT_TRUE(missions[7].IsMissed) << "somebody was knocked out";
    // Taken back before the end, so that NoDie can be won after all.
    Battle().Defeat.DieCount = 0;
    Battle().CallFinishUI(true);
    ASSERT_TRUE(AwaitResult());
    int32_t bits = 0;
    for (size_t i = 0; i < missions.size(); i++) {
        EXPECT_EQ(missions[i].ProgressGoal, cases[i].Goal) << i;
        EXPECT_EQ(missions[i].ProgressCurrent, cases[i].AtTheEnd) << i;
        // Bit i stands for mission i; the number sent to the server must contain the same bits.
        bits |= (cases[i].AtTheEnd >= cases[i].Goal) << i;
    }
    EXPECT_TRUE(Game.Server.Bodies("Stage/StageFinish").back().contains(std::to_string(bits)));
}

}  // namespace
