/*
 * Draws the skin cells, the effects and the skin on display. The cells follow the rows, while
 * picture, texts and buttons follow SelectInfo, which changes after the illustration has loaded.
 * Ownership and the way a skin is got decide which buttons are visible.
 */
#include "game/ui/screens/heroes/looks/UICharacterSkinView.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"

void UICharacterSkinViewSlotCell::Show(UICharacterSkinModel::CellInfo& row) {
    const ActorPortraitData* portrait = row.SkinData->PortraitData;
    // Without portrait data the skin's own PortraitName serves as the sprite.
    ImagePortrait->ShowIcon("ActorPortraitAtlas", portrait ? portrait->IconSprite : row.SkinData->PortraitName);
    ImagePortrait->Grey = !row.IsHave;
    Selected->SetActive(row.IsSelect);
    RectTDressed->SetActive(row.IsCurrent);
    // The selected cell moves to 10 and the others back to 0; the height is kept as it is.
    const Vec2 place{row.IsSelect ? 10.f : 0.f, Root->At.Y};
    _steps = TweenTo(FieldOf(*Root, &UIRect::At), place, 0.3f).Play(Clock::Real, Life());
}

void UICharacterSkinView::Initialize(UICharacterSkinModel::Showing& it) {
    ShowRows(it.CellInfos, *ScrollView, it.Life);
    ShowRows(it.Effects, *TextSelectEffectRoot, *TextSelectEffectEmptyRoot, it.Life);
    it.SelectInfo.Subscribe(
        [this, &it](const UICharacterSkinModel::SelectCellInfo& selected) {
            // Both calls below read the skin through its pointer, which is null until the first
            // one is shown.
            if (!selected.Row.SkinData) return;
            ShowSkin(selected, it.Life);
            ShowButtons(selected);
        },
        it.Life);
}

void UICharacterSkinView::ShowSkin(const UICharacterSkinModel::SelectCellInfo& selected, Scope& scope) {
    const ActorSkinData& skin = *selected.Row.SkinData;
    const bool isHave = selected.Row.IsHave;
    // Takes the previous skin away before either of the two setups fills in the new one.
    SetIllustData->Clear();
    if (isHave)
        SetIllustData->SetupActor(selected.IllustData);
    else
        SetIllustData->SetupActorNormalImage(selected.IllustData);
    SetIllustData->Actor->Grey = !isHave;
    Figure->SetRun(isHave);
    Figure->Show(skin.AddressUI, scope);
    TextSelectName->SetKey(skin.Name);
    TextSelectExplain->SetKey(skin.Explain);
}

void UICharacterSkinView::ShowButtons(const UICharacterSkinModel::SelectCellInfo& selected) {
    const ActorSkinData& skin = *selected.Row.SkinData;
    const bool isHave = selected.Row.IsHave;
    // Neither this nor the next holds for an owned skin, and they exclude each other.
    const bool isByEvent = !isHave && skin.SkinGetType == eSkinGetType::Event;
    const bool isByPoints = !isHave && skin.SkinGetType == eSkinGetType::SkinPoint;

    ButtonChange->Object().SetActive(isHave);
    ButtonChange->Off = selected.Row.IsCurrent;
    GetByEventObject->SetActive(isByEvent);
    // What remains is bought in the shop. So just one of change, event, buy and points is visible
    // at a time.
    ButtonBuy->SetActive(!isHave && !isByEvent && !isByPoints);
    ButtonBuyBySkinPoint->Object().SetActive(isByPoints);
    ButtonBuyBySkinPoint->Off = !selected.IsAffordable();
    // Filled for the other skins too, but hidden for them by the line after.
    ReqItemSlotCellSkinPoint->SetupPrice(Service<ItemTable>().Find(ItemTable::SKINPOINT_DEFINE_INDEX),
                                         selected.CurrentSkinPoint, skin.GetTypeValue);
    ReqItemSlotCellSkinPoint->Object().SetActive(isByPoints);
    // Players without the skin see that it has a talk, but the button stays off for them.
    ButtonTalk->Object().SetActive(skin.Talk != 0);
    ButtonTalk->Off = !isHave;
}
