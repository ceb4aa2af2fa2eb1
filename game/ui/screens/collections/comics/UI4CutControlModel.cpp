/*
 * Plays a comic by counting taps against a goal that the animator's events raise. ReadAsync waits
 * until the taps have caught up after the last cut, and PlayAsync then closes the screen.
 */
#include "game/ui/screens/collections/comics/UI4CutControlModel.h"

#include "game/data/ProgressTables.h"

Task<> UI4CutView::ReadAsync(Scope& scope) {
    _progress = 0;
    _goalProgress = 1;
    _isFinish = false;
    MainAnimator().Set("Progress", 0);
    const auto hear = [this](const std::string& event) {
        // The first tap is free, as the goal starts at 1. If Next then lifts it to 2 and Finish to
        // 3, the third tap ends the reading.
        if (event == "Next" || event == "Finish") _goalProgress++;
        if (event == "Finish") _isFinish = true;
    };
    MainAnimator().WhenEvent.Subscribe(hear, scope);
    co_await Until([this] { return _isFinish && _progress >= _goalProgress; }, scope);
}

void UI4CutView::NextCut() {
    // A tap ahead of the clip is dropped, not saved up.
    if (_progress < _goalProgress) MainAnimator().Set("Progress", ++_progress);
}

std::span<const Operation> UI4CutView::Operations() const {
    static constexpr Operation operations[] = {Do<&UI4CutView::NextCut>("NextCut")};
    return operations;
}

void UI4CutControlView::Initialize(UI4CutControlModel::Showing& it) {
    TextTitle->SetKey(it.Comic.Name);
    it.Life.Start(PlayAsync(it));
}

// Without its comic it stays open, and its button closes it.
Task<> UI4CutControlView::PlayAsync(UI4CutControlModel::Showing& it) {
    if (!co_await Container->ShowAsync(it.Comic.Address, it.Life)) co_return;
    UI4CutView* comic = Container->Figure()->Get<UI4CutView>();
    if (!comic) co_return;
    co_await comic->ReadAsync(it.Life);
    it.Close();
}
