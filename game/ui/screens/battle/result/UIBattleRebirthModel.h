#pragma once

#include "game/battle/flow/IBattleScreens.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/UIView.h"

class Purchases;

// Offers a fallen hero another chance: for free with the student card, else for an item or an ad.
class UIBattleRebirthModel final : public GameScreen<UIBattleRebirthModel> {
public:
    // Who wants a break just as the hero falls must not decline by it.
    static constexpr ScreenInfo Screen{
        .Id = "UIBattleRebirth", .From = eOrderFrom::Fixed, .Order = 10000, .DeafSeconds = 0.5};
    ENUM_IN_CLASS(eEventType, int32_t, None, Confirm)
    struct Showing : CallUIEvent {
        explicit Showing(eBattleRebirthType type) : RebirthType(type) {}
        const eBattleRebirthType RebirthType;
        bool IsConfirmed = false;  // and paid for; any other close declines
    };

    UIBattleRebirthModel(ScreenServices& services, Purchases& purchases)
        : GameScreen(services),
          _purchases(purchases) {}
    Task<> On(Showing& it, eEventType event);

private:
    Task<bool> PayAsync(Showing& it);

    Purchases& _purchases;
};

struct UIBattleRebirthView final : UIViewOf<UIBattleRebirthModel::Showing> {
    Ref<SceneObject> StudentIdRoot, BattleRebirthItemRoot, AdRoot;
    FIELDS_OF(UIView, StudentIdRoot, BattleRebirthItemRoot, AdRoot)

private:
    void Initialize(UIBattleRebirthModel::Showing& it) override;
};
