/*
 * Lists the lessons, keeps one selected and gathers what the view shows of it. WhenOpenView sets
 * the tap handlers and then lists the rows; a choice goes through Select, which fills the skills
 * and missions and ends in Refresh for scores and details. ShowAccount rebuilds the same rows from
 * the player's data without losing the selection. Buttons arrive in On and act on the selected
 * lesson.
 */
#include "game/ui/screens/stages/lessons/UIStoryStageModel.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/SkillTables.h"
#include "game/data/StageTables.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/screens/account/rankings/UIRankingModel.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"
#include "game/ui/screens/modes/Contests.h"
#include "game/ui/screens/stages/lessons/UIStoryStageLevelControlModel.h"
#include "game/ui/screens/stages/lessons/UIStoryStageWeakPointModel.h"
#include "game/ui/screens/stages/squad/UIDeckSelectModel.h"

namespace {

// Lessons of other types get an empty list, whatever their skill groups hold.
std::vector<const SkillData*> FieldSkillsOf(const StageData& lesson) {
    const bool hasField = lesson.StageType == eStageType::Defense || lesson.StageType == eStageType::Destroy;
    return hasField ? SkillsOfGroups(lesson.StageSkillGroups) : std::vector<const SkillData*>();
}

}  // namespace

void UIStoryStageModel::WhenOpenView(Showing& it) {
    it.CellInfos.WhenTapped = [this, &it](const CellInfo& row) {
        // A tap on the selected row does nothing, so the details keep their scroll position.
        if (!row.IsSelect) Select(it, row);
    };
    it.SkillCellInfos.WhenTapped = [this](const SkillData* skill) {
        _ui.Open<UITooltipModel>(Thing(SkillOfKind{skill, eSkillType::AbilityTestFieldSkill}));
    };
    it.MissionCellInfos.WhenTapped = [this](const MissionCellInfo& row) {
        _ui.Open<UITooltipModel>(Thing(*row.RewardInfo));
    };
    it.ScoreRewardCellInfos.WhenPressed = [this, &it](const ScoreRewardRow& row, std::string_view item) {
        // The last character of the item's name is its number counted from 1: "Item2" gives '2' -
        // '1' = 1. This reads a single digit, so it holds for names up to "Item9".
        PressScoreReward(it, row, size_t(item.back() - '1'));
    };
    ListLessons(it);
}

void UIStoryStageModel::ListLessons(Showing& it) {
    const auto lessons = ListedLessons(it.StartStage);
    const StageData* newest = NewestOpenLesson(lessons, _player);
    // A stage asked for by the opener goes before the one worked out from the settings and the
    // newest open lesson. Without an open lesson that search starts from 0.
    const int32_t first = it.StartStage.value_or(LessonToShowFirst(newest ? newest->Index : 0, _settings));

    std::vector<CellInfo> rows;
    std::optional<size_t> focus;
    for (const StageData* lesson : lessons) {
        // Taken before the push, so the size is the position that this lesson is about to get. If
        // the lesson is not listed, focus stays empty and nothing gets selected.
        if (lesson->Index == first) focus = rows.size();
        rows.push_back(RowOf(*lesson));
    }
    it.CellInfos.Set(std::move(rows), focus);
    // Select needs the row that lives in CellInfos, so it comes after Set has taken the rows over.
    if (focus) Select(it, it.CellInfos[*focus]);
}

UIStoryStageModel::CellInfo UIStoryStageModel::RowOf(const StageData& lesson) const {
    const bool isLock = IsLessonLocked(lesson, _player);
    // IsSelect is left false here; whoever replaces a selected row has to put it back. A tutorial
    // never counts as cleared, and a locked lesson has no red dot.
    return {.Data = &lesson,
            .IsClear = !lesson.IsTutorial && _player.Progress->IsClearStage(lesson.Index),
            .IsLock = isLock,
            .IsRedDot = !isLock && _marks.IsRedDotStageFixReward(lesson)};
}

void UIStoryStageModel::ShowAccount(Showing& it) {
    const CellInfo* selected = it.CellInfos.Selected();
    if (!selected) return;
    for (CellInfo& row : it.CellInfos) {
        // Rows are overwritten in place, so the address still tells which one is selected after
        // RowOf has reset the flag.
        const bool isSelect = &row == selected;
        row = RowOf(*row.Data);
        row.IsSelect = isSelect;
    }
    it.MissionCellInfos.Replace(MissionsOf(*selected->Data));
    // False leaves the details where the player scrolled them. Skills are not listed again,
    // because they depend on the lesson alone and not on the account.
    Refresh(it, false);
}

void UIStoryStageModel::Select(Showing& it, const CellInfo& row) {
    // Comes first, because Refresh below reads the selected row back from CellInfos.
    it.CellInfos.Select(row);
    // Tutorials and locked lessons are not remembered, so the saved lesson is left as it was.
    if (!row.Data->IsTutorial && !row.IsLock)
        _settings.Save(eLocalSettingType::LastPlayStoryStage, row.Data->Index);
    it.SkillCellInfos = FieldSkillsOf(*row.Data);
    it.MissionCellInfos = MissionsOf(*row.Data);
    Refresh(it, true);
    it.ScrollTo.Execute(int(it.CellInfos.IndexOf(row)));
}

// All that a claim or another difficulty can change.
void UIStoryStageModel::Refresh(Showing& it, bool isScrollReset) {
    // There must be a selection: it is dereferenced unchecked. Select has just made one, and the
    // other callers return early without one.
    const CellInfo& row = *it.CellInfos.Selected();
    const StageData& lesson = *row.Data;
    it.CellInfos.Refresh();
    it.ScoreRewardCellInfos.Replace(ScoreRewardsOf(lesson, _player));
    // The red dot is copied from the row and not worked out again, so after a claim the row must
    // be rebuilt before this runs, as ShowAccount does.
    it.EtcInfo = EtcCellInfo{.Data = &lesson,
                             .BestScore = BestScoreOf(lesson, _player),
                             .LevelControlValue = SavedScorePercent(lesson, _player, _settings),
                             .IsLock = row.IsLock,
                             .IsScoreRewardGetAble = row.IsRedDot,
                             .IsScollViewReset = isScrollReset,
                             .IllustAddress = IllustAddressOf(lesson)};
}

// Bits and rewards count the missions that there are, not the columns of the table.
std::vector<UIStoryStageModel::MissionCellInfo> UIStoryStageModel::MissionsOf(const StageData& lesson) const {
    const ItemInfo* rewards[] = {&lesson.Mission1Reward, &lesson.Mission2Reward, &lesson.Mission3Reward};
    std::vector<MissionCellInfo> rows;
    for (const StageMissionData& mission : lesson.MissionDatas) {
        // Empty missions are skipped without using up a reward, and the limit keeps the index
        // within the three rewards. With missions A, None, B, the second row is B with
        // Mission2Reward and bit 1.
        if (mission.MissionType == eStageMissionType::None || rows.size() == std::size(rewards)) continue;
        rows.push_back({mission.GetName(Service<ActorTable>(), Service<ClassTable>()), rewards[rows.size()],
                        _player.Progress->IsClearStageMission(lesson.Index, int32_t(rows.size()))});
    }
    return rows;
}

std::string UIStoryStageModel::IllustAddressOf(const StageData& lesson) const {
    // An empty address is the answer whenever there is no hero, no actor for its group or no skin
    // with an illustration.
    if (lesson.FixActorDatas.empty()) return {};
    const ActorData* hero = Service<ActorTable>().FirstOfGroup(lesson.FixActorDatas.front().Group);
    if (!hero) return {};
    // The skin from the player's heroes is tried first, then the default one. Either may be null
    // or lack an address.
    for (const ActorSkinData* skin : {_player.Heroes->GetActorSkinData(*hero), hero->DefaultSkinData})
        if (skin && !skin->IllustDataAddress.empty()) return skin->IllustDataAddress;
    return {};
}

void UIStoryStageModel::PressScoreReward(Showing& it, const ScoreRewardRow& row, size_t item) {
    // The claim is started only if TapClaims says that this press is one. It is handed the lesson
    // and not the row, and runs under the Showing's Life.
    if (TapClaims(&row.Info->Rewards.at(item), row.Claim))
        it.Life.Start(ClaimScoreRewardsAsync(it, *it.EtcInfo->Data));
}

Task<> UIStoryStageModel::On(Showing& it, eEventType event) {
    const CellInfo* row = it.CellInfos.Selected();
    if (!row) co_return;
    // Refers to the lesson's data and not to the row, so the cases that wait do not depend on the
    // rows staying as they were.
    const StageData& lesson = *row->Data;
    switch (event) {
        using enum eEventType;
    case None: break;
    case Button_StartBattle: ChooseSquadFor(lesson, &lesson.ReqItemInfo); break;
    case Button_LevelControl: co_await ControlLevelAsync(it, lesson); break;
    case Button_Rank: co_await _rankings.FetchAndOpenAsync(it, lesson.Index); break;
    case Button_WeakPoint: _ui.Open<UIStoryStageWeakPointModel>(&lesson); break;
    case Button_DummyInfo: ShowFixedHero(lesson); break;
    }
}

Task<> UIStoryStageModel::ControlLevelAsync(Showing& it, const StageData& lesson) {
    // The level can be changed only after the lesson has been cleared; before that the player gets
    // a message instead.
    if (!_player.Progress->IsClearStage(lesson.Index)) {
        _boxes.Tell("UI_Story_Deepen_Warning_Title", "UI_Story_Deepen_Warning_Guide");
        co_return;
    }
    co_await _ui.OpenAsync<UIStoryStageLevelControlModel>(it.Life, &lesson);
    // Runs after the wait, so the saved percent is read anew. True makes the view redraw the head
    // too, though the lesson is the same.
    Refresh(it, true);
}

void UIStoryStageModel::ShowFixedHero(const StageData& lesson) {
    if (lesson.FixActorDatas.empty()) return;
    const StageFixActorData& hero = lesson.FixActorDatas.front();
    // The hero shown is made from the group, grade and level in the lesson's data, not taken from
    // the heroes the player owns.
    _ui.Open<UICharacterInfoModel>(_player.Heroes->CreateDummyCharacterInfo(hero.Group, hero.Grade, hero.Level));
}
