/*
 * Lists three kinds of farming stage as rows, each at a level kept in the local settings. Opening
 * the view lowers stored levels that exceed the account's maximum and wires the row buttons, while
 * ShowAccount fills the rows from ListTrips. A level button saves its level and builds the rows
 * again, so the settings stay the one source of the chosen level. Start hands the stage and its
 * cost to squad selection; Skip checks tickets and cost before its dialog opens.
 */
#include "game/ui/screens/modes/farming/UIFarmingStageModel.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/EventTables.h"
#include "game/data/ItemTable.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/modes/farming/UIFarmingStageSkipModel.h"
#include "game/ui/screens/stages/squad/UIDeckSelectModel.h"

namespace {

struct TripKind {
    eStageFarmingType FarmingType;
    eLocalSettingType LocalSettingType;  // remembers its level
    int32_t EventFarmingBonusData::* BonusCount;
};
// The position here is also the row's index and the slot given to GetRemainCount, so entries can't
// be reordered freely.
constexpr TripKind TripKinds[] = {
    {eStageFarmingType::Type1, eLocalSettingType::Farming1Level, &EventFarmingBonusData::Bonus1Count},
    {eStageFarmingType::Type2, eLocalSettingType::Farming2Level, &EventFarmingBonusData::Bonus2Count},
    {eStageFarmingType::Type3, eLocalSettingType::Farming3Level, &EventFarmingBonusData::Bonus3Count},
};

}  // namespace

void UIFarmingStageModel::WhenOpenView(Showing& it) {
    // The device may have played a further account.
    const int32_t maxLevel = _player.Progress->GetFarmingStageMaxLevel();
    // A level that was never stored reads as 0 and is left alone. A stored 3 with a maximum of 2
    // becomes 2.
    for (const TripKind& kind : TripKinds)
        if (_settings.GetValue(kind.LocalSettingType, 0) > maxLevel)
            _settings.Save(kind.LocalSettingType, maxLevel);

    it.CellInfos.WhenPressed = [this, &it](const CellInfo& row, std::string_view button) {
        // Handled before the check of Data, so a row without a stage can still be switched to
        // another level. "Level2" gives '2' - '0' = 2.
        if (button.starts_with("Level")) return OnClickButtonLevel(it, row, button.back() - '0');
        if (!row.Data) return;
        if (button == "Start") ChooseSquadFor(*row.Data, &row.Data->ReqItemInfo);
        if (button == "Skip") OnClickButtonSkip(*row.Data);
    };
}

std::vector<UIFarmingStageModel::CellInfo> UIFarmingStageModel::ListTrips() const {
    const int32_t maxLevel = _player.Progress->GetFarmingStageMaxLevel();
    std::vector<CellInfo> rows;
    for (const TripKind& kind : TripKinds) {
        const int32_t level = std::clamp(_settings.GetValue(kind.LocalSettingType, 1), 1, maxLevel);
        // The size is read before this row is added, so it is the index of the row's own kind: 0
        // for the first.
        rows.push_back(
            {.Data = Service<StageFarmingTable>().OfLevel(kind.FarmingType, level),
             .CurrentLevel = level,
             .MaxLevel = maxLevel,
             .SkipMaterialItemCount = _player.Items->GetItemCount(ItemTable::FARMINGSTAGE_SKIP_DEFINE_INDEX),
             .Event = BonusOf(rows.size())});
    }
    return rows;
}

std::optional<UIFarmingStageModel::Bonus> UIFarmingStageModel::BonusOf(size_t slot) const {
    const auto event = _player.GetEventFarmingBonusInfo();
    // With no event, no main data or a count of 0 for this kind, the limit is 0 and the row gets
    // no bonus.
    const int32_t limit = event && event->MainData ? event->EventData.*TripKinds[slot].BonusCount : 0;
    if (limit <= 0) return std::nullopt;
    return Bonus{GetDateFromyyyyMMdd(event->MainData->EndTime), Format("x{0}", event->EventData.BonusValue),
                 Format(TextTable::Get("UI_Reach_Count_Farming"), event->GetRemainCount(int32_t(slot)), limit)};
}

void UIFarmingStageModel::OnClickButtonLevel(Showing& it, const CellInfo& row, int32_t level) {
    // Found while row still belongs to the list. Replace below changes that list, so row must not
    // be used after it.
    const TripKind& kind = TripKinds[it.CellInfos.IndexOf(row)];
    if (level <= row.MaxLevel) {
        _settings.Save(kind.LocalSettingType, level);
        it.CellInfos.Replace(ListTrips());
    } else if (const StageFarmingData* stage = Service<StageFarmingTable>().OfLevel(kind.FarmingType, level)) {
        const std::string text =
            Format(TextTable::Get("UI_Farminig_Release_Notcie"), level, stage->OpeningStage().value_or(0));
        it.Life.Start(_boxes.OpenConfirm(TextTable::Get("UI_Notice_Title"), text));
    }
}

void UIFarmingStageModel::OnClickButtonSkip(const StageFarmingData& stage) {
    // Tickets come first, so a player short of both hears only of them. IsEnough covers a single
    // run; the dialog prices larger counts.
    if (_player.Items->GetItemCount(ItemTable::FARMINGSTAGE_SKIP_DEFINE_INDEX) < 1)
        _boxes.Tell("UI_FarmingMode_Skip_Impossible_Title", "UI_FarmingMode_Skip_Impossible_Content_Ticket");
    else if (!_player.Items->IsEnough(stage.ReqItemInfo))
        _ui.Open("UILackStamina");
    else
        _ui.Open<UIFarmingStageSkipModel>(&stage);
}
