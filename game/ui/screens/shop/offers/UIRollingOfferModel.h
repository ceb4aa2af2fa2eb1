#pragma once

#include "engine/base/Dates.h"
#include "game/data/ItemInfo.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"

class LobbyNavigation;
class Marks;
class Purchases;
class ShopTable;
struct ShopData;

// The player's running offers, and the steps of one of them, which are taken one after the other: for nothing, for
// an ad or for money. It opens by itself for offers that RollingOfferHelper has just got.
class UIRollingOfferModel final : public GameScreen<UIRollingOfferModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIRollingOffer", .Dim = true};

    struct Banner {
        const RollingOfferData* Data = nullptr;  // none: an empty place of the strip
        std::optional<DateTime> End;             // on the game's clock; nothing: never
        bool IsSelect = false, IsRedDot = false;
    };
    enum class eStepKind { Free, Ad, Paid };
    enum class eStepState { Taken, Available, Locked };
    struct Step {
        const RollingOfferData* Offer = nullptr;
        int32_t Number = 0;  // from 1
        eStepKind Kind = eStepKind::Free;
        eStepState State = eStepState::Locked;
        const ShopData* Product = nullptr;  // of a paid one, if the shop has it
        std::vector<ItemInfo> Rewards;
        std::string ButtonBuyName, TextEfficiency;
    };
    struct Showing : CallUIEvent {
        Showing() = default;
        explicit Showing(RollingOfferHelper::Granted granted) : Granted(std::move(granted)) {}
        const std::optional<RollingOfferHelper::Granted> Granted;  // nothing: all that run
        const RollingOfferData* ShowInfo = nullptr;                // the new one, which is presented first
        Rows<Banner> BannerCellInfos;
        Rows<Step> RollingCellInfos;
    };

    UIRollingOfferModel(ScreenServices& services, RollingOfferHelper& offers, ShopTable& shop,
                        Purchases& purchases, Marks& marks, LobbyNavigation& navigation);
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    bool OnEscape(Showing& it);

private:
    std::vector<Banner> BannersOf(const Showing& it) const;
    std::vector<Step> StepsOf(const RollingOfferData& offer) const;
    Step StepOf(std::span<const ItemInfoRollingOffer> entries) const;
    void Select(Showing& it, Banner& banner);
    Task<> TakeAsync(Showing& it, Step step);
    Task<> BuyAsync(Showing& it, const Step& step);

    ShopTable& _shop;
    Purchases& _purchases;
    Marks& _marks;
    LobbyNavigation& _navigation;
    Scope _life;
};
