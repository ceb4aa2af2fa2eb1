#pragma once

#include "game/data/ItemInfo.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/UIModel.h"

// The paid track of a pass, as its screen offers it.
struct PassOffer {
    std::string Title, Cost;
    std::vector<ItemInfo> ItemInfos;
    std::function<void()> OnBuyPass;
};

// Equal things as one row, the highest index first. A tap tells what a thing is.
void ListContents(Rows<ItemInfo>& rows, const std::vector<ItemInfo>& contents);

// Lists what a pass holds, with its price. The screen that opens it as its child does the selling, and closes it.
class UIPassItemListModel final : public ScreenModel<UIPassItemListModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIPassItemList", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Buy)

    struct Showing : CallUIEvent {
        explicit Showing(PassOffer offer) : Offer(std::move(offer)) {}
        const PassOffer Offer;
        Rows<ItemInfo> CellInfos;
    };
    explicit UIPassItemListModel(UIController& ui) : ScreenModel(ui) {}

    void WhenOpenView(Showing& it) { ListContents(it.CellInfos, it.Offer.ItemInfos); }
    void On(Showing& it, eEventType event);
};
