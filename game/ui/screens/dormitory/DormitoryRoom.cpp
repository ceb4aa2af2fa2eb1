/*
 * Keeps the room's layout while the player arranges it, and tells whether it differs from what was
 * last marked as stored. Changes to the contents end in Compare, which turns the room into its
 * server form and checks it against the stored copy. Furniture is moved one piece at a time
 * through EditInfo: an edit begins in BeginEdit, and each way out of it passes through
 * ResetEditItemInfo.
 */
#include "game/ui/screens/dormitory/DormitoryRoom.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "game/player/records/DormitoryItemBatchInfo.h"

namespace {

// Takes the first match in table order, or null if the type has no base row.
const DormitoryItemData* FirstBaseOf(eDormitoryItemType type) {
    for (const DormitoryItemData& row : Service<DormitoryItemTable>())
        if (row.DormitoryItemType == type && row.IsBase) return &row;
    return nullptr;
}

// Changes a copy and assigns it back, so that the property sees one finished change.
template <class T>
void AppendTo(ReactiveProperty<std::vector<T>>& list, T record) {
    std::vector<T> records = list;
    records.push_back(std::move(record));
    list = std::move(records);
}

template <class T>
void EraseFrom(ReactiveProperty<std::vector<T>>& list, auto test) {
    std::vector<T> records = list;
    std::erase_if(records, test);
    list = std::move(records);
}

}  // namespace

// --- What is in it ---

void DormitoryRoom::Reset() {
    // Has to come before the list is emptied, or EditInfo would go on holding a piece that is no
    // longer in the room.
    ForceClearEditInfo();
    BottomData = FirstBaseOf(eDormitoryItemType::Bottom);
    WallData = FirstBaseOf(eDormitoryItemType::Wall);
    ItemInfos.Set({});
    ActorCellInfos.Set({});
    SetupComportLevel();
    Compare();
}

// Whatever is not a Bottom is taken for a wall, so only those two types may be passed.
void DormitoryRoom::Cover(const DormitoryItemData& row) {
    (row.DormitoryItemType == eDormitoryItemType::Bottom ? BottomData : WallData) = &row;
    Compare();
}

void DormitoryRoom::Place(const DormitoryItemData& furniture, Vec2 position) {
    CreateMainItemCellInfo(furniture, position);
    SetupComportLevel();
}

// Leaves the comfort level alone. Place counts it right after, while for EditNew it waits until
// the edit ends, so a piece still being tried adds nothing.
DormitoryRoom::Item DormitoryRoom::CreateMainItemCellInfo(const DormitoryItemData& furniture, Vec2 position) {
    const auto item = std::make_shared<ItemCellInfo>();
    item->Data = &furniture;
    item->Position = position;
    AppendTo(ItemInfos, item);
    Compare();
    return item;
}

void DormitoryRoom::MoveIn(Actor student) {
    AppendTo(ActorCellInfos, std::move(student));
    Compare();
}

void DormitoryRoom::RemoveMainActorCellInfo(const DormitoryItemData& student) {
    EraseFrom(ActorCellInfos, [&](const Actor& it) { return it->Data == &student; });
    Compare();
}

// Rows are compared by address, so the row must be the table's own and not a copy. A floor or wall
// in use counts 1, and three pieces of one furniture row count 3.
int32_t DormitoryRoom::CountOf(const DormitoryItemData& row) const {
    const auto isOfRow = [&](const auto& record) { return record->Data == &row; };
    return int32_t(BottomData == &row) + int32_t(WallData == &row) +
           int32_t(std::ranges::count_if(ItemInfos.Value(), isOfRow)) +
           int32_t(std::ranges::count_if(ActorCellInfos.Value(), isOfRow));
}

void DormitoryRoom::SetupComportLevel() {
    int32_t total = 0;
    for (const Item& item : ItemInfos.Value()) total += GetComfortValue(item->Data->DormitoryItemGrade);
    ComportLevel = GetComportLevel(total);
}

// --- Moving furniture ---

void DormitoryRoom::EditNew(const DormitoryItemData& furniture) {
    ForceClearEditInfo();
    BeginEdit(CreateMainItemCellInfo(furniture, {}), true);
}

void DormitoryRoom::Edit(Item item) {
    // Without this, picking a new piece again while it is being moved would delete it in the next
    // line.
    if (item->IsEditMode) return;
    ForceClearEditInfo();
    BeginEdit(item, false);
}

void DormitoryRoom::BeginEdit(const Item& item, bool isNew) {
    // The plain fields are filled before the reactive ones, so whoever hears of the edit finds
    // them ready.
    item->PositionEdit = item->Position;
    item->IsNewItem = isNew;
    item->IsEditMode = true;
    EditInfo = item;
}

void DormitoryRoom::ConfirmEdit() {
    const Item item = EditInfo;
    // An overlapping piece stays in edit mode, and the player can go on moving it.
    if (!item || item->IsOverlap) return;
    // Until here the layout has the old place: a piece at (2, 0) tried at (5, 0) is still sent and
    // compared as (2, 0).
    item->Position = item->PositionEdit;
    ResetEditItemInfo();
}

void DormitoryRoom::CancelEdit() {
    // Position was never touched, so the piece is back where it was. It also stays in the list,
    // which is why ForceClearEditInfo deletes a new piece instead.
    if (EditInfo.Value()) ResetEditItemInfo();
}

void DormitoryRoom::DeleteEdited() {
    if (!EditInfo.Value()) return;
    // Done while EditInfo still names the piece. EditInfo also keeps it alive for the reset that
    // follows.
    EraseFrom(ItemInfos, [this](const Item& it) { return it == EditInfo.Value(); });
    ResetEditItemInfo();
}

bool DormitoryRoom::ForceClearEditInfo() {
    const Item item = EditInfo;
    if (!item) return false;
    item->IsNewItem ? DeleteEdited() : CancelEdit();
    return true;
}

// Needs a piece in EditInfo. The command comes last, so that its listeners find the edit closed
// and both the comfort level and IsChanged up to date.
void DormitoryRoom::ResetEditItemInfo() {
    EditInfo.Value()->IsEditMode = false;
    EditInfo = nullptr;
    SetupComportLevel();
    Compare();
    WhenEditEnds.Execute();
}

// --- The layout ---

std::vector<int32_t> DormitoryRoom::GetServerInfos() const {
    using Stored = DormitoryItemBatchInfo;
    std::vector<int32_t> layout{Stored::ToServerData(BottomData), Stored::ToServerData(WallData)};
    for (const Item& item : ItemInfos.Value()) layout.push_back(Stored::ToServerData(item->Data, item->Position));
    for (const Actor& student : ActorCellInfos.Value()) layout.push_back(Stored::ToServerData(student->Data));
    return layout;
}

void DormitoryRoom::MarkAsStored(bool isWhole) {
    // The current layout becomes the one to compare with. If isWhole is false, the room counts as
    // changed whatever the layout, until a later call passes true.
    _stored = GetServerInfos();
    _isWhole = isWhole;
    Compare();
}

// The lists are compared in order: removing the first of two different pieces and placing it again
// on the same spot puts it last, and the room counts as changed.
void DormitoryRoom::Compare() { IsChanged = !_isWhole || GetServerInfos() != _stored; }
