/*
 * Shows the dormitory and keeps it in step with the model. Initialize subscribes the panels, the
 * room and the comfort stars to the properties of the Showing, and later changes arrive through
 * these subscriptions. Furniture and students get cells that are matched to the room's records.
 * Taps on furniture go back to the model, while moves lead to a new check for overlaps, whose
 * result is written into the record and drives the confirm button.
 */
#include "game/ui/screens/dormitory/UIDormitoryView.h"

#include <algorithm>
#include <utility>

#include "engine/animation/ObjectTweens.h"
#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "engine/base/Text.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"

namespace {

// They stand in the order of the kinds.
void ShowKindTabs(const ReactiveProperty<eDormitoryItemType>& chosen, SceneObject& tabs, Scope& scope) {
    chosen.Subscribe(
        [&tabs](eDormitoryItemType tab) {
            // The states are counted from Bottom upwards: if the chosen tab is Bottom + 2, only
            // the third one is switched on. An additional state among them would shift those after
            // it.
            auto kind = int32_t(eDormitoryItemType::Bottom);
            for (UIState* state : tabs.GetAllBelow<UIState>()) state->Setup(kind++ == int32_t(tab));
        },
        scope);
}

// A cell stays with its record for as long as that is in the room.
template <class Cell, class Record>
void MatchCells(std::vector<Ref<Cell>>& cells, const std::vector<Record>& records, const Cell& pattern,
                auto&& whenMade) {
    // Cells are compared by record, not by position. With cells for A and B and records B and C,
    // A's cell is destroyed, B's is kept as it is, and C gets a new one below.
    std::erase_if(cells, [&](const Ref<Cell>& cell) {
        const bool isGone = std::ranges::find(records, cell->CellInfo) == records.end();
        if (isGone) cell->Object().Destroy();
        return isGone;
    });
    for (const Record& record : records) {
        if (std::ranges::any_of(cells, [&](const Ref<Cell>& cell) { return cell->CellInfo == record; })) continue;
        SceneObject& copy = pattern.Object().Copy(pattern.Object().Parent());
        // Switched on explicitly, so the pattern itself can stay inactive in the scene.
        copy.SetActive(true);
        Cell& cell = *cells.emplace_back(copy.Get<Cell>());
        cell.Setup(record);
        whenMade(cell);
    }
}

}  // namespace

void DormitoryNormal::Show(UIDormitoryModel::Showing& it) {
    it.RewardCharge.Subscribe(
        [this](int32_t percent) {
            TextRewardCarge->Set(Format(TextTable::Get("UI_Dormitory_Button_Reward_Chrage"), percent));
            // The fill runs from 0 to 1: 25 percent gives 0.25.
            Fill->Fill = float(percent) / 100;
            RedDot->SetActive(percent == 100);
        },
        it.Life);
}

void DormitoryDecoration::Show(UIDormitoryModel::Showing& it) {
    DecorationCellInfo& panel = it.DecorationInfo;
    ShowKindTabs(panel.Tab, *Tabs, it.Life);
    ShowRows(panel.ItemCellInfos, *ScrollView, *Empty, it.Life);
    panel.ExtraInfo.Subscribe([this](const std::string& text) { TextExtraInfo->Set(text); }, it.Life);
    // To save also confirms where the piece that is being moved has been put.
    const auto offerToSave = [this, &room = it.Room](const auto&) {
        // Off only when nothing has changed and no piece is being edited.
        ButtonEditFinish->Off = !room.IsChanged && !room.EditInfo.Value();
    };
    // Either value can change alone. The callback ignores its argument and reads both, so it
    // doesn't matter which one changes first.
    it.Room.IsChanged.Subscribe(offerToSave, it.Life);
    it.Room.EditInfo.Subscribe(offerToSave, it.Life);
}

void DormitoryShop::Show(UIDormitoryModel::Showing& it) {
    const auto showMoney = [&it](const ReactiveProperty<int32_t>& held, int32_t item, UIReqItemSlotCell& cell) {
        const Thing money(Service<ItemTable>().Find(item));
        // The item is captured by value, since the callback outlives this call.
        held.Subscribe([money, &cell](int32_t count) { cell.Setup(money, GetCommaText(count)); }, it.Life);
    };
    showMoney(it.ShopInfo.Coins, ItemTable::DORMITORYCOIN_INDEX, *Coins);
    showMoney(it.ShopInfo.Diamonds, ItemTable::DIA_INDEX, *Diamonds);
    ShowKindTabs(it.ShopInfo.Tab, *Tabs, it.Life);
    ShowRows(it.ShopInfo.ItemCellInfos, *ScrollView, it.Life);
}

void UIDormitoryView::Initialize(UIDormitoryModel::Showing& it) {
    // Read before Contents is subscribed to, because WhenChangeContents moves the room away from
    // this height and counts from it.
    _restingHeight = Room->At.Y;
    ImageTeacherPortrait->ShowIcon("TeacherPortraitAtlas", "Teacher_Violet_01");
    ShowRoom(it);
    Normal->Show(it);
    Decoration->Show(it);
    Shop->Show(it);
    it.Contents.Subscribe([this, &it](auto contents) { WhenChangeContents(contents, it.Life); }, it.Life);
    it.Room.ComportLevel.Subscribe([this, &it](eDormitoryComportLevel level) { ShowComfort(level, it); }, it.Life);
}

void UIDormitoryView::ShowComfort(eDormitoryComportLevel level, UIDormitoryModel::Showing& it) {
    TextComportLevel->SetKey(GetTextKey(level));
    // Levels count from zero, so both numbers are one larger: level 2 of a highest level 4 passes
    // 5 and 3.
    ComportStars->Setup(int(eDormitoryComportLevel::Fantastic) + 1, int(level) + 1);
    // Stores the new level and compares it with the one before. This happens outside decoration
    // too, so the next comparison starts from the latest level, and filling the room on opening
    // plays nothing.
    const bool hasGrown = level > std::exchange(_comfort, level);
    if (hasGrown && it.Contents == UIDormitoryModel::eContents::Decoration)
        it.Life.Start(Play("Comfort", it.Life));
}

void UIDormitoryView::WhenChangeContents(UIDormitoryModel::eContents contents, Scope& scope) {
    using Contents = UIDormitoryModel::eContents;
    Normal->Object().SetActive(contents == Contents::Normal);
    Decoration->Object().SetActive(contents == Contents::Decoration);
    Shop->Object().SetActive(contents == Contents::Shop);
    ContainerItems->SetActive(contents != Contents::Shop);
    ContainerActors->SetActive(contents != Contents::Shop);
    // Counted from the resting height and not from where the room is now, so a change in the
    // middle of a move doesn't add up.
    const float height = _restingHeight + (contents == Contents::Decoration ? RaisedBy : 0);
    _rises =
        TweenTo(FieldOf(*Room, &UIRect::At), {0, height}, 0.3f).Ease(eEase::OutCubic).Play(Clock::Real, scope);
}

// --- The room ---

void UIDormitoryView::ShowRoom(UIDormitoryModel::Showing& it) {
    const auto cover = [&it](const ReactiveProperty<const DormitoryItemData*>& chosen, UIImage& image) {
        chosen.Subscribe(
            [&image](const DormitoryItemData* row) {
                // Without a row the picture stays as it was.
                if (row) image.ShowIcon("DormitoryItemAtlas", row->IconSprite);
            },
            it.Life);
    };
    cover(it.Room.BottomData, *ImageBottom);
    cover(it.Room.WallData, *ImageWall);
    it.Room.ItemInfos.Subscribe(
        [this, &it](const std::vector<DormitoryRoom::Item>& items) {
            MatchCells(_itemSlotCells, items, *BaseItemSlotCell, [&](auto& cell) { SetupFurniture(cell, it); });
            SettleFurniture();
        },
        it.Life);
    it.Room.ActorCellInfos.Subscribe(
        [this](const std::vector<DormitoryRoom::Actor>& students) {
            MatchCells(_actorSlotCells, students, *BaseActorSlotCell, [](auto&) {});
        },
        it.Life);
    it.Room.EditInfo.Subscribe([this, &it](const auto& item) { ShowEditPanel(item, it.Life); }, it.Life);
}

void UIDormitoryView::SetupFurniture(UIDormitoryItemSlotCell& cell, UIDormitoryModel::Showing& it) {
    cell.WhenClicked.Subscribe(
        [this, &it, &cell] {
            if (TakesTaps()) it.OnClickMainItemSlotCell(cell.CellInfo);
        },
        it.Life);
    cell.WhenMoved.Subscribe(
        [this, &cell] {
            // A piece being moved has only its own overlap worked out. Any other piece that
            // reports has got its size, which can change the order and the overlaps of all.
            if (cell.CellInfo->IsEditMode)
                cell.CellInfo->IsOverlap = CheckOverlaps(cell);
            else
                SettleFurniture();
        },
        it.Life);
}

// The piece itself is left out by its address, since it would otherwise overlap its own rectangle.
bool UIDormitoryView::CheckOverlaps(const UIDormitoryItemSlotCell& cell) const {
    return cell.Overlaps(UIDormitoryItemSlotCell::GetRect(*ImageBottom)) ||
           std::ranges::any_of(_itemSlotCells, [&](const auto& other) {
               return other.Get() != &cell && cell.Overlaps(other->GetRect());
           });
}

// Paddings let pictures reach over each other: what stands lower is nearer.
void UIDormitoryView::SettleFurniture() {
    // Sorted from high to low, then each is put last in turn: with heights 300, 100 and 200 the
    // one at 100 ends up in front. The sort is stable, so pieces at the same height don't swap.
    StableSort(_itemSlotCells, [](const auto& cell) { return cell->GetRect().Y; }, std::greater());
    for (const auto& cell : _itemSlotCells) {
        cell->Object().SetLast();
        cell->CellInfo->IsOverlap = CheckOverlaps(*cell);
    }
}

void UIDormitoryView::ShowEditPanel(const DormitoryRoom::Item& item, Scope& scope) {
    // Renewed before anything else, so the piece edited before no longer changes the confirm
    // button, even when no new one follows.
    Scope& edit = _edit.Renew(scope);
    // The piece is looked up among the cells, so its record must have got one before it is edited.
    // If none is found, the buttons are hidden.
    const auto found = std::ranges::find(_itemSlotCells, item, [](const auto& cell) { return cell->CellInfo; });
    _edited = found != _itemSlotCells.end() ? found->Get() : nullptr;
    RectTItemEditView->Object().SetActive(bool(_edited));
    if (!_edited) return;
    _edited->Object().SetLast();
    // A new piece has no earlier place to go back to.
    ButtonEditCancel->SetActive(!item->IsNewItem);
    item->IsOverlap.Subscribe(
        [this](bool overlaps) {
            StateButtonEditConfirm->Setup(overlaps ? eUIStateType::Disable : eUIStateType::Active);
        },
        edit);
}

// The buttons stand above the piece, or below it where the room ends.
void UIDormitoryView::LateUpdate() {
    if (!_edited) return;
    UIRect& piece = _edited->ImageItem->Rectangle();
    const float halfHeight = piece.LaidOutSize().Y / 2;
    const Vec2 low = EditArea->At - EditArea->Size / 2, high = EditArea->At + EditArea->Size / 2;
    // For a piece at 100 that is 80 high, the buttons' foot would be at 140. If the area ends at
    // 120 they go below instead: 100 less 40, less their own height of 30, is 30. Sideways they
    // are kept within the area.
    const float above = piece.At.Y + halfHeight;
    const float below = piece.At.Y - halfHeight - RectTItemEditView->LaidOutSize().Y;
    RectTItemEditView->At = {std::clamp(piece.At.X, low.X, high.X), above <= high.Y ? above : below};
}
