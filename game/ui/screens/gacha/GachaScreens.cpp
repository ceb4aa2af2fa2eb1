/*
 * Bundles what the gacha screens bring to the framework into one ScreenFamily: their component
 * kinds, their services and a list of samples. The three are passed as functions, so nothing is
 * registered or opened until they are called. The samples open screens on fixed banners or on
 * rewards that SampleDraw puts together from the block table, without a draw being requested.
 */
#include "game/ui/screens/gacha/GachaScreens.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "game/data/ItemTable.h"
#include "game/player/EventOnBoardingObserver.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/ServiceCommon.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/screens/gacha/UIGachaChanceModel.h"
#include "game/ui/screens/gacha/UIGachaSubView.h"
#include "game/ui/screens/gacha/UIGachaTicketManageView.h"
#include "game/ui/screens/gacha/UIGachaView.h"
#include "game/ui/screens/gacha/result/FxGachaPlayer.h"
#include "game/ui/screens/gacha/result/UIGachaResult2Model.h"
#include "game/ui/screens/gacha/result/UIGachaResultFinalView.h"
#include "game/ui/screens/gacha/result/UIGachaResultModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/shop/ShopHelper.h"

namespace {

void AddGachaComponents() {
    // The names are plain strings and not derived from the types, so renaming a class leaves its
    // old name here until the string is changed too. Being static, the list outlives the call.
    static constexpr ComponentKind kinds[] = {
        KindOf<UIGachaView>("UIGachaView"),
        KindOf<UIGachaTabSlotCell>("UIGachaTabSlotCell"),
        KindOf<UIGachaBonusRewardSlotCell>("UIGachaBonusRewardSlotCell"),
        KindOf<UIGachaActorNameView>("UIGachaActorNameView"),
        KindOf<UIGachaSubView>("UIGachaSubView"),
        KindOf<UIGachaSubActorView>("UIGachaSubActorView"),
        KindOf<UIGachaSubActorSpecialView>("UIGachaSubActorSpecialView"),
        KindOf<UIGachaSubActorSpecialSlotCell>("UIGachaSubActorSpecialSlotCell"),
        KindOf<UIGachaSubWeaponView>("UIGachaSubWeaponView"),
        KindOf<UIGachaSubWeaponNormalView>("UIGachaSubWeaponNormalView"),
        KindOf<UIGachaSubWeaponNormalSlotCell>("UIGachaSubWeaponNormalSlotCell"),
        KindOf<UIGachaChanceView>("UIGachaChanceView"),
        KindOf<UIGachaChanceSlotCell>("UIGachaChanceSlotCell"),
        KindOf<UIGachaTicketManageView>("UIGachaTicketManageView"),
        KindOf<UIGachaTicketManageSlotCell>("UIGachaTicketManageSlotCell"),
        KindOf<UIGachaResultView>("UIGachaResultView"),
        KindOf<UIGachaResult2View>("UIGachaResult2View"),
        KindOf<FxGachaPlayer>("FxGachaPlayer"),
        KindOf<WUIGachaResult>("WUIGachaResult"),
        KindOf<UIGachaResultFinalView>("UIGachaResultFinalView"),
        KindOf<UIGachaResultFinalSlotCell>("UIGachaResultFinalSlotCell"),
    };
    AddComponentKinds(kinds);
}

void AddGachaModels(Services& services) {
    // GachaDraws takes a reference to the helper in its constructor, so the helper has to be among
    // the services as well.
    services.Add<GachaHelper>();
    services.Add<GachaDraws>();
    services.Add<UIGachaModel>();
    services.Add<UIGachaChanceModel>();
    services.Add<UIGachaTicketManageModel>();
    services.Add<UIGachaResultModel>();
    services.Add<UIGachaResult2Model>();
    services.Add<UIGachaResultFinalModel>();
}

// The first prize of every block, and every other one as new.
DrawnRewards SampleDraw(size_t count) {
    DrawnRewards rewards;
    for (const GachaBlockData& block : Service<GachaBlockTable>()) {
        // Read for each block of the table, also after count is reached, so every block needs at
        // least one prize.
        const ItemInfo& prize = block.ItemInfos.front();
        // The size before the insertion is the index of the new reward: 0, 2, 4, 6 and 8 out of
        // ten are marked as new. A table with fewer blocks than count gives fewer rewards. Each
        // prize is copied, so a screen that changes it leaves the table alone.
        if (rewards.size() < count)
            rewards.push_back({std::make_shared<ItemInfo>(prize), Thing(prize), rewards.size() % 2 == 0});
    }
    return rewards;
}

void OpenSampleOneByOne(UIController& ui) {
    RewardInfos rewards;
    // Only the shared Info is taken over, as this screen takes plain rewards; the marks for new
    // ones are left behind. The pointers stay valid after the temporary list is gone.
    for (const DrawnReward& reward : SampleDraw(10)) rewards.push_back(reward.Info);
    ui.Open<UIGachaResultModel>(std::move(rewards));
}

std::vector<ScreenSample> GachaSamples(UIController& ui) {
    // Makes the action that opens one banner. The index is copied into it, since the parameter is
    // gone by the time a sample is picked, while the controller is only referred to and has to
    // outlive the list.
    const auto banner = [&ui](int32_t index) { return [&ui, index] { ui.Open<UIGachaModel>(index); }; };
    // The draws are put together inside the actions, so the tables are read on each opening and
    // not while the list is built.
    return {
        {"Gacha", "Heroes", banner(10001), true},
        {"Gacha", "Hero", banner(10002), true},
        {"Gacha", "Weapons", banner(20001), true},
        {"Gacha", "Weapon", banner(20002), true},
        {"Gacha", "Rates", [&ui] { ui.Open<UIGachaChanceModel>(Service<GachaMainTable>().Find(10002)); }},
        {"Gacha", "Tickets", [&ui] { ui.Open<UIGachaTicketManageModel>(); }},
        {"Draw", "Reveal", [&ui] { ui.Open<UIGachaResult2Model>(SampleDraw(10)); }, true},
        {"Draw", "One", [&ui] { ui.Open<UIGachaResultFinalModel>(SampleDraw(1)); }},
        {"Draw", "Ten", [&ui] { ui.Open<UIGachaResultFinalModel>(SampleDraw(10)); }},
        {"Draw", "One by one", [&ui] { OpenSampleOneByOne(ui); }, true},
    };
}

}  // namespace

// Designated initialisers have to keep the order in which ScreenFamily declares its fields.
ScreenFamily GachaScreens() {
    return {.AddComponents = AddGachaComponents, .AddModels = AddGachaModels, .Samples = GachaSamples};
}
