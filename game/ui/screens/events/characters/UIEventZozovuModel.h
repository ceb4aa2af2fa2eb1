#pragma once

#include "game/net/requests/EventRequests.h"
#include "game/player/ZozovuActions.h"
#include "game/ui/screens/events/characters/CharacterEventModel.h"

struct ActorData;

using UIEventZozovuHelpModel = PlainScreenModel<"UIEventZozovuHelp">;
// Of the chapter before the given step.
using UIEventZozovuResultModel = CharacterEventResultModel<"UIEventZozovuResult", int32_t>;

// The material is spent on one of three slots: through two chapters of work, and a third in which the dragon
// fights one monster after the other. Each chapter has a cover and an inner view.
class UIEventZozovuModel final : public CharacterEventModel<UIEventZozovuModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEventZozovu", .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonStep2, ButtonStep4, ButtonStep6, ButtonMission,
                  ButtonCloseMission, ButtonGetAllEventAchievement, ButtonHelp, ButtonGotoPackageShop)

    struct MainCellInfo {
        int32_t IconIndex = 0, SlotIndex = 0;
        const ItemData* Material = nullptr;
        int32_t Cost = 0, MaterialHaveCount = 0;
    };
    struct MainWrapCellInfo {
        int32_t CurrentStep = 0;  // from 1; after the fight all is done
        bool IsInnerView = false;
        float MainProgress = 0;

        // In the fight.
        int32_t Level = 0;  // from 0
        const ItemInfo* LevelUpReward = nullptr;
        const ActorData* Monster = nullptr;
        float MonsterHPProgress = 1;
    };
    struct Showing : CharacterEventShowing {
        ReactiveProperty<MainWrapCellInfo> MainWrapInfo;
        Rows<MainCellInfo> CellInfos;
        ReactiveCommand<> WhenAttack;
    };

    using CharacterEventModel::CharacterEventModel;
    void WhenOpenView(Showing& it);
    void On(Showing& it, eEventType event);

private:
    friend CharacterEventModel;
    using Help = UIEventZozovuHelpModel;
    using MissionsRequest = CS_EventZozovuGetAllEventAchievement;
    auto FindEvent() const { return _player.GetEventZozovuInfo(); }
    void SetupMainInfos(Showing& it, const EventZozovuInfo& info);

    Task<> AddMaterialAsync(Showing& it, int32_t slot);
};
