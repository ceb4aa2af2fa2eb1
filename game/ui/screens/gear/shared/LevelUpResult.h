#pragma once

#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/popups/ResultPopup.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

// The levels that a piece of gear has gained.
struct LevelUpResult {
    Thing What;
    int32_t PrevLevel = 0, Level = 0;
    std::string Option;                    // what it did before, and does now
    std::optional<int32_t> TryCount = {};  // where tries can fail
};

struct LevelUpResultShowing : CallUIEvent {
    explicit LevelUpResultShowing(LevelUpResult result) : Result(std::move(result)) {}
    const LevelUpResult Result;
};

// Each kind of gear has a screen of its own for it, whose template begins with "LevelUpResult".
template <ScreenId Id>
class LevelUpResultModel final : public ScreenModel<LevelUpResultModel<Id>> {
public:
    static constexpr ScreenInfo Screen{.Id = Id};
    using Showing = LevelUpResultShowing;

    explicit LevelUpResultModel(UIController& ui) : ScreenModel<LevelUpResultModel>(ui) {}
    void WhenOpenView(Showing& it) { PlayAsResult(it); }
};

struct UILevelUpResultView final : UIViewOf<LevelUpResultShowing> {
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<UIText> TextLevelUp, TextOption, TextTryCount;
    FIELDS_OF(UIView, ItemSlotCell, TextLevelUp, TextOption, TextTryCount)

private:
    void Initialize(LevelUpResultShowing& it) override;
};
