#pragma once

#include "game/ui/screens/gear/shared/LevelUpModel.h"
#include "game/ui/screens/gear/shared/LevelUpResult.h"

using UIGemItemLevelUpResultModel = LevelUpResultModel<"UIGemItemLevelUpResult">;

// Crafts a gem: so many tries for a level, each of which may fail. The gold shown is what they cost if none does.
class UIGemItemLevelUpModel final : public LevelUpModel<UIGemItemLevelUpModel, GemInfo> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIGemItemLevelUp", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, LevelUp, LevelUpMax, Button_Goto)

    using LevelUpModel::LevelUpModel;
    Task<> On(Showing& it, eEventType event);

private:
    void SetupCount(Showing& it) const override;
    LevelUpOffer OfferOf(const GemInfo& gem, int32_t tries) const override;
    GemData RowOf(const GemInfo& gem) const;
    Task<> CraftMostAsync(Showing& it);
    Task<> CraftAsync(Showing& it, auto request);
    void ShowResult(const GemInfo& gem, int32_t prevLevel, int32_t tryCount);
};
