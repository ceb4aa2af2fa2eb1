/*
 * Opens a frame with two buttons and shows one page template at a time inside the stage. Opening
 * runs as a task of _life, and each click starts another that turns the page.
 */
#include "game/app/Gallery.h"

#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIText.h"
#include "engine/world/Camera.h"
#include "game/app/Engine.h"

namespace {
constexpr const char* PageBeginning = "Gallery";
constexpr const char* Frame = "PageTurner";
}  // namespace

Gallery::Gallery(Engine& engine) : _engine(engine) { _life.Start(OpenAsync()); }

Task<> Gallery::OpenAsync() {
    co_await _engine.PrepareAsync(_life);
    const auto found = _engine.Assets.Beginning(PageBeginning);
    _pages.assign(found.begin(), found.end());
    _engine.Stage.Scene().AddChild("Camera").Add<Camera>().Layers = eCameraLayers::UI;

    const auto frame = co_await _engine.Assets.LoadAsync<const Template>(Frame, _life);
    _frame = frame->Root().Copy(&_engine.Stage.Scene());
    for (const auto [button, pages] : {std::pair("ButtonPrevious", -1), std::pair("ButtonNext", 1)})
        _frame->Find(button)->Get<Button>()->WhenClicked.Subscribe(
            [this, pages] { _life.Start(TurnAsync(pages)); }, _life);
    // Shows the first page; it has to come after the frame, whose text the turn fills in.
    co_await TurnAsync(0);
}

Task<> Gallery::TurnAsync(int pages) {
    if (_pages.empty()) co_return;
    // Adding the count first lets the step back wrap round: from page 0 of 5, (0 + 5 - 1) % 5 is
    // 4.
    _page = (_page + _pages.size() + size_t(pages)) % _pages.size();
    const std::string name = _pages[_page];
    const auto page = co_await _engine.Assets.LoadAsync<const Template>(name, _life);
    if (!page || name != _pages[_page]) co_return;  // turned on meanwhile
    // The old page stays until its successor has loaded.
    if (_shown) _shown->Destroy();
    _shown = page->Root().Copy(&_engine.Stage.Scene());
    _frame->Find("TextPage")
        ->Get<UIText>()
        ->Set(name.substr(std::string_view(PageBeginning).size()) + "  " + std::to_string(_page + 1) + "/" +
              std::to_string(_pages.size()));
}
