#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/cells/Thing.h"
#include "game/ui/framework/stack/UIModel.h"

class ContentLocks;
class ExplainGetter;
class ItemTable;
class PlayerDataManager;
struct ShopData;
enum class eItemSource : int32_t;

// Says what a thing is, how many of it the player holds, and where to get more:
//
//     ui.Open<UITooltipModel>(reward);
class UITooltipModel final : public ScreenModel<UITooltipModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UITooltip", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonSkinPreview, ButtonConsume)

    struct SourceRow {
        eItemSource Source;
        std::string Main;
    };
    struct Showing : CallUIEvent {
        explicit Showing(Thing thing, bool isEnableConsume = false, bool isSetupSource = false)
            : What(thing),
              IsEnableConsume(isEnableConsume),
              IsSetupSource(isSetupSource) {}
        explicit Showing(const IRewardInfo& reward);         // a converted one: what it has become
        Showing(const ShopData& row, const ItemInfo& item);  // a plain item has the picture of its row
        const Thing What;
        const bool IsEnableConsume, IsSetupSource;

        std::optional<Icon> Picture;  // where it is another one than in lists
        std::string Title, Explain;
        std::string Header1, Header2;  // its kind
        std::optional<int32_t> Count;  // held
        // Where stores have to tell them apart.
        std::optional<int32_t> CountPaid;
        Rows<SourceRow> Sources;
    };

    UITooltipModel(UIController& ui, PlayerDataManager& player, ContentLocks& locks, ItemTable& items,
                   ExplainGetter& explains)
        : ScreenModel(ui),
          _player(player),
          _locks(locks),
          _items(items),
          _explains(explains) {}

    // Screens that show more of a thing, or use it up. The tooltip has their buttons once somebody listens.
    ReactiveCommand<Thing> WhenPreview, WhenConsume;
    bool IsPreviewable(const Thing& thing) const;
    bool IsConsumable(const Showing& it) const;

    void WhenOpenView(Showing& it);
    void On(Showing& it, eEventType event);

private:
    void Explain(Showing& it) const;
    void CountHeld(Showing& it) const;
    void ListSources(Showing& it) const;
    bool IsOpen(eItemSource source) const;
    PlayerDataManager& _player;
    ContentLocks& _locks;
    ItemTable& _items;
    ExplainGetter& _explains;
};
