#pragma once

#include "engine/base/Dates.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

class Purchases;
struct ItemInfo;
struct PointShopData;
struct SkillData;

// The cafeteria: what the server has put on today's menu, each dish once. It gets better the more is bought.
class UIPointShopModel final : public GameScreen<UIPointShopModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIPointShop", .Dim = true};
    static constexpr int32_t SlotCount = 15;
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Refresh)

    struct TopCellInfo {
        std::string TextName, TextMent;
        std::string TextExp;  // empty at the last level
        float SliderExp = 0;
        int32_t Diamonds = 0;
    };
    struct ItemCellInfo {
        int32_t Slot = 0;
        const ItemInfo *SellItemInfo = nullptr, *ReqItemInfo = nullptr;  // none while the slot is closed
        int32_t Held = 0;                                                // of the price
        bool IsGeted = false;
        bool IsAd() const;
        bool IsCanBuy() const;
    };
    struct Showing : CallUIEvent {
        ReactiveProperty<TopCellInfo> TopCell;
        ReactiveProperty<std::string> TextRefreshTime;
        Rows<const SkillData*> SkillCellInfos;  // always three
        Rows<ItemCellInfo> ItemCellInfos;
        DateTime MenuEnds;  // of the one that is shown
        ScopeSlot Menu;     // lasts as long as it does
    };

    UIPointShopModel(ScreenServices& services, Purchases& purchases)
        : GameScreen(services),
          _purchases(purchases) {}
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    const PointShopData* Level() const;
    DateTime ExpireTime() const;
    void SetupTopCellInfo(Showing& it);
    std::vector<ItemCellInfo> ItemCellInfos() const;
    void BeginMenu(Showing& it);
    Task<> RenewMenuAsync(Showing& it);
    Task<> ProcessBuyItemAsync(Showing& it, ItemCellInfo cell);

    Purchases& _purchases;
};
