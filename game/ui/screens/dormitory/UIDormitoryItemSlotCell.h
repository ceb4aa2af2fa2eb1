#pragma once

#include "engine/scene/Beside.h"
#include "engine/ui/Draggable.h"
#include "engine/ui/UIImage.h"
#include "game/ui/screens/dormitory/DormitoryRoom.h"

// A piece of furniture in the room. It follows a finger only while it is being edited.
class UIDormitoryItemSlotCell final : public Component, public IPressed, public Beside<Draggable> {
public:
    Ref<UIImage> ImageItem;     // beside it, as large as its sprite
    Ref<SceneObject> EditMark;  // around it while it can be moved
    FIELDS(ImageItem, EditMark)

    DormitoryRoom::Item CellInfo;
    ReactiveCommand<> WhenClicked;
    ReactiveCommand<> WhenMoved;  // or has got its size

    void Setup(DormitoryRoom::Item item);

    // What nothing else may reach into, seen from the room: the picture without its padding.
    static Rect GetRect(UIImage& image);
    Rect GetRect() const { return GetRect(*ImageItem); }
    bool Overlaps(const Rect& other) const;  // edges may touch

    void WhenDown(const Touch&) override {}
    void WhenUp(const Touch&) override {}
    void WhenTapped(const Touch&) override { WhenClicked.Execute(); }

private:
    void ShowEditMode(bool isEditMode);
    void FollowFinger();
    void MoveTo(Vec2 position);
};
