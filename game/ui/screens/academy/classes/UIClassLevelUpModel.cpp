/*
 * Drives the screen on which a class gains levels. ShowAccount compares the stored level with the
 * player's and rebuilds the list when it has changed; the selected level then decides the panel of
 * skills and prices. The button sends the request, and the result screen opens after it succeeds.
 */
#include "game/ui/screens/academy/classes/UIClassLevelUpModel.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/stack/Request.h"

namespace {

std::string LargeLevelText(int32_t level) { return Format("Lv. <size=150%>{0}</size>", level); }

// Level 5 opens the group at place 5, so the class needs at least 6 groups; level 10 opens the one
// at place 6. Any other level gives an info without Data.
ClassSkillInfo SkillOpenedAt(const ClassData& attended, int32_t level) {
    const auto late = std::ranges::find(LateSupportSkills, level, &LateSupportSkill::ClassLevel);
    if (late == std::end(LateSupportSkills) || late->Place >= attended.SupportGroups.size()) return {};
    const SkillData* skill = Service<SkillTable>().OfLevel(attended.SupportGroups[late->Place], 1);
    if (!skill) return {};
    return {skill, LargeLevelText(1), Service<ExplainGetter>().Get(*skill), late->Tip};
}

}  // namespace

void UIClassLevelUpModel::WhenOpenView(Showing& it) {
    // Covers both a tap and the jump to the next level, since each of them writes SelectedLevel.
    it.SelectedLevel.Subscribe([this, &it](int32_t level) { it.SelectInfo = PanelOf(it.Data, level); }, it.Life);
    it.CellInfos.WhenTapped = [&it](const CellInfo& row) { it.SelectedLevel = row.Level; };
}

// A new level leads on to the next one. The last level stays selected when it is reached.
void UIClassLevelUpModel::ShowAccount(Showing& it) {
    const int32_t level = LevelOf(it.Data);
    // Stores the new level and compares the old one in one step. With the level unchanged the list
    // is left alone, so the player's selection survives a refresh.
    if (std::exchange(it.Level, level) != level) ShowLevels(it);
    // Runs even at the same level, because the counts of gold and material may have changed.
    it.SelectInfo = PanelOf(it.Data, it.SelectedLevel);
}

int32_t UIClassLevelUpModel::LevelOf(const ClassData& attended) const {
    const auto info = _player.Progress->GetClassInfo(attended.Index);
    // A class without a record counts as level 1.
    return info ? info->Level : 1;
}

void UIClassLevelUpModel::ShowLevels(Showing& it) {
    MainCellInfo header{.LevelText = Format("{0}<size=40%>/{1}", it.Level, ClassInfo::MaxLevel)};
    if (const TeacherData* teacher = Service<TeacherTable>().Find(it.Data.Teacher))
        header.TeacherName = Format("{0}_{1}", TextTable::Get("UI_Class_Teacher"), TextTable::Get(teacher->Name));
    it.MainInfo = std::move(header);

    std::vector<CellInfo> levels;
    for (int32_t level = 1; level <= ClassInfo::MaxLevel; level++) levels.push_back({level, level <= it.Level});
    // From level 4 this is 5; at the highest level it stays there instead of running past the
    // list.
    const int32_t next = std::min(it.Level + 1, ClassInfo::MaxLevel);
    // Levels start at 1 and rows at 0, so level 5 is row 4.
    it.CellInfos.Set(std::move(levels), size_t(next - 1));
    it.SelectedLevel = next;
}

UIClassLevelUpModel::SelectCellInfo UIClassLevelUpModel::PanelOf(const ClassData& attended, int32_t level) const {
    const int32_t current = LevelOf(attended);
    const auto costOf = [&](int32_t item, int32_t factor) {
        // The price grows with the level to be reached: a factor of 100 makes 500 for level 5.
        return Cost{Service<ItemTable>().Find(item), _player.Items->GetItemCount(item), level * factor};
    };
    const auto isPaid = [](const Cost& cost) { return cost.CurrentCount >= cost.ReqCount; };
    const std::string levelText =
        level <= current ? LargeLevelText(level)
                         : Format("Lv. {0}-><color=TextNext><size=150%>{1}</color>", level - 1, level);

    SelectCellInfo panel{.Passive = BaseSkillOf(attended, level, levelText),
                         .New = SkillOpenedAt(attended, level),
                         .Gold = costOf(ItemTable::GOLD_INDEX, attended.LevelUpGoldFactor),
                         .LevelUpMaterial = costOf(attended.LevelUpItemIndex, attended.LevelUpCurrencyFactor),
                         .IsReached = level <= current};
    // Only the level right after the current one can be bought: at level 4 that is 5, while 6
    // stays off however much the player owns.
    panel.IsEnableButtonLevelUp = level == current + 1 && isPaid(panel.Gold) && isPaid(panel.LevelUpMaterial);
    return panel;
}

Task<> UIClassLevelUpModel::On(Showing& it, eEventType event) {
    if (event != eEventType::Button_ClassLevelUp) co_return;
    // A failed request ends here, without a result screen.
    if (!co_await RequestAsync(it, _server, CS_ClassLevelUp{.Index = it.Data.Index})) co_return;
    const Guard busy = it.Busy("ClassLevelUp");  // until the panel shows the next price
    // The level is read after the request, so the result gets the one that the player's data holds
    // by then.
    co_await _ui.OpenAsync<UIClassLevelUpResultModel>(it.Life, &it.Data, LevelOf(it.Data));
}
