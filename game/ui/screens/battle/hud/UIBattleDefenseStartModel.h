#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

struct StageData;
struct TeacherData;

// Before a defense stage, the teacher of its first wave says what is at stake. The battle waits for it.
class UIBattleDefenseStartModel final : public ScreenModel<UIBattleDefenseStartModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattleDefenseStart", .DeafSeconds = 0.5};
    struct Showing : CallUIEvent {
        explicit Showing(const StageData* stage);
        const TeacherData* Teacher = nullptr;
    };
    explicit UIBattleDefenseStartModel(UIController& ui) : ScreenModel(ui) {}

    void WhenOpenView(Showing& it);
};

struct UIBattleDefenseStartView final : UIViewOf<UIBattleDefenseStartModel::Showing> {
    float UpkeepTime = 3;  // then it closes by itself: auto play taps nothing
    Ref<UIImage> ImageTeacherPortrait;
    Ref<UIText> TextName;
    FIELDS_OF(UIView, UpkeepTime, ImageTeacherPortrait, TextName)

private:
    void Initialize(UIBattleDefenseStartModel::Showing& it) override;
};
