/*
 * Opens the shared popups one at a time on four screens that differ in size or language, expects
 * their text to be readable and takes a picture of each. Every shape gets a fresh TestGame with
 * the same account, so the popups see the same items and hero each time.
 */
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/ui/framework/ILobbyNavigation.h"
#include "game/ui/framework/TestGame.h"

namespace {

// The popups below rely on these numbers: hero 10001 is owned, and there are 7 of item 102.
constexpr auto Account = R"({"PID":5,"NickName":"Mina","ServerTime":1000000,"Stamina":40,
    "CharacterInfos":{"10001":{"DataIndex":10001,"Exp":120}},
    "ItemInfos":{"1":{"Count":1250},"2":{"Count":48300},"102":{"Count":7}},
    "StageInfos":{"4":{"ClearCount":1},"5":{"ClearCount":1}}})";

// Takes the first visible items of the table, up to count, with amounts that grow from 3 over 703
// and 1403: the sixth has 3503 and the thirtieth 20303, so short and long numbers both appear. An
// item that can't be created is taken out again, and the next one gets its amount. A table with
// too few visible items gives fewer.
RewardInfos SomeRewards(TestGame& game, int count) {
    RewardInfos rewards;
    const auto& items = game.Game.Get<ItemTable>();
    for (const ItemData& row : items) {
        if (!row.VisibleInventory || int(rewards.size()) == count) continue;
        rewards.push_back(items.CreateItemInfo(row.Index, 3 + 700 * int(rewards.size())));
        if (!rewards.back()) rewards.pop_back();
    }
    return rewards;
}

// Stands in as the lobby's navigation for popups that ask for it, and goes nowhere.
struct Lobby final : ILobbyNavigation {
    void Goto(eContentsType) override {}
};

}  // namespace

// Each shared popup on every shape of screen, in all four languages.
TEST(Popups, AreReadableEverywhere) {
    if (!TestGame::IsContentBuilt()) GTEST_SKIP() << "the content has not been built";
    struct Shape {
        const char* Name;
        int Width, Height;
        eSystemLanguage Language;
    };
    for (const Shape& shape :
         {Shape{"en", 720, 1280, eSystemLanguage::English}, Shape{"tall-ko", 720, 1600, eSystemLanguage::Korean},
          Shape{"tablet-ja", 960, 1280, eSystemLanguage::Japanese},
          Shape{"tc", 720, 1280, eSystemLanguage::ChineseTraditional}}) {
        // The language is global, so it is set before the game is built and put back to English
        // after the last shape.
        CurrentLanguage = shape.Language;
        TestGame game(shape.Width, shape.Height);
        Lobby lobby;
        game.Game.AddExisting<Lobby, ILobbyNavigation>(lobby);
        game.Reply(ePacketType::Login, Account);
        game.ShowBehind("Title/Splash");
        UIController& ui = game.Ui();
        // Takes a popup that is already open. The picture's name joins popup and shape, as in
        // "box-en". Everything is then closed and given 0.3 seconds, so that the next popup
        // doesn't appear over the former.
        const auto look = [&](const char* name, const CallUIEvent& it) {
            game.ExpectReadable(game.Seen(it));
            game.Picture(std::string(name) + "-" + shape.Name);
            ui.CloseAll();
            game.Run(0.3);
        };
        const auto text = [](const char* key) { return TextTable::Get(key); };
        look("box",
             *ui.Open<UIMessageBoxModel>(MessageBox{
                 .Title = text("UI_GameExit_Title"), .Text = text("UI_GameExit_Guide"), .Button2 = "UI_Cancle"}));
        look("notice", *ui.Open<UIMessageBoxModel>(MessageBox{.Text = text("UI_NetworkError_Content")}));
        const ItemData* dust = game.Game.Get<ItemTable>().Find(102);
        // The cost is 12 while the account has 7, so this shows the box for a player who is short
        // of the item.
        look("cost", *ui.Open<UIReqItemMessageModel>(CostBox{.Title = text("UI_Tooltip_Use"),
                                                             .Text = text("Item_EquipExpUp_Explain"),
                                                             .Data = dust,
                                                             .ReqCount = 12}));
        look("tooltip", *ui.Open<UITooltipModel>(Thing(dust), false, true));
        look("tooltip-hero", *ui.Open<UITooltipModel>(Thing(game.Game.Get<ActorTable>().Find(10001))));
        look("sort",
             *ui.Open<UISortOptionModel>(std::vector<SortOption>{
                 {1, text("UI_Text_Equip"), true, true}, {2, text("UI_Text_Card")}, {3, text("UI_Text_Gem")}}));
        // Six rewards and then thirty show the same popup with a short list and a long one.
        look("rewards", *ui.Open<UICommonRewardModel>(SomeRewards(game, 6)));
        look("rewards-many",
             *ui.Open<UICommonRewardModel>(SomeRewards(game, 30), UICommonRewardModel::eReason::Quest));
    }
    CurrentLanguage = eSystemLanguage::English;
}
