/*
 * Fills the cells of the comics lists, and the title of a hero's list, from rows that the models
 * have already worked out. Each Show sets every part of its cell, shown or hidden, so nothing
 * depends on what the cell displayed before. A class's cell fills a list of its own with that
 * class's heroes.
 */
#include "game/ui/screens/collections/comics/ComicsViews.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/TextTable.h"

void UIComicsMainStorySlotCell::Show(UIComicsMainStoryModel::CellInfo& row) {
    TextName->SetKey(row.Data->Name);
    TextExplain->SetKey(row.Data->Explain);
    Block->SetActive(row.IsBlock);
    Read->SetActive(!row.IsBlock);
    // ComicsOpenValue names the lesson to clear here, but is a price in tokens in a hero's list.
    TextBlockReason->Set(Format(TextTable::Get("UI_Comics_ClearLesson"), row.Data->ComicsOpenValue));
}

void UIComicsActorStorySlotCell::Show(UIComicsActorStoryModel::CellInfo& hero) {
    ImagePortrait->ShowIcon("ActorPortraitAtlas", hero.PortraitData ? hero.PortraitData->IconSprite : "");
    TextName->SetKey(hero.Data->Name);
    HasComics->SetActive(hero.HasComics);
}

void UIComicsActorStoryGroupSlotCell::Show(UIComicsActorStoryModel::GroupCellInfo& group) {
    TextGroupName->SetKey(group.Data->Name);
    // Replaces the heroes of an earlier group. Their taps go to the handler that came with the
    // group.
    _heroes = group.CellInfos;
    _heroes.WhenTapped = group.WhenTapped;
    ShowRows(_heroes, *LayoutGroup, Shown(), Appearing());
}

void UIComicsActorStoryListSlotCell::Show(UIComicsActorStoryListModel::CellInfo& row) {
    const ComicsData& comic = *row.Data;
    TextName->SetKey(comic.Name);
    TextExplain->SetKey(comic.Explain);
    // A comic without reward data passes null. Otherwise the reward is Open until the comic is
    // bought, and Geted from then on.
    Reward->Setup(comic.RewardInfo.Data ? &comic.RewardInfo : nullptr, row.IsBlock ? eClaim::Open : eClaim::Geted);
    // Exactly one of the three marks is on: Block2 while the comic before is still locked, else
    // Block or Read by whether this one is bought.
    Block->SetActive(row.IsBlock && !row.IsBlockPre);
    Block2->SetActive(row.IsBlockPre);
    Read->SetActive(!row.IsBlock && !row.IsBlockPre);
    ReqItemSlotCell->Setup(Service<ItemTable>().Find(ItemTable::COMICSTOKEN_INDEX), row.CurrentReqItemCount,
                           comic.ComicsOpenValue);
    // At a price of 3, holding 2 disables the button and holding 3 doesn't.
    StateButtonBuy->Setup(row.CurrentReqItemCount < comic.ComicsOpenValue ? eUIStateType::Disable
                                                                          : eUIStateType::Normal);
}

void UIComicsActorStoryListView::Initialize(UIComicsActorStoryListModel::Showing& it) {
    TextTitle->SetKey(it.Hero.Name);
    ShowRows(it.CellInfos, *ScrollView, *Empty, it.Life);
}
