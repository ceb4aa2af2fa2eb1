#include "game/services/local/ServiceWindow.h"

#include "engine/assets/Assets.h"
#include "engine/base/Text.h"
#include "engine/scene/Stage.h"
#include "engine/scene/TemplateAssets.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIText.h"

Task<bool> ServiceWindow::AskAsync(Question question) {
    const auto original = co_await _assets.LoadAsync<const Template>("ServiceWindow", _life);
    if (!original) co_return false;

    const Ref<SceneObject> window = &original->Root().Copy(&Stage::Current().Lasting());
    Scope open(_life);
    open.WhenEnds([window] {
        if (window) window->Destroy();
    });
    const auto write = [&](const char* place, const std::string& text) {
        window->Find(place)->Get<UIText>()->Set(text);
    };
    write("TextTitle", question.Title);
    write("ButtonConfirm/Label", question.Confirm);
    write("ButtonCancel/Label", question.Cancel);

    Signal<bool> answer;
    auto& confirm = *window->Find("ButtonConfirm")->Get<Button>();
    auto& cancel = *window->Find("ButtonCancel")->Get<Button>();
    confirm.WhenClicked.Subscribe([&] { answer.Set(true); }, open);
    cancel.WhenClicked.Subscribe([&] { answer.Set(false); }, open);
    const auto count = [&](int second) {
        const int left = std::max(question.Seconds - second, 0);
        confirm.Off = left > 0;
        write("TextMain", Format(question.Text, left));
    };
    Every(1, Clock::Real, count, open, FirstTick::AtOnce);
    co_return co_await answer.Wait(open);
}
