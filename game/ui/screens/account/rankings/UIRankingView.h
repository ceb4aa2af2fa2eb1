/*
 * Declares the cell of a ranking row and the views of both rankings, which bind such rows to a
 * scroll list and to one cell for the player. The FIELDS lists name the members to be linked, so a
 * new Ref has to be added there too.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/account/rankings/UIRankingModel.h"

struct UIRankingSlotCell final : SlotCell<RankingRow> {
    Ref<SceneObject> RectTRank1, RectTRank2, RectTRank3, RectTMine;
    Ref<UIImage> Portrait;
    Ref<UIText> TextNickName, TextScore, TextRank;
    Ref<SceneObject> ContainerSquad;  // an image for each hero; in the olympiad only
    // Optional lets a cell do without the squad, which is why Show tests ContainerSquad before
    // using it.
    FIELDS(RectTRank1, RectTRank2, RectTRank3, RectTMine, Portrait, TextNickName, TextScore, TextRank,
           Optional(ContainerSquad))
    void Show(RankingRow& row) override;
};

struct UIRankingView final : UIViewOf<UIRankingModel::Showing> {
    Ref<ScrollList> ScrollView;
    Ref<SceneObject> MySlotCell;
    Ref<UIText> TextStage;
    FIELDS_OF(UIView, ScrollView, MySlotCell, TextStage)

private:
    void Initialize(UIRankingModel::Showing& it) override;
};

struct UIRanking2View final : UIViewOf<UIRanking2Model::Showing> {
    Ref<ScrollList> ScrollView;
    // EmptyObject goes to ShowRows together with the list; UIRankingView has no counterpart.
    Ref<SceneObject> MySlotCell, EmptyObject;
    Ref<UIText> TextSeasonInfo, TextFirstNickName, TextFirstScore;
    Ref<UIImage> FirstPortrait;
    Ref<SceneObject> FirstSquad;  // a FigureSlot for each hero
    FIELDS_OF(UIView, ScrollView, MySlotCell, EmptyObject, TextSeasonInfo, TextFirstNickName, TextFirstScore,
              FirstPortrait, FirstSquad)

private:
    void Initialize(UIRanking2Model::Showing& it) override;
    // Called only when the opening has a first place; the scope is the opening's life, under which
    // the figures are shown.
    void ShowWinner(const RankingRow& winner, Scope& scope);
};
