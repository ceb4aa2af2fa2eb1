/*
 * Draws the Zozovu event and its result screen from what their models publish. Each page of
 * MainWrapInfo goes through ShowChapter, ShowProgress and, in the fight, ShowFight, while
 * WhenAttack plays a sound and an animation. The action cells are filled on their own from
 * CellInfos. Subscriptions and tweens are bound to the life of the showing.
 */
#include "game/ui/screens/events/characters/UIEventZozovuView.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/base/Text.h"
#include "engine/base/math/Numbers.h"
#include "game/data/ActorTables.h"
#include "game/data/TextTable.h"

namespace {

void ShowOnlyChild(SceneObject& parent, int index) {
    for (SceneObject& child : parent.Children()) child.SetActive(child.Index() == index);
}

}  // namespace

void UIEventZozovuMainSlotCell::Show(UIEventZozovuModel::MainCellInfo& row) {
    ImageAction->Sprite = ImageIcons.at(size_t(row.IconIndex));
    ImageAction->Grey = row.MaterialHaveCount < row.Cost ? 1 : 0;
    TextAction->Set(TextTable::Get(Format("Event_Zozovu_Action{0}", row.IconIndex)));
    ReqItemSlotCell->Setup(row.Material, row.MaterialHaveCount, row.Cost, UIReqItemSlotCell::eCount::Short);
}

void UIEventZozovuView::Initialize(UIEventZozovuModel::Showing& it) {
    Get<UICharacterEventFrame>()->Show(it);
    HeroFigure->Show("UIHero_Zozovu", it.Life);
    DragonFigure->Show("UIHero_ZozovuDragon", it.Life);
    MonsterFigure->SetMirrored(true);
    ShowRows(it.CellInfos, *Container, it.Life);
    it.MainWrapInfo.Subscribe(
        [this, &it](const Page& page) {
            // A page that was never filled has step 0. It would give chapter -1, and Places.at
            // would throw.
            if (page.CurrentStep == 0) return;
            ShowChapter(page);
            ShowProgress(page, it.Life);
            if (page.CurrentStep == ZozovuActions::FightStep) ShowFight(page, it.Life);
        },
        it.Life);
    it.WhenAttack.Subscribe(
        [this] {
            SFX::Play("SFX_Skill_Ice");
            MainAnimator->Play("Attack");
        },
        it.Life);
}

void UIEventZozovuView::ShowChapter(const Page& page) {
    const int chapter = page.CurrentStep - 1;
    const std::string texts = page.CurrentStep > ZozovuActions::FightStep
                                  ? "Event_Zozovu_Finish"
                                  : Format("Event_Zozovu_Chapter{0}", page.CurrentStep);
    TextHeader1->Set(TextTable::Get(texts + "_Title"));
    TextHeader2->Set(TextTable::Get(texts + "_Guide"));
    ImagePlace->Sprite = Places.at(size_t(chapter));
    ShowOnlyChild(*Scenes, chapter);
    // Two children per chapter, cover first: step 2 has chapter 1, so child 2 is its cover and
    // child 3 its inner view.
    ShowOnlyChild(*StepRoots, 2 * chapter + page.IsInnerView);
    Work->SetActive(page.IsInnerView);
}

void UIEventZozovuView::ShowProgress(const Page& page, Scope& scope) {
    constexpr float seconds = 0.3f;
    // RoundEven takes a half to the even neighbour: 0.125 is 12.5 and reads 12%.
    TextSliderValue->Set(Format("{0}%", int32_t(RoundEven(page.MainProgress * 100))));
    // Renewing the scope drops the tweens of the page before, so that two don't pull at one fill.
    Scope& fills = _fills.Renew(scope);
    TweenTo(FieldOf(*SliderProgress, &UIImage::Fill), page.MainProgress, seconds).Play(Clock::Real, fills);
    TweenTo(FieldOf(*SliderEnemyHP6, &UIImage::Fill), page.MonsterHPProgress, seconds).Play(Clock::Real, fills);
}

// Runs for each page of the fight, but loads a figure only when the monster's pointer differs from
// the one kept in _monster. A mere loss of HP leaves the figure alone.
void UIEventZozovuView::ShowFight(const Page& page, Scope& scope) {
    TextTitle5->Set(
        Format("Lv.{0} {1}", page.Level + 1, TextTable::Get("Event_Zozovu_Wyrm_Hatchling_BattleForm")));
    TextLevel6->Set(TextTitle5->Text);
    TextTitle6->Set(page.Monster ? TextTable::Get(page.Monster->Name) : "");
    ItemSlotCell6->Object().SetActive(page.LevelUpReward);
    if (page.LevelUpReward) ItemSlotCell6->Setup(*page.LevelUpReward);

    // A monster's portrait is cut from its figure, and has that name.
    if (std::exchange(_monster, page.Monster) != page.Monster)
        MonsterFigure->Show(page.Monster ? "UIHero_" + page.Monster->Portrait : "", scope);
}

void UIEventZozovuResultView::Initialize(UIEventZozovuResultModel::Showing& it) {
    // Subject is the step now reached: 2 means that chapter 1 is finished. Unless finished is 1 or
    // 2, the four parts stay hidden.
    const int32_t finished = it.Subject - 1;
    TitleStep1->SetActive(finished == 1);
    MainStep1->SetActive(finished == 1);
    TitleStep2->SetActive(finished == 2);
    MainStep2->SetActive(finished == 2);
}
