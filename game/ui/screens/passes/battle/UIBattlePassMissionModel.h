/*
 * Declares the mission screen of the battle pass, its state and its widgets. The tabs and the rows
 * of the chosen tab live in Showing, and the model fills both through one Refresh. The view only
 * listens to them.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/passes/PassMissions.h"

class ContentsHelper;
// The fixed underlying type lets the enum be used here without including the header that defines
// it.
enum class eAchievementResetType : int32_t;

// The missions of the day and of the week that raise the battle pass.
class UIBattlePassMissionModel final : public GameScreen<UIBattlePassMissionModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattlePassMission", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_GetAll)
    struct Showing : CallUIEvent {
        Rows<TabRow> TabCellInfos;
        Rows<PassMissionRow> CellInfos;  // of the chosen tab
    };

    UIBattlePassMissionModel(ScreenServices& services, ContentsHelper& contents)
        : GameScreen(services),
          _contents(contents) {}
    void WhenOpenView(Showing& it);
    // Refreshed marks the same list with newer values; New is kept for opening and for a change of
    // tab.
    void ShowAccount(Showing& it) { Refresh(it, eRows::Refreshed); }
    Task<> On(Showing& it, eEventType event);

private:
    std::vector<PassMissionRow> MissionsOf(eAchievementResetType period) const;
    void Refresh(Showing& it, eRows what);
    void OnClickButtonGoto(const AchievementData& mission);

    // Held by reference, so it must outlive this model.
    ContentsHelper& _contents;
};

struct UIBattlePassMissionView final : UIViewOf<UIBattlePassMissionModel::Showing> {
    Ref<SceneObject> TabSlotCells;
    Ref<ScrollList> ScrollView;
    Ref<Button> ButtonGetAll;
    FIELDS_OF(UIView, TabSlotCells, ScrollView, ButtonGetAll)
    void Initialize(UIBattlePassMissionModel::Showing& it) override;
};
