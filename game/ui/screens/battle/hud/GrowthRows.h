#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"

class BattleController;
struct CombineTeacherSkillInfo;
struct StageMissionInfo;

// The parts of the HUD that show how the party grows. They read the battle themselves.

// Somebody speaks where some of them stand, or a boss is announced there.
bool IsShowRunning(const BattleController& battle);

// The party's level: a bar, or a line of text where a boss or an object to defend needs the room.
class UIBattleControlLevelRow final : public Component {
public:
    Ref<SceneObject> RectTPlayerInfoRoot, RectTPlayerMiniInfoRoot;
    Ref<UIText> TextPlayerLevel, TextPlayerMiniLevel;
    Ref<UIImage> SliderPlayerExp;
    FIELDS(RectTPlayerInfoRoot, RectTPlayerMiniInfoRoot, TextPlayerLevel, TextPlayerMiniLevel, SliderPlayerExp)
    bool NeedsItsParts() const override { return true; }

    void Show(const BattleController& battle, bool isCompact);  // in every frame

private:
    std::pair<int32_t, int32_t> _shown{-1, -1};  // level and percent
};

// Grey behind a gauge until the teacher has joined; from then on it shows when the skill is ready.
class UIBattleControlTeacherSlotCell final : public Component {
public:
    Ref<UIImage> ImageTeacherPortrait, ImageCoolTime, ImageActiveGage;
    Ref<SceneObject> RectTActiveGageRoot;
    Ref<UIText> TextActiveGage;
    FIELDS(ImageTeacherPortrait, ImageCoolTime, ImageActiveGage, RectTActiveGageRoot, TextActiveGage)
    bool NeedsItsParts() const override { return true; }

    void Setup(const CombineTeacherSkillInfo& teacher, Scope& scope);  // again at each change

private:
    float _oldActiveGage = 0;
    ScopeSlot _shown;
};

struct UIBattleControlMissionSlotCell final : Component {
    Color BgNormalColor, BgGetableColor, TextNormalColor, TextGetableColor, TextMissedColor;
    Ref<UIImage> ImageBg;
    Ref<UIText> TextName;
    Ref<SceneObject> Won, Missed;
    FIELDS(BgNormalColor, BgGetableColor, TextNormalColor, TextGetableColor, TextMissedColor, ImageBg, TextName,
           Won, Missed)
    bool NeedsItsParts() const override { return true; }

    void Setup(const StageMissionInfo& mission, Scope& scope);
};
