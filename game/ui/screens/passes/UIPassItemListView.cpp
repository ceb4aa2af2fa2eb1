/*
 * Draws the offer's title, price and contents, with a name and count for each row.
 */
#include "game/ui/screens/passes/UIPassItemListView.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ExplainGetter.h"

void UIPassItemListSlotCell::Show(ItemInfo& item) {
    ItemSlotCell->Setup(Thing(item));
    TextName->Set(Service<ExplainGetter>().GetName(item));
    TextCount->Set(Format("x{0:N0}", item.Count));
}

void UIPassItemListView::Initialize(UIPassItemListModel::Showing& it) {
    // Set once, as the offer is const while the screen is open.
    TextTitle->Set(it.Offer.Title);
    TextCost->Set(it.Offer.Cost);
    ShowRows(it.CellInfos, *Container, it.Life, Appearing());
}
