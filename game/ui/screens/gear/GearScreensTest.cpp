/*
 * Drives the gear screens as a player would and checks what they show and what they ask of the
 * server. Armed logs in a small account of weapons and gems, and Carded adds helpers that hand out
 * cards and items. A test opens a model with Seen, presses buttons of its view by name, and reads
 * the cells, the offer or the text of the notice that follows. Server answers are prepared before
 * the press that asks for them, and many tests end by proving that nothing was sent. Time passes
 * only when the game is run, so a step that needs it to settle calls Run or WaitUntil.
 */
#include "game/battle/modes/lobby/LobbyBattleController.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ExplainGetter.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"
#include "game/net/PacketTypes.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/testing/TestScreens.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UISortOptionModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/screens/gear/cards/UICardItemConvertModel.h"
#include "game/ui/screens/gear/cards/UICardItemExceedModel.h"
#include "game/ui/screens/gear/cards/UICardItemGradeUpModel.h"
#include "game/ui/screens/gear/cards/UICardItemLevelUpModel.h"
#include "game/ui/screens/gear/cards/UICardItemModel.h"
#include "game/ui/screens/gear/equip/UICharacterInfoEquipView.h"
#include "game/ui/screens/gear/gems/UIEquipItemSelectGemView.h"
#include "game/ui/screens/gear/gems/UIGemItemLevelUpModel.h"
#include "game/ui/screens/gear/gems/UIGemItemView.h"
#include "game/ui/screens/gear/items/UIConsumeItemModel.h"
#include "game/ui/screens/gear/items/UIRandomCardSelectModel.h"
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpModel.h"
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpSelectMaterialModel.h"
#include "game/ui/screens/gear/weapons/UIEquipItemLevelUpModel.h"
#include "game/ui/screens/gear/weapons/UIEquipItemView.h"

namespace {

// The account gives both heroes, but just the first one carries a weapon. Staffs fit her, while
// the sword and the gun do not.
constexpr int32_t Zozovu = 10001, Rezuzedor = 10501;
// First rows of their kinds; a better grade lies further on. Weapon 4 of the account is Staff + 2
// = 28508, and weapon 7 is Sword + 3 = 28109.
constexpr int32_t Sword = 28106, Gun = 28406, Staff = 28506, Ruby = 1001;

// Zozovu carries staff 1. Of the other staffs 2 is locked, 3 holds the ruby, 4 is rare, 5 has a level, 6 is plain.
constexpr auto ArmedAccount = R"({"PID":0,"ServerTime":1781060400000,
    "CharacterInfos":{"10001":{"DataIndex":10001,"EquipInfos":[1]},"10501":{"DataIndex":10501}},
    "ItemInfos":{"2":{"Count":5000},"102":{"Count":8},"109":{"Count":3}},
    "GemInfos":{"1001":{"Level":10,"EquipUId":3},"1005":{"Level":1}},
    "EquipInfos":{"1":{"DataIndex":28506,"Level":1,"Gems":[0,-1,-1],"EquipActorGroup":10001},
        "2":{"DataIndex":28506,"Level":1,"Lock":true}, "3":{"DataIndex":28506,"Level":1,"Gems":[1001,0,-1]},
        "4":{"DataIndex":28508,"Level":1}, "5":{"DataIndex":28506,"Level":9}, "6":{"DataIndex":28506,"Level":1},
        "7":{"DataIndex":28109,"Level":1}}})";

// Starts every test with seven weapons, two gems, a few items and no cards. The tests lean on the
// exact indexes and counts of that account, so a change to it shifts many expected lists.
struct Armed : ScreenTest {
    using Numbers = std::vector<uint32_t>;
    Armed() { Game->Reply(ePacketType::Login, ArmedAccount); }

    // The newest one of its kind, once it is there.
    template <class Model>
    typename Model::Showing& Opened() {
        // Throws instead of noting a failed check, because the function returns a reference and
        // has nothing to refer to when the model is missing.
        if (!Game->WaitUntil([this] { return Game->Ui().Find<Model>() != nullptr; }, 20))
            throw std::runtime_error(Model::Screen.Id.Name() + " has not opened");
        // The model is looked up once more after this call rather than held across it.
        Game->Seen(*Game->Ui().Find<Model>());
        return *Game->Ui().Find<Model>();
    }
    // Adds weapons of one row at level 1, with one open socket and two closed ones. Indexes run
    // from first upwards: Give(100, 30, Sword) makes 100 to 129 and leaves the weapons of the
    // account as they are.
    void Give(uint32_t first, uint32_t count, int32_t row) {
        std::map<uint32_t, EquipServerInfo> weapons;
        for (uint32_t index = first; index < first + count; index++) weapons[index] = {row, 1, {0, -1, -1}};
        Player.Items->SetupEquipInfo(weapons);
    }
    // Gives the weapon indexes in the order of the cells. Empty filler cells are passed over, and
    // with a mark, a pointer to one of the bool members, so are the cells where it is not set.
    static Numbers Listed(Rows<InventoryCellInfo>& cells, bool InventoryCellInfo::* mark = nullptr) {
        Numbers weapons;
        for (const InventoryCellInfo& cell : cells)
            if (!cell.IsNull() && (!mark || cell.*mark)) weapons.push_back(cell.As<EquipInfo>()->UniqueIndex);
        return weapons;
    }
    // The game first runs on a little, so that a request caused by the last press would have come
    // out. Then the last of the UI events must have no reason to block input, and the server must
    // not have been asked for anything.
    bool HasSentNothing() {
        Game->Run(0.1);
        return !Game->Ui().AllEvents().back()->BlockReasons.Any() && Game->Server.Asked().empty();
    }

    // Members are set before the body of the constructor runs, so this is bound before the login
    // reply is given, although it stands last.
    PlayerDataManager& Player = Game->Player();
};

// Card groups. The grade is added to them to get the row, as in Own.
constexpr int32_t Imp = 53031, Bat = 53041, Cat = 53051, Slime = 53061, Owl = 53071;

// The account of Armed has no cards, so a test here sees just those that it hands out itself.
struct Carded : Armed {
    // Stores one card under its group and returns it as the account holds it. A second call for
    // the same group replaces the first, which lets a test walk one card through several grades.
    Card Own(int32_t group, eEquipGrade grade = eEquipGrade::Normal, int32_t level = 1, int32_t copies = 0) {
        Player.Items->SetupCardInfo({{uint32_t(group), {group + int32_t(grade), level, copies}}});
        return Player.Items->GetCardInfo(group);
    }
    // The count replaces the old one and is not added to it.
    void Have(int32_t item, int32_t count) {
        Player.Items->SetupItemInfo(std::map<int32_t, ItemServerInfo>{{item, {count}}});
    }
    // Gives the positions of the options that pass. std::invoke lets the test be a pointer to a
    // bool member, such as &OptionCellInfo::IsLock, as well as a function.
    static std::vector<int> OptionsThat(const CardOptions& options, auto test) {
        std::vector<int> found;
        for (size_t i = 0; i < options.size(); i++)
            if (std::invoke(test, options[i])) found.push_back(int(i));
        return found;
    }
};

}  // namespace

// Weapon 1 is missing from all the lists because she carries it.
TEST_F(Armed, WhatFitsComesFirstInEveryOrderAndEachKindKeepsItsOwn) {
    const auto it = Seen<UICharacterInfoEquipModel>(Zozovu);
    // The first order goes by grade, so the rare 4 leads and the equal ones follow by index. The
    // sword 7 has a still better grade but comes last and is blocked, since it does not fit her.
    EXPECT_EQ(Listed(it->InventoryCellInfos), (Numbers{4, 2, 3, 5, 6, 7}));
    EXPECT_EQ(Listed(it->InventoryCellInfos, &InventoryCellInfo::IsBlock), Numbers{7});
    EXPECT_EQ(it->EquipInventoryCount.Value(), "7/120");

    // Option 1 puts the rare 4 behind the plain staffs. Option 3 puts 5, with its nine levels, at
    // the end, and option 2 puts it in front. The sword stays last in all three. Option 2 is tried
    // last because the end of the test expects that choice to be remembered.
    const std::pair<size_t, Numbers> orders[] = {
        {1, {2, 3, 5, 6, 4, 7}}, {3, {2, 3, 6, 4, 5, 7}}, {2, {5, 4, 2, 3, 6, 7}}};
    for (const auto& [option, weapons] : orders) {
        it->View->Press("ButtonSort");
        auto& options = Opened<UISortOptionModel>().Options;
        options.Tap(options[option]);
        Game->Run(0.1);
        EXPECT_EQ(Listed(it->InventoryCellInfos), weapons) << option;
        // The cell right after the last weapon must be empty, so sorting neither repeats a weapon
        // nor leaves an old one behind.
        EXPECT_TRUE(it->InventoryCellInfos[weapons.size()].IsNull());
    }
    // Tapping a worn card slot leads to the card tab, which still has its first order although the
    // weapons were sorted three times.
    it->UsingEquipCardCellInfos.Tap(it->UsingEquipCardCellInfos[0]);
    EXPECT_EQ(it->EquipTab.Value(), eEquipTab::Card);
    EXPECT_EQ(it->EquipSortOption, eEquipSort::GradeUp);
    it->Close();
    // The order chosen for weapons belongs to the kind and not to the hero, so another hero opens
    // with it as well.
    EXPECT_EQ(Seen<UICharacterInfoEquipModel>(Rezuzedor)->EquipSortOption, eEquipSort::BattlePointUp);
}

TEST_F(Armed, NothingOfValueIsChosenToBeTakenApartAndNeverMoreThanTwenty) {
    const auto it = Seen<UICharacterInfoEquipModel>(Zozovu);
    auto& cells = it->InventoryCellInfos;
    it->View->Press("ButtonDisassemble");
    // Confirming with nothing chosen brings a notice instead of a request.
    it->View->Press("ButtonDisassembleConfirm");
    EXPECT_EQ(Answer(), TextTable::Get("UI_Weapon_Break_Noneselect"));
    it->View->Press("ButtonAutoSelect");
    // Of the six weapons listed, 2 is locked, 3 holds a gem, 4 and 7 have a better grade and 5 has
    // levels, which leaves 6.
    EXPECT_EQ(Listed(cells, &InventoryCellInfo::IsCheck), Numbers{6});
    // A tap turns a check around, so 6 loses its own while 4, 5 and 7 gain one. By hand they may
    // be chosen, even the sword that she cannot carry. The locked 2 and the gem holder 3 refuse.
    for (InventoryCellInfo& cell : cells) cells.Tap(cell);
    EXPECT_EQ(Listed(cells, &InventoryCellInfo::IsCheck), (Numbers{4, 5, 7}));

    // Leaving the mode drops the checks and blocks the sword again, since cells are once more
    // judged by what fits the hero.
    it->View->Press("ButtonDisassembleClose");
    EXPECT_EQ(Listed(cells, &InventoryCellInfo::IsCheck), Numbers{});
    EXPECT_EQ(Listed(cells, &InventoryCellInfo::IsBlock), Numbers{7});

    // With 30 plain swords beside weapon 6 there are 31 to choose from. Automatic choice stops at
    // 20, and one more tap gets a notice and leaves the count alone.
    Give(100, 30, Sword);
    Game->Run();
    it->View->Press("ButtonDisassemble");
    it->View->Press("ButtonAutoSelect");
    cells.Tap(cells[0]);
    EXPECT_EQ(Answer(), TextTable::Get("UI_Weapon_Break_Countover"));
    EXPECT_EQ(it->EquipMenuSubInfo.Value(), "20/20");
    EXPECT_TRUE(HasSentNothing());
}

// Adds 233 weapons to the seven of the account.
TEST_F(Armed, AFullBagMakesNoMoreCellsAndTutorialsFindWhatIsFarDown) {
    Give(100, 232, Sword);
    Give(400, 1, Gun);
    const auto it = Seen<UICharacterInfoEquipModel>(Zozovu);
    const auto& view = static_cast<UICharacterInfoEquipView&>(*it->View);
    // The number of cells made is taken before anything scrolls and compared again once the gun
    // has been reached. The view has to reuse its cells for that, not make new ones for the long
    // list.
    const size_t cells = view.ScrollView->Cells<UICharacterInfoEquipSlotCell>().size();
    EXPECT_LE(cells, 48u);
    EXPECT_FALSE(view.GetFirstWeaponScrollViewSlotCell(Staff + 2)) << "all its sockets are open";
    // The gun does not fit her and so lies far below the staffs. The view has to bring it up
    // itself, because only a cell that shows the weapon can be clicked.
    view.GetFirstWeaponScrollViewSlotCell(Gun)->OnClickSlotCell();
    auto& detail = Opened<UIEquipItemModel>();
    EXPECT_EQ(detail.Info->UniqueIndex, 400u);
    // Give leaves the first socket open and closes the other two, so the first closed one has
    // index 1.
    EXPECT_EQ(static_cast<UIEquipItemView&>(*detail.View).GetLockEquipItemGemSlotCell()->Index(), 1u);
    EXPECT_EQ(view.ScrollView->Cells<UICharacterInfoEquipSlotCell>().size(), cells);

    detail.View->Press("ButtonEquip");
    EXPECT_TRUE(HasSentNothing()) << "a gun is not for her";
}

TEST_F(Armed, OnlySpareKinIsMaterialAndABetterOneIsAskedAbout) {
    const auto it = Seen<UIEquipItemGradeUpModel>(Player.Items->GetEquipInfo(6u));
    // At this grade one material is asked for, hence the single slot.
    auto& slots = it->MaterialItemCellInfos;
    ASSERT_EQ(slots.size(), 1u);
    slots.Tap(slots[0]);
    auto& picker = Opened<UIEquipItemGradeUpSelectMaterialModel>();
    auto& rows = picker.MaterialCellInfos;
    // Staffs 5 and 4 are left. 1 is carried, 2 is locked, 3 holds a gem, 6 is the weapon being
    // graded up, and 7 is a sword.
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(rows[0].Info->UniqueIndex, 5u);
    // The rare 4 is added first and fills the only place, so adding 5 gets a notice.
    rows.Tap(rows[1]);
    picker.View->Press("ButtonAdd");
    rows.Tap(rows[0]);
    picker.View->Press("ButtonAdd");
    EXPECT_EQ(Answer(), TextTable::Get("UI_EquipView_Weapon_Upgrade_Material_Setting_Impossible_Content"));
    // The back key here takes away the selection in the list and leaves the picker open, which is
    // why it can still be confirmed.
    Game->Ui().Escape();
    EXPECT_FALSE(rows.Selected());
    picker.View->Press("ButtonConfirm");
    Game->Run(0.1);

    // An assertion, since the presses below mean nothing if the material never reached the slot.
    ASSERT_TRUE(it->CanGradeUp);
    it->View->Press("ButtonGradeUpActive");
    // Material of a better grade than the weapon brings up a question first. Button2 declines it,
    // so nothing is sent and the slot keeps weapon 4.
    EXPECT_EQ(Answer("Button2"), TextTable::Get("UI_Equip_Upgrade_Warning_Content"));
    EXPECT_TRUE(HasSentNothing());
    EXPECT_EQ(slots[0]->UniqueIndex, 4u);

    // The material is still in place, so the gold alone decides: 5000 was enough and 999 is not.
    // Refreshing the slots makes the model work out the answer again.
    Player.Items->SetupItemInfo(std::map<int32_t, ItemServerInfo>{{ItemTable::GOLD_INDEX, {999}}});
    slots.Refresh();
    EXPECT_FALSE(it->CanGradeUp);
}

TEST_F(Armed, LevelsAreOfferedAsFarAsTheyCanBePaidAndOneMoreIsShownAsShort) {
    const auto it = Seen<UIEquipItemLevelUpModel>(Player.Items->GetEquipInfo(1u));
    // Fifty levels are asked for, but the offer stops at level 3. The two steps from level 1 cost
    // 3 and 4 of the material, 7 in all.
    it->Count.Set(50);
    EXPECT_EQ(it->Offer.NextLevel, 3);
    EXPECT_EQ(it->Offer.Cost.Material, 3 + 4);
    it->Close();

    // Not even one step can be paid from level 9. The offer still names level 10 so that the
    // player sees what is short, and the press must not send it.
    const auto dear = Seen<UIEquipItemLevelUpModel>(Player.Items->GetEquipInfo(5u));
    EXPECT_EQ(dear->Offer.NextLevel, 10);
    dear->View->Press("ButtonLevelUpActive");
    EXPECT_TRUE(HasSentNothing());
}

TEST_F(Armed, TheWorkshopStaysUntilItsResultIsSeen) {
    // The answer has to be ready before the press. It brings weapon 1 back at level 2.
    Game->Server.Answer("Equip/LevelUp", "EquipLevelUp",
                        R"({"PID":1,"EquipInfos":{"1":{"DataIndex":28506,"Level":2,"EquipActorGroup":10001}}})");
    const auto it = Seen<UIEquipItemLevelUpModel>(Player.Items->GetEquipInfo(1u));
    it->View->Press("ButtonLevelUpActive");
    const SceneObject& workshop = *it->View->Part("Workshop");
    ASSERT_TRUE(Game->WaitUntil([&workshop] { return workshop.ActiveSelf(); }, 20));
    it->View->Press("Workshop");  // a tap skips the scene, not the wait
    // The loop below ends when the result shows or when the workshop goes, whichever comes first.
    // If the workshop went first, the check after it fails, for the player would have seen a gap
    // between the two. Afterwards the workshop still has to go.
    const auto isResultSeen = [this] { return Game->Ui().GetView<UIView>("UIEquipItemLevelUpResult") != nullptr; };
    while (!isResultSeen() && workshop.ActiveSelf()) Game->Run();
    EXPECT_TRUE(isResultSeen());
    EXPECT_TRUE(Game->WaitUntil([&workshop] { return !workshop.ActiveSelf(); }));
}

TEST_F(Armed, AFailedCraftSaysSoAfterItsSceneWhichTheBackKeyCannotEnd) {
    // The failed try costs 5000 - 2844 = 2156 of item 2 and one of item 109. Twice that is 4312,
    // which 5000 covers, so the highest count is 2 at first. The 2844 left covers it once, hence 1
    // at the end.
    Game->Server.Answer("Gem/LevelUp", "GemLevelUp",
                        R"({"PID":1,"Fail":1,"ItemInfos":{"2":{"Count":2844},"109":{"Count":2}}})");
    const auto it = Seen<UIGemItemLevelUpModel>(Player.Items->GetGemInfo(Ruby));
    EXPECT_EQ(it->Offer.Note, "Success 90%");
    EXPECT_EQ(it->Count.Max(), 2);
    it->View->Press("ButtonLevelUpActive");
    ASSERT_TRUE(Game->WaitUntil([&it] { return it->View->Part("Workshop")->ActiveSelf(); }, 20));
    // Pressed while the scene plays, the back key must neither close the screen nor swallow the
    // notice of the failure.
    Game->Ui().Escape();
    Game->Run(2);
    EXPECT_EQ(Answer(), TextTable::Get("UI_EquipView_Orb_Enchant_Faile"));
    // After a failure the screen stays open for another try, with its limits and stock taken from
    // the answer.
    EXPECT_FALSE(it->Closed());
    EXPECT_EQ(it->Count.Max(), 1);
    EXPECT_EQ(it->Offer.Held.Material, 2);
}

TEST_F(Armed, AGemChosenOnOneTabStaysChosenAndIsMovedOnlyAfterAQuestion) {
    const auto it = Seen<UIEquipItemSelectGemModel>(Player.Items->GetEquipInfo(1), 0);
    // The first tab lists the ruby, although it sits in weapon 3.
    ASSERT_EQ(it->GemCellInfos.size(), 1u);
    it->GemCellInfos.Tap(it->GemCellInfos[0]);
    // The second tab lists gem 1005, which sits nowhere. Had the choice moved to it, no question
    // would come. That the question about moving a gem does come proves that the ruby is still
    // chosen.
    it->TabInfos.Tap(it->TabInfos[1]);
    EXPECT_EQ(it->GemCellInfos[0].Info->DataIndex, 1005);
    it->View->Press("ButtonEquipActive");
    EXPECT_EQ(Answer("Button2"), TextTable::Get("UI_EquipView_Orb_Change_Content"));
    EXPECT_TRUE(HasSentNothing());
    it->Close();
    // Opened for the weapon that already holds the ruby, the same tab has nothing to offer.
    EXPECT_TRUE(Seen<UIEquipItemSelectGemModel>(Player.Items->GetEquipInfo(3), 1)->GemCellInfos.empty())
        << "it sits in this one";
}

TEST_F(Armed, AGemReadsAsItWorksInTheWeaponThatItWasCutFor) {
    constexpr int32_t zozovuStaff = 28026, starRuby = 1006;
    // Gem and weapon have to name each other, as in the samples: the ruby names weapon 8, and the
    // first socket of 8 names the ruby.
    Player.Items->SetupGemInfo({{starRuby, {2, 8}}});
    Player.Items->SetupEquipInfo({{8, {zozovuStaff, 1, {starRuby, 0, -1}}}});
    const auto gem = Player.Items->GetGemInfo(starRuby);
    const auto& explain = Service<ExplainGetter>();
    // In gives the gem row as it works inside a given weapon. The row of the gem alone keeps the
    // plain effect.
    const GemData own = gem->Data->In(Player.Items->GetEquipInfo(8)->Data);
    const std::string ownText = explain.Get(own, 2), plainText = explain.Get(*gem->Data, 2);
    // The two texts must differ, or the checks below could not tell which of them a screen shows.
    EXPECT_TRUE(ownText.starts_with("All damage") && plainText.starts_with("Critical damage"));

    // The weapon, the gem itself and its level-up screen all have to use the text for weapon 8.
    // The last shows the change from level 2 to 3.
    const auto weapon = Seen<UIEquipItemModel>(Zozovu, Player.Items->GetEquipInfo(8));
    EXPECT_EQ(weapon->View->Object().GetBelow<UIGemLine>()->TextOption->Shown(), ownText);
    EXPECT_EQ(static_cast<UIGemItemView&>(*Seen<UIGemItemModel>(gem)->View).TextOption->Shown(), ownText);
    EXPECT_EQ(Seen<UIGemItemLevelUpModel>(gem)->Offer.Option, explain.GetDiff(own, 2, 3));
    // Here the gem is being chosen for weapon 3, a staff of another row, so it reads plainly even
    // though it still sits in 8.
    const auto choice = Seen<UIEquipItemSelectGemModel>(Player.Items->GetEquipInfo(3), 1);
    const auto& view = static_cast<UIEquipItemSelectGemView&>(*choice->View);
    EXPECT_EQ(view.GetFirstActiveSlotCell(starRuby)->GemLine->TextOption->Shown(), plainText)
        << "as it would work in this one";
}

TEST_F(Armed, OnlySpareCopiesOfTopCardsAreConverted) {
    // The first card is four rows above its group with 2 copies, the second three rows above with
    // 9. The first can go no higher by copies, so its copies are spare; the second still needs its
    // own to grow.
    Player.Items->SetupCardInfo({{53031, {53035, 1, 2}}, {53071, {53074, 1, 9}}});
    const auto it = Seen<UICharacterInfoEquipModel>(Zozovu, eEquipTab::Card);
    EXPECT_FALSE(it->InventoryCellInfos[0].CanGrow);
    EXPECT_TRUE(it->InventoryCellInfos[1].CanGrow);
    Game->Server.Answer("Card/ConvertAll", "CardConvertAll",
                        R"({"PID":1,"RewardInfos":[{"DataIndex":2,"Count":10}]})");
    // The press brings up a question, and answering it sends the request.
    it->View->Press("ButtonAllConvert");
    Answer();
    EXPECT_EQ(Opened<UICommonRewardModel>().Rewards.size(), 1u);
    // The request names the card by its group 53031 and not by its row 53035. The list holds that
    // one group, so the card that can still grow is left out.
    EXPECT_TRUE(Game->Server.Bodies("Card/ConvertAll").at(0).contains("[53031]"));
}

TEST_F(Armed, TheTooltipLeadsToAPreviewThatCanOnlyBeLookedAt) {
    // The tooltip is opened on a table row, so the preview has no owned weapon behind it. It shows
    // level 100 and a general text for the option, and hides the buttons and sockets, which would
    // need a real one.
    Seen<UITooltipModel>(Thing(Service<EquipTable>().Find(Sword)))->View->Press("SkinPreviewRoot");
    const auto& view = static_cast<UIEquipItemView&>(*Opened<UIEquipItemModel>().View);
    EXPECT_EQ(view.WeaponSheet->TextLevel->Shown(), "Lv.100");
    EXPECT_EQ(view.WeaponSheet->TextWeaponOption->Key, "UI_Equip_Weapon_Common_RandomOption");
    EXPECT_FALSE(view.Buttons->ActiveSelf() || view.Sockets->ActiveSelf());
    // Looking at the preview must not leave a weapon in the account.
    EXPECT_EQ(Player.Items->GetAllEquipInfos().size(), 7u);
}

TEST_F(Armed, AHerosPowerFollowsTheGemInHerWeapon) {
    auto& lobby = Service<LobbyBattleController>();
    // Weapon 3 holds the ruby. It is put on before the heroes are made, so that the first look
    // already includes the gem.
    Player.Items->EquipItem(Zozovu, 3);
    lobby.CreateAllHero();
    const CharacterInfo* hero = Player.Heroes->GetCharacterInfoByGroup(Zozovu).get();
    const auto before = lobby.GetHero(hero);
    // Gem 1005 is not in her weapon, so its new level must leave her hero in the lobby as it was.
    // The ruby at level 50 must change it.
    Player.Items->SetupGemInfo({{1005, {2}}});
    EXPECT_EQ(lobby.GetHero(hero), before);
    Player.Items->SetupGemInfo({{Ruby, {50, 3}}});
    EXPECT_NE(lobby.GetHero(hero), before);
}

TEST_F(Carded, EachGradeOpensItsOptionsAndItsResultMarksTheNewOnes) {
    // Locked holds the positions still closed at a grade, New those that the result marks. Going
    // from Magic to Rare takes 3 out of {3, 4} and marks it; Unique opens nothing; Epic opens 4.
    // Legendary has nothing left to open and marks all five.
    const struct {
        eEquipGrade Grade;
        std::vector<int> Locked, New;
    } cases[] = {{eEquipGrade::Magic, {3, 4}, {}},
                 {eEquipGrade::Rare, {4}, {3}},
                 {eEquipGrade::Unique, {4}, {}},
                 {eEquipGrade::Epic, {}, {4}},
                 {eEquipGrade::Legendary, {}, {0, 1, 2, 3, 4}}};
    for (const auto& [grade, locked, fresh] : cases) {
        const Card card = Own(Owl, grade);
        EXPECT_EQ(OptionsThat(OptionsOf(*card->Data, 1), &OptionCellInfo::IsLock), locked) << EnumName(grade);
        const auto result = Seen<UICardItemGradeUpResultModel>(card);
        EXPECT_EQ(OptionsThat(result->Options, &OptionCellInfo::IsNew), fresh) << EnumName(grade);
        // Closed before the next round, so that the results do not stack up.
        result->Close();
    }
    // Exceeding takes both an Epic card and level 100. A level less is too early, and a Legendary
    // card is already past it.
    EXPECT_FALSE(IsExceedAble(*Own(Owl, eEquipGrade::Epic, 99)));
    EXPECT_FALSE(IsExceedAble(*Own(Owl, eEquipGrade::Legendary, 100)));
    EXPECT_TRUE(IsExceedAble(*Own(Owl, eEquipGrade::Epic, 100)));
}

TEST_F(Carded, ACardNeedsAFreeSlotAndLeavesAnotherHeroOnlyAfterAQuestion) {
    const Card card = Own(Owl);
    // The card sits with the other hero. A zero in the list is a free slot.
    Player.Heroes->GetCharacterInfoByGroup(Rezuzedor)->Cards = {Owl, 0, 0};
    // Refers to the live list of the hero, so the slot emptied further down changes under the open
    // screen.
    auto& slots = Player.Heroes->GetCharacterInfoByGroup(Zozovu)->Cards;
    slots = {Imp, Bat, Cat};
    auto it = Seen<UICardItemModel>(Zozovu, card);
    // With all three slots taken the press does nothing, not even ask. Taking the card off does
    // nothing either, since she does not wear it.
    it->View->Press("ButtonEquipActive");
    it->View->Press("ButtonUnEquip");
    EXPECT_TRUE(HasSentNothing());
    EXPECT_FALSE(Game->Ui().Find<UIMessageBoxModel>());

    // With a slot free, the other hero is what stands in the way, and the question about him
    // comes. Button2 declines it.
    slots[1] = 0;
    it->View->Press("ButtonEquipActive");
    EXPECT_EQ(Answer("Button2"), TextTable::Get("UI_Card_Equip_Warning_Content"));
    EXPECT_TRUE(HasSentNothing());
}

TEST_F(Carded, WhatCannotBePaidForIsNotSent) {
    // The event goes straight to the view and not through a button, so the refusal cannot rest on
    // a button being hidden or switched off.
    const auto tryIt = [this](const auto& it, const char* event) {
        it->View->OnClickEvent(event);
        EXPECT_TRUE(HasSentNothing()) << event;
        it->Close();
    };
    Have(ItemTable::GOLD_INDEX, 9000);
    tryIt(Seen<UICardItemLevelUpModel>(Own(Owl)), "Button_LevelUp");
    // Four copies are one short at Rare; the last line shows that five are enough.
    tryIt(Seen<UICardItemGradeUpModel>(Own(Owl, eEquipGrade::Rare, 1, 4)), "Button_GradeUp");
    tryIt(Seen<UICardItemGradeUpModel>(Own(Owl, eEquipGrade::Unique, 1, 7)), "Button_GradeUp");
    tryIt(Seen<UICardItemExceedModel>(Own(Owl, eEquipGrade::Epic, 100)), "Button_Exceed");
    tryIt(Seen<UICardItemConvertModel>(Own(Owl, eEquipGrade::Epic, 1, 3)), "Button_Convert");
    EXPECT_TRUE(Seen<UICardItemGradeUpModel>(Own(Owl, eEquipGrade::Rare, 1, 5))->MainCellInfo->IsCanGradeUp);
}

TEST_F(Carded, TheFolderListsEachCardOnceAndKeepsTheChoiceUnlessTheFilterChanges) {
    Own(Imp);
    Own(Cat, eEquipGrade::Epic);
    Own(Slime, eEquipGrade::Unique, 1, 7);  // has the copies for Epic
    // The filter is saved before the screen opens, because the screen reads it from the settings.
    // Fields that a caller leaves out keep their defaults.
    const auto listed = [this](CardFilter filter) {
        filter.Save(Service<LocalSettingsController>());
        const auto it = Seen<UIRandomCardSelectModel>();
        std::vector<int32_t> rows;
        for (const auto& cell : it->CellInfos) rows.push_back(cell.Data->Index);
        it->Close();
        return rows;
    };
    // Imp is owned and can still rise. Cat is Epic, and Slime counts as full because of its
    // copies. Cards are listed by the first row of their group, so the Epic Cat appears as 53051.
    EXPECT_EQ(listed({.Get = CardFilter::Yes, .FullGrade = CardFilter::No}), std::vector{Imp});
    EXPECT_EQ(listed({.FullGrade = CardFilter::Yes}), (std::vector{Cat, Slime}));
    EXPECT_EQ(listed({.CardType = int32_t(eCardType::Boss)}), std::vector{53171});  // the dragon is barred
    // Imp is owned, which makes Bat the first of those that are not.
    EXPECT_EQ(listed({.CardType = int32_t(eCardType::Normal), .Get = CardFilter::No}).front(), Bat);

    const auto it = Seen<UIRandomCardSelectModel>();
    it->CellInfos.Tap(it->CellInfos[0]);
    // The unchanged round has to come first, as the changed one loses the selection that both
    // begin with.
    for (const bool changes : {false, true}) {
        it->View->Press("ButtonFilter");
        auto& filter = Opened<UIRandomCardSelectFilterModel>();
        if (changes) filter.Get.Tap(filter.Get[0]);
        filter.Close();
        Game->Run(0.1);
        EXPECT_EQ(it->CellInfos.Selected() == nullptr, changes);
    }
}

TEST_F(Carded, AtMostTwentyBoxesAreOpenedAtOnce) {
    const ItemData* box = Service<ItemTable>().Find(701);
    // With none held, both the count and its limit are 0. Seven held start at 1 of 7, and 35 held
    // are cut to 20.
    for (const auto& [held, text] : {std::pair{0, "0/0"}, {7, "1/7"}, {35, "1/20"}}) {
        Have(box->Index, held);
        const auto it = Seen<UIConsumeItemModel>(box);
        EXPECT_EQ(Format("{0}/{1}", it->Count.Current.Value(), it->Count.Max()), text);
        it->Close();
    }
}

// The answers never came: whatever was done is in the account, and the next press must not do as much once more.
TEST_F(Carded, AfterALostAnswerTheCountBeginsAnew) {
    constexpr auto account = R"({"PID":1,"ServerTime":1781060400000,"EquipInfos":{"1":{"DataIndex":28506}},
        "ItemInfos":{"2":{"Count":50000},"102":{"Count":800},"701":{"Count":9},"703":{"Count":9}}})";
    // A second login with plenty of everything, so that a count of 3 can be paid for on all three
    // screens.
    Game->Reply(ePacketType::Login, account);
    // The same account also answers a fetch, so stock does not change and the count is what tells
    // the two states apart.
    Game->Server.Answer("Account/Get", "AccountGet", account);

    // Sets the count to 3, loses the answer, and checks when the count returns to 1. The number of
    // questions is how many have to be confirmed before the request goes out.
    const auto loses = [this](const auto& it, const char* path, const char* event, int questions) {
        it->Count.Set(3);
        Game->Server.Answer(path, "Error", "<html>");
        it->View->OnClickEvent(event);
        for (int i = 0; i < questions; i++) Answer();
        // A failed assertion leaves just this function, so the other screens are still tried.
        ASSERT_TRUE(Game->WaitUntil([this] { return Ui.IsOpen("UIMessageBox"); }));
        // Swapped while the message box waits, so the next request meets a readable error instead
        // of the broken text.
        Game->Server.Answer(path, "Error", R"({"result":2000})");
        Answer();
        // The first notice alone must not touch the count. It falls to 1 once the second has been
        // answered.
        EXPECT_EQ(it->Count.Current, 3);
        Answer();
        EXPECT_EQ(it->Count.Current, 1) << path;
        it->Close();
    };
    loses(Seen<UIEquipItemLevelUpModel>(Player.Items->GetEquipInfo(1u)), "Equip/LevelUp", "Button_LevelUp", 0);
    loses(Seen<UIConsumeItemModel>(Service<ItemTable>().Find(701)), "Item/ItemConsume", "Button_Confirm", 1);
    const auto folder = Seen<UIRandomCardSelectModel>();
    // A card has to be chosen first, or the confirm event would have nothing to send.
    folder->CellInfos.Tap(folder->CellInfos[0]);
    loses(folder, "Item/ItemRandomCardSelect", "Button_Confirm", 1);
}
