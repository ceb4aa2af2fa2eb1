/*
 * Declares the model of the dormitory screen and the state of one visit to it. The model keeps
 * nothing of a visit itself: its methods work on the Showing they are handed, which owns the room,
 * both lists and the properties that the view subscribes to. Button events enter through On, and
 * the private methods behind it change the room or ask the server.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/dormitory/DormitoryLists.h"

class Assets;

// The player's room, with the panel that furnishes it and the shop that sells the furniture.
class UIDormitoryModel final : public GameScreen<UIDormitoryModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIDormitory", .Repeat = eRepeat::Single};
    // Each value but None leads to an action in On, so a new button needs a case there as well.
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Decoration, Button_Shop, Button_Reward,
                  Button_Decoration_Tab_Bottom, Button_Decoration_Tab_Wall, Button_Decoration_Tab_Item,
                  Button_Decoration_Tab_Actor, Button_Decoration_Undo, Button_Decoration_EditFinish,
                  Button_Decoration_Back, Button_EditInfo_Delete, Button_EditInfo_Cancel, Button_EditInfo_Confirm,
                  Button_Shop_Tab_Bottom, Button_Shop_Tab_Wall, Button_Shop_Tab_Item, Button_Shop_Back)
    enum class eContents { None, Normal, Decoration, Shop };

    struct Showing : CallUIEvent {
        // Starts as None, which shows none of the three panels until the room has been filled.
        ReactiveProperty<eContents> Contents{eContents::None};
        ReactiveProperty<int32_t> RewardCharge;  // percent
        DormitoryRoom Room;
        DecorationCellInfo DecorationInfo;
        ShopCellInfo ShopInfo;

        // The view calls this directly when a piece is tapped, without going through On.
        void OnClickMainItemSlotCell(const DormitoryRoom::Item& item);
    };
    UIDormitoryModel(ScreenServices& services, Assets& assets) : GameScreen(services), _assets(assets) {}

    Task<> WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);
    Task<bool> OnReqClose(Showing& it);

private:
    void ListenToLists(Showing& it);
    Task<> SetupMainCellInfoAsync(Showing& it);
    Task<bool> CreateMainActorCellInfoAsync(Showing& it, const DormitoryItemData& row);

    void EnterDecoration(Showing& it);
    void ProcessButtonDecorationTab(Showing& it, eDormitoryItemType tab);
    void ChooseFurniture(Showing& it, const DecorationCellInfo::Entry& entry);
    Task<> OnClickDecorationItemSlotCellAsync(Showing& it, DecorationCellInfo::Entry& entry);
    Task<> ResetAsync(Showing& it);
    Task<> SaveAsync(Showing& it);
    Task<bool> AskToDropChangesAsync(Showing& it);
    Task<> LeaveDecorationAsync(Showing& it);

    void EnterShop(Showing& it);
    Task<> BuyAsync(Showing& it, const DormitoryShopData& row);

    int64_t ChargedMilliseconds() const;
    Task<> CollectAsync(Showing& it);

    // Held by reference, so it has to outlive the model.
    Assets& _assets;
};
