#pragma once

#include "game/net/requests/EventRequests.h"
#include "game/ui/screens/events/characters/CharacterEventModel.h"

struct TeacherData;

using UIEventDavuduHelpModel = PlainScreenModel<"UIEventDavuduHelp">;
using UIEventDavuduResultModel = CharacterEventResultModel<"UIEventDavuduResult", const TeacherData*>;

// The material is saved into the baskets of the teachers, one after the other; each basket has five rewards.
class UIEventDavuduModel final : public CharacterEventModel<UIEventDavuduModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEventDavudu", .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonMission, ButtonCloseMission, ButtonCloseTeacherMission,
                  ButtonSaveMaterial, ButtonGetAllEventAchievement, ButtonHelp, ButtonGotoPackageShop)

    struct MainCellInfo {
        const TeacherData* Teacher = nullptr;
        size_t Turn = 0;  // the place among the event's teachers
        bool IsOpen = false, IsComplete = false, IsRedDot = false;
    };
    struct TeacherMissionCellInfo {
        const ItemInfo* Reward = nullptr;
        eClaim Claim = eClaim::Open;
        int32_t Percent = 0;
    };
    struct TeacherMissionWrapCellInfo {
        const TeacherData* Teacher = nullptr;  // none until a page has been opened
        size_t Turn = 0;
        int32_t ProgessValue = 0;  // percent
        bool IsEnableInsertMaterial = false;
        bool IsSaveable = false;  // also into a full basket, which passes it on, but not when all are full
    };
    struct Showing : CharacterEventShowing {
        Rows<MainCellInfo> MainInfos;
        ReactiveProperty<TeacherMissionWrapCellInfo> TeacherMissionWrapInfo;
        Rows<TeacherMissionCellInfo> TeacherMissionCellInfos;
    };

    using CharacterEventModel::CharacterEventModel;
    void WhenOpenView(Showing& it);
    void On(Showing& it, eEventType event);

private:
    friend CharacterEventModel;
    using Help = UIEventDavuduHelpModel;
    using MissionsRequest = CS_EventDavuduGetAllEventAchievement;
    auto FindEvent() const { return _player.GetEventDavuduInfo(); }
    void SetupMainInfos(Showing& it, const EventDavuduInfo& info);

    void OnClickMainSlotCell(Showing& it, const MainCellInfo& cell);
    void SetupTeacherMission(Showing& it, const EventDavuduInfo& info, const TeacherData& teacher, size_t turn);
    Task<> SaveMaterialAsync(Showing& it);
    Task<> GetRewardAsync(Showing& it);
};
