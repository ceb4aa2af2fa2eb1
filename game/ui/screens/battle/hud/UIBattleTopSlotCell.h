#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/screens/battle/hud/UIBattleControlModel.h"

// One attack skill that a hero has picked, darkened while it cools down.
struct UIBattleControlSkillSlotCell final : Component {
    Ref<UIImage> ImageSkillIcon, ImageCoolTime;
    FIELDS(ImageSkillIcon, ImageCoolTime)
    void Setup(const SkillData& skill, const SkillLauncher* launcher);

private:
    const SkillData* _skill = nullptr;
};

// A hero of the party: HP, mana, skills, and how long until it may lead again.
class UIBattleTopSlotCell final : public SlotCell<UIBattleControlModel::HeroRow> {
public:
    Ref<UIRect> RectTRoot, RectTBody;  // the one shakes, the other rises
    Ref<UIImage> ImagePortrait, ImageCooltime, SliderBlue, SliderYellow;
    Ref<UIText> TextCoolTime;
    Ref<SceneObject> ButtonMain, RectTIconMain, RectTIconSub, RectTDummy, RectTSkillContainer;
    Ref<SceneObject> RectTFullMana, RectTPOutlineSelect, RectTPOutlineNormal, RectTSpriteFxQTE;
    float ShakeDuration = 0.2f, Strength = 10;
    FIELDS(RectTRoot, RectTBody, ImagePortrait, ImageCooltime, SliderBlue, SliderYellow, TextCoolTime, ButtonMain,
           RectTIconMain, RectTIconSub, RectTDummy, RectTSkillContainer, RectTFullMana, RectTPOutlineSelect,
           RectTPOutlineNormal, RectTSpriteFxQTE, ShakeDuration, Strength)

    void Refuse(const BattleHeroInfo& hero);  // shakes if it shows this one

private:
    void Show(UIBattleControlModel::HeroRow& row) override;
    void ShowLead(bool isMainHero);
    void ShowGauges();
    void ShowCoolTime();
    void ShowQTE(bool isOpen);
    void ShowSkills();
    Tween Shaking();

    const BattleHeroInfo* _hero = nullptr;
    int _shownTenths = 0;
    TweenSlot _rises, _shakes;
};

// The offer of a hero to take the lead at once. It takes room only while that lasts.
class UIBattleControlQTESlotCell final : public SlotCell<UIBattleControlModel::HeroRow> {
public:
    Ref<UIImage> ImagePortrait, ImageActiveGage;
    FIELDS(ImagePortrait, ImageActiveGage)

private:
    void Show(UIBattleControlModel::HeroRow& row) override;
};
