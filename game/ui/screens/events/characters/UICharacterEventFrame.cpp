/*
 * Binds the shared parts of an event's screen to its Showing. The subscriptions last as long as
 * the life of that Showing, and the model must have set the material before Show is called.
 */
#include "game/ui/screens/events/characters/UICharacterEventFrame.h"

#include "engine/base/Text.h"

void UICharacterEventFrame::Show(CharacterEventShowing& it) {
    using eViewType = CharacterEventShowing::eViewType;
    ShowSeason(it, *TextTitle, *Countdown);
    ShowMaterial(it);
    ShowMissions(it);
    // On the teacher page both roots are off. The view of the event that has such a page switches
    // it on itself.
    it.ViewType.Subscribe(
        [this](eViewType page) {
            MainRootObject->SetActive(page == eViewType::Main);
            ButtonBack->SetActive(page == eViewType::Main);  // the other pages have their own
            MissionRootObject->SetActive(page == eViewType::Mission);
        },
        it.Life);
}

void UICharacterEventFrame::ShowMaterial(CharacterEventShowing& it) {
    // Without a material there is nothing to count, so the cell is left as it is and nothing is
    // subscribed.
    if (!it.MaterialItemData) return;
    const Thing material(it.MaterialItemData);
    it.MaterialCount.Subscribe(
        [this, material](int32_t count) { ReqMaterialSlotCell->Setup(material, GetCommaText(count)); }, it.Life);
}

void UICharacterEventFrame::ShowMissions(CharacterEventShowing& it) {
    ShowRows(it.MissionDailyCellInfos, *ContainerMissionDaily, it.Life);
    ShowRows(it.MissionAccCellInfos, *ContainerMissionAcc, it.Life);
    it.IsMissionGetable.Subscribe(
        [this](bool isGetable) {
            // Button and red dot follow one value, so they change together.
            ButtonGetAllEventAchievement->Off = !isGetable;
            MissionRedDot->SetActive(isGetable);
        },
        it.Life);
}
