/*
 * Puts the openings of the two rankings on screen. Each view binds the board's rows to its scroll
 * list and the player's own row to a separate cell, under the life of the opening.
 * UIRankingSlotCell draws a single row, while the olympiad's winner has fields of its own and is
 * written straight into them.
 */
#include "game/ui/screens/account/rankings/UIRankingView.h"

#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/screens/account/profile/PlayerFace.h"

void UIRankingSlotCell::Show(RankingRow& row) {
    RectTRank1->SetActive(row.Rank == 1);
    RectTRank2->SetActive(row.Rank == 2);
    RectTRank3->SetActive(row.Rank == 3);
    RectTMine->SetActive(row.IsMine);
    ShowPortrait(*Portrait, row.Portrait);
    TextNickName->Set(row.NickName);
    TextScore->Set(GetCommaText(row.Score));
    // A rank below 1 means no place: 0 shows as "-" and lights none of the three rank objects
    // above, while 2 shows as "2" and lights the second.
    TextRank->Set(row.Rank < 1 ? "-" : std::to_string(row.Rank));
    // A cell without the optional container ends here, and the squad of its row is never read.
    if (!ContainerSquad) return;
    const auto show = [](UIImage& image, const ActorSkinData* skin) {
        image.ShowIcon("ActorDotIllustAtlas", skin->DotIllustName);
    };
    BindCells<UIImage>(row.DeckCharacterInfos, *ContainerSquad, show, eCells::Fixed);
}

void UIRankingView::Initialize(UIRankingModel::Showing& it) {
    TextStage->SetKey(it.StageName);
    ShowRows(it.CellInfos, *ScrollView, it.Life);
    ShowRows(it.MyCellInfo, *MySlotCell, it.Life);
    // Without a row of the player's own there is nothing to bind, so the cell is hidden.
    MySlotCell->SetActive(!it.MyCellInfo.empty());
}

void UIRanking2View::Initialize(UIRanking2Model::Showing& it) {
    TextSeasonInfo->Set(it.SeasonText);
    // Without a winner the fields of the first place stay as they were.
    if (it.FirstCellInfo) ShowWinner(*it.FirstCellInfo, it.Life);
    ShowRows(it.CellInfos, *ScrollView, *EmptyObject, it.Life);
    ShowRows(it.MyCellInfo, *MySlotCell, it.Life);
    MySlotCell->SetActive(!it.MyCellInfo.empty());
}

void UIRanking2View::ShowWinner(const RankingRow& winner, Scope& scope) {
    ShowPortrait(*FirstPortrait, winner.Portrait);
    TextFirstNickName->Set(winner.NickName);
    TextFirstScore->Set(GetCommaText(winner.Score));
    const auto show = [&scope](FigureSlot& slot, const ActorSkinData* skin) { slot.Show(skin->AddressUI, scope); };
    BindCells<FigureSlot>(winner.DeckCharacterInfos, *FirstSquad, show, eCells::Fixed);
}
