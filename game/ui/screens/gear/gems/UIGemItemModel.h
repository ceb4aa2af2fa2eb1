/*
 * Declares the model of the screen for a single gem. The gem and the info-only mark are fixed at
 * opening, while GemCellInfo holds the part that ShowAccount sets anew.
 */
#pragma once

#include "game/player/records/ItemRecords.h"
#include "game/ui/framework/stack/GameScreen.h"

// One gem, and the way to craft it.
class UIGemItemModel final : public GameScreen<UIGemItemModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIGemItem", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_LevelUp)

    struct CellInfo {
        int32_t Level = 0;
        const EquipData* OwnerEquipItem = nullptr;  // the weapon that it sits in
        // True for a gem below the highest level, unless the screen is for information only.
        bool IsVisibleButtonLevelUp = false;
    };
    struct Showing : CallUIEvent {
        explicit Showing(std::shared_ptr<GemInfo> gem, bool isOnlyInfo = false)
            : Info(std::move(gem)),
              IsOnlyInfo(isOnlyInfo) {}
        // For a gem known just by its data, without a record of the player. It counts as info
        // only, so crafting is not offered.
        explicit Showing(const GemData& preview);

        const std::shared_ptr<GemInfo> Info;
        const bool IsOnlyInfo;
        ReactiveProperty<CellInfo> GemCellInfo;
    };

    using GameScreen::GameScreen;
    void ShowAccount(Showing& it);
    void On(Showing& it, eEventType event);
};
