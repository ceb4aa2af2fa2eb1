/*
 * Supplies the framework with the dormitory's component kinds, its model and its sample screens. A
 * sample first fills the player's items and layout, then opens the room, and finally presses
 * buttons by itself until the wanted tab is shown.
 */
#include "game/ui/screens/dormitory/DormitoryScreens.h"

#include "engine/assets/Assets.h"
#include "engine/base/Services.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/screens/dormitory/UIDormitoryView.h"

namespace {

void AddDormitoryComponents() {
    static constexpr ComponentKind kinds[] = {
        KindOf<UIDormitoryView>("UIDormitoryView"),
        KindOf<DormitoryNormal>("DormitoryNormal"),
        KindOf<DormitoryDecoration>("DormitoryDecoration"),
        KindOf<DormitoryShop>("DormitoryShop"),
        KindOf<UIDormitoryItemSlotCell>("UIDormitoryItemSlotCell"),
        KindOf<UIDormitoryActorSlotCell>("UIDormitoryActorSlotCell"),
        KindOf<UIDormitoryDecorationItemSlotCell>("UIDormitoryDecorationItemSlotCell"),
        KindOf<UIDormitoryShopSlotCell>("UIDormitoryShopSlotCell"),
        KindOf<UIDormitoryGradeMark>("UIDormitoryGradeMark"),
    };
    AddComponentKinds(kinds);
}

void AddDormitoryModels(Services& services) { services.Add<UIDormitoryModel>(); }

using SamplePresses = std::vector<UIDormitoryModel::eEventType>;

// Waits for the normal room before the first press, and for each press to finish before the next,
// since a tab button needs its panel to be open. The wait is bound to the showing's Life and ends
// with it.
Task<> PressInSampleAsync(UIDormitoryModel::Showing& it, SamplePresses presses) {
    co_await Until([&it] { return it.Contents == UIDormitoryModel::eContents::Normal; }, it.Life);
    for (const auto event : presses) co_await Service<UIDormitoryModel>().On(it, event);
}

void OpenSampleRoom(UIController& ui, SamplePresses presses) {
    auto& player = Service<PlayerDataManager>();
    std::map<int32_t, int32_t> owned;
    // One of each row is owned. Items and layout are set before the room opens, as the room is
    // built from them.
    for (const DormitoryItemData& row : Service<DormitoryItemTable>()) owned[row.Index] = 1;
    player.Items->SetupDormitoryItemInfos(owned);
    // Each number is row * 1'000'000 + (x + 500) * 1'000 + (y + 500), so 11'320'670 is row 11 at
    // (-180, 170).
    player.Items->SetupDormitoryBatchInfos({1'000'000, 2'000'000, 11'320'670, 15'650'330});
    const auto it = ui.Open<UIDormitoryModel>();
    it->Life.Start(PressInSampleAsync(*it, std::move(presses)));
}

std::vector<ScreenSample> DormitorySamples(UIController& ui) {
    using enum UIDormitoryModel::eEventType;
    return {
        {"Dormitory", "Room", [&ui] { OpenSampleRoom(ui, {}); }},
        {"Dormitory", "Furniture", [&ui] { OpenSampleRoom(ui, {Button_Decoration, Button_Decoration_Tab_Item}); }},
        {"Dormitory", "Students", [&ui] { OpenSampleRoom(ui, {Button_Decoration, Button_Decoration_Tab_Actor}); }},
        {"Dormitory", "Shop", [&ui] { OpenSampleRoom(ui, {Button_Shop, Button_Shop_Tab_Item}); }},
    };
}

}  // namespace

ScreenFamily DormitoryScreens() {
    return {.AddComponents = AddDormitoryComponents, .AddModels = AddDormitoryModels, .Samples = DormitorySamples};
}
