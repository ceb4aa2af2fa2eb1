#pragma once

#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/events/EventSeason.h"

struct ActorSkinData;

// Missions that each cover a piece of a picture. When all are taken, what it shows can be.
class UIEventSkinModel final : public GameScreen<UIEventSkinModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEventSkin", .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonGetFinal)

    struct CellInfo {
        size_t SlotIndex = 0;
        std::string MissionName;
        eClaim Claim = eClaim::Geted;  // also one without a row: it covers nothing
    };
    struct Prize {
        const ActorSkinData* Skin = nullptr;  // none: the spare
        const ItemInfo* Spare = nullptr;
        std::string Name() const;
    };
    struct Showing : EventShowing {
        ReactiveProperty<eClaim> FinalClaim{eClaim::Open};
        ReactiveProperty<Prize> FinalReward;
        Rows<CellInfo> CellInfos;
        std::function<Task<>(size_t slot)> WhenPlayFx;  // the view takes its cover away
    };
    using GameScreen::GameScreen;

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType);

private:
    Task<> ClaimMissionAsync(Showing& it, size_t slot);
};
