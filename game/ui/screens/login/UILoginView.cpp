/*
 * Binds the widgets to the state of the login. Initialize sets once what is fixed for the opening
 * and subscribes to the rest, handing it.Life to each subscription. Text also goes the other way,
 * from the two input fields into the Showing. The step is decided by the model; here it is just
 * shown.
 */
#include "game/ui/screens/login/UILoginView.h"

#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIText.h"
#include "game/core/Language.h"
#include "game/data/TextTable.h"

void UILoginView::Initialize(UILoginModel::Showing& it) {
    using enum UILoginModel::eLoginStep;
    CurrentLanguage.Subscribe(
        [this](eSystemLanguage language) { GRAC15->SetActive(language == eSystemLanguage::Korean); }, it.Life);
    TextAppVersion->Set("v" + it.AppVersion);
    ButtonTermView->SetActive(it.HasTermsPage);
    it.OpenedPage.Subscribe(
        [this](const std::string& address) {
            // Hidden while the address is empty, which it is until the player asks for the page.
            TextTermPage->Object().SetActive(!address.empty());
            TextTermPage->Set(Format(TextTable::Get("UI_Login_Terms_Page"), address));
        },
        it.Life);
    RectTEmailRoot->SetActive(it.IsDevAccount);
    InputEmail->WhenChanged.Subscribe([&it](const std::string& text) { it.Email = text; }, it.Life);
    InputEmailPassword->WhenChanged.Subscribe([&it](const std::string& text) { it.Password = text; }, it.Life);

    it.LoginStep.Subscribe(
        [this](UILoginModel::eLoginStep step) {
            TermRoot->SetActive(step == Term);
            RectCreateAccountRoot->SetActive(step == CreateAccount);
            RectCreateLoginRoot->SetActive(step == Login);
        },
        it.Life);
    // The three share one redraw, since StateTermAll depends on all of them.
    for (auto* consent : {&it.IsTerm1, &it.IsTerm3, &it.IsTerm4})
        consent->Subscribe([this, &it](bool) { ShowTerms(it); }, it.Life);

    it.UserId.Subscribe([this](const std::string& id) { TextUserId->Set(id.empty() ? "" : "UID " + id); },
                        it.Life);
    it.IsPlayGame.Subscribe(
        [this](bool plays) {
            RectTLogoutRoot->SetActive(!plays);
            ParticleStart->SetActive(!plays);
        },
        it.Life);
    it.Progress.Step.Subscribe([this](const std::string& step) { TextBottomInfo->Set(step); }, it.Life);
    it.Progress.Share.Subscribe(
        [this](float share) {
            // The slider and the text take turns: a share of 0.4 shows the slider filled to 0.4,
            // while a negative one shows the text.
            SliderBottom->SetActive(share >= 0);
            BottomInfoTextRoot->SetActive(share < 0);
            Fill->Fill = share;
        },
        it.Life);
    it.Progress.IsLeaving.Subscribe([this](bool leaves) { ParticleClose->SetActive(leaves); }, it.Life);
}

void UILoginView::ShowTerms(const UILoginModel::Showing& it) {
    const auto show = [](Ref<UIState>& state, bool on) {
        state->Setup(on ? eUIStateType::Active : eUIStateType::Normal);
    };
    show(StateTerm1, it.IsTerm1);
    show(StateTerm3, it.IsTerm3);
    show(StateTerm4, it.IsTerm4);
    show(StateTermAll, it.IsTerm1 && it.IsTerm3 && it.IsTerm4);
    RowTerm4->Off = !it.IsTerm3;  // reminders at night need those by day
    // The model refuses such a start as well; this tells the player beforehand.
    ButtonTermGameStart->Off = !it.IsTerm1;
}
