/*
 * Lets the player pick a teacher portrait and sends the choice to the server. WhenOpenView makes a
 * row for each variant of each teacher in use, with RowOf deciding what is unlocked and what is
 * selected at the start. ConfirmAsync turns the selected row back into an item number and sends it
 * only if it differs from the present one.
 */
#include "game/ui/screens/account/profile/UIChangeProfileModel.h"

#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "engine/base/math/Numbers.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ItemTable.h"
#include "game/data/TeacherTables.h"
#include "game/net/requests/AccountRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"

namespace {

// Variants run from 0 to 2, so two teachers in use give six rows.
constexpr int32_t PortraitsOfATeacher = 3;
constexpr int32_t DefaultPortraitItem = 901;  // everybody has it; the server knows it as 0

// Finds the portrait item whose Value1 is the teacher's index and whose Value2 is the variant. The
// first match wins; null means that no item exists for the pair.
const ItemData* PortraitItemOf(const TeacherData& teacher, int32_t variant) {
    for (const ItemData& item : Service<ItemTable>())
        if (item.ItemType == eItemType::TeacherPortrait && ToWhole(item.Value1) == teacher.Index &&
            ToWhole(item.Value2) == variant)
            return &item;
    return nullptr;
}

}  // namespace

void UIChangeProfileModel::WhenOpenView(Showing& it) {
    std::vector<PortraitRow> rows;
    for (const TeacherData& teacher : Service<TeacherTable>()) {
        if (!teacher.IsUseProfile) continue;
        for (int32_t variant = 0; variant < PortraitsOfATeacher; variant++)
            rows.push_back(RowOf(teacher, variant));
    }
    // Unlocked rows go first, and a stable sort keeps table order within both groups: A0 locked,
    // A1 unlocked, B0 unlocked becomes A1, B0, A0.
    StableSort(rows, &PortraitRow::IsEnable, std::greater());
    it.CellInfos = std::move(rows);
    it.CellInfos.WhenTapped = [&it](const PortraitRow& row) {
        // A tap on a locked portrait does nothing.
        if (row.IsEnable) it.CellInfos.Select(row);
    };
}

UIChangeProfileModel::PortraitRow UIChangeProfileModel::RowOf(const TeacherData& teacher, int32_t variant) const {
    const ItemData* item = PortraitItemOf(teacher, variant);
    // The item is tested before its index is read, so a portrait without an item is locked. The
    // default one needs no entry among the player's items. IsSelect is worked out apart from
    // IsEnable, from teacher and variant alone.
    return {.Data = &teacher,
            .PortraitIndex = variant,
            .PortraitItemData = item,
            .IsEnable = item && (item->Index == DefaultPortraitItem || _player.Items->GetItemInfo(item->Index)),
            .IsSelect = _player.Progress->GetPortrait() == std::pair(teacher.Index, variant)};
}

Task<> UIChangeProfileModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_Confirm) co_await ConfirmAsync(it);
}

Task<> UIChangeProfileModel::ConfirmAsync(Showing& it) {
    const PortraitRow* chosen = it.CellInfos.Selected();
    if (!chosen) co_return;
    // RowOf can select a row that has no item, so this must come before the index is read.
    if (!chosen->PortraitItemData) co_return co_await _boxes.OpenConfirm("ERROR", "PORTRAIT ERROR");

    const int32_t portrait = chosen->PortraitItemData->Index;
    // Brings the choice into the form of Data.Portrait: with 0 stored there, choosing item 901
    // gives 0 as well, and no request is sent.
    const int32_t item = portrait == DefaultPortraitItem ? 0 : portrait;
    if (item != _player.Data.Portrait) {
        // If the request fails, the screen stays open and the achievement time isn't set.
        if (!co_await RequestAsync(it, _server, CS_ChangePortrait{.ItemIndex = item})) co_return;
        _player.Missions->SetClientAchievementTime(eLocalSettingType::Client_OnTimeChangeProfile);
    }
    it.Close();
}
