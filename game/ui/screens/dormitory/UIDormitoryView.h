/*
 * Declares the view of the dormitory: the room with its pieces and students, and three panels of
 * which at most one is active. Each panel subscribes its own widgets in Show, while the view looks
 * after the room, the cells and the buttons around an edited piece. The subscriptions end with the
 * showing, apart from the one to the edited piece's overlap, which is renewed with each change of
 * the edit.
 */
#pragma once

#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/dormitory/DormitoryListCells.h"
#include "game/ui/screens/dormitory/UIDormitoryActorSlotCell.h"
#include "game/ui/screens/dormitory/UIDormitoryItemSlotCell.h"
#include "game/ui/screens/dormitory/UIDormitoryModel.h"

// The three things that take turns in front of the room.

struct DormitoryNormal final : Component {
    Ref<UIText> TextRewardCarge;
    Ref<UIImage> Fill;
    Ref<SceneObject> RedDot;
    FIELDS(TextRewardCarge, Fill, RedDot)
    void Show(UIDormitoryModel::Showing& it);
};

struct DormitoryDecoration final : Component {
    Ref<SceneObject> Tabs, Empty;
    Ref<Button> ButtonEditFinish;
    Ref<UIText> TextExtraInfo;
    Ref<ScrollList> ScrollView;
    FIELDS(Tabs, Empty, ButtonEditFinish, TextExtraInfo, ScrollView)
    void Show(UIDormitoryModel::Showing& it);
};

struct DormitoryShop final : Component {
    Ref<SceneObject> Tabs;
    Ref<UIReqItemSlotCell> Coins, Diamonds;
    Ref<ScrollList> ScrollView;
    FIELDS(Tabs, Coins, Diamonds, ScrollView)
    void Show(UIDormitoryModel::Showing& it);
};

class UIDormitoryView final : public UIViewOf<UIDormitoryModel::Showing> {
public:
    Ref<UIRect> Room;
    Ref<UIImage> ImageBottom, ImageWall, ImageTeacherPortrait;
    Ref<SceneObject> ContainerItems, ContainerActors;
    // Patterns: each record in the room gets a copy, placed under the pattern's own parent.
    Ref<UIDormitoryItemSlotCell> BaseItemSlotCell;
    Ref<UIDormitoryActorSlotCell> BaseActorSlotCell;
    Ref<UIRect> RectTItemEditView, EditArea;  // the buttons above a piece, and where their foot stays
    Ref<SceneObject> ButtonEditCancel;
    Ref<UIState> StateButtonEditConfirm;
    Ref<UIText> TextComportLevel;
    Ref<UIGradeSlotCell> ComportStars;
    Ref<DormitoryNormal> Normal;
    Ref<DormitoryDecoration> Decoration;
    Ref<DormitoryShop> Shop;
    float RaisedBy = 0;  // the room, so that the panel hides none of it
    FIELDS_OF(UIView, Room, ImageBottom, ImageWall, ImageTeacherPortrait, ContainerItems, ContainerActors,
              BaseItemSlotCell, BaseActorSlotCell, RectTItemEditView, EditArea, ButtonEditCancel,
              StateButtonEditConfirm, TextComportLevel, ComportStars, Normal, Decoration, Shop, RaisedBy)

    // With the part of the floor on which the students walk, or with another piece.
    bool CheckOverlaps(const UIDormitoryItemSlotCell& cell) const;

private:
    void Initialize(UIDormitoryModel::Showing& it) override;
    void LateUpdate() override;
    void ShowRoom(UIDormitoryModel::Showing& it);
    void WhenChangeContents(UIDormitoryModel::eContents contents, Scope& scope);
    void ShowComfort(eDormitoryComportLevel level, UIDormitoryModel::Showing& it);
    void SetupFurniture(UIDormitoryItemSlotCell& cell, UIDormitoryModel::Showing& it);
    void SettleFurniture();
    void ShowEditPanel(const DormitoryRoom::Item& item, Scope& scope);

    // After SettleFurniture these run from the back to the front. The edited piece is drawn last
    // without being moved in this list.
    std::vector<Ref<UIDormitoryItemSlotCell>> _itemSlotCells;
    std::vector<Ref<UIDormitoryActorSlotCell>> _actorSlotCells;
    // Null while no piece is being edited, and then LateUpdate leaves the buttons alone.
    Ref<UIDormitoryItemSlotCell> _edited;
    // The level shown last, kept to tell a rise from a fall.
    eDormitoryComportLevel _comfort = eDormitoryComportLevel::Shabby;
    // The room's height as laid out, before any panel has raised it.
    float _restingHeight = 0;
    // Keeps the room's latest move, which the next change of contents replaces.
    TweenSlot _rises;
    // Holds the overlap subscription of the piece being edited.
    ScopeSlot _edit;
};
