/*
 * Draws the battle pass: a header with season, level and progress, the list of levels, and the
 * last level in a place of its own. The header has no reactive value to itself and is redrawn when
 * the reward rows change. Each row spreads its three tracks over three cells.
 */
#include "game/ui/screens/passes/battle/UIBattlePassView.h"

#include "game/data/CommonTable.h"
#include "game/data/PassTables.h"
#include "game/data/TextTable.h"

void UIBattlePassRewardSlotCell::Show(UIBattlePassModel::RewardCellInfo& row) {
    TextIndex->Set(Format("{0}", row.Index));
    ImageIndex->Tint = row.IsAllTaken() ? ColorIndexNormal : ColorIndexActive;
    auto reward = row.Rewards.begin();
    // The cells are walked in track order beside Rewards, so their number must not exceed
    // TrackCount.
    for (UIRewardSlotCell* cell : {ItemSlotCell1.Get(), ItemSlotCell2.Get(), ItemSlotCell3.Get()}) {
        cell->Setup(reward->Item, reward->Claim, reward->IsLock);
        ++reward;
    }
}

void UIBattlePassView::Initialize(UIBattlePassModel::Showing& it) {
    it.RewardCellInfos.Subscribe([this, &it](eRows) { ShowHeader(it); }, it.Life);
    ShowRows(it.RewardCellInfos, *ScrollView, it.Life);
    ShowRows(it.LastReward, *LastRewardRoot, it.Life);
}

void UIBattlePassView::ShowHeader(const UIBattlePassModel::Showing& it) {
    const BattlePassInfo& pass = it.Info;
    // At least 1, since it is the divisor of the remainder below.
    const int32_t perLevel = std::max(CommonTable::Data().BattlePassExp, 1);
    const bool isMaxLevel = pass.GetLevel() >= BattlePassData::MAX_LEVEL;
    TextSeason->Set(Format("s e a s o n {0}", pass.Season));
    RemainTime->Setup(GetDateFromyyyyMMdd(pass.Data->EndTime), eDeadline::GameClock);
    ImageTeacherPortrait->ShowIcon("TeacherPortraitAtlas", pass.Data->TeacherPortrait);
    TextLevel->Set(Format(TextTable::Get("UI_BattlePass_Mission_Level"), pass.GetLevel()));
    // Shows the progress within the level: with 250 per level, a total of 1130 reads as 130 of
    // 250. At the highest level the text is empty.
    TextExp->Set(isMaxLevel ? ""
                            : Format(TextTable::Get("UI_BattlePass_Mission_Exp"), pass.Exp % perLevel, perLevel));
    SliderExp->Fill = pass.GetExpRate();
    // Exactly one of the two is active, depending on whether the highest level is reached.
    ButtonPlus->SetActive(!isMaxLevel);
    ButtonMinus->SetActive(isMaxLevel);
    // Stays until both paid tracks are bought.
    ButtonBuyPass->SetActive(!pass.IsOpen2 || !pass.IsOpen3);
    STextPart2->Tint = pass.IsOpen2 ? ColorRewardPartNormal : ColorRewardPartDisable;
    STextPart3->Tint = pass.IsOpen3 ? ColorRewardPartNormal : ColorRewardPartDisable;
    Part2LockIcon->SetActive(!pass.IsOpen2);
    Part3LockIcon->SetActive(!pass.IsOpen3);
    RedDotMission->SetActive(it.IsRedDotBattlePassMission);
    ButtonGetAllReward->Off = !it.IsRedDotReward;
}
