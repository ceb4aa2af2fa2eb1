#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/costumes/CostumeRules.h"

// Makes one costume of two of the same place and grade. The server says which.
class UICostumeMergeModel final : public GameScreen<UICostumeMergeModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICostumeMerge", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Confirm, Button_Material, Button_Merge, Button_Goto1)
    enum class eStep { Merge, ChooseMaterial };

    struct CellInfo {
        OwnedCostume Info;
        bool IsSelect = false;
    };
    struct Showing : CallUIEvent {
        explicit Showing(OwnedCostume base) : Info(std::move(base)) {}
        const OwnedCostume Info;
        ReactiveProperty<const CostumeData*> Base;  // what it is now
        CostumeRows Results;                        // some of what may come of it
        Rows<CellInfo> CellInfos;
        ReactiveProperty<OwnedCostume> MaterialInfo{nullptr};  // once the player has confirmed one
        ReactiveProperty<eStep> Step{eStep::Merge};
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);

private:
    Task<bool> IsMeantAsync(Showing& it);
    Task<> MergeAsync(Showing& it);
};
