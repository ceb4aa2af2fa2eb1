#pragma once

#include <set>

#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/gacha/GachaDraws.h"
#include "game/ui/screens/gacha/GachaHelper.h"
#include "game/ui/screens/lobby/CurrencyBar.h"

class Assets;
class ITutorial;
class LobbyNavigation;

// The menu in which heroes and weapons are drawn: a tab for each banner, and the chosen one with its buttons.
class UIGachaModel final : public GameScreen<UIGachaModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIGacha", .From = eOrderFrom::Fixed, .Back = eBackKey::PassIdle, .Repeat = eRepeat::Forward};
    ENUM_IN_CLASS(eEventType, int32_t, None, Gacha1, Gacha10, Chance, TicketManage, AdGacha, SpecialActorGacha)

    struct TabCellInfo {
        const GachaMainData* Data = nullptr;
        std::optional<DateTime> Expires;  // the product behind a special banner
        bool IsSelect = false, IsRedDot = false;
    };
    struct BonusRewardCellInfo {
        const GachaBonusItemInfo* Info = nullptr;
        eClaim Claim = eClaim::Open;
    };
    // A hero that the special draw may begin with.
    struct ActorSpecialSubCellInfo {
        const ActorData* Data = nullptr;
        bool IsSelect = false;
    };
    // What changes with every draw on the chosen banner.
    struct CellInfo {
        int32_t TicketItemIndex = 0, CurrentTicketCount = 0;
        std::string BonusText, BonusRewardText;
        std::string AdText;               // empty: no such draw is left today
        std::optional<std::string> Cost;  // of a special draw, while the store sells it
    };

    struct Showing : CallUIEvent {
        explicit Showing(std::optional<int32_t> startingBanner = {}) : StartingBanner(startingBanner) {}
        std::optional<int32_t> StartingBanner;

        Rows<ItemCellInfo> CurrencyCellInfos;
        Rows<TabCellInfo> TabCellInfos;
        ReactiveProperty<const GachaMainData*> Banner{nullptr};
        ReactiveProperty<CellInfo> CurrentInfo;
        Rows<BonusRewardCellInfo> BonusRewardCellInfos;  // the highest first
        Rows<ActorSpecialSubCellInfo> SubCellInfos;
        ScopeSlot Changes;  // to another banner
    };

    UIGachaModel(ScreenServices& services, Assets& assets, GachaHelper& gacha, GachaDraws& draws,
                 Purchases& purchases, LobbyNavigation& navigation, ITutorial& tutorial);
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    void WhenForwarded(Showing& it, Showing& request);
    void On(Showing& it, eEventType event);

    // As the hero would be when drawn.
    void OpenPreview(int32_t heroGroup);
    // Whether a banner is shown for the first time since the game has started.
    bool MarkSeen(const GachaMainData& banner) { return _seen.insert(banner.Index).second; }

private:
    void SetupTabCellInfos(Showing& it, std::optional<int32_t> chosen);
    Task<> SetupCurrentCellInfo(Showing& it, const GachaMainData* banner);
    void ChangeBanner(Showing& it, const GachaMainData* banner);
    void ShowBanner(Showing& it);
    CellInfo CellInfoOf(const GachaMainData& banner) const;
    std::vector<BonusRewardCellInfo> BonusRewardsOf(const GachaMainData& banner) const;
    Task<> OnClickBonusRewardSlotCell(Showing& it, BonusRewardCellInfo cell);
    void BuySpecialDraw(Showing& it);
    GachaDraws::Order OrderOf(Showing& it);

    Assets& _assets;
    GachaHelper& _gacha;
    GachaDraws& _draws;
    Purchases& _purchases;
    ITutorial& _tutorial;
    std::set<int32_t> _seen;  // banners
};
