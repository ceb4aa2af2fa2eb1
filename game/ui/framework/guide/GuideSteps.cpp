/*
 * Turns the steps of a tutorial script into requests to the guide and waits on screens. A pointing
 * step first waits for its target's screen, then shows its request and sleeps until the player has
 * finished it, and may press the target for him. The waits for screens and conditions run through
 * WaitAsync, which also decides when the guide gives way. The latest request is kept in _step, by
 * which the script tells its own guide from somebody else's, and the end of Life cancels what is
 * still waiting.
 */
#include "game/ui/framework/guide/GuideSteps.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

// What a tap on it does, by its button or, as with tabs, by its cell. Nothing when it has neither.
std::function<void()> TapOf(const GuideTarget& target) {
    const SceneObject* object = target.Find();
    if (!object) return nullptr;
    // A button wins over a cell. The function keeps a bare pointer, so it has to be called before
    // the object can go.
    if (auto* button = object->GetBelow<Button>()) return [button] { button->Press(); };
    if (auto* cell = object->GetBelow<SlotCellBase>()) return [cell] { cell->OnClickSlotCell(); };
    return nullptr;
}

}  // namespace

GuideSteps::GuideSteps() : _ui(Service<UIController>()), _guide(Service<UIGuideModel>()) {
    // Life is declared last and so destroyed first: _guide and _step, which CloseMent reads, still
    // exist then.
    Life.WhenEnds([this] { CloseMent(); });
}

// --- The guide ---

void GuideSteps::Show(GuideRequest request) {
    // Without this a script that has ended would open the guide again after Life has closed it.
    if (Life.Ended()) throw Cancelled();
    _step = _guide.Show(std::move(request));
}

Task<> GuideSteps::StepAsync(GuideRequest request) {
    Show(std::move(request));
    co_await _step->FinishedAsync(Life);
}

// An empty line is finished from the start, so nobody waits for it, while the overlay stays open
// and holds taps back.
void GuideSteps::KeepHandsOff() { Show(GuideMent{}); }

void GuideSteps::CloseMent() {
    if (_guide.Shows(_step.get())) _ui.Close("UIGuide");
}

Task<> GuideSteps::OpenMent(std::string key) {
    const std::string words = TextTable::Get(key);
    // Must return before the request is made, as an empty line would mean hands off.
    if (words.empty()) co_return;
    co_await StepAsync(GuideMent{words});
    co_await NextFrame(Life);
}

Task<> GuideSteps::OpenMent(std::string family, std::vector<int> numbers) {
    for (const int number : numbers) co_await OpenMent(Format("{0}_{1:00}", family, number));
}

// --- Pointing ---

Task<bool> GuideSteps::IsThereAsync(const GuideTarget& target) {
    // A target given as an object has no screen, so there is nothing to wait for.
    if (target.Screen() != ScreenId()) co_await WaitForOpenUI(target.Screen());
    const SceneObject* object = target.Find();
    co_return object && object->ActiveInTree() && object->Get<UIRect>();
}

Task<> GuideSteps::PointAsync(GuideTarget target, GuideRequest request, bool clearsGuide) {
    if (!co_await IsThereAsync(target)) co_return;
    co_await StepAsync(std::move(request));
    if (clearsGuide) KeepHandsOff();
    co_await Frames(clearsGuide ? 2 : 1, Life);
}

Task<> GuideSteps::OpenCircle(GuideTarget target, float radius, eClick click) {
    if (!co_await IsThereAsync(target)) co_return;
    co_await StepAsync(GuideCircle{target, radius});
    // The target is looked up again after the player's tap. Hands off comes before the press, so
    // that a step shown by what the press sets going isn't replaced. Without a button or cell the
    // circle simply stays until the next request.
    if (const auto tap = click == Click ? TapOf(target) : nullptr) {
        KeepHandsOff();
        Tap(tap);
    }
    co_await NextFrame(Life);
}

Task<> GuideSteps::OpenCircleFullScreenRaycast(GuideTarget target, float radius, float raycastTime) {
    return PointAsync(target, GuideCircle{.Target = target, .Radius = radius, .RaycastTime = raycastTime}, false);
}

Task<> GuideSteps::OpenCircleFullScreenRaycast(Vec2 screenPosition, float radius) {
    co_await StepAsync(GuideCircle{.Target = screenPosition, .Radius = radius, .RaycastTime = InBattle});
    co_await NextFrame(Life);
}

Task<> GuideSteps::OpenBox(GuideTarget target, eClick click) {
    co_await PointAsync(target, GuideBox{target}, true);
    if (click == Click) Press(target);
}

Task<> GuideSteps::OpenBoxFullScreenRaycast(GuideTarget target) {
    return PointAsync(target, GuideBox{.Target = target, .RaycastTime = 0}, true);
}

void GuideSteps::Press(GuideTarget target) {
    const auto tap = TapOf(target);
    if (!tap) throw Failed("there is nothing to press");
    Tap(tap);
}

// It may close the screen on which the script stands.
void GuideSteps::Tap(const std::function<void()>& tap) {
    // Cleared before the tap, else the next wait for this screen would take its absence for a
    // failure instead of waiting for it to come.
    _standsOn = {};
    tap();
}

void GuideSteps::Mark(GuideTarget target, float radius) {
    Show(GuideCircle{.Target = std::move(target), .Radius = radius, .IsIgnoreRaycast = true});
}

void GuideSteps::OpenCircleNoRaycast(GuideTarget target, float radius) {
    Show(GuideCircle{.Target = std::move(target), .Radius = radius, .IsNotUseRaycast = true});
}

// --- Waiting ---

Task<> GuideSteps::WaitAsync(std::function<bool()> test, bool isPatient) {
    // Seconds, not counting those of a change of scene, of a message box or until a screen is seen. The server may
    // need 20 for an answer.
    constexpr double moment = 1, patience = 25;
    if (Life.Ended()) throw Cancelled();
    auto last = _step;  // in a battle somebody else may speak meanwhile
    // A test that holds at once costs no frame. A patient wait closes the script's guide right
    // away. The other swaps a visible step for hands off, closes that after 1 counted second and
    // fails after 25.
    for (double waited = 0; !test();) {
        if (_guide.Shows(last.get())) {
            if (isPatient || waited >= moment) {
                _ui.Close("UIGuide");
            } else if (!last->IsEmpty()) {
                KeepHandsOff();
                // Hands off has made a new step. With the old one Shows would be false from now
                // on, and the guide would stay open after the moment.
                last = _step;
            }
        }
        co_await NextFrame(Life);
        if (!_ui.IsOpen("UIMessageBox") && !Service<UITransitionModel>().IsCovered() && !_ui.HasComing())
            waited += FrameLoop::Current().Delta(Clock::Real);
        if (!isPatient && waited >= patience) throw Failed("it has waited in vain");
    }
}

Task<> GuideSteps::WaitUntil(std::function<bool()> test) { return WaitAsync(std::move(test), false); }

// A page that still asks the server can't be seen. A view that has just come gets a frame to fill its lists, in
// which it may also go again.
Task<Ref<UIView>> GuideSteps::WaitForViewAsync(ScreenId screen, bool isPatient) {
    bool hasCome = _standsOn == screen;
    // Holds hasCome by reference, so the copy given to WaitAsync shares it with the loop below.
    // Once the screen has been found, its absence is a failure, unless the player may take his
    // time.
    const auto isShown = [this, screen, isPatient, &hasCome] {
        const CallUIEvent* it = _ui.Find(screen);
        if (hasCome && !it && !isPatient) throw Failed(screen.Name() + " has closed");
        hasCome = it;
        return it && !it->IsComing() && it->IsCompleteLoading;
    };
    if (Life.Ended()) throw Cancelled();
    // Looks again after the extra frame: a view that has gone meanwhile is waited for anew or,
    // without patience, fails. One that is shown already costs no frame.
    while (!isShown()) {
        co_await WaitAsync(isShown, isPatient);
        co_await NextFrame(Life);
    }
    _standsOn = screen;
    co_return _ui.GetView<UIView>(screen);
}

Task<Ref<UIView>> GuideSteps::WaitForOpenUI(ScreenId screen) { return WaitForViewAsync(screen, false); }

Task<Ref<UIView>> GuideSteps::LookAt(ScreenId screen, double seconds, Clock clock) {
    const Ref<UIView> view = co_await WaitForOpenUI(screen);
    KeepHandsOff();
    Scope look(Life);
    // The look is bound to the view as well as to the script, so it doesn't outlast a view that
    // closes early.
    look.EndWith(view->Life());
    co_await Delay(seconds, clock, look);
    co_return view;
}

Task<Ref<UIView>> GuideSteps::WaitForPlayerToOpen(ScreenId screen) { return WaitForViewAsync(screen, true); }

// The back key may close it again before it can be seen.
Task<> GuideSteps::WaitForPlayerToOpen(ScreenId screen, ScreenId from) {
    bool wasOpen = _ui.IsOpen(screen);
    Scope waiting(Life);
    // Catches a screen that opens and closes between two looks of the wait. The scope is declared
    // after wasOpen, so the subscription ends before the variable it writes to.
    _ui.WhenCall.Subscribe([&](const CallUIEvent* it) { wasOpen |= it->Info().Id == screen; }, waiting);
    co_await WaitAsync([&] { return wasOpen || !_ui.IsOpen(from); }, true);
    if (!wasOpen) throw Failed("the player has left " + from.Name());
}

Task<> GuideSteps::WaitForCloseUI(ScreenId screen) {
    const bool wasOpen = _ui.IsOpen(screen);
    co_await WaitAsync([this, screen] { return !_ui.IsOpen(screen); }, true);
    if (wasOpen) co_await NextFrame(Life);
    // The script no longer stands there, so a later wait for the same screen may begin while it is
    // closed.
    if (_standsOn == screen) _standsOn = {};
}
