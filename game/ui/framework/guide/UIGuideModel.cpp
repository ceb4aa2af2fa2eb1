/*
 * Keeps the one request that the guide shows and tells those who wait how it ended. Show puts each
 * request into a step of its own, and either swaps it into the open guide or opens the guide with
 * it. The view reports taps to On, which finishes the step if they fit its kind. A step that is
 * replaced or closed ends with false, which its waiter gets as Cancelled.
 */
#include "game/ui/framework/guide/UIGuideModel.h"

#include "engine/base/Services.h"
#include "game/ui/framework/stack/UIView.h"

GuideTarget::GuideTarget(SceneObject* object) : _object(object) {}
GuideTarget::GuideTarget(ScreenId screen, std::string part) : _screen(screen), _part(std::move(part)) {}

SceneObject* GuideTarget::Find() const {
    if (_screen == ScreenId()) return _object.Get();
    const UIView* view = Service<UIController>().GetView<UIView>(_screen);
    return view ? view->Part(_part) : nullptr;
}

bool UIGuideModel::Step::IsEmpty() const {
    const auto* line = std::get_if<GuideMent>(&Request);
    return line && line->Ment.empty();
}

bool UIGuideModel::Step::TakesTaps() const {
    const auto* circle = std::get_if<GuideCircle>(&Request);
    return !circle || !circle->IsNotUseRaycast;
}

Task<> UIGuideModel::Step::FinishedAsync(Scope& scope) {
    if (!co_await Ended.Wait(scope)) throw Cancelled();
}

UIGuideModel::Showing::Showing(std::shared_ptr<Step> first) : Current(std::move(first)) {
    // Whoever still waits when the guide closes would otherwise wait on.
    Life.WhenEnds([this] { Current.Value()->Ended.Set(false); });
}

std::shared_ptr<UIGuideModel::Step> UIGuideModel::Show(GuideRequest request) {
    const auto step = std::make_shared<Step>();
    step->Request = std::move(request);
    if (step->IsEmpty()) step->Ended.Set(true);
    if (Showing* it = _ui.Find<UIGuideModel>()) {
        // Has to come before the swap, or the new step would be ended in place of the old one.
        it->Current.Value()->Ended.Set(false);
        it->Current = step;
    } else {
        _ui.Open<UIGuideModel>(step);
    }
    return step;
}

bool UIGuideModel::Shows(const Step* step) const {
    const Showing* it = _ui.Find<UIGuideModel>();
    return it && it->Current.Value().get() == step;
}

void UIGuideModel::On(Showing& it, eEventType event) {
    Step& step = *it.Current.Value();
    const auto* circle = std::get_if<GuideCircle>(&step.Request);
    // A tap counts for its own kind of request, so a ButtonMent event does nothing once a circle
    // is shown.
    if ((event == eEventType::ButtonMent && std::holds_alternative<GuideMent>(step.Request)) ||
        (event == eEventType::ButtonMaskBox && std::holds_alternative<GuideBox>(step.Request)) ||
        (event == eEventType::ButtonMaskCircle && circle && !circle->IsIgnoreRaycast))
        step.Ended.Set(true);
}
