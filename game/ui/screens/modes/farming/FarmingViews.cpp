/*
 * Draws the stage cells of the farming screen and the dialog that skips a stage. A stage cell sets
 * its level buttons first, and goes on to the name, costs, rewards and event when it has stage
 * data. The event part starts hidden and is switched by a countdown. The skip dialog redraws its
 * costs, count and confirm button from one subscription to MainCellInfo.
 */
#include "game/ui/screens/modes/farming/FarmingViews.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ItemTable.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/widgets/Countdown.h"

namespace {

// Whole days from one day up, and hours with minutes below that: 5400 seconds gives 1 and 30.
std::string BonusTimeText(int64_t seconds) {
    const int64_t days = seconds * OneSecond / OneDay;
    return days > 0 ? Format(TextTable::Get("UI_Reach_Day_Farming_Day"), days)
                    : Format(TextTable::Get("UI_Reach_Day_Farming_Hour"), seconds / 3600, seconds / 60 % 60);
}

void ShowItemIcon(UIImage& image, const ItemData* item) {
    image.ShowIcon("ItemIconAtlas", item ? item->IconSprite : "");
}

}  // namespace

void UIFarmingStageSlotCell::Show(UIFarmingStageModel::CellInfo& row) {
    // Levels follow the order of the buttons, from 1. With a MaxLevel of 3 and a CurrentLevel of
    // 2, buttons 1 and 3 get false, 2 gets true and later ones are disabled.
    for (int32_t level = 1; UIState * button : Levels->GetAllBelow<UIState>()) {
        if (level > row.MaxLevel)
            button->Setup(eUIStateType::Disable);
        else
            button->Setup(level == row.CurrentLevel);
        level++;
    }
    Trip->SetActive(row.Data);
    // Hidden up front, so that no event from an earlier Show remains when this row has none.
    Event->SetActive(false);
    // A row without data has its level buttons set all the same, but its Trip part is hidden.
    if (!row.Data) return;

    TextName->SetKey(row.Data->Name);
    ImageTeacher->ShowIcon("TeacherPortraitAtlas", row.Data->TeacherPortrait);
    TextRewardTitle->Set(Format(TextTable::Get("UI_Prep_Reward_Level"), row.CurrentLevel));
    ShowItemIcon(*ImageMaterial, row.Data->ReqItemInfo.Data);
    TextMaterialCount->Set(Format("{0}", row.Data->ReqItemInfo.Count));
    // The skip item is the same for each stage and is found by a fixed index, while the material
    // above comes from the stage.
    ShowItemIcon(*ImageSkip, Service<ItemTable>().Find(ItemTable::FARMINGSTAGE_SKIP_DEFINE_INDEX));
    TextSkipCount->Set(Format("{0}", row.SkipMaterialItemCount));
    ShowRewards(*row.Data);
    if (row.Event) ShowEvent(*row.Event);
}

void UIFarmingStageSlotCell::ShowRewards(const StageFarmingData& stage) {
    std::vector<Thing> things;
    // Indexes that the item table doesn't know are left out, so there may be fewer rewards than
    // entries in ShowDatas.
    for (const int32_t index : stage.ShowDatas)
        if (const ItemData* item = Service<ItemTable>().Find(index)) things.emplace_back(item);
    _rewards = std::move(things);
    _rewards.WhenTapped = [](const Thing& thing) { Service<UIController>().Open<UITooltipModel>(thing); };
    ShowRows(_rewards, *Rewards, Shown(), {.Step = 0});
}

void UIFarmingStageSlotCell::ShowEvent(const UIFarmingStageModel::Bonus& bonus) {
    TextEventBonusValue->Set(bonus.TextEventBonusValue);
    TextEventRemainCount->Set(bonus.TextEventRemainCount);
    const auto tick = [this](int64_t seconds) {
        // At 0 seconds the whole event part goes, not just its time.
        Event->SetActive(seconds > 0);
        TextEventRemainTime->Set(BonusTimeText(seconds));
    };
    Countdown(Service<PlayerDataManager>(), bonus.End, tick, Shown(), eDeadline::GameClock);
}

void UIFarmingStageSkipView::Initialize(UIFarmingStageSkipModel::Showing& it) {
    TextMain->Set(Format(TextTable::Get("UI_FarmingMode_Skp_Content"), TextTable::Get(it.Stage.Name)));
    ImageTeacher->ShowIcon("TeacherPortraitAtlas", it.Stage.TeacherPortrait);
    CountSlider->Setup(it.SliderInfo, it.Life);
    it.MainCellInfo.Subscribe(
        [this, &it](const UIFarmingStageSkipModel::CellInfo& cost) {
            ShowCost(cost.Entry, *ReqMaterial);
            ShowCost(cost.Tickets, *ReqMaterial2);
            // The count is read from the slider, not from the cost, so this text relies on
            // MainCellInfo changing with each step of the slider.
            TextCount->Set(Format("{0}/{1}", it.SliderInfo.Current.Value(), it.SliderInfo.Max()));
            ButtonConfirm->Off = !cost.IsEnableSkip();
        },
        it.Life);
}
