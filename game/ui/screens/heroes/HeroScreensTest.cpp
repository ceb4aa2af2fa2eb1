/*
 * Drives the hero screens as a player would, with real models and views against a scripted server.
 * Each test starts from the account that the GrowthScreens constructor logs in, opens screens
 * through Opened, clicks by event name, and then checks the open screens, the player's data or the
 * requests that reached the server. Steps that take time are waited for with WaitUntil, since a
 * click may start work that ends later. The last test goes over every hero to check that the
 * longest grade text and the skills stay readable.
 */
#include "game/core/LocalSettingsController.h"
#include "game/data/ActorTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/SkillTables.h"
#include "game/data/TextTable.h"
#include "game/net/PacketTypes.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/heroes/grades/UIActorItemConvertModel.h"
#include "game/ui/screens/heroes/grades/UICharacterInfoGradeUpView.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"
#include "game/ui/screens/heroes/levels/UICharacterLevelUpModel.h"
#include "game/ui/screens/heroes/looks/UICharacterPortraitChangeModel.h"
#include "game/ui/screens/heroes/looks/UICharacterSkinModel.h"
#include "game/ui/screens/heroes/roster/UIClassMainModel.h"
#include "game/ui/screens/heroes/skills/UICharacterInfoSkillModel.h"
#include "game/ui/screens/heroes/skills/UICharacterSkillLevelUpModel.h"

namespace {

constexpr int32_t Ice = 10001, Tinkerer = 10501, Baker = 12501;
// Ice is the only hero with a Count and Tinkerer the only one with experience. The tests rely on
// these differences, so a change here can alter what is payable or how the roster is sorted.
constexpr auto ThreeHeroes = R"({"PID":5,"NickName":"Mina","ServerTime":1000000,
    "CharacterInfos":{"10001":{"DataIndex":10001,"Count":1},"10501":{"DataIndex":10501,"Exp":300},"12501":{"DataIndex":12501}},
    "ItemInfos":{"2":{"Count":1050},"301":{"Count":80},"106":{"Count":4},"803":{"Count":99}}})";

struct GrowthScreens : GameTest {
    GrowthScreens() { Game->Reply(ePacketType::Login, ThreeHeroes); }

    // Returns once the screen has been seen and nothing blocks it any more, so that a test can
    // click at once. The wait is an EXPECT: when it fails, the test still goes on with the screen.
    template <class Model, class... Args>
    std::shared_ptr<typename Model::Showing> Opened(Args... args) {
        auto it = Game->Ui().Open<Model>(args...);
        Game->Seen(*it);
        EXPECT_TRUE(Game->WaitUntil([&it] { return !it->BlockReasons.Any(); }));
        return it;
    }
    // A screen can be open before its view exists, so both are awaited; callers go on to use the
    // view.
    bool Comes(ScreenId screen) {
        return Game->WaitUntil([&] { return Game->Ui().IsOpen(screen) && Game->Ui().Find(screen)->View; });
    }
    // A failed ASSERT leaves only this function, not the test that called it.
    void Answer(ScreenId box, std::string_view event) {
        ASSERT_TRUE(Comes(box));
        Game->Ui().Find(box)->View->OnClickEvent(event);
        Game->Run();
    }
};

}  // namespace

// The favourite, Baker, leads the roster and Ice ends it. Turning from Ice with
// "ScrollCharacterLeft" therefore goes past the end and round to Baker, with the grade tab still
// open.
TEST_F(GrowthScreens, PagesTurnInTheRostersOrderAndKeepTheirTab) {
    Service<LocalSettingsController>().Save({eLocalSettingType::ActorFavorite, Baker}, true);
    Opened<UIClassMainModel>();
    EXPECT_EQ(Game->Player().Heroes->GetCharacterCircularList(), (std::vector{Baker, Tinkerer, Ice}));

    const auto page = Opened<UICharacterInfoModel>(Ice, HeroPageStart{.StartTab = eHeroTab::GradeUp});
    page->View->OnClickEvent("ScrollCharacterLeft");
    ASSERT_TRUE(Comes("UICharacterInfoGradeUp"));
    EXPECT_EQ(Game->Ui().Find<UICharacterInfoGradeUpModel>()->Hero.Group(), Baker);

    // The turn of the page has to finish before the tab is changed.
    ASSERT_TRUE(Game->WaitUntil([&] { return !page->BlockReasons.Any(); }));
    Service<UICharacterInfoModel>().ChangeTab(eHeroTab::Normal);
    ASSERT_TRUE(Game->WaitUntil([&] { return !Game->Ui().IsOpen("UICharacterInfoGradeUp"); }));
    EXPECT_EQ(page->Page.Value().Name, "Lv.1 Vavi");
}

// Every click here must be stopped on the client, for want of a choice, of means or of ownership.
// The single check at the end covers them all: the list of requests has to be empty.
TEST_F(GrowthScreens, WhatCannotBePaidOrIsNotOwnedIsNeverSent) {
    const auto level = Opened<UICharacterLevelUpModel>(Ice);
    level->View->OnClickEvent("Button_LevelUp");  // nothing is chosen
    level->Count.Set(11);
    level->View->OnClickEvent("Button_LevelUp");  // too little gold

    // The slider still stands at nothing, which On checks before it sends.
    Opened<UIActorItemConvertModel>(Ice)->View->OnClickEvent("Button_Convert");
    // Baker came with the login without a Count, so there is no copy to pay with.
    Opened<UICharacterInfoGradeUpModel>(ShownHero(Baker))->View->OnClickEvent("Button_GradeUp");

    const auto skill = Opened<UICharacterSkillLevelUpModel>(SkillToShow{Ice, 10001});
    // The first level costs 5, the same first step that
    // SkillLevelsArePaidFromTheFirstAndEndAtTheLast counts.
    EXPECT_EQ(skill->MainCellInfo.Value().ReqMaterialCount, 5);
    skill->View->OnClickEvent("Button_LevelUp");
    skill->Close();
    // With a level given, here 2, the screen is just a look at the skill, and neither button may
    // send anything.
    const auto look = Opened<UICharacterSkillLevelUpModel>(SkillToShow{Ice, 10001, "", 2});
    for (const char* event : {"Button_LevelUp", "Button_StartSkill"}) look->View->OnClickEvent(event);

    const auto skins = Opened<UICharacterSkinModel>(Ice);
    skins->View->OnClickEvent("Button_Change");  // it is worn
    // Moves on to an outfit that is not worn, so the clicks below meet other conditions than the
    // one above.
    skins->CellInfos.Tap(skins->CellInfos[1]);
    ASSERT_TRUE(Game->WaitUntil([&] { return !skins->BlockReasons.Any(); }));
    for (const char* event : {"Button_Change", "Button_BuyBySkinPoint", "Button_Talk"})
        skins->View->OnClickEvent(event);

    // Gives a late request or message box time to turn up before the checks; the outfit screen
    // must still be on top.
    Game->Run(1);
    EXPECT_EQ(Game->Ui().AllEvents().back(), skins);
    EXPECT_EQ(Game->Server.Asked(), std::vector<std::string>());
}

// The offered skill comes from OnFieldSkillGroup2, at the same level 2 as the skill on show. Its
// text has to close the explanation, whatever stands before it.
TEST_F(GrowthScreens, AnEntranceAlsoTellsWhatItsHeroDoesAfterAnOffer) {
    const ActorData& hero = *Service<ActorTable>().FirstOfGroup(Tinkerer);
    const auto look = Opened<UICharacterSkillLevelUpModel>(SkillToShow{Tinkerer, hero.OnFieldSkillGroup, "", 2});
    const SkillData* offer = Service<SkillTable>().OfLevel(hero.OnFieldSkillGroup2, 2);
    EXPECT_TRUE(look->MainCellInfo.Value().SkillExplain.ends_with(Service<ExplainGetter>().Get(offer)));
}

TEST_F(GrowthScreens, TheTutorialRaisesWithoutAskingAndNoNewLevelHasNoResult) {
    const auto page = Opened<UICharacterInfoModel>(Ice, HeroPageStart{.ShowLevelUp = true});
    ASSERT_TRUE(Comes("UICharacterLevelUp"));
    // Ten points of experience do not bring a new level, so no result screen may follow.
    Game->Server.Answer("Character/ExpUp", "CharacterExpUp", R"({"PID":6,"Group":10001,"Exp":10})");

    auto& model = Service<UICharacterLevelUpModel>();
    Game->Life.Start(model.ProcessTutorial(0.3f));
    // Half a second outlasts the 0.3 handed to the first step, so the second starts after it.
    Game->Run(0.5);
    Game->Life.Start(model.ProcessTutorial2());
    // The second step is started twice on purpose: the list of bodies below must still hold a
    // single request.
    Game->Life.Start(model.ProcessTutorial2());
    ASSERT_TRUE(Game->WaitUntil([&] { return !Game->Ui().IsOpen("UICharacterLevelUp"); }));
    EXPECT_EQ(
        Game->Server.Bodies("Character/ExpUp"),
        std::vector<std::string>{R"({"PID":1,"Group":10001,"ItemCount1":10,"ItemCount2":0,"ItemCount3":0})"});
    EXPECT_EQ(Game->Ui().AllEvents().back(), page);
}

// Choices made earlier are cut back when the hero grows while the screen is open. One point short
// of the last level, a single piece of either material is enough, so the nines shrink to 1 in
// total.
TEST_F(GrowthScreens, NoMoreStaysChosenThanAHeroWhoHasGrownCanUse) {
    Game->Player().Items->SetupItemInfo({{302, {.Count = 80}}});
    const auto it = Opened<UICharacterLevelUpModel>(Ice);
    for (const size_t kind : {0, 1}) {
        it->MaterialCellInfos.Tap(it->MaterialCellInfos[kind]);
        it->Count.Set(9);
    }
    const ActorExpData& last = *Service<ActorExpTable>().Find(CharacterInfo::GetMaxLevel());
    Game->Player().Heroes->CharacterExpUp(Ice, uint32_t(last.Exp) - 1);
    Game->Run();
    EXPECT_EQ(it->MaterialCellInfos[0].SelectCount + it->MaterialCellInfos[1].SelectCount, 1);
}

TEST_F(GrowthScreens, WhoNeedsACopyForTheNextGradeReadsWhereThisStudentIs) {
    constexpr int32_t postwoman = 13001;  // no banner has her
    // A second login puts in two heroes, both without a Count, so both tabs lack the copy and show
    // a hint.
    Game->Reply(ePacketType::Login,
                R"({"CharacterInfos":{"12501":{"DataIndex":12501},"13001":{"DataIndex":13001}}})");
    const auto hint = [this](int32_t group) {
        const auto tab = Opened<UICharacterInfoGradeUpModel>(ShownHero(group));
        return static_cast<UICharacterInfoGradeUpView&>(*tab->View).NoMaterial->Shown();
    };
    EXPECT_EQ(hint(Baker), TextTable::Get("UI_CharacterView_Advance_NoMaterial"));
    EXPECT_EQ(hint(postwoman), TextTable::Get("UI_CharacterView_Advance_NoMaterial_Trade"));
}

TEST_F(GrowthScreens, ARefusedGradeLeavesTheTabAsItWas) {
    const auto page = Opened<UICharacterInfoModel>(Ice, HeroPageStart{.StartTab = eHeroTab::GradeUp});
    auto& tab = *Game->Ui().Find<UICharacterInfoGradeUpModel>();
    // Holding the server keeps the request pending, so that Escape comes while the answer is still
    // awaited; the page must not close then.
    Game->Server.Holds = true;
    tab.View->OnClickEvent("Button_GradeUp");
    Answer("UIReqItemMessage", "Button1");
    Game->Ui().Escape();
    ASSERT_FALSE(page->Closed());

    // The refusal is put in place before the hold is lifted, so it is what the pending request
    // receives.
    Game->Server.Answer("Character/GradeUp", "Error", R"({"result":17})");
    Game->Server.Holds = false;
    Answer("UIMessageBox", "Button1");
    EXPECT_TRUE(Game->WaitUntil([&] { return !tab.BlockReasons.Any(); }));
    // The grade is still on offer and the first cell still selected, as before the request.
    EXPECT_TRUE(tab.Offer.IsGradeUpAble && tab.GradeCellInfos[0].IsSelect);
    EXPECT_FALSE(Game->Ui().IsOpen("UICharacterResult"));
}

// Tapping the second portrait and pressing the button neither closes the screen nor changes the
// player's portrait, which stays the default.
TEST_F(GrowthScreens, ALockedPortraitCanBeLookedAtButNotChosen) {
    const auto it = Opened<UICharacterPortraitChangeModel>(Ice);
    it->CellInfos.Tap(it->CellInfos[1]);
    it->View->OnClickEvent("Button_Change");
    EXPECT_FALSE(it->Closed());
    EXPECT_TRUE(Game->Player().Heroes->GetCharacterPortrait(Ice)->IsDefault);
}

// The samples show one hero; here are the names and descriptions of all.
TEST_F(GrowthScreens, EveryHerosGradesAndSkillsHaveRoom) {
    for (const ActorData& hero : Service<ActorTable>()) {
        if (!hero.ClassIndex || hero.Level > 1) continue;
        const ShownHero preview(PlayerHeroes::CreateDummyCharacterInfo(hero));
        const auto grades = Opened<UICharacterInfoGradeUpModel>(preview);
        // Five cells, whatever the hero: the tap below needs at least one to choose from.
        ASSERT_EQ(grades->GradeCellInfos.size(), 5u) << hero.Name;
        const auto lengthOf = [](const ActorGradeCellInfo& it) {
            return TextTable::Get(it.Data->LevelExplain).size();
        };
        // The longest explanation is the hardest to fit, so it stands for the other grades of this
        // hero.
        grades->GradeCellInfos.Tap(*std::ranges::max_element(grades->GradeCellInfos, {}, lengthOf));
        Game->ExpectReadable(Game->Seen(*grades));
        grades->Close();

        const auto skills = Opened<UICharacterInfoSkillModel>(preview);
        Game->ExpectReadable(*skills->View);
        skills->Close();
    }
}
