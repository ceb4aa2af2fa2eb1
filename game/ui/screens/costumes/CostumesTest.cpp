/*
 * Checks the costume rules and two of the screens against one small account, which the fixture
 * loads through a login reply. The rule tests call the functions directly. The screen tests open a
 * model, press its buttons by name and let game time run, since answers, tweens and requests
 * resume over later frames. Costumes are named by their unique index in the account, not by their
 * table row.
 */
#include "engine/base/Services.h"
#include "game/data/TextTable.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/costumes/UICostumeChangeOptionModel.h"
#include "game/ui/screens/costumes/UICostumeMergeModel.h"

namespace {

// Zozovu wears ribbon 1 and bag 2, a set; Rezuzedor hat 3. Nobody wears halo 4, the rare hat 5, wings 6, the Epic
// wings 7, which are sold for money, or the Epic bag 8.
constexpr auto DressedAccount = R"({"PID":0,"ServerTime":1781060400000,
    "CharacterInfos":{"10001":{"DataIndex":10001,"Cos1":1,"Cos2":2},"10501":{"DataIndex":10501,"Cos1":3}},
    "ItemInfos":{"118":{"Count":1}},
    "CostumeInfos":{
        "1":{"DataIndex":11,"Option":9071},"2":{"DataIndex":31,"Option":9071},"3":{"DataIndex":21,"Option":9071},
        "4":{"DataIndex":51,"Option":9071},"5":{"DataIndex":22,"Option":9071},"6":{"DataIndex":41,"Option":9071},
        "7":{"DataIndex":43,"Option":9071},"8":{"DataIndex":33,"Option":9071}}})";

struct Dressed : GameTest {
    // The reply passes through the game's own login handling, so the account is built as it would
    // be in play.
    Dressed() { Game->Reply(ePacketType::Login, DressedAccount); }

    OwnedCostume Owned(uint32_t uniqueIndex) { return Player.Items->GetCostumeInfo(uniqueIndex); }
    // Answers the box, and gives its text.
    std::string Answer(const char* button) {
        auto* box = Game->Ui().Find<UIMessageBoxModel>();
        // A text that matches no table entry makes the caller's comparison fail instead of
        // crashing on a missing box.
        if (!box) return "no box";
        const std::string text = box->Box.Text;
        Game->Seen(*box).Press(button);
        // Gives the waiting coroutine time to resume, so that a following question is open before
        // the next Answer looks for it.
        Game->Run(0.1);
        return text;
    }

    PlayerDataManager& Player = Game->Player();
};

}  // namespace

TEST_F(Dressed, MaterialIsOfTheSamePlaceAndGradeAndNeverWorn) {
    // Ribbon 1 could take 3 or 4, but hat 3 is worn, which leaves 4. For halo 4 both others are
    // worn. The rare hat 5 has no equal, bag 2 finds wings 6, and the Epic wings 7 find bag 8.
    const std::pair<uint32_t, std::vector<uint32_t>> cases[] = {{1, {4}}, {4, {}}, {5, {}}, {2, {6}}, {7, {8}}};
    for (const auto& [base, expected] : cases) {
        std::vector<uint32_t> offered;
        for (const OwnedCostume& it : MergeMaterials(Player, *Owned(base))) offered.push_back(it->UniqueIndex);
        EXPECT_EQ(offered, expected) << base;
    }
}

TEST_F(Dressed, AMergePreviewsTwoOfEachGradeThatIsNoLower) {
    // Base 1 is Normal and spans three grades, two costumes each, so 6; the rare hat 5 gives 4 and
    // the Epic wings 7 give 2.
    for (const auto& [base, count] : {std::pair{1u, 6u}, {5u, 4u}, {7u, 2u}}) {
        const CostumeData& row = *Owned(base)->Data;
        const CostumeRows previews = MergePreviews(row);
        // Counting through a set makes a repeated row fail the test.
        EXPECT_EQ(std::set(previews.begin(), previews.end()).size(), count);
        for (const CostumeData* it : previews) EXPECT_TRUE(it->Position == row.Position && it->Grade >= row.Grade);
    }
}

TEST_F(Dressed, ASetIsActiveWithItsPartnerInTheOtherPlace) {
    const CharacterInfo& zozovu = *Player.Heroes->GetCharacterInfoByGroup(10001);
    const CharacterInfo& rezuzedor = *Player.Heroes->GetCharacterInfoByGroup(10501);
    EXPECT_TRUE(IsSetActive(Player, zozovu, *Owned(1)->Data));
    // Wings 6 go on the back, so they are checked against ribbon 1 on the head, whose set is
    // another.
    EXPECT_FALSE(IsSetActive(Player, zozovu, *Owned(6)->Data));
    EXPECT_FALSE(IsSetActive(Player, zozovu, *Owned(4)->Data));
    // This hero wears nothing on the back, so there is no partner at all.
    EXPECT_FALSE(IsSetActive(Player, rezuzedor, *Owned(3)->Data));
    EXPECT_TRUE(IsSetActive(Player, rezuzedor, *Owned(7)->Data));  // would be, in whatever grade
}

TEST_F(Dressed, AMergeAsksAboutMoneyAndThenAboutTheSet) {
    // The base is the Epic bag, which has a set, and its one material is the pair of wings sold
    // for money, so a merge has reason to ask both questions.
    const auto it = Game->Ui().Open<UICostumeMergeModel>(Owned(8));
    const UIView& view = Game->Seen(*it);
    view.Press("ButtonMaterial");
    it->CellInfos.Tap(it->CellInfos[0]);
    // Escape leaves the choice of material, not the screen, and the tapped row has not become the
    // material.
    Game->Ui().Escape();
    Game->Run(0.1);
    EXPECT_FALSE(it->Closed());
    EXPECT_EQ(it->MaterialInfo.Value(), nullptr);

    view.Press("ButtonMaterial");
    // No second tap is needed: the row tapped earlier is still selected, and Confirm takes it.
    view.Press("ButtonConfirm");
    view.Press("ButtonMerge");
    EXPECT_EQ(Answer("Button1"), TextTable::Get("UI_CostumeView_Combine_Cash_Content"));
    // Button1 agreed to the first question, so the second appears. Button2 declines it, and no
    // request goes out.
    EXPECT_EQ(Answer("Button2"), TextTable::Get("UI_CostumeView_Combine_Confirm"));
    EXPECT_FALSE(it->BlockReasons.Any());
    EXPECT_TRUE(Game->Server.Asked().empty());
}

TEST_F(Dressed, ANewOptionShowsDuringItsTweenWhichKeepsTheScreenBusy) {
    // The reply uses up the only spare button and turns the option from 9071 into 9072.
    Game->Server.Answer(
        "Character/ChangeOptionCostume", "CharacterChangeOptionCostume",
        R"({"PID":1,"ItemInfos":{"118":{"Count":0}},"CostumeInfos":{"8":{"DataIndex":33,"Option":9072}}})");
    const auto it = Game->Ui().Open<UICostumeChangeOptionModel>(Owned(8));
    Game->Seen(*it).Press("ButtonChangeOption");
    const std::string before = it->BaseOption;
    // The cost is renewed as soon as the reply is in, before the text turns, so it marks the start
    // of the tween.
    ASSERT_TRUE(Game->WaitUntil([&] { return !it->Cost->IsEnough(); }, 20));
    EXPECT_EQ(it->BaseOption.Value(), before);
    // Past the turn at 0.3 seconds, yet the tween is still running; the next 0.4 seconds bring it
    // to its end.
    Game->Run(0.4);
    EXPECT_NE(it->BaseOption.Value(), before);
    EXPECT_TRUE(it->BlockReasons.Any());
    Game->Run(0.4);
    EXPECT_FALSE(it->BlockReasons.Any());
}

TEST_F(Dressed, EveryGradeHasOptionsAndEveryPlaceOnTheFigureACostume) {
    std::set<eCostumeViewPos> places;
    for (const CostumeData& row : Service<CostumeTable>()) {
        // The option groups are keyed by the number of the grade.
        EXPECT_FALSE(Service<CostumeOptionTable>().OfGroup(int32_t(row.Grade)).empty()) << row.Index;
        if (row.Chance > 0) places.insert(row.ViewPosition);
    }
    EXPECT_EQ(places.size(), 5u);
}
