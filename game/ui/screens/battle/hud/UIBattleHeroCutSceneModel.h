#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

class PlayerDataManager;
struct ActorData;
struct SkillData;

// Shows a hero as its ultimate begins. The battle stands still behind it, so it closes by itself whatever happens.
class UIBattleHeroCutSceneModel final : public ScreenModel<UIBattleHeroCutSceneModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattleHeroCutScene", .Back = eBackKey::Ignore};
    struct Showing : CallUIEvent {
        Showing(const ActorData* actor, const SkillData* skill);
        const ActorData& Actor;
        const std::string SkillName;  // a text key
        ReactiveProperty<IllustRef> IllustData{nullptr};
    };
    UIBattleHeroCutSceneModel(UIController& ui, PlayerDataManager& player) : ScreenModel(ui), _player(player) {}

    void WhenOpenView(Showing& it);

private:
    Task<> LoadAsync(Showing& it);

    PlayerDataManager& _player;
};

struct UIBattleHeroCutSceneView final : UIViewOf<UIBattleHeroCutSceneModel::Showing> {
    Ref<UISetIllustData> SetIllustData;
    Ref<UIRect> RectTShakeRoot;
    Ref<UIImage> ImageWash, ImageGlow;  // in the colours of the illustration
    Ref<UIText> TextSkillName;
    FIELDS_OF(UIView, SetIllustData, RectTShakeRoot, ImageWash, ImageGlow, TextSkillName)

private:
    void Initialize(UIBattleHeroCutSceneModel::Showing& it) override;
    Task<> PlayAsync(UIBattleHeroCutSceneModel::Showing& it, IllustRef illust);
};
