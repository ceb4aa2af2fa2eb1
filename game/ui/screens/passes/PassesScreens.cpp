/*
 * Bundles the pass screens into one ScreenFamily: their components, their models and the samples
 * that open them. PassesScreens is the one way in, since everything else here is local. Some
 * samples first put the player's data or the local settings into a state in which the screen can
 * be shown alone.
 */
#include "game/ui/screens/passes/PassesScreens.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/ShopTables.h"
#include "game/data/SkillTables.h"
#include "game/player/Marks.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/lobby/ContentsHelper.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/passes/LevelUpPanels.h"
#include "game/ui/screens/passes/UIAcademyRankPassView.h"
#include "game/ui/screens/passes/UICharacterTotalTestView.h"
#include "game/ui/screens/passes/UIPassItemListView.h"
#include "game/ui/screens/passes/UIPointShopView.h"
#include "game/ui/screens/passes/battle/UIBattlePassBuyLevelModel.h"
#include "game/ui/screens/passes/battle/UIBattlePassBuyModel.h"
#include "game/ui/screens/passes/battle/UIBattlePassMissionModel.h"
#include "game/ui/screens/passes/battle/UIBattlePassView.h"

namespace {

// Each kind is registered under the name of its class, and a further component of these screens
// needs its own entry. One UILevelUpPanelView is enough for the four level-up screens, because
// they share their Showing type.
void AddPassesComponents() {
    static constexpr ComponentKind kinds[] = {
        KindOf<UIPassItemListView>("UIPassItemListView"),
        KindOf<UIPassItemListSlotCell>("UIPassItemListSlotCell"),
        KindOf<UILevelUpPanelView>("UILevelUpPanelView"),
        KindOf<UIPassMissionSlotCell>("UIPassMissionSlotCell"),
        KindOf<UIPassPanel>("UIPassPanel"),
        KindOf<UIAcademyRankPassView>("UIAcademyRankPassView"),
        KindOf<UIAcademyRankPassBannerSlotCell>("UIAcademyRankPassBannerSlotCell"),
        KindOf<UICharacterTotalTestView>("UICharacterTotalTestView"),
        KindOf<UIPointShopView>("UIPointShopView"),
        KindOf<UIPointShopSlotCell>("UIPointShopSlotCell"),
        KindOf<UIPointShopSkillSlotCell>("UIPointShopSkillSlotCell"),
        KindOf<UIBattlePassView>("UIBattlePassView"),
        KindOf<UIBattlePassRewardSlotCell>("UIBattlePassRewardSlotCell"),
        KindOf<UIBattlePassMissionView>("UIBattlePassMissionView"),
        KindOf<UIBattlePassBuyView>("UIBattlePassBuyView"),
        KindOf<UIBattlePassBuyLevelView>("UIBattlePassBuyLevelView"),
    };
    AddComponentKinds(kinds);
}

// The four level-up models come from one template but are separate types, so each has a line here.
// A model that a sample below opens has to be in this list.
void AddPassesModels(Services& services) {
    services.Add<UIPassItemListModel>();
    services.Add<UIAcademyRankLevelUpResultModel>();
    services.Add<UIBattlePassLevelUpResultModel>();
    services.Add<UICharacterPassLevelUpResultModel>();
    services.Add<UIPointShopLevelUpResultModel>();
    services.Add<UIAcademyRankPassModel>();
    services.Add<UICharacterTotalTestModel>();
    services.Add<UIPointShopModel>();
    services.Add<UIBattlePassModel>();
    services.Add<UIBattlePassMissionModel>();
    services.Add<UIBattlePassBuyModel>();
    services.Add<UIBattlePassBuyLevelModel>();
}

// Marks every pass as visited before the screen opens. PassTracks::OfferOnce stays silent for a
// setting that is true, so a mark read there keeps the purchase list from covering the sample. The
// marks go into the real local settings.
void OpenSampleRankPass(UIController& ui) {
    for (const AcademyPassData& pass : Service<AcademyPassTable>())
        Service<LocalSettingsController>().Save({eLocalSettingType::AcademyRankPassVisit, pass.Index}, true);
    ui.Open<UIAcademyRankPassModel>();
}

// With a menu, or it would ask the server for one.
void OpenSampleCafeteria(UIController& ui) {
    auto& player = Service<PlayerDataManager>();
    // The expiry is in milliseconds and is counted from the server's time, so the menu is one day
    // from running out however the device's clock is set.
    PointShopServerInfo menu{.ExpireTime = double(player.GetCurrentServerUTCTimeMilliseconds() + OneDay),
                             .Geted = {1}};
    // Takes the first row of the table, which therefore must not be empty.
    const PointShopData& level = *Service<PointShopTable>().begin();
    // Draws once for each open slot from the same random group: an OpenSlot of 4 gives four items.
    // The result of a draw is used unchecked, so the group has to yield one.
    for (int32_t slot = 0; slot < level.OpenSlot; slot++)
        menu.Items.push_back(Service<RandomBoxTable>().OpenBoxData(level.RandomGroup)->Index);
    // Replaces the player's own menu in memory, and has to happen before the screen opens and
    // reads it.
    player.Data.PointShop = {menu};
    ui.Open<UIPointShopModel>();
}

// Row 4 has to exist, as it is read without a check. The text "Lv.4" is written separately, so the
// two numbers must be changed together. If the skill isn't found, the panel shows the level alone.
void OpenSampleCafeteriaLevel(UIController& ui) {
    const PointShopData& level = *Service<PointShopTable>().Find(4);
    ui.Open<UIPointShopLevelUpResultModel>("Lv.4", Service<SkillTable>().Find(level.NewSkillGroup));
}

std::vector<ScreenSample> PassesSamples(UIController& ui) {
    static constexpr int32_t hero = 10001;
    // Reads the battle pass when a sample is pressed, not when the list is built, so it passes on
    // the current season. The player must have a battle pass by then, since the value is taken
    // without a check.
    const auto season = [] { return *Service<PlayerDataManager>().Data.BattlePass; };
    // The actions keep a reference to ui, which must outlive the list. The hero is a static
    // constant and so needs no capture.
    return {
        {"Battle pass", "Rewards", [&ui] { ui.Open<UIBattlePassModel>(); }},
        {"Battle pass", "Missions", [&ui] { ui.Open<UIBattlePassMissionModel>(); }},
        {"Battle pass", "Tracks", [&ui, season] { ui.Open<UIBattlePassBuyModel>(season()); }},
        {"Battle pass", "Levels", [&ui, season] { ui.Open<UIBattlePassBuyLevelModel>(season()); }},
        {"Passes", "Ranks", [&ui] { OpenSampleRankPass(ui); }},
        {"Passes", "Report", [&ui] { ui.Open<UICharacterTotalTestModel>(hero); }},
        {"Passes", "Cafeteria", [&ui] { OpenSampleCafeteria(ui); }},
        {"Levels", "Rank", [&ui] { ui.Open<UIAcademyRankLevelUpResultModel>("B"); }},
        {"Levels", "Pass", [&ui] { ui.Open<UIBattlePassLevelUpResultModel>("12"); }},
        {"Levels", "Report", [&ui] { ui.Open<UICharacterPassLevelUpResultModel>("3"); }},
        {"Levels", "Cafeteria", [&ui] { OpenSampleCafeteriaLevel(ui); }},
    };
}

}  // namespace

// Hands over the functions themselves, so nothing is registered or opened until the receiver calls
// them.
ScreenFamily PassesScreens() {
    return {.AddComponents = AddPassesComponents, .AddModels = AddPassesModels, .Samples = PassesSamples};
}
