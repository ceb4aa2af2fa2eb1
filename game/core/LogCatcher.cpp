/*
 * Turns what the log sink hears into a bounded list of texts and shows it in a view that is
 * rewritten while open. One scope carries the whole showing: its end removes the view, its buttons
 * and the writing in each frame, and resets IsShown.
 */
#include "game/core/LogCatcher.h"

#include "engine/assets/Assets.h"
#include "engine/scene/Stage.h"
#include "engine/scene/TemplateAssets.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIText.h"

namespace {
constexpr size_t MaxLogs = 100;
}

void LogCatcher::Initialize() {
    if (_hears) return;
    _hears = AddLogSink([this](const std::string& message, const std::string& stack, LogKind kind) {
        HandleLog(message, stack, kind);
    });
}

void LogCatcher::HandleLog(const std::string& message, const std::string& stack, LogKind kind) {
    if (_logs.size() >= MaxLogs) _logs.pop_front();
    _logs.push_back(EnumName(kind) + ": " + message + "\n" + stack);
    if (kind == LogKind::Error) WhenError.Execute(message, stack);
}

void LogCatcher::Show() {
    // The slot is active from the first call on, so a second one during the load opens no second
    // view.
    if (!_hears || _open.Active()) return;
    Scope& open = _open.Renew();
    IsShown = true;
    open.WhenEnds([this] { IsShown = false; });
    open.Start(ShowAsync(open));
}

Task<> LogCatcher::ShowAsync(Scope& open) {
    const auto original = co_await _assets.LoadAsync<const Template>("LogCatcherView", open);
    // Without the view the scope must end here, or IsShown would stay true and Show would do
    // nothing from then on.
    if (!original) co_return _open.End();
    const Ref<SceneObject> view = &original->Root().Copy(&Stage::Current().Lasting());
    open.WhenEnds([view] {
        if (view) view->Destroy();
    });
    const auto does = [&](const char* button, std::function<void()> call) {
        view->Find(button)->Get<Button>()->WhenClicked.Subscribe(std::move(call), open);
    };
    does("ButtonAdd", [this] { HandleLog("log", "stackTrace", LogKind::Error); });  // is it reported, too?
    does("ButtonClear", [this] { _logs.clear(); });
    does("ButtonClose", [this] { _open.End(); });

    const auto write = [this, &text = *view->Find("TextLogs")->Get<UIText>()] {
        std::string all;
        for (const std::string& entry : _logs) all += entry + "\n";
        // The text is set only when the log has changed, not in every frame.
        if (all != text.Text) text.Set(all);
    };
    EachFrame(Phase::Update, write, open);
}
