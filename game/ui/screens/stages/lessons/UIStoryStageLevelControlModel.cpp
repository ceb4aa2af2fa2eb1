/*
 * Lets a level be picked for each control of a lesson, shows at once what the picks make of the
 * score, and saves them on confirm. WhenOpenView builds the rows from the saved levels; a choice
 * or a reset changes the rows and calls ShowResult, which reckons from the rows on screen and not
 * from the saved ones. ShowAccount sets the locks and rewards from the player's record.
 */
#include "game/ui/screens/stages/lessons/UIStoryStageLevelControlModel.h"

#include <cmath>

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/battle/flow/LevelControl.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/StageTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"

namespace {

constexpr int32_t RewardThatUnlocks = 2;  // the third
constexpr double BubbleSeconds = 1;

std::vector<std::string> OptionTextsOf(const StageLevelControlData& row) {
    // A limit of supporters is a count, the rest are shares: 0.15 reads as "15%". Values of 0 or
    // less are left out, so a row may have fewer than three options.
    const bool isCount = row.LevelControlType == eStageLevelControlType::LimitSupporter;
    std::vector<std::string> texts;
    for (const float value : {row.Value1, row.Value2, row.Value3})
        if (value > 0)
            texts.push_back(isCount ? Format("{0}", int(value)) : Format("{0}%", int(std::rint(value * 100))));
    return texts;
}

// One for each control that the lesson names, also for those that the table lacks.
std::vector<int32_t> ChosenLevels(UIStoryStageLevelControlModel::Showing& it) {
    std::vector<int32_t> levels(it.Lesson.LevelControls.size(), UIStoryStageLevelControlModel::NoChoice);
    // Placed by Position, since a control missing from the table would otherwise shift the later
    // ones.
    for (const auto& row : it.CellInfos) levels[row.Position] = row.Select;
    return levels;
}

}  // namespace

std::optional<int32_t> UIStoryStageLevelControlModel::CellInfo::OptionAt(size_t place) const {
    // Of two options, place 0 gives option 0, place 1 nothing and place 2 option 1.
    if (OptionValues.size() == 2 && place > 0) return place == 2 ? std::optional(1) : std::nullopt;
    return place < OptionValues.size() ? std::optional(int32_t(place)) : std::nullopt;
}

void UIStoryStageLevelControlModel::WhenOpenView(Showing& it) {
    const std::vector<int32_t> saved = LevelControl::SavedLevels(it.Lesson, _player, _settings);
    std::vector<CellInfo> rows;
    // The position counts the lesson's controls, not the rows, so it stays right when one is
    // skipped. Saved levels may be fewer than the controls.
    for (size_t at = 0; at < it.Lesson.LevelControls.size(); at++)
        if (const auto* row = Service<StageLevelControlTable>().Find(it.Lesson.LevelControls[at]))
            rows.push_back({row, at, at < saved.size() ? saved[at] : NoChoice, OptionTextsOf(*row)});
    it.CellInfos = std::move(rows);
    it.CellInfos.WhenPressed = [this, &it](CellInfo& row, std::string_view place) {
        // The last character of the name counts from 1: "Option3" gives place 2.
        if (const auto option = row.OptionAt(size_t(place.back() - '1'))) Choose(it, row, *option);
    };
    it.ScoreRewardCellInfos.WhenTapped = [this, &it](const ScoreRewardRow& row) {
        it.Life.Start(TapScoreRewardAsync(it, it.ScoreRewardCellInfos.IndexOf(row)));
    };
    ShowResult(it);
}

void UIStoryStageLevelControlModel::Choose(Showing& it, CellInfo& row, int32_t option) {
    if (row.IsLocked(option))
        return _boxes.Tell("UI_In-depth_Setting_Impossibie_Title", "UI_In-depth_Setting_Impossibie_Contetn");
    // Picking the selected option again takes it back.
    row.Select = row.Select == option ? NoChoice : option;
    ShowResult(it);
}

void UIStoryStageLevelControlModel::ShowResult(Showing& it) const {
    const float factor =
        LevelControl(it.Lesson, ChosenLevels(it), Service<StageLevelControlTable>()).ScoreFactor();
    const auto& rewards = it.Lesson.StageFixRewards;
    // The first reward's score serves as the example, or 0 if the lesson has none.
    const int64_t score = RaisedScore(rewards.empty() ? 0 : rewards.front().Score, factor);
    it.CorrectValue =
        Format(TextTable::Get("UI_Story_Deepen_StudyRate_Score"), Format("<size=150%>{0:N0}</size>", score));
    it.CorrectRate = Format(TextTable::Get("UI_Story_Deepen_StudyRate"),
                            Format("<size=150%><color=#F7186C>{0}</color></size>", RaisedScore(100, factor)));
    it.CellInfos.Refresh();
}

void UIStoryStageLevelControlModel::ShowAccount(Showing& it) {
    const auto record = _player.Progress->GetStageInfo(it.Lesson.Index);
    // The lock opens once the third reward has been taken; having earned it is not enough.
    for (CellInfo& row : it.CellInfos)
        row.IsDisable3Option = !record || !record->IsFixRewardGeted(RewardThatUnlocks);
    it.CellInfos.Refresh();
    it.ScoreRewardCellInfos.Replace(ScoreRewardsOf(it.Lesson, _player));
    it.ScorePercent = ScoreProgress(it.Lesson.StageFixRewards, BestScoreOf(it.Lesson, _player));
}

Task<> UIStoryStageLevelControlModel::TapScoreRewardAsync(Showing& it, size_t reward) {
    if (it.ScoreRewardCellInfos[reward].Claim == eClaim::Getable) {
        co_await ClaimScoreRewardsAsync(it, it.Lesson);
        co_return;
    }
    // Each tap renews the scope of the wait, so that an earlier bubble's wait does not take down a
    // later one.
    Scope& shown = it.ShowsItems.Renew(it.Life);
    it.PopupItemInfo = reward;
    co_await Delay(BubbleSeconds, Clock::Real, shown);
    it.PopupItemInfo = std::nullopt;
}

void UIStoryStageLevelControlModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Reset) {
        // Only the rows change; the saved levels stay until Confirm.
        for (CellInfo& row : it.CellInfos) row.Select = NoChoice;
        ShowResult(it);
    } else if (event == eEventType::Confirm) {
        Save(it);
        it.Close();
    }
}

// As LevelControl::SavedLevels reads it. The device keeps the choices of one lesson.
void UIStoryStageLevelControlModel::Save(Showing& it) {
    std::string text = Format("{0}", it.Lesson.Index);
    // Lesson 12 with options 0, none and 2 is saved as "12,0,-1,2". Every control has its entry,
    // so that the places hold.
    for (const int32_t level : ChosenLevels(it)) text += Format(",{0}", level);
    _settings.Save(eLocalSettingType::StageLevelControl, text);
}
