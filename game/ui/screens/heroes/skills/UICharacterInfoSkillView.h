/*
 * Declares the cell for one skill and the tab that shows two groups of such cells. A cell
 * remembers the skill group of its row, and by that number the tab picks the cell that plays the
 * level-up effect.
 */
#pragma once

#include "engine/animation/TweenMono.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "engine/world/ParticlePlayer.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/heroes/UIHeroCard.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/heroes/skills/UICharacterInfoSkillModel.h"

struct UICharacterInfoSkillSmallSlotCell final : SlotCell<UICharacterInfoSkillModel::CellInfo> {
    Ref<UIImage> ImageIcon;
    Ref<UIText> TextLevel, TextName;
    Ref<SceneObject> StartSkill;
    /* Started together with the tween when a skill has been raised; the wait is for the tween
       alone. */
    Ref<ParticlePlayer> ParticleLevelUp;
    Ref<TweenMono> TweenerMono;
    FIELDS(ImageIcon, TextLevel, TextName, StartSkill, ParticleLevelUp, TweenerMono)

    int32_t SkillGroup = 0;

    void Show(UICharacterInfoSkillModel::CellInfo& row) override;
};

struct UICharacterInfoSkillView final : UIViewOf<UICharacterInfoSkillModel::Showing> {
    Ref<UIHeroCard> Owner;
    /* The first takes the rows of CellInfos, the second those of CellInfo2s. */
    Ref<SceneObject> Group1SlotCells, Group2SlotCells;
    Ref<UIReqItemSlotCell> MaterialItemSlotCell;
    FIELDS_OF(UIView, Owner, Group1SlotCells, Group2SlotCells, MaterialItemSlotCell)

private:
    void Initialize(UICharacterInfoSkillModel::Showing& it) override;
    /* The model awaits this task through PlayLevelUp and stays busy until it ends. */
    Task<> PlayLevelUpAsync(int32_t skillGroup, Scope& scope);
};
