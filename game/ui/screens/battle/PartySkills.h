#pragma once

#include <deque>

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/SmallCells.h"
#include "game/ui/framework/heroes/FigureSlot.h"

class BattleController;
class BattleHeroInfo;
class UIController;
struct SkillData;

// Each hero of the party with its three attack skills and its three support skills, as the pause and the pick show
// them. A tap on a skill tells what it does.
struct PartySkills {
    struct Place {
        const SkillData* Skill = nullptr;  // none: it is free
    };
    struct HeroRow {
        const BattleHeroInfo* Hero = nullptr;
        Rows<Place> Actives, Supports;
    };

    void List(const BattleController& battle, UIController& ui);
    void Show(SceneObject& container, Scope& scope);  // which holds a "BattlePartyRow"

    std::deque<HeroRow> Heroes;
};

struct UIBattlePartySkillSlotCell final : SlotCell<PartySkills::Place> {
    Ref<SceneObject> RectTActive, RectTEmpty;
    Ref<UIImage> ImageSkillIcon;
    Ref<UIGradeSlotCell> GradeSlotCell;
    FIELDS(RectTActive, RectTEmpty, ImageSkillIcon, GradeSlotCell)
    void Show(PartySkills::Place& place) override;
};

struct UIBattlePartySlotCell final : Component {
    Ref<FigureSlot> Figure;
    Ref<UIImage> ActorPortrait;
    Ref<UIElementSlotCell> ElementSlotCell;
    Ref<UIAttackTypeSlotCell> AttackTypeSlotCell;
    Ref<SceneObject> ContainerActive, ContainerSupport;
    FIELDS(Figure, ActorPortrait, ElementSlotCell, AttackTypeSlotCell, ContainerActive, ContainerSupport)
    void Setup(PartySkills::HeroRow& row, Scope& scope);
};

// Of an attack or a support skill that a hero has or may take, as it is at its level of this battle.
void OpenSkillTooltip(UIController& ui, const SkillData& skill);
