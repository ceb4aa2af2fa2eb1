#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

struct ActorData;

// Announces a boss, and closes by itself. The fight goes on below it, so it follows game time and takes no taps.
class UIBattleBossCutSceneModel final : public ScreenModel<UIBattleBossCutSceneModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattleBossCutScene", .PassesBy = true, .Back = eBackKey::Pass};
    struct Showing : CallUIEvent {
        explicit Showing(const ActorData* boss) : Data(*boss) {}
        const ActorData& Data;
    };
    explicit UIBattleBossCutSceneModel(UIController& ui) : ScreenModel(ui) {}
};

struct UIBattleBossCutSceneView final : UIViewOf<UIBattleBossCutSceneModel::Showing> {
    float UpkeepTime = 1.5f;
    std::vector<Ref<UIText>> TextBossNames;
    Ref<UIText> TextBossMent;
    Ref<UIImage> BossPortrait;
    FIELDS_OF(UIView, UpkeepTime, TextBossNames, TextBossMent, BossPortrait)

private:
    void Initialize(UIBattleBossCutSceneModel::Showing& it) override;
};
