/*
 * Declares the model of the event with the trays. On top of the shared event state its Showing
 * carries the trays, the progress and a hook through which the model has the view play an effect.
 * The model also needs the local settings, to remember which season's story was played.
 */
#pragma once

#include "game/net/requests/EventRequests.h"
#include "game/ui/screens/events/characters/CharacterEventModel.h"

class LocalSettingsController;

using UIEventVaviHelpModel = PlainScreenModel<"UIEventVaviHelp">;
using UIEventVaviResultModel = CharacterEventResultModel<"UIEventVaviResult", std::monostate>;

// Sixteen trays, each bought with the material, in any order. Its story plays by itself once a season.
class UIEventVaviModel final : public CharacterEventModel<UIEventVaviModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEventVavi", .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonMission, ButtonCloseMission, ButtonGetAllEventAchievement,
                  ButtonHelp, ButtonGotoPackageShop, ButtonGotoTalk)

    struct MainCellInfo {
        // Sent to the server and also used by the view to find the cell, so it must match the
        // place in CellInfos.
        int32_t SlotIndex = 0;
        // Points into the event's data, as does Material; neither is owned.
        const ItemInfo* Reward = nullptr;
        const ItemData* Material = nullptr;
        int32_t Cost = 0;
        eClaim Claim = eClaim::Open;
    };
    struct Showing : CharacterEventShowing {
        Rows<MainCellInfo> CellInfos;
        ReactiveProperty<int32_t> ProgressValue{0};  // percent
        // Set by the view in its Initialize and awaited when a tray is bought. It must be set by
        // then, as calling an empty std::function throws.
        std::function<Task<>(int32_t slot)> WhenPlayGetFx;
    };

    UIEventVaviModel(ScreenServices& services, LocalSettingsController& settings)
        : CharacterEventModel(services),
          _settings(settings) {}

    void WhenOpenView(Showing& it);
    void On(Showing& it, eEventType event);

private:
    friend CharacterEventModel;
    using Help = UIEventVaviHelpModel;
    using MissionsRequest = CS_EventVaviGetAllEventAchievement;
    auto FindEvent() const { return _player.GetEventVaviInfo(); }
    void SetupMainInfos(Showing& it, const EventVaviInfo& info);

    Task<> TalkAsync(Showing& it);
    Task<> TakeSlotAsync(Showing& it, int32_t slot);

    // Not owned; it must outlive the model.
    LocalSettingsController& _settings;
};
