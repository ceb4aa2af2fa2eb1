/*
 * Shows a copy of the window template above the current stage, fills in the question and waits for
 * one answer. With no seconds to wait, the confirm button works at once. Otherwise it counts down
 * and stays off until the time is over, and the cancel button is there only until then. A template
 * that can't be loaded counts as a no.
 */
#include "game/services/local/ServiceWindow.h"

#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/platform/App.h"
#include "engine/scene/Stage.h"
#include "engine/scene/TemplateAssets.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"

Task<bool> ServiceWindow::AskAsync(Question question) {
    const auto original = co_await _assets.LoadAsync<const Template>("ServiceWindow", _life);
    if (!original) co_return false;

    const Ref<SceneObject> window = &original->Root().Copy(&Stage::Current().Lasting());
    Scope open(_life);
    IsOpen = true;
    // Bound to the scope, so the window goes away with it. It may be gone already, hence the
    // check.
    open.WhenEnds([this, window] {
        IsOpen = false;
        if (window) window->Destroy();
    });
    const auto write = [&](const char* place, const std::string& text) {
        window->Find(place)->Get<UIText>()->Set(text);
    };
    write("TextTitle", question.Title);
    write("TextMain", question.Text);
    write("ButtonCancel/Label", question.Cancel);

    Signal<bool> answer;
    auto& confirm = *window->Find("ButtonConfirm")->Get<Button>();
    auto& cancel = *window->Find("ButtonCancel")->Get<Button>();
    confirm.WhenClicked.Subscribe([&] { answer.Set(true); }, open);
    // Who has seen the film to its end has agreed, however the window is closed.
    const auto close = [&] { answer.Set(question.Seconds > 0 && !confirm.Off); };
    cancel.WhenClicked.Subscribe(close, open);
    _app.Input.WhenBack.Subscribe(close, open);

    window->Find("Film")->SetActive(question.Seconds > 0);
    const double start = FrameLoop::Current().Now(Clock::Real);
    const auto play = [&] {
        // With 15 seconds asked and 4.2 gone, 10.8 are left: the label says 11 and the gauge is at
        // 0.28.
        const double left = std::max(start + question.Seconds - FrameLoop::Current().Now(Clock::Real), 0.0);
        confirm.Off = left > 0;
        window->Find("ButtonCancel")->SetActive(question.Seconds == 0 || left > 0);
        write("ButtonConfirm/Label", left > 0 ? std::to_string(int(std::ceil(left))) : question.Confirm);
        window->Find("GaugeFilm/Fill")->Get<UIImage>()->Fill = float(1 - left / std::max(question.Seconds, 1));
    };
    // Once by hand, so that the window is right before its first update.
    play();
    EachFrame(Phase::Update, play, open);
    co_return co_await answer.Wait(open);
}
