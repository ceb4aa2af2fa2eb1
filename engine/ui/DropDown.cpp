/*
 * Keeps the chosen index and the label in step with the options, and fills the list only while it
 * is open. Open copies the pattern once for each option and ties the copies to a scope; a click on
 * one goes through Choose, and Close ends the scope, which destroys them.
 */
#include "engine/ui/DropDown.h"

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"

std::span<const Operation> DropDown::Operations() const {
    static constexpr Operation operations[] = {Do<&DropDown::Open>("Open"), Do<&DropDown::Close>("Close")};
    return operations;
}

void DropDown::WhenCreated() {
    if (List) List->SetActive(false);
    if (Option) Option->SetActive(false);
    if (!Options.empty()) Select(0);
}

void DropDown::SetOptions(std::vector<std::string> options) {
    Close();
    Options = std::move(options);
    // The old index stays where it still fits: with two options 4 becomes 1.
    Select(_selected);
}

void DropDown::Select(int index) {
    // With no options the upper bound is max(-1, 0) = 0, as std::clamp needs a low end that isn't
    // above the high one.
    _selected = std::clamp(index, 0, std::max(int(Options.size()) - 1, 0));
    if (Label) Label->Set(Options.empty() ? "" : Options[size_t(_selected)]);
}

void DropDown::Choose(int index) {
    // Closed and selected first, so that whoever hears WhenChosen finds the new choice in
    // Selected().
    Close();
    Select(index);
    WhenChosen.Execute(index);
}

void DropDown::Open() {
    if (!List || !Option || List->ActiveSelf()) return;
    // In front of all that lies beside it.
    if (auto* canvas = List->Get<Canvas>())
        if (const Canvas* host = canvas->Host()) canvas->Order = host->Order + 1;
    Scope& lines = _lines.Renew(Life());
    SceneObject* selected = nullptr;
    for (int i = 0; i < int(Options.size()); i++) {
        SceneObject& line = Option->Copy(Option->Parent());
        line.SetActive(true);
        if (i == _selected) selected = &line;
        if (auto* text = line.GetBelow<UIText>()) text->Set(Options[size_t(i)]);
        if (auto* button = line.GetBelow<Button>()) button->WhenClicked.Subscribe([this, i] { Choose(i); }, lines);
        lines.WhenEnds([line = Ref<SceneObject>(line)] {
            if (line) line->Destroy();
        });
    }
    List->SetActive(true);
    if (selected) ScrollTo(*selected);
}

void DropDown::ScrollTo(SceneObject& line) {
    auto* view = List->GetBelow<ScrollView>();
    if (!view || !view->Content) return;
    view->Rectangle().Size.Y = std::min(view->Content->LaidOutSize().Y, Tallest);
    view->SetPosition(view->PositionOf(*UIRect::Of(line)));
}

void DropDown::Close() {
    _lines.End();
    if (List) List->SetActive(false);
}
