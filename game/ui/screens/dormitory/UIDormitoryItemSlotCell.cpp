/*
 * Shows one piece of furniture and lets it be dragged while it is edited. Dragging writes only
 * PositionEdit, while Position stays as the place to return to. WhenMoved is raised after each
 * change of place or size, so that listeners can measure again.
 */
#include "game/ui/screens/dormitory/UIDormitoryItemSlotCell.h"

#include "engine/base/math/Numbers.h"

void UIDormitoryItemSlotCell::Setup(DormitoryRoom::Item item) {
    CellInfo = std::move(item);
    const DormitoryItemData& row = *CellInfo->Data;
    ImageItem->TapMargin = {{float(row.PaddingL), float(row.PaddingT), float(row.PaddingR), float(row.PaddingB)}};
    ImageItem->ShowIcon("DormitoryItemAtlas", row.IconSprite, [this](eIcon result) {
        // The icon may arrive later and change the size that GetRect measures.
        if (result == eIcon::Found) WhenMoved.Execute();
    });

    CellInfo->IsEditMode.Subscribe([this](bool isEditMode) { ShowEditMode(isEditMode); }, Life());
    CellInfo->IsOverlap.Subscribe(
        [this](bool overlaps) { ImageItem->Tint = overlaps ? Color{1, 0, 0, 1} : Color{1, 1, 1, 1}; }, Life());
    Draggable& drag = *Get<Draggable>();
    drag.WhenMoved.Subscribe([this] { FollowFinger(); }, Life());
    // During the drag the image follows the finger exactly, and the drop snaps it to the rounded
    // place.
    drag.WhenDropped.Subscribe([this](DropTarget*) { MoveTo(CellInfo->PositionEdit); }, Life());
}

void UIDormitoryItemSlotCell::ShowEditMode(bool isEditMode) {
    Get<Draggable>()->SetEnabled(isEditMode);
    EditMark->SetActive(isEditMode);
    // Runs on entering and on leaving: an edit that ends without a new Position puts the piece
    // back.
    MoveTo(CellInfo->Position);
}

void UIDormitoryItemSlotCell::FollowFinger() {
    const Vec2 at = ImageItem->Rectangle().At;
    // Layout numbers hold whole units only, and halves go to the even neighbour.
    CellInfo->PositionEdit = {float(RoundEven(double(at.X))), float(RoundEven(double(at.Y)))};
    WhenMoved.Execute();
}

void UIDormitoryItemSlotCell::MoveTo(Vec2 position) {
    ImageItem->Rectangle().At = position;
    WhenMoved.Execute();
}

// The row's padding is taken off, so transparent borders don't count.
Rect UIDormitoryItemSlotCell::GetRect(UIImage& image) {
    return image.TapMargin.Inside(Rect::Around(image.Rectangle().At, image.Rectangle().LaidOutSize()));
}

bool UIDormitoryItemSlotCell::Overlaps(const Rect& other) const {
    const Rect own = GetRect();
    // Strict comparisons: a piece that begins at 120 doesn't overlap one that ends at 120.
    return own.X < other.Max().X && other.X < own.Max().X && own.Y < other.Max().Y && other.Y < own.Max().Y;
}
