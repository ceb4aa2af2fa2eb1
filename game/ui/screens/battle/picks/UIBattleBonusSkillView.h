#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/UIImage.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/battle/picks/UIBattleBonusSkillModel.h"

// A cell of the board.
class UIBattleBonusSkillSlotCell final : public Component {
public:
    Ref<SceneObject> RectTRoot, RectTSelect, RectTSelectFx;
    Ref<UIImage> ImageSkillIcon;
    FIELDS(RectTRoot, RectTSelect, RectTSelectFx, ImageSkillIcon)
    bool NeedsItsParts() const override { return true; }

    void DownAction();  // somebody steps on it
    void Select();

private:
    TweenSlot _bounces;
};

// A hero who runs over it.
struct UIBattleBonusSkillHeroSlotCell final : Component {
    Ref<UIImage> ImageDotIllust;
    FIELDS(ImageDotIllust)
    bool NeedsItsParts() const override { return true; }
};

class UIBattleBonusSkillView final : public UIViewOf<UIBattleBonusSkillModel::Showing> {
public:
    Ref<SceneObject> Root;       // goes when the result comes
    Ref<SceneObject> Container;  // of the cells, in the order of the race, and of the markers
    Ref<UIImage> Teacher;
    Ref<SceneObject> ButtonSkip;
    FIELDS_OF(UIView, Root, Container, Teacher, ButtonSkip)

private:
    using Bonus = UIBattleBonusSkillModel::Showing;
    struct Runner {
        UIRect* Marker;
        size_t Start, Steps;  // a lap, and then to its prize
    };
    void Initialize(Bonus& it) override;
    Task<> RaceAsync(Bonus& it);
    void Move(const Runner& runner, size_t step, bool isHeard);
    UIBattleBonusSkillSlotCell& Put(const Runner& runner, size_t step);

    std::vector<UIBattleBonusSkillSlotCell*> _cells;
    std::vector<Runner> _runners;
};
