/*
 * Draws the lessons tab. Lists follow their rows by themselves, while the details follow EtcInfo:
 * its handler updates the buttons each time, but the head and advice only for a new lesson or when
 * a reset is asked for. The kind of a lesson picks its colour and its group of figures by index,
 * so those arrays depend on the order of eLessonKind.
 */
#include "game/ui/screens/stages/lessons/UIStoryStageView.h"

#include "engine/base/Text.h"
#include "game/data/ItemTable.h"
#include "game/data/SkillTables.h"
#include "game/data/StageTables.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/screens/stages/lessons/UIStoryStageWeakPointModel.h"

void UIStoryStageSlotCell::Show(UIStoryStageModel::CellInfo& row) {
    Object().SetName(Format("Lesson{0}", row.Data->Index));  // for tutorials and tours: the cells change places
    const eLessonKind kind = KindOfLesson(*row.Data);
    ImageNormal->SetActive(kind == eLessonKind::Normal);
    ImageDummy->SetActive(kind == eLessonKind::Dummy);
    ImageDefense->SetActive(kind == eLessonKind::Defense);
    ImageDestroy->SetActive(row.Data->StageType == eStageType::Destroy);
    ImageBossRush->SetActive(kind == eLessonKind::BossRush);

    // Indexed by the kind, so the order must be that of eLessonKind, and a new kind needs a colour
    // here.
    const Color colors[] = {ColorTextNormal, ColorTextDummy, ColorTextDefense, ColorTextDestroy,
                            ColorTextBossRush};
    Color color = colors[size_t(kind)];
    // Set on the copy, so the cell's own colour keeps its alpha for the next row it shows.
    color.A = row.IsLock ? 0.5f : 1;
    TextTitle->Tint = TextLevel->Tint = color;
    TextLevel->Set(Format("{0}", row.Data->Index));

    SelectObject->SetActive(row.IsSelect);
    RedDotObject->SetActive(row.IsRedDot);
    ClearObject->SetActive(row.IsClear);
    LockObject->SetActive(row.IsLock);
    TutorialObject->SetActive(row.Data->IsTutorial);
}

void UIStoryStageSkillSlotCell::Show(const SkillData*& skill) {
    ImageSkill->ShowIcon("SkillIconAtlas", skill->IconSprite);
}

void UIStoryStageMissionSlotCell::Show(UIStoryStageModel::MissionCellInfo& row) {
    RectTNormal->SetActive(!row.IsGeted);
    RectTGeted->SetActive(row.IsGeted);
    TextName->Set(row.Name);
    TextRewardCount->Set("x" + TransformNumber(row.RewardInfo->Count));
    // A mission already won is dimmed to 0.7 in both texts.
    TextName->Tint.A = TextRewardCount->Tint.A = row.IsGeted ? 0.7f : 1;
    RewardSlotCell->Setup(Thing(*row.RewardInfo));
}

void UIStoryStageScoreRewardSlotCell::Show(ScoreRewardRow& row) {
    const bool isGeted = row.Claim == eClaim::Geted;
    Normal->SetActive(!isGeted);
    Geted->SetActive(isGeted);
    TextName->Set(GetCommaText(row.Info->Score));
    TextName->Tint.A = isGeted ? 0.5f : 1;
    // The row's claim state goes to each of its items, as they are claimed together and have no
    // state of their own.
    const auto show = [&row](UIRewardSlotCell& cell, const ItemInfo& item) { cell.Setup(&item, row.Claim); };
    BindCells<UIRewardSlotCell>(row.Info->Rewards, *Items, show, eCells::Fixed);
}

void UIStoryStageView::Initialize(UIStoryStageModel::Showing& it) {
    constexpr float scrollSeconds = 0.35f;
    ShowRows(it.CellInfos, *ScrollView, it.Life, {.Step = 0});
    ShowRows(it.SkillCellInfos, *ContainerSkill, it.Life);
    ShowRows(it.MissionCellInfos, *ContainerMission, it.Life);
    ShowRows(it.ScoreRewardCellInfos, *ContainerScoreReward, it.Life);
    // Comes with each selection, so the sequence plays then and not when an account change merely
    // refreshes the rows.
    it.ScrollTo.Subscribe(
        [this](int row) {
            ScrollView->SelectCell(row, scrollSeconds);
            UITweens->PlaySequence();
        },
        it.Life);

    // Hidden until the handler below gets a lesson, so a list without a selection shows no
    // leftover details.
    Details->SetActive(false);
    // Null matches no lesson, so the first one is drawn in full even if this view showed it
    // before.
    _lesson = nullptr;
    it.EtcInfo.Subscribe(
        [this, &it](const EtcCellInfo& info) {
            Details->SetActive(true);
            ShowButtons(info);
            // The exchange stores the new lesson and gives back the old one. After a claim both
            // are the same and no reset is asked for, so it stops here and the scroll position
            // stays; a changed level asks for a reset and goes on.
            if (std::exchange(_lesson, info.Data) == info.Data && !info.IsScollViewReset) return;
            ShowHead(info, it.Life);
            ShowAdvice(*info.Data);
            ScrollViewContents->SetPosition({0, 1});
        },
        it.Life);
}

void UIStoryStageView::ShowHead(const EtcCellInfo& info, Scope& scope) {
    const StageData& lesson = *info.Data;
    // In the order of eLessonKind, like the colours of the slot cell.
    const std::array groups{Group1Root, GroupDummyRoot, GroupDefenseRoot, GroupDestroyRoot, GroupBossRushRoot};
    const Ref<SceneObject> shown = groups[size_t(KindOfLesson(lesson))];
    for (const auto& group : groups) group->SetActive(group.Get() == shown.Get());
    BindCells<FigureSlot>(
        lesson.BossUIAddresses, *shown,
        [&scope](FigureSlot& place, const std::string& address) {
            // The figures are shown under the scope passed in, which is the Showing's Life.
            place.SetMirrored(true);
            place.Show(address, scope);
        },
        eCells::Fixed);
    // The address may be empty, when the lesson brings no hero or none with an illustration.
    ActorIllust->Show(info.IllustAddress);

    TextStageIndex->Set(Format(TextTable::Get("UI_Stage_Lesson_Index"), lesson.Index));
    TextStageName->SetKey(lesson.Name);
    // A lesson may have no boss name; the empty key is then kept away from the text table.
    TextStageBossName->Set(lesson.BossName.empty() ? "" : TextTable::Get(lesson.BossName));
}

void UIStoryStageView::ShowAdvice(const StageData& lesson) {
    ButtonWeakPoint->SetActive(!lesson.WeakPointDatas.empty());
    // Called even when there are no weak points, so the container is bound to this lesson's list
    // and not left with the previous one.
    ShowWeakPoints(lesson, *ContainerWeakPoint);
    BindCells<UIStoryStageMonsterSlotCell>(lesson.Monsters, *ContainerMonster, [](auto& cell, const auto& sprite) {
        cell.ImageSprite->ShowIcon("ActorPortraitAtlas", sprite);
    });
    TextTip->SetKey(lesson.TipExplain);
    TipTeacherPortrait->ShowIcon("TeacherPortraitAtlas", lesson.TipTeacher);
}

void UIStoryStageView::ShowButtons(const EtcCellInfo& info) {
    // Whatever a claim or a new level can change must be set in this method, because the head and
    // advice are skipped for the same lesson.
    Scores->SetActive(!info.Data->StageFixRewards.empty());
    TextBestScore->Set(Format(TextTable::Get("UI_Story_Score"), info.BestScore));
    RedDotSocreReward->SetActive(info.IsScoreRewardGetAble);

    const ItemInfo& cost = info.Data->ReqItemInfo;
    // A cost without Data means that the lesson takes no item; icon and count are then emptied as
    // well.
    Cost->SetActive(cost.Data);
    ImageMaterialIcon->ShowIcon("ItemIconAtlas", cost.Data ? cost.Data->IconSprite : "");
    TextMaterialCount->Set(cost.Data ? Format("{0}", cost.Count) : "");
    TextLevelControlValue->Set(Format("{0}%", info.LevelControlValue));
    ButtonLevelControl->State->Setup(info.LevelControlValue > 100);

    // A locked lesson trades its level, battle and ranking buttons for the lock.
    ButtonLevelControl->Object().SetActive(!info.IsLock);
    ButtonBattleStart->SetActive(!info.IsLock);
    ButtonRanking->SetActive(!info.IsLock);
    Lock->SetActive(info.IsLock);
}
