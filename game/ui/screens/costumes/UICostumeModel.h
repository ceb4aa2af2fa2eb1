#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/costumes/CostumeRules.h"

// One costume of the player's, and all that can be done to it.
class UICostumeModel final : public GameScreen<UICostumeModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICostume", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Merge, Button_Equip, Button_Unequip, Button_ChangeOption,
                  Button_GradeUp)

    struct CellInfo {
        bool IsWorn = false, IsOptionChangeable = false, IsGradeUpable = false;
        const CostumeSetData* Set = nullptr;
        CostumeRows SetCostumeDatas = {};  // in this one's grade
        bool IsSetActive = false;
    };
    struct Showing : CallUIEvent {
        Showing(int32_t actorGroup, OwnedCostume costume) : ActorGroup(actorGroup), Info(std::move(costume)) {}
        const int32_t ActorGroup;  // the hero who wears it, or might
        const OwnedCostume Info;
        ReactiveProperty<CellInfo> MainInfo;  // also tells when the costume has changed
    };

    using GameScreen::GameScreen;
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
};
