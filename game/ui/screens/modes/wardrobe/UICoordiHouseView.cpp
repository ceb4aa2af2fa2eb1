/*
 * Binds the opened state to the widgets and runs the endless fitting of costumes. The
 * subscriptions and the fitting are tied to the Life of the opening.
 */
#include "game/ui/screens/modes/wardrobe/UICoordiHouseView.h"

#include "engine/base/Text.h"
#include "game/core/SoundController.h"
#include "game/data/TextTable.h"

void UICoordiHouseView::Initialize(UICoordiHouseModel::Showing& it) {
    it.PlayCount.Subscribe(
        [this](uint32_t count) {
            TextPlayCount->Set(Format(TextTable::Get("UI_MainContents_CodyHouse_WeeklyCount"), count));
        },
        it.Life);
    ShowRows(it.Reward1s, *Container1, it.Life);
    ShowRows(it.Reward2s, *Container2, it.Life);
    it.IsLock2.Subscribe([this](bool isLocked) { Container2Lock->SetActive(isLocked); }, it.Life);
    ShowRows(it.CosDatas, *ScrollView, it.Life, {.Step = 0});
    it.MainInfo.Subscribe(
        [this](const MaterialCost& cost) {
            // Item 0 means that there is no cost, so the cell is hidden and ShowCost is skipped.
            ReqItemSlotCell->Object().SetActive(cost.Item != 0);
            if (cost.Item != 0) ShowCost(cost, *ReqItemSlotCell);
        },
        it.Life);
    if (!it.FigureAddress.empty()) it.Life.Start(TryOnAsync(it));
}

// One costume after the other, for as long as the screen is open.
Task<> UICoordiHouseView::TryOnAsync(UICoordiHouseModel::Showing& it) {
    constexpr double wornSeconds = 2;
    constexpr float scrollSeconds = 0.35f;
    // Ends here when the figure can't be shown or there is nothing to wear; the second test also
    // keeps the modulo below from dividing by zero.
    if (!co_await UIHeroViewPosition->ShowAsync(it.FigureAddress, it.Life) || it.CosDatas.empty()) co_return;
    UIHeroViewPosition->Wear({it.CosDatas[0]});
    // Starts at 1 because costume 0 is already on. With three costumes the rows run 1, 2, 0, 1 and
    // so on.
    for (size_t position = 1;; position++) {
        co_await Delay(wornSeconds, Clock::Real, it.Life);
        const size_t row = position % it.CosDatas.size();
        ScrollView->SelectCell(int(row), scrollSeconds);
        UIHeroViewPosition->Wear({it.CosDatas[row]});
        SFX::Play("SFX_CodyHouse_Display");
    }
}
