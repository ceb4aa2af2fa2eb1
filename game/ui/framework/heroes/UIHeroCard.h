#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SmallCells.h"
#include "game/ui/framework/heroes/FigureSlot.h"

struct ActorData;
struct CharacterInfo;

// A hero at a glance. The template "HeroCard" is one; others may leave out any part. Favourites, dots and buttons
// belong to the cell around it.
class UIHeroCard final : public Component {
public:
    Ref<UIImage> ImageRarity;              // takes the colour: the frame
    Ref<UIElementSlotCell> ElementGround;  // behind a hero whom the player has
    Ref<UIImage> ImagePortrait;            // the face that the player has chosen
    Ref<UIImage> ImageSubIllust;           // to the waist
    Ref<FigureSlot> Figure;
    Ref<UIGradeSlotCell> GradeSlotCell;
    Ref<UIElementSlotCell> ElementSlotCell;
    Ref<UIAttackTypeSlotCell> AttackTypeSlotCell;
    Ref<UIText> TextName, TextLevel;
    Ref<UIText> TextBattlePoint;  // hidden while it isn't known
    Ref<SceneObject> NotHave;
    Color NotHaveColor;  // in place of that of the rarity
    FIELDS(ImageRarity, ElementGround, ImagePortrait, ImageSubIllust, Figure, GradeSlotCell, ElementSlotCell,
           AttackTypeSlotCell, TextName, TextLevel, TextBattlePoint, NotHave, NotHaveColor)

    // One of the player's, or a preview.
    void Setup(const CharacterInfo& hero, std::optional<int32_t> battlePoint = {});
    // One that the player lacks: grey, without stars and level.
    void SetupNotHave(const ActorData& row);

private:
    void Show(const ActorData& row, const CharacterInfo* hero, std::optional<int32_t> battlePoint);
};
