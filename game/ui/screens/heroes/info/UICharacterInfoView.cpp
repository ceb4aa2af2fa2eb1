/*
 * Binds the hero page to its widgets: the tab buttons, the first tab's content, the swipes and the
 * illustration. Page and IllustAddress arrive through separate subscriptions, so the texts do not
 * wait for the picture, which loads in a scope of its own.
 */
#include "game/ui/screens/heroes/info/UICharacterInfoView.h"

#include "game/data/ActorTables.h"
#include "game/data/CommonTable.h"
#include "game/ui/framework/cells/SlotCell.h"

void UICharacterInfoView::Initialize(UICharacterInfoModel::Showing& it) {
    // These parts belong to owned heroes. With the pad hidden, a preview offers no swipe either.
    for (SceneObject* part : {ButtonSkin.Get(), ButtonTotalTest.Get(), TitleRoot.Get(), BattlePointRoot.Get(),
                              Arrows.Get(), &RectTDragSideTouchPad->Object()})
        part->SetActive(!it.Hero.IsDummy());
    RectTDragSideTouchPad->WhenSwipedLeft.Subscribe([this] { OnClickEvent("ScrollCharacterLeft"); }, it.Life);
    RectTDragSideTouchPad->WhenSwipedRight.Subscribe([this] { OnClickEvent("ScrollCharacterRight"); }, it.Life);

    ShowRows(it.Tabs.Buttons, *RectTTabSlotCellContainer, it.Life);
    // The first tab is part of this view, so it is switched by hand; the others are child screens.
    it.Tabs.CurrentTab.Subscribe([this, &it](int tab) { Normal->SetActive(tab == it.IndexOf(eHeroTab::Normal)); },
                                 it.Life);
    it.Page.Subscribe([this](const auto& page) { ShowPage(page); }, it.Life);
    it.IllustAddress.Subscribe(
        [this, &it](const std::string& address) {
            // Each new address renews the scope, so a load belongs to the address that started it
            // and not just to the page.
            Scope& loads = _illust.Renew(it.Life);
            loads.Start(ShowIllustAsync(address, loads));
        },
        it.Life);
}

void UICharacterInfoView::ShowPage(const UICharacterInfoModel::CellInfo& page) {
    TextName->Set(page.Name);
    TextTitleSelect->Set(page.Title);
    TextIllustratorName->Set(page.IllustratorName);
    GradeSlotCell->Setup(*page.Data);
    ButtonLevelUp->SetActive(page.CanLevelUp);
    RedDotLevelUp->SetActive(page.IsRedDotLevelUp);
    RectTTotalTestRedDot->SetActive(page.IsTotalTestRedDot);

    TextBattlePoint->Set(GetCommaText(page.BattlePoint));
    int32_t grade = 0;
    // The children are counted from 0 and the one at the grade's number is lit: grade 2 lights the
    // third.
    for (SceneObject& flag : ImageBattlePointFlags->Children())
        flag.SetActive(grade++ == CommonTable::GetBattlePointGrade(page.BattlePoint));
}

Task<> UICharacterInfoView::ShowIllustAsync(std::string address, Scope& scope) {
    const Guard coming = Await();
    const IllustRef data = co_await LoadIllustAsync(std::move(address), scope);
    // Cleared only after the load, so the former picture stays up while the next is on its way. If
    // the load yields nothing, the displays remain empty.
    for (const auto& display : {SetIllustData, SetIllustDataShadow, SetIllustDataShadow2}) display->Clear();
    if (!data) co_return;
    ImageBackdrop->Tint = data->BackgroundLobbyColor1;
    SetIllustData->SetupActor(data);
    SetIllustDataShadow->SetupActorNormalImage(data);
    SetIllustDataShadow2->SetupActorNormalImage(data);
    SetIllustDataShadow2->Actor->Tint.A = data->ActorCharacterInfoNormal2Alpha;
}
