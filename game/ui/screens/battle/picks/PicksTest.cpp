/*
 * Drives the pick, bonus, pause and HUD popups of a running battle and checks both what they show
 * and what they do to that battle. The fixture starts a lesson whose enemies stay away, so that
 * nothing but the popups changes the party. A test opens a popup with Open, lets time pass with
 * Run or RunUntil, and then reads the battle or the objects of the view. The time limits follow
 * from the delays in the models and views, so a changed delay there needs a changed number here.
 */
#include "engine/assets/Assets.h"
#include "engine/ui/ScrollView.h"
#include "game/battle/core/loadout/SkillChoice.h"
#include "game/data/AcademyTables.h"
#include "game/data/CommonTable.h"
#include "game/data/TeacherTables.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/testing/TestLesson.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/screens/battle/hud/UIBattleControlView.h"
#include "game/ui/screens/battle/picks/UIBattleAttachSkillView.h"
#include "game/ui/screens/battle/picks/UIBattleBonusSkillResultModel.h"
#include "game/ui/screens/battle/picks/UIBattleBonusSkillView.h"
#include "game/ui/screens/battle/picks/UIBattleCombineTeacherSkillResultModel.h"
#include "game/ui/screens/battle/result/UIBattlePauseModel.h"

namespace {

// Zozovu on an empty field, with the other starters waiting.
struct BattlePicks : LessonTest {
    BattlePicks() {
        // With both chances at zero, the draws of most tests do not depend on them; a test that
        // needs more raises them itself.
        Rules().BattleExtraHeroChance = 0;
        Rules().BattleCombineTeacherChance = 0;
        for (const ClassData& row : Service<ClassTable>()) {
            auto& attended = Game.Player().Data.ClassInfos[row.Index] = std::make_shared<ClassInfo>();
            attended->Data = &row;
        }
        Wave wave = Crowd(1);
        // A start this late keeps the field empty for as long as the tests run.
        wave.Spawners[0].StartTime = 999;
        wave.Row.Teacher = 2;
        StageData stage = StageOf({wave});
        // The order matters: the HUD test reads the last of these by its index, 2.
        stage.MissionDatas = {{eStageMissionType::NoDie},
                              {eStageMissionType::JoinBattleHeroClassCount, 1, 1},
                              {eStageMissionType::SquadLevel, 3}};
        Start(Add(stage), {10001, 10501, 12501});
    }
    // The popups share ownership of the battle, so they are closed while the lesson below this
    // class still stands.
    ~BattlePicks() override { Game.Ui().CloseAll(); }
    // Gives the table's own data and no copy, so a change reaches whatever reads the rules
    // afterwards.
    static CommonData& Rules() { return const_cast<CommonData&>(CommonTable::Data()); }

    // Goes on to Game.Seen before it returns, because callers use View straight away.
    template <class Model, class... Args>
    std::shared_ptr<typename Model::Showing> Open(Args... args) {
        const auto it = Game.Ui().Open<Model>(Battle().shared_from_this(), args...);
        Game.Seen(*it);
        return it;
    }
    // Calls the handler of the cell itself, by the position of the card.
    void Tap(UIBattleAttachSkillModel::Showing& it, size_t card) {
        it.View->Cell("Container", card)->Get<SlotCellBase>()->OnClickSlotCell();
    }
    // Adds up the battle levels of all heroes and takes one off for each hero: two heroes with
    // levels that sum to 4 have learned 2.
    int32_t LevelsLearned() {
        int32_t levels = 0;
        for (BattleUnitInfo* hero : Battle().HeroInfos)
            for (const auto* skill : LevelUpSkillsOf(*hero->AsHero())) levels += skill->BattleLevel;
        return levels - int32_t(Battle().HeroInfos.size());  // each begins with one
    }
    // One after another, each join being waited for before the next begins.
    void BringTheOthersIn() {
        for (const SkillChoice& hero : Battle().Choices.GetAddHeroAbilitys())
            Game.Wait(Battle().Party.PlayJoinBattleHeroFxAsync(hero.Joining, Battle().Life));
    }
    // A second teacher may push the lower edge of the last card out.
    void ExpectAllOfFourInSight() {
        // The caller may have set another chance, so it is kept and put back below.
        const float chance = std::exchange(Rules().BattleCombineTeacherChance, 0.2f);
        Battle().LevelUps.SkillAttachExtra = 1;
        const auto it = Open<UIBattleAttachSkillModel>();
        Run(0.6);
        // The step of the loop presses the button, which spends one reroll, so three rerolls give
        // three rounds. A round left by continue still takes that step, and the loop comes to its
        // end.
        for (; Battle().LevelUps.SkillAttachRerollCount > 0; it->View->Press("ButtonReroll"), Run(0.1)) {
            EXPECT_EQ(it->Cards.size(), 4u);
            const auto hasTeacher = [](const SkillCard& card) { return card.Choice.Teacher != nullptr; };
            if (std::ranges::count_if(it->Cards, hasTeacher) > 1) continue;
            const ScrollView& cards = *it->View->Object().GetBelow<ScrollView>();
            // One unit of slack for rounding.
            EXPECT_LE(cards.Content->Placed().Height, cards.Get<UIRect>()->Placed().Height + 1);
        }
        Game.Ui().CloseAll();
        Rules().BattleCombineTeacherChance = chance;
        // The loop has spent them all, and at zero the next pick would hide its reroll button.
        Battle().LevelUps.SkillAttachRerollCount = 3;
    }
    void Look(const CallUIEvent& it, const std::string& name) {
        // Long enough for the slowest card. The teacher on a fifth one, index 4, waits 0.4 + 0.3,
        // grows for 0.2, stays for 0.5 and shrinks for 0.2, which makes 1.6.
        Run(1.6);
        Game.ExpectReadable(Game.Seen(it));
        Game.Picture(name);
    }
};

TEST_F(BattlePicks, OneCardIsTakenOnceAndRerollsRunOut) {
    ReactiveProperty<int32_t>& rerolls = Battle().LevelUps.SkillAttachRerollCount;
    rerolls = 2;
    const auto it = Game.Ui().Open<UIBattleAttachSkillModel>(Battle().shared_from_this());
    ASSERT_TRUE(Game.WaitUntil([&] { return bool(it->View); }));
    // The view is there, but WhenOpenView still holds its InitDelay guard, and PickAsync gives up
    // while there is any.
    Tap(*it, 0);
    EXPECT_EQ(LevelsLearned(), 0) << "too early";
    UIView& view = Game.Seen(*it);
    // Outlasts the opening delay of 0.5.
    Run(0.6);
    // The screen ignores the back key; the presses that follow need it still open.
    Game.Ui().Escape();

    const auto before = it->Cards[0].Choice.Data;
    view.Press("ButtonReroll");
    EXPECT_NE(it->Cards[0].Choice.Data, before);
    EXPECT_EQ(rerolls.Value(), 1);

    const int32_t chosen = it->Cards[1].Choice.Data->Group;
    Tap(*it, 1);
    // The tap before holds the ClickSlotCell guard until the popup closes, so this one must come
    // to nothing.
    Tap(*it, 2);
    view.Press("ButtonReroll");
    EXPECT_EQ(rerolls.Value(), 1) << "nothing is spent once the pick is made";
    // The view subscribes to this count and hides the button at zero.
    rerolls = 0;
    EXPECT_FALSE(view.Part("ButtonReroll")->ActiveSelf());
    // The pick closes 0.4 after the tap.
    Run(0.5);
    EXPECT_TRUE(it->Closed());
    EXPECT_EQ(LevelsLearned(), 1);
    EXPECT_TRUE(Leader().LauncherOfGroup(chosen));
}

TEST_F(BattlePicks, ThePauseShowsThreePickedSkillsBesideTheOneOfAWeapon) {
    const SkillTable& skills = Battle().Game.Skills;
    // Attached directly, while the three below go through Choices as a pick does. It must not turn
    // up among the supports.
    Attach(Leader(), *skills.OfLevel(60001, 1));
    const std::vector<int32_t> picked{60002, 60003, 60005};
    for (const int32_t group : picked) {
        auto choice = ChooseSkill(Battle().Game, skills.OfLevel(group, 1), 1);
        choice->Target = &Leader();
        ASSERT_TRUE(Battle().Choices.AttachNewAbility(*choice));
    }
    const auto pause = Open<UIBattlePauseModel>();
    std::vector<int32_t> shown;
    // An empty place counts as 0, so a gap or another order fails the comparison too.
    for (const PartySkills::Place& place : pause->Party.Heroes[0].Supports)
        shown.push_back(place.Skill ? place.Skill->Group : 0);
    EXPECT_EQ(shown, picked);
}

TEST_F(BattlePicks, TheDescriptionOfACardIsThatOfItsLevel) {
    constexpr int32_t frostSlash = 10101;
    // The row is that of level 1, but the choice is made for level 2; title and text have to
    // follow the latter.
    const auto card = *ChooseSkill(Battle().Game, Battle().Game.Skills.OfLevel(frostSlash, 1), 2);
    OpenSkillTooltip(Game.Ui(), *card.Data);
    const auto& tip = *Game.Ui().Find<UITooltipModel>();
    Game.Seen(tip);
    EXPECT_EQ(tip.Title, "Lv.2 Frost slash");
    EXPECT_EQ(tip.Explain, SkillCard(card).Explain);
}

TEST_F(BattlePicks, AfterACardThatFailsAnotherCanBeTaken) {
    const auto it = Open<UIBattleAttachSkillModel>();
    Run(0.6);
    while (Battle().LevelUps.Take(it->Cards[0].Choice)) continue;
    // The loop above took this choice until it was refused, so the tap is refused as well and
    // PickAsync asks the message box instead of closing.
    Tap(*it, 0);
    ASSERT_TRUE(Game.Ui().IsOpen("UIMessageBox"));
    Game.Ui().Close("UIMessageBox");
    // PickAsync needs a moment to wake from the box and drop its guard, or the next tap would be
    // ignored.
    Run(0.1);
    Tap(*it, 1);
    Run(0.5);
    EXPECT_TRUE(it->Closed());
}

TEST_F(BattlePicks, AutoPlayGoesThroughAllOfThemUnlessItHasMadeWay) {
    Battle().IsActiveAuto = true;
    const auto pick = Open<UIBattleAttachSkillModel>();
    // One quiet second and 0.4 for the chosen card make 1.4.
    Run(1.5);
    EXPECT_TRUE(pick->Closed());
    const auto bonus = Open<UIBattleBonusSkillModel>(1);
    // The race waits 1, takes ten steps of 0.1, is then skipped by auto play and waits 1 more:
    // about 3 in all.
    EXPECT_TRUE(RunUntil([&] { return Game.Ui().IsOpen("UIBattleBonusSkillResult"); }, 3.4));
    Game.Seen(*Game.Ui().Find("UIBattleBonusSkillResult"));  // its load must not count
    // The result is deaf for 0.5 and then stays for 2 quiet seconds.
    EXPECT_TRUE(RunUntil([&] { return bonus->Closed(); }, 2.7));
    // One from the pick and one from the bonus with its single winner.
    EXPECT_EQ(LevelsLearned(), 2);
    const auto teacher = Game.Ui().Open<UIBattleCombineTeacherSkillResultModel>(
        CombineTeacherSkillInfo{Service<TeacherTable>().Find(1)}, true);
    Game.Seen(*teacher);
    Run(2.1);
    EXPECT_TRUE(teacher->Closed());

    const auto read = Open<UIBattleAttachSkillModel>();
    // The tooltip covers the pick, so QuietAsync starts its second afresh with every frame.
    OpenSkillTooltip(Game.Ui(), *read->Cards[0].Choice.Data);
    Run(5);
    EXPECT_FALSE(read->Closed()) << "the player still reads what the skill does";
    Game.Ui().Close("UITooltip");
    // The full second has to pass again after the tooltip has gone, then the 0.4 of the pick.
    Run(1.5);
    EXPECT_TRUE(read->Closed());

    const auto left = Open<UIBattleAttachSkillModel>();
    const auto pause = Open<UIBattlePauseModel>();  // the game was in the background
    Run(5);
    EXPECT_FALSE(left->Closed());
    pause->Close();
    Run(1.5);
    EXPECT_TRUE(left->Closed());

    // With this set, IsPlayingByItself is false and the pick never starts its own choice.
    Battle().IsSemiStopAuto = true;
    const auto waiting = Open<UIBattleAttachSkillModel>();
    Run(5);
    EXPECT_FALSE(waiting->Closed());
}

TEST_F(BattlePicks, EveryMarkerStopsOnItsPrizeWithOrWithoutASkip) {
    // The bonus below is for three heroes, so those who wait join first.
    BringTheOthersIn();
    for (const bool skips : {false, true}) {
        const auto it = Open<UIBattleBonusSkillModel>(3);
        const auto cells = it->View->Object().GetAllBelow<UIBattleBonusSkillSlotCell>();
        const auto markers = it->View->Object().GetAllBelow<UIBattleBonusSkillHeroSlotCell>();
        it->IsSkipped = skips;
        // Skipped from the start, only the two waits of 1 around the race remain. Otherwise 7
        // leaves about 5 for the race, some fifty steps of 0.1.
        ASSERT_TRUE(RunUntil([&] { return Game.Ui().IsOpen("UIBattleBonusSkillResult"); }, skips ? 2.2 : 7));
        for (size_t i = 0; i < 3; i++) {
            // Markers are matched with winners by index, as both were bound in the order of the
            // board.
            const UIBattleBonusSkillSlotCell& prize = *cells[it->Board.Winners[i].Target];
            EXPECT_EQ(markers[i]->Get<UIRect>()->At, prize.Get<UIRect>()->At);
            EXPECT_TRUE(prize.RectTSelect->ActiveSelf());
        }
        Game.Ui().Close("UIBattleBonusSkillResult");
        // The bonus waits for its result to end and closes itself right after.
        Run(0.1);
        EXPECT_TRUE(it->Closed());
    }
}

TEST_F(BattlePicks, TheHudShowsLevelTeachersAndMissions) {
    const auto hud = Open<UIBattleControlModel>();
    const auto text = [&hud](const char* part) { return hud->View->Part(part)->GetBelow<UIText>()->Shown(); };
    // Levels count from 0 here and from 1 on screen, so 2 reads as Lv.3.
    Battle().LevelUps.ExpLevel = Battle().LevelUps.ExpCurrentLevel = 2;
    Battle().LevelUps.Exp = 170;
    for (int pick = 0; pick < 2; pick++)
        Battle().CombineTeachers.AddCombineTeacherStack(*Service<TeacherTable>().Find(1), 3);
    // Run by hand, as the popups do once their cards have been given.
    Battle().CombineTeachers.WhenChangeCombineTeacherInfos.Execute();
    Run(0.4);
    EXPECT_EQ(text("RectTPlayerInfoRoot"), "Lv.3");
    EXPECT_EQ(text("RectTActiveGageRoot"), "66%");
    EXPECT_EQ(hud->View->Object().GetAllBelow<UIBattleControlMissionSlotCell>()[2]->TextName->Shown(),
              "Reach level 3 in battle (3/3)");
    const Group& missions = *hud->View->Part("ContainerMission")->Get<Group>();
    EXPECT_EQ(missions.Alpha, 1);
    Run(7);
    EXPECT_EQ(missions.Alpha, 0) << "they have been read";
    // This would be level 4 on screen, but the mission stays at 3/3. As its text is unchanged, the
    // list must not come back.
    Battle().LevelUps.ExpCurrentLevel = 3;
    Run(0.1);
    EXPECT_EQ(missions.Alpha, 0) << "it says 3/3 as before";
    // Now the mission falls to 2/3, a new text, and the list shows again.
    Battle().LevelUps.ExpCurrentLevel = 1;
    Run(0.1);
    EXPECT_EQ(missions.Alpha, 1);
    Battle().LevelUps.ExpCurrentLevel = 2;

    // A boss takes the place of the large player info, and the small one has to carry the
    // experience.
    Battle().Bosses.BossInfos.Add(&Enemy({30, 0}));
    Run(0.1);
    EXPECT_FALSE(hud->View->Part("RectTPlayerInfoRoot")->ActiveSelf());
    EXPECT_TRUE(text("RectTPlayerMiniInfoRoot").contains("(40%)"));
}

// The same fixture, run once for each language.
struct BattlePicksIn : BattlePicks, testing::WithParamInterface<eSystemLanguage> {};

TEST_P(BattlePicksIn, TheFullestFormsAreReadable) {
    Game.Speak(GetParam());
    Service<Assets>().KeepFor(Game.Life);  // the next form needs most of it again
    const std::string language = "-" + EnumName(GetParam());
    Rules().BattleExtraHeroChance = Rules().BattleCombineTeacherChance = 1;
    Battle().LevelUps.SkillAttachRerollCount = 3;
    // Pictured before the others are brought in, while there are still heroes who can join.
    Look(*Open<UIBattleAttachSkillModel>(), "Pick-Join" + language);
    Game.Ui().CloseAll();

    BringTheOthersIn();
    ExpectAllOfFourInSight();
    Battle().LevelUps.SkillAttachExtra = 2;
    Look(*Open<UIBattleAttachSkillModel>(), "Pick-Full" + language);
    Game.Ui().CloseAll();

    Look(*Open<UIBattleBonusSkillModel>(3), "Bonus" + language);
    ASSERT_TRUE(RunUntil([&] { return Game.Ui().IsOpen("UIBattleBonusSkillResult"); }, 7));
    Look(*Game.Ui().Find("UIBattleBonusSkillResult"), "Bonus-Result" + language);
    Game.Ui().CloseAll();

    // Each teacher is pictured alone first. After that the loop draws until no teacher is left, so
    // that the pause shows as many as it can hold.
    CombineTeachers& teachers = Battle().CombineTeachers;
    for (const TeacherData& row : Service<TeacherTable>()) {
        const CombineTeacherSkillInfo teacher{&row, Service<SkillTable>().FirstOfGroup(row.CombineSkillGroup)};
        Look(*Game.Ui().Open<UIBattleCombineTeacherSkillResultModel>(teacher, false), "Teacher" + language);
        Game.Ui().CloseAll();
    }
    while (const TeacherData* teacher = teachers.Draw()) teachers.AddCombineTeacherStack(*teacher, 3);
    Look(*Open<UIBattlePauseModel>(), "Pause-Full" + language);
    Game.Ui().CloseAll();

    Battle().Bosses.BossInfos.Add(&Enemy(*Service<ActorTable>().Find(20101), {30, 0}));
    Look(*Open<UIBattleControlModel>(), "Hud-Full" + language);
}
INSTANTIATE_TEST_SUITE_P(EachLanguage, BattlePicksIn,
                         testing::Values(eSystemLanguage::English, eSystemLanguage::Korean,
                                         eSystemLanguage::Japanese, eSystemLanguage::ChineseTraditional));

}  // namespace
