/*
 * Declares one level-up panel that serves four screens. The caller gives the level as ready text,
 * LevelUpPanelModel plays the panel as a result, and UILevelUpPanelView fills the widgets.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/popups/ResultPopup.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

struct SkillData;

struct LevelUpPanelShowing : CallUIEvent {
    // A null skill is allowed and leaves the skill part of the panel unfilled.
    explicit LevelUpPanelShowing(std::string level, const SkillData* newSkill = nullptr)
        : TextLevel(std::move(level)),
          NewSkill(newSkill) {}
    const std::string TextLevel;
    const SkillData* const NewSkill;
};

// Says that a level has gone up. The four differ in their templates.
//
//     co_await ui.OpenAsync<UIAcademyRankLevelUpResultModel>(scope, rank.GradeText);
template <ScreenId Id>
class LevelUpPanelModel final : public ScreenModel<LevelUpPanelModel<Id>> {
public:
    // The Id is the template argument, so each alias below is a type of its own and has to be
    // registered on its own.
    static constexpr ScreenInfo Screen{.Id = Id};
    using Showing = LevelUpPanelShowing;
    explicit LevelUpPanelModel(UIController& ui) : ScreenModel<LevelUpPanelModel>(ui) {}
    void WhenOpenView(Showing& it) { PlayAsResult(it); }
};
using UIAcademyRankLevelUpResultModel = LevelUpPanelModel<"UIAcademyRankLevelUpResult">;
using UIBattlePassLevelUpResultModel = LevelUpPanelModel<"UIBattlePassLevelUpResult">;
using UICharacterPassLevelUpResultModel = LevelUpPanelModel<"UICharacterPassLevelUpResult">;
using UIPointShopLevelUpResultModel = LevelUpPanelModel<"UIPointShopLevelUpResult">;

struct UILevelUpPanelView final : UIViewOf<LevelUpPanelShowing> {
    Ref<UIText> TextLevel, TextOption;
    Ref<UIImage> ImageSkillIcon;
    // The skill widgets are optional, so a template without them still fits this view.
    FIELDS_OF(UIView, TextLevel, Optional(TextOption), Optional(ImageSkillIcon))
    void Initialize(LevelUpPanelShowing& it) override;
};
