/*
 * Names the parts of the end screen and the two stages that fill them. What is known at the start
 * is drawn by Initialize, and what depends on the reward flag is switched by ShowRewards.
 */
#pragma once

#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/battle/result/UIBattleFinishModel.h"

class UIBattleFinishView final : public UIViewOf<UIBattleFinishModel::Showing> {
public:
    Ref<SceneObject> Group1End, Group1Victory, Group1Fail, RectTScoreGroup;
    Ref<UIText> TextMent, TextScore;
    Ref<UISetIllustData> SetIllustData;
    Ref<SceneObject> ImageTeacherPortrait, Group1EndBg, Group1VictoryBg, Group1FailBg;  // a face for each end
    Ref<UIDamageShares> DamageShares;
    // RectTStageFailed depends on an empty reward list, not on a defeat.
    Ref<SceneObject> RectTMissionGroup, RectTMissionContainer, RectTRewardGroup, RectTRewardContainer,
        RectTStageFailed;
    Ref<SceneObject> ButtonClose, ButtonRetry;
    Ref<UIReqItemSlotCell> ReqItemSlotCellRetry;
    FIELDS_OF(UIView, Group1End, Group1Victory, Group1Fail, RectTScoreGroup, TextMent, TextScore, SetIllustData,
              ImageTeacherPortrait, Group1EndBg, Group1VictoryBg, Group1FailBg, DamageShares, RectTMissionGroup,
              RectTMissionContainer, RectTRewardGroup, RectTRewardContainer, RectTStageFailed, ButtonClose,
              ButtonRetry, ReqItemSlotCellRetry)

private:
    using Finish = UIBattleFinishModel::Showing;
    void Initialize(Finish& it) override;
    void ShowHeader(Finish& it);
    // While isShown is false the missions stand alone and neither button is active, so nobody can
    // leave before the rewards are up.
    void ShowRewards(Finish& it, bool isShown);
};
