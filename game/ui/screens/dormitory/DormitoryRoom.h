#pragma once

#include <memory>
#include <vector>

#include "engine/base/Reactive.h"
#include "engine/base/math/Math.h"
#include "game/data/DormitoryTables.h"

class Template;

// The room as the player arranges it, which the server knows nothing of until it is saved.
class DormitoryRoom {
public:
    // A piece of furniture. Places are those of its middle, in whole units.
    struct ItemCellInfo {
        const DormitoryItemData* Data = nullptr;
        Vec2 Position, PositionEdit;  // as it was confirmed; as it is being tried
        bool IsNewItem = false;       // it has no place to go back to
        ReactiveProperty<bool> IsEditMode{false};
        ReactiveProperty<bool> IsOverlap{false};  // found by the view, which knows the sizes of the pictures
    };
    // A student.
    struct ActorCellInfo {
        const DormitoryItemData* Data = nullptr;
        std::string Address;
        std::shared_ptr<const Template> Figure;  // held, so that it shows without a wait
    };
    using Item = std::shared_ptr<ItemCellInfo>;
    using Actor = std::shared_ptr<ActorCellInfo>;

    ReactiveProperty<const DormitoryItemData*> BottomData, WallData;
    ReactiveProperty<std::vector<Item>> ItemInfos;
    ReactiveProperty<std::vector<Actor>> ActorCellInfos;
    ReactiveProperty<Item> EditInfo{nullptr};
    ReactiveProperty<eDormitoryComportLevel> ComportLevel{eDormitoryComportLevel::Shabby};
    ReactiveProperty<bool> IsChanged{false};
    ReactiveCommand<> WhenEditEnds;

    // --- What is in it ---

    void Reset();                              // to the floor and wall that everybody has, and nothing else
    void Cover(const DormitoryItemData& row);  // with a floor or a wall
    void Place(const DormitoryItemData& furniture, Vec2 position);
    void MoveIn(Actor student);
    void RemoveMainActorCellInfo(const DormitoryItemData& student);
    int32_t CountOf(const DormitoryItemData& row) const;

    // --- Moving furniture, one piece at a time ---

    void EditNew(const DormitoryItemData& furniture);
    void Edit(Item item);
    void ConfirmEdit();  // not while it overlaps something
    void CancelEdit();
    void DeleteEdited();
    // A new piece goes, any other goes back. False when none was being moved.
    bool ForceClearEditInfo();

    // --- The layout ---

    // Floor, wall, furniture, students: see DormitoryItemBatchInfo.
    std::vector<int32_t> GetServerInfos() const;
    // From here on changes count. A room that lacks something of what is stored counts as changed from the start.
    void MarkAsStored(bool isWhole = true);
    bool IsWhole() const { return _isWhole; }

private:
    Item CreateMainItemCellInfo(const DormitoryItemData& furniture, Vec2 position);
    void BeginEdit(const Item& item, bool isNew);
    void ResetEditItemInfo();
    void SetupComportLevel();
    void Compare();

    std::vector<int32_t> _stored;
    bool _isWhole = true;
};
