/*
 * Joins a rented view to one opening: Bind shows the object and ties canvas and blocker to the
 * opening's state, and clicks go back to the model as names of events. All its subscriptions hang
 * on the opening's life, so nothing of the old opening reaches the view after it is returned.
 */
#include "game/ui/framework/UIView.h"

#include "game/ui/framework/UIModel.h"

std::span<const Operation> UIView::Operations() const {
    static constexpr Operation operations[] = {Do<&UIView::OnClickEvent>("OnClickEvent")};
    return operations;
}

bool UIView::TakesTaps() const { return _showing && !_showing->Closed() && !_showing->BlockReasons.Any(); }

void UIView::OnClickEvent(std::string_view name) {
    if (TakesTaps()) _showing->Model().Event(*_showing, name);
}

SceneObject* UIView::Part(std::string_view name) const {
    // A field of that name wins over an object of that name.
    SceneObject* part = ReferredBy(name);
    return part ? part : Object().Find(name);
}

void UIView::Bind(CallUIEvent& it) {
    _showing = &it;
    if (!MainCanvas) MainCanvas = Get<Canvas>();
    if (MainCanvas) {
        MainCanvas->Order = it.SortOrder;
        if (it.SortOrder >= UIController::OverlayOrder) MainCanvas->Mode = eCanvasMode::Overlay;
    }
    Object().SetActive(true);
    const auto show = [this, &it] {
        // Loading and hiding change independently, so both subscriptions below come here and ask
        // for both.
        if (MainCanvas) MainCanvas->SetEnabled(it.IsCompleteLoading && it._hidden == 0);
    };
    it.IsCompleteLoading.Subscribe([show](bool) { show(); }, it.Life);
    it._hidden.Subscribe([show](int) { show(); }, it.Life);
    it.BlockReasons.Count().Subscribe(
        [this](int count) {
            if (Blocker) Blocker->SetActive(count > 0);
        },
        it.Life);
    Initialize(it);
}
