/*
 * Puts letters and gifts into the widgets of the mail screens. Cells are filled row by row through
 * Show, while the views set up their texts and lists once in Initialize.
 */
#include "game/ui/screens/account/news/UIMailView.h"

#include "engine/base/Text.h"

void UIMailSlotCell::Show(Letter& mail) {
    const size_t gifts = mail.ItemInfos.size();
    TextMessage->Set(mail.Message);
    Expire->Setup(mail.ExpireTime);
    ItemSlotCell->Object().SetActive(gifts > 0);
    if (gifts > 0) ItemSlotCell->Setup(*mail.ItemInfos.front());
    More->SetActive(gifts > 1);
    // With three gifts the slot shows the first and this reads "+2". With one the counter is
    // hidden, with none the slot as well.
    if (gifts > 1) TextMore->Set(Format("+{0}", gifts - 1));
}

void UIMailView::Initialize(UIMailModel::Showing& it) {
    ShowRows(it.CellInfos, *ScrollView, *EmptyObject, it.Life);
    // The handler holds a reference to the screen's state, so its subscription is tied to that
    // state's Life.
    it.CellInfos.Subscribe(
        [this, &it](eRows) {
            ButtonGetAll->Off = it.CellInfos.empty();
            Postman->SetActive(!it.CellInfos.empty());
        },
        it.Life);
}

void UIMailInnerView::Initialize(UIMailInnerModel::Showing& it) {
    TextMessage->Set(it.MainInfo.Message);
    Expire->Setup(it.MainInfo.ExpireTime);
    ShowRows(it.CellInfos, *LayoutGroup, it.Life, Appearing());
    LayoutGroup->SetActive(!it.CellInfos.empty());
}
