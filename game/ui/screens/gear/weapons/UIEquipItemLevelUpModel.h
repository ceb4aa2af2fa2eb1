#pragma once

#include "game/ui/screens/gear/shared/LevelUpModel.h"
#include "game/ui/screens/gear/shared/LevelUpResult.h"

using UIEquipItemLevelUpResultModel = LevelUpResultModel<"UIEquipItemLevelUpResult">;

// Raises a weapon by as many levels as the player chooses and can pay for.
class UIEquipItemLevelUpModel final : public LevelUpModel<UIEquipItemLevelUpModel, EquipInfo> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEquipItemLevelUp", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_LevelUp, Button_Goto)

    using LevelUpModel::LevelUpModel;
    Task<> On(Showing& it, eEventType event);

private:
    void SetupCount(Showing& it) const override;
    LevelUpOffer OfferOf(const EquipInfo& weapon, int32_t levels) const override;
    Task<> LevelUpAsync(Showing& it);
};
