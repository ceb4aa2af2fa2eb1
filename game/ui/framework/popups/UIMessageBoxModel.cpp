/*
 * Opens message boxes and turns their buttons into answers. A question goes through AskAsync,
 * which ends when its box does. A message goes through TellAsync, which joins an equal box that is
 * already open, or else asks until it is answered. Messages run in the model's own _life, so they
 * don't depend on a caller's scope. On sets Answer before it closes the box, because whoever waits
 * reads it afterwards.
 */
#include "game/ui/framework/popups/UIMessageBoxModel.h"

#include "game/data/TextTable.h"
#include "game/ui/framework/stack/UITransitionModel.h"

Task<eAnswer> UIMessageBoxModel::AskAsync(MessageBox box, Scope& scope) {
    // Nobody could answer below the cover.
    if (_transition.IsCovered()) box.Above = eOrderFrom::Overlay;
    // Has to come after Above may have changed and before the box is moved away.
    const int order = _ui.OrderFrom(box.Above);
    const auto it = _ui.OpenAt<UIMessageBoxModel>(order, std::move(box));
    co_await it->WhenEnded(scope);
    co_return it->Answer;
}

Task<eAnswer> UIMessageBoxModel::AskUntilAnsweredAsync(MessageBox box, Scope& scope) {
    while (true) {
        // The box is copied for each round, as it may have to open again.
        if (const eAnswer answer = co_await AskAsync(box, scope); answer != eAnswer::Closed) co_return answer;
        co_await NextFrame(scope);
    }
}

Task<eAnswer> UIMessageBoxModel::AskAsync(std::string_view titleKey, std::string_view textKey, Scope& scope,
                                          std::string verbKey) {
    MessageBox box{TextTable::Get(titleKey), TextTable::Get(textKey), std::move(verbKey), "UI_Cancle"};
    return AskAsync(std::move(box), scope);
}

void UIMessageBoxModel::Tell(std::string_view titleKey, std::string_view textKey) {
    _life.Start(OpenConfirm(TextTable::Get(titleKey), TextTable::Get(textKey)));
}

Task<> UIMessageBoxModel::OpenConfirm(std::string title, std::string text) {
    return TellAsync({.Title = std::move(title), .Text = std::move(text)});
}

Task<> UIMessageBoxModel::OpenConfirmOverlay(std::string title, std::string text) {
    return TellAsync({.Title = std::move(title), .Text = std::move(text), .Above = eOrderFrom::Overlay});
}

// Two who have the same to say, such as requests during an outage, say it once.
Task<> UIMessageBoxModel::TellAsync(MessageBox box) {
    while (const auto same = FindSame(box)) {
        co_await same->WhenEnded(_life);
        if (same->Answer != eAnswer::Closed) co_return;
        // That box closed unanswered, so its owner may bring it back. Look again a frame later
        // before opening another.
        co_await NextFrame(_life);
    }
    co_await AskUntilAnsweredAsync(std::move(box), _life);
}

std::shared_ptr<UIMessageBoxModel::Showing> UIMessageBoxModel::FindSame(const MessageBox& box) const {
    // While the screen is covered this box would open as Overlay, so an equal one below the cover
    // doesn't count.
    const eOrderFrom above = _transition.IsCovered() ? eOrderFrom::Overlay : box.Above;
    for (const auto& open : _ui.AllEvents()) {
        const auto it = std::dynamic_pointer_cast<Showing>(open);
        const bool isSeen = it && (it->Box.Above == above || it->Box.Above == eOrderFrom::Overlay);
        // A box with a second button is a question, whose answer belongs to the one who asked.
        if (isSeen && it->Box.Title == box.Title && it->Box.Text == box.Text && it->Box.Button2.empty()) return it;
    }
    return nullptr;
}

void UIMessageBoxModel::On(Showing& it, eEventType event) {
    if (event == eEventType::None) return;
    if (event == eEventType::Button1 && it.Box.Button1Does) return it.Box.Button1Does();
    if (event == eEventType::Button2 && it.Box.Button2Does) return it.Box.Button2Does();
    if (event == eEventType::Button1) it.Answer = eAnswer::Ok;
    if (event == eEventType::Button2) it.Answer = eAnswer::Cancel;
    it.Close();
}

void UIMessageBoxModel::OnAnswer(Showing& it) {
    // The second button is tried first, so a question is cancelled, while a box with one button is
    // confirmed. With neither, Answer stays Closed.
    if (!it.Box.Button2.empty()) return On(it, eEventType::Button2);
    if (!it.Box.Button1.empty()) return On(it, eEventType::Button1);
    it.Close();
}
