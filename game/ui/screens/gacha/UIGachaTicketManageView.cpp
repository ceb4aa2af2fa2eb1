/*
 * Binds the ticket purchase screen to its Showing. Initialize subscribes once for the life of the
 * showing; after that a change of selection rewrites the name and explanation, and a change of
 * count rewrites the total and the state of the buy button.
 */
#include "game/ui/screens/gacha/UIGachaTicketManageView.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/base/Services.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"

void UIGachaTicketManageSlotCell::Show(UIGachaTicketManageModel::TicketItemInfo& row) {
    ItemSlotCell->Setup(row.Data, Format("{0}", row.HaveCount));
    SelectObject->SetActive(row.IsSelect);
    // exchange stores the new state and hands back the old one. An empty optional is not equal to
    // false, so a row that is already selected when first drawn stays still; only a change from
    // false to true shakes it.
    if (std::exchange(_isSelect, row.IsSelect) != false || !row.IsSelect) return;
    ItemSlotCell->Object().SetLocalScale({1, 1, 1});
    _shake = Shake(ScaleOf(ItemSlotCell->Object()), 0.2f, 0.2f, {.Swings = 30, .FadeOut = false})
                 .Play(Clock::Real, Life());
}

void UIGachaTicketManageView::Initialize(UIGachaTicketManageModel::Showing& it) {
    ShowRows(it.TicketInfos, *Container, it.Life);
    const auto describe = [this, &it](eRows) {
        const auto* chosen = it.TicketInfos.Selected();
        TextName->Set(chosen ? TextTable::Get(chosen->Data->Name) : "");
        TextExplain->Set(chosen ? TextTable::Get(chosen->Data->Explain) : "");
    };
    it.TicketInfos.Subscribe(describe, it.Life);

    Slider->Setup(it.Count, it.Life);
    const auto price = [this, &it](int32_t count) {
        TextSliderCount->Set(Format("{0}/{1}", count, it.Count.Max()));
        // The cost is for the whole purchase: 3 tickets at a Price of 50 ask for 150.
        ReqItemSlotCell->Setup(Service<ItemTable>().Find(ItemTable::DIA_INDEX), it.Diamonds, count * it.Price);
        ButtonBuy->Off = count == 0;
    };
    it.Count.Current.Subscribe(price, it.Life);
}
