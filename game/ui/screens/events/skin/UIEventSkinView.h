/*
 * Shows a picture under a set of mission cells, with the final prize beside it. A cell hides its
 * Root once its mission is taken, which bares its part of the picture. The model plays the removal
 * through WhenPlayFx and waits for it to end.
 */
#pragma once

#include "engine/animation/TweenMono.h"
#include "engine/base/Text.h"
#include "engine/scene/Beside.h"
#include "game/data/ActorTables.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/screens/events/skin/UIEventSkinModel.h"

/* Works together with the TweenMono beside it, which holds the animation that PlayTween awaits. */
struct UIEventSkinSlotCell final : SlotCell<UIEventSkinModel::CellInfo>, Beside<TweenMono> {
    Ref<SceneObject> Root, RedDotObject;
    Ref<UIText> TextName;
    FIELDS(Root, RedDotObject, TextName)

    Task<> PlayTween(Scope& scope) { co_await Get<TweenMono>()->PlayAsync(scope); }
    void Show(UIEventSkinModel::CellInfo& row) override {
        /* Also off for a slot without a mission, whose claim is Geted by default. */
        Root->SetActive(row.Claim != eClaim::Geted);
        TextName->Set(row.MissionName);
        RedDotObject->SetActive(row.Claim == eClaim::Getable);
    }
};

struct UIEventSkinView final : UIViewOf<UIEventSkinModel::Showing> {
    Ref<UIText> TextTitle, TextPrize;
    Ref<UICountdown> Countdown;
    Ref<UIImage> ImageIllust;
    /* Takes the place of ImageIllust when the prize has no skin. */
    Ref<UIItemSlotCell> SpareReward;
    Ref<SceneObject> SlotCells, ButtonGetFinal, GetedFinal;
    FIELDS_OF(UIView, TextTitle, TextPrize, Countdown, ImageIllust, SpareReward, SlotCells, ButtonGetFinal,
              GetedFinal)

    void Initialize(UIEventSkinModel::Showing& it) override {
        ShowSeason(it, *TextTitle, *Countdown);
        ShowRows(it.CellInfos, *SlotCells, it.Life);
        it.FinalClaim.Subscribe(
            [this](eClaim claim) {
                /* While the claim is Open, both the button and the mark are off. */
                ButtonGetFinal->SetActive(claim == eClaim::Getable);
                GetedFinal->SetActive(claim == eClaim::Geted);
            },
            it.Life);
        it.FinalReward.Subscribe([this](const UIEventSkinModel::Prize& prize) { Show(prize); }, it.Life);
        /* The slot is used directly as an index, so there must be a cell for every row, in the
           order of the slots. */
        it.WhenPlayFx = [this, &it](size_t slot) {
            return SlotCells->GetAllBelow<UIEventSkinSlotCell>()[slot]->PlayTween(it.Life);
        };
    }
    void Show(const UIEventSkinModel::Prize& prize) {
        /* The pointer serves as the condition, so just one of picture and spare is on. */
        ImageIllust->Object().SetActive(prize.Skin);
        SpareReward->Object().SetActive(!prize.Skin);
        /* With neither skin nor spare, the spare cell is on but keeps its earlier content. */
        if (prize.Skin)
            ImageIllust->ShowIcon("ActorDotIllustAtlas", prize.Skin->DotIllustName);
        else if (prize.Spare)
            SpareReward->Setup(*prize.Spare);
        /* Name picks skin or spare in the same order as above, so text and image agree. */
        TextPrize->Set(Format(TextTable::Get("Event_Skin_Explain"), prize.Name()));
    }
};
