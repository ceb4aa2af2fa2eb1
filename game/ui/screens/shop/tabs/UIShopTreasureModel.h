#pragma once

#include "engine/base/Dates.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/lobby/CurrencyBar.h"

class LobbyNavigation;
class ShopTreasureTable;
struct ShopTreasureData;

// The shop's tab in which things are paid with other things.
class UIShopTreasureModel final : public GameScreen<UIShopTreasureModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIShopTreasure", .From = eOrderFrom::Host, .Back = eBackKey::Pass, .Repeat = eRepeat::Single};

    struct Offer {
        const ShopTreasureData* Data = nullptr;
        std::optional<int32_t> Remain;  // purchases; nothing without a limit
        int32_t Held = 0;               // of what it is paid with
        bool IsSoldOut() const { return Remain == 0; }
    };
    struct GroupCellInfo {
        Rows<Offer> Offers;
        ReactiveProperty<DateTime> Reset{DateTime::Smallest()};  // of the first one
    };
    struct Showing : CallUIEvent {
        Rows<ItemCellInfo> CurrencyCellInfos;
        GroupCellInfo GoldGroupInfo, SilverGroupInfo;  // the limits of the silver ones are reset
    };

    UIShopTreasureModel(ScreenServices& services, ShopTreasureTable& treasures, LobbyNavigation& navigation)
        : GameScreen(services),
          _treasures(treasures),
          _navigation(navigation) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);

private:
    void SetupGroup(GroupCellInfo& group, bool resets);
    const char* RefusalOf(const ShopTreasureData& row) const;
    Task<> BuyAsync(Showing& it, Offer offer);

    ShopTreasureTable& _treasures;
    LobbyNavigation& _navigation;
};
