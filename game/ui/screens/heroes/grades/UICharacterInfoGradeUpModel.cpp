/*
 * Turns a hero's grade and spare copies into the rows and the offer of the tab, and carries out
 * the grade-up. ShowAccount rebuilds both from the player's record, while a tap only moves the
 * selection. GradeUpAsync goes from the selected row through the cost popup and the server request
 * to the unlock effect and the result screen, and ends early when a step is refused or fails.
 */
#include "game/ui/screens/heroes/grades/UICharacterInfoGradeUpModel.h"

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/popups/UIReqItemMessageModel.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/heroes/grades/UIActorItemConvertModel.h"
#include "game/ui/screens/heroes/levels/UICharacterResultModel.h"

// With a hero at level 3 and rows up to level 5, rows 2 and 3 are active, 4 is neither active nor
// locked, and 5 is locked.
std::vector<ActorGradeCellInfo> GradesOf(const ActorData& present, bool isDummy) {
    std::vector<ActorGradeCellInfo> grades;
    for (const ActorData* row : Service<ActorTable>().OfGroup(present.Group))
        if (row->Level > 1)
            grades.push_back({.Data = row,
                              .IsActive = isDummy || row->Level <= present.Level,
                              .IsLock = !isDummy && row->Level > present.Level + 1});
    if (grades.empty()) return grades;

    // The first inactive row is the next grade only as long as the table gives a group by rising
    // level. When all are active the last is taken, which needs the check for empty above.
    const auto next = std::ranges::find(grades, false, &ActorGradeCellInfo::IsActive);
    (next == grades.end() ? grades.back() : *next).IsSelect = true;
    return grades;
}

void UICharacterInfoGradeUpModel::WhenOpenView(Showing& it) {
    it.GradeCellInfos.WhenTapped = [&it](const ActorGradeCellInfo& row) { it.GradeCellInfos.Select(row); };
}

Task<> UICharacterInfoGradeUpModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_GradeUp) co_await GradeUpAsync(it);
    if (event == eEventType::Button_Convert && it.Offer.IsMaxGrade)
        _ui.Open<UIActorItemConvertModel>(it.Hero.Group());
}

// A new grade leads on to the next one.
void UICharacterInfoGradeUpModel::ShowAccount(Showing& it) {
    const auto hero = it.Hero.Of(_player);
    const bool isOwned = !it.Hero.IsDummy();
    // An owned hero without a row one level up is at the top. A preview counts as neither able to
    // grade up nor at the top.
    const bool hasNext = Service<ActorTable>().OfLevel(it.Hero.Group(), hero->Data->Level + 1);
    it.Offer = {.Material = Service<ItemTable>().Find(hero->Data->GradeUpItemIndex),
                .MaterialCount = hero->Count,
                .IsGradeUpAble = isOwned && hasNext && hero->Count >= CopiesOfAGrade,
                .IsMaxGrade = isOwned && !hasNext,
                .IsInTrade = std::ranges::any_of(Service<ShopTreasureTable>(), [&](const ShopTreasureData& row) {
                    const auto* sold = row.ItemInfo.Extra<ActorData>();
                    return sold && sold->Group == it.Hero.Group();
                })};
    std::vector<ActorGradeCellInfo> grades = GradesOf(*hero->Data, it.Hero.IsDummy());
    // Grade starts as null, so the first call keeps the selection made by GradesOf. A later call
    // at the same grade carries the present selection over by index; after a grade-up the row
    // differs and the new selection stands.
    if (std::exchange(it.Grade, hero->Data) == hero->Data)
        for (size_t i = 0; i < grades.size(); i++) grades[i].IsSelect = it.GradeCellInfos[i].IsSelect;
    // The rows are replaced after Offer is set, because the view's handler for the rows reads
    // both.
    it.GradeCellInfos.Replace(std::move(grades));
}

Task<> UICharacterInfoGradeUpModel::GradeUpAsync(Showing& it) {
    const ActorGradeCellInfo* next = it.GradeCellInfos.Selected();
    // What passes is the one grade directly above the present one, with a copy to pay for it.
    if (!it.Offer.IsGradeUpAble || !next || next->IsActive || next->IsLock) co_return;
    // Kept as an index, because ShowAccount may replace the rows during the awaits below and next
    // would then dangle.
    const size_t row = it.GradeCellInfos.IndexOf(*next);

    Guard busy = it.Busy("GradeUp");
    const CostBox box{.Title = TextTable::Get("UI_CharacterView_Advance"),
                      .Text = TextTable::Get("UI_CharacterView_Advance_Content"),
                      .Data = it.Offer.Material,
                      .ReqCount = CopiesOfAGrade,
                      .CurrentCount = it.Offer.MaterialCount};
    if (co_await _ui.OpenAsync<UIReqItemMessageModel>(it.Life, box) != eAnswer::Ok) co_return;

    // Taken before the request, as the record may hold the new grade afterwards. The result screen
    // gets these numbers beside the hero read anew.
    const HeroSnapshot before = TakeSnapshot(_heroes, it.Hero.Of(_player));
    if (co_await RequestAsync(it, _server, CS_CharacterGradeUp{.Group = it.Hero.Group()}, {.IsInFlow = true})) {
        co_await it.PlayUnlock(row);
        _ui.Open<UICharacterResultModel>(it.Hero.Of(_player), before, eGrowth::Grade);
    }
}
