/*
 * Writes the hero's details into the widgets. The texts are set once, while the profile card
 * follows BasicInfo until it.Life ends.
 */
#include "game/ui/screens/heroes/info/UICharacterDetailInfoView.h"

#include "engine/base/Text.h"
#include "game/ui/framework/cells/SlotCell.h"

void UICharacterDetailInfoView::Initialize(UICharacterDetailInfoModel::Showing& it) {
    it.BasicInfo.Subscribe([this](const ShownHero::Record& hero) { Profile->Setup(*hero); }, it.Life);
    // Changing the portrait is offered for owned heroes, not for previews.
    ButtonChangePortrait->SetActive(!it.Hero.IsDummy());
    TextElement->Set(it.Element);
    TextLevelOfMax->Set(it.Level);
    TextBelong->Set(it.Belong);
    TextMajor->Set(it.Major);
    TextRole->Set(it.Role);
    TextPower->Set(GetCommaText(it.BattlePoint));
    ShowRows(it.AbilityInfos, *RectTAbilitySlotContainer, it.Life);
}
