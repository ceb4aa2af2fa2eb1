#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

// Two seconds of a word on the penalty for a crowded field. A further one takes the place of the first.
class UIBattleMonsterLimiterModel final : public ScreenModel<UIBattleMonsterLimiterModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattleMonsterLimiter",
                                       .From = eOrderFrom::Fixed,
                                       .Order = 101,  // just above the HUD
                                       .PassesBy = true,
                                       .Repeat = eRepeat::Forward};
    struct CellInfo {
        int32_t LayoutType = 0;  // 1: it begins, 2: it is over
        std::string Text;
    };
    struct Showing : CallUIEvent {
        Showing(int32_t layoutType, std::string text) : Info({layoutType, std::move(text)}) {}
        ReactiveProperty<CellInfo> Info;
        ScopeSlot Timer;
    };
    explicit UIBattleMonsterLimiterModel(UIController& ui) : ScreenModel(ui) {}

    void WhenOpenView(Showing& it);
    void WhenForwarded(Showing& it, Showing& request);
};

struct UIBattleMonsterLimiterView final : UIViewOf<UIBattleMonsterLimiterModel::Showing> {
    Ref<SceneObject> LayoutGroup1, LayoutGroup2;
    Ref<UIText> Text1, Text2;
    FIELDS_OF(UIView, LayoutGroup1, LayoutGroup2, Text1, Text2)

private:
    void Initialize(UIBattleMonsterLimiterModel::Showing& it) override;
    void Show(const UIBattleMonsterLimiterModel::CellInfo& info);
};
