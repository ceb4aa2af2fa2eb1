/*
 * Declares the widgets of the olympiad tab and the two steps that fill them. Initialize connects
 * them to the showing, and ShowBoss is called from there whenever boss data arrives.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/modes/olympiad/UIOlympiadModel.h"

struct UIOlympiadView final : UIViewOf<UIOlympiadModel::Showing> {
    Ref<SceneObject> Details, Phase4Fxs, ContainerSkill, ContainerDaily, ContainerWeekly;
    Ref<UIText> TextBossName, TextRemainTime, TextPhase, TextPhaseBattlePoint, TextTryCount;
    Ref<UIImage> ImageBackground, ImageBossPortrait;
    Ref<FigureSlot> BossViewPosition;
    /* Names each of the Ref members above; a new widget has to be added in both places. */
    FIELDS_OF(UIView, Details, Phase4Fxs, ContainerSkill, ContainerDaily, ContainerWeekly, TextBossName,
              TextRemainTime, TextPhase, TextPhaseBattlePoint, TextTryCount, ImageBackground, ImageBossPortrait,
              BossViewPosition)

private:
    void Initialize(UIOlympiadModel::Showing& it) override;
    void ShowBoss(const ActorData& boss, Scope& scope);
};
