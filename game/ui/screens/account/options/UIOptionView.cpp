/*
 * Fills the options screen from UIOptionModel::Showing. Initialize sets the fixed texts once, then
 * ShowPlayer and ShowSwitches subscribe to the values that may change while the screen is open.
 * The subscriptions are bound to it.Life. Nothing is written back to Showing from here.
 */
#include "game/ui/screens/account/options/UIOptionView.h"

void UIOptionView::Initialize(UIOptionModel::Showing& it) {
    TextAppVer->Set(it.AppVersion);
    ButtonSocialDiscord->SetActive(it.HasCommunity);
    ShowPlayer(it);
    ShowSwitches(it);
    PlayOptions->Setup(it.Options, it.Life);
}

void UIOptionView::ShowPlayer(UIOptionModel::Showing& it) {
    TextUID->Set(it.UID);
    it.NickName.Subscribe(
        [this](const PlayerName& name) {
            // Text and button come from one PlayerName, so the name and the right to change it are
            // updated together.
            TextName->Set(name.Shown);
            ButtonChangeNickNme->SetActive(name.IsEnableChange);
        },
        it.Life);
    it.IsGuestAccount.Subscribe([this](bool is) { AccountWithCredential->SetActive(is); }, it.Life);
    it.IsActiveGuestAccountReward.Subscribe([this](bool is) { AccountWithCredentialReward->SetActive(is); },
                                            it.Life);
}

void UIOptionView::ShowSwitches(UIOptionModel::Showing& it) {
    // Ties a toggle to one value of a property. With Japanese chosen, SlotCellJP gets true and the
    // other three false; for a bool compared with true, the toggle simply mirrors it.
    const auto follow = [&it](auto& choice, auto value, Toggle& toggle) {
        // The inner lambda copies value, since that parameter is gone once follow returns; the
        // toggle is held by reference and has to outlast the subscription.
        choice.Subscribe([value, &toggle](decltype(value) chosen) { toggle.Set(chosen == value); }, it.Life);
    };
    follow(it.SelectLanguage, eSystemLanguage::Korean, *SlotCellKR);
    follow(it.SelectLanguage, eSystemLanguage::English, *SlotCellEN);
    follow(it.SelectLanguage, eSystemLanguage::Japanese, *SlotCellJP);
    follow(it.SelectLanguage, eSystemLanguage::ChineseTraditional, *SlotCellTC);
    follow(it.IsPush, true, *Push);
    follow(it.IsPushNight, true, *PushNight);
}
