#pragma once

#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/cells/ClaimCells.h"
#include "game/ui/framework/heroes/FigureSlot.h"

class CallUIEvent;
struct LocalSetting;
struct ShopData;

// A pass with a free track and one that is bought, as the screen that owns it describes it.
struct Pass {
    std::vector<PassRow> Rows;  // their claims are set from `Claims`
    PassClaims Claims;
    const ShopData* Product = nullptr;
    std::string OfferTitle;          // over the list of what the paid track holds
    std::string SuccessText;         // a key
    std::string FigureAddress = {};  // of who stands at the last reward that was taken

    bool HasReward() const;
    bool IsComplete() const;
};

// The two tracks of a pass in an opening: shown, offered, sold and claimed.
class PassTracks {
public:
    struct Head {
        bool IsPass2Lock = true;
        std::optional<std::string> Pass2Cost;
        std::string TextEfficiency;
        std::string FigureAddress;  // until a first reward is taken
    };
    Rows<PassRow> RewardCellInfos;
    ReactiveProperty<Head> RewardMainInfos;

    void Setup(CallUIEvent& it, std::function<Task<bool>()> claim);
    // Another pass begins at its last taken row; the same one stays where it is.
    void Show(Pass pass, eRows what);
    void Offer();
    // When it is first looked at on this device.
    void OfferOnce(const LocalSetting& visited);

private:
    Task<> BuyAsync();

    CallUIEvent* _it = nullptr;
    Pass _pass;
};

// The template "PassPanel" is one. Its button sends "Button_BuyPass".
class UIPassPanel final : public Component {
public:
    Ref<ScrollList> ScrollView2;
    Ref<SceneObject> Item2Lock, DiscountObject;
    Ref<Button> Item2Buy;
    Ref<UIText> Item2BuyCost, TextDiscount;
    Ref<FigureSlot> HeaderFigure;
    FIELDS(ScrollView2, Item2Lock, DiscountObject, Item2Buy, Item2BuyCost, TextDiscount, HeaderFigure)
    bool NeedsItsParts() const override { return true; }

    void Setup(PassTracks& tracks, Scope& scope);

private:
    void Show(const PassTracks::Head& head, Scope& scope);
};
