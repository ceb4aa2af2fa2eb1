/*
 * Declares the model of the portrait choice. A showing belongs to one hero group and holds a row
 * for each of its portraits; the selected row decides whether the button does anything.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

class LocalSettingsController;
struct ActorPortraitData;

// Lets the player choose the face that stands for a hero. The choice stays on the device.
class UICharacterPortraitChangeModel final : public GameScreen<UICharacterPortraitChangeModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICharacterPortraitChange", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Change)

    struct CellInfo {
        // Points at the table's entry, which the row does not own.
        const ActorPortraitData* Data = nullptr;
        bool IsActive = false;  // the player may use it
        // Marks the current portrait at first, and the tapped one later.
        bool IsSelect = false;
    };
    struct Showing : CallUIEvent {
        explicit Showing(int32_t actorGroup) : ActorGroup(actorGroup) {}

        // Filters the portraits, and is part of the key under which the choice is saved.
        const int32_t ActorGroup;
        Rows<CellInfo> CellInfos;

        // On relies on this being false without a selection, as it reads Selected() right after.
        bool IsEnableButtonChange() { return CellInfos.Selected() && CellInfos.Selected()->IsActive; }
    };

    UICharacterPortraitChangeModel(ScreenServices& services, LocalSettingsController& settings)
        : GameScreen(services),
          _settings(settings) {}

    void WhenOpenView(Showing& it);
    void On(Showing& it, eEventType event);

private:
    LocalSettingsController& _settings;
};
