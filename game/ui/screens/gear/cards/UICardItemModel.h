#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/gear/cards/CardRules.h"

// One card, and all that can be done to it.
class UICardItemModel final : public GameScreen<UICardItemModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICardItem", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Equip, Button_UnEquip, Button_LevelUp, Button_GradeUp,
                  Button_Convert, Button_Exceed)

    struct CardItemCellInfo {
        bool IsEquipedSelf = false;
        bool CanEquipCard = false;  // the hero has a free slot
        std::vector<const ActorData*> RecommendDatas;
    };
    struct Showing : CallUIEvent {
        Showing(int32_t actorGroup, Card card) : ActorGroup(actorGroup), Info(std::move(card)) {}
        explicit Showing(const CardData& preview);  // at its first level, and only to be looked at

        const int32_t ActorGroup = 0;  // the hero who might hold it
        const Card Info;
        const bool IsDummy = false;
        ReactiveProperty<CardItemCellInfo> CardItemCell;  // also tells when the card has changed
    };

    using GameScreen::GameScreen;
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    // The hero's first slot that holds this group; a free one holds 0.
    std::optional<int32_t> SlotWith(const Showing& it, int32_t cardGroup) const;
    Task<> EquipAsync(Showing& it);
    Task<> UnequipAsync(Showing& it);
};
