#pragma once

#include "game/ui/framework/cells/MaterialCost.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/costumes/CostumeRules.h"

// Raises a costume to the next grade of its line, for golden thread.
class UICostumeGradeUpModel final : public GameScreen<UICostumeGradeUpModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICostumeGradeUp", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_GradeUp)

    struct CellInfo {
        const CostumeData *Current = nullptr, *Next = nullptr;  // no next one where its line ends
        MaterialCost Cost;
    };
    struct Showing : CallUIEvent {
        explicit Showing(OwnedCostume costume) : Info(std::move(costume)) {}
        const OwnedCostume Info;
        ReactiveProperty<CellInfo> Offer;
    };

    using GameScreen::GameScreen;
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
};
